/// <summary>A kind of thing that the hero can own, find, buy, sell, craft, trade or wear. Saves know it by its name.</summary>
public abstract class AbstractItem : Asset
{
    [Content("key of its name in the sheet Items; with _DESCRIPTION behind it, of what is said about it")] private string _text = "";
    [Content("its picture in menus")] private Sprite _icon = null!;
    [Content("what it takes to buy or craft it: coins, pearls, materials")] private ItemAmount[] _costs = [];
    [Content("the class of what lies on the ground when it is dropped", Kind = typeof(ItemBehaviour_Base))] private ClassReference _lyingAs = new("ItemBehaviour_Orb");

    private int? mBuyPrice;
    private int? mSpecialBuyPrice;

    public string ItemNameLocalizationID => _text;
    public virtual string ItemDescriptionLocalizationID => $"{_text}_DESCRIPTION";
    public Sprite MenuIcon => _icon;
    public ItemAmount[] CraftMaterials => _costs;
    public Type? ItemTemplateType => _lyingAs.Type;

    public virtual string ItemName => GameTexts.GetText(ItemNameLocalizationID, LocalizationSheets.Items);
    public virtual string ItemDescription => GameTexts.GetTextFormatted(ItemDescriptionLocalizationID, LocalizationSheets.Items);
    public abstract string ItemCategoryLocalizationID { get; }
    /// <summary>Empty for what is of no category, such as coins.</summary>
    public string ItemCategory => ItemCategoryLocalizationID == "" ? "" : GameTexts.GetText(ItemCategoryLocalizationID, LocalizationSheets.Items);

    /// <summary>How many the hero can carry.</summary>
    public virtual int MaxAmount => int.MaxValue;
    public bool IsUnique => MaxAmount == 1;

    /// <summary>Merchants never run out of it.</summary>
    public virtual bool IsStoreInfinite => false;

    /// <summary>Coins and hearts are counted elsewhere.</summary>
    public virtual bool HasInventoryItem() => true;

    /// <summary>In coins.</summary>
    public int BuyPrice => mBuyPrice ??= PriceIn<Item_Coin>(coin => coin.CoinValue);

    /// <summary>In special coins.</summary>
    public int SpecialBuyPrice => mSpecialBuyPrice ??= PriceIn<Item_SpecialCoin>(coin => coin.CoinValue);

    private int PriceIn<T>(Func<T, int> value) where T : AbstractItem
    {
        int price = 0;
        foreach (var part in _costs)
            if (part.Item is T coin) price += part.Amount * value(coin);
        return price;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (_text == "") complain("has no text");
        ComplainOfAmounts("costs", _costs, complain);
    }

    /// <summary>For everything in content that asks for items or gives them.</summary>
    public static void ComplainOfAmounts(string what, IEnumerable<ItemAmount> amounts, Action<string> complain)
    {
        foreach (var part in amounts)
            if (part is { Item: not null, Amount: < 1 }) complain($"{what}: {part.Amount} {part.Item.Name}; write 1 or more");
    }
}
