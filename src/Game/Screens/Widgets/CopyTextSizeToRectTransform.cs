/// <summary>Makes a background as large as the text on it.</summary>
public sealed class CopyTextSizeToRectTransform : Behaviour
{
    private const float DELAY = 0.1f;                                    // seconds, until the text has been written
    private static readonly Vector2 sMargin = new(100, 24);              // units, both sides together

    [Content] private UiText _textToCopySize = null!;
    [Content] private UiRect _rectToPasteSize = null!;

    private SchedulePayload? mWaiting;

    protected override void OnFirstFrame() => mWaiting = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, Copy, 1, DELAY);
    protected override void OnDestroyed() => mWaiting?.Stop();

    private void Copy() => _rectToPasteSize.Size = _textToCopySize.TextSize + sMargin;
}
