using Corvane.Game.Tests.Levels;
using static AbstractAttackInfo;
using static Boss_DarkHookSword.PhaseAttackType;

namespace Corvane.Game.Tests.Bosses;

/// <summary>In their real arena on Normal, from the moment that the hero has control.</summary>
public sealed class DarkHookTests : IDisposable
{
    private const string ROOM = "three fishers/";

    private readonly PlayedScene mScene = new("3_5_1");
    private readonly Boss_DarkHookSword mSword;
    private readonly Boss_DarkHook mPolearm, mHammer;

    public DarkHookTests()
    {
        (mSword, mPolearm, mHammer) = (mScene.Get<Boss_DarkHookSword>(ROOM + "with the sword"), mScene.Get<Boss_DarkHook>(ROOM + "with the oar"), mScene.Get<Boss_DarkHook>(ROOM + "with the hammer"));
        mScene.Place(ROOM + "three fishers", 0, -100);
        ReadUntil(() => mSword.TakesHits);
        mScene.Protect();
    }

    private HeadlessGame Game => mScene.Game;
    private int Hearts => Game.FindAll<ItemBehaviour_Base>().Count;

    public void Dispose() => mScene.Dispose();

    private void ReadUntil(Func<bool> isSo) => Game.RunUntil(() =>
    {
        if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) Game.Press("TALK");
        return isSo();
    }, 60);

    private void Await<TState>(Boss_DarkHook boss) => Game.RunUntil(() => boss.StateMachine.CurrentState?.GetType() == typeof(TState), 300);

    private static AttackInfo_MainCharWeapons Blow(int damage) => new(DazeTypes.Daze) { BaseDamage = damage, AttackDuration = 0.1f };

    /// <summary>Whatever the boss is doing.</summary>
    private void HurtTo(int life, Boss_DarkHook boss) => Assert.True(boss.OnHitTook(Vector3.UnitX, Blow(mSword.CurrentLife - life)));

    private void Strike(Boss_DarkHook boss)
    {
        var slash = AbstractAttack.CreateStopped<Attack_Slash>(new(Blow(100), boss.Position, Vector3.UnitX, mScene.Hero.Object, NewConstants.LayerNumbers.PLAYER_ATTACK))!;
        slash.VerifyDamage(boss.CombatColliderContainer);
        slash.Remove(forceRemove: true);
    }

    private void EndPhaseAt(int life)
    {
        HurtTo(life, mSword);
        Game.RunUntil(() => mSword.IsInArena, 10);
    }

    [Fact]
    public void One_more_joins_at_each_mark_of_the_life_that_they_share()
    {
        HurtTo(13281, mSword);
        Assert.True(mSword.IsInArena);
        EndPhaseAt(13280);
        HurtTo(7471, mPolearm);
        Assert.Equal((7471, 2, false), (mSword.CurrentLife, mSword.Bosses.Count, mHammer.IsInArena));
        HurtTo(7470, mPolearm);
        Game.RunUntil(() => mHammer.IsInArena, 10);
        Assert.Equal([mSword, mPolearm, mHammer], mSword.Bosses);
        Game.Run(1.2f);
        Assert.True(GameCamera.Instance!.IsAttached && mScene.Hero.StateMachine.CurrentState is VudOverState_Idle);
    }

    [Fact]
    public void Even_a_hit_that_empties_the_life_ends_one_phase_and_drops_one_heart()
    {
        HurtTo(-100, mSword);
        Assert.Equal(1, Hearts);
        mSword.OnCollidedWithHook();                             // must not roll it out of the phase change
        Strike(mSword);
        Game.RunUntil(() => mSword.IsInArena, 10);
        Assert.Equal(2, mSword.Bosses.Count);

        int hearts = Hearts;
        HurtTo(-101, mSword);
        Assert.Equal(hearts + 1, Hearts);
        Game.RunUntil(() => mSword.IsInArena, 10);
        Assert.Equal((3, false), (mSword.Bosses.Count, mSword.IsBeaten));
        Assert.Empty(Game.FindAll<BossDarkHookSpirit>());
    }

    [Fact]
    public void Hits_and_the_hook_make_it_roll_unless_it_attacks_or_rests()
    {
        int life = mSword.CurrentLife;
        Await<BossDarkHookState_WaitAndDecide>(mSword);
        Strike(mSword);
        Assert.Equal((life, typeof(BossDarkHookState_Roll)), (mSword.CurrentLife, mSword.StateMachine.CurrentStateType));

        Await<BossDarkHookSwordState_ComboAttack2>(mSword);
        mSword.OnCollidedWithHook();
        Strike(mSword);
        Assert.Equal((life - 100, typeof(BossDarkHookSwordState_ComboAttack2)), (mSword.CurrentLife, mSword.StateMachine.CurrentStateType));

        Await<BossDarkHookState_Tired>(mSword);
        Strike(mSword);
        Assert.Equal("Damage_HitPause", mSword.CharacterAnimator!.CurrentClip);
        Game.Run(0.5f);
        Assert.Equal("Tired", mSword.CharacterAnimator.CurrentClip);
    }

    [Fact]
    public void The_hammer_combo_keeps_its_times()
    {
        EndPhaseAt(13000);
        EndPhaseAt(7000);
        Await<BossDarkHookHammerState_PreComboAttack>(mHammer);
        mScene.Place(ROOM + "three fishers", mHammer.Position.X < mScene.Get<Puzzle_ChallengeRoom>(ROOM + "three fishers").Object.Position.X ? 520 : -520);      // a hit would hold it
        float slash = 0.05f + mScene.TimeUntil(() => mHammer.AttacksInScene.Exists(attack => attack is Attack_Slash));
        Assert.Equal(1.375f, slash, 0.04f);
        Assert.Equal(1.52f, slash + mScene.TimeUntil(() => mHammer.StateMachine.CurrentState is BossDarkHookHammerState_ComboAttack2), 0.04f);
    }

    [Fact]
    public void The_polearm_lunges_half_as_far_at_a_hero_within_half_its_range()
    {
        EndPhaseAt(13000);
        Await<BossDarkHookPolearmState_PreComboAttack>(mPolearm);
        mPolearm.Position = mScene.Get<Puzzle_ChallengeRoom>(ROOM + "three fishers").Object.Position;
        mScene.Place(ROOM + "with the oar", 145);
        var start = mPolearm.Position;
        Await<BossDarkHookPolearmState_ComboAttack2>(mPolearm);
        Assert.Equal(20, Vector3.Distance(start, mPolearm.Position), 1.5f);
    }

    [Theory]
    [InlineData(30, -500)]
    [InlineData(150, 500)]
    public void The_polearm_special_attack_comes_from_behind_a_hero_who_looks_diagonally(float degrees, float east)
    {
        EndPhaseAt(13000);
        mScene.Hero.LookingAngleInRadians = float.DegreesToRadians(degrees);
        Await<BossDarkHookPolearmState_PreChargedAttackSpecial>(mSword);
        Assert.Equal(east, mSword.Position.X - mScene.Hero.Position.X, 20f);
    }

    [Fact]
    public void Every_phase_attack_comes_in_each_round_and_none_twice_running()
    {
        EndPhaseAt(13000);
        EndPhaseAt(7000);
        List<Boss_DarkHookSword.PhaseAttackType> seen = [];
        Game.RunUntil(() =>
        {
            if (seen.Count == 0 || seen[^1] != mSword.CurrentPhaseAttack) seen.Add(mSword.CurrentPhaseAttack);
            return seen.Count == 15;
        }, 400);
        Assert.Equal(FreeFight, seen[0]);
        for (int round = 0; round < 3; round++) Assert.Equal(5, new HashSet<Boss_DarkHookSword.PhaseAttackType>(seen.GetRange(5 * round, 5)).Count);
        Game.Run(0.1f);
        Assert.InRange(Game.FindAll<BossDarkHookParticle>().Count, 0, 3);        // the earlier ones are back in their pools
    }

    [Theory]
    [InlineData(1)]                                              // throws saws
    [InlineData(2)]                                              // throw potions
    public void What_flies_out_of_the_shadows_hurts_the_hero(int bosses)
    {
        if (bosses > 1) EndPhaseAt(13000);
        Game.RunUntil(() => mSword.CurrentPhaseAttack == DeathFromTheShadows, 300);
        mScene.Hero.SetInvulnerabilityValue(vorel.Corvane.Characters.CharacterDamageInvulnerabilitySources.Buff, false);
        int life = mScene.Hero.CurrentLife;
        Game.RunUntil(() => mScene.Hero.CurrentLife < life, 10);
        Assert.Equal(DeathFromTheShadows, mSword.CurrentPhaseAttack);
    }

    [Fact]
    public void The_one_that_takes_the_last_hit_plays_the_ending_and_nothing_rolls_it_away()
    {
        EndPhaseAt(13000);
        EndPhaseAt(7000);
        HurtTo(0, mHammer);
        Assert.True(mSword.IsDead && mPolearm.IsDead);
        ReadUntil(() =>
        {
            if (mHammer.IsDead) return true;
            Strike(mHammer);
            mHammer.OnHookIgnored();
            Assert.IsNotType<BossDarkHookState_Roll>(mHammer.StateMachine.CurrentState);
            return false;
        });
        ReadUntil(() => !mHammer && Game.World.Find<Enemy_Parasite_Regular_BossDarkHook>() is not null);
    }
}
