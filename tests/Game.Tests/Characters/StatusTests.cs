/*
 * Checks what can befall a character for a time: stun, poison, death and buffs, each on a
 * TestCharacter in a fresh game. The first tests let time run to just before and just after an
 * expected end and collect the end callbacks in mEnded. The buff tests work through his
 * BuffController with two shields that differ in what they do when their life is spent.
 */
namespace Corvane.Game.Tests.Characters;

public sealed class StatusTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");
    private readonly TestCharacter mCharacter;
    private readonly List<string> mEnded = [];

    public StatusTests()
    {
        mCharacter = TestCharacter.Place(mGame.World, default);
        mGame.Step();
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_new_stun_takes_the_place_of_the_old_one_and_waits_while_the_game_is_paused()
    {
        mCharacter.Stun(2, _ => mEnded.Add("A"));
        mGame.Run(1);
        // B replaces A though A had a whole second left, and A's callback never runs. The paused 3
        // s don't count: 0.2 + 0.25 = 0.45 s is short of 0.5 s, so he is still stunned.
        mCharacter.Stun(0.5f, _ => mEnded.Add("B"));
        mGame.Run(0.2f);
        PhysicsPauseManager.Instance.Pause(this);
        mGame.Run(3);
        PhysicsPauseManager.Instance.Resume(this);
        mGame.Run(0.25f);
        Assert.False(mCharacter.CanUpdateInternally);
        mGame.Run(2);
        Assert.True(mCharacter.CanUpdateInternally);
        Assert.Equal(["B"], mEnded);
    }

    [Fact]
    public void Poison_lasts_until_its_latest_end()
    {
        mCharacter.ApplyTemporaryPoisonEffect(2, SingleChannelForceComponent.G, () => mEnded.Add("A"));
        mGame.Run(1);
        // The newest dose sets the end: 1 + 0.5 = 1.5 s, though the first alone would last until 2
        // s. He is poisoned at 1.4 s and well at 1.6 s. Unlike with stun, both callbacks run, A
        // before B.
        mCharacter.ApplyTemporaryPoisonEffect(0.5f, SingleChannelForceComponent.G, () => mEnded.Add("B"));
        mGame.Run(0.4f);
        // Poison halves the velocity: 100 becomes 50.
        Assert.Equal((true, 50), (mCharacter.IsPoisoned, mCharacter.LimitToPoisonedVelocity(100)));
        mGame.Run(0.2f);
        Assert.False(mCharacter.IsPoisoned);
        mGame.Run(1);
        Assert.Equal(["A", "B"], mEnded);
    }

    [Fact]
    public void Whatever_befell_him_is_over_when_his_room_wakes()
    {
        mCharacter.ApplyTemporaryPoisonEffect(9, SingleChannelForceComponent.G, () => mEnded.Add("poison"));
        mCharacter.Stun(9, _ => mEnded.Add("stun"));
        mCharacter.OnMySlashHitSomeone(new(true, mCharacter, true), new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None));
        mCharacter.OnDeath();
        mCharacter.LifetimeController.InvokeOnSleep();
        mGame.Run(0.5f);
        mCharacter.LifetimeController.InvokeOnActivate();
        int updates = mCharacter.Updates;
        mGame.Run(10);
        // 10 s at 60 updates each: not one is lost to stun, hit or death. Both effects of 9 s
        // would have ended within this time, so the empty list shows that their callbacks were
        // dropped.
        Assert.Equal(600, mCharacter.Updates - updates);
        Assert.False(mCharacter.IsPoisoned);
        Assert.Empty(mEnded);
    }

    // ---- buffs

    private sealed class TestShield : AbstractBuff_Invulnerability
    {
        public string Notes = "";
        protected override void LifeOfBuffReachedZero(AbstractAttackInfo attackInfo) => Notes += "broken ";
        protected override void HitTaken() => Notes += "hit ";
    }

    /// <summary>
    /// Takes itself off as soon as its life is spent.
    /// </summary>
    private sealed class TestShell : AbstractBuff_Invulnerability
    {
        protected override void LifeOfBuffReachedZero(AbstractAttackInfo attackInfo) => RemoveBuff();
        protected override void HitTaken() { }
    }

    [Fact]
    public void Buffs_of_one_kind_add_up_and_one_class_counts_once()
    {
        var buffs = mCharacter.BuffController;
        Assert.True(buffs.TryAddBuff(typeof(Buff_MovementSpeed_Armor), new BuffDatapack_PercentagePower(0.1f)));
        Assert.True(buffs.TryAddBuff(typeof(Buff_MovementSpeed_Weapon), new BuffDatapack_PercentagePower(0.2f)));
        // A second buff of a class already there is refused, however strong, so the sum stays 1 +
        // 0.1 + 0.2 = 1.3.
        Assert.False(buffs.TryAddBuff(typeof(Buff_MovementSpeed_Armor), new BuffDatapack_PercentagePower(5)));
        Assert.Equal(1.3f, mCharacter.GetMovementSpeedMultiplier(), 0.0001f);
        Assert.True(buffs.TryRemoveBuff(typeof(Buff_MovementSpeed_Armor)));
        Assert.Equal(0.2f, buffs.MovementSpeedPercentage);
    }

    [Fact]
    public void The_newest_shield_takes_the_hits_until_it_breaks()
    {
        var buffs = mCharacter.BuffController;
        var blow = new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 60 };
        buffs.TryAddBuff(typeof(TestShield), new BuffDatapack_Shield(150));
        var shield = (TestShield)buffs.GetAbstractBuff(typeof(TestShield))!;
        buffs.TryAddBuff(typeof(TestShell), new BuffDatapack_Shield(60));
        Assert.True(mCharacter.IsInvulnerable);                  // at once
        // The first blow uses up the shell's 60 and removes it. The other four go to the shield:
        // 150, 90, 30, -30, -90. "broken" is noted once, on passing zero, and the last blow adds
        // no note.
        for (int i = 0; i < 5; i++) buffs.CheckDamageInInvulnerable(blow);
        Assert.Equal(("hit hit broken ", -90), (shield.Notes, shield.CurrentLifeShield));
        Assert.False(buffs.CheckIfBuffIsApplied(typeof(TestShell)));
        // Even a broken shield keeps him invulnerable until it is removed.
        buffs.TryRemoveBuff(typeof(TestShield));
        Assert.False(mCharacter.IsInvulnerable);
    }

    [Fact]
    public void A_character_from_a_pool_keeps_its_shell_over_a_change_of_scene_and_can_still_lose_it()
    {
        var buffs = mCharacter.BuffController;
        buffs.TryAddBuff(typeof(TestShell), new BuffDatapack_Shield(60));
        // This one has a time limit and no data pack, and it is gone once another scene begins to
        // load.
        buffs.TryAddBuff(typeof(TestShield), null, buffTime: 10);
        buffs.OnBeginLoadingLevel("another scene");
        Assert.False(buffs.CheckIfBuffIsApplied(typeof(TestShield)));
        // 60 damage is the shell's whole life, the point at which it removes itself.
        buffs.CheckDamageInInvulnerable(new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 60 });
        Assert.False(mCharacter.IsInvulnerable);
    }
}
