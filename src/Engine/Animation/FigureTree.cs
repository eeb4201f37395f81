namespace Corvane.Engine;

/// <summary>
/// The parts of a figure, hung below this object: "figure" stands upright before the pitched camera, "rig" in it is what clips move as
/// a whole, and below that each part has the name and the place it has in the drawing.
/// </summary>
public sealed class FigureTree : Behaviour
{
    private const int ORDERS_PER_PART = 4;                        // clips also name places between two parts

    [Content("set by the drawing")] private Figure? _figure;
    [Content("set by the drawing")] private SceneObject? _rig;
    [Content("set by the drawing")] private SceneObject[] _parts = [];
    [Content("set by the drawing")] private SceneObject? _shadow;

    private SpriteRenderer?[]? mPictures;
    private Figure?[]? mHeld;                                     // by part; most figures hold nothing
    private string?[]? mAsked;                                    // what the clip wants to see on each part; null for what it shows at rest

    public Figure Figure => _figure ?? throw new InvalidOperationException($"\"{Name}\" has an empty figure tree: use FigureTree.Build");

    /// <summary>Width and height of the figure at rest, in the world.</summary>
    public Vector2 WorldSize
    {
        get
        {
            var scale = _rig!.Parent!.WorldScale;
            return new(Figure.Width * MathF.Abs(scale.X), Figure.Height * scale.Y);
        }
    }

    /// <summary>Hangs the parts of a figure below an object, at rest. Meant for templates: their copies take the finished tree over.</summary>
    public static FigureTree Build(SceneObject owner, Figure figure)
    {
        var stand = NewObject("figure", owner);
        stand.LocalScale = new(1, Camera.UPRIGHT_STRETCH, 1);
        stand.Add<SortingGroup>();
        var rig = NewObject("rig", stand);

        var parts = new SceneObject[figure.Parts.Count];
        for (int i = 0; i < parts.Length; i++) parts[i] = new(figure.Parts[i].Name);
        for (int i = 0; i < parts.Length; i++)
        {
            var part = figure.Parts[i];
            parts[i].SetParent(part.Parent < 0 ? rig : parts[part.Parent], keepPlace: false);
            parts[i].Active = part.When.Length == 0 || !part.IsHidden;
            bool isPlaceOnly = figure.AtRest(i) is null && part.Sprites.Count == 0 && (figure.Plan.SidesOf(i) & PartSides.Sprite) == 0;
            if (part.Layer.Length > 0) parts[i].Add<SortingGroup>(group => group.Offset = figure.JointOf(i).Y * Camera.UPRIGHT_STRETCH);
            if (!isPlaceOnly) parts[i].Add<SpriteRenderer>(picture => picture.Color = part.Tint);
        }
        var tree = owner.Add<FigureTree>(t => (t._figure, t._rig, t._parts) = (figure, rig, parts));
        for (int i = 0; i < parts.Length; i++) tree.Rest(i, PartSides.All);
        tree._shadow = LayShadow(stand, figure, parts);
        return tree;
    }

    /// <summary>Clips that move the shadow keep it on the ground themselves. Any other stays there, and only follows sideways: that one is returned.</summary>
    private static SceneObject? LayShadow(SceneObject stand, Figure figure, SceneObject[] parts)
    {
        int at = figure.IndexOf(Figure.SHADOW);
        if (at < 0 && figure.ShadowPicture is null) return null;
        var shadow = at < 0 ? NewObject(Figure.SHADOW, stand) : parts[at];
        if (at < 0) shadow.Add<SpriteRenderer>(picture => picture.Sprite = figure.ShadowPicture);
        if (shadow.Find<SpriteRenderer>() is not { } picture) return null;
        picture.SortingOrder = GroundShadow.SORTING_ORDER;
        if (at >= 0 && figure.Plan.SidesOf(at) != PartSides.None) return null;
        shadow.SetParent(stand, keepPlace: false);
        return shadow;
    }

    private static SceneObject NewObject(string name, SceneObject parent)
    {
        var created = new SceneObject(name);
        created.SetParent(parent, keepPlace: false);
        return created;
    }

    // A canvas is seen straight from the front. Elements of a screen have no stand of their own.
    protected internal override void OnCreated()
    {
        if (_rig != Object && Object.FindAbove<Canvas>() is not null) _rig!.Parent!.LocalScale = Vector3.One;
    }

    /// <summary>Lets clips move objects that stand already: the elements of a screen, which keep to their anchors.</summary>
    internal static void Adopt(SceneObject owner, IReadOnlyDictionary<string, Clip> clips, SceneObject[] parts)
    {
        var figure = new Figure(owner.Name, [.. parts.Select(o => new FigurePart(o.Name, -1, o.Find<UiRect>()!.AnchoredPosition, null, new Dictionary<string, Sprite>()))], new(clips));
        owner.Add<FigureTree>(t => (t._figure, t._rig, t._parts) = (figure, owner, parts));
    }

    /// <summary>By its name in the drawing.</summary>
    public SceneObject? Part(string name) => Figure.IndexOf(name) is >= 0 and int at ? _parts[at] : null;

