using vorel.Utils.Animations;

/// <summary>On the shadow of somebody who comes, goes or digs himself in.</summary>
public sealed class ShadowWithFade : Behaviour
{
    private SpriteRenderer? mShadow;
    private GameobjectAlphaAnimation? mShadowAnimation;

    protected override void OnCreated() => mShadow = Find<SpriteRenderer>();

    public void SetAlpha(float alpha)
    {
        if (mShadow) mShadow.Color = mShadow.Color.WithAlpha(alpha);
    }

    /// <param name="mode">Here, fading in makes the shadow appear.</param>
    /// <param name="duration">Seconds.</param>
    public AbstractCodeAnimation? Fade(AbstractFadeView.Mode mode, float duration)
    {
        if (!mShadow) return null;
        StopFade(mShadowAnimation);
        float from = mode == AbstractFadeView.Mode.FadeIn ? 0 : 1;
        mShadowAnimation = new([duration], [1 - from], from, loop: false);
        CodeAnimationManager.Instance.ActivateAnimation(mShadowAnimation, [Object]);
        return mShadowAnimation;
    }

    /// <summary>The shadow stays as it is.</summary>
    public void StopFade(AbstractCodeAnimation? shadowAnimation)
    {
        if (shadowAnimation is not null) CodeAnimationManager.Instance.Alive()?.StopAndRemoveAnimation(shadowAnimation);
    }
}
