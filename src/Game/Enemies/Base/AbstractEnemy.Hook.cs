using vorel.Corvane.Weapons;

// What the hook and its anchors do to an enemy: each contact becomes a message.
public abstract partial class AbstractEnemy : IHookPullable
{
    private const float WAIT_AFTER_ANCHOR_USE = 1, WAIT_AFTER_ANCHOR_ARRIVAL = 0.5f;         // seconds

    private Vector3 mCaughtAt;

    public event EventHandler? BeganPulling;
    public event Action? EventCollidedWithHook;

    // ---- what each species says

    /// <summary>Too heavy to be pulled.</summary>
    public virtual bool IsFake() => false;

    /// <summary>The hero isn't pulled to it either: it jumps aside, or isn't really there. All others that are too heavy need an <see cref="Anchor_Enemy"/>.</summary>
    public virtual bool AvoidsHook => false;

    /// <summary>It holds still for a hero who pulls himself to its anchor.</summary>
    protected virtual bool StopStateWhenAnchored() => true;

    public virtual HookInteractionStates GetCurrentHookInteractionState() => StateMachine.GetCurrentHookInteractionState();
    public virtual IHookPullable? GetPulledElement() => this;
    public virtual void OnHookIgnored() { }

    /// <summary>The hero has cast a hook, wherever to.</summary>
    protected virtual void OnHookCreated(AbstractLureBehaviour hook) { }

    protected virtual Transition TryGetDefaultStateToTransisitonToOnCollidedWithHook() => Transition.None;
    protected virtual Transition TryGetDefaultStateToTransisitonToOnDidTookHook(AbstractCharacterStateDataPack? pack) => Transition.None;
    protected virtual Type GetDefaultStateToTransisitonToOnBeganPulling() => GetStateTypeOfType<AbstractEnemyState_FishingStun>();

    /// <summary>An attack that has begun goes on.</summary>
    protected virtual Transition GetDefaultStateToTransitionToOnAnchorUsed() =>
        StateMachine.CurrentState is AbstractEnemyState_PreAttack or AbstractEnemyState_BaseAttacking or IDontInterruptStateWhenHooked
            ? Transition.None
            : GoTo<AbstractEnemyState_WaitAndDecide>();

    // ---- what the hook asks

    public bool GetIsFake() => IsFake() || IsBountyScaleModifierApplied;
    public Collider GetParticleCollider() => SceneColliderContainer.Collider;
    public Bounds GetCameraBounds() => CameraBounds;
    public void SetHookPullableParent(SceneObject? parent) => Parent = parent;

    // ---- what the hook tells

    public virtual void OnCollidedWithHook()
    {
        SendStateMessage(eStateMachineMessage.CollidedWithHook);
        EventCollidedWithHook?.Invoke();
    }

    public virtual void OnDidHitByHook(Vector3 collisionPoint) => SendStateMessage(eStateMachineMessage.DidHitByHook);

    public virtual void OnBeganPulling()
    {
        mCaughtAt = Position;
        CancelMoveToPosition();
        BeganPulling?.Invoke(this, EventArgs.Empty);
        CancelStun();
        SetOnItsFeet(false);
        SendStateMessage(eStateMachineMessage.BeganPulling);
    }

    public virtual void OnCouldNotPull(float stunDuration) => SendStateMessage(eStateMachineMessage.CouldNotPull, new StateDataPack_Enemy_ToStunned(stunDuration));

    /// <summary>A blow against the hero may end it over open water, where nobody can stand or walk on.</summary>
    public virtual void OnEndedPulling(float stunDuration)
    {
        if (!IsOnLand(Position) && IsOnLand(mCaughtAt)) Position = mCaughtAt;
        SetOnItsFeet(true);
        StunAfterHook(stunDuration);
    }

    private bool IsOnLand(Vector3 place) => World.Navigation.Status(place, place) == PathStatus.Complete;

    internal void StunAfterHook(float seconds) => Stun(seconds, _ => SendStateMessage(eStateMachineMessage.PostPullingStunEnded));

    private void SetOnItsFeet(bool value) => DetectCollisions = NavigationAgent!.Enabled = value;

    // ---- the hero flies to an anchor

    public void OnAnchorUsed() => HoldStillForAnchor(eStateMachineMessage.OnAnchorUsed, WAIT_AFTER_ANCHOR_USE);
    public void OnCharacterArrivedInAnchor() => HoldStillForAnchor(eStateMachineMessage.OnCharacterArrivedInAnchor, WAIT_AFTER_ANCHOR_ARRIVAL);

    private void HoldStillForAnchor(eStateMachineMessage message, float seconds)
    {
        if (StopStateWhenAnchored()) SendStateMessage(message, new StateDataPack_Enemy_ToWaitAndDecide(seconds, dontAttackRightAwayIfInRange: true));
    }

    private void HandleVudOverTravelFinished() => SendStateMessage(eStateMachineMessage.VudOverTravelFinished);
}

/// <summary>Marks states that go on when the hero anchors to their enemy.</summary>
public interface IDontInterruptStateWhenHooked;
