using vorel.Corvane.VelocityProviders;

namespace vorel.Corvane.Characters;

// How he gets from place to place: by his own speed, or on a way that a blow, a roll or a hook gives him. Everything happens in fixed steps.
public abstract partial class Character
{
    private const float DRAG_PER_SECOND = 0;                     // units a second that free movement loses
    private const float SHORTEST_DIRECTION = 1e-5f;              // units; what is shorter points nowhere

    private IMoveToProvider? mMoveToProvider;
    private IVelocityProvider? mVelocityProvider;
    private ICurrentPositionProvider? mCurrentPositionProvider;
    private Action? mOnReachAction;
    private float? mMoveToTime;                                  // seconds
    private float mMoveToCurrentTime;
    private bool mApplyDistortionInVelocity = true;              // northwards as fast as it looks eastwards
    private bool mMoveToPositionEnforceDirection;

    public event Action? HookTravelBegun;
    public event Action? HookTravelFinished;

    /// <summary>Units a second; while he isn't on a given way.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>On a way that something else gives him.</summary>
    public bool IsMovingToPosition { get; private set; }

    public bool IsTravellingWithHook { get; protected set; }

    /// <summary>Of his last movement.</summary>
    public virtual Vector3 LookVector { get; private set; }

    protected sealed override void OnFixedStep()
    {
        if (CanMove)
        {
            if (IsMovingToPosition) StepToPosition();
            else MoveFreely();
            if (CanUpdateInternally) InternalFixedUpdate();
        }
        StandOnTheGround();
    }

    private void MoveFreely()
    {
        if (Velocity == default) return;
        Move(Velocity * Clock.FIXED_DELTA);
        Velocity = new(Braked(Velocity.X), Velocity.Y, Braked(Velocity.Z));
    }

    private static float Braked(float speed) => MathF.CopySign(MathF.Max(0, MathF.Abs(speed) - DRAG_PER_SECOND * Clock.FIXED_DELTA), speed);

    /// <summary>Physics only keeps him out of walls; whatever else it does to him is undone.</summary>
    private void StandOnTheGround()
    {
        if (!Body.IsKinematic) Body.Velocity = default;
        if (Object.Rotation != Quaternion.Identity) Object.Rotation = Quaternion.Identity;
        MoveRigidbodyPosition(Object.Position with { Y = mYPosition });      // also while standing: others may push a character out of its room
    }

    public virtual void Move(Vector3 offset)
    {
        if (offset.IsEmpty()) return;
        float length = offset.Length();
        LookVector = length < SHORTEST_DIRECTION ? default : offset / length;
        MoveRigidbodyPosition(Object.Position + offset);
    }

    public void MoveAutoDirection(Vector3 offset, bool lookToDirection)
    {
        Move(offset);
        if (lookToDirection) CurrentLookingDirection = offset.GetDirectionFromOffset();
    }

    /// <summary>All his ways end here: whoever is bound to a room stays in it.</summary>
    protected virtual void MoveRigidbodyPosition(Vector3 newPosition)
    {
        if (newPosition != Object.Position) Object.Position = newPosition;
    }

    // ---- his own speed

    /// <param name="velocity">Units a second eastwards; northwards it is more, so that it looks the same.</param>
    public void SetAbsoluteVelocity(float velocity, Vector3 normalizedDirection)
    {
        float scale = mApplyDistortionInVelocity ? normalizedDirection.GetDistortionScale() : 1;
        Velocity = new(normalizedDirection.X * scale * velocity, Velocity.Y, normalizedDirection.Z * scale * velocity);
    }

    public void SetAbsoluteVelocity(Vector3 nonDistortedVelocityClamped) => Velocity = nonDistortedVelocityClamped.GetDistortionVector() with { Y = Velocity.Y };

    public void Stop() => Velocity = new(0, Velocity.Y, 0);

    public float GetMovementSpeedMultiplier() => 1 + BuffController.MovementSpeedPercentage;

    // ---- on a given way

    /// <summary>Sends him on his way; another one that he was on is forgotten.</summary>
    /// <param name="onReach">Also when his time is up before he is there.</param>
    /// <param name="enforceDirection">He looks where he goes.</param>
    public void MoveToPosition(IMoveToProvider moveToProvider, Action? onReach, bool enforceDirection, bool applyDistortionInVelocity)
    {
        mMoveToProvider = moveToProvider;
        mVelocityProvider = moveToProvider as IVelocityProvider;
        mCurrentPositionProvider = mVelocityProvider is null ? moveToProvider as ICurrentPositionProvider : null;
        mMoveToTime = (moveToProvider as ITimeStoppableVelocityProvider)?.Time;
        mMoveToCurrentTime = 0;
        mOnReachAction = onReach;
        mMoveToPositionEnforceDirection = enforceDirection;
        mApplyDistortionInVelocity = applyDistortionInVelocity;
        IsMovingToPosition = true;
        if (mVelocityProvider is not null) SetVelocityFromMoveToPosition(mVelocityProvider, moveToProvider.DestinationPosition);
    }

