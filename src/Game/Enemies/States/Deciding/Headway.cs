/// <summary>Whether a walker still gets on. One that trembles to and fro doesn't.</summary>
public sealed class Headway(float patience = 0.3f)
{
    private const float LEAST = 4;                               // units that it must get on, in so many seconds

    private Vector3 mFrom;
    private float mLeft, mSeconds;

    public void Restart(Vector3 position) => (mFrom, mLeft, mSeconds) = (position, float.PositiveInfinity, 0);

    /// <summary>To be asked once in each physics step.</summary>
    public bool HasEnded(Vector3 position)
    {
        if (Vector3.DistanceSquared(position, mFrom) > LEAST * LEAST) Restart(position);
        return (mSeconds += Clock.FIXED_DELTA) > patience;
    }

    /// <summary>For a way to a fixed place. Whoever is pushed back again and again moves, but gets no nearer.</summary>
    /// <param name="left">Units along that way.</param>
    /// <inheritdoc cref="HasEnded(Vector3)"/>
    public bool HasEnded(float left)
    {
        if (left < mLeft - LEAST) (mLeft, mSeconds) = (left, 0);
        return (mSeconds += Clock.FIXED_DELTA) > patience;
    }
}
