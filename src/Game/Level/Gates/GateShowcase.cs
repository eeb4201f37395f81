using vorel.Corvane.Characters;
using static vorel.Utils.GameTimeScheduler;

/// <summary>
/// Shows a gate to the player: time stops, the camera goes there, and comes back when the gate says so. A gate in another room is reached
/// through the dark. There is one camera, so showcases take turns.
/// </summary>
public sealed class GateShowcase(Behaviour gate, CustomCurve curve)
{
    public const float PRE_OPEN_DELAY_TIME = 0.3f;               // seconds
    private const float CAMERA_FOLLOW_TIME = 1, CAMERA_TIME_IN_THE_DARK = 0.001f;        // seconds for each way
    private const float CAMERA_BUSY_RETRY = 0.05f;               // seconds

    private static readonly List<GateShowcase> sWaiting = [];
    private static GateShowcase? sRunning;

    private Action? mOnArrived;
    private SchedulePayload? mPreOpenDelaySchedule;
    private SubArea? mOtherRoom;                                 // null when the gate is in the hero's

    static GateShowcase() => ProcessState.OnReset(() =>
    {
        sWaiting.Clear();
        sRunning = null;
    });

    /// <summary>The camera follows the hero again.</summary>
    public event Action? Finished;

    /// <summary>Seconds before the camera sets out.</summary>
    public float Delay { get; init; } = PRE_OPEN_DELAY_TIME;

    /// <summary>The looping sounds that go on while the others wait. Without it, all go on.</summary>
    public Func<IEnumerable<SoundHandle>>? AudiosPauseException { get; init; }

    /// <summary>It begins only when dialogs, cards and windows have closed.</summary>
    public bool WaitsForScreens { get; init; } = true;

    /// <summary>The camera comes back to the hero, not to where it was.</summary>
    public bool ReturnsToHero { get; set; }

    /// <summary>The camera has arrived, and waits for <see cref="Return"/>.</summary>
    public bool IsWatching { get; private set; }

    /// <summary>From the moment that one takes the control from the player until he has it back.</summary>
    public static bool IsRunning => sRunning is not null;

    private static GameCamera Camera => GameCamera.Instance!;

    public void Show(Action onArrived)
    {
        if (IsWatching)
        {
            onArrived();
            return;
        }
        bool isOnItsWay = mOnArrived is not null;
        mOnArrived += onArrived;
        if (isOnItsWay) return;
        sWaiting.Add(this);
        BeginNext();
    }

    private static void BeginNext()
    {
        if (sRunning is not null || sWaiting is not [var first, ..]) return;
        // A second move of the camera would drop the arrival of the first: a change of rooms.
        if (sWaiting.Find(static waiting => waiting.CanStopTime) is { } next) next.Begin();
        else first.Retry();
    }

    private bool CanStopTime => !Camera.IsMoving && !(WaitsForScreens && IsScreenOpen);

    /// <summary>Screens close on the game's time, and their pause holds the bars: the two would wait for each other for ever, or a window stay half faded.</summary>
    private static bool IsScreenOpen => PhysicsPauseManager.Instance.IsPaused || DialogManager.IsDialogHappening || LayerManager.Instance.AreLayersMoving;

    private void Retry() => gate.After(CAMERA_BUSY_RETRY, BeginNext, ScheduleType.TimeScaleIndependent);

    private void Begin()
    {
        sWaiting.Remove(sRunning = this);
        OnScreenController.HideStacked(gate);
        Camera.Detach();
        TimeScalePauseManager.Instance.Pause(gate);
        HideSlashes();
        if (AudiosPauseException is not null) AudioManager.Instance.PauseAudioGameplay(AudiosPauseException(), onlyLoopAudio: true);

        var rooms = SubAreaManager.Instance!;
        var room = rooms.GetSubAreaOfRespectivePosition(gate.Object);
        mOtherRoom = room == rooms.CurrentSubArea ? null : room;
        if (mOtherRoom is { } other) InTheDark(() => Wake(other), GoToGate, Arrive);
        else mPreOpenDelaySchedule = gate.After(Delay, () => GoToGate(CAMERA_FOLLOW_TIME, Arrive), ScheduleType.TimeScaleIndependent);

        void GoToGate(float time, Action then) => Camera.DetachAndFocusOnPosition(gate.Object.Position, time, zoom: default, curve, room, then);
    }

    private static void Wake(SubArea room)
    {
        room.AwakeObjects();
        room.ActivateObjects();
    }

    /// <summary>In stopped time they would hang over the hero.</summary>
    private static void HideSlashes()
    {
        var slashes = new List<Attack_Slash>();
        World.Current.FindAll(slashes);
        foreach (var slash in slashes) slash.HideUntilNextStep();
    }

    private void Arrive()
    {
        IsWatching = true;
        var onArrived = mOnArrived;
        mOnArrived = null;
        onArrived?.Invoke();
    }

    public void Return()
    {
        if (!IsWatching) return;
        IsWatching = false;
        if (mOtherRoom is { } other) InTheDark(() => other.SleepObjects(SubAreaManager.Instance!.CurrentSubArea!), GoBack, RelieveCamera);
        else GoBack(CAMERA_FOLLOW_TIME, RelieveCamera);
    }

    private void GoBack(float time, Action then)
    {
        if (ReturnsToHero) Camera.DetachAndFocusOnPosition(MainCharacter.Instance!.Position, time, zoom: default, curve, clampCurrentArea: true, then);
        else Camera.MoveTo(() => Camera.PositionBeforeDetach, time, curve, then);
    }

    private void RelieveCamera()
    {
        ReleaseLocks();
        Camera.Attach(attachInstantly: false);
        Finished?.Invoke();
        BeginNext();
    }

    private void ReleaseLocks()
    {
        sRunning = null;
        OnScreenController.ShowStacked(gate);
        if (AudiosPauseException is not null) AudioManager.Instance.UnpauseAudioGameplay();
        TimeScalePauseManager.Instance.Resume(gate);
    }

    /// <summary>The gate goes, with its scene: the next one must not begin with time standing still.</summary>
    public void Abort()
    {
        sWaiting.Remove(this);
        if (sRunning == this) ReleaseLocks();
    }

    public void SetPaused(bool isPaused) => mPreOpenDelaySchedule?.Paused = isPaused;

    private void InTheDark(Action prepare, Action<float, Action> moveCamera, Action then) => Fade(AbstractFadeView.Mode.FadeIn, () =>
    {
        prepare();
        moveCamera(CAMERA_TIME_IN_THE_DARK, () => Fade(AbstractFadeView.Mode.FadeOut, then));
    });

    private void Fade(AbstractFadeView.Mode mode, Action then) =>
        AbstractFadeView.CreateAndShow<BlackFadeView>(mode, withSaveSymbol: false)?.FadeEnded += () =>
        {
            if (gate) then();
        };
}
