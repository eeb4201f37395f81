namespace Corvane.Game.Tests.Enemies;

public sealed class TribeAndBatTests : IDisposable
{
    private readonly Ring mRing = new();

    private void Protect() => mRing.Hero.SetInvulnerabilityValue(vorel.Corvane.Characters.CharacterDamageInvulnerabilitySources.Buff, true);

    [Fact]
    public void A_shaman_dodges_one_hit_in_three()
    {
        var shaman = mRing.Place<Enemy_VovOza_Shaman_Summon>(400);
        Protect();
        int dodged = 0;
        for (int hit = 0; hit < 6; hit++)
        {
            mRing.RunUntil<AbstractEnemyState_WaitAndDecide>(shaman, 30);
            if (!mRing.Hit(shaman, 1)) dodged++;
            mRing.Game.Step();
        }
        Assert.Equal(2, dodged);
    }

    [Fact]
    public void The_shield_shaman_shields_an_ally_and_never_itself()
    {
        var (shaman, ally) = (mRing.Place<Enemy_VovOza_Shaman_Shield>(400), mRing.Place<Enemy_Slug_Regular>(-400));
        Protect();
        mRing.Game.RunUntil(() => ally.BuffController.CheckIfBuffIsApplied(typeof(Buff_Shield)), 60);
        Assert.Empty(shaman.GetShieldableEnemies());
    }

    [Fact]
    public void The_summoner_keeps_three_slugs_which_die_with_it()
    {
        var shaman = mRing.Place<Enemy_VovOza_Shaman_Summon>(400);
        Protect();
        mRing.Game.RunUntil(() => shaman.CurrentlySummonedEnemies.Count == 3, 120);
        mRing.Game.Run(30);
        Assert.Equal(3, shaman.CurrentlySummonedEnemies.Count);
        mRing.Game.RunUntil(() => mRing.Hit(shaman, 100_000), 10);
        mRing.Game.RunUntil(() => shaman.CurrentlySummonedEnemies.Count == 0, 5);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fire_bat_explodes_once_and_pays_only_when_slain(bool isSlain)
    {
        var bat = mRing.Place<Enemy_Bat_Fire>(400);
        Protect();
        if (isSlain) mRing.Hit(bat, 100_000);
        mRing.Game.RunUntil(() => bat.IsDead, 20);
        Assert.Equal(!isSlain, bat.ExcludeDrop);
        Assert.Single(mRing.Game.FindAll<Attack_BombExplosion>());
    }

    public void Dispose() => mRing.Dispose();
}
