using vorel.Corvane.Characters;

/// <summary>An enemy with the usual states. A species adds its attacks, and replaces single states by answering their getter with a subclass.</summary>
public abstract class AbstractEnemy_DefaultBehaviour : AbstractEnemy
{
    protected override IReadOnlyList<Type> GetCharacterStates() => [.. GetStates_Default_CommonToBothSizes(), .. GetStates_Default_SizeSpecific(), .. GetStates_CharacterSpecific()];

    protected IReadOnlyList<Type> GetStates_Default_CommonToBothSizes() =>
        [GetIdleState(), GetAggressiveState(), GetPatrollingState(), GetDamagePauseState(), GetWaitAndDecideState(), GetDeadState(), GetKnockdownFlyingState(), GetSurroundingState()];

    protected abstract IReadOnlyList<Type> GetStates_Default_SizeSpecific();
    protected abstract IReadOnlyList<Type> GetStates_CharacterSpecific();

    protected virtual Type GetIdleState() => typeof(GenericEnemyState_Idle);
    protected virtual Type GetAggressiveState() => typeof(GenericEnemyState_Aggressive);
    protected virtual Type GetPatrollingState() => typeof(GenericEnemyState_Patrolling);
    protected virtual Type GetDamagePauseState() => typeof(GenericEnemyState_DamagePause);
    protected virtual Type GetWaitAndDecideState() => typeof(GenericEnemyState_WaitAndDecide);
    protected virtual Type GetDeadState() => typeof(GenericEnemyState_Dead);
    protected virtual Type GetKnockdownFlyingState() => typeof(GenericEnemyState_Knockdown_Flying);
    protected virtual Type GetSurroundingState() => typeof(GenericEnemyState_Surrounding);
}

/// <summary>Stays close to the hero. No hit interrupts it, the hook can't pull it, and it takes its time to die.</summary>
public abstract class AbstractEnemy_DefaultBehaviour_Big : AbstractEnemy_DefaultBehaviour
{
    protected override float AlertLocalPositionVertical => 136;

    public override bool HasKnockdown() => false;
    protected override bool HasStagger2() => false;
    public override bool IsFake() => true;

    protected override IReadOnlyList<Type> GetStates_Default_SizeSpecific() => [GetApproachingStateType(), GetPreDeathStateType()];

    protected virtual Type GetPreDeathStateType() => typeof(GenericEnemyState_BigEnemy_PreDeath);
    protected virtual Type GetApproachingStateType() => typeof(GenericEnemyState_BigEnemy_Approaching);
    protected override Type GetIdleState() => typeof(GenericEnemyState_BigEnemy_Idle);
    protected override Type GetAggressiveState() => typeof(GenericEnemyState_BigEnemy_Aggressive);
    protected override Type GetWaitAndDecideState() => typeof(GenericEnemyState_BigEnemy_WaitAndDecide);
    protected override Type GetSurroundingState() => typeof(GenericEnemyState_BigEnemy_Surrounding);

    protected override Type GetStateToTransitionToOn_NON_AggressiveChallengeRoomSummon() => GetSurroundingState();
    public override Type GetStateToTransitionToOnDied() => GetStateTypeOfType<GenericEnemyState_BigEnemy_PreDeath>();
}

/// <summary>Is staggered, knocked down and pulled by the hook.</summary>
public abstract class AbstractEnemy_DefaultBehaviour_Small : AbstractEnemy_DefaultBehaviour
{
    protected override IReadOnlyList<Type> GetStates_Default_SizeSpecific() => [GetFishingStunnedState(), GetDamageStaggerState(), GetKnockdownKnockedState(), GetKnockdownRisingState()];

    protected virtual Type GetFishingStunnedState() => typeof(GenericEnemyState_FishingStun_WaitAndDecideFollowUp);
    protected virtual Type GetDamageStaggerState() => typeof(GenericEnemyState_DamageStagger_WaitAndDecideFollowUp);
    protected virtual Type GetKnockdownKnockedState() => typeof(GenericEnemyState_Knockdown_Knocked);
    protected virtual Type GetKnockdownRisingState() => typeof(GenericEnemyState_Knockdown_Rising_AggressiveFollowUp);
}

public abstract class AbstractEnemy_DefaultBehaviour_Small_Ranged : AbstractEnemy_DefaultBehaviour_Small
{
    [Content("where its projectiles begin; below the figure, so that it turns with it")] private SceneObject _dartExitPosition = null!;

    public Vector3 ProjectileExitPosition => _dartExitPosition.Position;
}

