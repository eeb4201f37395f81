using System.Diagnostics.CodeAnalysis;
using vorel.Corvane.Characters;
using static PropStateMachine.eStateMachineMessage;
using static vorel.Corvane.Props.ScriptedSequence;

namespace vorel.Corvane.Props;

/// <summary>
/// The whirlpool: the hero discovers it by coming near, and travels from it to all others that he knows. It is also a checkpoint, chosen
/// whenever he steps onto it.
/// </summary>
public sealed partial class WaypointInteractable : AbstractTravelProp, IInteractable, ICheckpoint
{
    private const int FRAME_FIRST_ACTIVATION_START_CAMERA_SHAKE = 3, FRAME_FIRST_ACTIVATION_EXPLOSION_PLARTICLE_PLAY = 61, FRAME_FIRST_ACTIVATION_DUST_PLARTICLE_PLAY = 125;
    private const float FIRST_ACTIVATION_CAMERA_SHAKE_DURATION = 38 / 60f;       // seconds
    private const int PRIORITY_TO_INTERACTABLE = 3;

    private static readonly TimeSpan sTimeBetweenReminders = TimeSpan.FromMinutes(30);

    [Content("of the camera's move to it")] private CustomCurve? _cameraCurve;
    [Content("the lesson at the first waypoint of a game; sheet Other")] private DialogProperties[] _dialog = [];

    private readonly PropStateKey mFirstActivation = new("FIRST_ACTIVATION"), mTutorialActivation = new("TUTORIAL_ACTIVATION");

    [Content("says that there is something to do in the hub, whose name fills the gap")] public DialogProperties[] HubReminderDialog { get; private set; } = [];
    [Content("when it is discovered")] public ParticleEmitter ExplosionParticle { get; private set; } = null!;

    public char SpawnPointLetter => Find<SpawnPlace>()!.Letter;
    public bool IsInvisible => false;
    public CheckpointSerializable? CheckpointInformation => field ??= GameStateManager.ActiveGameState?.TryGetCheckpointInformation(this);

    protected override CustomCameraShake.Properties Shake => CustomCameraShake.Properties.WAYPOINT_SHAKE;

    private static GameState Game => GameStateManager.ActiveGameState!;

    /// <summary>The first city that the hero knows, or else the last camp.</summary>
    public static AreaData? Hub =>
        Game.KnownWaypoints.Find(area => area.AreaType == AreaTypes.City) ?? Game.KnownWaypoints.FindLast(area => area.AreaType == AreaTypes.Camp);

