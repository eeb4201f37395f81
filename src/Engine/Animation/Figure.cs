namespace Corvane.Engine;

/// <summary>
/// Something drawn in parts that clips move: a character, a prop with states. Parts hang on each other by joints.
/// </summary>
public sealed class Figure(string name, FigurePart[] parts, Dictionary<string, Clip> clips)
{
    public const string SHADOW = "shadow";

    private FigurePlan? mPlan;
    private float? mHeight, mWidth, mShadowPivot;
    private Dictionary<string, Sprite>? mSprites;
    private Sprite? mShadowPicture;

    public string Name { get; } = name;
    /// <summary>Back to front; parents may stand behind their children.</summary>
    public IReadOnlyList<FigurePart> Parts { get; } = parts;
    public IReadOnlyDictionary<string, Clip> Clips { get; } = clips;
    /// <summary>Half the width and height of the shadow on the ground; zero for none.</summary>
    public Vector2 Shadow { get; init; }

    internal FigurePlan Plan => mPlan ??= new(this);
    internal float ShadowPivot => mShadowPivot ??= IndexOf(SHADOW) is >= 0 and int at ? Parts[at].Joint.X : 0;

    /// <summary>An empty part "shadow" says where the shadow lies; its size stands beside.</summary>
    internal Sprite? AtRest(int part) => Parts[part].Sprite ?? (Parts[part].Name == SHADOW ? ShadowPicture : null);

    internal Sprite? ShadowPicture => Shadow == default ? null : mShadowPicture ??= GroundShadow.Of(Shadow);

    /// <summary>From the ground to its top, at rest.</summary>
    public float Height => mHeight ??= Parts.Select((part, i) => part is { Sprite: { } sprite, IsHidden: false } ? JointOf(i).Y + sprite.Corner.Y + sprite.Size.Y : 0)
        .DefaultIfEmpty().Max();

    /// <summary>How high its middle is above the ground at rest.</summary>
    internal float Middle => Height / 2;

    /// <summary>From side to side, at rest.</summary>
    public float Width => mWidth ??= Parts.Select((part, i) => part is { Sprite: { } sprite, IsHidden: false } ? JointOf(i).X + sprite.Corner.X + sprite.Size.X : 0).DefaultIfEmpty().Max()
        - Parts.Select((part, i) => part is { Sprite: { } sprite, IsHidden: false } ? JointOf(i).X + sprite.Corner.X : 0).DefaultIfEmpty().Min();

    /// <summary>Seen from where the figure stands.</summary>
    internal Vector2 JointOf(int part) => part < 0 ? default : Parts[part].Joint + JointOf(Parts[part].Parent);

    /// <summary>-1 for a part that the drawing hasn't.</summary>
    public int IndexOf(string part)
    {
        for (int i = 0; i < Parts.Count; i++)
            if (Parts[i].Name == part) return i;
        return -1;
    }

    /// <summary>A picture of any part, by the name that clips use.</summary>
    public Sprite? FindSprite(string name)
    {
        if (mSprites is null)
        {
            mSprites = [];
            foreach (var part in Parts)
            {
                if (part.Sprite is not null) mSprites.TryAdd(part.Name, part.Sprite);
                foreach (var (own, sprite) in part.Sprites) mSprites.TryAdd(own, sprite);
            }
        }
        return mSprites.GetValueOrDefault(name);
    }

    /// <summary>What this drawing shows at rest when it hangs on a part of another one: its own part of that name, or its first picture.</summary>
    internal Sprite? AtRest(string part)
    {
        int own = IndexOf(part);
        for (int i = Math.Max(own, 0); i < Parts.Count; i++)
        {
            if (Parts[i] is { Sprite: { } sprite, IsHidden: false }) return sprite;
            if (i == own) return null;
        }
        return null;
    }

    public override string ToString() => Name;
}

/// <param name="Parent">Index of the part it hangs on, or -1 for the whole figure.</param>
/// <param name="Joint">Where it turns, seen from its parent's joint; y upwards.</param>
/// <param name="Sprite">What it shows at rest; null for empty parts that something is hung on.</param>
/// <param name="Sprites">All pictures the part can show, by the names that clips use.</param>
public sealed record FigurePart(string Name, int Parent, Vector2 Joint, Sprite? Sprite, IReadOnlyDictionary<string, Sprite> Sprites)
{
    public Color Tint { get; init; } = Color.White;
    public bool IsHidden { get; init; }
    /// <summary>"whole" or "broken": props show only the parts of their present state. Empty: always there.</summary>
    public string When { get; init; } = "";
    /// <summary>"back" or "front" when somebody stands between the parts, each on the ground at its joint; else empty.</summary>
    public string Layer { get; init; } = "";
}
