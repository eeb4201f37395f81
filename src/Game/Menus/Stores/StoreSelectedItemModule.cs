using static TabHolderModule;

/// <summary>Buys, crafts or sells the selected item. What takes anything but plain coins is crafted, one at a time.</summary>
public sealed class StoreSelectedItemModule : AbstractStoreSelectedModule
{
    private const int MOST_OF_LIMITED_GOODS = 99;
    private const int AMOUNT_DIGITS = 2;
    private const float FIRST_SWORD_PURSE_SHARE = 0.8f;

    [Content] private UiText _inventoryAmountText = null!;
    [Content("shown when the hero can carry no more")] private SceneObject _maxReachText = null!;
    [Content("its parent also holds arrows and count")] private UiSlider _slider = null!;
    [Content] private UiText _sliderCount = null!;
    [Content("around the slider while it has the focus")] private UiImage _sliderBg = null!;

    public bool IsCrafting { get; private set; }
    public override string ActionKey => Grid.IsSellPage ? "BUTTON_SELL" : IsCrafting ? "BUTTON_CRAFT" : "BUTTON_BUY";
    public override bool HasControl => IsSliderActive();

    public bool CanCraftSelected => IsOpen && IsCrafting && CurrentlySelectedItem && CheckIfContainsEnoughMaterial(WithoutCoins(CurrentlySelectedItem.Item.CraftMaterials));

    private int Amount => IsSliderActive() ? (int)_slider.Value : 1;

    public bool IsSliderActive() => _slider.Object.Parent!.Active;

    protected override StoreItemModule FindGrid() => Menu.GetModule<StoreItemModule>();

    protected override void OnCreated() => _slider.ValueChanged += _ =>
    {
        UpdateSliderCount();
        ShowIfPossible();
    };

    public override void SetLock(bool lockState)
    {
        base.SetLock(lockState);
        _slider.Interactable = !lockState;
    }

    // ---- what it shows

    protected override void Show(StoreItemElement cell)
    {
        var item = cell.Item;
        int owned = InventoryManager.AmountOfItem(item);
        IsCrafting = !Grid.IsSellPage && Array.Exists(item.CraftMaterials, part => part.Item is not Item_Coin);
        bool isFull = !Grid.IsSellPage && !IsCrafting && owned >= item.MaxAmount;
        ShowMaterials(IsCrafting ? WithoutCoins(item.CraftMaterials) : []);
        WriteOwned(_inventoryAmountText, item, withMaximum: !Grid.IsSellPage);
        _inventoryAmountText.Object.Active = !IsCrafting;
        _maxReachText.Active = isFull;
        BtBuy.Object.Active = !isFull;
        _slider.Maximum = Grid.IsSellPage ? owned : Math.Max(0, item.IsStoreInfinite ? item.MaxAmount - owned : Math.Min(MOST_OF_LIMITED_GOODS - owned, cell.Count));
        _slider.Object.Parent!.Active = !IsCrafting && !isFull;
        _slider.SetSilently(1);
        UpdateSliderCount();
    }

    private void UpdateSliderCount()
    {
        if (CurrentlySelectedItem.Alive()?.Item is not { } item) return;
        _sliderCount.Write(Amount, AMOUNT_DIGITS);
        _sliderCount.Color = !Grid.IsSellPage && Amount > item.MaxAmount - InventoryManager.AmountOfItem(item) ? StoreColors.Lacking : StoreColors.Number;
        var (price, specialPrice) = FindPrices(item);
        if (Grid.IsSellPage) PriceTag.Offer(price, specialPrice, Amount);
        else PriceTag.Ask(price, specialPrice, Amount);
    }

    protected override bool IsPossible(StoreItemElement cell) => Amount > 0 && (Grid.IsSellPage || base.IsPossible(cell));

    /// <summary>Of one. What sells for special coins brings no plain ones.</summary>
    private (int Coins, int SpecialCoins) FindPrices(AbstractItem item)
    {
        if (!Grid.IsSellPage) return (BuyPriceOf(item), item.SpecialBuyPrice);
        var goods = (ISellableItem)item;
        return goods.SellSpecialCoinPrice < 1 ? (goods.SellPrice, 0) : (0, goods.SellSpecialCoinPrice);
    }

