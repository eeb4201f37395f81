namespace Corvane.Engine;

/// <summary>A picture or text that fills the rectangle of its object. It is drawn by the canvas above.</summary>
public abstract class UiGraphic : Renderer
{
    private UiRect? mRect;

    [Content("stops the pointer: it and the objects above it may react, and nothing behind it does")]
    public bool ReceivesPointer { get; set; } = true;

    /// <summary>Null for a text that stands in the world.</summary>
    public UiRect? Rect => mRect ? mRect : mRect = Object.Find<UiRect>();

    /// <summary>Left, bottom, right and top around the object's place.</summary>
    internal virtual Vector4 Edges => Rect?.Edges ?? default;

    public override Bounds Bounds
    {
        get
        {
            ref readonly var here = ref Object.Placement;
            var edges = Edges;
            var middle = here.Point(new((edges.X + edges.Z) / 2, (edges.Y + edges.W) / 2, 0));
            var reach = Vector3.Abs(here.Right) * ((edges.Z - edges.X) / 2) + Vector3.Abs(here.Up) * ((edges.W - edges.Y) / 2);
            return new(middle - reach, middle + reach);
        }
    }

    /// <summary>Whoever arranges this object by its content looks again.</summary>
    private protected void ContentChanged()
    {
        if (Object is null) return;
        ShapeChanged();
        Rect?.TellLayout();
    }
}
