/*
 * Carries an object to a place along a curve of constant acceleration, and tells listeners when
 * its time is up. MoveTo fixes the start, the starting velocity and the duration; from then on
 * each unpaused update works out the position for the time travelled and passes it to the
 * IPhysicsMover, which sets it directly or hands it to a rigid body. A new MoveTo replaces the run
 * in progress, starting from where the object is now.
 */
namespace vorel.Physics;

/// <summary>How something is put at a place.</summary>
public interface IPhysicsMover
{
    void Move(Vector3 position);
}

public sealed class NormalMover(SceneObject gameObject) : IPhysicsMover
{
    public void Move(Vector3 position) => gameObject.Position = position;
}

/// <summary>Leaves it to physics, at the next fixed step.</summary>
public sealed class RigidBodyMover(Body rigidBody) : IPhysicsMover
{
    public void Move(Vector3 position) => rigidBody.MoveTo(position);
}

/// <summary>Moves its object somewhere under a constant acceleration. Give it a <see cref="PhysicsMover"/> first.</summary>
public sealed class SimulatedMovementBehaviour : PausableBehaviour
{
    private Vector3 mInitialPosition;
    private float mTimeToArrive;                             // seconds
    private bool mIsMoving, mHasArrived, mStopOnArrival;

    public delegate void SimulatedMovementBehaviourHandler(SimulatedMovementBehaviour behaviour);

    public event SimulatedMovementBehaviourHandler? SimulatedBehaviourArrived;

    public IPhysicsMover? PhysicsMover { get; set; }
    public Vector3 Acceleration { get; private set; }
    public Vector3 Velocity { get; private set; }
    public Vector3 InitialVelocity { get; private set; }
    public float CurrentTravelTime { get; private set; }

    /// <param name="stopOnArrival">Otherwise it flies on along the same curve.</param>
    public void MoveTo(Vector3 position, Vector3 acceleration, float timeToArrive, bool stopOnArrival)
    {
        var from = Object.Position;
        // Each axis is solved alone. To go from 0 to 10 in 2 seconds under an acceleration of 2,
        // the start must be 3, since 3 * 2 + 2 * (2 * 2 / 2) = 10.
        float StartOn(int axis) => SimulatedPhysicsHelper.CalculateUniformVariatedVelocity(from[axis], position[axis], acceleration[axis], timeToArrive);
        InitialVelocity = new(StartOn(0), StartOn(1), StartOn(2));            // refuses a bad time before anything has changed
        (mInitialPosition, Acceleration, mTimeToArrive, mStopOnArrival) = (from, acceleration, timeToArrive, stopOnArrival);
        (mIsMoving, mHasArrived, CurrentTravelTime) = (true, false, 0);
    }

    protected override void UpdateWhenNotPaused()
    {
        if (!mIsMoving) return;
        // Checked only while moving, so the mover may also be set after MoveTo, as long as it is
        // there by the next update.
        if (PhysicsMover is null) throw new InvalidOperationException("Não há um PhysicsMover setado!");
        float time = CurrentTravelTime += Clock.Delta;
        Velocity = InitialVelocity + Acceleration * time;
        // Reckoned from the start and the whole time, not from the last position, so rounding
        // errors don't pile up from frame to frame.
        PhysicsMover.Move(mInitialPosition + InitialVelocity * time + Acceleration * (time * time / 2));
        if (time >= mTimeToArrive && !mHasArrived) Arrive();
    }

    private void Arrive()
    {
        // The state is settled before the event, so that a listener may call MoveTo at once
        // without its new run being undone here. The flag also keeps a flight that goes on from
        // arriving again.
        mHasArrived = true;
        if (mStopOnArrival)
        {
            mIsMoving = false;
            InitialVelocity = default;
        }
        SimulatedBehaviourArrived?.Invoke(this);
    }
}
