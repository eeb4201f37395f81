namespace Corvane.Engine;

/// <summary>
/// The parts of a figure, hung below this object: "figure" stands upright before the pitched camera, "root" in it is what clips move as
/// a whole, and below that each part has the name and the place it has in the drawing.
/// </summary>
public sealed class FigureTree : Behaviour
{
    private const float UPRIGHT_STRETCH = 1.41421356f;            // the camera looks down by 45 degrees and would show heights shorter
    private const int SHADOW_ORDER = -700;                        // above what lies on the ground, below all that stands on it
    private const int ORDERS_PER_PART = 4;                        // clips also name places between two parts
    private const string SHADOW = "shadow";

    [Content("set by the drawing")] private Figure? _figure;
    [Content("set by the drawing")] private SceneObject[] _parts = [];
    [Content("set by the drawing")] private SceneObject? _root;

    private SpriteRenderer?[] mPictures = [];
    private Figure?[]? mHeld;

    public Figure Figure => _figure ?? throw new InvalidOperationException($"\"{Name}\" has an empty figure tree: use FigureTree.Build");

    /// <summary>Hangs the parts of a figure below an object, at rest. For templates: their copies take the finished tree over.</summary>
    /// <param name="upright">False for what lies flat or belongs to the interface.</param>
    public static void Build(SceneObject owner, Figure figure, bool upright = true)
    {
        var stand = New("figure", owner, owner);
        if (upright) stand.LocalScale = new(1, UPRIGHT_STRETCH, 1);
        stand.Add<SortingGroup>();
        var tree = new FigureTree { _figure = figure, _root = New("root", stand, owner), _parts = new SceneObject[figure.Parts.Count] };
        for (int i = 0; i < figure.Parts.Count; i++) tree._parts[i] = new SceneObject(figure.Parts[i].Name) { Layer = owner.Layer };
        for (int i = 0; i < figure.Parts.Count; i++)
        {
            int parent = figure.Parts[i].Parent;
            bool staysOnGround = figure.Parts[i].Name == SHADOW && !figure.ShadowHasClips;
            tree._parts[i].SetParent(staysOnGround ? stand : parent < 0 ? tree._root : tree._parts[parent], keepPlace: false);
        }
    }

    private static SceneObject New(string name, SceneObject parent, SceneObject owner)
    {
        var created = new SceneObject(name) { Layer = owner.Layer };
        created.SetParent(parent, keepPlace: false);
        return created;
    }
}
