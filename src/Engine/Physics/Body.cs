namespace Corvane.Engine;

/// <summary>What a body can't do by itself; the numbers are those that saved settings use.</summary>
[Flags]
public enum BodyLocks
{
    None = 0,
    MoveX = 2,
    MoveY = 4,
    MoveZ = 8,
    TurnX = 16,
    TurnY = 32,
    TurnZ = 64,
}

/// <summary>
/// Makes an object move by velocity and forces, and keeps it out of solids, with all colliders on it and below. Code may place the
/// object as well: that is readable at once, and the next fixed step pushes it out of what it was put into.
/// </summary>
public sealed class Body : Component
{
    [Content("moved by code alone, and in nobody's power")] private bool _isKinematic;

    private Vector3 mForce;
    private Vector3? mDestination;

    internal readonly List<Collider> Colliders = [];
    /// <summary>It or something beside it has changed, so it may stand in a solid.</summary>
    internal bool MayOverlap;
    /// <summary>The way out of the wall that has stopped it in this step, or of both in a corner; zero without one.</summary>
    public Vector3 HeldBy { get; internal set; }

    [Content("heavier ones give way less; any unit, as long as all use it")]
    public float Mass { get; set; } = 1;

    [Content("the radius of its round shapes for walls and whatever else has no body, if that is less than their own: then it fits through gaps; units")]
    public float WallRadius { get; set; } = float.PositiveInfinity;

    [Content("part of the velocity lost in a second")]
    public float Drag { get; set; }

    [Content("what physics may not do with it")]
    public BodyLocks Locks { get; set; }

    /// <summary>Units a second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Degrees a second about each axis. Pushes and contacts never turn a body.</summary>
    public Vector3 AngularVelocity { get; set; }

    /// <summary>A kinematic body keeps its velocity for later, but neither moves by it nor gives way.</summary>
    public bool IsKinematic
    {
        get => _isKinematic;
        set
        {
            if (_isKinematic == value) return;
            _isKinematic = value;
            MayOverlap = true;                   // it may have come to stand in a wall
        }
    }

    /// <summary>Works during the next fixed step.</summary>
    public void AddForce(Vector3 force) => mForce += force;

    /// <summary>Puts the object there at the next fixed step, whatever is locked.</summary>
    public void MoveTo(Vector3 position) => mDestination = position;

    protected internal override void OnAuthored(Action<string> complain)
    {
        if (Mass <= 0) complain($"a mass of {Mass}: it must be above 0");
    }

    protected internal override void OnEnabled() => World.Physics.Add(this);

    protected internal override void OnDisabled() => World.Physics.Remove(this);

    internal override void Attached() => Rejoin();
    internal override void Detached() => Rejoin();

    /// <summary>The colliders below look again for the body that carries them.</summary>
    private void Rejoin()
    {
        if (!Object.IsInWorld) return;
        var below = new List<Collider>();
        Object.FindAllBelow(below);
        foreach (var collider in below) collider.Changed();
    }

    /// <summary>Moved by physics now.</summary>
    internal bool IsFree => !_isKinematic && IsRunning;
    internal bool KeepsHeight => (Locks & BodyLocks.MoveY) != 0;

    internal void Advance(float seconds)
    {
        if (mDestination is { } destination)
        {
            Object.Position = destination;
            mDestination = null;
        }
        if (IsFree)
        {
            Velocity += mForce / Mass * seconds;
            Velocity = Allowed(Velocity * MathF.Max(0, 1 - Drag * seconds));
            if (Velocity != default) Object.Position += Velocity * seconds;
            if (AngularVelocity != default) Turn(seconds);
        }
        mForce = default;
    }

    private void Turn(float seconds)
    {
        AngularVelocity = Unlocked(AngularVelocity, BodyLocks.TurnX, BodyLocks.TurnY, BodyLocks.TurnZ);
        Object.Rotation = Angles.ToRotation(AngularVelocity * seconds) * Object.Rotation;
    }

    /// <summary>Whether that way leads rather into its wall than along it.</summary>
    internal bool IsHeldAgainst(Vector3 way) => Vector3.Dot(HeldBy, way) < -0.5f;

    internal void Push(Vector3 way) => Object.Position += Allowed(way);

    private Vector3 Allowed(Vector3 way) => Unlocked(way, BodyLocks.MoveX, BodyLocks.MoveY, BodyLocks.MoveZ);

    private Vector3 Unlocked(Vector3 way, BodyLocks x, BodyLocks y, BodyLocks z) =>
        new((Locks & x) != 0 ? 0 : way.X, (Locks & y) != 0 ? 0 : way.Y, (Locks & z) != 0 ? 0 : way.Z);
}
