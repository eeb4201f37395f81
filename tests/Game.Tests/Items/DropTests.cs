using Corvane.Game.Tests.Levels;
using vorel.Corvane.Props;

namespace Corvane.Game.Tests.Items;

public sealed class DropTests : IDisposable
{
    private readonly PlayedScene mScene = new("gallery things");
    private readonly List<AbstractItem> mDropped = [];

    public DropTests() => ItemDroppable.EvtDroppedItem += drop => mDropped.Add(drop.ItemBehaviour.Item!);

    private HeadlessGame Game => mScene.Game;
    private static GameState Saved => GameStateManager.ActiveGameState!;
    private static DropItemManager Drops => DropItemManager.Instance;

    public void Dispose() => mScene.Dispose();

    private AbstractItem Item(string name) => Game.World.Content.Asset<AbstractItem>(name);

    /// <summary>How many of such items fall in so many draws, far from the hero.</summary>
    private int Draw<T>(string prop, int draws)
    {
        mDropped.Clear();
        var owner = mScene.Get<BaseGroundProp>(prop);
        for (int i = 0; i < draws; i++)
        {
            Drops.TryDropItems(owner, owner.Object, new Tier1());
            PoolManager.Instance.PushAllElements();
        }
        return mDropped.Count(item => item is T);
    }

    [Fact]
    public void Hearts_are_throttled_in_game_time_and_never_fall_where_they_are_forbidden()
    {
        Assert.Equal(1, Draw<Item_LifeRestore>("breakables/bush", 100));
        PhysicsPauseManager.Instance.Pause(this);
        Game.Run(10);
        PhysicsPauseManager.Instance.Resume(this);
        Assert.Equal(0, Draw<Item_LifeRestore>("breakables/bush", 100));
        Game.Run(2.1f);
        Assert.Equal(1, Draw<Item_LifeRestore>("breakables/bush", 100));

        DropItemManager.SetHeartDrop(false);             // while the throttle still runs
        Game.Run(60);
        Assert.Equal(0, Draw<Item_LifeRestore>("breakables/bush", 100));
    }

    [Fact]
    public void New_items_come_once_a_minute_and_known_ones_at_their_rate()
    {
        Assert.Equal(1, Draw<Item_Material>("breakables/crate", 20));
        Game.Run(60.1f);
        Assert.Equal(1, Draw<Item_Material>("breakables/crate", 1));     // what was held back is due

        Saved.AddSeenItem(Item("Material_SeaGlass"));
        Assert.InRange(Draw<Item_Material>("breakables/dry-shrub", 100), 39, 41);
    }

    [Theory]
    [InlineData("breakables/barrel", 1, typeof(Tier1), 1, 1)]
    [InlineData("breakables/barrel", 10, typeof(Tier1_5), 3, 3)]         // only the smallest coin, and three pieces
    [InlineData("breakables/barrel", 3, typeof(Tier2), 7, 10)]
    [InlineData("finds/buoy", 13, typeof(Tier1), 13, 13)]
    [InlineData("finds/buoy", 10, typeof(Tier4), 270, 270)]
    public void Coins_are_scaled_varied_and_paid_in_few_pieces(string owner, int coins, Type tier, int least, int most)
    {
        var totals = new SortedSet<int>();
        for (int i = 0; i < 200; i++)
            totals.Add(DropItemManager.CoinValueOf(Drops.RefreshCoinDrop([new(Item("Item_Coin_1"), coins)], TiersManager.GetTierInformation(tier), mScene.Get<BaseGroundProp>(owner))));
        Assert.Equal((least, most), (totals.Min, totals.Max));
    }

    [Fact]
    public void Every_drop_finds_the_hero_and_is_received_once()
    {
        var far = mScene.Get<Bush>("breakables/bush").Object;
        Saved.AddSeenItem(Item("Material_Rope"));
        Drops.TryDropItems([new(Item("Item_Coin_1"), 20), new(Item("Item_Coin_4"), 2), new(Item("Item_SpecialCoin"), 3), new(Item("Material_Rope"), 2)], far, callDropItemEvent: false);
        Game.RunUntil(() => Game.World.Find<ItemBehaviour_Base>() is null, 5);
        Assert.Equal((220, 3, 2), (Saved.Money, Saved.SpecialCoin, InventoryManager.AmountOfItem(Item("Material_Rope"))));
        Assert.Equal(0, LayerManager.Instance.LayerCount);
    }

