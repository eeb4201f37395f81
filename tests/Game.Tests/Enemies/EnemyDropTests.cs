namespace Corvane.Game.Tests.Enemies;

public sealed class EnemyDropTests : IDisposable
{
    private sealed class LoadedDice(double value) : Random(1)
    {
        public override int Next() => (int)(value * int.MaxValue);
    }

    private readonly Ring mRing = new();
    private readonly List<AbstractItem> mDropped = [];

    public EnemyDropTests() => ItemDroppable.EvtDroppedItem += drop => mDropped.Add(drop.ItemBehaviour.Item!);

    private static DropItemManager Drops => DropItemManager.Instance;

    public void Dispose() => mRing.Dispose();

    [Fact]
    public void A_killed_enemy_drops_once_however_often_it_is_struck_in_its_fall()
    {
        var zombie = mRing.Place<Enemy_Zombie_Melee_Small>(200);
        mRing.SecondsUntil(() =>
        {
            mRing.Hit(zombie, 1000);
            return zombie.IsDead;
        });
        int dropped = mDropped.Count;
        mRing.Hit(zombie, 1000);
        mRing.Game.Run(1);
        Assert.InRange(mDropped.Count(item => item is Item_Coin), 2, 3);         // three, varied
        Assert.Equal(dropped, mDropped.Count);
    }

    [Fact]
    public void A_long_fight_pays_a_heart_at_half_of_the_life()
    {
        var mage = mRing.Place<Enemy_Zombie_Mage_Desert_ISpecialLevel441>(400);
        for (float share = 0.9f; share > 0.1f; share -= 0.1f)
        {
            mRing.SecondsUntil(() =>
            {
                mRing.Hit(mage, 50);
                return mage.CurrentLife < mage.EnemyConfiguration.MaxLife * share;
            });
            Assert.Equal(share < 0.5f ? 1 : 0, mDropped.Count(item => item is Item_LifeRestore));
        }
    }

    [Theory]
    [InlineData(typeof(Tier1), 10, 1)]
    [InlineData(typeof(Tier3), 20, 25)]
    public void A_rich_enemy_pays_five_of_the_largest_coin_of_its_tier(Type tier, int worth, int coinValue)
    {
        var slug = mRing.Place<Enemy_Slug_Regular>(600);
        for (int i = 0; i < 100; i++)
        {
            var paid = Assert.Single(Drops.RefreshCoinDrop([new(Drops.CurrencyVariation[0], worth)], TiersManager.GetTierInformation(tier), slug));
            Assert.Equal((coinValue, 5), (((Item_Coin)paid.Item).CoinValue, paid.Amount));
        }
    }

    [Fact]
    public void A_missed_chance_builds_up_for_all_enemies_of_a_class()
    {
        AbstractEnemy[] pair = [mRing.Place<Enemy_Crab_Small>(600), mRing.Place<Enemy_Crab_Small>(-600)];
        var material = mRing.Game.World.Content.Asset<AbstractItem>("Material_CrabClaw");        // at a rate of 0.3
        GameStateManager.ActiveGameState!.AddSeenItem(material);
        RandomSource.Use(new LoadedDice(0.45));
        List<int> lucky = [];
        for (int draw = 1; draw <= 7; draw++)
        {
            mDropped.Clear();
            Drops.TryDropItems(pair[draw % 2], pair[draw % 2].Object, new Tier1());
            if (mDropped.Contains(material)) lucky.Add(draw);
        }
        Assert.Equal([2, 5], lucky);
    }
}
