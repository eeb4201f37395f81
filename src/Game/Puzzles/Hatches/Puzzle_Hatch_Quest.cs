/// <summary>Keeps the hatch beside it under fog until a quest has come far enough, and then shows the player how the fog lifts.</summary>
public sealed class Puzzle_Hatch_Quest : Behaviour, IQuestHatch
{
    private const float WATCHING_TIME = 1;                       // real seconds

    [Content("the fog lifts when this quest begins")] private QuestData? _begun;
    [Content("or when this one is done")] private QuestData? _done;
    [Content] private CustomCurve _cameraCurve = new(Curve.EaseInOut);

    private GateShowcase mShowcase = null!;

    public event Action? GateCameraMovementFinished;

    public QuestPoint QuestPoint => _begun is null ? new(QuestStates.Completed, _done!) : new(QuestStates.Running, _begun);
    public bool IsHidden => Fog.IsHidden;

    private HatchFog Fog => Find<HatchFog>()!;

    protected override void OnPlaced(Action<string> complain)
    {
        if (_begun is null == _done is null) complain("a hidden hatch names one quest, as \"begun\" or as \"done\"");
    }

    protected override void OnCreated()
    {
        mShowcase = new(this, _cameraCurve) { AudiosPauseException = () => [], WaitsForScreens = false };      // the quest has put its dialog aside
        mShowcase.Finished += () => GateCameraMovementFinished?.Invoke();
        if (QuestPoint.HasMetConditions(checkIfPassCondition: true)) return;
        Fog.Hide();
        QuestSystemManager.EvtAnyQuestUpdated += OnQuestUpdated;
    }

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= OnQuestUpdated;
        mShowcase.Abort();
    }

    private void OnQuestUpdated(QuestProgress progress)
    {
        if (!QuestPoint.HasMetConditions(checkIfPassCondition: true)) return;
        QuestSystemManager.EvtAnyQuestUpdated -= OnQuestUpdated;
        QuestSystemManager.EnqueueHatch(this, progress);
    }

    public void CallAnimation() => mShowcase.Show(() =>
    {
        AudioManager.Play(AudioID.Puzzle_QuestHatch_Unveiled, Object.Position);
        Fog.Expose();
        this.After(WATCHING_TIME, mShowcase.Return, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    });
}
