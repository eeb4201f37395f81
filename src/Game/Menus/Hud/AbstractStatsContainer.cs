/// <summary>Shows a strength of the hero. When it grows, the screen that says so borrows it, and gives it back afterwards.</summary>
public abstract class AbstractStatsContainer : Behaviour
{
    private UiRect mRectTransform = null!;
    private SceneObject? mOriginalParent;
    private Vector2 mOriginalPosition;
    private Vector3 mOriginalLocalScale;

    protected virtual void InternalAwake() { }

    /// <summary>Of what it shows, from its own place eastwards; canvas units.</summary>
    protected abstract float Middle { get; }

    /// <summary>Shows how it grows.</summary>
    public abstract void UpgradeStats(Action onUpgradeAnimationFinished);

    protected override void OnCreated()
    {
        InternalAwake();
        mRectTransform = Find<UiRect>()!;
        (mOriginalParent, mOriginalPosition, mOriginalLocalScale) = (Object.Parent, mRectTransform.AnchoredPosition, Object.LocalScale);
    }

    /// <param name="parent">What borrows it, and has it in its middle; null gives it back.</param>
    public void SetOriginalPositionAndLocalScale(SceneObject? parent)
    {
        Object.SetParent(parent ? parent : mOriginalParent);
        mRectTransform.AnchoredPosition = parent && parent.Find<UiRect>() is { } frame ? new(frame.Width / 2 - Middle, -frame.Height / 2) : mOriginalPosition;
        Object.LocalScale = mOriginalLocalScale;
    }
}
