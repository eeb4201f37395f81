using static Interactors;

public class Weapon_Sword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SWORD";
    public override float EnergyCostToSpecialAttack => 500;
    public override float EnergyAbsorbedByHit => 16.7f;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor;
}

/// <summary>The rod that the hero begins with: a sword without a special attack, too blunt for bamboo.</summary>
public class Weapon_Sword_Bamboo : Weapon_Sword
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_FISHINGPOLE";
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS;
}

public sealed class Weapon_FishingPole : Weapon_Sword_Bamboo;

public sealed class Weapon_ShortSword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SHORTSWORD";
    public override float EnergyCostToSpecialAttack => 500;
    public override float EnergyAbsorbedByHit => 16.7f;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor;
}

public sealed class Weapon_Wand : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_WAND";
    public override float EnergyCostToSpecialAttack => 500;
    public override float EnergyAbsorbedByHit => 16.7f;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS;
}

public sealed class Weapon_Hammer : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_HAMMER";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 37.55f;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | LeverRustInteractor | BrokenRockInteractor;
}

public sealed class Weapon_Axe : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_AXE";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 37.55f;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | LeverRustInteractor | CutBambooInteractor;
}

public sealed class Weapon_Polearm : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_POLEARM";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 30.05f;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor | CutSpikeUnbreakable;
}

public sealed class Weapon_Halberd : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_HALBERD";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 30.05f;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor | CutSpikeUnbreakable;
}

public sealed class Weapon_GiantSword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_GIANTSWORD";
    public override float EnergyCostToSpecialAttack => 1500;
    public override float EnergyAbsorbedByHit => 300.05f;
    public override float VelocityMaxOfOwnerWhenChargingSpecialAttack => 150;
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | LeverRustInteractor | CutBambooInteractor | CutSpikeUnbreakable | BrokenRockInteractor;
}
