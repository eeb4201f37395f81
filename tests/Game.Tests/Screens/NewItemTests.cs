namespace Corvane.Game.Tests.Screens;

public sealed class NewItemTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("1_1");
    private readonly NewItemView mView;

    public NewItemTests()
    {
        mGame.Run(4);                                                    // until the place has been announced
        mView = ControllerHUD.Instance.ItemPopup.NewItem;
    }

    public void Dispose() => mGame.Dispose();

    private T Item<T>(string name) where T : AbstractItem => mGame.World.Content.Asset<T>(name);
    private void Show(string item) => ControllerHUD.Instance.ItemPopup.ShowNewItemWindow(Item<AbstractItem>(item), 1);
    private string TextOf(string path) => mView.Object.Child($"window/{path}")!.Find<UiText>()!.Text;

    private string Buttons => string.Join(" ", mView.Object.Child("window/buttons")!.Children.ToArray().Where(button => button.Active).Select(button => button.Child("text")!.Find<UiText>()!.Text));

    [Theory]
    [InlineData("Material_Rope", "OK")]
    [InlineData("Weapon_Sword_2_Tier1_5", "OK")]                         // he fights with a sword already
    [InlineData("Weapon_Polearm_Tier2", "Equip")]                        // the first one has to be tried
    [InlineData("Weapon_Halberd_Tier3_5", "Stash Equip")]
    [InlineData("Armor_1_PaperBoat", "Stash Equip")]
    [InlineData("Lure_Bomb", "OK")]
    public void What_can_be_worn_can_be_worn_at_once(string item, string buttons)
    {
        mView.SetWindowToItem(Item<AbstractItem>(item), 1);
        Assert.Equal(buttons, Buttons);
    }

    [Theory]
    [InlineData(1, null)]
    [InlineData(3, "03")]
    [InlineData(12, "12")]
    public void Several_are_counted(int amount, string? shown)
    {
        mView.SetWindowToItem(Item<AbstractItem>("Material_Rope"), amount);
        Assert.Equal(shown, mView.Object.Child("window/amount")!.Active ? TextOf("amount/count") : null);
    }

    [Fact]
    public void An_enchanted_weapon_is_shown_with_its_gem()
    {
        var sword = Item<AbstractWeapon>("Weapon_Sword_2_Tier1_5");
        EnchantmentManager.Instance.AddEnchantmentOnList(sword, EnchantmentType.Ruby, 3);
        mView.SetWindowToItem(sword, 1);
        Assert.Equal((true, "3"), (mView.Object.Child("window/picture/gem")!.Active, TextOf("picture/gem/level")));
        mView.SetWindowToItem(Item<AbstractItem>("Material_Rope"), 1);
        Assert.False(mView.Object.Child("window/picture/gem")!.Active);
    }

    [Fact]
    public void The_game_waits_until_the_player_has_seen_it_and_chosen()
    {
        Show("Armor_1_PaperBoat");
        mGame.Run(0.5f);
        Assert.Equal((1u, false), (PhysicsPauseManager.Instance.NumberOfLocks, OnScreenController.IsShowing));
        mGame.Press("COMMIT");                                           // too early
        mGame.Run(1);
        Assert.True(PhysicsPauseManager.Instance.IsPaused);
        mGame.Press("COMMIT");
        mGame.Run(0.6f);
        Assert.Equal((false, true, "Armor_1_PaperBoat"), (PhysicsPauseManager.Instance.IsPaused, OnScreenController.IsShowing, ((Asset)InventoryManager.SelectedArmor!).Name));
    }

    [Fact]
    public void Only_its_buttons_close_it_also_while_a_dialog_waits_for_it()
    {
        DialogManager.StartDialog([new("A line", null, formatText: false)], LocalizationSheets.Quest);
        mGame.Run(0.5f);
        DialogManager.DialogView.Pause();
        Show("Material_Rope");
        mGame.Run(2);
        foreach (var place in (Vector2[])[new(200, 900), new(960, 734)])
        {
            mGame.Click(place.X, place.Y);
            mGame.Run(0.6f);
            Assert.True(PhysicsPauseManager.Instance.IsPaused);
        }
        var button = mView.ThisCamera.ToScreen(mView.Object.Child("window/buttons/stash")!.Position);
        mGame.Click(button.X, Constants.GAME_HEIGHT - button.Y);
        mGame.Run(0.6f);
        Assert.Equal(DialogManager.DialogView.Object, LayerManager.Instance.GetCurrentTopLayer());
    }

    [Fact]
    public void A_question_that_comes_in_a_fight_does_not_hear_the_next_blow()
    {
        var arena = mGame.World.NewObject("arena");
        arena.Position = vorel.Corvane.Characters.MainCharacter.Instance!.Position;
        Fight.BeginIn(arena);
        string heard = "";
        ConfirmationView.Instance.OpenView("Craft?", "", "No", null, "Yes", () => heard = "yes", 0, false, 0);
        mGame.Run(0.3f);
        mGame.Press("COMMIT");
        mGame.Run(0.3f);
        Assert.Equal("", heard);
        mGame.Press("COMMIT");
        mGame.Run(0.3f);
        Assert.Equal("yes", heard);
    }

    [Fact]
    public void A_new_heart_grows_in_the_window_and_goes_back_to_the_HUD()
    {
        var (hearts, home) = (HeartContainer.Instance.Object, HeartContainer.Instance.Object.Parent);
        InventoryManager.SetItemOnInventory(new(Item<AbstractItem>("Item_Upgrade_Life"), 1));
        Show("Item_Upgrade_Life");
        mGame.Run(0.5f);
        Assert.Equal(mView.Object.Child("window/strength"), hearts.Parent);
        mGame.Run(1.2f);
        Assert.Equal(6, hearts.Children.ToArray().Count(heart => heart.Active));
        mGame.Press("PAUSE");
        mGame.Run(0.6f);
        Assert.Equal((home, false), (hearts.Parent, PhysicsPauseManager.Instance.IsPaused));
    }
}