/// <summary>Blocks hits and the hook until its stamina runs out; only while staggered or stunned does it take damage.</summary>
public abstract class AbstractEnemy_DefaultBehaviour_Small_Shield : AbstractEnemy_DefaultBehaviour_Small
{
    /// <summary>Seconds without a hit.</summary>
    protected abstract float TIME_BEFORE_RESTORE_STAMINA { get; }
    /// <summary>The damage that it blocks.</summary>
    protected abstract float MAX_STAMINA { get; }
    /// <summary>Every 0.1 seconds.</summary>
    protected abstract float STAMINA_INCREASED_PER_STEP { get; }

    protected abstract Type GetStateWhenDefending();
    protected abstract Type GetStateWhenFinishedStamina();

    protected virtual void OnStaminaEqualsOrBelowZero() => SendStateMessage(eStateMachineMessage.FinishedStamina);

    protected virtual bool IsShieldDown => StateMachine.CurrentState is AbstractEnemyState_DamageStagger or AbstractEnemyState_FishingStun;

    protected override Snapshot InternalAwake()
    {
        var snapshot = base.InternalAwake();
        Stamina = new(TIME_BEFORE_RESTORE_STAMINA, MAX_STAMINA, STAMINA_INCREASED_PER_STEP, OnStaminaEqualsOrBelowZero, () => { });
        return snapshot;
    }

    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) => IsShieldDown;

    /// <summary>What his shield stops glances off for all to see, or it would look like a miss.</summary>
    public override bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        bool tookEffect = base.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult);
        if (!tookEffect && !attackObject.IsRoll && StateMachine.CurrentStateType == GetStateWhenDefending()) ParticleRetriever.Emit(ParticleAlias.HitGlancedOff, hitPoint);
        return tookEffect;
    }

    protected override Transition TryGetDefaultStateToTransisitonToOnAvoidedHit() => new(GetStateWhenDefending());

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.FinishedStamina ? new(GetStateWhenFinishedStamina()) : base.GetDefaultStateMachineTransition(message, pack);

    // ---- the shield in his drawing, which has parts for a "whole" and a "broken" one

    /// <summary>Called by clips.</summary>
    public void GetNewShield() => ShowShield(true);

    private void ShowShield(bool isWhole)
    {
        if (FindBelow<FigureTree>(inactiveToo: true) is not { } figure) return;
        figure.Show("whole", isWhole);
        figure.Show("broken", !isWhole);
    }

    // Whoever is hit or thrown before he has a new one keeps the broken one, until he can block again.
    protected override void InternalOnStateChanged(CharacterStateMachine stateMachine, AbstractCharacterStateDataPack? dataPack)
    {
        base.InternalOnStateChanged(stateMachine, dataPack);
        if (stateMachine.CurrentState is GenericEnemyState_DamagePause or AbstractEnemyState_DamageStagger or AbstractEnemyState_FishingStun
            or AbstractEnemyState_Knockdown or GenericEnemyState_Dead) return;
        ShowShield(stateMachine.CurrentState is not GenericEnemyState_FinishedStamina);
    }

    // ---- the hook counts like the last blow of the hero's combo

    public override HookInteractionStates GetCurrentHookInteractionState() =>
        IsShieldDown ? base.GetCurrentHookInteractionState() : HookInteractionStates.Obstruct;

    public override void OnDidHitByHook(Vector3 collisionPoint) =>
        SendStateMessage(eStateMachineMessage.DidHitByHook, HookAttackInfo() is { } blow ? new StateDataPack_Enemy_DamageInfo(-GetNormalizedDirectionToMainCharIgnoringY(), blow, killed: false) : null);

    protected virtual AbstractAttackInfo? HookAttackInfo()
    {
        if (InventoryManager.SelectedWeapon?.AttackInfoDic is not { Count: > 0 } attacks) return null;
        int last = attacks.Count - 1;
        while (last > 0 && attacks.GetAt(last).Key.IsSubclassOf(typeof(VudOverState_SpecialAttacking))) last--;
        return attacks.GetAt(last).Value.AttackInfo;
    }

    protected override Transition TryGetDefaultStateToTransisitonToOnDidTookHook(AbstractCharacterStateDataPack? pack)
    {
        if (IsShieldDown) return Transition.None;
        if (pack is StateDataPack_Enemy_DamageInfo hit && Stamina!.GetStamina() > 0) Stamina.DecreaseStamina(GetScaledDamage(hit.Hit));
        return new(GetStateWhenDefending());
    }
}
