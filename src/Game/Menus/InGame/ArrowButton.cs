/// <summary>An arrow beside a slider or a choice. It lights up when keys do what it does.</summary>
public sealed class ArrowButton : Behaviour
{
    private const float BLINK_SELECTED_SPRITE_DURATION = 0.15f;          // seconds

    [Content] private Sprite _defaultSprite = null!;
    [Content] private Sprite _selectedSprite = null!;

    private Tween? mBlink;

    public void Blink()
    {
        SetSprite(isDefault: false);
        mBlink?.Cancel();
        mBlink = World.Tweens.Call(this, BLINK_SELECTED_SPRITE_DURATION, () => SetSprite(isDefault: true));
    }

    public void SetSprite(bool isDefault)
    {
        if (Find<UiImage>() is { } image) image.Sprite = isDefault ? _defaultSprite : _selectedSprite;
    }
}
