using vorel.Corvane.CameraManagement;
using vorel.Corvane.Characters;

/// <summary>
/// Hangs over the level with the eye below it. Follows the hero and sees the room that he is in, and all of him where he stands at its
/// border; or moves to places that the player shall see. The ears of the game are on the ground that it looks at.
/// </summary>
public sealed class GameCamera : Behaviour
{
    private const float SHORTEST_ZOOM = 0.001f;          // units; what is shorter is none
    private const float SIDEROOM = 70;                   // units that the hero reaches to each side of his feet
    private const float HEADROOM = 260;                  // units of ground north of his feet that his figure covers
    private const string WATER = "Water";                // a child that goes with the camera, but stays in place during a zoom

    private SceneObject? mWater;
    private bool mIsAttached;
    private Vector3 mFollowCurrentVelocity, mFocusOffset;
    private SceneObject mAudioListener = null!;

    private Action? mOnArrive;
    private Vector3 mMoveToInitialPosition, mMoveToWay;
    private CustomCurve mMoveToCurve = new();
    private float mMoveToTime, mMoveToCurrentTime;       // seconds
    private Func<Vector3>? mAim;                         // where it must be to show what it shows, or will show when it arrives
    private Vector2 mScreen = Screen.Size;               // that it aimed for

    static GameCamera() => ProcessState.OnReset(() => Instance = null);

    /// <summary>Null outside of levels.</summary>
    public static GameCamera? Instance { get; private set; }

    public Camera CameraBehaviour { get; private set; } = null!;
    public CustomCameraShake CameraShake { get; private set; } = null!;
    public CameraEffectsManager EffectsManager { get; private set; } = null!;
    public ICameraFollowable? AttachedFollowable { get; private set; }
    public bool IsAttached => mIsAttached && AttachedFollowable.Alive() is not null;
    public bool IsMoving { get; private set; }

    /// <summary>Where it wants to be while it follows; null before it has followed anybody.</summary>
    public Vector3? TargetPosition { get; private set; }

    /// <summary>Can only be set while it follows nobody.</summary>
    public Vector3 Position
    {
        get => Object.Position;
        set
        {
            if (!IsAttached) Object.Position = value;
        }
    }

    /// <summary>Half of what it shows from bottom to top; units.</summary>
    public float OrtographicSize { get => CameraBehaviour.HalfHeight; set => CameraBehaviour.HalfHeight = value; }

    protected override void OnCreated()
    {
        Instance = this;
        CameraBehaviour = FindBelow<Camera>()!;
        CameraShake = FindBelow<CustomCameraShake>()!;
        EffectsManager = FindBelow<CameraEffectsManager>() ?? Object.Add<CameraEffectsManager>();
        World.Sound.Listener = mAudioListener = World.NewObject("Audio Listener", Object);
        RefreshAudioListernerPosition();
    }

