using vorel.Corvane.Characters;

/// <summary>Records one gem for each weapon and armour in the saved game, and turns those of the equipped ones into buffs of the hero.</summary>
public sealed class EnchantmentManager : Singleton<EnchantmentManager>
{
    /// <param name="Powers">By level, from 1.</param>
    private sealed record GemEffect(EnchantmentType Gem, Type Buff, float[] Powers);

    internal static readonly float[]
        DAMAGE_PERCENTAGE_MULTIPLIER = [0.05f, 0.08f, 0.10f, 0.13f, 0.15f],
        ATTACK_SPEED_PERCENTAGE_MULTIPLIER = [0.05f, 0.08f, 0.10f, 0.13f, 0.15f],
        ATTACK_RANGE_PERCENTAGE_MULTIPLIER = [0.05f, 0.08f, 0.10f, 0.13f, 0.15f],
        CAST_SPEED_PERCENTAGE_MULTIPLIER = [0.30f, 0.35f, 0.40f, 0.45f, 0.50f],
        FILL_CHARGE_ATTACK_PERCENTAGE_MULTIPLIER = [0.20f, 0.25f, 0.30f, 0.35f, 0.40f],
        LOAD_CHARGE_ATTACK_PERCENTAGE_MULTIPLIER = [-0.05f, -0.10f, -0.15f, -0.20f, -0.25f],
        DEFENSE_PERCENTAGE_MULTIPLIER = [0.05f, 0.08f, 0.10f, 0.13f, 0.15f],
        ROLL_SPEED_PERCENTAGE_MULTIPLIER = [0.15f, 0.18f, 0.20f, 0.23f, 0.25f],
        ROLL_RANGE_PERCENTAGE_MULTIPLIER = [0, 0, 0, 0, 0],
        MOVEMENT_SPEED_PERCENTAGE_MULTIPLIER = [0.05f, 0.08f, 0.10f, 0.13f, 0.15f],
        FISHING_SKILL_PERCENTAGE_MULTIPLIER = [0.01f, 0.02f, 0.03f, 0.04f, 0.05f];

    private static readonly GemEffect[] sWeaponEffects =
    [
        new(EnchantmentType.Ruby, typeof(Enchantment_Damage), DAMAGE_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Sapphire, typeof(Enchantment_AttackSpeed), ATTACK_SPEED_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Sapphire, typeof(Enchantment_AttackRange), ATTACK_RANGE_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Emerald, typeof(Enchantment_CastSpeed), CAST_SPEED_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Topaz, typeof(Enchantment_FillChargeAttack), FILL_CHARGE_ATTACK_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Topaz, typeof(Enchantment_LoadChargeAttack), LOAD_CHARGE_ATTACK_PERCENTAGE_MULTIPLIER),
    ];

    private static readonly GemEffect[] sArmorEffects =
    [
        new(EnchantmentType.Ruby, typeof(Enchantment_Defense), DEFENSE_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Sapphire, typeof(Enchantment_RollSpeed), ROLL_SPEED_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Sapphire, typeof(Enchantment_RollRange), ROLL_RANGE_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Emerald, typeof(Enchantment_MovementSpeed), MOVEMENT_SPEED_PERCENTAGE_MULTIPLIER),
        new(EnchantmentType.Topaz, typeof(Enchantment_FishingSkill), FISHING_SKILL_PERCENTAGE_MULTIPLIER),
    ];

    private static GameState? Game => GameStateManager.ActiveGameState;

    /// <summary>Once, at start-up.</summary>
    public void Initialize()
    {
        InventoryManager.EventWillEquipWeapon += OnWillEquip;
        InventoryManager.EventWillEquipArmor += OnWillEquip;
    }

    protected override void OnDestroyed()
    {
        InventoryManager.EventWillEquipWeapon -= OnWillEquip;
        InventoryManager.EventWillEquipArmor -= OnWillEquip;
    }

    private void OnWillEquip(AbstractItem_Equipable item)
    {
        DisapplyEnchantment(item);
        CheckAndApplyEnchantment(item);
    }

    private static bool IsSelected(AbstractItem_Equipable item) => item == InventoryManager.SelectedWeapon || item == InventoryManager.SelectedArmor;

    // ---- the records

    /// <summary>The gem that is set in it, if any.</summary>
    public EnchantedItem? GetEnchantedItemFromList(AbstractItem_Equipable item) => Game?.enchantedItems.Find(enchanted => enchanted.equipable == item);

    /// <summary>Its own gem, or else the one that it would take over from what it is made of.</summary>
    public EnchantedItem? GetEnchantmentToShow(AbstractItem item) =>
        item is AbstractWeapon or Item_Armor ? GetEnchantedItemFromList((AbstractItem_Equipable)item) ?? (GemsOfMaterials(item) is [.., var last] ? last : null) : null;

