/// <summary>The kinds of items that side tabs stand for, and the keys of the stores' lists.</summary>
public enum SideTabs { ItemsToSell, Weapon, Hook, Body, Companion, Misc, Fish, Coin, SpecialCoin, WeaponEnchantment, ArmorEnchantment, Transmutation }

/// <summary>A tab at the edge of the menu that chooses what the list beside it shows. Its four looks say where the cursor is.</summary>
public abstract class SideTabElement_Abstract : Behaviour
{
    private const float CROSSFADE_DURATION = 0.22f;                      // seconds
    private const float TUCKED_IN = 12, DISABLED_X = 125;                // units to the right

    [Content("slides out and in")] private UiImage _image = null!;
    [Content("while its list has the cursor")] private Sprite _selectedTab = null!;
    [Content] private Sprite _deselectedTab = null!;
    [Content("while it has the cursor itself")] private Sprite _navigationTab = null!;
    [Content] private SceneObject _selectedGlow = null!;

    public bool IsEnabled => _image.ReceivesPointer;

    /// <summary>The player chooses a tab, and the cursor is on this one.</summary>
    public void TurnToNavigation(bool instant)
    {
        Show(_navigationTab, isOut: true, instant, glows: true);
        MenuView.Instance.PointAt(_image.Rect);
    }

    /// <summary>The player chooses a tab, and the cursor is on another.</summary>
    public void TurnToNavigationOff(bool instant) => Show(_deselectedTab, isOut: true, instant);

    /// <summary>The cursor is in the list of this tab.</summary>
    public void TurnToSelected(bool instant) => Show(_selectedTab, isOut: true, instant);

    /// <summary>The cursor is in the list of another tab.</summary>
    public void TurnToDeselect(bool instant) => Show(_deselectedTab, isOut: false, instant);

    private void Show(Sprite sprite, bool isOut, bool instant, bool glows = false)
    {
        (_image.Sprite, _selectedGlow.Active) = (sprite, glows);
        Vector2 place = new(isOut ? 0 : TUCKED_IN, 0);
        World.Tweens.Cancel(_image.Object);
        if (instant) _image.Rect!.AnchoredPosition = place;
        else World.Tweens.Slide(_image.Rect!, place, CROSSFADE_DURATION).Eased(Ease.OutBack).Unscaled();
    }

    public void EnableTab() => SetEnabled(true, x: 0);
    public void DisableTab() => SetEnabled(false, _image.Rect!.AnchoredPosition.X + DISABLED_X);

    private void SetEnabled(bool isEnabled, float x)
    {
        World.Tweens.Cancel(_image.Object);
        (_image.Rect!.AnchoredPosition, _image.ReceivesPointer) = (new(x, 0), isEnabled);
    }

    /// <summary>Gives all tabs of a page their looks.</summary>
    /// <param name="isCursorOnTabs">Otherwise it is in the list.</param>
    public static void ShowAll<T>(List<T> tabs, T? chosen, bool isCursorOnTabs, bool instant = false) where T : SideTabElement_Abstract
    {
        foreach (var tab in tabs)
        {
            if (tab == chosen && isCursorOnTabs) tab.TurnToNavigation(instant);
            else if (tab == chosen) tab.TurnToSelected(instant);
            else if (isCursorOnTabs) tab.TurnToNavigationOff(instant);
            else tab.TurnToDeselect(instant);
        }
    }
}

public sealed class SideTabElement_Item : SideTabElement_Abstract
{
    [Content] private SceneObject _newItemIcon = null!;

    [Content] public SideTabs SideTab { get; private set; }

    public void SetNewIcon(bool isShown) => _newItemIcon.Active = isShown;
}

public sealed class SideTabElement_Region : SideTabElement_Abstract
{
    [Content] public RegionData Region { get; private set; } = null!;
}
