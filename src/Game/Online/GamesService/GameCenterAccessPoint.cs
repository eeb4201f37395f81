/// <summary>The floating button of a platform's own game centre. No desktop has one: nothing here shows or opens anything.</summary>
public static class GameCenterAccessPoint
{
    public static bool isGameCenterAccessPointAvailable, isShowingButton;
    public static Vector2 focusPosition, focusSize;

    public static void Initialize() => SetGameCenterAccessPointAvailability();
    public static void SetGameCenterAccessPointAvailability() => isGameCenterAccessPointAvailable = false;

    public static void ShowAccessPoint() { }
    public static void HideAccessPoint() { }
    public static void ShowHighlights(bool visible) { }
    public static void OpenGameCenter() { }
    public static void SetFocus(bool focus) { }
    public static void UpdateFocusPositionSize() { }

    public static bool IsPresentingGameCenter() => false;
    public static bool IsShowingButton() => false;
    public static Vector2 GetPosition() => Vector2.Zero;
    public static Vector2 GetSize() => Vector2.Zero;
    public static Vector2 GetScreen() => Vector2.Zero;
}

/// <summary>Stands for the access point in a menu, so that a gamepad can select it. Its image marks the access point while it has the focus.</summary>
public sealed class GameCenterDummyButton : SelectableButton
{
    [Content] private UiRect _imageRectTransform = null!;

    private bool mHasFocus;

    public override void OnPointerEnterOverridable() => mHasFocus = true;
    public override void OnPointerExitOverridable() => mHasFocus = false;
    public override void OnPointerDownOverridable() { }
    public override void OnPointerUpOverridable() { }

    public void OnClickDummy() => GameCenterAccessPoint.OpenGameCenter();

    protected override void OnFrame()
    {
        if (mHasFocus) GameCenterAccessPoint.UpdateFocusPositionSize();
        _imageRectTransform.AnchoredPosition = mHasFocus ? GameCenterAccessPoint.focusPosition : Vector2.Zero;
        _imageRectTransform.SizeDelta = mHasFocus ? GameCenterAccessPoint.focusSize : Vector2.Zero;
    }
}
