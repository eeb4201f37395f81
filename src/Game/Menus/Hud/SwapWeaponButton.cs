/// <summary>Shows the weapon in hand, and behind it the one before, which a press brings back. In challenges there is no choice.</summary>
public sealed class SwapWeaponButton : Behaviour
{
    [Content("hidden while there is nothing to swap to")] private SceneObject _button = null!;
    [Content("the weapon in hand")] private UiImage _icon = null!;
    [Content("the other one")] private UiImage _iconBack = null!;

    private AbstractWeapon? mShown, mShownBehind;

    static SwapWeaponButton() => ProcessState.OnReset(() => Instance = null!);

    public static SwapWeaponButton Instance { get; private set; } = null!;

    /// <summary>There is another weapon, and the place allows it.</summary>
    public bool IsOffered => _button.Active;

    protected override void OnCreated()
    {
        Instance = this;
        _button.Active = false;
    }

    // Gems are set in a store, while the HUD is hidden.
    protected override void OnEnabled() => mShown = null;

    protected override void OnFrame() => UpdateUI();

    private void UpdateUI()
    {
        var (weapon, other) = (InventoryManager.SelectedWeapon, GetLastValidWeapon());
        _button.Active = weapon is not null && other is not null && SubAreaManager.Instance.Alive() is not { IsAChallengeArea: true };
        if (weapon == mShown && other == mShownBehind) return;
        (mShown, mShownBehind) = (weapon, other);
        (_icon.Sprite, _iconBack.Sprite) = (weapon?.MenuIcon, other?.MenuIcon);
        (_icon.Material, _iconBack.Material) = (EnchantmentVisualData.OutlineOf(weapon), EnchantmentVisualData.OutlineOf(other));
    }

    /// <summary>The last one that he used before and still has.</summary>
    public static AbstractWeapon? GetLastValidWeapon()
    {
        if (GameStateManager.ActiveGameState is not { } game) return null;
        for (int i = game.lastSelectedWeapons.Count - 1; i >= 0; i--)
            if (game.lastSelectedWeapons[i] is { } weapon && weapon != game.SelectedWeapon && InventoryManager.AmountOfItem(weapon) > 0) return weapon;
        return null;
    }

    public void OnClick()
    {
        if (GetLastValidWeapon() is { } weapon) InventoryManager.EquipItem(weapon);
    }
}
