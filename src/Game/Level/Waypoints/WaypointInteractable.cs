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
    private const int FRAME_ACTIVATION_SHAKE = 3, FRAME_ACTIVATION_EXPLOSION = 61, FRAME_ACTIVATION_DUST = 125, ACTIVATION_SHAKE_FRAMES = 38;

    private static readonly TimeSpan sTimeBetweenReminders = TimeSpan.FromMinutes(30);

    [Content("of the camera's move to it")] private CustomCurve? _cameraCurve;
    [Content("said when the first waypoint of a game is discovered; sheet Other")] private DialogProperties[] _dialog = [];
    [Content("says that a quest waits in the hub, whose name fills the gap")] private DialogProperties[] _hubReminderDialog = [];

    private readonly PropStateKey mFirstActivation = new("FIRST_ACTIVATION"), mTutorialActivation = new("TUTORIAL_ACTIVATION");
    private Action? mOnTravelFinished;

    [Content("when it is discovered")] public ParticleEmitter ExplosionParticle { get; private set; } = null!;

    public char SpawnPointLetter => Find<SpawnPlace>()!.Letter;
    public bool IsInvisible => false;
    public CheckpointSerializable? CheckpointInformation => field ??= GameStateManager.ActiveGameState?.TryGetCheckpointInformation(this);

    protected override CustomCameraShake.Properties Shake => CustomCameraShake.Properties.WAYPOINT_SHAKE;

    private static GameState Game => GameStateManager.ActiveGameState!;

    /// <summary>The first city that the hero knows, or else the last camp.</summary>
    public static AreaData? Hub =>
        Game.KnownWaypoints.Find(area => area.AreaType == AreaTypes.City) ?? Game.KnownWaypoints.FindLast(area => area.AreaType == AreaTypes.Camp);

    /// <summary>The lesson ends with a trip to the hub, so it can't be given there, nor in a place that becomes the hub by this discovery.</summary>
    private static bool IsTutorialDue => !Game.HasSeenTutorial(GameState.TutorialIDs.Waypoint) && Hub is not null && !IsHub(AreaData.CurrentArea());

    private static bool IsHub(AreaData area) => area.AreaType is AreaTypes.City or AreaTypes.Camp;

    // ---- states

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = CheckpointInformation is null ? Deactivated : Activated;
        return
        [
            State(Deactivated, "Deactivated")
                .On(EnteredWaypointDiscoverRange, () => IsTutorialDue && Game.KnownWaypoints.TrueForAll(IsHub) ? mTutorialActivation : mFirstActivation)
                .On(Arriving, TravelLooping),
            Activation(mFirstActivation, FindReminder),
            Activation(mTutorialActivation, () => _dialog),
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

    private PropState Activation(PropStateKey key, Func<DialogProperties[]> findLines) => State(key, "FirstActivation")
        .OnEnter(() =>
        {
            World.Tasks.Start(ActivationSequence(findLines), this);
            AudioManager.Play(AudioID.Interface_Portal_Activate);
        })
        .AtFrame(FRAME_ACTIVATION_SHAKE, () => StartCameraShake(PropState.ConvertFrameToSeconds(ACTIVATION_SHAKE_FRAMES)))
        .AtFrame(FRAME_ACTIVATION_EXPLOSION, () => ExplosionParticle.Restart())
        .AtFrame(FRAME_ACTIVATION_DUST, () => DustParticle.Play())
        .On(WaitTimeFinished, () => InteractableObject.IsInsideInteractableRange ? PlayerOn : Activated)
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

    private IEnumerator<Wait> ActivationSequence(Func<DialogProperties[]> findLines)
    {
        TakeControl(this);
        ShowPlace(Object.Position, _cameraCurve);
        yield return Wait.Seconds(1);
        Record();
        yield return Wait.Seconds(0.5f);
        StopCameraShake();
        ShowBanner("WAYPOINT_NEW");
        yield return Wait.Seconds(2.5f);
        if (findLines() is { Length: > 0 } lines) yield return Say(lines);
        GiveControlBack(this);
        ShowHero();
    }

    // ---- the reminder of the hub

    private PropStateKey RemindOfHub()
    {
        if (FindReminder() is not { Length: > 0 } lines) return Activated;
        MainCharacter.Instance!.StopRunner();
        Say(lines);
        return Activated;
    }

    /// <returns>Nothing if it needs none now.</returns>
    private DialogProperties[] FindReminder()
    {
        if (!CheckForHubQuests(out var hub)) return [];
        foreach (var line in _hubReminderDialog) line.SetStringToReplace(hub.Name);
        return _hubReminderDialog;
    }

    /// <summary>True when a task waits in a place of the hub's kind, and the hero has time to hear of it; it then stays false for half an hour.</summary>
    public static bool CheckForHubQuests([NotNullWhen(true)] out AreaData? hub)
    {
        hub = Hub;
        if (Fight.IsOn || MainCharacter.Instance!.StateMachine.CurrentState is not (VudOverState_Idle or VudOverState_Rolling)) return false;
        if (hub is null || hub == AreaData.CurrentArea() || WallClock.LocalNow - Game.HubReminderLastPlayed < sTimeBetweenReminders || !HasOpenTaskIn(hub.AreaType)) return false;
        Game.HubReminderLastPlayed = WallClock.LocalNow;
        return true;
    }

    private static bool HasOpenTaskIn(AreaTypes kind) => Game.ActiveQuestProgresses.Exists(progress => progress.Data.Tasks.Any(task =>
        task is not (null or TaskFishTournamentData) && task.IsDue && task.TaskAreas is [var first, ..] && first.AreaType == kind));

    // ---- travel

    public int GetPriority() => 3;

    public bool TryPlayerInteracted()
    {
        ControllerHUD.Instance.OpenWaypointMenu(this);
        if (IsTutorialDue && Menu.IsOpen) BeginTutorial();
        return true;
    }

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

    /// <param name="onGoingFinished">Changes the scene.</param>
    public void AnimateGoing(Action onGoingFinished)
    {
        mOnTravelFinished = onGoingFinished;
        StateMachine.InterpretMessage(EnteredWaypoint);  // a hero who was sent here from farther away
        StateMachine.InterpretMessage(Travel);
    }

    private void FinishTravel()
    {
        var finished = mOnTravelFinished;
        mOnTravelFinished = null;
        finished?.Invoke();
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        AskForClip("FirstActivation", FRAME_ACTIVATION_DUST, complain);
        if (FindBelow<WaypointTrigger>() is null) complain("nobody can discover it: it needs a trigger with a WaypointTrigger");
    }
}

/// <summary>On the trigger in which the hero discovers the waypoint above it.</summary>
public sealed class WaypointTrigger : Behaviour
{
    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.Object.Layer == NewConstants.LayerNumbers.PLAYER_SCENE && touch.Other.Hero())
            FindAbove<WaypointInteractable>()?.StateMachine.InterpretMessage(EnteredWaypointDiscoverRange);
    }
}
