/// <summary>Armours and weapons that do more when they are worn together.</summary>
public sealed class EquipSetGroup : Asset
{
    [Content] public EquipSet[] EquipmentSets { get; private set; } = [];

    /// <summary>The last one counts when several have the same parts.</summary>
    public EquipSet? GetEquipSet(Item_Armor? armor, AbstractWeapon? weapon)
    {
        for (int i = EquipmentSets.Length - 1; i >= 0; i--)
            if (EquipmentSets[i].Armor == armor && EquipmentSets[i].Weapon == weapon) return EquipmentSets[i];
        return null;
    }
}

[ContentData]
public sealed class EquipSet
{
    [Content] public Item_Armor Armor { get; private set; } = null!;
    [Content] public AbstractWeapon Weapon { get; private set; } = null!;
    [Content("states that the hero knows while he wears both")] public ClassReference[] StatesToAdd { get; private set; } = [];
}
