/// <summary>A card, slot or row that is coloured while the pointer is on it.</summary>
public class SelectableContainer : SelectableAbstract
{
    private const float PRESSED_SCALE = 0.96f, RELEASE_TIME = 0.15f;     // seconds

    [Content] public UiImage? Graphic { get; set; }
    [Content("gives way when it is pressed")] public bool ClickFeedback { get; set; } = true;

    public override bool HasClickFeedback() => ClickFeedback;

    public override void OnPointerDownOverridable() => SelectableUtils.SetScale(Object, PRESSED_SCALE);
    public override void OnPointerUpOverridable() => SelectableUtils.Spring(Object, Object.LocalScale.X, RELEASE_TIME);

    public override void OnPointerEnterOverridable()
    {
        Shake();
        if (Graphic) Graphic.Color = GameConfigurations.Instance.ContainerSelectedColor;
    }

    public override void OnPointerExitOverridable()
    {
        if (Graphic) Graphic.Color = Color.White;
    }
}

/// <summary>Lies in a container, which stays selected while this is pressed.</summary>
public sealed class SelectableDeleteButton : SelectableContainer
{
    public override bool HasParent() => true;
}
