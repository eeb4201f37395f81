/// <summary>Says how many coins came or went. What follows within a second is added up before the number rises and fades.</summary>
[PoolElementDescriptor("Prefabs/UI/CoinChangedValueText", 3)]
public sealed class CoinChangedValueText : Behaviour
{
    private const float TIME_UNTIL_ANIMATE = 1, RISE_TIME = 1, REST = 0.05f;      // seconds
    private const float RISE = 40;                                       // units

    private PoolElement mPoolElement = null!;
    private UiRect mTextRectTransform = null!;
    private UiText mTmpText = null!;
    private SchedulePayload? mSchedulePayload;
    private int mTotalAmount;

    /// <summary>Nothing can be added any more.</summary>
    public bool HasStartedAnimate { get; private set; }

    protected override void OnCreated()
    {
        (mPoolElement, mTextRectTransform, mTmpText) = (Find<PoolElement>()!, Find<UiRect>()!, Find<UiText>()!);
        mPoolElement.PoolElementActionFinished += _ => Stop();
    }

    // A change of scene may call it home early. While the HUD is only hidden, it must go on to its end.
    private void Stop()
    {
        mSchedulePayload?.Stop();
        HasStartedAnimate = true;
    }

    /// <param name="place">From the counter; units.</param>
    public void ConfigureAndAnimate(UiText counter, float size, Vector2 place, int value)
    {
        HasStartedAnimate = false;
        mTotalAmount = 0;
        Object.SetParent(counter.Object, keepPlace: false);
        mTextRectTransform.AnchoredPosition = place;
        mTmpText.Size = size;
        UpdateValue(value);
    }

    public void UpdateValue(int value)
    {
        mTotalAmount += value;
        mTmpText.Text = mTotalAmount >= 0 ? $"+{mTotalAmount}" : mTotalAmount.ToString();
        mTmpText.Color = GameConfigurations.Instance.TextColors.GetCustomColor(mTotalAmount >= 0 ? "blue" : "red");
        mSchedulePayload?.Stop();
        mSchedulePayload = this.After(TIME_UNTIL_ANIMATE, Rise, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    }

    private void Rise()
    {
        HasStartedAnimate = true;
        World.Tweens.Slide(mTextRectTransform, mTextRectTransform.AnchoredPosition + new Vector2(0, RISE), RISE_TIME).Unscaled();
        World.Tweens.Fade(mTmpText, 0, RISE_TIME).Unscaled();
        mSchedulePayload = this.After(RISE_TIME + REST, mPoolElement.OnPoolElementActionFinished, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    }
}
