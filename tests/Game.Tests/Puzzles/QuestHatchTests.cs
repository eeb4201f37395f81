using Corvane.Game.Tests.Levels;

namespace Corvane.Game.Tests.Puzzles;

public sealed class QuestHatchTests
{
    [Fact]
    public void The_fog_lifts_in_a_sleeping_room_when_the_quest_begins_and_stays_away()
    {
        using var scene = new PlayedScene("4_3_1");
        bool IsOpen() => scene.Get<Anchor>("the bakehouse/heart ring").Collider.Enabled;
        Assert.False(IsOpen());
        scene.Game.World.State.Do("quest E1_DryFeet completed");
        QuestSystemManager.StartQuest(scene.Game.World.Content.Asset<QuestData>("E6_SaltOven"));
        scene.Game.Run(3);
        scene.Game.Hands.Hold("COMMIT");                         // the card of the new quest comes first
        scene.Game.Run(0.1f);
        scene.Game.Hands.Release("COMMIT");
        scene.Game.RunUntil(IsOpen, 20);
        scene.Game.RunUntil(() => Clock.Scale == 1 && GameCamera.Instance!.IsAttached, 20);
        scene.Game.World.GoTo("4_3_1");
        scene.Game.Run(0.5f);
        Assert.True(IsOpen());
    }
}
