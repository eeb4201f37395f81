/// <summary>What the hero owns, one kind of things at a time. It opens on the weapons, with the cursor on the side tabs.</summary>
public sealed class PlayerItemModule : ItemListModule
{
    private sealed record Category(SideTabs Tab, string HeadingKey, Func<List<ItemAmount>> Items);

    private static readonly Category[] sCategories =
    [
        new(SideTabs.Weapon, "LABEL_WEAPONS", GetPlayerInventoryWeapons),
        new(SideTabs.Hook, "LABEL_BAIT", GetPlayerInventoryHooks),
        new(SideTabs.Body, "LABEL_CLOTHES", GetPlayerInventoryArmors),
        new(SideTabs.Misc, "LABEL_THINGS", GetPlayerInventoryMiscs),
        new(SideTabs.Fish, "LABEL_CATCH", GetPlayerInventoryFishes),
    ];

    [Content("holds a tab each for Weapon, Hook, Body, Misc and Fish")] private SceneObject _tabsParent = null!;
    [Content] private UiText _heading = null!;
    [Content("shown instead of an empty list")] private SceneObject _emptyText = null!;

    private readonly List<SideTabElement_Item> mSideTabs = [];
    private SideTabElement_Item mSelectedItemTab = null!;

    /// <summary>The list was built for another kind of things.</summary>
    public event Action<SideTabs>? ChangedSideTab;

    /// <summary>The cursor is on the side tabs, not in the list.</summary>
    public bool IsSelectingSideTabs { get; private set; }

    public SideTabs SelectedSideTab => mSelectedItemTab.SideTab;

    public override void OpenModule()
    {
        base.OpenModule();
        mSideTabs.Clear();
        _tabsParent.FindAllBelow(mSideTabs);
        foreach (var tab in mSideTabs) RegisterButton(tab.Object, () => SetToNewItemTab(tab.SideTab, deselectInstantly: false));
        InventoryManager.EventWillEquipWeapon += OnItemEquipped;
        InventoryManager.EventWillEquipArmor += OnItemEquipped;
        InventoryManager.EventWillEquipLure += OnItemEquipped;
        SetToNewItemTab(SideTabs.Weapon, deselectInstantly: true);
    }

    public override void CloseModule()
    {
        base.CloseModule();
        foreach (var tab in mSideTabs) UnregisterButton(tab.Object);
        PoolAllElements();
        InventoryManager.EventWillEquipWeapon -= OnItemEquipped;
        InventoryManager.EventWillEquipArmor -= OnItemEquipped;
        InventoryManager.EventWillEquipLure -= OnItemEquipped;
    }

    // ---- side tabs

    public void SetToNewItemTab(SideTabs newTab, bool deselectInstantly)
    {
        mSelectedItemTab = mSideTabs.Find(tab => tab.SideTab == newTab) ?? mSelectedItemTab;
        LastSelected_Item = null;
        SetContainer();
        SideTabElement_Abstract.ShowAll(mSideTabs, mSelectedItemTab, isCursorOnTabs: true, deselectInstantly);
        ChangedSideTab?.Invoke(newTab);
        IsSelectingSideTabs = true;
    }

    public void SelectNextTab() => StepTab(1);
    public void SelectPreviousTab() => StepTab(-1);

    private void StepTab(int by)
    {
        int index = mSideTabs.IndexOf(mSelectedItemTab) + by;
        if ((uint)index < (uint)mSideTabs.Count) SetToNewItemTab(mSideTabs[index].SideTab, deselectInstantly: false);
    }

    // ---- the list

    public static List<ItemAmount> GetPlayerInventoryWeapons() => Owned(item => item is AbstractWeapon);
    public static List<ItemAmount> GetPlayerInventoryHooks() => Owned(item => item is AbstractLure);
    public static List<ItemAmount> GetPlayerInventoryArmors() => Owned(item => item is Item_Armor);
    public static List<ItemAmount> GetPlayerInventoryMiscs() => Owned(item => item is (Item_Material or Item_Quest or AbstractItemUpgradePiece) and not Item_Fish);
    public static List<ItemAmount> GetPlayerInventoryFishes() => Owned(item => item is Item_Fish);

    /// <summary>In the order of the inventory. What was used up keeps its entry there, but isn't listed.</summary>
    private static List<ItemAmount> Owned(Predicate<AbstractItem> counts) =>
        (InventoryManager.PlayerInventory ?? []).FindAll(entry => entry is { Item: { } item, Amount: > 0 } && counts(item));

