using vorel.Corvane.CameraManagement;
using vorel.Corvane.Characters;

/// <summary>
/// Hangs over the level with the eye below it. Follows the hero and sees the room that he is in, a little of those around it, and all
/// of him where he stands at a border; or moves to places that the player shall see. The ears of the game are on the ground that it looks at.
/// </summary>
public sealed class GameCamera : Behaviour
{
    private const float SHORTEST_ZOOM = 0.001f;          // units; what is shorter is none
    public const float LOOK_ASIDE = 350;                 // units that it shows of the rooms in the west and east, so that he doesn't stand under the HUD at their border
    public const float LOOK_NORTH = 250, LOOK_SOUTH = 200;               // the same at his head and his feet, as far as he stands near those borders: there he sees what he walks towards
    private const float SIDEROOM = 70;                   // units from his middle; he is seen whole, also right beside his room's border
    private const float BESIDE_MAP = 140;                // the same beside the large map, with the weapon in his hand
    public const float HEADROOM = 260;                   // units; so far north of someone's feet the ground is hidden by his head
    private const float FASTEST_LEAD = 150, LEADS_WITHIN = 0.1f;         // units a second; seconds
    private const string WATER = "Water";                // a child that goes with the camera, but stays in place during a zoom

    private SceneObject? mWater;
    private bool mIsAttached;
    private Vector3 mFollowCurrentVelocity, mFocusOffset;
    private Vector3 mLead, mWasAt;                       // how far he would get before it has come after him, and where he was a step ago
    private readonly WalkFraming mWalkFraming = new();
    private Framing? mFraming;                           // of a fight or an arena; null while he only walks
    private float mCovered;                              // share of the picture under the large map
    private SceneObject mAudioListener = null!;

