/// <summary>Sets the selected gem into a weapon or an armour, which the player chooses with two arrows.</summary>
public sealed class StoreSelectedEnchantmentModule : AbstractStoreSelectedModule
{
    private static readonly EnchantmentType[] sGems = [EnchantmentType.Ruby, EnchantmentType.Sapphire, EnchantmentType.Emerald, EnchantmentType.Topaz];

    [Content] private UiImage _itemToEnchantIcon = null!;
    [Content] private UiImage _itemToEnchantFrame = null!;
    [Content] private SceneObject _itemToEnchantGlowFrame = null!;
    [Content] private UiText _itemToEnchantName = null!;
    [Content("the gem that it has now")] private EnchantedItemDetails _enchantedItemDetails = null!;
    [Content] private UiText _levelText = null!;
    [Content] private MenuContainerSpritesData _sprites = null!;

    private List<ItemAmount> mItemsThatCanReceiveEnchant = [];
    private int mItemToEnchantIndex;

    static StoreSelectedEnchantmentModule() => ProcessState.OnReset(() => OnBuyEnchantment = null);

    /// <summary>With the record that is kept.</summary>
    public static event Action<EnchantedItem>? OnBuyEnchantment;

    public override string ActionKey => "TAB_ENCHANT";
    public override bool HasControl => true;

    /// <summary>Null when the hero owns nothing of the tab's kind.</summary>
    public AbstractItem_Equipable? ItemToEnchant => mItemsThatCanReceiveEnchant.Count > 0 ? (AbstractItem_Equipable)mItemsThatCanReceiveEnchant[mItemToEnchantIndex].Item : null;

    protected override StoreItemModule FindGrid() => Menu.GetModule<StoreEnchantmentModule>();

    public override void OpenModule()
    {
        base.OpenModule();
        ListEquipment(SideTabs.WeaponEnchantment);
    }

    // ---- the equipment to enchant

    protected override void OnLeftTabClick(SideTabs newTab)
    {
        base.OnLeftTabClick(newTab);
        ListEquipment(newTab);
    }

    private void ListEquipment(SideTabs tab)
    {
        mItemsThatCanReceiveEnchant = tab == SideTabs.ArmorEnchantment ? PlayerItemModule.GetPlayerInventoryArmors() : PlayerItemModule.GetPlayerInventoryWeapons();
        SetItemToEnchantIndex(0);
    }

    public override void StepControl(int by)
    {
        base.StepControl(by);
        MoveFocus(FocusPlace.Control);
        if (MenuSounds.Step(mItemsThatCanReceiveEnchant.Count > 1)) SetItemToEnchantIndex(mItemToEnchantIndex + by);
    }

    /// <summary>It goes round at both ends.</summary>
    private void SetItemToEnchantIndex(int index)
    {
        mItemToEnchantIndex = index < 0 ? mItemsThatCanReceiveEnchant.Count - 1 : index < mItemsThatCanReceiveEnchant.Count ? index : 0;
        if (!CurrentlySelectedItem) return;
        Show(CurrentlySelectedItem);
        ShowIfPossible();
    }

    protected override void ShowControlFocus(bool hasFocus)
    {
        (_itemToEnchantFrame.Sprite, _itemToEnchantGlowFrame.Active) = (hasFocus ? _sprites.SelectedBg : _sprites.DeselectedBg, hasFocus);
        if (hasFocus) Menu.PointAt(_itemToEnchantFrame.Rect);
    }

    // ---- the gem

    private bool IsForArmor => Grid.SelectedSideTab == SideTabs.ArmorEnchantment;

    private ItemAmount[] MaterialsOf(Item_Enchantment gem) => WithoutCoins(IsForArmor ? gem.CraftMaterialsArmor : gem.CraftMaterials);

    protected override void Show(StoreItemElement cell)
    {
        var (gem, target) = ((Item_Enchantment)cell.Item, ItemToEnchant);
        (_itemToEnchantIcon.Enabled, _itemToEnchantIcon.Sprite, _itemToEnchantName.Text) = (target is not null, target?.MenuIcon, target?.ItemName ?? "");
        _enchantedItemDetails.OnConfigureItem(target);
        _levelText.Write(gem.Level);
        Description.Text = IsForArmor ? gem.ItemDescriptionArmor : gem.ItemDescription;
        ShowMaterials(MaterialsOf(gem));
        PriceTag.Ask(gem.BuyPrice, gem.SpecialBuyPrice);
    }

    protected override bool IsPossible(StoreItemElement cell) => ItemToEnchant is not null && base.IsPossible(cell);

    protected override Deal DealFor(StoreItemElement cell) => new(cell.Item, 1, MaterialsOf((Item_Enchantment)cell.Item), cell.Item.BuyPrice, cell.Item.SpecialBuyPrice);

    protected override void OnBtBuyPressed(StoreItemElement cell)
    {
        var gem = (Item_Enchantment)cell.Item;
        var deal = DealFor(cell);
        if (ItemToEnchant is { } target) TryCraftItem(deal, Question("STORE_CONFIRMATION_ENCHANT", gem.ItemName), () => Enchant(target, Drawn(gem), deal));
        else AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
    }

    /// <summary>A gem of no certain kind turns out to be one of the four, of the same level.</summary>
    private Item_Enchantment Drawn(Item_Enchantment gem)
    {
        if (gem.EnchantmentType != EnchantmentType.Random) return gem;
        var kind = sGems[RandomSource.Range(0, sGems.Length)];
        return World.Content.Assets<Item_Enchantment>().First(other => other.EnchantmentType == kind && other.Level == gem.Level) ?? gem;
    }

    private void Enchant(AbstractItem_Equipable target, Item_Enchantment gem, Deal deal)
    {
        InventoryManager.ReceiveItem(gem, 1);
        var record = EnchantmentManager.Instance.AddAndApplyEnchantment(target, gem.EnchantmentType, gem.Level);
        Pay(deal);
        Announce(target, 1);
        TakeMaterials(deal);
        ShowAgain();
        OnBuyEnchantment?.Invoke(record);
    }
}
