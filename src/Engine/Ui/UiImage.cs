namespace Corvane.Engine;

public enum ImageFill
{
    Whole,
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,
    /// <summary>Clockwise around the middle, from the top; turn the object to begin elsewhere.</summary>
    Clockwise,
}

/// <summary>A picture in a rectangle: stretched by its borders if it has any, else as a whole. Without a picture, a plain area.</summary>
public sealed class UiImage : UiGraphic, IHasPreferredSize
{
    [Content] private Sprite? _sprite;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (_sprite == value) return;
            _sprite = value;
            ContentChanged();
        }
    }

    [Content("keeps the picture's proportions and centres it, instead of stretching it")]
    public bool KeepsAspect { get; set; }

    [Content("lays the picture side by side, in its own size, instead of stretching it")]
    public bool Repeats { get; set; }

    [Content("from where a part of the picture is shown")]
    public ImageFill Fill { get; set; }

    [Content("how much of the picture is shown; 0 to 1")]
    public float FillAmount { get; set; } = 1;

    [Content("frames that show what lies behind: while they are seen, the picture leaves their insides out")]
    public UiImage[] Holes { get; set; } = [];

    [Content("how far inside the edges of these frames the holes begin; canvas units")]
    public float HoleMargin { get; private set; }

    /// <summary>Gives the rectangle the size in which the picture was drawn.</summary>
    public void TakeNativeSize()
    {
        if (Rect is { } rect && _sprite is not null) rect.Size = new(PreferredSize(0), PreferredSize(1));
    }

    public float PreferredSize(int axis)
    {
        if (_sprite is null) return 0;
        var field = FieldOf(_sprite);
        return axis == 0 ? field.Z - field.X : field.W - field.Y;
    }

    internal static Vector4 FieldOf(Sprite sprite)
    {
        if (sprite.Field != default) return sprite.Field;
        Vector2 low = sprite.Corner, high = low + sprite.Size;
        return new(low.X, low.Y, high.X, high.Y);
    }

    internal override void ListTextures(HashSet<Texture> textures)
    {
        if (_sprite is not null) textures.Add(_sprite.Texture);
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        float amount = Fill == ImageFill.Whole ? 1 : Math.Clamp(FillAmount, 0, 1);
        if (amount == 0) return;
        var frame = view.Frame(Object.Placement);
        var edges = Edges;
        int from = list.Count;
        Add(view, list, frame, edges);
        foreach (var hole in Holes)
            if (hole.RunsNow) QuadCutter.CutOut(list, from, view.Frame(hole.Object.Placement), hole.Edges + new Vector4(HoleMargin, HoleMargin, -HoleMargin, -HoleMargin));
        if (amount == 1) return;
        Vector2 low = new(edges.X, edges.Y), high = new(edges.Z, edges.W), way = (high - low) * amount;
        switch (Fill)
        {
            case ImageFill.FromLeft: QuadCutter.Keep(list, from, frame, low + way, Vector2.UnitX); break;
            case ImageFill.FromRight: QuadCutter.Keep(list, from, frame, high - way, -Vector2.UnitX); break;
            case ImageFill.FromBottom: QuadCutter.Keep(list, from, frame, low + way, Vector2.UnitY); break;
            case ImageFill.FromTop: QuadCutter.Keep(list, from, frame, high - way, -Vector2.UnitY); break;
        }
        if (Fill != ImageFill.Clockwise) return;
        var middle = (low + high) / 2;
        QuadCutter.Keep(list, from, frame, middle, -Vector2.UnitX);
        if (amount > 0.5f)                               // the right half stays whole, and the left one begins
        {
            from = list.Count;
            Add(view, list, frame, edges);
            QuadCutter.Keep(list, from, frame, middle, Vector2.UnitX);
        }
        var (sin, cos) = MathF.SinCos(amount * MathF.Tau);
        QuadCutter.Keep(list, from, frame, middle, new(cos, -sin));
    }

    private void Add(in View view, DrawList list, in Frame frame, Vector4 edges)
    {
        var sprite = _sprite ?? Sprite.White;
        if (Repeats) list.AddTiled(view, this, sprite, frame, edges);
        else if (sprite.Border != default) list.AddSliced(view, this, sprite, frame, edges);
        else list.Add(view, this, sprite, frame, Fit(sprite, edges, KeepsAspect));
    }

    /// <summary>Where the cut-out piece of a sprite comes to lie when its field is stretched over the edges.</summary>
    internal static Vector4 Fit(Sprite sprite, Vector4 edges, bool keepsAspect)
    {
        var field = FieldOf(sprite);
        Vector2 low = new(edges.X, edges.Y), size = new(edges.Z - edges.X, edges.W - edges.Y), fieldSize = new(field.Z - field.X, field.W - field.Y);
        var scale = size / fieldSize;
        if (keepsAspect)
        {
            scale = new(Math.Min(scale.X, scale.Y));
            low += (size - fieldSize * scale) / 2;
        }
        low += (sprite.Corner - new Vector2(field.X, field.Y)) * scale;
        var high = low + sprite.Size * scale;
        return new(low.X, low.Y, high.X, high.Y);
    }
}
