/// <summary>Lets a plain button give way when it is pressed, and light up under the mouse. Only one button is pressed at a time.</summary>
public sealed class ButtonHighlighter : Behaviour, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    private const float PRESSED_SCALE = 0.965f, SHAKE_SCALE = 0.95f, RELEASE_TIME = 0.15f, SHAKE_TIME = 0.25f;       // seconds

    private static int sPressedCount;

    [Content] public UiImage? Graphic { get; set; }
    [Content("while pressed")] public Sprite? PressedSprite { get; set; }
    [Content("the mouse has come")] public UiEvent OnEnter { get; private set; } = new();

    private UiButton? mButton;
    private bool mIsPressed;

    static ButtonHighlighter() => ProcessState.OnReset(() => sPressedCount = 0);

    public UiButton? Bt => mButton ? mButton : mButton = Find<UiButton>();

    /// <summary>Remembered when the pressed one is first shown.</summary>
    public Sprite? OriginalSprite { get; set; }

    private bool Reacts => Enabled && (!Bt || Bt.Enabled && Bt.Interactable);

    protected override void OnCreated()
    {
        if (Bt) Bt.Clicked.Happened += KillHighlight;
    }

    // Nobody else would react to a press while one is held for ever.
    protected override void OnDisabled()
    {
        if (mIsPressed) Release();
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!IsRunning) return;
        mIsPressed = true;
        if (++sPressedCount > 1) return;
        SelectableUtils.SetScale(Object, PRESSED_SCALE);
        if (!Graphic || PressedSprite is null) return;
        OriginalSprite ??= Graphic.Sprite;
        Graphic.Sprite = PressedSprite;
        KillHighlight();
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (mIsPressed) Release();
    }

    private void Release()
    {
        mIsPressed = false;
        sPressedCount--;
        SelectableUtils.Spring(Object, Object.LocalScale.X, RELEASE_TIME);
        if (Graphic && OriginalSprite is not null) Graphic.Sprite = OriginalSprite;
    }

    public void OnPointerEnter(PointerEvent e)
    {
        if (!Reacts || sPressedCount > 0 || LastInputOrigin.Instance.LastInput != LastInputOrigin.eInputOrigin.Mouse) return;
        SetHighlight();
        OnEnter.Invoke(Object);
    }

    public void OnPointerExit(PointerEvent e)
    {
        if (Reacts && LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Mouse) KillHighlight();
    }

    public void SetHighlight() => Graphic.SetHighlight(true);
    public void KillHighlight() => Graphic.SetHighlight(false);
    public void Shake() => SelectableUtils.Spring(Object, SHAKE_SCALE, SHAKE_TIME);
}

/// <summary>Selection of plain buttons, for screens that are worked with keys or a gamepad.</summary>
public static class ButtonUtils
{
    public static void SelectWithHighlighter(UiButton button)
    {
        var ui = button.World.Ui;
        if (ui.Selected.Alive()?.Find<ButtonHighlighter>() is { } before) before.KillHighlight();
        if (GetHighlighter(button) is { } highlighter) highlighter.SetHighlight();
        ui.Selected = button.Object;
    }

    public static ButtonHighlighter? GetHighlighter(UiButton button) => button.Find<ButtonHighlighter>();

    /// <summary>How a chosen button looks, wherever there is one.</summary>
    internal static void SetHighlight(this UiImage? graphic, bool isLit)
    {
        if (graphic) graphic.Material = isLit ? GameConfigurations.Instance.HighlightMaterial : Material.Plain;
    }
}
