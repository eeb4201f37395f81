namespace vorel.Corvane.Characters;

/// <summary>Counts how many blows a shield still takes. Left in peace for a while, it recovers.</summary>
public sealed class Stamina(float timeBeforeRestoring, float maxStamina, float staminaIncreasePerStep, Action onStaminaEqualsOrBelowZero, Action onStaminaIsFull)
{
    private const float STEP = 0.1f;                             // seconds

    private SchedulePayload? mStartRestoringSchedule, mRestoringSchedule;
    private readonly float mMaxStamina = maxStamina;
    private float mStamina = maxStamina;

    public float GetStamina() => mStamina;

    /// <summary>Used up, it is full again at once: whoever owns it has paid for that.</summary>
    public void DecreaseStamina(float value)
    {
        mStamina -= value;
        if (mStamina <= 0)
        {
            onStaminaEqualsOrBelowZero();
            mStamina = mMaxStamina;
        }
        StopSchedules();
        mStartRestoringSchedule = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, StartRestoring, 1, timeBeforeRestoring);
    }

    private void StartRestoring() => mRestoringSchedule = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, Restore, STEP);

    private void Restore()
    {
        mStamina += staminaIncreasePerStep;
        if (mStamina < mMaxStamina) return;
        mStamina = mMaxStamina;
        mRestoringSchedule?.Stop();
        onStaminaIsFull();
    }

    /// <summary>Its owner goes away.</summary>
    public void StopSchedules()
    {
        mStartRestoringSchedule?.Stop();
        mRestoringSchedule?.Stop();
    }
}
