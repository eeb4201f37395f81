/*
 * Works out the hero's energy capacity from his configuration and owned upgrades, and changes the
 * stored energy within 0 and that capacity. The amount itself lives in the active game state,
 * while EnergyBar only displays it. Initialize must run first, since the capacity reads the hero
 * it stores.
 */
namespace vorel.Corvane.Characters;

/// <summary>Keeps the energy for the hero's big blows in the game state. Hits fill it, big blows use it up.</summary>
public sealed class EnergyBarController : Behaviour
{
    private MainCharacter mMainChar = null!;

    [Content("each that he owns makes room for more")] public Item_Upgrade_Energy? ItemUpgradeEnergy { get; private set; }

    private static AbstractWeapon? WeaponSelected => InventoryManager.SelectedWeapon;

    /// <summary>The hero's present capacity: 0 before the first upgrade.</summary>
    public float CurrentTotalEnergyBarValue => CapacityWith(ItemUpgradeEnergy is { } upgrade ? InventoryManager.AmountOfItem(upgrade) : 0);
    public float MaxEnergyBarValue => CapacityWith(ItemUpgradeEnergy?.MaxAmount ?? 0);

    /// <summary>
    /// With a start of 0 and an upgrade value of 50, two upgrades give 100.
    /// </summary>
    private float CapacityWith(int upgrades) => mMainChar.MainCharacterConfiguration.StartingEnergyBar + (ItemUpgradeEnergy?.UpgradeValue ?? 0) * upgrades;

    public float CurrentEnergyBarValueFilled
    {
        // Without an active game state this reads 0, and the setter stores nothing.
        get => GameStateManager.ActiveGameState?.CurrentEnergyBarValueFilled ?? 0;
        set
        {
            GameStateManager.ActiveGameState?.SetCurrentEnergy(Math.Clamp(value, 0, CurrentTotalEnergyBarValue));
            EnergyBar.Instance.RefreshEnergyBar(value);
        }
    }

    public static bool WeaponEquippedHasSpecialAttack => WeaponSelected is { HasSpecialAttack: true };
    public bool IsSpecialAttackAvailable => WeaponSelected is { } weapon && CurrentEnergyBarValueFilled >= weapon.EnergyCostToSpecialAttack;

    public void Initialize(MainCharacter mainCharacter)
    {
        mMainChar = mainCharacter;
        InventoryManager.EventWillEquipWeapon += TryActivateEnergyBar;
        EnergyBar.Instance.Initialize(this);
        // The event only reports later changes, so the weapon already selected is passed on by
        // hand.
        TryActivateEnergyBar(WeaponSelected);
    }

    /// <summary>
    /// The event is static and would otherwise keep calling a destroyed controller.
    /// </summary>
    protected override void OnDestroyed() => InventoryManager.EventWillEquipWeapon -= TryActivateEnergyBar;

    public void TryActivateEnergyBar(AbstractWeapon? weapon) => EnergyBar.Instance.TryActivateEnergyBar(weapon);

    public void SetBarToValueAnimated(float value)
    {
        GameStateManager.ActiveGameState?.SetCurrentEnergy(Math.Clamp(value, 0, CurrentTotalEnergyBarValue));
        // Reads the stored value back, so the animation ends at the clamped amount.
        EnergyBar.Instance.AnimateBarDisplayToValue(CurrentEnergyBarValueFilled);
    }

    /// <summary>Adds the energy that one hit brings.</summary>
    public void FillSpecialAttackBar()
    {
        // The buff is a fraction: 10 per hit with 0.2 adds 12.
        if (WeaponEquippedHasSpecialAttack) Fill(CurrentEnergyBarValueFilled + WeaponSelected!.EnergyAbsorbedByHit * (1 + mMainChar.BuffControllerMainCharacter.EnergyPercentage));
    }

    public void CompleteFillSpecialAttackBar() => Fill(CurrentTotalEnergyBarValue);

    private void Fill(float value)
    {
        // Taken before the change, so the sound plays only when the cost is crossed: at a cost of
        // 50, 45 to 55 plays it, 55 to 65 doesn't.
        bool wasAvailable = IsSpecialAttackAvailable;
        CurrentEnergyBarValueFilled = value;
        if (!wasAvailable && IsSpecialAttackAvailable) AudioManager.Play(AudioID.Interface_SpecialBar_Filled);
    }

    public void ConsumeSpecialAttackBar()
    {
        if (WeaponEquippedHasSpecialAttack) CurrentEnergyBarValueFilled -= WeaponSelected!.EnergyCostToSpecialAttack;
    }
}
