namespace vorel.Utils.LayerSystem;

public enum MovementTypes { ToRight, ToLeft, ToUp, ToDown }

/// <summary>Slides a part of a layer in from one side, and out to where it came from.</summary>
public abstract class LayerSliceSlide : LayerSliceEffect
{
    [Content("where it moves when it comes in")] public MovementTypes MovementType { get; set; }
    [Content("shoots past its place and comes back")] public bool Firula { get; set; }
    [Content("seconds")] private float _timeToExecute = 0.75f;
    [Content("how far it shoots past its place, as a share of the way")] private float _sharePositionModifier = 0.05f;
    [Content("how long it takes to come back, as a share of the time")] private float _shakeTimeModifier = 0.15f;

    private Vector3 mInitialPosition, mFinalPosition, mFirulaPosition;       // seen from the layer, which may stand too far away for exact places
    private float mElapsedTime, mTargetTime;                                 // seconds
    private bool mIsFirulaPending;

    /// <summary>Width and height of the way.</summary>
    protected abstract Vector3 GetWay();

    protected override void CustomInit(bool removing)
    {
        Vector3 way = GetWay(), direction = MovementType switch
        {
            MovementTypes.ToRight => new(way.X, 0, 0),
            MovementTypes.ToLeft => new(-way.X, 0, 0),
            MovementTypes.ToUp => new(0, way.Y, 0),
            _ => new(0, -way.Y, 0),
        };
        (mInitialPosition, mFinalPosition) = (RestingPlace - direction, RestingPlace);
        if (removing) (mInitialPosition, mFinalPosition) = (mFinalPosition, mInitialPosition);
        mFirulaPosition = RestingPlace + direction * _sharePositionModifier;
        mIsFirulaPending = Firula && !removing;
        (mElapsedTime, mTargetTime) = (0, _timeToExecute);
        Place(0);
    }

    protected override bool CustomUpdate(float deltaTime)
    {
        mElapsedTime += deltaTime;
        if (mElapsedTime < mTargetTime)
        {
            Place(mElapsedTime / mTargetTime);
            return false;
        }
        if (!mIsFirulaPending)
        {
            Place(1);
            return true;
        }
        mIsFirulaPending = false;
        mInitialPosition = mFirulaPosition;
        (mElapsedTime, mTargetTime) = (0, _timeToExecute * _shakeTimeModifier);
        return false;
    }

    public override void Reset() => Object.LocalPosition = RestingPlace;

    private void Place(float share) => Object.LocalPosition = Vector3.Lerp(mInitialPosition, mIsFirulaPending ? mFirulaPosition : mFinalPosition, share);
}

/// <summary>By the size of the screen.</summary>
public sealed class LayerSliceEffectMovement : LayerSliceSlide
{
    protected override Vector3 GetWay() => Object.Parent!.GetParentCamera(includeInactive: true).GetCameraDrawingSize();
}

/// <summary>By its own size.</summary>
public sealed class LayerSliceEffectRealMovement : LayerSliceSlide
{
    protected override Vector3 GetWay() => Object.GetSize(recursive: true, includeInactive: false);
}
