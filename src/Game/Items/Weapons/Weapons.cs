using static AbstractAttackInfo.DazeTypes;
using static Interactors;

public class Weapon_Sword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SWORD";
    public override float EnergyCostToSpecialAttack => 500;
    public override float EnergyAbsorbedByHit => 16.7f;
    public override Vector3 LureWeaponLocalPosition => new(-7.4f, 78.5f, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(-7.5f, 104.2f, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_SwordAttack01>(Daze, damage: 30, travel: 70, distance: 115, push: 30, size: 1, sLight),
        Slash<VudOverState_SwordAttack02>(Daze, damage: 60, travel: 80, distance: 115, push: 40, size: 1, sLight),
        Slash<VudOverState_SwordAttack03>(Knockdown, damage: 90, travel: 100, distance: 115, push: 60, size: 1, sLight),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Slash<VudOveRState_SwordSpecialAttack>(Knockdown, damage: 450, travel: 120, distance: 115, push: 195, size: 1, Special(sLight))];
}

/// <summary>The rod that the hero begins with: a sword without a special attack, too blunt for bamboo.</summary>
public class Weapon_Sword_Bamboo : Weapon_Sword
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_FISHINGPOLE";
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS;
    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() => [];
}

public sealed class Weapon_FishingPole : Weapon_Sword_Bamboo
{
    public override Vector3 LureWeaponLocalPosition => new(4.5f, 89, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(3.7f, 112.9f, 0);
}

public sealed class Weapon_ShortSword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_SHORTSWORD";
    public override float EnergyCostToSpecialAttack => 500;
    public override float EnergyAbsorbedByHit => 16.7f;
    public override Vector3 LureWeaponLocalPosition => new(-4, 58.4f, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(-3.7f, 82.4f, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_ShortSwordAttack01>(Daze, damage: 30, travel: 70, distance: 115, push: 30, size: 0.75f, sLight),
        Slash<VudOverState_ShortSwordAttack02>(Daze, damage: 40, travel: 70, distance: 115, push: 30, size: 0.75f, sLight),
        Slash<VudOverState_ShortSwordAttack03>(Daze, damage: 50, travel: 70, distance: 115, push: 30, size: 0.75f, sLight),
        Slash<VudOverState_ShortSwordAttack04>(Knockdown, damage: 60, travel: 90, distance: 115, push: 50, size: 0.85f, sLight),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Area<VudOverState_ShortSwordAttack_Special>(Knockdown, damage: 416, travel: 50, push: 90, size: (0.3f, 0.7f), Special(sLight), SHOCKWAVE_ANIMATION_NAME)];
}

public sealed class Weapon_Wand : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_WAND";
    public override float EnergyCostToSpecialAttack => 500;
    public override float EnergyAbsorbedByHit => 16.7f;
    public override Vector3 LureWeaponLocalPosition => new(0, 74, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(-1.5f, 104.2f, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_WandAttack01>(Daze, damage: 20, travel: 420, distance: 115, push: 30, size: 0.5f, sLight, duration: 0.3f),
        Slash<VudOverState_WandAttack02>(Daze, damage: 39, travel: 420, distance: 115, push: 40, size: 0.5f, sLight, duration: 0.3f),
        Slash<VudOverState_WandAttack03>(Knockdown, damage: 58, travel: 420, distance: 115, push: 60, size: 0.5f, sLight, duration: 0.3f),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Slash<VudOverState_WandSpecialAttack>(Knockdown, damage: 292, travel: 550, distance: 115, push: 100, size: 0.575f, Special(sLight), duration: 0.345f)];
}

public sealed class Weapon_Hammer : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_HAMMER";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 37.55f;
    public override Vector3 LureWeaponLocalPosition => new(1.61f, 96.08f, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(1.1f, 119.67f, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | LeverRustInteractor | BrokenRockInteractor;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_HammerAttack01>(Daze, damage: 90, travel: 100, distance: 150, push: 60, size: 1.2f, sHeavy),
        Slash<VudOverState_HammerAttack02>(Daze, damage: 120, travel: 110, distance: 150, push: 70, size: 1.2f, sHeavy),
        Shockwave<VudOverState_HammerAttack03, Attack_Shockwave>(damage: 150, push: 90, size: (0.1f, 0.9f), sHeavyFinish),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Shockwave<VudOveRState_HammerSpecialAttack, Attack_Shockwave>(damage: 416, push: 250, size: (0.1f, 1.2f), Special(sHeavy))];
}

public sealed class Weapon_Axe : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_AXE";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 37.55f;
    public override Vector3 LureWeaponLocalPosition => new(-1.7f, 83.6f, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(-1.6f, 107.3f, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | LeverRustInteractor | CutBambooInteractor;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_AxeAttack01>(Daze, damage: 76, travel: 100, distance: 120, push: 60, size: 0.85f, sHeavy),
        Slash<VudOverState_AxeAttack02>(Daze, damage: 102, travel: 110, distance: 120, push: 70, size: 0.85f, sHeavy),
        Slash<VudOverState_AxeAttack03>(Knockdown, damage: 128, travel: 120, distance: 120, push: 90, size: 0.95f, sHeavyFinish),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Slash<VudOverState_AxeAttack_Special>(Knockdown, damage: 354, travel: 450, distance: 160, push: 195, size: 0.95f, Special(sMedium), duration: 1 / 3f)];
}

public sealed class Weapon_Polearm : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_POLEARM";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 30.05f;
    public override Vector3 LureWeaponLocalPosition => new(-1.4f, 122.7f, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(-1.85f, 146.28f, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor | CutSpikeUnbreakable;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_PolearmAttack01>(Daze, damage: 60, travel: 90, distance: 190, push: 40, size: 1.25f, sMedium),
        Slash<VudOverState_PolearmAttack02>(Daze, damage: 65, travel: 100, distance: 190, push: 60, size: 1.25f, sMedium),
        Area<VudOverState_PolearmAttack03>(Daze, damage: 70, travel: 70, push: 70, size: (0.6f, 0.9f), sMedium, SLASH_AREA_ANIMATION_NAME, duration: 0.2f),
        Slash<VudOverState_PolearmAttack04>(Knockdown, damage: 75, travel: 110, distance: 190, push: 90, size: 1.25f, sMedium),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Slash<VudOverState_PolearmSpecialAttack>(Knockdown, damage: 416, travel: 450, distance: 225, push: 195, size: 1.25f, Special(sMedium), duration: 1 / 3f)];
}

public sealed class Weapon_Halberd : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_HALBERD";
    public override float EnergyCostToSpecialAttack => 750;
    public override float EnergyAbsorbedByHit => 30.05f;
    public override Vector3 LureWeaponLocalPosition => new(-0.1f, 88.7f, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(-0.23f, 112.5f, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | CutBambooInteractor | CutSpikeUnbreakable;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_PolearmAttack01>(Daze, damage: 72, travel: 70, distance: 160, push: 35, size: 1.1f, sMedium),
        Slash<VudOverState_PolearmAttack02>(Daze, damage: 81, travel: 75, distance: 160, push: 55, size: 1.1f, sMedium),
        Slash<VudOverState_PolearmAttack04>(Knockdown, damage: 90, travel: 90, distance: 160, push: 80, size: 1.1f, sMedium),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Slash<VudOverState_HalberdAttack_Special>(Knockdown, damage: 374, travel: 120, distance: 140, push: 195, size: 1.2f, Special(sMedium))];
}

public sealed class Weapon_GiantSword : AbstractWeapon
{
    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_GIANTSWORD";
    public override float EnergyCostToSpecialAttack => 1500;
    public override float EnergyAbsorbedByHit => 300.05f;
    public override float VelocityMaxOfOwnerWhenChargingSpecialAttack => 150;
    public override Vector3 LureWeaponLocalPosition => new(-10, 174, -0.02f);
    public override Vector3 LureCasterLocalPosition => new(-15, 200, 0);
    protected override Interactors GetInteractors() => OF_ALL_WEAPONS | LeverRustInteractor | CutBambooInteractor | CutSpikeUnbreakable | BrokenRockInteractor;

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetComboAttackInfoDic() =>
    [
        Slash<VudOverState_GiantSwordAttack01>(Knockdown, damage: 235, travel: 140, distance: 190, push: 50, size: 1.25f, sHeavyFinish with { PropDamage = 5 }),
    ];

    protected override (Type State, AttackConfigurationMainCharacter Attack)[] GetSpecialAttackInfoDic() =>
        [Shockwave<VudOverState_GiantSwordSpecialAttack, Attack_Shockwave_Thunder>(damage: 540, push: 35, size: (0.1f, 1.35f), Special(sHeavy, propDamage: 15))];
}
