/// <summary>A pooled piece of the dial's ring.</summary>
public abstract class MinigameCircle : Behaviour
{
    private UiImage mImage = null!;

    protected override void OnCreated() => mImage = Find<UiImage>()!;

    /// <summary>Null while a scene loads.</summary>
    public static T? Pop<T>(SceneObject container) where T : MinigameCircle
    {
        if (PoolManager.Instance.PopWithoutPoolElement<T>() is not { } circle) return null;
        circle.Object.SetParent(container, keepPlace: false);
        (circle.Object.LocalPosition, circle.Object.LocalScale) = (Vector3.Zero, Vector3.One);
        return circle;
    }

    /// <summary>Degrees clockwise from the top.</summary>
    public void Span(float from, float to) => (Object.LocalEulerAngles, mImage.FillAmount) = (new(0, 0, -from), (to - from) / 360);

    public void FadeIn(float seconds)
    {
        mImage.Color = mImage.Color.WithAlpha(0);
        World.Tweens.Fade(mImage, 1, seconds);
    }

    public virtual void ReturnToPool()
    {
        World.Tweens.Cancel(Object);
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }
}

/// <summary>Where to reel.</summary>
[PoolElementDescriptor("Prefabs/UI/MinigameUIGreyCircle", 10)]
public sealed class MinigameUIGreyCircle : MinigameCircle;

/// <summary>What one press has reeled of one grey arc.</summary>
[PoolElementDescriptor("Prefabs/UI/MinigameUIBlueCircle", 10)]
public sealed class MinigameUIBlueCircle : MinigameCircle;

/// <summary>The way of the arrow during one press. Blue circles cover it where it has crossed grey.</summary>
[PoolElementDescriptor("Prefabs/UI/MinigameMaskCircle", 10)]
public sealed class MinigameMaskCircle : MinigameCircle
{
    private readonly Dictionary<MinigameArcData, MinigameUIBlueCircle> mBlueCircles = new(ReferenceEqualityComparer.Instance);
    private float mInitialAngle;                                 // degrees, laps included

    public void Begin(float totalAngle) => Span(mInitialAngle = totalAngle, totalAngle);

    public void Grow(float totalAngle, List<MinigameArcData> arcs)
    {
        Span(mInitialAngle, totalAngle);
        foreach (var arc in arcs)
        {
            float reeled = arc.Overlap(mInitialAngle, totalAngle), from = Math.Max(mInitialAngle % 360, arc.InitialAngle);
            if (reeled <= 0) continue;
            if (!mBlueCircles.ContainsKey(arc) && Pop<MinigameUIBlueCircle>(Object.Parent!) is { } fresh) mBlueCircles[arc] = fresh;
            mBlueCircles.GetValueOrDefault(arc)?.Span(from, from + reeled);
        }
    }

    public override void ReturnToPool()
    {
        foreach (var circle in mBlueCircles.Values) circle.ReturnToPool();
        mBlueCircles.Clear();
        base.ReturnToPool();
    }
}
