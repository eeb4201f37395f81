/// <summary>
/// A living line between two objects that move: its inner points tremble, its picture runs. Mostly from a pool, to which it goes back
/// when it is stopped.
/// </summary>
public abstract class AbstractLineEffect : Behaviour
{
    protected const int POINTS_COUNT = 5;
    private const float REFRESH_LINE_DRAW_TIME = 0.01f;            // seconds

    private readonly Vector3[] mPoints = new Vector3[POINTS_COUNT];
    private Vector3 mExtraPositionToOrigin, mExtraPositionToDestiny;
    private SchedulePayload? mDrawLinePayload;
    private PoolElement? mPoolElement;

    protected LineRenderer LineRenderer { get; private set; } = null!;
    protected SceneObject TransformPointA { get; private set; } = null!;
    protected SceneObject TransformPointB { get; private set; } = null!;
    /// <summary>In the world, from one object to the other.</summary>
    protected ReadOnlySpan<Vector3> Points => mPoints;
    /// <summary>Since the start; seconds.</summary>
    public float ElapsedTime { get; private set; }

    /// <summary>How far each inner point may be off the straight line, along each axis; units.</summary>
    protected virtual float POINT_VARIATION_POSITION => 1;

    protected override void OnCreated()
    {
        LineRenderer = FindBelow<LineRenderer>() ?? throw new InvalidOperationException($"\"{Name}\" has no LineRenderer to draw with");
        mPoolElement = Find<PoolElement>();
    }

    /// <summary>A line that runs already begins anew.</summary>
    public void StartLineEffect(SceneObject origin, SceneObject destiny, Vector3? extraPositionToOrigin = null, Vector3? extraPositionToDestiny = null)
    {
        StopRedraw();
        LineRenderer.Enabled = true;
        (TransformPointA, TransformPointB) = (origin, destiny);
        (mExtraPositionToOrigin, mExtraPositionToDestiny) = (extraPositionToOrigin ?? default, extraPositionToDestiny ?? default);
        ElapsedTime = 0;
        mDrawLinePayload = this.Every(REFRESH_LINE_DRAW_TIME, Redraw);
        Redraw();
        InternalStartLineEffect();
    }

    /// <summary>Back to the pool; a line that is part of something else just vanishes.</summary>
    public void StopLineEffect()
    {
        StopRedraw();
        LineRenderer.Enabled = false;
        mPoolElement.Alive()?.OnPoolElementActionFinished();
    }

    protected abstract void InternalStartLineEffect();

    /// <summary>At every redraw, while the points still lie on the straight line.</summary>
    protected abstract void InternalDrawLinePayload();

    protected override void OnDisabled() => StopRedraw();

    private void StopRedraw() => mDrawLinePayload?.Stop();

    private void Redraw()
    {
        if (!TransformPointA || !TransformPointB)
        {
            StopLineEffect();
            return;
        }
        Vector3 a = TransformPointA.Position + mExtraPositionToOrigin, e = TransformPointB.Position + mExtraPositionToDestiny;
        var c = GetCenter(a, e);
        (mPoints[0], mPoints[1], mPoints[2], mPoints[3], mPoints[4]) = (a, GetCenter(a, c), c, GetCenter(c, e), e);
        InternalDrawLinePayload();
        ElapsedTime += MathF.Max(Clock.Delta, REFRESH_LINE_DRAW_TIME);
        for (int i = 1; i < POINTS_COUNT - 1; i++) mPoints[i] += Tremble();
        LineRenderer.SetPoints(mPoints);
    }

    public static Vector3 GetCenter(Vector3 a, Vector3 b) => (a + b) / 2;

    private Vector3 Tremble()
    {
        float most = POINT_VARIATION_POSITION;
        return new(RandomSource.Range(-most, most), RandomSource.Range(-most, most), RandomSource.Range(-most, most));
    }

    /// <summary>Puts what sparks at the ends of the line there.</summary>
    protected void PlaceEnds(SceneObject? first, SceneObject? last)
    {
        if (first) first.Position = mPoints[0];
        if (last) last.Position = mPoints[^1];
    }
}
