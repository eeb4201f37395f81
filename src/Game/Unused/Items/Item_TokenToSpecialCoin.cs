public sealed class Item_TokenToSpecialCoin : AbstractItem
{
    [Content("special coins that it is exchanged for")] public int SpecialCoinValue { get; private set; }

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SPECIAL_COIN";
    public override int MaxAmount => 99;
    public override bool IsStoreInfinite => true;
}
