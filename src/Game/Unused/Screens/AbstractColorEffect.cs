namespace vorel.Utils;

/// <summary>Changes colours while pressed, and brings them back exactly.</summary>
public abstract class AbstractColorEffect : ITouchableEffects
{
    /// <summary>What a darkened colour loses.</summary>
    public const float DARKENING = 100 / 255f;

    private IColorContainer[] mSpriteContainers = [], mTextContainers = [];
    private Color[] mInitialSprites = [], mInitialTexts = [];

    protected abstract Color GetFinalTextColor(Color initialColor);
    protected abstract Color GetFinalSpriteColor(Color initialColor);
    protected abstract IColorContainer[] GetSpriteContainers();
    protected abstract IColorContainer[] GetTextContainers();

    protected override void OnFirstFrame() => (mSpriteContainers, mTextContainers) = (GetSpriteContainers(), GetTextContainers());

    public override void OnTouchBegan()
    {
        mInitialTexts = Array.ConvertAll(mTextContainers, container => container.Color);
        mInitialSprites = Array.ConvertAll(mSpriteContainers, container => container.Color);
        Paint(mTextContainers, Array.ConvertAll(mInitialTexts, GetFinalTextColor));
        Paint(mSpriteContainers, Array.ConvertAll(mInitialSprites, GetFinalSpriteColor));
    }

    public override void OnTouchEnded()
    {
        Paint(mTextContainers, mInitialTexts);
        Paint(mSpriteContainers, mInitialSprites);
    }

    private static void Paint(IColorContainer[] containers, Color[] colors)
    {
        for (int i = 0; i < colors.Length; i++) containers[i].Color = colors[i];
    }
}
