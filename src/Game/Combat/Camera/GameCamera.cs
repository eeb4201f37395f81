using vorel.Corvane.CameraManagement;
using vorel.Corvane.Characters;

/// <summary>
/// Hangs over the level with the eye below it. Follows the hero and sees nothing but the room that he is in, and all of him where he stands at
/// its border; or moves to places that the player shall see. The ears of the game are on the ground that it looks at.
/// </summary>
public sealed class GameCamera : Behaviour
{
    private const float SHORTEST_ZOOM = 0.001f;          // units; what is shorter is none
    private const float MARGIN_WEST = 350, MARGIN_EAST = 250;                            // units from fighters to the edge; the HUD lies in the west
    private const float MARGIN_NORTH = 330, MARGIN_SOUTH = 150;                          // the same; in the north with their heads, and the HUD, too
    private const float HERO_ROOM = 100, BOSS_ROOM = 150;                                // units more on each side: he sees where he goes, and bosses are broad
    private const float LEAST_MARGINS = 400;             // units: of both sides together, when hero and foes stand far apart
    private const float SIDEROOM = 70;                   // units from his middle; he is seen whole, also right beside his room's border
    public const float HEADROOM = 260;                   // units; so far north of someone's feet the ground is hidden by his head
    private const float FOES_NORTH = 300;                // units from the hero; so near, foes are never above the picture
    private const string WATER = "Water";                // a child that goes with the camera, but stays in place during a zoom