    protected override void OnFirstFrame()
    {
        ApplyGraphicSettings();
        if (AreaData.FindAreaBySceneName(World.SceneName)?.Region is { } region && FindBelow<Atmosphere>() is { } air) (air.Haze, air.Beams) = (region.Haze, region.Sunbeams);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Switches on what the player's machine can bear.</summary>
    public void ApplyGraphicSettings()
    {
        var graphics = GraphicSettingsManager.INSTANCE;
        Switch<Bloom>(graphics.GetCameraEffectBloomOptimized());
        Switch<Vignette>(graphics.GetCameraEffectVignetteAndChromaticAberration());
        Switch<ContrastBoost>(graphics.GetCameraEffectContrastEnhance());
        if (FindBelow<Ambience>(inactiveToo: true) is { } ambience) ambience.Object.Active = graphics.GetAmbienceParticles();
    }

    private void Switch<T>(bool on) where T : ImageEffect
    {
        if (FindBelow<T>(inactiveToo: true) is { } effect) effect.Enabled = on;
    }

    /// <summary>After its height has changed.</summary>
    public void RefreshAudioListernerPosition() => mAudioListener.LocalPosition = new(0, 0, ToWorldZ(0));

    // ---- following

    public void Attach(ICameraFollowable cameraFollowable, bool attachInstantly)
    {
        AttachedFollowable = cameraFollowable;
        Attach(attachInstantly);
    }

    public void Attach(bool attachInstantly)
    {
        (mIsAttached, mAim) = (true, () => AttachedFollowable.Alive() is null ? Object.Position : PositionBeforeDetach);
        if (attachInstantly && AttachedFollowable.Alive() is { } followed) Object.Position = GetFollowPosition(followed, default);
    }

    /// <summary>It stays where it is.</summary>
    public void Detach() => (mIsAttached, PositionBeforeDetach) = (false, Object.Position);

    /// <summary>The way back to whom it followed.</summary>
    public Vector3 PositionBeforeDetach { get; private set; }

    private Vector3 GetFollowPosition(ICameraFollowable followed, Vector3 offset) =>
        ShowWhole(followed.Position, GetFocusedPosition(followed.Position + offset, CurrentRoom));

    protected override void OnFixedStep()
    {
        if (!mIsAttached || AttachedFollowable.Alive() is not { } followed) return;
        if (followed.NormalizedOffset != default) LookAhead(followed);
        var target = GetFollowPosition(followed, mFocusOffset);
        TargetPosition = target;
        Object.Position = followed.CameraFollowTime is { } time ? Object.Position.SmoothDamp(target, ref mFollowCurrentVelocity, time, Clock.FIXED_DELTA) : target;
    }

    private void LookAhead(ICameraFollowable followed)
    {
        var target = followed.NormalizedOffset * followed.CameraOffset;
        var next = mFocusOffset + (target - mFocusOffset).NormalizedIgnoringY() * followed.CameraOffsetVelocity * Clock.FIXED_DELTA;
        mFocusOffset = new(NotBeyond(next.X, target.X, followed.NormalizedOffset.X), 0, NotBeyond(next.Z, target.Z, followed.NormalizedOffset.Z));
    }

    private static float NotBeyond(float value, float target, float direction) => direction >= 0 ? MathF.Min(value, target) : MathF.Max(value, target);

    // ---- what it may see

    /// <summary>Where it must be to have a place in its middle.</summary>
    /// <param name="clampCurrentArea">Without seeing anything beside the hero's room.</param>
    public Vector3 GetFocusedPosition(Vector3 positionToTarget, bool clampCurrentArea) =>
        GetFocusedPosition(positionToTarget, clampCurrentArea ? CurrentRoom : null);

    private static SubArea? CurrentRoom => SubAreaManager.Instance.Alive()?.CurrentSubArea;

    public Vector3 GetFocusedPosition(Vector3 positionToTarget, SubArea? area)
    {
        var (x, z) = (positionToTarget.X, positionToTarget.Z);
        if (area is not null)
        {
            var (min, max) = area.Bounds;
            var half = CameraBehaviour.GetImprovedSize() / 2;
            // What only narrow screens show of the north and south is no reason to jump between the room's borders.
            half.Y = MathF.Min(half.Y, MathF.Max((max.Z - min.Z) / 2, OrtographicSize * LevelGrid.STRETCH));
            x = min.X + half.X < max.X - half.X ? Math.Clamp(x, min.X + half.X, max.X - half.X) : (min.X + max.X) / 2;
            z = z < min.Z + half.Y ? min.Z + half.Y : MathF.Min(z, max.Z - half.Y);
        }
        return new(x, Object.Position.Y, ToCameraZ(z));
    }

    /// <summary>Whoever stands at the border of his room reaches over it: the camera goes on by those few units, or he would be cut off.</summary>
    public Vector3 ShowWhole(Vector3 feet, Vector3 target)
    {
        var half = CameraBehaviour.GetImprovedSize() / 2;
        return target with
        {
            X = Math.Clamp(target.X, feet.X + SIDEROOM - half.X, feet.X - SIDEROOM + half.X),
            Z = MathF.Max(target.Z, ToCameraZ(feet.Z + HEADROOM - half.Y)),
        };
    }

    // It looks down by 45 degrees: the higher it hangs, the further north it looks.
    public float ToCameraZ(float z) => z - Object.Position.Y;
    public float ToWorldZ(float z) => z + Object.Position.Y;

    // ---- moving by itself

    /// <summary>Also while the game is paused. Detach it before, or it is pulled back.</summary>
    /// <param name="time">Seconds.</param>
    /// <param name="curve">Steady without one.</param>
    /// <param name="ignoreY">It stays as high as it is.</param>
    public void MoveTo(Vector3 position, float time, CustomCurve? curve, Action? onArrive, bool ignoreY)
    {
        CameraShake.StopShake();
        mMoveToInitialPosition = Object.Position;
        mMoveToWay = ignoreY ? (position - Object.Position).RemoveY() : position - Object.Position;
        (mMoveToCurve, mMoveToTime, mMoveToCurrentTime, mOnArrive, IsMoving) = (curve ?? new(), time, 0, onArrive, true);
        mAim = null;
    }

    /// <summary>To a place that is worked out anew when the window is resized.</summary>
    /// <inheritdoc cref="MoveTo(Vector3, float, CustomCurve?, Action?, bool)"/>
    public void MoveTo(Func<Vector3> aim, float time, CustomCurve? curve, Action? onArrive)
    {
        MoveTo(aim(), time, curve, onArrive, ignoreY: true);
        mAim = aim;
    }

    protected override void OnFrame()
    {
        if (mScreen != Screen.Size) AimAnew();
        if (!IsMoving) return;
        mMoveToCurrentTime += Clock.UnscaledDelta;
        bool hasArrived = mMoveToCurrentTime >= mMoveToTime;
        Object.Position = mMoveToInitialPosition + mMoveToWay * mMoveToCurve.GetSpace(hasArrived ? 1 : mMoveToCurrentTime / mMoveToTime);
        RefreshAudioListernerPosition();
        if (!hasArrived) return;
        IsMoving = false;
        mOnArrive?.Invoke();
    }

    /// <summary>In a window of another shape it must be somewhere else. It stands there at once, and a move only waits for its end.</summary>
    private void AimAnew()
    {
        mScreen = Screen.Size;
        if (AttachedFollowable.Alive() is { } followed) PositionBeforeDetach = GetFollowPosition(followed, mFocusOffset);
        if (mAim is null) return;
        if (IsMoving) Object.Position = mMoveToInitialPosition + mMoveToWay;
        Object.Position = mAim();
        (mMoveToInitialPosition, mMoveToWay, mFollowCurrentVelocity) = (Object.Position, default, default);
    }

    /// <summary>Shows a place, and stays there.</summary>
    /// <param name="cameraDuration">Seconds.</param>
    /// <param name="zoom">Added to where the camera would hang; units.</param>
    public void DetachAndFocusOnPosition(Vector3 newPosition, float cameraDuration, Vector3 zoom, CustomCurve? customCurve, bool clampCurrentArea, Action? callback) =>
        DetachAndFocusOnPosition(newPosition, cameraDuration, zoom, customCurve, clampCurrentArea ? CurrentRoom : null, callback);

    /// <param name="area">Nothing beside it is seen.</param>
    /// <inheritdoc cref="DetachAndFocusOnPosition(Vector3, float, Vector3, CustomCurve?, bool, Action?)"/>
    public void DetachAndFocusOnPosition(Vector3 newPosition, float cameraDuration, Vector3 zoom, CustomCurve? customCurve, SubArea? area, Action? callback)
    {
        Detach();
        if (!mWater && MathF.Max(MathF.Abs(zoom.X), MathF.Max(MathF.Abs(zoom.Y), MathF.Abs(zoom.Z))) >= SHORTEST_ZOOM) (mWater = Object.Child(WATER))?.SetParent(null);
        MoveTo(GetFocusedPosition(newPosition, area) + zoom, cameraDuration, customCurve, callback, ignoreY: false);
        float size = OrtographicSize;                    // that the move will end with
        mAim = () =>
        {
            (float now, OrtographicSize) = (OrtographicSize, size);
            var position = GetFocusedPosition(newPosition, area);
            OrtographicSize = now;
            return position;
        };
    }

    /// <summary>Goes back to the hero and follows him again.</summary>
    /// <inheritdoc cref="DetachAndFocusOnPosition(Vector3, float, Vector3, CustomCurve?, bool, Action?)"/>
    public void FocusAndAttachOnMainChar(CustomCurve? customCurve, float cameraDuration, Vector3 zoom, bool clampCurrentArea, Action? callback)
    {
        var hero = MainCharacter.Instance;
        DetachAndFocusOnPosition(hero ? hero.Position : Object.Position with { Z = ToWorldZ(Object.Position.Z) }, cameraDuration, zoom, customCurve, clampCurrentArea, () =>
        {
            Attach(attachInstantly: false);
            if (mWater) mWater.SetParent(Object);
            mWater = null;
            callback?.Invoke();
        });
    }

    // ---- between screen and ground

    public Vector2 WorldToScreenPoint(Vector3 worldPoint) => CameraBehaviour.ToScreen(worldPoint);

    public (Vector3 From, Vector3 Direction) ScreenPointToRay(Vector2 screenPoint) => CameraBehaviour.RayThrough(screenPoint);

    /// <summary>The ground under a point of the screen.</summary>
    public Vector3 ScreenToWorldPoint(Vector2 screenPoint)
    {
        var (from, direction) = ScreenPointToRay(screenPoint);
        float distance = direction.Y == 0 ? 0 : -from.Y / direction.Y;
        if (distance <= 0) Log.Info("<color=yellow><b>O ponteiro do mouse não está fazendo interseção com o plano do chão!</b></color>");
        return from + direction * distance;
    }
}
