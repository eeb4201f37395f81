/// <summary>Shows a strength of the hero. When it grows, the screen that says so borrows it, and gives it back afterwards.</summary>
public abstract class AbstractStatsContainer : Behaviour
{
    private UiRect mRectTransform = null!;
    private SceneObject? mOriginalParent;
    private Vector2 mOriginalPosition;
    private Vector3 mOriginalLocalScale;
    private Action? mOnUpgraded;

    protected virtual void InternalAwake() { }

    /// <summary>Of what it shows, from its own place eastwards; canvas units.</summary>
    protected abstract float Middle { get; }

    /// <summary>Shows how it grows.</summary>
    public void UpgradeStats(Action onUpgradeAnimationFinished)
    {
        mOnUpgraded = onUpgradeAnimationFinished;
        Grow();
    }

    /// <summary>It has grown, or the player doesn't wait for it.</summary>
    public void EndUpgrade()
    {
        if (mOnUpgraded is not { } tell) return;
        mOnUpgraded = null;
        OnGrown();
        tell();
    }

    /// <summary>Ends with <see cref="EndUpgrade"/>.</summary>
    protected abstract void Grow();

    protected abstract void OnGrown();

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
