public enum EnchantmentType { Random, Ruby, Sapphire, Emerald, Topaz }

/// <summary>A gem that can be set into a weapon or an armour.</summary>
public sealed class Item_Enchantment : AbstractItem
{
    private const int LEVELS = 5;

    [Content] public EnchantmentType EnchantmentType { get; private set; }
    [Content("how strong, 1 to 5")] public int Level { get; private set; } = 1;
    [Content("what it takes to set it into an armour; the same as for a weapon, unless set")] private ItemAmount[] _costsForArmor = [];

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_ENCHANTMENT";
    public override bool IsStoreInfinite => true;

    public string ItemDescriptionLocalizationID_Armor => $"{ItemDescriptionLocalizationID}_ARMOR";

    /// <summary>What it does for an armour; its plain description is about weapons.</summary>
    public string ItemDescriptionArmor => GameTexts.GetTextFormatted(ItemDescriptionLocalizationID_Armor, LocalizationSheets.Items);

    public ItemAmount[] CraftMaterialsArmor => _costsForArmor.Length > 0 ? _costsForArmor : CraftMaterials;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        ComplainOfAmounts("costsForArmor", _costsForArmor, complain);
        if (Level is < 1 or > LEVELS) complain($"there is no level {Level}, only 1 to {LEVELS}");
    }
}

/// <summary>The gem in a weapon or armour. Saved under these names.</summary>
public sealed class EnchantedItem
{
    public EnchantmentType enchantmentType;
    public AbstractItem_Equipable? equipable;
    /// <summary>1 to 5.</summary>
    public int level;
}
