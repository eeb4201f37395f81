/// <summary>
/// Shows bodies at work: barrels that push each other about between rocks, a zone that notices who is in it, and a beam that ends at
/// the first thing it meets.
/// </summary>
public sealed class PhysicsGallery : Behaviour
{
    private const string BARREL = "gallery barrel";
    private const int ROWS = 4, COLUMNS = 5;
    private const float SPACING = 90, SHOVE = 2200, BEAM_LENGTH = 900, BEAM_HEIGHT = 40, BEAM_TURN = 0.6f;       // units; units a second; radians a second

    [Content("the barrels stand around it")] private SceneObject _middle = null!;
    [Content("notices who is in it")] private Collider _zone = null!;
    [Content] private LineRenderer _beam = null!;

    private readonly List<SceneObject> mBarrels = [];
    private readonly Collider[] mInZone = new Collider[32];
    private readonly Vector3[] mBeamEnds = new Vector3[2];
    private int mVisitors;
    private string mSeen = "";

    protected override void OnCreated()
    {
        var template = World.Content.Template(BARREL);
        for (int i = 0; i < ROWS * COLUMNS; i++)
            mBarrels.Add(template.Copy(_middle.Position + new Vector3(i % COLUMNS - COLUMNS / 2, 0, i / COLUMNS - ROWS / 2) * SPACING));
        World.State.Add("gallery", () => new { Visitors = mVisitors, BeamMeets = mSeen, Spread = mBarrels.Max(barrel => Vector3.Distance(barrel.Position, _middle.Position)) });
    }

    protected override void OnFrame()
    {
        if (World.Input.IsActionPressed(InputDeviceActions.Attack)) Shove();
        ShowZone();
        ShowBeam();
    }

    /// <summary>One barrel gets a kick towards the middle; the others see to themselves.</summary>
    private void Shove()
    {
        var kicked = mBarrels.MinSource(barrel => barrel.Position.X)!;
        kicked.Find<Body>()!.Velocity = Vector3.Normalize(_middle.Position - kicked.Position) * SHOVE;
    }

    private void ShowZone()
    {
        mVisitors = World.Physics.Overlap(_zone.Shape, mInZone, triggersToo: false);
        foreach (var barrel in mBarrels) Tint(barrel, Color.White);
        for (int i = 0; i < mVisitors; i++) Tint(mInZone[i].Object, new(1, 0.75f, 0.3f));
    }

    private static void Tint(SceneObject barrel, Color color)
    {
        if (barrel.FindBelow<SpriteRenderer>() is { } picture) picture.Color = color;
    }

    private void ShowBeam()
    {
        var (sin, cos) = Math.SinCos(Clock.Now * BEAM_TURN);
        var from = _beam.Object.Position + new Vector3(0, BEAM_HEIGHT, 0);
        var direction = new Vector3((float)cos, 0, (float)sin);
        bool meets = World.Physics.Ray(from, direction, BEAM_LENGTH, out var hit, triggersToo: false);
        mSeen = meets ? hit.Collider.Name : "";
        (mBeamEnds[0], mBeamEnds[1]) = (from, meets ? hit.Point : from + direction * BEAM_LENGTH);
        _beam.SetPoints(mBeamEnds);
    }
}