    /// <summary>Stops without calling what was to follow the arrival.</summary>
    public void CancelMoveToPosition()
    {
        if (!IsMovingToPosition) return;
        EndMoveToPosition();
        mOnReachAction = null;
    }

    private void EndMoveToPosition()
    {
        IsMovingToPosition = false;
        mApplyDistortionInVelocity = true;
        Stop();
    }

    private void SetVelocityFromMoveToPosition(IVelocityProvider provider, Vector3 destination) =>
        SetAbsoluteVelocity(provider.AbsoluteVelocity, (destination - Object.Position).NormalizedIgnoringY());

    private void StepToPosition()
    {
        mMoveToProvider!.Update(Clock.FIXED_DELTA);
        Vector3 from = Object.Position, to = mMoveToProvider.DestinationPosition;
        var step = TakeStep(from, to);
        var next = new Vector3(Approached(from.X, step.X, to.X), from.Y + step.Y, Approached(from.Z, step.Z, to.Z));
        Move(next - from);

        mMoveToCurrentTime += Clock.FIXED_DELTA;
        if (IsSameUnit(from.X, to.X) && IsSameUnit(from.Z, to.Z) || mMoveToCurrentTime >= mMoveToTime) Arrive();
        else if (mMoveToPositionEnforceDirection) CurrentLookingDirection = (to - from).GetDirectionFromOffset();
    }

    private Vector3 TakeStep(Vector3 from, Vector3 to)
    {
        if (mVelocityProvider is not null)
        {
            SetVelocityFromMoveToPosition(mVelocityProvider, to);
            return Velocity.RemoveY() * Clock.FIXED_DELTA;
        }
        return mCurrentPositionProvider is null ? default : mCurrentPositionProvider.CurrentPosition - from;
    }

    /// <summary>Never past the destination, and exactly there within its unit.</summary>
    private static float Approached(float from, float step, float to)
    {
        if (IsSameUnit(from, to)) return to;
        return to < from ? MathF.Max(from + step, to) : MathF.Min(from + step, to);
    }

    private static bool IsSameUnit(float a, float b) => MathF.Round(a) == MathF.Round(b);

    private void Arrive()
    {
        EndMoveToPosition();
        var onReach = mOnReachAction;
        mOnReachAction = null;
        onReach?.Invoke();
    }

    // ---- pulled by the hook

    public void HookTravel(IMoveToProvider moveToProvider, Action? onTraveled)
    {
        DetectCollisions = false;
        IsTravellingWithHook = true;
        HookTravelBegun?.Invoke();
        MoveToPosition(moveToProvider, () =>
        {
            onTraveled?.Invoke();
            FinishHookTravel();
        }, enforceDirection: false, applyDistortionInVelocity: true);
    }

    /// <summary>He can act again, but goes on to where he was pulled; see <see cref="CancelMoveToPosition"/>.</summary>
    public void CancelHookTravel()
    {
        if (IsTravellingWithHook) FinishHookTravel();
    }

    public void FinishHookTravel()
    {
        DetectCollisions = true;
        IsTravellingWithHook = false;
        StateMachine.InterpretMessage(eStateMachineMessage.FinishedHookTravel);
        HookTravelFinished?.Invoke();
    }

    // ---- rooms and ways

    public Vector3 ClampPositionToCurrentArea(Vector3 position) =>
        SubAreaManager.Instance.Alive()?.CurrentSubArea is { } area ? ClampPositionToSpecificArea(position, area) : position;

    public Vector3 ClampPositionToSpecificArea(Vector3 position, SubArea specificArea)
    {
        Bounds room = specificArea.Bounds;
        var own = Bounds.Extents;
        return new(Clamped(position.X, room.Min.X + own.X, room.Max.X - own.X), position.Y, Clamped(position.Z, room.Min.Z + own.Z, room.Max.Z - own.Z));
    }

    private static float Clamped(float value, float min, float max) => value < min ? min : value > max ? max : value;

    /// <summary>Corners of the way that <see cref="CalculateNavigationPath"/> found last.</summary>
    public List<Vector3> NavigationPath { get; } = [];

    /// <summary>Whether a way leads there that is one of the given kinds.</summary>
    public virtual bool CalculateNavigationPath(Vector3 destiny, params ReadOnlySpan<PathStatus> pathStatus)
    {
        NavigationPath.Clear();
        return NavigationAgent && NavigationAgent.TryFindPath(destiny, NavigationPath, out var status) && pathStatus.Contains(status);
    }

    /// <summary>Whether he could walk there, even if he doesn't walk now.</summary>
    public PathStatus VerifyPathIsValid(Vector3 destiny)
    {
        if (!NavigationAgent) return PathStatus.Invalid;
        bool wasEnabled = NavigationAgent.Enabled;
        NavigationAgent.Enabled = true;
        var status = NavigationAgent.StatusTo(destiny);
        NavigationAgent.Enabled = wasEnabled;
        return status;
    }
}
