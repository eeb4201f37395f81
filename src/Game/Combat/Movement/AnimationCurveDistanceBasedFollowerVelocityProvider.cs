namespace vorel.Corvane.VelocityProviders;

/// <summary>
/// Speeds up and slows down along its way, as a curve says. It can follow somebody who runs away, and fly on past the place where it would have
/// caught him.
/// </summary>
public sealed class AnimationCurveDistanceBasedFollowerVelocityProvider : IMoveToProvider, IVelocityProvider
{
    public enum Mode { FixedDestination, DynamicDestination }

    /// <summary>It flies on as far as it was from its target in the beginning.</summary>
    public const float INVALID_MAX_DISTANCE_TO_TRAVEL_AFTER_MODE_SWITCH = -1;

    private const float AS_GOOD_AS_THERE = 0.05f;                // of the way
    private const float NO_WAY = 40;                             // units; a shorter one says nothing about the direction

    private readonly SceneObject mTravellingTransform;
    private readonly SceneObject? mDestinationTransform;
    private readonly Curve mAnimationCurve;
    private readonly float mVelocityMultiplier;
    private readonly float mMaxDistanceToTravelAfterModeSwitch;  // units; 0 for no limit
    private readonly bool mSwitchModeWhenDestinationTransformIsReached;
    private readonly Vector3 mInitialPosition;
    private Mode mMode;
    private float mAbsoluteVelocity;

    /// <summary>To a place.</summary>
    /// <param name="animationCurve">Speed at each part of the way, from 0 to 1.</param>
    /// <param name="velocityMultiplier">Makes units a second of the curve's numbers.</param>
    public AnimationCurveDistanceBasedFollowerVelocityProvider(Curve animationCurve, SceneObject travellingTransform, Vector3 destinationPosition, float velocityMultiplier)
    {
        (mAnimationCurve, mTravellingTransform, mVelocityMultiplier) = (animationCurve, travellingTransform, velocityMultiplier);
        mInitialPosition = travellingTransform.Position;
        DestinationPosition = destinationPosition;
        Update(0);
    }

    /// <summary>After somebody.</summary>
    /// <param name="switchMode">Shortly before it has caught him, it lets him go and flies straight on.</param>
    /// <param name="maxDistance">From the beginning; units.</param>
    public AnimationCurveDistanceBasedFollowerVelocityProvider(Curve animationCurve, SceneObject travellingTransform, SceneObject destinationTransform, float velocityMultiplier,
        bool switchMode = false, float maxDistance = 0)
    {
        (mAnimationCurve, mTravellingTransform, mVelocityMultiplier) = (animationCurve, travellingTransform, velocityMultiplier);
        mInitialPosition = travellingTransform.Position;
        mMode = Mode.DynamicDestination;
        mDestinationTransform = destinationTransform;
        DestinationPosition = destinationTransform.Position;
        mSwitchModeWhenDestinationTransformIsReached = switchMode;
        mMaxDistanceToTravelAfterModeSwitch = maxDistance.Aproximate(INVALID_MAX_DISTANCE_TO_TRAVEL_AFTER_MODE_SWITCH, 0.001f)
            ? Vector3.Distance(mInitialPosition, DestinationPosition)
            : maxDistance;
        Update(0);
    }

    public Vector3 DestinationPosition { get; set; }
    public float AbsoluteVelocity => mAbsoluteVelocity * mVelocityMultiplier;

    /// <summary>Where it flies on when its target has come to meet it, and stands beside or behind the place where it began; of length 1.</summary>
    public Vector3? Heading { get; init; }

    public void Update(float time)
    {
        if (mMode == Mode.DynamicDestination && mDestinationTransform && mDestinationTransform.ActiveInHierarchy) DestinationPosition = mDestinationTransform.Position;
        float total = Vector3.Distance(mInitialPosition, DestinationPosition);
        if (mMaxDistanceToTravelAfterModeSwitch != 0) total = MathF.Min(total, mMaxDistanceToTravelAfterModeSwitch);
        float travelled = Vector3.Distance(mInitialPosition, mTravellingTransform.Position);
        float share = total > 0 ? Math.Clamp(travelled / total, 0, 1) : 1;
        mAbsoluteVelocity = mAnimationCurve.Evaluate(share);
        if (mSwitchModeWhenDestinationTransformIsReached && mMode == Mode.DynamicDestination && share > 1 - AS_GOOD_AS_THERE) FlyOn(travelled);
    }

    private void FlyOn(float travelled)
    {
        mMode = Mode.FixedDestination;
        DestinationPosition = mInitialPosition + StraightOn(DestinationPosition - mInitialPosition) * MathF.Max(travelled, mMaxDistanceToTravelAfterModeSwitch);
    }

    /// <summary>The direction after this way from its beginning.</summary>
    public Vector3 StraightOn(Vector3 way)
    {
        if (Heading is { } heading && Vector3.Dot(way, heading) < NO_WAY) return heading;
        return way.Length() <= 1e-5f ? default : Vector3.Normalize(way);
    }
}