    private SceneObject? mWater;
    private bool mIsAttached;
    private Vector3 mFollowCurrentVelocity, mFocusOffset;
    private Vector3? mFightPlace;                        // the middle of what it shows in a locked fight; null outside of them
    private float mFoeInNorth;                           // units from the hero; stays as it is while he aims with the mouse, or the aim would leave the pointer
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
        mFocusOffset = mFollowCurrentVelocity = default;
        Object.Position = ShowWhole(followed, GetFocusedPosition(followed.Position, CurrentRoom, followed.Position.Z));
    }

    /// <summary>It stays where it is.</summary>
    public void Detach() => mIsAttached = false;

    protected override void OnFixedStep()
    {
        if (!mIsAttached || AttachedFollowable.Alive() is not { } followed) return;
        if (followed.NormalizedOffset != default) LookAhead(followed);
        var place = followed.Position + mFocusOffset;
        float north = MathF.Max(place.Z, followed.Position.Z);
        bool isFight = Puzzle_ChallengeRoom.IsHeroFighting && !Opponent;
        if (isFight || Opponent) mFoeInNorth = 0;
        if (Opponent) north = MathF.Max(north, followed.Position.Z + FOES_NORTH);
        else if (isFight) (place, north) = FrameFight(followed, mFightPlace ?? place);
        else
        {
            if (!followed.IsAimingWithPointer) mFoeInNorth = FindFoeInNorth(followed.Position);
            north = MathF.Max(north, followed.Position.Z + mFoeInNorth);
        }
        var target = ShowWhole(followed, GetFocusedPosition(place, CurrentRoom, north));
        mFightPlace = isFight ? new(target.X, 0, ToWorldZ(target.Z)) : null;
        TargetPosition = target;
        Object.Position = followed.CameraFollowTime is { } time ? Object.Position.SmoothDamp(target, ref mFollowCurrentVelocity, time, Clock.FIXED_DELTA) : target;
    }

    private Vector3 ShowWhole(ICameraFollowable followed, Vector3 target)
    {
        float side = CameraBehaviour.GetImprovedSize().X / 2 - SIDEROOM;
        return target with { X = Math.Clamp(target.X, followed.Position.X - side, followed.Position.X + side) };
    }

    /// <summary>In a locked fight the picture rests, and moves only as far as it must to keep the hero and all foes clear of its edges and of the HUD there. Who is too far away must wait.</summary>
    /// <returns>The place to show, and the Z up to which it needs its headroom: whoever stands furthest in the north has the HUD over him, too.</returns>
    private (Vector3 Place, float North) FrameFight(ICameraFollowable followed, Vector3 place)
    {
        var (hero, half) = (followed.Position, CameraBehaviour.GetImprovedSize() / 2);
        var heroRoom = new Vector3(HERO_ROOM, 0, HERO_ROOM);
        var (southWest, northEast) = (hero - heroRoom, hero + heroRoom);
        var reach = new Vector3(2 * half.X - LEAST_MARGINS, 0, 2 * half.Y - LEAST_MARGINS);
        if (!followed.IsAimingWithPointer)
            foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
            {
                if (!ActiveEnemiesManager.IsHunting(enemy)) continue;
                var near = Vector3.Clamp(enemy.Position, hero - reach, hero + reach);
                (southWest, northEast) = (Vector3.Min(southWest, near), Vector3.Max(northEast, near));
            }
        place.X = Between(northEast.X + MARGIN_EAST - half.X, southWest.X - MARGIN_WEST + half.X, place.X);
        place.Z = Between(northEast.Z + MARGIN_NORTH - half.Y, southWest.Z - MARGIN_SOUTH + half.Y, place.Z);
        float north = Math.Clamp(place.Z + half.Y - HEADROOM, northEast.Z, northEast.Z + MARGIN_NORTH - HEADROOM);       // with foes far in the north, the hero keeps his margin, too
        if (followed.IsAimingWithPointer && mFightPlace is { } shown) north = MathF.Max(north, MathF.Min(shown.Z, hero.Z - MARGIN_SOUTH + half.Y) + half.Y - HEADROOM);       // until he walks out of it in the south
        return (place, north);
    }

    /// <summary>Units from the hero to the northernmost foe beside him; less and less for one who goes away, or the picture would jump.</summary>
    private static float FindFoeInNorth(Vector3 hero)
    {
        float north = 0;
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            if (!ActiveEnemiesManager.IsHunting(enemy)) continue;
            var away = enemy.Position - hero;
            north = MathF.Max(north, away.Z - 2 * MathF.Max(0, MathF.Max(MathF.Abs(away.X), away.Z) - FOES_NORTH));
        }
        return north;
    }

    private static float Between(float least, float most, float value) => least < most ? Math.Clamp(value, least, most) : (least + most) / 2;

    private void LookAhead(ICameraFollowable followed)
    {
        var target = followed.NormalizedOffset * followed.CameraOffset;
        var next = mFocusOffset + (target - mFocusOffset).NormalizedIgnoringY() * followed.CameraOffsetVelocity * Clock.FIXED_DELTA;
        mFocusOffset = new(NotBeyond(next.X, target.X, followed.NormalizedOffset.X), 0, NotBeyond(next.Z, target.Z, followed.NormalizedOffset.Z));
    }

    private static float NotBeyond(float value, float target, float direction) => direction >= 0 ? MathF.Min(value, target) : MathF.Max(value, target);

    // ---- what it may see

    /// <summary>A Z south of which it shows nothing: for a fight that fills only the north of its room.</summary>
    public float SouthernLimit { get; set; } = float.NegativeInfinity;
    /// <summary>The same for the north; the southern one wins.</summary>
    public float NorthernLimit { get; set; } = float.PositiveInfinity;

    /// <summary>Whom it shows beside the one that it follows, as far as both fit into the picture: the boss of a fight.</summary>
    public SceneObject? Opponent { get; set; }

    /// <summary>Where it must be to have a place in its middle.</summary>
    /// <param name="clampCurrentArea">Without seeing anything beside the hero's room.</param>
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
            if (Opponent && AttachedFollowable.Alive() is { } followed)
                x = Showing(followed.Position.X, half.X - HERO_ROOM, Showing(Opponent.Position.X, half.X - BOSS_ROOM, x));
            x = min.X + half.X < max.X - half.X ? Math.Clamp(x, min.X + half.X, max.X - half.X) : (min.X + max.X) / 2;
            float southmost = MathF.Max(min.Z, SouthernLimit) + half.Y;
            z = z < southmost ? southmost : MathF.Min(z, MathF.Min(max.Z, MathF.Max(NorthernLimit, southmost + half.Y)) - half.Y);
            z = MathF.Max(z, MathF.Min(feet, max.Z) + HEADROOM - half.Y);
        }
        return new(x, Object.Position.Y, ToCameraZ(z));
    }

    private static float Showing(float fighter, float half, float x) => MathF.Min(MathF.Max(x, fighter + MARGIN_EAST - half), fighter - MARGIN_WEST + half);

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
    public void DetachAndFocusOnPosition(Vector3 newPosition, float cameraDuration, Vector3 zoom, CustomCurve? customCurve, bool clampCurrentArea, Action? callback)
    {
        Detach();
        if (!mWater && MathF.Max(MathF.Abs(zoom.X), MathF.Max(MathF.Abs(zoom.Y), MathF.Abs(zoom.Z))) >= SHORTEST_ZOOM) (mWater = Object.Child(WATER))?.SetParent(null);
        MoveTo(GetFocusedPosition(newPosition, clampCurrentArea) + zoom, cameraDuration, customCurve, callback, ignoreY: false);
    }

    /// <summary>Goes back to the hero and follows him again.</summary>
    /// <inheritdoc cref="DetachAndFocusOnPosition"/>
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
