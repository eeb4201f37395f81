using vorel.Corvane.Characters;
using static TabHolderModule;

namespace Corvane.Game.Tests.Menus;

public sealed class MenuViewTests : MenuTestBase
{
    private static PlayerItemModule Inventory => Menu.GetModule<PlayerItemModule>();

    private static void AssertEverythingIsGivenBack() =>
        Assert.Equal((false, 0u, true, false, 0), (Menu.IsOpen, PhysicsPauseManager.Instance.NumberOfLocks, OnScreenController.IsShowing, FadeSimple.IsOn, Menu.OpenModules.Count));

    [Fact]
    public void The_game_stands_still_under_the_menu_and_one_press_closes_it_or_opens_it_again()
    {
        var hero = MainCharacter.Instance!;
        hero.StateMachine.InterpretMessage(CharacterStateMachine.eStateMachineMessage.InputInteract);
        ControllerHUD.Instance.OpenPlayerMenu();
        var place = hero.Position;
        Game.Hold("LEFT", 0.5f);
        Assert.Equal((true, place, false), (PhysicsPauseManager.Instance.IsPaused, hero.Position, OnScreenController.IsShowing));
        Press("PAUSE");
        AssertEverythingIsGivenBack();
        Assert.IsType<VudOverState_Idle>(hero.StateMachine.CurrentState);
        Press("PAUSE");
        Assert.True(Menu.IsOpen);
    }

