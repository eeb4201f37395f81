namespace vorel.Corvane.Weapons;

/// <summary>The dotted line while the player aims. It ends where the hook head will stop, and lights up what it would catch.</summary>
public sealed class HookAimRenderer : Behaviour
{
    public enum AimCollisionTestResultType { FoundNothing, FoundHighlightableTarget, Block }

    private const float FADED = 0.3f;                            // beside the line of the auto-aim

    [Content("at the end of a free line")] private Sprite _blankSprite = null!;
    [Content("at what is in the way")] private Sprite _blockSprite = null!;
    [Content] private SpriteRenderer _endingSprite = null!;

    private AimLine mLine = null!;
    private HookHighlighter? mCurrentHighlighter;

    [Content] public HookAutoAimRenderer AutoAimRenderer { get; private set; } = null!;

    /// <summary>What the line met when it was last drawn.</summary>
    public HookStop Stop { get; private set; }
    public Vector3 MostRecentLineFinalPosition => Stop.Position;

    /// <summary>Marks where the line meets its target, and moves with the target.</summary>
    public SceneObject TargetGameobject => mLine.Target;

    public bool GetIsHighlithingSomething() => mCurrentHighlighter;

    protected override void OnCreated() => mLine = new(this);

    protected override void OnDisabled() => RemoveCurrentHighlighter();

    public void ResetLinePositionCount()
    {
        mLine.Clear();
        _endingSprite.Enabled = false;
        AutoAimRenderer.ClearLineAndAutoAimAngle();
    }

    /// <param name="angle">Radians on the ground.</param>
    public void UpdateTrajectory(FishingRod rod, float angle, AbstractLure lure)
    {
        Stop = rod.FindStop(angle, lure);
        var autoAimed = Stop.Highlighter ? null : AutoAimRenderer.UpdateAutoAimRenderer(rod, angle, lure);
        if (!autoAimed) AutoAimRenderer.ClearLineAndAutoAimAngle();
        mLine.PointAt(Stop);
        UpdateHighlighter(Stop.Highlighter.Alive() ?? autoAimed);

        var color = Color.White.WithAlpha(autoAimed ? FADED : 1);
        var end = mLine.Draw(rod, angle, Stop.Position, color, isRunning: !autoAimed);
        _endingSprite.Enabled = Stop.Result != AimCollisionTestResultType.FoundHighlightableTarget;
        _endingSprite.Sprite = Stop.Result == AimCollisionTestResultType.Block ? _blockSprite : _blankSprite;
        _endingSprite.Color = color;
        _endingSprite.Object.Position = end;
    }

    private void UpdateHighlighter(HookHighlighter? highlighter)
    {
        if (highlighter == mCurrentHighlighter) return;
        RemoveCurrentHighlighter();
        mCurrentHighlighter = highlighter;
        if (highlighter) highlighter.Apply();
    }

    public void RemoveCurrentHighlighter()
    {
        if (mCurrentHighlighter) mCurrentHighlighter.Restore();
        mCurrentHighlighter = null;
    }
}

/// <summary>When nothing to catch lies on the aim line: finds the target in reach that lies nearest to its direction, and draws a second line.</summary>
public sealed class HookAutoAimRenderer : Behaviour
{
    private const float AUTO_AIM_ANGLE_IN_DEGREES = 67.5f;
    private const float SEARCH_REACH = 1.3f;                     // times the hook's distance
    private const float ROUNDING = 1e-4f;                        // radians

    private readonly HighlighterCandidate[] mCandidates = new HighlighterCandidate[HookSweep.MOST_TARGETS];
    private AimLine mLine = null!;
    private float? mAutoAimFishingAngle;

    /// <param name="Deviation">From the aim; radians.</param>
    private readonly record struct HighlighterCandidate(Collider Collider, Vector3 Point, float Deviation);

    protected override void OnCreated() => mLine = new(this);

    public bool IsAutoAiming() => mAutoAimFishingAngle is not null && mLine.HasTarget;

    public bool TryGetAutoAimAngle(out float angle, out SceneObject? target)
    {
        (angle, target) = (mAutoAimFishingAngle ?? 0, IsAutoAiming() ? mLine.Target : null);
        return IsAutoAiming();
    }

    public bool TryGetAutoAimTargetPoint(out Vector3 point, out SceneObject? target)
    {
        (point, target) = IsAutoAiming() ? (mLine.Target.Position, mLine.Target) : default;
        return IsAutoAiming();
    }

    public void ClearLineAndAutoAimAngle()
    {
        mLine?.Clear();
        mAutoAimFishingAngle = null;
    }

