namespace vorel.Corvane.CameraManagement;

/// <summary>What the camera can follow.</summary>
public interface ICameraFollowable
{
    Vector3 Position { get; }
    /// <summary>Where it is heading on the ground, so that the camera can look ahead; zero for nowhere.</summary>
    Vector3 NormalizedOffset { get; }
    /// <summary>How fast the camera comes to look ahead; units a second.</summary>
    float CameraOffsetVelocity { get; }
    /// <summary>How far ahead it looks; units.</summary>
    float CameraOffset { get; }
    /// <summary>Seconds that the camera lags behind; null for not at all.</summary>
    float? CameraFollowTime { get; }
}

/// <summary>Follows the hero and sees nothing but the room that he is in.</summary>
public sealed class GameCamera : Behaviour
{
    private const float VIEW_STRETCH = LevelGrid.STRETCH;

    private bool mIsAttached;
    private Action? mOnArrive;
    private Vector3 mMoveToInitialPosition, mMoveToWay;
    private CustomCurve mMoveToCurve = new();
    private float mMoveToTime, mMoveToCurrentTime;       // seconds
    private Vector3 mFollowCurrentVelocity, mFocusOffset;

    static GameCamera() => ProcessState.OnReset(() => Instance = null);

    /// <summary>Null outside of levels.</summary>
    public static GameCamera? Instance { get; private set; }

    public Camera CameraBehaviour { get; private set; } = null!;
    public ICameraFollowable? AttachedFollowable { get; private set; }
    public bool IsAttached => mIsAttached && AttachedFollowable is not null;
    public bool IsMoving { get; private set; }

    /// <summary>Only while it follows nobody.</summary>
    public Vector3 Position
    {
        get => Object.Position;
        set
        {
            if (!IsAttached) Object.Position = value;
        }
    }

    protected override void OnCreated()
    {
        Instance = this;
        CameraBehaviour = FindBelow<Camera>()!;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // ---- following

    public void Attach(ICameraFollowable cameraFollowable, bool attachInstantly)
    {
        AttachedFollowable = cameraFollowable;
        Attach(attachInstantly);
    }

    public void Attach(bool attachInstantly)
    {
        mIsAttached = true;
        if (!attachInstantly || AttachedFollowable is not { } followed) return;
        mFocusOffset = mFollowCurrentVelocity = default;
        Object.Position = GetFocusedPosition(followed.Position, clampCurrentArea: true);
    }

    /// <summary>It stays where it is.</summary>
    public void Detach() => mIsAttached = false;

    protected override void OnFixedStep()
    {
        if (!mIsAttached || AttachedFollowable is not { } followed) return;
        if (followed.NormalizedOffset != default) LookAhead(followed);
        var target = GetFocusedPosition(followed.Position + mFocusOffset, clampCurrentArea: true);
        Object.Position = followed.CameraFollowTime is { } time ? SmoothDamp(Object.Position, target, ref mFollowCurrentVelocity, time, Clock.FIXED_DELTA) : target;
    }

    private void LookAhead(ICameraFollowable followed)
    {
        var target = followed.NormalizedOffset * followed.CameraOffset;
        var next = mFocusOffset + (target - mFocusOffset).NormalizedIgnoringY() * followed.CameraOffsetVelocity * Clock.FIXED_DELTA;
        mFocusOffset = new(NotBeyond(next.X, target.X, followed.NormalizedOffset.X), 0, NotBeyond(next.Z, target.Z, followed.NormalizedOffset.Z));
    }

    private static float NotBeyond(float value, float target, float direction) => direction >= 0 ? MathF.Min(value, target) : MathF.Max(value, target);

    /// <summary>A spring that never swings over.</summary>
    private static Vector3 SmoothDamp(Vector3 from, Vector3 to, ref Vector3 velocity, float smoothTime, float seconds)
    {
        float stiffness = 2 / MathF.Max(smoothTime, 0.0001f), x = stiffness * seconds;
        float left = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);               // of the distance, after this step
        Vector3 distance = from - to, pull = (velocity + stiffness * distance) * seconds;
        velocity = (velocity - stiffness * pull) * left;
        return to + (distance + pull) * left;
    }

    // ---- what it may see

    /// <summary>Where it must be to have a place in its middle.</summary>
    /// <param name="clampCurrentArea">Without seeing anything beside the hero's room.</param>
    public Vector3 GetFocusedPosition(Vector3 positionToTarget, bool clampCurrentArea) =>
        GetFocusedPosition(positionToTarget, clampCurrentArea && SubAreaManager.Instance ? SubAreaManager.Instance.CurrentSubArea : null);

    public Vector3 GetFocusedPosition(Vector3 positionToTarget, SubArea? area)
    {
        var (x, z) = (positionToTarget.X, positionToTarget.Z);
        if (area is not null)
        {
            var (min, max) = area.Bounds;
            float halfWidth = CameraBehaviour.HalfHeight * CameraBehaviour.Aspect, halfDepth = CameraBehaviour.HalfHeight * VIEW_STRETCH;
            x = min.X + halfWidth < max.X - halfWidth ? Math.Clamp(x, min.X + halfWidth, max.X - halfWidth) : (min.X + max.X) / 2;
            z = z < min.Z + halfDepth ? min.Z + halfDepth : MathF.Min(z, max.Z - halfDepth);
        }
        return new(x, Object.Position.Y, ToCameraZ(z));
    }

    // It looks down by 45 degrees: the higher it hangs, the further north it looks.
    public float ToCameraZ(float z) => z - Object.Position.Y;
    public float ToWorldZ(float z) => z + Object.Position.Y;

    // ---- moving by itself

    /// <summary>Also while the game is paused. Detach it before, or it is pulled back.</summary>
    /// <param name="time">Seconds.</param>
    public void MoveTo(Vector3 position, float time, CustomCurve? curve, Action? onArrive, bool ignoreY)
    {
        mMoveToInitialPosition = Object.Position;
        mMoveToWay = ignoreY ? (position - Object.Position).RemoveY() : position - Object.Position;
        (mMoveToCurve, mMoveToTime, mMoveToCurrentTime, mOnArrive, IsMoving) = (curve ?? new(), time, 0, onArrive, true);
    }

    protected override void OnFrame()
    {
        if (!IsMoving) return;
        mMoveToCurrentTime += Clock.UnscaledDelta;
        Object.Position = mMoveToInitialPosition + mMoveToWay * mMoveToCurve.GetSpace(MathF.Min(1, mMoveToCurrentTime / mMoveToTime));
        if (mMoveToCurrentTime < mMoveToTime) return;
        IsMoving = false;
        mOnArrive?.Invoke();
    }
}