    public override void SetContainer()
    {
        if (Array.Find(sCategories, one => one.Tab == SelectedSideTab) is not { } category) return;
        PoolAllElements();
        foreach (var entry in category.Items())
        {
            var element = AddElement<PlayerItemElement>($" PlayerItem ({ItemNodes.Count})");
            element.ConfigureNode(entry.Item, entry.Amount, isNew: false);
            element.IsEquipped = InventoryManager.IsWorn(entry.Item);
        }
        _heading.Text = GameTexts.UI(category.HeadingKey);
        _emptyText.Active = ItemNodes.Count == 0;
    }

    private void OnItemEquipped(AbstractItem_Equipable item)
    {
        foreach (var element in ItemNodes) element.IsEquipped = element.Item == item;
    }

    public override void SelectElement(BaseItemElement element)
    {
        base.SelectElement(element);
        IsSelectingSideTabs = false;
        SideTabElement_Abstract.ShowAll(mSideTabs, mSelectedItemTab, isCursorOnTabs: false);
    }
}

/// <summary>A row of the inventory.</summary>
[PoolElementDescriptor("Prefabs/Views/PlayerMenuView/PlayerItemElement", 48)]
public sealed class PlayerItemElement : BaseItemElement
{
    public override void ConfigureNode(AbstractItem item, int count, bool isNew)
    {
        base.ConfigureNode(item, count, isNew);
        Find<EnchantedItemDetails>()!.OnConfigureItem(item);
    }
}

public sealed class InputReceiverPlayerItem : InputReceiver
{
    private static readonly MenuHint[] sOnTabs = [MenuHint.Choose, MenuHint.BackOrClose];
    private static readonly MenuHint[] sOnEquipment = [new(Commands.TALK, "BUTTON_EQUIP"), MenuHint.BackOrClose], sOnOtherItems = [MenuHint.BackOrClose];

    private PlayerItemModule mPlayerItemModule = null!;
    private SelectedItemModule mSelectedItemModule = null!;
    private bool mPressed;

    public override MenuHint[] Hints => mPlayerItemModule.IsSelectingSideTabs ? sOnTabs : mSelectedItemModule.CanEquip ? sOnEquipment : sOnOtherItems;

    public override void ActivateInputReceiver()
    {
        (mPlayerItemModule, mSelectedItemModule) = (Menu.GetModule<PlayerItemModule>(), Menu.GetModule<SelectedItemModule>());
        SetPressed(false);
    }

    public override void DeactivateInputReceiver() => SetPressed(false);

    public override void TestGenericInput()
    {
        if (mPlayerItemModule.Locked) return;
        if (mPlayerItemModule.IsSelectingSideTabs) TestOnTabs();
        else TestInList();
    }

    private void TestOnTabs()
    {
        if (mPressed) SetPressed(false);                                 // the cursor left the list in the middle of a press
        int step = PressedStep;
        if (step > 0) mPlayerItemModule.SelectNextTab();
        else if (step < 0) mPlayerItemModule.SelectPreviousTab();
        else if (IsPressed(Commands.RIGHT_COMMAND) || IsPressed(Commands.COMMIT_COMMAND))
        {
            if (MenuSounds.Step(mPlayerItemModule.ItemNodes.Count > 0)) mPlayerItemModule.SelectFirst();
        }
        else if (IsReleased(Commands.BACK_COMMAND)) CloseMenu();
    }

    private void TestInList()
    {
        int step = mPressed ? 0 : PressedStep;
        if (step > 0) mPlayerItemModule.SelectNextElement();
        else if (step < 0) mPlayerItemModule.SelectPreviousElement();
        else if (IsPressed(Commands.LEFT_COMMAND) || IsReleased(Commands.BACK_COMMAND)) mPlayerItemModule.SetToNewItemTab(mPlayerItemModule.SelectedSideTab, deselectInstantly: false);
        else if (IsPressed(Commands.TALK)) SetPressed(true);
        else if (IsReleased(Commands.TALK) && mPressed)
        {
            SetPressed(false);
            mSelectedItemModule.PlayButtonActionEquip();
        }
    }

    private void SetPressed(bool isPressed)
    {
        mPressed = isPressed;
        mSelectedItemModule.BtEquip.ShowPressed(isPressed);
        mPlayerItemModule.SelectedElement.Alive()?.ButtonFeedback.ShowPressed(isPressed);
    }
}
