using vorel.Corvane.Props;
using static CheckpointSerializable.States;
using static GameState;

namespace Corvane.Game.Tests.Levels;

public sealed class CheckpointTests : IDisposable
{
    private const string B = "finds/buoy", C = "finds/second buoy", D = "finds/third buoy";

    private readonly PlayedScene mScene = new("gallery things");

    private HeadlessGame Game => mScene.Game;
    private static GameState Saved => GameStateManager.ActiveGameState!;

    public void Dispose() => mScene.Dispose();

    private static void SkipLessons() => Saved.SeenTutorials.AddRange([TutorialIDs.Checkpoint, TutorialIDs.CheckpointBroken]);

    private string StateOf(string path) => mScene.Get<BaseGroundProp>(path).StateMachine.CurrentState!.StateKey.StateName;

    private void Touch(string path)
    {
        mScene.Place(path, 0, -80);
        Game.Run(1);
        mScene.Place(path, 0, -230);
    }

    private void Break(string path)
    {
        while (!mScene.Get<BaseGroundProp>(path).GetIsDestroyed())
        {
            mScene.Strike(path, Interactors.CutPropInteractor);
            Game.Run(0.05f);
        }
    }

    [Fact]
    public void The_last_chosen_checkpoint_that_still_stands_is_the_respawn_point()
    {
        SkipLessons();
        foreach (string path in new[] { B, C, D, B }) Touch(path);
        Assert.Equal(("ACTIVE_CHOSEN", "ACTIVE", 'B'), (StateOf(B), StateOf(D), Saved.LastSpawnLetter));

        Break(B);
        Game.Run(1);
        Assert.Equal([("gallery things>C", Active), ("gallery things>D", Active_Chosen), ("gallery things>B", Broken)], Saved.Checkpoints.Select(known => (known.Id, known.State)));
        Assert.Equal(("BROKEN", "ACTIVE_CHOSEN", 'D'), (StateOf(B), StateOf(D), Saved.LastSpawnLetter));

        mScene.Reload();
        Assert.Equal(("BROKEN", "ACTIVE", "ACTIVE_CHOSEN"), (StateOf(B), StateOf(C), StateOf(D)));
    }

    [Fact]
    public void A_checkpoint_mends_all_hearts_at_once_and_gives_no_energy()
    {
        InventoryManager.SetItemOnInventory(new(mScene.Hero.EnergyBarController.ItemUpgradeEnergy!, 1));
        mScene.Hero.CurrentLife -= 10;
        mScene.Place(B, 0, -80);
        Game.RunUntil(() => Saved.LastSpawnLetter == 'B', 5);
        Assert.Equal((true, 0f), (mScene.Hero.LifeHeartController.HasFullLife(), mScene.Hero.EnergyBarController.CurrentEnergyBarValueFilled));
    }

    [Fact]
    public void A_broken_checkpoint_is_repaired_for_the_coins_that_it_dropped()
    {
        SkipLessons();
        Touch(B);
        Break(B);
        Assert.Equal((null, 'C'), (Saved.LastSpawnArea, Saved.LastSpawnLetter));
        Game.Run(4);
        var buoy = mScene.Get<CheckpointInteractable>(B);
        Assert.Equal(buoy.DropCoinValue, Saved.Money);

        Saved.SetMoney(buoy.DropCoinValue - 1);
        buoy.RepairCheckpoint();
        Assert.Equal("BROKEN", StateOf(B));

        Saved.SetMoney(buoy.DropCoinValue + 1);
        mScene.Place(B, 0, -80);
        Game.Press("TALK");
        Game.Run(1);
        ConfirmationView.Instance.CallConfirm();
        Game.Run(2);
        Assert.Equal(("ACTIVE_CHOSEN", 1, 'B', buoy.LifeInitialized), (StateOf(B), Saved.Money, Saved.LastSpawnLetter, buoy.PropLife));
    }

    [Fact]
    public void The_chosen_checkpoint_refills_life_when_it_is_touched_again()
    {
        SkipLessons();
        Touch(B);
        mScene.Hero.CurrentLife -= 10;
        Touch(B);
        Assert.True(mScene.Hero.LifeHeartController.HasFullLife());
    }

    [Fact]
    public void Whoever_comes_in_while_a_checkpoint_shakes_from_his_blow_reaches_it_too()
    {
        SkipLessons();
        foreach (string path in new[] { B, C, B })
        {
            mScene.Place(path, 0, -230);
            mScene.Strike(path, Interactors.CutPropInteractor);
            mScene.Place(path, 0, -80);
            Game.Run(1);
            Assert.Equal("ACTIVE_CHOSEN", StateOf(path));
        }
    }

    [Fact]
    public void After_a_strike_a_checkpoint_is_what_it_was()
    {
        SkipLessons();
        Touch(C);
        Touch(B);
        foreach (var (path, state) in new[] { (B, "ACTIVE_CHOSEN"), (C, "ACTIVE"), (D, "INACTIVE") })
        {
            mScene.Strike(path, Interactors.CutPropInteractor);
            Assert.Equal("HIT", StateOf(path));
            Game.Run(0.5f);
            Assert.Equal(state, StateOf(path));
        }
    }

    [Fact]
    public void An_invisible_checkpoint_counts_until_the_next_visible_one()
    {
        SkipLessons();
        Touch(B);
        mScene.Place("finds/quiet buoy");
        Assert.Equal(('Q', "ACTIVE"), (Saved.LastSpawnLetter, StateOf(B)));
        Touch(C);
        Assert.Equal("BC", string.Concat(Saved.Checkpoints.Select(known => known.PointLetter)));
    }

    [Fact]
    public void A_quest_can_choose_an_invisible_checkpoint_once_from_afar()
    {
        SkipLessons();
        Touch(B);
        Game.World.State.Do("quest B5_Soap completed");
        Game.Run(0.1f);
        Assert.Equal(('Q', "ACTIVE"), (Saved.LastSpawnLetter, StateOf(B)));
        Touch(C);
        Game.World.State.Do("quest B6_Stain running");
        Game.Run(0.1f);
        Assert.Equal('C', Saved.LastSpawnLetter);
    }

    [Fact]
    public void A_lesson_that_the_scene_cuts_short_gives_the_hud_back_and_is_given_again()
    {
        mScene.Place(B, 0, -80);
        Game.Run(1.5f);
        Assert.False(OnScreenController.IsShowing);
        mScene.Reload();                                 // waits for the HUD
        Assert.False(Saved.HasSeenTutorial(TutorialIDs.Checkpoint) || mScene.Hero.LockInput);
    }
}