    private List<EnchantedItem> GemsOfMaterials(AbstractItem item)
    {
        var gems = new List<EnchantedItem>();
        foreach (var material in item.CraftMaterials)
            if (material.Item is AbstractWeapon or Item_Armor && GetEnchantedItemFromList((AbstractItem_Equipable)material.Item) is { } gem) gems.Add(gem);
        return gems;
    }

    /// <summary>A crafted weapon or armour takes over the gems of those that it is made of.</summary>
    public void InheritEnchantments(AbstractItem_Equipable item)
    {
        foreach (var gem in GemsOfMaterials(item)) AddAndApplyEnchantment(item, gem.enchantmentType, gem.level);
    }

    /// <summary>The record that is kept: a stronger gem of the same kind stays.</summary>
    public EnchantedItem AddEnchantmentOnList(AbstractItem_Equipable item, EnchantmentType gem, int level)
    {
        if (GetEnchantedItemFromList(item) is { } known && known.enchantmentType == gem && known.level >= level) return known;
        RemoveEnchantmentFromList(item);
        var record = new EnchantedItem { enchantmentType = gem, equipable = item, level = level };
        Game?.AddEnchantedItem(record);
        return record;
    }

    /// <summary>A weaker gem than the recorded one works until the item is equipped again.</summary>
    public EnchantedItem AddAndApplyEnchantment(AbstractItem_Equipable item, EnchantmentType gem, int level)
    {
        var record = AddEnchantmentOnList(item, gem, level);
        if (IsSelected(item)) ApplyEnchantment(item, gem, level);
        return record;
    }

    public void RemoveEnchantmentFromList(AbstractItem_Equipable item)
    {
        if (Game?.enchantedItems.FindIndex(enchanted => enchanted.equipable == item) is >= 0 and int index) Game.RemoveEnchantedItemAtIndex(index);
    }

    public void RemoveAndDisapplyEnchantment(AbstractItem_Equipable item)
    {
        RemoveEnchantmentFromList(item);
        if (IsSelected(item)) DisapplyEnchantment(item);
    }

    // ---- the buffs

    private static GemEffect[] EffectsFor(AbstractItem_Equipable item) => item is AbstractWeapon ? sWeaponEffects : item is Item_Armor ? sArmorEffects : [];

    /// <summary>Whether it is selected or not: when it is equipped, it isn't yet.</summary>
    public void CheckAndApplyEnchantment(AbstractItem_Equipable? item)
    {
        if (item is not null && GetEnchantedItemFromList(item) is { } record) ApplyEnchantment(item, record.enchantmentType, record.level);
    }

    public void ApplyEnchantment(AbstractItem_Equipable item, EnchantmentType gem, int level)
    {
        DisapplyEnchantment(item);
        if (MainCharacter.Instance.Alive() is not { } hero) return;
        foreach (var (kind, buff, powers) in EffectsFor(item))
            if (kind == gem) hero.BuffController.TryAddBuff(buff, new BuffDatapack_PercentagePower(powers[Math.Clamp(level, 1, powers.Length) - 1]));      // the level comes from a save file
        Recalculate(hero);
    }

    /// <summary>Takes off the buffs of all gems of weapons, or of armours, whichever item put them on.</summary>
    public void DisapplyEnchantment(AbstractItem_Equipable item)
    {
        if (MainCharacter.Instance.Alive() is not { } hero) return;
        foreach (var effect in EffectsFor(item)) hero.BuffController.TryRemoveBuff(effect.Buff);
        Recalculate(hero);
    }

    private static void Recalculate(MainCharacter hero)
    {
        hero.UpdateSpecialAttackChargeTime(null);
        hero.UpdateMaximumVelocity();
    }
}

public sealed class Enchantment_Damage : AbstractBuff_Percentage_Damage;
public sealed class Enchantment_AttackSpeed : AbstractBuff_Percentage_AttackSpeed;
public sealed class Enchantment_AttackRange : AbstractBuff_Percentage_AttackRange;
public sealed class Enchantment_CastSpeed : AbstractBuff_Percentage_CastSpeed;
public sealed class Enchantment_FillChargeAttack : AbstractBuff_Percentage_Energy;
public sealed class Enchantment_LoadChargeAttack : AbstractBuff_Percentage_LoadChargeAttack;
public sealed class Enchantment_Defense : AbstractBuff_Percentage_Defense;
public sealed class Enchantment_RollSpeed : AbstractBuff_Percentage_RollSpeed;
public sealed class Enchantment_RollRange : AbstractBuff_Percentage_RollRange;
public sealed class Enchantment_MovementSpeed : AbstractBuff_Percentage_MovementSpeed;
public sealed class Enchantment_FishingSkill : AbstractBuff_Percentage_FishingSkill;
