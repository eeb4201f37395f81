/// <summary>Spiked rods round a pole. They turn, and hurt, while all that the <see cref="Warnable"/> beside it waits for is clear.</summary>
public sealed class RotatoryTrap : TrapWithLifetime
{
    private const float PIECE_LENGTH = 42, ROD_WIDTH = 36, ROD_HEIGHT = 80;    // units
    private const float SOLID_MARGIN = 8;                        // units by which solid pieces are thinner than what hurts

    [Content("clockwise")] private float _degreesPerSecond = 60;
    [Content] private int _numberOfRods = 1;
    [Content("length of a rod, in pieces")] private int _numberOfSpikePairsPerRod = 1;
    [Content("of the first rod; degrees clockwise from east")] private float _initialAngle;
    [Content("the rods push whoever is in their way")] private bool _createPhysicalColliders;
    [Content("one length of a rod, pointing east")] private Template _piece = null!;

    private SceneObject mRotationObj = null!;
    private Warnable mWarnable = null!;

    /// <summary>Degrees since its room woke.</summary>
    public float Turn
    {
        get;
        private set
        {
            field = value % 360;
            mRotationObj.LocalEulerAngles = new(0, field, 0);
        }
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (_numberOfRods < 1 || _numberOfSpikePairsPerRod < 1) complain("it needs at least one rod of one piece");
    }

    protected override Snapshot InternalAwake()
    {
        mWarnable = Find<Warnable>()!;
        mRotationObj = World.NewObject("RotationObj", Object);
        for (int i = 0; i < _numberOfRods; i++) CreateRod(_initialAngle + 360f * i / _numberOfRods);
        LifetimeController.RefreshOriginalStatesOfRendereresAndBehaviours();
        return base.InternalAwake();
    }

    private void CreateRod(float degrees)
    {
        var rod = World.NewObject("rod", mRotationObj);
        rod.LocalEulerAngles = new(0, degrees, 0);
        for (int i = 1; i <= _numberOfSpikePairsPerRod; i++)
        {
            var piece = _piece.Copy();
            piece.SetParent(rod, keepPlace: false);
            piece.LocalPosition += Vector3.UnitX * PIECE_LENGTH * i;
        }
        Vector3 size = new(PIECE_LENGTH * _numberOfSpikePairsPerRod, ROD_HEIGHT, ROD_WIDTH), center = Vector3.UnitX * (size.X + PIECE_LENGTH) / 2;
        AddHitBox(rod, center, size);
        if (!_createPhysicalColliders) return;
        rod.Layer = NewConstants.LayerNumbers.TRAP_ATTACK;
        rod.Add<Body>(body => body.IsKinematic = true);
        rod.Add<BoxCollider>(box => (box.Center, box.Size) = (center + Vector3.UnitY * ROD_HEIGHT / 2, size - new Vector3(SOLID_MARGIN)));
    }

    protected override void OnActivate() { }

    protected override void InternalUpdate()
    {
        bool isTurning = mWarnable.GetClearState();
        if (isTurning) Turn += _degreesPerSecond * Clock.Delta;
        SetHitBoxes(isTurning);
    }

    protected override void OnSleep()
    {
        Turn = 0;
        base.OnSleep();
    }
}
