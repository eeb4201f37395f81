using static AbstractNPC_Merchant;

namespace Corvane.Game.Tests.Saves;

/// <summary>What others ask the saved game to remember.</summary>
public sealed class GameStateTests : IDisposable
{
    private readonly HeadlessGame mHost = GameHost.InScene("gallery foundation");
    private readonly GameState mGame = new(1) { HasChanged = false };

    public void Dispose() => mHost.Dispose();

    private static T[] Items<T>() where T : AbstractItem => [.. GameConfigurations.Instance.AllItems.OfType<T>()];

    [Fact]
    public void Five_weapons_are_remembered()
    {
        var weapons = Items<AbstractWeapon>();
        mGame.SetSelectedWeapon(mGame.SelectedWeapon);
        Assert.False(mGame.HasChanged);
        foreach (var weapon in weapons[..7]) mGame.SetSelectedWeapon(weapon);
        Assert.Equal(weapons[1..6], mGame.lastSelectedWeapons);
        Assert.True(mGame.HasChanged);
    }

    [Theory]
    [InlineData(StoreTypes.Item, 2, 3, 5)]
    [InlineData(StoreTypes.Item, 2, -1, 0)]
    [InlineData(StoreTypes.Transmute, 2, 3, 5)]
    [InlineData(StoreTypes.Item, null, -1, 0)]
    public void Stock_adds_up(StoreTypes store, int? before, int added, int after)
    {
        var rope = Items<Item_Material>()[0];
        if (before is { } amount) mGame.AddToShop(new(rope, amount), store);
        mGame.AddToShop(new(rope, added), store);
        var stock = store == StoreTypes.Item ? mGame.ItemStore : mGame.TransmuteStore;
        var news = store == StoreTypes.Item ? mGame.NewItemStoreItems : mGame.NewTransmuteStoreItems;
        Assert.Equal(after, Assert.Single(stock).Amount);
        Assert.Equal([rope], news);

        mGame.RemoveFromShop(rope, 9, store);
        Assert.Equal(0, Assert.Single(stock).Amount);
        Assert.Empty(news);
    }

    [Fact]
    public void Merchants_get_back_what_finished_quests_have_added()
    {
        var quest = GameConfigurations.Instance.AllQuests.First(q => q.AddToItemStore.Length > 0 || q.AddToWeaponStore.Length > 0)!;
        var offer = quest.AddToItemStore.Concat(quest.AddToWeaponStore).First()!;
        int written = offer.Amount;
        mGame.CompletedQuests.Add(quest);
        mGame.OnGameStateAssigned();
        var stock = mGame.ItemStore.Concat(mGame.WeaponStore).First(entry => entry.Equals(offer))!;
        Assert.Equal(written, stock.Amount);
        stock.Amount = 0;
        Assert.Equal(written, offer.Amount);             // the quest itself stays as it is written

        mGame.WeaponStore.Clear();
        foreach (var sword in quest.AddToWeaponStore) mGame.PlayerInventory.Add(sword.Copy());
        mGame.OnGameStateAssigned();
        Assert.Empty(mGame.WeaponStore);
    }

    /// <summary>They were one quest once, with the name of the second.</summary>
    [Fact]
    public void Quests_that_were_saved_before_they_became_two_steps_go_on_where_they_were()
    {
        QuestData Quest(string name) => mHost.World.Content.Asset<QuestData>(name);
        mGame.CompletedQuests.Add(Quest("B8_GemsWithFins"));
        mGame.AddQuest(new(mGame.TrackedQuest = Quest("C2_RudeSigns"), [1, 0, 1, 0]));
        mGame.OnGameStateAssigned();
        var signs = Assert.Single(mGame.ActiveQuestProgresses);
        Assert.Equal((Quest("C2a_ThreeSigns"), signs.Data, "True False True"), (signs.Data, mGame.TrackedQuest, string.Join(' ', signs.Data.Tasks.Select(signs.IsCurrentTaskComplete))));
        Assert.Contains(Quest("B8a_TwoFish"), mGame.CompletedQuests);
        Assert.Contains(Quest("C1b_Sulking"), mGame.CompletedQuests);        // of the same chain, and newer than that game
    }

    /// <summary>For a while, to collect goods and to hand them over were two quests.</summary>
    [Fact]
    public void Errands_that_were_saved_as_two_quests_go_on_as_one()
    {
        var states = GameStateManager.NewGame(1);
        states[GameStateManager.SaveNames.SAVE_GAMEPLAY] = StateReader.Read(typeof(GameState), """
            {"PlayerInventory":[{"_item":"Material_Rope","_amount":6},{"_item":"Material_CrabShell","_amount":9}],"TrackedQuest":"C10a_Soles",
            "ActiveQuestProgresses":[{"_questData":"C10a_Soles","ProgressPerTask":[4,0]},{"_questData":"B15_Hose","ProgressPerTask":[0]}],
            "CompletedQuests":["B15a_EightRopes"]}
            """);
        GameStateManager.AssignGameState(states);
        var game = GameStateManager.ActiveGameState!;
        Assert.Equal("C10_Boots 4 0 0, B15_Hose 6 0", string.Join(", ", game.ActiveQuestProgresses.ConvertAll(errand => $"{errand.Data.Name} {string.Join(' ', errand.ProgressPerTask)}")));
        Assert.Equal(("C10_Boots", 0), (game.TrackedQuest?.Name, game.CompletedQuests.Count));
    }

    [Fact]
    public void Weapons_that_went_into_others_are_gone()
    {
        var crafted = Items<AbstractWeapon>().First(weapon => weapon.CraftMaterials.Any(part => part.Item is AbstractWeapon))!;
        var used = crafted.CraftMaterials.First(part => part.Item is AbstractWeapon)!.Item;
        mGame.PlayerInventory = [new(used, 1), new(crafted, 1)];
        mGame.OnGameStateAssigned();
        Assert.Equal([0, 1], mGame.PlayerInventory.ConvertAll(entry => entry.Amount));
    }

    [Fact]
    public void The_story_is_told_in_percent()
    {
        var main = GameConfigurations.Instance.AllQuests.Where(quest => !quest.IgnoreGameProgress).ToArray();
        mGame.CompletedQuests.AddRange(main[..(main.Length / 2)]);
        Assert.Equal((int)MathF.Round(100f * (main.Length / 2) / main.Length), mGame.Percentage);
        mGame.CompletedQuests.AddRange(main[(main.Length / 2)..]);
        Assert.Equal(100, mGame.Percentage);
    }
}
