/// <summary>Turns the materials of the selected variation into the pot's result. A pot never runs out.</summary>
public sealed class StoreSelectedTransmuteModule : AbstractStoreSelectedModule
{
    [Content] private UiImage _resultIcon = null!;
    [Content] private UiText _resultCount = null!;
    [Content("of the result")] private UiText _inventoryAmountText = null!;

    public override string ActionKey => "TAB_TRANSMUTE";
    protected override bool NeedsArrows => false;

    protected override StoreItemModule FindGrid() => Menu.GetModule<StoreTransmuteModule>();

    protected override void Show(StoreItemElement cell)
    {
        var pot = (Item_Transmutation)cell.Item;
        _resultIcon.Sprite = pot.ItemToReceive.Item.MenuIcon;
        _resultCount.Write(pot.ItemToReceive.Amount);
        ShowMaterials(((StoreTransmuteElement)cell).Materials);
        WriteOwned(_inventoryAmountText, pot.ItemToReceive.Item, withMaximum: true);
        PriceTag.Ask(pot.BuyPrice, pot.SpecialBuyPrice);
    }

    /// <summary>The price on the button is for one piece of the result; the question names the whole.</summary>
    protected override Deal DealFor(StoreItemElement cell)
    {
        var pot = (Item_Transmutation)cell.Item;
        var (result, amount) = (pot.ItemToReceive.Item, pot.ItemToReceive.Amount);
        return new(result, amount, ((StoreTransmuteElement)cell).Materials, pot.BuyPrice * amount, pot.SpecialBuyPrice * amount);
    }

    protected override void OnBtBuyPressed(StoreItemElement cell)
    {
        var deal = DealFor(cell);
        var (result, amount) = (deal.Item, deal.Amount);
        TryCraftItem(deal, Question("STORE_CONFIRMATION_TRANSMUTE", result.ItemName), () =>
        {
            Pay(deal);
            Announce(result, amount);
            InventoryManager.ReceiveItem(result, amount);
            TakeMaterials(deal);
            ShowAgain();
        });
    }
}
