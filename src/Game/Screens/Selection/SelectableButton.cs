public class SelectableButton : SelectableAbstract
{
    private const float PRESSED_SCALE = 0.93f, RELEASE_TIME = 0.15f;     // seconds

    [Content("without one, the picture on the object itself")] public UiImage? Graphic { get; set; }
    [Content("without one, the first text on or below the object")] public UiText? TextMesh { get; set; }
    [Content("while pressed, and while it is kept")] public Sprite? PressedSprite { get; set; }

    /// <summary>Remembered when the pressed one is first shown.</summary>
    public Sprite? OriginalSprite { get; set; }

    /// <summary>Looks the same whether the pointer is here or elsewhere.</summary>
    public bool KeepSelection { get; set; }

    protected override void OnCreated()
    {
        if (!Graphic) Graphic = Find<UiImage>();
        if (!TextMesh) TextMesh = FindBelow<UiText>();
    }

    public override void OnPointerDownOverridable()
    {
        SelectableUtils.SetScale(Object, PRESSED_SCALE);
        if (!Graphic || PressedSprite is null) return;
        ShowPressed();
        KillHighlight();
    }

    public override void OnPointerUpOverridable()
    {
        SelectableUtils.Spring(Object, Object.LocalScale.X, RELEASE_TIME);
        if (KeepSelection) return;
        ShowOriginal();
        if (Selected == this) SetHighlight();
    }

    public override void OnPointerEnterOverridable()
    {
        Shake();
        if (!KeepSelection) SetHighlight();
    }

    public override void OnPointerExitOverridable()
    {
        KillHighlight();
        if (!KeepSelection) ShowOriginal();
    }

    protected override void ResetOverridable() => KeepSelection = false;

    /// <summary>Keeps the pressed look: this is the page that is open.</summary>
    public void SetAsSelected()
    {
        KeepSelection = true;
        ShowPressed();
    }

    private void ShowPressed()
    {
        if (!Graphic || PressedSprite is null) return;
        OriginalSprite ??= Graphic.Sprite;
        Graphic.Sprite = PressedSprite;
    }

    private void ShowOriginal()
    {
        if (Graphic && OriginalSprite is not null) Graphic.Sprite = OriginalSprite;
    }

    public void SetHighlight() => Graphic.SetHighlight(true);
    public void KillHighlight() => Graphic.SetHighlight(false);
}