    [Fact]
    public void A_blow_that_lands_as_the_menu_opens_strikes_once()
    {
        var hero = MainCharacter.Instance!;
        int life = hero.CurrentLife;
        var info = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 10, AttackDuration = 1 };
        AbstractAttack.Create<Attack_ImmovableInvisible>(new AttackDataPack(info, hero.Position, Vector3.Zero, null, NewConstants.LayerNumbers.ENEMY_ATTACK));
        ControllerHUD.Instance.OpenPlayerMenu();
        Game.Run(4);
        Press("PAUSE");
        Assert.Equal(life - new AttackHit(info).RealDamage, hero.CurrentLife);
    }

    [Fact]
    public void Who_is_killed_as_the_menu_opens_begins_again()
    {
        var hero = MainCharacter.Instance!;
        var info = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 5000, AttackDuration = 1 };
        AbstractAttack.Create<Attack_ImmovableInvisible>(new AttackDataPack(info, hero.Position, Vector3.Zero, null, NewConstants.LayerNumbers.ENEMY_ATTACK));
        ControllerHUD.Instance.OpenPlayerMenu();
        Game.Run(1);
        if (Menu.IsOpen) Press("PAUSE");
        Game.RunUntil(() =>
        {
            if (DialogManager.IsDialogHappening && Clock.Frame % 20 == 0) Game.Press("TALK");
            return MainCharacter.Instance is { IsFree: true } next && next != hero;
        }, 40);
    }

    [Theory]
    [InlineData("TAB_BACK", TabTypes.Inventory, TabTypes.Inventory, 4)]
    [InlineData("TAB_NEXT", TabTypes.Quest, TabTypes.Quest, 3)]
    [InlineData("TAB_NEXT TAB_NEXT TAB_NEXT", TabTypes.Settings, TabTypes.Inventory, 2)]
    public void Tabs_stop_at_their_ends_and_the_last_page_comes_back_unless_it_was_the_settings(string keys, TabTypes reached, TabTypes reopened, int modules)
    {
        Press("PAUSE " + keys);
        Assert.Equal((reached, modules), (Page, Menu.OpenModules.Count));
        Press("PAUSE PAUSE");
        Assert.Equal(reopened, Page);
    }

    [Fact]
    public void The_open_page_keeps_its_mark_when_the_player_comes_back_from_another_window()
    {
        ControllerHUD.Instance.OpenPlayerMenu();
        Game.Step();
        Game.World.SetApplicationPaused(true);
        Game.World.SetApplicationPaused(false);
        Assert.True(Menu.GetModule<TabHolderModule>().ButtonOf(TabTypes.Inventory).KeepSelection);
    }

    [Fact]
    public void A_page_stays_as_it_is_when_another_device_is_taken_up_on_it()
    {
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        ControllerHUD.Instance.OpenPlayerMenu();
        Game.Run(0.5f);
        var (list, item, look) = Places();
        Assert.True(list < item && item < look);
        Press("pad.LeftStick");
        Assert.True(LastInputOrigin.IsGamepad());
        Assert.Equal((list, item, look), Places());

        static (float, float, float) Places() => (Inventory.Object.Position.X, Menu.GetModule<SelectedItemModule>().Object.Position.X, Menu.GetModule<PlayerLookModule>().Object.Position.X);
    }

    [Fact]
    public void A_locked_menu_hears_neither_keys_nor_clicks()
    {
        Press("PAUSE");
        foreach (var module in Menu.OpenModules) module.SetLock(true);
        Press("DOWN TAB_NEXT BACK PAUSE");
        Game.Click(116, 496);
        Game.Click(1750, 180);
        Assert.Equal((true, TabTypes.Inventory, SideTabs.Weapon), (Menu.IsOpen, Page, Inventory.SelectedSideTab));
    }

    [Fact]
    public void A_change_of_scene_closes_the_menu_and_gives_everything_back()
    {
        Press("PAUSE TAB_NEXT");
        LoadingManager.LoadAnotherScene("gallery hero");
        Game.Run(7);
        AssertEverythingIsGivenBack();
        Press("PAUSE");
        Assert.NotEmpty(Menu.GetModule<QuestModule>().InstancedNodes);
    }

    [Fact]
    public void Equipping_moves_the_tag_and_keeps_the_cursor_and_only_what_is_owned_is_listed()
    {
        var lost = Asset<AbstractWeapon>("Weapon_FishingPole_Tier1");
        InventoryManager.LoseItem(lost, 1);
        var button = Menu.GetModule<SelectedItemModule>().BtEquip;
        Press("PAUSE RIGHT DOWN");
        Assert.True(button.IsRunning);
        Press("TALK");
        Assert.True(button.IsRunning);
        var chosen = Inventory.SelectedElement!;
        Assert.Same(Inventory.ItemNodes[1], chosen);
        Assert.Same(chosen.Item, InventoryManager.SelectedWeapon);
        Assert.Equal([chosen], Inventory.ItemNodes.FindAll(node => node.IsEquipped));
        Assert.DoesNotContain(Inventory.ItemNodes, node => node.Item == lost);

        Press("BACK DOWN DOWN DOWN RIGHT");
        Assert.Contains(Inventory.ItemNodes, node => node.Item is Item_Key);
        Assert.DoesNotContain(Inventory.ItemNodes, node => node.Item is Item_Fish or AbstractItem_Equipable);
        Assert.False(button.IsRunning);
    }

    [Fact]
    public void A_held_direction_goes_one_step_in_a_list()
    {
        Press("PAUSE RIGHT");
        Game.Hold("DOWN", 3);
        Assert.Same(Inventory.ItemNodes[1], Inventory.SelectedElement);
    }

    [Fact]
    public void A_direction_in_which_the_hero_walked_moves_nothing_until_it_is_pressed_anew()
    {
        Game.Hands.Hold("DOWN");
        Press("PAUSE RIGHT");
        Game.Run(2);
        Assert.Same(Inventory.ItemNodes[0], Inventory.SelectedElement);
        Game.Hands.Release("DOWN");
    }

    [Fact]
    public void Random_keys_and_clicks_never_fail_and_always_leave_a_way_out()
    {
        string[] keys = ["UP", "DOWN", "DOWN", "LEFT", "RIGHT", "TALK", "SETTINGS", "TAB_NEXT", "TAB_BACK", "BACK", "PAUSE", "pad.South", "pad.DpadDown"];
        var random = new Random(7);
        for (int i = 0; i < 3000; i++)
        {
            if (TopLayer == nameof(ConfirmationView)) Press("BACK");      // its other answers leave the scene
            else if (TopLayer is null && random.Next(4) == 0) ControllerHUD.Instance.OpenWaypointMenu(null);
            else if (TopLayer is null) ControllerHUD.Instance.OpenPlayerMenu();
            else if (random.Next(3) == 0) Game.Click(random.Next(60, 1800), random.Next(130, 820));
            else Game.Press(keys[random.Next(keys.Length)]);
            if (!LoadingManager.IsBusy) continue;
            Game.RunUntil(() => !LoadingManager.IsBusy, 10);              // he has travelled
            Game.World.GoTo("gallery menu");
            Game.Run(3);
        }
        for (int i = 0; i < 4 && TopLayer is not null; i++) Press("PAUSE");
        AssertEverythingIsGivenBack();
    }
}
