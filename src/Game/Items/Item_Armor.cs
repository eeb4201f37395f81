/// <summary>What the hero wears.</summary>
public sealed class Item_Armor : AbstractItem_Equipable
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_ARMOR";
    public string ItemSummaryLocalizationID => $"{ItemNameLocalizationID}_SUMMARY";
    public string ItemSummary => GameTexts.GetText(ItemSummaryLocalizationID, LocalizationSheets.Items);
}
