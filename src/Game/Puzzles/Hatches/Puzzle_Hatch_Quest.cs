/// <summary>Keeps the hatch beside it under fog until a quest has come far enough, and then shows the player how the fog lifts.</summary>
public sealed class Puzzle_Hatch_Quest : Behaviour, IQuestHatch
{
    private const float WATCHING_TIME = 1;                       // real seconds

    [Content] private CustomCurve _cameraCurve = new(Curve.EaseInOut);

    private GateShowcase mShowcase = null!;

    public event Action? GateCameraMovementFinished;

    [Content("the fog lifts when quests have come so far")] public QuestPoint QuestPoint { get; private set; } = null!;

    public bool IsHidden => Fog.IsHidden;

    private HatchFog Fog => Find<HatchFog>()!;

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
