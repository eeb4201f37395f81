namespace Corvane.Engine;

/// <summary>
/// Looks at the world from its object's place, without perspective. Cameras draw one after the other, by <see cref="Depth"/>.
/// Points on the screen are in canvas units, from its lower left corner: see <see cref="Screen"/>.
/// </summary>
public sealed class Camera : Behaviour
{
    /// <summary>What everything is laid out for.</summary>
    public const float CANVAS_WIDTH = 1920, CANVAS_HEIGHT = 1080;

    /// <summary>The game's camera looks down by 45 degrees: heights and depths must be this much longer to look as long as widths.</summary>
    internal const float UPRIGHT_STRETCH = 1.41421356f;

    private readonly List<ImageEffect> mEffects = [];

    /// <summary>Screens that are narrower than 16:9 show more above and below, so that none of the width is lost; <see cref="View"/> knows how much.</summary>
    [Content("half of what it shows from bottom to top on a screen of 16:9 or wider; units")]
    public float HalfHeight { get; set; } = CANVAS_HEIGHT / 2;

    [Content("how far it looks down: 0 for interfaces, 45 for the game, 90 for maps; degrees")]
    public float Pitch { get; set; }

    [Content("how far in front of it and behind it things are seen; units")]
    public float Range { get; set; } = float.PositiveInfinity;

    [Content("drawn later, thus in front, when higher")]
    public float Depth { get; set; }

    [Content("its part of the screen: left, bottom, width, height; 0 to 1")]
    public Vector4 Viewport { get; set; } = new(0, 0, 1, 1);

    [Content("the layers it shows, one bit for each; -1 for all")]
    public int Layers { get; set; } = -1;

    [Content("paints over what lies behind before it draws")]
    public bool Clears { get; set; }

    [Content("what it paints over with")]
    public Color Background { get; set; } = Color.Black;

    [Content("pixels it draws for one of the screen: 0.75 and 0.5 spare weak machines")]
    public float Resolution { get; set; } = 1;

    /// <summary>Width by height of what it shows.</summary>
    public float Aspect => Viewport.Z / Viewport.W * (Screen.Size.X / Screen.Size.Y);

    /// <summary>What works on the finished picture of this camera now.</summary>
    public IReadOnlyList<ImageEffect> Effects => mEffects;

    /// <summary>What it saw when it last looked.</summary>
    internal RendererList Seen { get; } = new();

    public View View => ViewFrom(default);

    /// <summary>How it is drawn: it glides like everything else that moves in fixed steps.</summary>
    public View ShownView => ViewFrom(Object.ShownAside);

    private View ViewFrom(Vector3 aside)
    {
        ref readonly var here = ref Object.Placement;
        var (down, level) = MathF.SinCos(Pitch * MathF.PI / 180);
        return new(here.X + aside.X, here.Y + aside.Y, here.Z + aside.Z, HalfHeight * (Screen.Size.Y / CANVAS_HEIGHT), Aspect, level, down);
    }

    protected internal override void OnEnabled() => World.Cameras.Add(this);
    protected internal override void OnDisabled() => World.Cameras.Remove(this);

    internal void Add(ImageEffect effect) => mEffects.Add(effect);
    internal void Remove(ImageEffect effect) => mEffects.Remove(effect);

    // ---- between screen and world

    public Vector2 ToScreen(Vector3 place) => ToScreen(View, place);

    internal Vector2 ToScreen(in View view, Vector3 place)
    {
        Vector2 seen = view.Project(place.X, place.Y, place.Z) / new Vector2(view.HalfWidth, view.HalfHeight);
        return ScreenCorner + (seen + Vector2.One) / 2 * ScreenSize;
    }

    /// <summary>The line of all places that lie under a point of the screen, from the camera on.</summary>
    public (Vector3 From, Vector3 Direction) RayThrough(Vector2 screenPoint)
    {
        var view = View;
        Vector2 seen = FromMiddle(view, screenPoint);
        return (new((float)(view.X + seen.X), (float)(view.Y + seen.Y * view.Up), (float)(view.Z + seen.Y * view.Depth)), new(0, -view.Depth, view.Up));
    }

    internal bool Shows(Vector2 screenPoint)
    {
        Vector2 inside = (screenPoint - ScreenCorner) / ScreenSize;
        return inside is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };
    }

    internal Vector2 FromMiddle(in View view, Vector2 screenPoint) =>
        ((screenPoint - ScreenCorner) / ScreenSize * 2 - Vector2.One) * new Vector2(view.HalfWidth, view.HalfHeight);

    private Vector2 ScreenCorner => new Vector2(Viewport.X, Viewport.Y) * Screen.Size;
    private Vector2 ScreenSize => new Vector2(Viewport.Z, Viewport.W) * Screen.Size;
}
