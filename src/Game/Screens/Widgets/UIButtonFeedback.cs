/// <summary>The look of a button that others press and select.</summary>
public sealed class UIButtonFeedback : Behaviour, IPointerEnter, IPointerDown, IPointerUp
{
    private const float PRESSED_SCALE = 0.965f, RELEASE_TIME = 0.15f, TREMBLE_TIME = 0.25f;        // seconds

    [Content("lights up while it is pressed")] public bool ShouldChangeSprite { get; set; }

    private UiRect? mRectTransform;

    public UiImage? Image { get; private set; }
    public UiRect? RectTrans => mRectTransform ? mRectTransform : mRectTransform = Find<UiRect>();

    protected override void OnCreated() => Image = Find<UiImage>();

    public void ButtonSelected(bool selected) => Image.SetHighlight(selected);
    public void ButtonPressed() => SelectableUtils.SetScale(Object, PRESSED_SCALE);
    public void ButtonReleased() => SelectableUtils.Spring(Object, Object.LocalScale.X, RELEASE_TIME);

    /// <summary>For keys that work it: pressed and lit, or neither.</summary>
    public void ShowPressed(bool isPressed)
    {
        ButtonSelected(isPressed);
        if (isPressed) ButtonPressed();
        else ButtonReleased();
    }

    public void OnPointerEnter(PointerEvent e)
    {
        if (LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Mouse) SelectableUtils.Spring(Object, PRESSED_SCALE, TREMBLE_TIME);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (ShouldChangeSprite) ButtonSelected(true);
        ButtonPressed();
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (ShouldChangeSprite) ButtonSelected(false);
        ButtonReleased();
    }
}
