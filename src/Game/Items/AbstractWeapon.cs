using System.Globalization;

/// <summary>What the hero fights with. Each class fights in its own way.</summary>
public abstract class AbstractWeapon : AbstractItem_Equipable
{
    [Content("how strong it is, and its level", Kind = typeof(AbstractTier))] private ClassReference _tier = new(typeof(Tier1));
    [Content("colours the blade and its blows")] private Color _tint = Color.White;

    public Type TierType => _tier.Type!;
    public Color SpriteColor => _tint;

    /// <summary>The states of its blows in their order, the big one last. No weapon has learnt to strike yet.</summary>
    public OrderedDictionary<Type, AttackConfigurationMainCharacter> AttackInfoDic { get; } = [];

    /// <summary>Units a second.</summary>
    public virtual float VelocityMaxOfOwnerWhenChargingSpecialAttack => 300;
    /// <summary>Seconds that the button is held for the big blow.</summary>
    public virtual float ChargeSpecialAttackTime => 0;
    public virtual float EnergyCostToSpecialAttack => 0;
    public virtual float EnergyAbsorbedByHit => 0;
    public bool HasSpecialAttack => AttackInfoDic.Keys.Any(state => state.IsSubclassOf(typeof(VudOverState_SpecialAttacking)));
    public string ItemSummaryLocalizationID => $"{ItemNameLocalizationID}_SUMMARY";

    /// <summary>A few words with its level.</summary>
    public string ItemSummary
    {
        get
        {
            string text = GameTexts.GetText(ItemSummaryLocalizationID, LocalizationSheets.Items), level = GetWeaponLevel().ToString(CultureInfo.InvariantCulture);
            return GameTexts.Language == LanguageCode.AR ? $"{text} {level}" : text.Replace("{0}", level);
        }
    }

    /// <summary>1 to 7: tiers come in halves.</summary>
    public int GetWeaponLevel() => (int)MathF.Round(2 * TiersManager.GetTierInformation(TierType).TierNumber) - 1;
}

public class Weapon_Sword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SWORD";
}

/// <summary>The rod that the hero begins with: a sword without a big blow.</summary>
public class Weapon_Sword_Bamboo : Weapon_Sword
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_FISHINGPOLE";
}

public sealed class Weapon_FishingPole : Weapon_Sword_Bamboo;

public sealed class Weapon_ShortSword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SHORTSWORD";
}

public sealed class Weapon_Wand : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_WAND";
}

public sealed class Weapon_Hammer : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_HAMMER";
}

public sealed class Weapon_Axe : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_AXE";
}

public sealed class Weapon_Polearm : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_POLEARM";
}

public sealed class Weapon_Halberd : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_HALBERD";
}

public sealed class Weapon_GiantSword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_GIANTSWORD";
    public override float VelocityMaxOfOwnerWhenChargingSpecialAttack => 150;
}

/// <summary>What one blow of a weapon does.</summary>
public sealed class AttackConfigurationMainCharacter(AttackInfo_MainCharWeapons attackInfo)
{
    public AttackInfo_MainCharWeapons AttackInfo { get; } = attackInfo;
}
