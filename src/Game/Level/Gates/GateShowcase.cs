using vorel.Corvane.Characters;
using static vorel.Utils.GameTimeScheduler;

/// <summary>Which changes of a gate the camera shows.</summary>
public enum ShownChanges
{
    None,
    All,
    /// <summary>The first that the player wouldn't see from where he is.</summary>
    OffScreen,
    /// <summary>Feet have opened it, and it was shown. It will be once more when boxes open it for good.</summary>
    OpenedByBoxes,
}

/// <summary>
/// Shows a gate to the player: as soon as the hero has ended his blow, time stops, the camera goes there, and comes back when the gate says so.
/// A gate in another room is reached through the dark. There is one camera, so showcases take turns.
/// In a fight the player keeps the control: what opens before his eyes just opens, and the rest is shown after the fight, unless it is timed.
/// </summary>
public sealed class GateShowcase(Behaviour gate, CustomCurve curve)
{
    private const float CAMERA_FOLLOW_TIME = 1;                  // seconds for each way
    private const float LONG_WAY = 600, SHORTEST_TIME = 0.2f;    // units; share of the time for a way that is hardly seen
    private const float CAMERA_BUSY_RETRY = 0.05f;               // seconds
    private const float PUFF_TIME = 0.6f;                        // seconds: of a beaten enemy, and of the coins that it drops
    private const float BLAST_TIME = 0.8f;                       // seconds

    private static readonly List<GateShowcase> sWaiting = [];
    private static GateShowcase? sRunning;

    private Action? mOnArrived;
    private SchedulePayload? mPreOpenDelaySchedule;
    private bool mWaitsForPeace;
    private double mLastBlast;                                   // before it took the control: others may follow for long
    private SubArea? mOtherRoom;                                 // null when the gate is in the hero's
    private Vector3? mOldCameraFocusedPosition;                  // null until time has stopped

    static GateShowcase() => ProcessState.OnReset(() =>
    {
        sWaiting.Clear();
        sRunning = null;
    });

    /// <summary>The camera follows the hero again.</summary>
    public event Action? Finished;

    /// <summary>Seconds before the camera sets out.</summary>
    public float Delay { get; init; } = 0.3f;

    /// <summary>The looping sounds that go on while the others wait. Without it, all go on.</summary>
    public Func<IEnumerable<SoundHandle>>? AudiosPauseException { get; init; }

    /// <summary>It begins only when dialogs, cards and windows have closed.</summary>
    public bool WaitsForScreens { get; init; } = true;

    /// <summary>The camera comes back to the hero, not to where it was.</summary>
    public bool ReturnsToHero { get; set; }

    public ShownChanges Shown { get; set; }

    /// <summary>The camera has arrived, or the player sees the gate from where he is; and it waits for <see cref="Return"/>.</summary>
    public bool IsWatching { get; private set; }

    /// <summary>From the moment that one takes the control from the player until he has it back.</summary>
    public static bool IsRunning => sRunning is not null;

    private static GameCamera Camera => GameCamera.Instance!;

    /// <summary>In stopped time it would hang there: the hero in mid-swing, his slash or hook, an enemy's last puff.</summary>
    private static bool IsBlowInTheAir => Clock.Now - AbstractEnemy.LastDeath < PUFF_TIME
        || MainCharacter.Instance.Alive() is { } hero
            && (hero.AttacksInScene.Count > 0 || hero.StateMachine.CurrentState is AbstractVudOverState_Attacking or VudOverState_Rolling or VudOverState_Fishing);

    /// <summary>Whether the camera shows a change that happens now. One that comes while it is on its way or there is shown with the first.</summary>
    /// <param name="isNews">False for a timed gate that shuts again, or opens in a fight: it can't wait for the end.</param>
    public bool Shows(bool isNews = true) =>
        Shown == ShownChanges.All || mOnArrived is not null || IsWatching || isNews && Shown == ShownChanges.OffScreen && !IsInSight;

    public bool IsInSight => Camera.Sees(gate.Object.Position);

    /// <param name="waitsForPeace">Not for what belongs to a fight itself: the gate that locks the hero in.</param>
    public void Show(Action onArrived, bool waitsForPeace = false)
    {
        if (IsWatching)
        {
            onArrived();
            return;
        }
        bool isOnItsWay = mOnArrived is not null;
        mWaitsForPeace = waitsForPeace && (mWaitsForPeace || !isOnItsWay);
        mOnArrived += onArrived;
        if (isOnItsWay) return;
        sWaiting.Add(this);
        if (IsHeldUpByFight) Retry(BeginNext);                   // the enemy whose death opens the gate counts until the end of this frame
        else BeginNext();
    }

    private static void BeginNext()
    {
        if (sRunning is not null || sWaiting is not [var first, ..]) return;
        // A second move of the camera would drop the arrival of the first: a change of rooms.
        if (sWaiting.Find(static waiting => waiting.CanStopTime && !waiting.IsHeldUpByFight) is { } next) next.Begin();
        else if (sWaiting.Find(static waiting => waiting.IsHeldUpByFight && waiting.IsInSight) is { } seen) seen.ShowWithoutCamera();
        else first.Retry(BeginNext);
    }

