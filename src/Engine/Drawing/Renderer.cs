namespace Corvane.Engine;

/// <summary>Something that cameras see. The base of sprites, lines, trails, tile maps, particles and interface pictures.</summary>
public abstract class Renderer : Component
{
    private bool mIsSeen;

    [Content("multiplied with the picture's colours; the last value is the opacity")]
    public Color Color { get; set; } = Color.White;

    [Content("drawn later, thus in front, when higher; equal ones are sorted by their place on the ground")]
    public int SortingOrder { get; set; }

    public Material Material { get; set; } = Material.Plain;

    /// <summary>The box around the picture in the world, also while it is off.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Whether any camera saw it in the last frame. Switched off, asleep or destroyed counts as unseen.</summary>
    public bool IsSeen
    {
        get => mIsSeen;
        internal set
        {
            if (mIsSeen == value) return;
            mIsSeen = value;
            SeenChanged?.Invoke(value);
        }
    }

    public event Action<bool>? SeenChanged;

    protected internal override void OnEnabled() => World.Cameras.Add(this);

    protected internal override void OnDisabled()
    {
        World.Cameras.Remove(this);
        IsSeen = false;
    }

    /// <summary>Adds what is to be seen to the list. Called only while a camera sees the renderer and somebody looks.</summary>
    protected internal abstract void Draw(in View view, DrawList list);
}