    private Action? mOnArrive;
    private Vector3 mMoveToInitialPosition, mMoveToWay;
    private CustomCurve mMoveToCurve = new();
    private float mMoveToTime, mMoveToCurrentTime;       // seconds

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
        if (!mIsAttached) mFollowCurrentVelocity = default;          // it has stood still, or gone elsewhere
        mIsAttached = true;
        if (!attachInstantly || AttachedFollowable.Alive() is not { } followed) return;
        (TargetPosition, mFocusOffset, mFollowCurrentVelocity, mLead, mWasAt) = (null, default, default, default, followed.Position);
        Object.Position = FindTarget(followed);
    }

    /// <summary>It stays where it is.</summary>
    public void Detach()
    {
        mIsAttached = false;
        mLead = default;
    }

    protected override void OnFixedStep()
    {
        if (!mIsAttached || AttachedFollowable.Alive() is not { } followed) return;
        if (followed.NormalizedOffset != default) LookAhead(followed);
        KeepPace(followed);
        var target = FindTarget(followed);
        TargetPosition = target;
        Object.Position = followed.CameraFollowTime is { } time ? Object.Position.SmoothDamp(target, ref mFollowCurrentVelocity, time, Clock.FIXED_DELTA) : target;
    }

    /// <summary>What it shows while it follows, until the same one is taken back.</summary>
    public void Show(Framing framing) => mFraming = framing;

    /// <summary>Somebody else may have shown another one by now: that stays.</summary>
    public void TakeBack(Framing? framing)
    {
        if (mFraming == framing) mFraming = null;
    }

    /// <summary>Where it hangs as it follows.</summary>
    private Vector3 FindTarget(ICameraFollowable followed)
    {
        var half = CameraBehaviour.GetImprovedSize() / 2;
        var ahead = followed.Position + mFocusOffset + mLead;
        var shown = TargetPosition is { } last ? new(last.X, 0, last.Z + last.Y) : ahead;
        var framing = mFraming is { IsInForce: true } ? mFraming : mWalkFraming;
        if (framing != mWalkFraming) mWalkFraming.Forget();
        var (place, north) = framing.Find(followed, ahead, shown, half);
        var target = GetFocusedPosition(place, CurrentRoom, north);
        if (!followed.IsAimingWithPointer) mCovered = ShareUnderMap;           // or the aim would leave the pointer
        return Showing(followed.Position, CurrentRoom, target);
    }

    /// <summary>Where it must be instead, to show all of somebody or something, and a little of what lies behind the border of its room, and beside the large map.</summary>
    /// <param name="hidesMap">The HUD goes meanwhile, and the map with it.</param>
    public Vector3 Showing(Vector3 place, SubArea? room, Vector3 target, bool hidesMap = false)
    {
        var half = CameraBehaviour.GetImprovedSize() / 2;
        float east = mCovered > 0 && !hidesMap ? mCovered * 2 * half.X + BESIDE_MAP : SIDEROOM;
        float x = Math.Clamp(target.X, place.X - half.X + east, place.X + half.X - SIDEROOM), z = ToWorldZ(target.Z);
        if (room is not null)
        {
            float south = place.Z - LOOK_SOUTH, head = place.Z + HEADROOM, over = MathF.Min(head + LOOK_NORTH - room.Bounds.Max.Z, LOOK_NORTH);
            if (south < room.Bounds.Min.Z && IsBordered(room, Direction.South)) z = MathF.Min(z, MathF.Max(south, SouthernLimit) + half.Y);
            if (over > 0 && IsBordered(room, Direction.North)) z = MathF.Max(z, MathF.Min(head + over, NorthernLimit) - half.Y);
        }
        return target with { X = x, Z = ToCameraZ(z) };
    }

    /// <summary>Where it must be to show somebody or something while the HUD is hidden.</summary>
    public Vector3 PlaceToShow(Vector3 place, SubArea? room) => Showing(place, room, GetFocusedPosition(place, room), hidesMap: true);

    /// <summary>The same in the hero's room.</summary>
    public Vector3 PlaceToShow(Vector3 place) => PlaceToShow(place, CurrentRoom);

    /// <summary>From the eastern edge of the picture: the player reads the large map, and sees the hero beside it.</summary>
    public static float ShareUnderMap =>
        ControllerHUD.Instance.Alive()?.MiniMapImage.LargeWindowToCome.Alive() is { } map ? 1 - ScreenBox.Of(map).LowerLeft.X / Camera.CANVAS_WIDTH : 0;

    private void LookAhead(ICameraFollowable followed)
    {
        var target = followed.NormalizedOffset * followed.CameraOffset;
        var next = mFocusOffset + (target - mFocusOffset).NormalizedIgnoringY() * followed.CameraOffsetVelocity * Clock.FIXED_DELTA;
        mFocusOffset = new(NotBeyond(next.X, target.X, followed.NormalizedOffset.X), 0, NotBeyond(next.Z, target.Z, followed.NormalizedOffset.Z));
    }

    /// <summary>It comes after him softly, and after a turn it would see for long where he was.</summary>
    private void KeepPace(ICameraFollowable followed)
    {
        var pace = (followed.Position - mWasAt).RemoveY() / Clock.FIXED_DELTA;
        mWasAt = followed.Position;
        if (followed.IsAimingWithPointer) pace = default;
        if (pace.Length() > FASTEST_LEAD) pace *= FASTEST_LEAD / pace.Length();
        mLead += (pace * (followed.CameraFollowTime ?? 0) - mLead) * Clock.FIXED_DELTA / LEADS_WITHIN;
    }

    private static float NotBeyond(float value, float target, float direction) => direction >= 0 ? MathF.Min(value, target) : MathF.Max(value, target);

    // ---- what it may see

    /// <summary>A Z south of which it shows nothing: for a fight that fills only the north of its room.</summary>
    public float SouthernLimit { get; set; } = float.NegativeInfinity;
    /// <summary>The same for the north; the southern one wins.</summary>
    public float NorthernLimit { get; set; } = float.PositiveInfinity;

    /// <summary>Where it must be to have a place in its middle.</summary>
    /// <param name="clampCurrentArea">As far as the hero's room allows: beside the outermost rooms there is nothing to be seen.</param>
    public Vector3 GetFocusedPosition(Vector3 positionToTarget, bool clampCurrentArea) =>
        GetFocusedPosition(positionToTarget, clampCurrentArea ? CurrentRoom : null);

    private static SubArea? CurrentRoom => SubAreaManager.Instance.Alive()?.CurrentSubArea;

    /// <param name="feet">The Z of someone whose head it shows, too, even where that stands out over the northern border.</param>
    public Vector3 GetFocusedPosition(Vector3 positionToTarget, SubArea? area, float feet = float.NegativeInfinity)
    {
        var (x, z) = (positionToTarget.X, positionToTarget.Z);
        if (area is not null)
        {
            var (min, max) = area.Bounds;
            var half = CameraBehaviour.GetImprovedSize() / 2;
            if (HasNeighbor(area, Direction.West)) min.X -= LOOK_ASIDE;
            if (HasNeighbor(area, Direction.East)) max.X += LOOK_ASIDE;
            x = min.X + half.X < max.X - half.X ? Math.Clamp(x, min.X + half.X, max.X - half.X) : (min.X + max.X) / 2;
            float southmost = MathF.Max(min.Z, SouthernLimit) + half.Y;
            z = z < southmost ? southmost : MathF.Min(z, MathF.Min(max.Z, MathF.Max(NorthernLimit, southmost + half.Y)) - half.Y);
            z = MathF.Max(z, MathF.Min(feet, max.Z) + HEADROOM - half.Y);
        }
        return new(x, Object.Position.Y, ToCameraZ(z));
    }

    private static bool HasNeighbor(SubArea room, Direction side)
    {
        if (SubAreaManager.Instance.Alive() is { } rooms && rooms.SubAreas.Contains(room.Identification))
            foreach (var (direction, _) in rooms.GetNeighborhood(room.Identification))
                if (direction == side) return true;
        return false;
    }

    /// <summary>By other rooms, along its whole northern or southern side: beside them lies bare ground.</summary>
    private static bool IsBordered(SubArea room, Direction side)
    {
        if (!HasNeighbor(room, side)) return false;
        var (west, east) = room.Identification.Width;
        int bare = east - west;
        foreach (var (direction, other) in SubAreaManager.Instance!.GetNeighborhood(room.Identification))
            if (direction == side) bare -= Math.Min(east, other.Identification.Width.Y) - Math.Max(west, other.Identification.Width.X);
        return bare <= 0;
    }

    // It looks down by 45 degrees: the higher it hangs, the further north it looks.
    public float ToCameraZ(float z) => z - Object.Position.Y;
    public float ToWorldZ(float z) => z + Object.Position.Y;

    // ---- moving by itself

    /// <summary>Also while the game is paused. Detach it before, or it is pulled back.</summary>
    /// <param name="time">Seconds.</param>
    /// <param name="curve">Steady without one.</param>
    public void MoveTo(Vector3 position, float time, CustomCurve? curve, Action? onArrive, bool ignoreY)
    {
        CameraShake.StopShake();
        mMoveToInitialPosition = Object.Position;
        mMoveToWay = ignoreY ? (position - Object.Position).RemoveY() : position - Object.Position;
        (mMoveToCurve, mMoveToTime, mMoveToCurrentTime, mOnArrive, IsMoving) = (curve ?? new(), time, 0, onArrive, true);
    }

    protected override void OnFrame()
    {
        if (!IsMoving) return;
        mMoveToCurrentTime += Clock.UnscaledDelta;
        bool hasArrived = mMoveToCurrentTime >= mMoveToTime;
        Object.Position = mMoveToInitialPosition + mMoveToWay * mMoveToCurve.GetSpace(hasArrived ? 1 : mMoveToCurrentTime / mMoveToTime);
        RefreshAudioListernerPosition();
        if (!hasArrived) return;
        IsMoving = false;
        mOnArrive?.Invoke();
    }

    /// <summary>Shows a place, and stays there.</summary>
    /// <param name="cameraDuration">Seconds.</param>
    /// <param name="zoom">Added to where the camera would hang; units.</param>
    public void DetachAndFocusOnPosition(Vector3 newPosition, float cameraDuration, Vector3 zoom, CustomCurve? customCurve, bool clampCurrentArea, Action? callback) =>
        DetachAndMoveTo(GetFocusedPosition(newPosition, clampCurrentArea), cameraDuration, zoom, customCurve, callback);

    private void DetachAndMoveTo(Vector3 target, float cameraDuration, Vector3 zoom, CustomCurve? customCurve, Action? callback)
    {
        Detach();
        if (!mWater && MathF.Max(MathF.Abs(zoom.X), MathF.Max(MathF.Abs(zoom.Y), MathF.Abs(zoom.Z))) >= SHORTEST_ZOOM) (mWater = Object.Child(WATER))?.SetParent(null);
        MoveTo(target + zoom, cameraDuration, customCurve, callback, ignoreY: false);
    }

    /// <summary>Goes back to where it follows the hero from, and follows him again.</summary>
    /// <inheritdoc cref="DetachAndFocusOnPosition"/>
    public void FocusAndAttachOnMainChar(CustomCurve? customCurve, float cameraDuration, Vector3 zoom, bool clampCurrentArea, Action? callback)
    {
        var hero = MainCharacter.Instance;
        var target = !hero ? Object.Position : clampCurrentArea ? FindTarget(hero) : GetFocusedPosition(hero.Position, clampCurrentArea);
        DetachAndMoveTo(target, cameraDuration, zoom, customCurve, () =>
        {
            Attach(attachInstantly: false);
            if (mWater) mWater.SetParent(Object);
            mWater = null;
            callback?.Invoke();
        });
    }

    // ---- between screen and ground

    public Vector2 WorldToScreenPoint(Vector3 worldPoint) => CameraBehaviour.ToScreen(worldPoint);

    /// <summary>Whether the player sees what stands there: inside the picture, and not below the large map.</summary>
    public bool Sees(Vector3 place)
    {
        const float MARGIN = 40;                         // units
        var view = CameraBehaviour.ShownView;
        var seen = view.Project(place.X, place.Y, place.Z);
        float east = view.HalfWidth * (1 - 2 * ShareUnderMap);
        return seen.X > MARGIN - view.HalfWidth && seen.X < east - MARGIN && MathF.Abs(seen.Y) < view.HalfHeight - MARGIN;
    }

    /// <summary>Whether the edge of the screen cuts nothing off.</summary>
    public bool ShowsWhole(in Bounds box)
    {
        Vector2 low = WorldToScreenPoint(box.Min), high = WorldToScreenPoint(box.Max);
        return low is { X: >= 0, Y: >= 0 } && high is { X: <= Camera.CANVAS_WIDTH, Y: <= Camera.CANVAS_HEIGHT };
    }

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
