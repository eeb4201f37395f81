/// <summary>The one dark sheet between the game and its menus. Whoever needs it asks for it; it goes with the last who does.</summary>
[PoolElementDescriptor("Prefabs/Views/FadeSimple", 1, skipRecharge: true)]
public sealed class FadeSimple : Behaviour
{
    private const float FADE_DURATION = 0.27f;                   // seconds

    private static SchedulePayload? sSchedule;

    private readonly Semaphore mHolders = new();
    private CanvasGroup mCanvasGroup = null!;

    static FadeSimple() => ProcessState.OnReset(() =>
    {
        (Instance, sSchedule, IsOn) = (null!, null, false);
        EventBeginBGOn = EventEndBGOn = EventBeginBGOff = EventEndBGOff = null;
    });

    public static event Action? EventBeginBGOn, EventEndBGOn, EventBeginBGOff, EventEndBGOff;

    /// <summary>There from start-up on.</summary>
    public static FadeSimple Instance { get; private set; } = null!;

    public static bool IsOn { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        Find<PoolElement>()!.CanBePushed = false;
        mCanvasGroup = FindBelow<CanvasGroup>()!;
        mCanvasGroup.Alpha = 0;
    }

    public void On()
    {
        if (IsOn) return;
        Object.Active = true;
        IsOn = true;
        EventBeginBGOn?.Invoke();
        Fade(1, () => EventEndBGOn?.Invoke());
    }

    /// <summary>For good, whoever asked for it.</summary>
    public void Off()
    {
        mHolders.NumberOfLocks = 0;
        if (!IsOn) return;
        IsOn = false;
        EventBeginBGOff?.Invoke();
        Fade(0, () => EventEndBGOff?.Invoke());
    }

    public void OnStacked(object? holder = null)
    {
        mHolders.AddLock(holder);
        if (mHolders.NumberOfLocks == 1) On();
    }

    public void OffStacked(object? holder = null)
    {
        mHolders.RemoveLock(holder);
        if (!mHolders.IsLocked) Off();
    }

    /// <summary>By whom it is held.</summary>
    public string HeldBy => $"{mHolders}";

    private void Fade(float alpha, Action ended)
    {
        World.Tweens.Cancel(Object);
        World.Tweens.Fade(mCanvasGroup, alpha, FADE_DURATION).Eased(Ease.OutCirc).Unscaled();
        sSchedule?.Stop();
        sSchedule = this.After(FADE_DURATION, ended, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    }
}