    /// <summary>Not while a cinematic has the control: it may wait for this gate.</summary>
    private bool IsHeldUpByFight => mWaitsForPeace && Fight.IsOn && MainCharacter.Instance.Alive() is { IsWithoutControl: false };

    private void ShowWithoutCamera()
    {
        sWaiting.Remove(this);
        Arrive();
        BeginNext();
    }

    private bool CanStopTime => !Camera.IsMoving && !(WaitsForScreens && IsScreenOpen) && MainCharacter.Instance.Alive() is not { IsDying: true };

    /// <summary>Screens close on the game's time, and their pause holds the bars: the two would wait for each other for ever, or a window stay half faded.</summary>
    private static bool IsScreenOpen => PhysicsPauseManager.Instance.IsPaused || DialogManager.IsDialogHappening || LayerManager.Instance.AreLayersMoving;

    private void Retry(Action action) => gate.After(CAMERA_BUSY_RETRY, action, ScheduleType.TimeScaleIndependent);

    private void Begin()
    {
        sWaiting.Remove(sRunning = this);
        mLastBlast = Attack_BombExplosion.LastBlast;
        OnScreenController.HideStacked(gate);                    // he ends what he does, and begins nothing new
        StopTime();
    }

    private void StopTime()
    {
        if (IsBlowInTheAir || Clock.Now - mLastBlast < BLAST_TIME || !CanStopTime)
        {
            Retry(StopTime);
            return;
        }
        Camera.Detach();
        TimeScalePauseManager.Instance.Pause();
        MainCharacter.Instance.Alive()?.SetBreathingInStoppedTime(true);
        if (AudiosPauseException is not null) AudioManager.Instance.PauseAudioGameplay(AudiosPauseException(), onlyLoopAudio: true);

        var rooms = SubAreaManager.Instance!;
        var room = rooms.GetSubAreaOfRespectivePosition(gate.Object);
        mOtherRoom = room == rooms.CurrentSubArea ? null : room;
        mOldCameraFocusedPosition = ReturnsToHero ? Camera.PlaceToShow(MainCharacter.Instance!.Position) : Camera.Position;
        var target = Camera.PlaceToShow(gate.Object.Position, room);
        if (mOtherRoom is { } other) JumpInTheDark(target, other.ActivateObjects, Arrive);
        else mPreOpenDelaySchedule = gate.After(Delay, () => Glide(target, Arrive), ScheduleType.TimeScaleIndependent);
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
        if (Shown == ShownChanges.OffScreen) Shown = ShownChanges.None;
        if (sRunning != this)
        {
            Finished?.Invoke();
            return;
        }
        var back = mOldCameraFocusedPosition!.Value;
        if (mOtherRoom is { } other) JumpInTheDark(back, () => other.SleepObjects(SubAreaManager.Instance!.CurrentSubArea!), End);
        else Glide(back, End);
    }

    private void End()
    {
        // An attack that time stopped in the middle would land as soon as the HUD is back, before the player has found himself again.
        if (Fight.IsHeroHunted && MainCharacter.Instance.Alive() is { IsDying: false, IsTeleportingByHatch: false } hero) hero.StayInvulnerableByDamage();
        ReleaseLocks();
        Camera.Attach(attachInstantly: false);
        Finished?.Invoke();
        BeginNext();
    }

    private void ReleaseLocks()
    {
        sRunning = null;
        OnScreenController.ShowStacked(gate);
        if (mOldCameraFocusedPosition is null) return;
        mOldCameraFocusedPosition = null;
        if (AudiosPauseException is not null) AudioManager.Instance.UnpauseAudioGameplay();
        TimeScalePauseManager.Instance.Resume();
        MainCharacter.Instance.Alive()?.SetBreathingInStoppedTime(false);
    }

    /// <summary>The gate goes, with its scene: the next one must not begin with time standing still.</summary>
    public void Abort()
    {
        sWaiting.Remove(this);
        if (sRunning == this) ReleaseLocks();
    }

    public void SetPaused(bool isPaused) => mPreOpenDelaySchedule?.Paused = isPaused;

    /// <summary>Most gates stand close by: the player would wait a second for a picture that hardly moves.</summary>
    private void Glide(Vector3 target, Action then)
    {
        float share = (target - Camera.Position).RemoveY().Length() / LONG_WAY;
        Camera.MoveTo(target, CAMERA_FOLLOW_TIME * Math.Clamp(share, SHORTEST_TIME, 1), curve, then, ignoreY: true);
    }

    private void JumpInTheDark(Vector3 target, Action inTheDark, Action then) => Fade(AbstractFadeView.Mode.FadeIn, () =>
    {
        inTheDark();
        Camera.Position = target;
        Fade(AbstractFadeView.Mode.FadeOut, then);
    });

    private void Fade(AbstractFadeView.Mode mode, Action then) =>
        AbstractFadeView.CreateAndShow<BlackFadeView>(mode, withSaveSymbol: false)?.FadeEnded += () =>
        {
            if (gate) then();
        };
}
