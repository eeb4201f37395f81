namespace vorel.Utils;

/// <summary>Does something once, after a while that nobody can foresee.</summary>
public sealed class RandomTimeActionMaker : Behaviour
{
    [Content("seconds")] private float _maximumDelayTime = 1;

    private SchedulePayload? mWaiting;

    public Action? DoActionDelegate { get; set; }

    protected override void OnFirstFrame() =>
        mWaiting = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, DoActionDelegate, 1, RandomSource.Range(0, _maximumDelayTime));

    protected override void OnDestroyed() => mWaiting?.Stop();
}
