using vorel.Corvane.Characters;

/// <summary>Whoever lands on it comes out of another hatch, as soon as the camera has got there.</summary>
public class Puzzle_Hatch_Teleport : HatchRegular
{
    private const float TIME_BETWEEN_PARTICLE_AND_TELEPORT = 0.15f;            // seconds
    private const float DISTANCE_BETWEEN_CAMERA_AND_DESTINY = 100;             // units
    private const float CAMERA_CHECK_INTERVAL = 2 * Clock.FIXED_DELTA;         // the camera must have had a step to take its new target

    private static readonly Vector3 sParticleOffset = new(0, 50, -25);

    [Content("where he comes out")] private Puzzle_Hatch_Teleport _hatchDestiny = null!;
    [Content] private SpriteRenderer _baseSpriteRenderer = null!;
    [Content] private Sprite _baseOff = null!;
    [Content] private Sprite _baseOn = null!;

    private Character? mTraveller;
    private SchedulePayload? mNextStep;

    public Puzzle_Hatch_Teleport HatchDestiny => _hatchDestiny;

    /// <summary>The hero rides the platform on which the destination lies.</summary>
    public override MovingPlatform? MovingPlatformParent => _hatchDestiny.MovingPlatformDestiny;

    protected override void OnPlaced(Action<string> complain)
    {
        base.OnPlaced(complain);
        if (!_hatchDestiny || _hatchDestiny == this) complain("it must lead to another teleport hatch");
        else if (_hatchDestiny.FindAbove<RoomPlan>() != FindAbove<RoomPlan>()) complain($"it leads to \"{_hatchDestiny.Name}\" in another room, where the camera can't follow");
    }

    protected override void InternalOnCharacterArrivedInAnchor(Character character)
    {
        mTraveller = character;
        character.StateMachine.InterpretMessage(eStateMachineMessage.StartHatchTeleport);
        Flash(AudioID.Puzzle_HatchTeleport_WarpIn);
        mNextStep = this.After(TIME_BETWEEN_PARTICLE_AND_TELEPORT, () => StartTeleport(character));
    }

    public void StartTeleport(Character character)
    {
        mTraveller = character;
        _baseSpriteRenderer.Sprite = _baseOff;
        character.Position = _hatchDestiny.CenterPosition;
        mNextStep?.Stop();
        mNextStep = this.Every(CAMERA_CHECK_INTERVAL, () =>
        {
            if (!HasCameraArrived()) return;
            mNextStep!.Stop();
            _hatchDestiny.Flash(AudioID.Puzzle_HatchTeleport_WarpOut);
            mNextStep = this.After(TIME_BETWEEN_PARTICLE_AND_TELEPORT, EndTeleport);
        });
    }

    private static bool HasCameraArrived()
    {
        if (GameCamera.Instance.Alive() is not { IsAttached: true, TargetPosition: { } target } camera) return true;
        var way = Vector3.Abs(target - camera.Position);
        return MathF.Max(way.X, way.Z) <= DISTANCE_BETWEEN_CAMERA_AND_DESTINY;
    }

    private void Flash(AudioID sound)
    {
        ParticleRetriever.Emit(ParticleAlias.ParticleHatchTeleport, Object.Position + sParticleOffset);
        AudioManager.Play(sound, Object.Position);
        _baseSpriteRenderer.Sprite = _baseOn;
    }

    private void EndTeleport()
    {
        mNextStep?.Stop();
        if (mTraveller.Alive() is not { } traveller) return;
        mTraveller = null;
        _baseSpriteRenderer.Sprite = _hatchDestiny._baseSpriteRenderer.Sprite = _baseOff;
        traveller.Position = _hatchDestiny.CenterPosition;
        traveller.StateMachine.InterpretMessage(eStateMachineMessage.EndHatchTeleport);
        _hatchDestiny.OnArrivedWithoutFishing(traveller);
    }

    protected override void OnSleep() => EndTeleport();
}

/// <summary>Lies under a fog until a <see cref="RouteCompleteChecker"/> exposes it.</summary>
public sealed class Puzzle_Hatch_Teleport_LureBombChallenge : Puzzle_Hatch_Teleport
{
    private HatchFog Fog => Find<HatchFog>()!;

    protected override void OnFirstFrame() => Hide();

    public void Hide() => Fog.Hide();
    public void Expose() => Fog.Expose();
}

/// <summary>Beside a hatch that may be hidden: under its fog the hook doesn't find it.</summary>
public sealed class HatchFog : Behaviour
{
    private const float OPACITY = 0.807f, TWEEN_DURATION = 0.5f;               // real seconds

    [Content] private SpriteRenderer _fog = null!;

    private float mOpacity;

    public bool IsHidden { get; private set; }

    public void Hide() => SetHidden(true);
    public void Expose() => SetHidden(false);

    private void SetHidden(bool value)
    {
        IsHidden = value;
        if (FindBelow<AbstractTinyFishHighlightable>(inactiveToo: true)?.HighlightTriggerObject.Alive() is { } trigger) trigger.Active = !value;
        Find<Collider>()!.Enabled = !value;
    }

    protected override void OnLateFrame()
    {
        if (IsHidden) Find<Collider>()!.Enabled = false;         // somebody who came out of it and walks off would switch it on
        float step = OPACITY / TWEEN_DURATION * Clock.UnscaledDelta;
        mOpacity = Math.Clamp(mOpacity + (IsHidden ? step : -step), 0, OPACITY);
        _fog.Color = Color.White.WithAlpha(mOpacity);
    }
}

/// <summary>Exposes a hidden teleport hatch when a raft has come to the end of its route.</summary>
public sealed class RouteCompleteChecker : Behaviour
{
    [Content] private vorel.Corvane.Traps.AbstractMovingElement _movingPlatform = null!;
    [Content] private Puzzle_Hatch_Teleport_LureBombChallenge _hatchTeleport = null!;

    protected override void OnCreated() => _movingPlatform.OnRouteCompleted += _hatchTeleport.Expose;
}