    // ---- states

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = CheckpointInformation is null ? Deactivated : Activated;
        return
        [
            State(Deactivated, "Deactivated")
                .On(EnteredWaypointDiscoverRange, () => Game.HasSeenTutorial(GameState.TutorialIDs.Waypoint) ? mFirstActivation : mTutorialActivation)
                .On(Arriving, TravelLooping),
            Activation(mFirstActivation, ActivationSequence)
                .On(WaitTimeFinished, () => InteractableObject.IsInsideInteractableRange ? PlayerOn : Activated),
            Activation(mTutorialActivation, Tutorial).Endless()
                .On(EnteredWaypoint, PlayerOn),
            PlayerOnState("PlayerOn").OnEnter(Choose)
                .On(LeftWaypoint, Activated),
            ActivatedState()
                .On(EnteredWaypoint, PlayerOn)
                .On(EnteredWaypointDiscoverRange, RemindOfHub),
            GoingState().OnExit(FinishTravel),
            LoopingState().OnEnter(() => Game.SetLastSpawn(AreaData.CurrentArea(), SpawnPointLetter)),
            ArrivingState(),
        ];
    }

    private PropState Activation(PropStateKey key, Func<IEnumerator<Wait>> sequence) => State(key, "FirstActivation")
        .OnEnter(() =>
        {
            World.Tasks.Start(sequence(), this);
            AudioManager.Play(AudioID.Interface_Portal_Activate);
        })
        .AtFrame(FRAME_FIRST_ACTIVATION_START_CAMERA_SHAKE, () => StartCameraShake(FIRST_ACTIVATION_CAMERA_SHAKE_DURATION))
        .AtFrame(FRAME_FIRST_ACTIVATION_EXPLOSION_PLARTICLE_PLAY, () => ExplosionParticle.Restart())
        .AtFrame(FRAME_FIRST_ACTIVATION_DUST_PLARTICLE_PLAY, () => DustParticle.Play())
        .On(Travel, TravelGoing);

    private void Choose()
    {
        if (CheckpointInformation?.State != CheckpointSerializable.States.Active_Chosen) ShowBanner("WAYPOINT");
        Record();
    }

    /// <summary>The area must be known before the save: a waypoint that is saved as found can't be discovered again.</summary>
    private void Record()
    {
        Game.AddWaypoint(AreaData.CurrentArea());
        Game.ActiveChosenCheckpoint(this, canSave: true);
    }

    // ---- discovery

    private IEnumerator<Wait> ActivationSequence()
    {
        yield return Wait.For(World.Tasks.Start(Showcase(), this));
        if (CheckForHubQuests(out var hub)) yield return Say(ReminderOf(hub));
        GiveControlBack(this);
        ShowHero();
    }

    private IEnumerator<Wait> Showcase()
    {
        TakeControl(this);
        ShowPlace(Object.Position, _cameraCurve);
        yield return Wait.Seconds(1);
        Record();
        yield return Wait.Seconds(0.5f);
        StopCameraShake();
        ShowBanner("WAYPOINT_NEW");
        yield return Wait.Seconds(2.5f);
    }

    // ---- the reminder of the hub

    private PropStateKey RemindOfHub()
    {
        if (!CheckForHubQuests(out var hub)) return Activated;
        MainCharacter.Instance!.StopRunner();
        Say(ReminderOf(hub));
        return Activated;
    }

    private DialogProperties[] ReminderOf(AreaData hub)
    {
        foreach (var line in HubReminderDialog) line.SetStringToReplace(hub.Name);
        return HubReminderDialog;
    }

    /// <summary>True when a task waits in a place of the hub's kind; it then stays false for half an hour.</summary>
    public static bool CheckForHubQuests([NotNullWhen(true)] out AreaData? hub)
    {
        hub = Hub;
        if (MainCharacter.Instance!.StateMachine.CurrentState is VudOverState_WaitingCinematics or VudOverState_AutoWalking or VudOverState_WaypointArriving or VudOverState_WaypointGoing) return false;
        if (hub is null || hub == AreaData.CurrentArea() || WallClock.LocalNow - Game.HubReminderLastPlayed < sTimeBetweenReminders || !HasOpenTaskIn(hub.AreaType)) return false;
        Game.HubReminderLastPlayed = WallClock.LocalNow;
        return true;
    }

    private static bool HasOpenTaskIn(AreaTypes kind) => Game.ActiveQuestProgresses.Exists(progress => progress.Data.Tasks.Any(task =>
        task is not (null or TaskFishTournamentData) && !progress.IsCurrentTaskComplete(task) && task.TaskAreas is [var first, ..] && first.AreaType == kind));

    // ---- travel

    public int GetPriority() => PRIORITY_TO_INTERACTABLE;

    public bool TryPlayerInteracted()
    {
        OnPlayerInteracted();
        return true;
    }

    public void OnPlayerInteracted() => ControllerHUD.Instance.OpenWaypointMenu(this);

    public bool ObjectFocusIn()
    {
        StateMachine.InterpretMessage(EnteredWaypoint);
        return true;
    }

    public bool ObjectFocusOut()
    {
        StateMachine.InterpretMessage(LeftWaypoint);
        return true;
    }

    /// <summary>Changes the scene when the departure has ended.</summary>
    public Action? OnTravelFinished { get; private set; }

    public void AnimateGoing(Action onGoingFinished)
    {
        OnTravelFinished = onGoingFinished;
        StateMachine.InterpretMessage(EnteredWaypoint);  // a hero who was sent here from farther away
        StateMachine.InterpretMessage(Travel);
    }

    private void FinishTravel()
    {
        var finished = OnTravelFinished;
        OnTravelFinished = null;
        finished?.Invoke();
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        AskForClip("FirstActivation", FRAME_FIRST_ACTIVATION_DUST_PLARTICLE_PLAY, complain);
        if (FindBelow<WaypointTrigger>() is null) complain("nobody can discover it: it needs a trigger with a WaypointTrigger");
    }
}

/// <summary>On the trigger in which the hero discovers the waypoint above it.</summary>
public sealed class WaypointTrigger : Behaviour
{
    private WaypointInteractable? WaypointOwner => FindAbove<WaypointInteractable>();

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.HeroFeet() && WaypointOwner) WaypointOwner.StateMachine.InterpretMessage(EnteredWaypointDiscoverRange);
    }
}
