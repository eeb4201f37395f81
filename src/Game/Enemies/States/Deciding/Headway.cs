/// <summary>Whether a walker still gets on. One that trembles to and fro doesn't.</summary>
public sealed class Headway(float patience = 0.3f)
{
    private const float LEAST = 4;                               // units that it must get on, in so many seconds

    private Vector3 mFrom;
    private float mSeconds;

    public void Restart(Vector3 position) => (mFrom, mSeconds) = (position, 0);

    /// <summary>To be asked once in each physics step.</summary>
    public bool HasEnded(Vector3 position)
    {
        if (Vector3.DistanceSquared(position, mFrom) > LEAST * LEAST) Restart(position);
        return (mSeconds += Clock.FIXED_DELTA) > patience;
    }
}
