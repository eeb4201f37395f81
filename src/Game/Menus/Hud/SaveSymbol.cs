/// <summary>The sign on the screen that says: don't switch off now.</summary>
public static class SaveSymbol
{
    /// <summary>The HUD's sign, once there is one.</summary>
    public static Animator? Shown { get; set; }

    static SaveSymbol() => ProcessState.OnReset(() => Shown = null);

    public static void Show()
    {
        if (Shown) Shown.Play("Show");
    }

    public static void ShowAndHide()
    {
        if (Shown) Shown.Play("ShowAndHide");
    }

    public static void Hide(bool instant)
    {
        if (instant && Shown) Shown.Play("Hide", 1);
    }
}
