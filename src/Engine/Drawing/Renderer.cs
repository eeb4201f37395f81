namespace Corvane.Engine;

/// <summary>Something that cameras see. The base of sprites, lines, trails, tile maps, particles and interface pictures.</summary>
public abstract class Renderer : Component, IMoveListener
{
    private static int sLastNumber;

    private readonly int mNumber = Interlocked.Increment(ref sLastNumber);
    private SortingGroup? mGroup;
    [Content] private Material _material = Material.Plain;
    private MaterialValues mValues;
    private Look mLook = Look.Plain;
    private int mLookVersion = -1, mPlaceInGroup = 1;
    private bool mKnowsGroup, mListensToMoves, mIsSeen;

    internal int Slot = -1;
    internal bool AwaitsMeasuring;

    [Content("multiplied with the picture's colours; the last value is the opacity")]
    public Color Color { get; set; } = Color.White;

    [Content("drawn later, thus in front, when higher; equal ones are sorted by their place on the ground")]
    public int SortingOrder { get; set; }

    [Content("order among the parts of one figure, back to front; -512 to 511")]
    public int PartOrder { get; set; }

    /// <summary>Scenery in front of its middle lets it shine through.</summary>
    public bool ThinsScenery { get; set; }

    /// <summary>Turns thin before whoever <see cref="ThinsScenery"/>, with its whole figure.</summary>
    public bool IsScenery { get; set; }

    /// <summary>Sets <see cref="IsScenery"/> of all pictures of an object.</summary>
    public static void MakeScenery(SceneObject root, bool value = true)
    {
        var pictures = new List<SpriteRenderer>();
        root.FindAllBelow(pictures, inactiveToo: true);
        foreach (var picture in pictures) picture.IsScenery = value;
    }

    public Material Material
    {
        get => _material;
        set
        {
            if (ReferenceEquals(_material, value)) return;
            _material = value;
            mLookVersion = -1;
        }
    }

    /// <summary>What this renderer does differently from its material.</summary>
    public MaterialValues Values
    {
        get => mValues;
        set
        {
            mValues = value;
            mLookVersion = -1;
        }
    }

    /// <summary>The box around the picture in the world, also while it is off.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Heirs that call <see cref="ShapeChanged"/> at every change of their shape say false here, and cost nothing while they stand still.</summary>
    protected internal virtual bool ChangesShapeAnytime => true;

    /// <summary>Drawn where its object is, and so on its way between fixed steps with it. What knows its own places says false.</summary>
    protected internal virtual bool FollowsObject => true;

    /// <summary>
    /// What it draws with, as far as it knows now: windows fetch all of it before a scene is to be seen. Particles say nothing: pools hold
    /// those of the whole world, and whoever makes them is there with the same page.
    /// </summary>
    internal virtual void ListTextures(HashSet<Texture> textures) { }

    /// <summary>What these objects and all below them show, be they switched on or not.</summary>
    internal static HashSet<Texture> TexturesOf(IReadOnlyList<SceneObject> objects)
    {
        List<Renderer> renderers = [];
        foreach (var o in objects) o.FindAllBelow(renderers, inactiveToo: true);
        HashSet<Texture> textures = [];
        foreach (var renderer in renderers) renderer.ListTextures(textures);
        return textures;
    }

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

    protected internal override void OnEnabled()
    {
        if (!mListensToMoves) Object.AddMoveListener(this);
        mListensToMoves = true;
        if (!IsDrawnByCanvas) World.Cameras.Add(this);
    }

    protected internal override void OnDisabled()
    {
        World.Cameras.Remove(this);
        IsSeen = false;
    }

    /// <summary>Adds what is to be seen to the list. Called only while a camera sees the renderer and somebody looks.</summary>
    protected internal abstract void Draw(in View view, DrawList list);

    /// <summary>The bounds are no longer what they were, though the object didn't move.</summary>
    protected void ShapeChanged()
    {
        if (Slot >= 0 && !AwaitsMeasuring) World.Cameras.Measure(this);
    }

    void IMoveListener.ObjectMoved() => ShapeChanged();

    /// <summary>Material and own values together.</summary>
    internal Look Look
    {
        get
        {
            if (mLookVersion == _material.Version) return mLook;
            mLookVersion = _material.Version;
            return mLook = _material.LookWith(mValues);
        }
    }

    /// <summary>A flat colour takes no other: only the opacity is left of the renderer's own.</summary>
    internal Color Tint => _material.Kind == MaterialKind.FlatTint ? Color.White.WithAlpha(Color.A) : Color;

    // ---- the place in the picture

    /// <summary>The parts of a figure count from where the figure stands, whatever their own height and reach.</summary>
    internal ulong KeyIn(in View view)
    {
        if (!mKnowsGroup) FindGroup();
        return mGroup is null
            ? KeyIn(view, Object.Placement.Z)
            : DrawList.Key(SortingOrder, view.GroundZ(mGroup.GroundZ), mGroup.Number, Part);
    }

    /// <summary>For what stands somewhere else than its object.</summary>
    internal ulong KeyIn(in View view, double groundZ) => DrawList.Key(SortingOrder, view.GroundZ(groundZ), mNumber, Part);

    // 0 is left for the lines around highlighted figures. Parts of equal order are drawn as they hang in the figure.
    private int Part => (Math.Clamp(PartOrder, -512, 511) + 512) * 128 + mPlaceInGroup;

    private void FindGroup()
    {
        mKnowsGroup = true;
        mGroup = Object.FindAbove<SortingGroup>();
        mPlaceInGroup = mGroup is null ? 1 : Math.Min(mGroup.PlaceOf(this), 127);
    }

    /// <summary>The renderer has other objects above it than before.</summary>
    internal void FamilyChanged()
    {
        mKnowsGroup = false;
        if (!RunsNow || Slot < 0 == IsDrawnByCanvas) return;
        if (Slot < 0) World.Cameras.Add(this);
        else World.Cameras.Remove(this);
    }

    // A canvas decides itself when the things below it are drawn.
    private bool IsDrawnByCanvas => (this is Canvas ? Object.Parent : Object)?.FindAbove<Canvas>() is not null;
}
