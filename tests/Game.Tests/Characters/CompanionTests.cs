using Corvane.Game.Tests.Levels;
using vorel.Corvane.Props;
using static vorel.Corvane.TinyFlyingFish;

namespace Corvane.Game.Tests.Characters;

public sealed class CompanionTests
{
    private const string BOX_ROOM = "the box that wanted to be a key";

    [Fact]
    public void A_point_calls_it_once_and_keeps_it_until_the_task_is_done()
    {
        using var scene = new PlayedScene("1_2");
        var fish = scene.Hero.TinyFlyingFish;
        scene.Game.World.State.Do("peace");
        scene.Place(BOX_ROOM + "/boxes push");
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.BoxPush, 10);
        var box = scene.Get<TinyFishHighlightable_Statue>(BOX_ROOM + "/idle box");
        Assert.Equal(box.Object.Position.X, fish.Object.Position.X, 20f);
        scene.Place("stepping rings/ring back");
        scene.Game.Run(1);
        Assert.Equal(eBalloonIconTypes.BoxPush, fish.BalloonIcon);
        box.OnHighlightableObjectiveCompleted();
        Assert.Null(fish.BalloonIcon);
        scene.Place(BOX_ROOM + "/idle box", 100);
        scene.Game.Run(3);
        Assert.Null(fish.BalloonIcon);
    }

    [Theory]
    [InlineData("2_1", "mud with an opinion/rings pull", eBalloonIconTypes.Hook)]
    [InlineData("1_1", "driftwood/slug 2", eBalloonIconTypes.Sword)]
    [InlineData("1_1", "the gallery/levers are struck", eBalloonIconTypes.Sword)]
    [InlineData("1_1", "the gallery/this one minds a hook", eBalloonIconTypes.Hook)]
    [InlineData("1_3", "the nursery of spikes/these break, too", eBalloonIconTypes.Sword)]
    [InlineData("1_1", "the humming chest/before the bamboo", eBalloonIconTypes.Sword, "B4a_Hum")]
    [InlineData("1_4_1", "the visitors’ book/levers swing back", eBalloonIconTypes.Sword)]
    [InlineData("1_4_1", "the cloakroom/boxes come", eBalloonIconTypes.Hook)]
    [InlineData("2_1", "removals/boxes come", eBalloonIconTypes.Hook)]
    [InlineData("2_2", "five seconds/it is in sight", eBalloonIconTypes.Hook)]
    [InlineData("3_1", "the sleepwalker/hook it off", eBalloonIconTypes.Hook)]
    public void It_shows_how_to_deal_with_each_kind_of_thing(string level, string place, eBalloonIconTypes icon, string? quest = null)
    {
        using var scene = new PlayedScene(level);
        if (quest is not null)
        {
            scene.Game.World.State.Do($"quest {quest} running");
            scene.GoTo(level);
        }
        scene.Protect();
        scene.Place(place);
        scene.Game.RunUntil(() => scene.Hero.TinyFlyingFish.BalloonIcon == icon, 10);
    }

    [Fact]
    public void How_to_cast_at_a_ring_is_told_until_the_hero_leaves_the_level()
    {
        using var scene = new PlayedScene("2_1");
        scene.Protect();
        scene.Place("mud with an opinion/rings pull");
        scene.Game.RunUntil(() => ControllerHUD.Instance.HookTutorial.Active, 10);
        scene.GoTo("1_1");
        Assert.False(ControllerHUD.Instance.HookTutorial.Active);
    }

    [Fact]
    public void Whom_the_hook_carries_to_a_ring_among_those_that_are_shown_needs_no_hint()
    {
        using var scene = new PlayedScene("2_1");
        scene.Game.World.State.Do("equip Hook");
        scene.Place("mud with an opinion/notice", -80, -60);
        var ring = scene.Get<Anchor>("mud with an opinion/south ring");
        scene.Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish, new StateDataPack_VudOver_BufferedFishing(ring.CenterPosition, null));
        scene.Game.RunUntil(() => scene.Hero.Position == ring.CenterPosition, 3);
        scene.Game.Run(4);
        Assert.Equal((null, false), (scene.Hero.TinyFlyingFish.BalloonIcon, ControllerHUD.Instance.HookTutorial.Active));
    }

    [Fact]
    public void The_first_big_enemy_is_shown_until_the_hook_has_met_it()
    {
        using var scene = new PlayedScene("1_2");
        var fish = scene.Hero.TinyFlyingFish;
        scene.Protect();
        scene.Place("the big one/big one");
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.Hook, 20);
        scene.Get<AbstractEnemy>("the big one/warrior-big 1 of wave 1").OnCollidedWithHook();
        Assert.Null(fish.BalloonIcon);
        Assert.True(GameStateManager.ActiveGameState!.HasSeenTutorial(GameState.TutorialIDs.FishBigEnemies));
    }

    [Fact]
    public void It_leaves_an_enemy_that_dies_without_the_hook()
    {
        using var scene = new PlayedScene("1_2");
        scene.Protect();
        scene.Place("the big one/big one");
        scene.Game.RunUntil(() => scene.Hero.TinyFlyingFish.BalloonIcon == eBalloonIconTypes.Hook, 20);
        scene.Get<AbstractEnemy>("the big one/warrior-big 1 of wave 1").Kill();
        scene.Game.RunUntil(() => scene.Hero.TinyFlyingFish.BalloonIcon is null, 5);
    }

    [Fact]
    public void What_is_done_before_the_hero_comes_near_never_calls_it()
    {
        using var scene = new PlayedScene("1_1");
        scene.Game.World.State.Do("peace");
        scene.Place("the gallery/bush 1");
        scene.Strike("the gallery/sea lever");
        scene.Place("the gallery/slug 2", 0, -100);              // on the beach, within the trigger
        scene.Game.Run(3);
        Assert.Null(scene.Hero.TinyFlyingFish.BalloonIcon);
    }

    [Fact]
    public void A_heart_is_shown_until_the_hook_fetches_it()
    {
        using var scene = new PlayedScene("gallery traps");
        var (fish, heart) = (scene.Hero.TinyFlyingFish, scene.Get<ItemCollectable>("rings/heart").Object);
        scene.Place("rings/hearts come");
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.Hook, 5);
        scene.Hero.FishingRod.Fish(Vector3.UnitZ, null);
        scene.Game.RunUntil(() => fish.BalloonIcon is null, 2);
        scene.Game.RunUntil(() => !heart.Active, 2);
    }

    [Fact]
    public void In_a_secret_area_it_shows_a_chest_unless_it_has_something_else_to_show()
    {
        using var scene = new PlayedScene("gallery traps");
        var fish = scene.Hero.TinyFlyingFish;
        scene.Place("rings/secret");
        Assert.Equal(eBalloonIconTypes.Chest, fish.BalloonIcon);
        scene.Hero.CallCompanionOnHead(eBalloonIconTypes.Roll);
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.Roll, 5);
        scene.Hero.CancelCompanionOnHead();
        Assert.Equal(eBalloonIconTypes.Chest, fish.BalloonIcon);
        scene.Hero.DetectCollisions = false;                     // as on the hook
        scene.Place("rings/start");
        Assert.Null(fish.BalloonIcon);
    }

    [Fact]
    public void An_open_chest_is_no_secret_any_more()
    {
        using var scene = new PlayedScene("1_1");
        var fish = scene.Hero.TinyFlyingFish;
        scene.Game.World.State.Do("peace");
        scene.Place("driftwood/behind the hedge");
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.Sword, 5);
        scene.Get<Chest>("driftwood/hidden chest").TryPlayerInteracted();
        scene.Game.Run(0.2f);
        Assert.Null(fish.BalloonIcon);
    }
}
