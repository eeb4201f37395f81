/// <summary>What a challenge wants to be timed.</summary>
/// <param name="Time">Seconds.</param>
public sealed record TimerViewDatapack(int Time, Action? OnTimeFinished);

/// <summary>The clock of a challenge.</summary>
public sealed class TimerScreen : Behaviour
{
    [Content] private UiText _timeText = null!;

    private TimerViewDatapack? mDatapack;
    private SchedulePayload? mTimerPayload;
    private int mCurrentTime;                                            // seconds left

    public void StartTimer(TimerViewDatapack datapack)
    {
        Object.Active = true;
        (mDatapack, mCurrentTime) = (datapack, datapack.Time);
        Write();
        mTimerPayload?.Stop();
        mTimerPayload = this.Every(1, Tick);
    }

    public void StopTimer()
    {
        mTimerPayload?.Stop();
        mDatapack = null;                                                // it would keep the whole level of the challenge
        Object.Active = false;
    }

    private void Tick()
    {
        if (--mCurrentTime > 0)
        {
            Write();
            return;
        }
        mDatapack!.OnTimeFinished?.Invoke();
        StopTimer();
    }

    private void Write() => _timeText.Text = $"{mCurrentTime / 60:00}:{mCurrentTime % 60:00}";
}
