using vorel.Corvane.Collisions;
using vorel.Corvane.VelocityProviders;

namespace vorel.Corvane.Characters.Enemies.IdleScripts;

/// <summary>Stands beside an enemy, and says what it does while it hasn't noticed the hero.</summary>
public abstract class BaseIdleScript : Behaviour
{
    protected AbstractEnemy Enemy { get; private set; } = null!;

    protected override void OnCreated()
    {
        Enemy = Find<AbstractEnemy>() ?? throw new InvalidOperationException($"the {GetType().Name} on \"{Name}\" needs an enemy beside it");
        Find<BaseObjectLifetimeController>()!.OnSleep += OnSleep;
    }

    protected abstract void OnSleep();
}

/// <summary>Tells <see cref="GenericEnemyState_Patrolling"/> where to walk.</summary>
public abstract class BasePatrolScript : BaseIdleScript
{
    private SchedulePayload? mStillPayload;
    private bool mIsPatrolStarted;

    public Vector3 OriginalPosition { get; private set; }
    /// <summary>Shifts the patrol of a clone against the one that it follows.</summary>
    public Vector3 Offset { get; private set; }

    /// <summary>Units a second. No configuration has one, so no enemy walks its patrol.</summary>
    public float MovementSpeed => throw new NotImplementedException("Não existe velocidade de patrulha nas configurações atualmente.");

    /// <summary>Adds a script with the same settings to another enemy.</summary>
    protected abstract BasePatrolScript Clone(SceneObject owner);
    protected abstract void SetupPatrol();
    protected abstract void InternalRestartPatrol();
    protected virtual void InternalFixedUpdatePatrol() { }

    protected override void OnCreated()
    {
        base.OnCreated();
        OriginalPosition = Object.Position;
        SetupPatrol();
    }

    public BasePatrolScript Clone(SceneObject owner, Vector3 offset)
    {
        var copy = Clone(owner);
        (copy.OriginalPosition, copy.Offset) = (OriginalPosition, offset);
        copy.SetupPatrol();
        return copy;
    }

    protected override void OnSleep() => StopPatrol();

    public void RestartPatrol()
    {
        if (mIsPatrolStarted) return;
        mIsPatrolStarted = true;
        InternalRestartPatrol();
    }

    public void StopPatrol()
    {
        if (!mIsPatrolStarted) return;
        mIsPatrolStarted = false;
        mStillPayload?.Stop();
        Enemy.CancelMoveToPosition();
    }

    public void FixedUpdatePatrol() => InternalFixedUpdatePatrol();

    /// <summary>The offset from a point, cut short at a wall.</summary>
    protected Vector3 GetOffset(Vector3 referencePosition)
    {
        if (Offset.IsEmpty()) return Offset;
        var test = CollisionTester.TestParallelCollisionWithLayer(referencePosition, Vector3.Normalize(Offset), Offset.Length(),
            Enemy.SceneColliderContainer.Object.Layer, Enemy.Bounds, SubAreaManager.Instance.Alive()?.CurrentSubArea);
        return test.Hit ? (test.Point - referencePosition).NormalizedIgnoringY() * test.Distance : Offset;
    }

    protected void WalkTo(Vector3 target, Action? onArrival) =>
        Enemy.MoveToPosition(new FixedFollowerVelocityProvider(MovementSpeed, Enemy.Position, target), onArrival, enforceDirection: true, applyDistortionInVelocity: true);

    protected void Stay(float seconds, eStateMachineMessage message, Action next)
    {
        Enemy.SendStateMessage(message);
        Enemy.Stop();
        mStillPayload = Enemy.After(seconds, next);
    }
}

/// <summary>Watches whether its enemy stands at its post.</summary>
public sealed class StandStillPatrolScript : BasePatrolScript
{
    private const float AT_POST_SQUARED = 8;

    private Vector3 mPosition;

    protected override BasePatrolScript Clone(SceneObject owner) => owner.Add<StandStillPatrolScript>();
    protected override void SetupPatrol() => mPosition = OriginalPosition + GetOffset(OriginalPosition);
    protected override void InternalRestartPatrol() { }

    protected override void InternalFixedUpdatePatrol()
    {
        if (Vector3.DistanceSquared(Enemy.Position, mPosition) < AT_POST_SQUARED) StayStill();
        else if (Enemy.CalculateNavMeshPath(mPosition)) Enemy.StepAlongPath(MovementSpeed);
    }

    public void StayStill()
    {
        Enemy.SendStateMessage(eStateMachineMessage.PatrolStayStill);
        Enemy.Stop();
        Enemy.ResetToStartingDirection();
    }
}
