using vorel.Corvane.Characters;
using static PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>What waypoints and challenge portals share: the hero's departure and arrival, with their shakes and particles.</summary>
public abstract class AbstractTravelProp : BaseGroundProp
{
    private const int FRAME_TRAVEL_GOING_LINE_PLARTICLE_PLAY = 26, FRAME_TRAVEL_GOING_START_CAMERA_SHAKE = 59, FRAME_TRAVEL_ARRIVING_LINE_PLARTICLE_PLAY = 46;
    private const float TRAVEL_GOING_CAMERA_SHAKE_DURATION = 95 / 60f, TRAVEL_ARRIVING_CAMERA_SHAKE_DURATION = 61 / 60f;         // seconds
    private const float LOOPING_TIME = 1;                // seconds

    [Content("rises while the hero is near")] public ParticleEmitter DustParticle { get; private set; } = null!;
    [Content("shoots up when he leaves or arrives")] public ParticleEmitter LineParticle { get; private set; } = null!;

    /// <summary>Its range is where the hero counts as standing on it.</summary>
    public InteractableGameObject InteractableObject => Find<InteractableGameObject>()!;

    public override bool ShouldStopProjectiles => false;

    protected PropStateKey Deactivated { get; } = new("DEACTIVATED");
    protected PropStateKey Activated { get; } = new("ACTIVATED");
    protected PropStateKey PlayerOn { get; } = new("PLAYER_ON");
    protected PropStateKey TravelGoing { get; } = new("TRAVEL_GOING");
    protected PropStateKey TravelLooping { get; } = new("TRAVEL_LOOPING");
    protected PropStateKey TravelArriving { get; } = new("TRAVEL_ARRIVING");

    protected abstract CustomCameraShake.Properties Shake { get; }

    /// <summary>The level has put the hero here. Call it before anything else hears of him: only the first state answers it.</summary>
    public virtual void ForceArrive() => StateMachine.InterpretMessage(Arriving);

    protected PropState ActivatedState() => State(Activated, "Activated").CrossFading().Looping().OnEnter(() => DustParticle.Stop())
        .On(Arriving, TravelLooping);

    protected PropState PlayerOnState(string clip) => State(PlayerOn, clip).CrossFading().Looping().OnEnter(() => Stir(AudioID.Interface_Portal_EnterRange))
        .On(Travel, TravelGoing);

    protected PropState GoingState() => State(TravelGoing, "TravelGoing").CrossFading()
        .OnEnter(() => Stir(AudioID.Interface_Portal_Teleporting_Out))
        .AtFrame(FRAME_TRAVEL_GOING_LINE_PLARTICLE_PLAY, () => LineParticle.Restart())
        .AtFrame(FRAME_TRAVEL_GOING_START_CAMERA_SHAKE, () => StartCameraShake(TRAVEL_GOING_CAMERA_SHAKE_DURATION))
        .OnExit(StopCameraShake)
        .On(WaitTimeFinished, Activated);

    protected PropState LoopingState() => State(TravelLooping, "TravelLooping").CrossFading().Looping().Lasting(LOOPING_TIME)
        .OnEnter(() =>
        {
            Stir(AudioID.Interface_Portal_Teleporting_In);
            StartCameraShake(float.PositiveInfinity);
            TellHero(eStateMachineMessage.StartWaypointArriving);
        })
        .OnExit(StopCameraShake)
        .On(WaitTimeFinished, TravelArriving);

    protected PropState ArrivingState() => State(TravelArriving, "TravelArriving").CrossFading()
        .OnEnter(() => StartCameraShake(TRAVEL_ARRIVING_CAMERA_SHAKE_DURATION))
        .AtFrame(FRAME_TRAVEL_ARRIVING_LINE_PLARTICLE_PLAY, () => LineParticle.Restart())
        .OnExit(StopCameraShake)
        .OnExit(() => TellHero(eStateMachineMessage.EndWaypointArriving))
        .On(WaitTimeFinished, PlayerOn);

    private void Stir(AudioID sound)
    {
        AudioManager.Play(sound);
        DustParticle.Play();
    }

    protected static void TellHero(eStateMachineMessage message) => MainCharacter.Instance!.StateMachine.InterpretMessage(message);

    /// <param name="duration">Seconds.</param>
    public void StartCameraShake(float duration) => GameCamera.Instance!.CameraShake.StartShake(Shake with { Duration = duration });

    public static void StopCameraShake() => GameCamera.Instance!.CameraShake.StopShake();

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        AskForClip("TravelGoing", FRAME_TRAVEL_GOING_START_CAMERA_SHAKE, complain);
        AskForClip("TravelArriving", FRAME_TRAVEL_ARRIVING_LINE_PLARTICLE_PLAY, complain);
        if (Find<InteractableGameObject>() is null) complain($"{GetType().Name} needs an InteractableGameObject beside it");
        if (Find<SpawnPlace>() is null) complain($"{GetType().Name} needs a SpawnPlace beside it, where the hero arrives");
    }
}