    /// <summary>The story can't go on without the first crafted sword, so it never costs more than the hero has.</summary>
    private int BuyPriceOf(AbstractItem item) => IsCrafting && item is Weapon_Sword sword && sword.TierType == typeof(Tier1_5)
        ? Math.Min(item.BuyPrice, (int)MathF.Round(InventoryManager.CoinAmount * FIRST_SWORD_PURSE_SHARE))
        : item.BuyPrice;

    // ---- the slider

    public override void StepControl(int by)
    {
        base.StepControl(by);
        ChangeSliderValueBy(by);
    }

    public void ChangeSliderValueBy(int amount)
    {
        if (MenuSounds.Step(amount < 0 ? _slider.Value > 0 : _slider.Value < _slider.Maximum)) _slider.Value += amount;
    }

    protected override void ShowControlFocus(bool hasFocus)
    {
        _sliderBg.Enabled = hasFocus;
        if (hasFocus) Menu.PointAt(_sliderBg.Rect);
    }

    // ---- buying and crafting

    protected override Deal DealFor(StoreItemElement cell)
    {
        var (price, specialPrice) = FindPrices(cell.Item);
        return new(cell.Item, Amount, WithoutCoins(cell.Item.CraftMaterials), price * Amount, specialPrice * Amount);
    }

    protected override void OnBtBuyPressed(StoreItemElement cell)
    {
        var item = cell.Item;
        var deal = DealFor(cell);
        if (Grid.IsSellPage) SellItem(item, Amount, deal.Price, deal.SpecialPrice);
        else if (Amount < 1) AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
        else
        {
            string question = IsCrafting ? Question("STORE_CONFIRMATION_CRAFT", item.ItemName) : Question("STORE_CONFIRMATION_BUY", $"{Amount} x {item.ItemName}");
            TryCraftItem(deal, question, () => Buy(deal));
        }
    }

    private void Buy(Deal deal)
    {
        var item = deal.Item;
        Pay(deal);
        Announce(item, deal.Amount);
        InventoryManager.ReceiveItem(item, deal.Amount);
        if (deal.Materials.Any(part => part.Item == InventoryManager.SelectedWeapon || part.Item == InventoryManager.SelectedArmor))
            InventoryManager.EquipItem(item as AbstractItem_Equipable);
        TakeMaterials(deal);
        if (!item.IsStoreInfinite) GameStateManager.ActiveGameState!.RemoveFromShop(item, deal.Amount, StoreItemModule.StoreType);
        if (!IsOpen) return;
        if (item.IsStoreInfinite || AmountOfItemOnStore(item) > 0) UpdateCount(AmountOfItemOnStore(item));
        else Menu.SetPageToStoreBuy();
    }

    public static int AmountOfItemOnStore(AbstractItem item) =>
        GameStateManager.ActiveGameState!.StockOf(StoreItemModule.StoreType).Find(entry => entry.Item == item)?.Amount ?? 0;

    private void UpdateCount(int count)
    {
        if (CurrentlySelectedItem.Alive() is { } cell) cell.ConfigureNode(cell.Item, count, isNew: false);
        ShowAgain();
    }

    // ---- selling

    private void SellItem(AbstractItem item, int amount, int price, int specialPrice)
    {
        string question = GameTexts.GetTextFormatted("STORE_SELL", LocalizationSheets.UI).Replace("{0}", item.ItemName);
        Confirm(question, price, specialPrice, () =>
        {
            InventoryManager.LoseItem(item, amount);
            if (specialPrice > 0) InventoryManager.ReceiveSpecialCoin(specialPrice);
            else InventoryManager.ReceiveCoin(price);
            if (!IsOpen) return;
            if (InventoryManager.AmountOfItem(item) > 0) UpdateCount(InventoryManager.AmountOfItem(item));
            else if (Grid.CurrentTab == TabTypes.EnchantSell) Menu.SetPageToEnchantSell();
            else Menu.SetPageToStoreSell();
        });
    }
}
