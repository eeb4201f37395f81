/// <summary>Makes a background as large as the text on it.</summary>
public sealed class CopyTextSizeToRectTransform : Behaviour
{
    private const float DELAY = 0.1f;                                    // seconds, until the text has been written
    private static readonly Vector2 sMargin = new(100, 24);              // units, both sides together

    [Content] private UiText _textToCopySize = null!;
    [Content] private UiRect _rectToPasteSize = null!;

    protected override void OnFirstFrame() => this.After(DELAY, Copy);

    private void Copy() => _rectToPasteSize.Size = _textToCopySize.TextSize + sMargin;
}
