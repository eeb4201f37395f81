using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Characters;

public sealed class DamageTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery characters");
    private readonly TestCharacter mCharacter;

    public DamageTests() => mCharacter = TestCharacter.Place(mGame.World, new(3000, 0, 0));

    public void Dispose() => mGame.Dispose();

    private void Wear<T>(float power) => Assert.True(mCharacter.BuffController.TryAddBuff(typeof(T), new BuffDatapack_PercentagePower(power)));

    private GalleryBlow Strike(AbstractAttackInfo info, Vector3 place, SceneObject? owner = null)
    {
        var blow = PoolManager.Instance.Pop("gallery blow")!.Find<GalleryBlow>()!;
        blow.Configure(new(info, place, Vector3.UnitX, owner, NewConstants.LayerNumbers.PLAYER_ATTACK));
        blow.Run();
        return blow;
    }

    [Theory]
    [InlineData(7, 0.5f, 0, false, 4)]                   // what he is spared is rounded down
    [InlineData(10, 0.25f, 0, false, 8)]
    [InlineData(10, 1.2f, 0, false, 0)]
    [InlineData(10, 0.2f, 0.3f, false, 8)]
    [InlineData(10, 0.2f, 0.3f, true, 5)]
    public void Defence_keeps_damage_off(int damage, float defence, float trapDefence, bool isTrap, int taken)
    {
        Wear<Buff_Defense>(defence);
        Wear<Buff_DefenseTrap>(trapDefence);
        AbstractAttackInfo info = isTrap ? new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None) : new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None);
        Assert.True(mCharacter.ReceiveDamage(damage, info));
        Assert.Equal(100 - taken, mCharacter.CurrentLife);
    }

    [Theory]
    [InlineData(typeof(Tier1), 1.25f, 10, 12)]           // 12.5: halves go to the even number
    [InlineData(typeof(Tier1_5), 1, 10, 12)]
    [InlineData(typeof(Tier4), 1, 100, 197)]             // 1.9, and 0.07 on Normal
    public void Attacks_grow_with_their_tier(Type tier, float buff, int damage, int real) =>
        Assert.Equal(real, new AttackHit(new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None) { TierType = tier, BaseDamage = damage }, BuffDamagePercentage: buff).RealDamage);

    [Fact]
    public void A_blow_hits_once_pushes_away_and_holds_whoever_struck_it()
    {
        mGame.Step();
        var striker = TestCharacter.Place(mGame.World, new(2900, 0, 0));
        var info = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 30, AttackDuration = 0.1f };
        var blow = Strike(info, new(2960, 0, 0), striker.Object);
        mGame.Run(0.05f);
        Assert.Equal((70, true, true), (mCharacter.CurrentLife, blow.IsAttackHitSomeone, striker.IsHitPaused));
        Assert.Equal([Vector3.UnitX], mCharacter.Blows);

        mGame.Run(0.1f);                                 // 0.07 s for a common blow
        Assert.Equal((70, false), (mCharacter.CurrentLife, striker.IsHitPaused));
        Assert.Empty(striker.AttacksInScene);
    }

    [Fact]
    public void Attacks_that_share_an_info_stay_apart()
    {
        mGame.Step();
        var strong = TestCharacter.Place(mGame.World, new(2900, 0, 0));
        Assert.True(strong.BuffController.TryAddBuff(typeof(Buff_Damage), new BuffDatapack_PercentagePower(1)));
        var info = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 30, AttackDuration = 0.1f };
        var blow = Strike(info, new(2960, 0, 0), strong.Object);
        var later = Strike(info, new(5000, 0, 0), TestCharacter.Place(mGame.World, new(4900, 0, 0)).Object);
        mGame.Run(0.05f);
        Assert.Equal((40, true, false), (mCharacter.CurrentLife, blow.IsAttackHitSomeone, later.IsAttackHitSomeone));
        Assert.Equal((strong, 30), (blow.Hit.Owner, later.Hit.RealDamage));
        mGame.Run(0.1f);
        Assert.Null(blow.Owner);
    }

    [Fact]
    public void What_waited_beside_him_hits_as_soon_as_he_can_be_hurt()
    {
        mGame.Step();
        mCharacter.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, true);
        mCharacter.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.DamageBlink, true);
        Strike(new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 10 }, new(2960, 0, 0));
        mGame.Run(0.2f);
        mCharacter.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, false);
        Assert.Equal(100, mCharacter.CurrentLife);
        mCharacter.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.DamageBlink, false);
        Assert.Equal(90, mCharacter.CurrentLife);
    }

    [Fact]
    public void Death_ends_everything_but_his_attacks()
    {
        mGame.Step();
        var blow = Strike(new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None) { AttackDuration = 1 }, new(5000, 0, 0), mCharacter.Object);
        int deaths = 0;
        mCharacter.OnCharacterDidDie += _ => deaths++;
        mCharacter.Stun(5);
        mCharacter.ReceiveDamage(100, null);
        mCharacter.OnDeath();
        int updates = mCharacter.Updates;
        mGame.Run(0.5f);
        Assert.Equal((1, updates, false, true), (deaths, mCharacter.Updates, mCharacter.CombatColliderContainer.Collider.Enabled, blow.IsAttackRunning));
    }

    [Fact]
    public void Time_stands_still_for_a_heavy_blow_and_goes_on_whatever_happens()
    {
        var told = new List<string>();
        SlowDownManager.Apply(() =>
        {
            told.Add($"A {Clock.Scale}");
            throw new InvalidOperationException("a broken effect");
        }, 0.07f);
        mGame.Run(0.05f);
        SlowDownManager.Apply(() => told.Add("B"), 0.05f);
        mGame.Run(0.034f);
        Assert.Equal((0, 0), (Clock.Scale, told.Count));
        mGame.Run(0.034f);
        Assert.Equal(["A 1", "B"], told);
        Assert.Single(mGame.TakeErrors());
    }
}