    [Fact]
    public void A_dying_hero_gets_no_heart_with_which_he_would_begin_again()
    {
        var hero = mScene.Hero;
        hero.StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(hero.Position + new Vector3(900, 0, 0)));
        hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = hero.CurrentLife }, hitFeedback: true, forceDamage: true);
        Drops.TryDropItems([new(Item("Item_LifeRestore"), 1)], hero.Object, callDropItemEvent: false);
        Game.RunUntil(() => hero.IsDead, 5);
        Game.World.Find<ItemCollectable>()!.Collect(hero);       // as the hook does that he held it with
        Assert.Equal(0, Saved.CurrentLifeValue);
    }

    [Theory]
    [InlineData("Material_Rope", true)]
    [InlineData("Item_Upgrade_Piece_Life", false)]
    public void A_new_item_is_held_up_and_known_from_then_on_unless_it_is_an_upgrade(string name, bool isKnown)
    {
        Drops.TryDropItems([new(Item(name), 1)], mScene.Hero.Object, callDropItemEvent: false);
        Game.RunUntil(() => LayerManager.Instance.LayerCount > 0, 4);
        Assert.Equal(isKnown, Saved.LootedItems.Contains(Item(name)));
    }

    [Fact]
    public void A_chest_is_saved_as_emptied_only_when_all_of_its_own_items_are_picked_up()
    {
        Saved.AddSeenItem(Item("Key_Mill"));
        Open("finds/chest");
        Assert.Equal(44 / 60f, mScene.TimeUntil(() => mDropped.Count > 0), 0.02f);
        Assert.Equal(6, mDropped.Count);
        Collect(5);
        mScene.Reload();

        var chest = Open("finds/chest");
        Game.RunUntil(() => mDropped.Count == 12, 1);
        Drops.TryDropItems([new(Item("Item_Coin_1"), 1)], chest.Object, callDropItemEvent: true);        // as another chest would
        Collect(6, drop => drop.Item != Item("Key_Mill"));
        Assert.False(chest.ObjectProgression!.IsCompleted);
        Collect(1);
        Assert.True(chest.ObjectProgression.IsCompleted);

        mScene.Reload();
        mScene.Place("finds/chest", 0, -90);
        chest = mScene.Get<Chest>("finds/chest");
        Game.Run(0.2f);
        Assert.Equal("Opened", chest.Animators[0].CurrentState);
        Assert.False(chest.Find<InteractableGameObject>()!.TryBeginInteraction());
    }

    [Fact]
    public void A_chest_fills_again_while_a_quest_still_asks_for_one_of_its_items()
    {
        const string CHEST = "compost/good as new";                     // a leaf, and coins
        Saved.AddSeenItem(Item("Material_MaskShard"));
        Game.World.State.Do("quest B14a_Mm running");
        mScene.GoTo("1_5");
        Open(CHEST);
        Game.RunUntil(() => mDropped.Count == 5, 1);
        Collect(5);

        mScene.GoTo("1_5");
        mDropped.Clear();
        Open(CHEST);
        Game.Run(1);
        Assert.Equal(5, mDropped.Count);
    }

    private Chest Open(string path)
    {
        var chest = mScene.Get<Chest>(path);
        mScene.Place(path, 0, -90);
        Game.Press("TALK");                              // too early: it is still landing
        Game.Run(1.2f);
        Game.Press("TALK");
        Assert.Equal("Opening", chest.Animators[0].CurrentState);
        return chest;
    }

    private void Collect(int most, Predicate<ItemBehaviour_Base>? isWanted = null)
    {
        var drops = new List<ItemBehaviour_Base>();
        Game.World.FindAll(drops);
        foreach (var drop in drops.FindAll(isWanted ?? (_ => true))[..most]) drop.Collectable.Collect(mScene.Hero);
    }
}