    /// <summary>Shows or hides the parts that the drawing has for one state: "whole", "broken", "shell". Clips don't touch that.</summary>
    public void Show(string when, bool on)
    {
        for (int i = 0; i < _parts.Length; i++)
            if (Figure.Parts[i].When == when) _parts[i].Active = on;
    }

    /// <summary>Times the width that the drawing gives its shadow: what is left of a broken thing throws less.</summary>
    public float ShadowWidth
    {
        get;
        set
        {
            field = value;
            PutShadowBelow();
        }
    } = 1;

    /// <summary>Units by which code has lifted "figure" in a jump: the shadow stays on the ground.</summary>
    public float Lift
    {
        get;
        set
        {
            field = value;
            PutShadowBelow();
        }
    }

    /// <summary>
    /// Hangs another drawing on a part: a weapon in a hand, a helmet instead of a hat. Clips then choose among its pictures, by name;
    /// names that it lacks are still looked up in the figure's own. Null takes it off.
    /// </summary>
    public void Hold(string part, Figure? drawing)
    {
        int at = Figure.IndexOf(part);
        if (at < 0) throw new ArgumentException($"the drawing \"{Figure.Name}\" has no part \"{part}\" to hang \"{drawing?.Name}\" on");
        mHeld ??= new Figure?[_parts.Length];
        mHeld[at] = drawing;
        Picture(at, mAsked?[at]);
    }

    /// <summary>Dresses it in another drawing of the same build, part by part; what is held stays in its hands. Its own drawing undresses it.</summary>
    public void Wear(Figure clothes)
    {
        foreach (var part in clothes.Parts)
            if ((part.Sprite is not null || part.Sprites.Count > 0) && Figure.IndexOf(part.Name) >= 0) Hold(part.Name, clothes);
    }

    // ---- for clips

    internal void Pose(int part, in PartPose pose)
    {
        var o = part < 0 ? _rig! : _parts[part];
        var joint = part < 0 ? default : Figure.Parts[part].Joint;
        (float sin, float cos) = MathF.SinCos(pose.Turn * (MathF.PI / -360));      // half the angle, for clips turn clockwise
        Vector2 place = new(joint.X + pose.X, joint.Y - pose.Y);
        if (part >= 0 && _rig == Object) o.Find<UiRect>()!.AnchoredPosition = place;
        else o.LocalPosition = new(place, 0);
        o.LocalRotation = new(0, 0, sin, cos);
        o.LocalScale = new(pose.ScaleX, pose.ScaleY, 1);
    }

    /// <param name="sprite">Its name; empty for nothing, null for what the part shows at rest.</param>
    internal void Picture(int part, string? sprite)
    {
        if (RendererOf(part) is not { } picture) return;
        mAsked ??= new string?[_parts.Length];
        mAsked[part] = sprite;
        var own = Figure.Parts[part];
        var held = mHeld?[part];
        picture.Sprite = sprite switch
        {
            null => own.IsHidden && own.When.Length == 0 ? null : held?.AtRest(own.Name) ?? Figure.AtRest(part),
            "" => null,
            _ => held?.FindSprite(sprite) ?? own.Sprites.GetValueOrDefault(sprite) ?? (sprite == own.Name ? own.Sprite : null),
        };
    }

    internal void Fade(int part, float alpha)
    {
        if (RendererOf(part) is { } picture) picture.Color = picture.Color.WithAlpha(Figure.Parts[part].Tint.A * alpha);
        else if (part >= 0 && _parts[part].Find<CanvasGroup>() is { } group) group.Alpha = alpha;
    }

    internal void Order(int part, float place)
    {
        if (RendererOf(part) is { } picture) picture.PartOrder = (int)MathF.Round(place * ORDERS_PER_PART);
    }

    /// <summary>As the drawing has it.</summary>
    internal void Rest(int part, PartSides sides)
    {
        if ((sides & PartSides.Pose) != 0) Pose(part, PartPose.Rest);
        if ((sides & PartSides.Sprite) != 0) Picture(part, null);
        if ((sides & PartSides.Alpha) != 0) Fade(part, 1);
        if ((sides & PartSides.Order) != 0) Order(part, part);
    }

    /// <summary>Whatever the figure does, its shadow lies below its middle, and smaller the higher it is.</summary>
    internal void PutShadowBelow()
    {
        if (_shadow is null) return;
        const float HALF_AS_LARGE = 250;                          // units above the ground
        var middle = _rig!.LocalPosition + Vector3.Transform(new Vector3(0, Figure.Middle * _rig.LocalScale.Y, 0), _rig.LocalRotation);
        float lift = Lift == 0 ? 0 : Lift / _rig.Parent!.LocalScale.Y;
        float height = Math.Max(0, middle.Y - Figure.Middle) + lift, size = MathF.Abs(_rig.LocalScale.X) * HALF_AS_LARGE / (HALF_AS_LARGE + height);
        _shadow.LocalPosition = new(Figure.ShadowPivot + middle.X, -lift, 0);
        _shadow.LocalScale = new(size * ShadowWidth, size, 1);
    }

    private SpriteRenderer? RendererOf(int part)
    {
        if (part < 0) return null;
        mPictures ??= Array.ConvertAll(_parts, static o => o.Find<SpriteRenderer>());
        return mPictures[part];
    }
}
