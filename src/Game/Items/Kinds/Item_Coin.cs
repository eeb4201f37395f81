// What the hero picks up without carrying it: money and hearts.

public sealed class Item_Coin : AbstractItem
{
    [Content("coins that one of it counts")] public int CoinValue { get; private set; } = 1;

    public override string ItemCategoryLocalizationID => "";
    public override bool HasInventoryItem() => false;
}

public sealed class Item_SpecialCoin : AbstractItem
{
    [Content("special coins that one of it counts")] public int CoinValue { get; private set; } = 1;

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SPECIAL_COIN";
    public override int MaxAmount => 9999;
}

public sealed class Item_LifeRestore : AbstractItem
{
    [Content("hearts that it fills")] public int NumberOfRestoredHearts { get; private set; } = 1;

    public override string ItemCategoryLocalizationID => "";
    public override bool HasInventoryItem() => false;
}
