namespace vorel.Corvane.VelocityProviders;

public delegate void CustomCurveTimeBasedVelocityProviderKeyTimeHandler(CustomCurveTimeBasedVelocityProvider provider, float normalizedKeyTime);

/// <summary>To a place within some seconds, in the rhythm of a curve. It tells when it has come so far.</summary>
public sealed class CustomCurveTimeBasedVelocityProvider(CustomCurve customCurve, float totalTime, Vector3 initialPosition, Vector3 finalPosition, IEnumerable<float>? normalizedKeyTimes = null)
    : IMoveToProvider, ICurrentPositionProvider, ITimeStoppableVelocityProvider
{
    private readonly float mDistance = Vector3.Distance(initialPosition, finalPosition);
    private readonly Vector3 mNormalizedDirection = (finalPosition - initialPosition).NormalizedIgnoringY();
    private readonly Queue<float> mNormalizedKeyTimes = new((normalizedKeyTimes ?? []).NewOrderBy(time => time));
    private float mCurrentTime;                          // seconds

    /// <summary>Once for each of the times, in their order; they are parts of the whole time.</summary>
    public event CustomCurveTimeBasedVelocityProviderKeyTimeHandler? KeyTimeArrived;

    public float Time => totalTime;
    public Vector3 DestinationPosition => finalPosition;
    public float NormalizedCurrentTime => Math.Clamp(mCurrentTime / totalTime, 0, 1);
    public Vector3 CurrentPosition => initialPosition + mNormalizedDirection * (mDistance * Math.Clamp(customCurve.GetSpace(NormalizedCurrentTime), 0, 1));

    public void Update(float time)
    {
        mCurrentTime += time;
        while (mNormalizedKeyTimes.TryPeek(out float keyTime) && keyTime <= NormalizedCurrentTime) KeyTimeArrived?.Invoke(this, mNormalizedKeyTimes.Dequeue());
    }
}
