namespace Corvane.Engine;

public enum SpriteMode
{
    /// <summary>The whole picture in its own size.</summary>
    Plain,
    /// <summary>Stretched to the renderer's size; the borders keep their width.</summary>
    Sliced,
    /// <summary>Repeated until the renderer's size is full.</summary>
    Tiled,
}

/// <summary>Shows one sprite. Upright pictures stand below an object stretched by 1.4142 in height, which undoes the camera's pitch.</summary>
public sealed class SpriteRenderer : Renderer
{
    [Content] private Sprite? _sprite;
    [Content("mirrored left to right, about the pivot")] private bool _flipX;
    [Content("mirrored top to bottom, about the pivot")] private bool _flipY;
    [Content] private SpriteMode _mode;
    [Content("width and height of sliced and tiled pictures; units")] private Vector2 _size;

    public Sprite? Sprite { get => _sprite; set => Set(ref _sprite, value); }
    public bool FlipX { get => _flipX; set => Set(ref _flipX, value); }
    public bool FlipY { get => _flipY; set => Set(ref _flipY, value); }
    public SpriteMode Mode { get => _mode; set => Set(ref _mode, value); }
    public Vector2 Size { get => _mode == SpriteMode.Plain && _sprite is not null ? _sprite.Size : _size; set => Set(ref _size, value); }

    protected internal override bool ChangesShapeAnytime => false;

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        ShapeChanged();
    }

    /// <summary>Left, bottom, right and top edge around the object; left lies right of the right one when mirrored.</summary>
    private Vector4 Edges(Sprite sprite)
    {
        Vector2 stretch = Size / sprite.Size, low = sprite.Corner * stretch, high = low + Size;
        if (_flipX) (low.X, high.X) = (-low.X, -high.X);
        if (_flipY) (low.Y, high.Y) = (-low.Y, -high.Y);
        return new(low.X, low.Y, high.X, high.Y);
    }

    public override Bounds Bounds
    {
        get
        {
            ref readonly var here = ref Object.Placement;
            if (_sprite is null) return new(here.Place, here.Place);
            var edges = Edges(_sprite);
            var center = here.Point(new((edges.X + edges.Z) / 2, (edges.Y + edges.W) / 2, 0));
            var reach = Vector3.Abs(here.Right * (edges.Z - edges.X) / 2) + Vector3.Abs(here.Up * (edges.W - edges.Y) / 2);
            return new(center - reach, center + reach);
        }
    }

    internal override void ListTextures(HashSet<Texture> textures)
    {
        if (_sprite is not null) textures.Add(_sprite.Texture);
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        if (_sprite is null) return;
        var frame = view.Frame(Object.Placement);
        var edges = Edges(_sprite);
        if (_mode == SpriteMode.Sliced) list.AddSliced(view, this, _sprite, frame, edges);
        else if (_mode == SpriteMode.Tiled) list.AddTiled(view, this, _sprite, frame, edges);
        else list.Add(view, this, _sprite, frame, edges);
    }
}
