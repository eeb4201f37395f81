namespace vorel.Corvane.Views.LayerSystemViews;

/// <summary>The mark on what is new. It swells, shrinks and rests, over and over, as long as it is shown.</summary>
public sealed class NewAdviseIcon : Behaviour
{
    private const float SWELL_TIME = 0.5f, SHRINK_TIME = 0.2f, TIME_TO_WAIT_TO_ANIMATE = 0.5f;       // seconds
    private const float SWOLLEN = 1.3f;

    private double? mStartedAt;

    protected override void OnEnabled() => StartAnimating();
    protected override void OnDisabled() => StopAnimating();

    public void StartAnimating() => mStartedAt ??= Clock.Now;

    public void StopAnimating() => (mStartedAt, Object.LocalScale) = (null, Vector3.One);

    protected override void OnFrame()
    {
        if (mStartedAt is not { } start) return;
        float time = (float)((Clock.Now - start) % (SWELL_TIME + SHRINK_TIME + TIME_TO_WAIT_TO_ANIMATE));
        float scale = float.Lerp(1, SWOLLEN, time < SWELL_TIME ? time / SWELL_TIME : Math.Max(0, 1 - (time - SWELL_TIME) / SHRINK_TIME));
        Object.LocalScale = new(scale, scale, 1);
    }
}
