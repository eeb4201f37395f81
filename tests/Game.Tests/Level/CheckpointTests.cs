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
    public void Whoever_passes_is_healed_again_but_in_a_fight_only_who_comes_close()
    {
        SkipLessons();
        PlayDeeds.FindObject(B).Child("reach")!.Find<SphereCollider>()!.Radius = 288;
        mScene.Place(B, 0, -250);
        Game.Run(3);
        Assert.Equal("ACTIVE_CHOSEN", StateOf(B));
        mScene.Protect();
        foreach (var (distance, isHunted, isHealed) in new[] { (500, false, false), (240, false, true), (500, true, false), (240, true, false), (195, true, true) })       // his head touches it there
        {
            if (isHunted && !Fight.IsHeroHunted)
            {
                SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(mScene.Hero.Position + new Vector3(200, 0, 0));
                Game.RunUntil(() => Fight.IsHeroHunted, 5);
            }
            mScene.Hero.CurrentLife -= 10;
            mScene.Place(B, 0, -distance);
            Game.Run(1);
            Assert.Equal(isHealed, mScene.Hero.LifeHeartController.HasFullLife());
        }
        mScene.Place(B, 0, -200);
        Game.Run(1);
        mScene.Strike(C, Interactors.CutPropInteractor);
        Game.Run(3);
        Assert.Equal(("ACTIVE", "ACTIVE_CHOSEN"), (StateOf(B), StateOf(C)));
    }

    [Fact]
    public void A_fight_s_last_blow_heals_also_if_it_strikes_the_checkpoint()
    {
        SkipLessons();
        mScene.Protect();
        mScene.Place(B, 0, -100);
        var enemy = SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(mScene.Hero.Position + new Vector3(200, 0, 0));
        Game.Run(3);
        mScene.Hero.CurrentLife -= 10;
        Game.Run(0.5f);
        Assert.Equal((true, false), (Fight.IsHeroHunted, mScene.Hero.LifeHeartController.HasFullLife()));
        mScene.Strike(B, Interactors.CutPropInteractor);
        enemy!.Object.Active = false;
        Game.Run(2);
        Assert.True(mScene.Hero.LifeHeartController.HasFullLife());
    }

    [Fact]
    public void The_first_lesson_heals_when_the_hearts_are_back_in_the_picture()
    {
        mScene.Hero.CurrentLife -= 10;
        mScene.Place(B, 0, -80);
        Game.RunUntil(() => Saved.LastSpawnLetter == 'B', 5);
        Assert.Equal((false, false), (OnScreenController.IsShowing, mScene.Hero.LifeHeartController.HasFullLife()));
        mScene.WaitForControl();
        Game.Step();
        Assert.True(mScene.Hero.LifeHeartController.HasFullLife());
    }

    [Fact]
    public void A_strike_chooses_a_checkpoint_too_whether_it_is_new_or_known()
    {
        SkipLessons();
        foreach (var (path, letter) in new[] { (B, 'B'), (C, 'C'), (B, 'B') })
        {
            mScene.Place(path, 0, -230);
            Game.Run(0.5f);
            mScene.Strike(path, Interactors.CutPropInteractor);
            Game.Run(3);
            Assert.Equal(("ACTIVE_CHOSEN", letter), (StateOf(path), Saved.LastSpawnLetter));
        }
    }

    [Fact]
    public void The_last_strike_of_a_dying_hero_chooses_nothing()
    {
        SkipLessons();
        mScene.Place(B, 0, -230);
        mScene.Strike(B, Interactors.CutPropInteractor);
        mScene.Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 9999 });
        Game.Run(1);
        Assert.Equal(("INACTIVE", true), (StateOf(B), mScene.Hero.CurrentLife <= 0));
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
    public void The_chosen_checkpoint_refills_life_and_returns_from_a_hit()
    {
        SkipLessons();
        Touch(B);
        mScene.Hero.CurrentLife -= 10;
        Touch(B);
        Assert.True(mScene.Hero.LifeHeartController.HasFullLife());

        mScene.Strike(B, Interactors.CutPropInteractor);
        Assert.Equal("HIT", StateOf(B));
        Game.Run(0.5f);
        Assert.Equal("ACTIVE_CHOSEN", StateOf(B));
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
    public void In_a_fight_an_invisible_checkpoint_mends_nobody_twice()
    {
        SkipLessons();
        mScene.Place("finds/quiet buoy");
        mScene.Hero.CurrentLife -= 10;
        var slug = SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(mScene.Hero.Position + Vector3.UnitX * 400)!;
        slug.SendStateMessage(eStateMachineMessage.ChallengeRoomSummon_Aggressive);
        Game.RunUntil(() => Fight.IsHeroHunted, 2);
        Touch("finds/quiet buoy");
        Assert.False(mScene.Hero.LifeHeartController.HasFullLife());
        slug.Kill();
        Game.Run(1);
        Touch("finds/quiet buoy");
        Assert.True(mScene.Hero.LifeHeartController.HasFullLife());
    }

    [Fact]
    public void Nothing_hurts_the_hero_while_a_lesson_or_a_dialog_holds_him()
    {
        bool IsHurt() => mScene.Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 10 });

        mScene.Place(B, 0, -80);
        Game.Run(1);
        Assert.False(IsHurt());
        mScene.WaitForControl();
        DialogManager.StartDialog([new("LESSON_WAYPOINT_1", typeof(NPC_Companion))], LocalizationSheets.Other);
        Assert.False(IsHurt());
        mScene.WaitForControl();
        Game.RunUntil(() => !DialogManager.IsDialogHappening, 1);
        Assert.True(IsHurt());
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