    /// <summary>Tries the candidates from the smallest deviation on: a cast is dearer than the search for the next.</summary>
    public HookHighlighter? UpdateAutoAimRenderer(FishingRod rod, float aimAngle, AbstractLure lure)
    {
        var candidates = mCandidates.AsSpan(0, FindCandidates(rod, aimAngle, lure));
        for (; candidates.Length > 0; candidates = candidates[1..])
        {
            var candidate = MoveBestToFront(candidates);
            if (HookSweep.Judge(candidate.Collider, lure.LureType, out var highlighter) != HookAimRenderer.AimCollisionTestResultType.FoundHighlightableTarget) continue;
            float angle = rod.Caster.CalculateAngleMainCharShouldFace(candidate.Point);
            var stop = rod.FindStop(angle, lure);
            if (stop.Highlighter != highlighter) continue;
            mAutoAimFishingAngle = angle;
            mLine.PointAt(stop with { Position = candidate.Point });
            mLine.Draw(rod, angle, stop.Position, Color.White, isRunning: true);
            return highlighter;
        }
        return null;
    }

    private int FindCandidates(FishingRod rod, float aimAngle, AbstractLure lure)
    {
        var origin = rod.Object.Position;
        var direction = aimAngle.Build3DDirection();
        float reach = rod.HookDistance * SEARCH_REACH;
        var around = Bounds.Around(origin, 2 * new Vector3(reach, origin.Y, reach * VectorExtensions.VIEW_STRETCH));
        int count = 0;
        foreach (var collider in rod.Sweep.FindTargets(around, lure))
        {
            var point = HookSweep.ClosestPointOf(collider, origin, lure);
            var way = (point - origin).NormalizedIgnoringY();
            float deviation = MathF.Acos(Math.Clamp(Vector3.Dot(way, direction), -1, 1));
            bool isNear = Vector3.Distance(point, origin) <= reach * way.GetDistortionScale();
            if (isNear && deviation <= float.DegreesToRadians(AUTO_AIM_ANGLE_IN_DEGREES) + ROUNDING) mCandidates[count++] = new(collider, point, deviation);
        }
        return count;
    }

    private static HighlighterCandidate MoveBestToFront(Span<HighlighterCandidate> candidates)
    {
        int best = 0;
        for (int i = 1; i < candidates.Length; i++)
            if (candidates[i].Deviation < candidates[best].Deviation) best = i;
        (candidates[0], candidates[best]) = (candidates[best], candidates[0]);
        return candidates[0];
    }
}

/// <summary>What the aim and the auto-aim both have: a dotted line, and a mark on its target for the hook head to follow.</summary>
internal sealed class AimLine(Component owner)
{
    private const float SIZE_FACTOR = 25;                        // units for each repeat of the line's picture
    private const float GAP = 30;                                // units; the line doesn't lie on the hero's body

    private readonly LineRenderer mLine = owner.Find<LineRenderer>()!;
    private readonly TextureCollectionMaterialAnimator mAnimator = owner.Find<TextureCollectionMaterialAnimator>()!;
    private SceneObject? mTarget;

    public bool HasTarget => mTarget;

    /// <summary>Made anew when it was destroyed together with what it hung on.</summary>
    public SceneObject Target => mTarget ? mTarget : mTarget = owner.World.NewObject(owner.GetType().Name + "_TargetGameobject");

    public void PointAt(in HookStop stop)
    {
        if (!stop.Highlighter) return;
        Target.SetParent(stop.Collider!.Object);
        Target.Position = stop.Position;
    }

    /// <returns>Where the line is seen to end: it glides with the hero.</returns>
    public Vector3 Draw(FishingRod rod, float angle, Vector3 end, Color color, bool isRunning)
    {
        var glide = rod.Object.ShownPosition - rod.Object.Position;
        var start = rod.Caster.PositionAt(angle) + angle.Create3DAngularPosition() * GAP;
        var way = end - start;
        if (Vector3.Dot(way, angle.Build3DDirection()) > 0) mLine.SetPoints([start + glide, end + glide]);
        else mLine.SetPoints([]);
        mLine.TextureScale = new Vector2(way.X, way.Z / VectorExtensions.VIEW_STRETCH).Length() / SIZE_FACTOR;
        mLine.StartColor = mLine.EndColor = color;
        if (!isRunning) mAnimator.Stop();
        else if (!mAnimator.IsAnimationRunning) mAnimator.Play();
        return end + glide;
    }

    public void Clear() => mLine.SetPoints([]);
}
