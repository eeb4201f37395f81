namespace Corvane.Engine;

/// <summary>
/// Something drawn in parts that clips move: a character, a prop with states. Parts hang on each other by joints.
/// </summary>
public sealed class Figure(string name, FigurePart[] parts, Dictionary<string, Clip> clips)
{
    public string Name { get; } = name;
    /// <summary>Back to front; parents may stand behind their children.</summary>
    public IReadOnlyList<FigurePart> Parts { get; } = parts;
    public IReadOnlyDictionary<string, Clip> Clips { get; } = clips;
    /// <summary>Half the width and height of the shadow on the ground; zero for none.</summary>
    public Vector2 Shadow { get; init; }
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
}
