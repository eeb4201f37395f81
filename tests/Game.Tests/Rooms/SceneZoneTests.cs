using Corvane.Game.Tests.Levels;
using vorel.Corvane.Props;

namespace Corvane.Game.Tests.Rooms;

/// <summary>Zones that a scene may carry, and no level does now.</summary>
public sealed class SceneZoneTests : IDisposable
{
    private const string QUEST = "B5_Soap";

    private readonly PlayedScene mScene = new("gallery things");
    private readonly Vector3 mOutside, mInside;

    public SceneZoneTests()
    {
        mOutside = mScene.Hero.Position;
        mInside = mOutside + new Vector3(300, 0, 0);
    }

    private HeadlessGame Game => mScene.Game;

    public void Dispose() => mScene.Dispose();

    private void AddZone<T>(Action<T>? configure = null) where T : Component, new()
    {
        var zone = Game.World.NewObject("zone");
        (zone.Layer, zone.Position) = (NewConstants.LayerNumbers.META, mInside);
        zone.Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (new(120, 200, 120), true));
        zone.Add(configure);
    }

    private void Stand(Vector3 place)
    {
        mScene.Hero.Position = place;
        Game.Run(0.1f);
    }

    private sealed class WithParameter : ResetScene
    {
        protected override object GetNextSceneParameters() => 7;
    }

    [Fact]
    public void A_level_without_an_exit_leads_on_through_the_dark()
    {
        AddZone<WithParameter>(zone => zone.Scene = "gallery drawing");
        Stand(mInside);
        Assert.Equal(1, PoolManager.Instance.FindPool("Prefabs/Views/BlackFadeView")!.HandedOutCount);
        Game.RunUntil(() => Game.World.SceneName == "gallery drawing", 4);
        Assert.Equal(7, LoadingManager.CustomParameter);
    }

    [Fact]
    public void The_way_back_to_the_beach_is_there_as_long_as_its_quest_runs()
    {
        AddZone<TriggerTeleport>(zone => zone.QuestRunning = Game.World.Content.Asset<QuestData>(QUEST));
        Stand(mInside);
        Assert.False(LoadingManager.IsBusy);
        Stand(mOutside);
        Game.World.State.Do($"quest {QUEST} running");
        Stand(mInside);
        Assert.Equal((true, "Tutorial", 'C'), (TransitionLevelManager.IsFading, TransitionLevelManager.NextArea!.SceneName, TransitionLevelManager.NextLetter));
    }

    [Fact]
    public void The_companion_shows_a_point_each_time_the_hero_stands_there()
    {
        AddZone<ZynkCollider>();
        for (int visit = 0; visit < 2; visit++)
        {
            Stand(mInside);
            Assert.Equal(mInside, mScene.Hero.TinyFlyingFish.PointsAt);
            Stand(mOutside);
            Assert.Null(mScene.Hero.TinyFlyingFish.PointsAt);
        }
    }

    [Fact]
    public void The_end_says_farewell_before_a_press_can_end_the_program()
    {
        var (end, farewell) = (Game.World.NewObject("end"), Game.World.NewObject("farewell"));
        farewell.Active = false;
        end.Add<UiImage>(cover => cover.Color = new(0, 0, 0, 0));
        AddZone<TriggerEndGame>(zone => zone.End = end.Add<EndGame>(one => one.ExitMessage = farewell));
        Stand(mInside);
        Game.Press("TALK");
        Game.Run(0.7f);
        Assert.Equal((false, false, false), (mScene.Hero.Object.Active, farewell.Active, Game.World.HasQuit));
        Game.Run(0.3f);
        Assert.True(farewell.Active);
        Game.Press("TALK");
        Assert.True(Game.World.HasQuit);
    }
}
