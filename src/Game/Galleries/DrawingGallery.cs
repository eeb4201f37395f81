/// <summary>
/// Shows what the drawing can do: every material on a few figures, a chain and lightning between two poles, a comet with its trail.
/// The effects of the whole picture can be switched, and its resolution.
/// </summary>
public sealed class DrawingGallery : Behaviour
{
    private const float CHAIN_SPEED = 0.6f, CHAIN_LENGTH = 150;             // pictures a second; units of one picture
    private const float BOLT_SHAKES = 14, BOLT_EVERY = 0.05f;               // units; seconds
    private const float COMET_RADIUS = 130, COMET_SPEED = 3.5f, COMET_HEIGHT = 60;      // units; radians a second
    /// <summary>
    /// NextResolution steps through these in this order and starts again at the full one.
    /// </summary>
    private static readonly float[] sResolutions = [1, 0.75f, 0.5f];

    [Content("what wears which material")] private MaterialSample[] _samples = [];
    [Content] private SceneObject _fromPole = null!;
    [Content] private SceneObject _toPole = null!;
    [Content] private LineRenderer _chain = null!;
    [Content] private LineRenderer _bolt = null!;
    [Content("flies round the second pole")] private SceneObject _comet = null!;
    [Content] private Camera _camera = null!;

    /// <summary>
    /// HangChain and Strike both fill these same five points and hand them to SetPoints right away,
    /// so neither may count on what the array held before.
    /// </summary>
    private readonly Vector3[] mPoints = new Vector3[5];
    private float mBoltAge;

    protected override void OnFirstFrame()
    {
        foreach (var sample in _samples) sample.Dress();
        // Evaluated at each query; it needs at least one ImageEffect below the camera.
        World.State.Add("gallery", () => new { _camera.Resolution, HasEffects = _camera.Object.FindBelow<ImageEffect>()!.Enabled, Comet = _comet.Position });
    }

    protected override void OnFrame()
    {
        if (World.Input.IsActionPressed(InputDeviceActions.Attack)) SwitchEffects();
        if (World.Input.IsActionPressed(InputDeviceActions.Roll)) NextResolution();
        HangChain();
        // Strike sets the age back to zero, so the bolt changes at most once a frame and time
        // beyond the 0.05 seconds is dropped.
        if ((mBoltAge += Clock.Delta) >= BOLT_EVERY) Strike();
        // The angle comes from the clock instead of being summed up, so the frame rate can't shift
        // the comet; one round takes 2π / 3.5, about 1.8 seconds.
        var (sin, cos) = MathF.SinCos((float)Clock.Now * COMET_SPEED);
        _comet.Position = _toPole.Position + new Vector3(cos * COMET_RADIUS, COMET_HEIGHT, sin * COMET_RADIUS);
    }

    private void HangChain()
    {
        Vector3 from = TopOf(_fromPole), to = TopOf(_toPole);
        // Five points give the shares 0, 0.25, 0.5, 0.75 and 1. The divisor must stay a float:
        // whole numbers would give 0 for all but the last.
        for (int i = 0; i < mPoints.Length; i++) mPoints[i] = Vector3.Lerp(from, to, i / (mPoints.Length - 1f));
        // Keeps the links the same size at any distance: poles 600 units apart give a scale of 4.
        _chain.TextureScale = Vector3.Distance(from, to) / CHAIN_LENGTH;
        _chain.TextureOffset -= CHAIN_SPEED * Clock.Delta;
        _chain.SetPoints(mPoints);
    }

    private void Strike()
    {
        mBoltAge = 0;
        Vector3 from = _fromPole.Position, to = _toPole.Position;
        for (int i = 0; i < mPoints.Length; i++)
        {
            // The ends stay unshaken so that the bolt keeps touching both poles.
            bool isEnd = i == 0 || i == mPoints.Length - 1;
            var shaken = isEnd ? Vector3.Zero : new(RandomSource.Range(-BOLT_SHAKES, BOLT_SHAKES), RandomSource.Range(-BOLT_SHAKES, BOLT_SHAKES), 0);
            mPoints[i] = Vector3.Lerp(from, to, i / (mPoints.Length - 1f)) + new Vector3(0, 30, 0) + shaken;
        }
        _bolt.SetPoints(mPoints);
    }

    private static Vector3 TopOf(SceneObject pole) => pole.Position + new Vector3(0, 120, 0);

    private void SwitchEffects()
    {
        var effects = new List<ImageEffect>();
        _camera.Object.FindAllBelow(effects);
        // Each effect is flipped by itself, so a mix of lit and unlit ones stays a mix.
        foreach (var effect in effects) effect.Enabled = !effect.Enabled;
    }

    /// <summary>
    /// From 0.5, at index 2, (2 + 1) % 3 leads back to 1. A resolution that isn't listed has index
    /// -1 and so also goes to the first.
    /// </summary>
    private void NextResolution() =>
        _camera.Resolution = sResolutions[(Array.IndexOf(sResolutions, _camera.Resolution) + 1) % sResolutions.Length];
}

[ContentData]
public sealed class MaterialSample
{
    [Content] private SceneObject _on = null!;
    [Content("left out: the plain one")] private Material? _material;
    [Content("what its greens turn into")] private Color? _green;
    [Content("what its blues turn into")] private Color? _blue;
    [Content("for tints of one channel")] private ColorChannel? _keeps;

    public void Dress()
    {
        var material = _material ?? Material.Plain;
        // This is set on the material object itself, not on the pictures, so whatever else wears
        // the same object sees it too.
        if (_keeps is { } channel) material.KeptChannel = channel;
        var pictures = new List<SpriteRenderer>();
        _on.FindAllBelow(pictures, inactiveToo: true);
        // Only pictures of sorting order 0 are dressed; those drawn above or below them keep what
        // they wear.
        foreach (var picture in pictures)
            if (picture.SortingOrder == 0) (picture.Material, picture.Values) = (material, new() { Green = _green, Blue = _blue });
    }
}
