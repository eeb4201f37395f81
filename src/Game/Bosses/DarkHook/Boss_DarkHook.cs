using vorel.Corvane.Configurations;
using static BossDarkHookSkinReceiver;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>What a state of a Dark Hook allows. A state without this interface allows none of it.</summary>
public interface IDarkHookState
{
    /// <summary>The boss may be called out of the arena.</summary>
    bool CanLeaveArena => false;
    /// <summary>Hits hurt the boss; otherwise it rolls away from them.</summary>
    bool TakesHits => false;
    /// <summary>The hook holds on the boss; otherwise it rolls away from it.</summary>
    bool HoldsHook => false;
}

/// <summary>
/// One of the three bosses of the dark forest. They share the life of their leader, <see cref="Boss_DarkHookSword"/>, and can only be hurt
/// while they chase, attack or rest from an attack.
/// </summary>
public abstract class Boss_DarkHook : AbstractBoss
{
    private static readonly Type[] sSharedStates =
    [
        typeof(BossDarkHookState_Idle), typeof(BossDarkHookState_WaitAndDecide), typeof(BossDarkHookState_DamagePause), typeof(BossDarkHookState_FishingStun),
        typeof(BossDarkHookState_RunningAway), typeof(BossDarkHookState_Patrolling), typeof(BossDarkHookState_Roll), typeof(BossDarkHookState_Tired),
        typeof(BossDarkHookState_TiredRising), typeof(BossDarkHookState_ComboTired), typeof(BossDarkHookState_EnteringTheArena),
        typeof(BossDarkHookState_EnteringForSpecialAttack), typeof(BossDarkHookState_LeavingTheArena), typeof(BossDarkHookState_OutOfTheArena),
        typeof(BossDarkHookState_OutOfTheCombat), typeof(BossDarkHookState_Death), typeof(BossDarkHookState_DeathFromTheShadowsAttack),
        typeof(BossDarkHookState_WaitingCinematics), typeof(BossDarkHookState_LastStagger), typeof(BossDarkHookState_PreDeath), typeof(BossDarkHookState_DeathReal),
        // In a special attack all carry the same weapon.
        typeof(BossDarkHookSwordState_PreChargedAttackSpecial), typeof(BossDarkHookSwordState_ChargedAttackSpecial),
        typeof(BossDarkHookPolearmState_PreChargedAttackSpecial), typeof(BossDarkHookPolearmState_ChargedAttackSpecial),
        typeof(BossDarkHookHammerState_PreChargedAttackSpecial), typeof(BossDarkHookHammerState_ChargedAttackSpecial),
    ];

    public event Action? OnFinishThrowBladeLureOrBombEvent, OnFinishPolearmChargedAttackEvent;

    public abstract WeaponType OriginalWeapon { get; }
    public BossDarkHookSkinReceiver Skin { get; private set; } = null!;
    public ShadowWithFade Shadow { get; private set; } = null!;

    public Vector3 Forward => CurrentLookingDirection == Direction.West ? -Vector3.UnitX : Vector3.UnitX;

    /// <summary>Where it hides during a wave of the shadow attack.</summary>
    public ShadowEyes? ShadowEyesSpot { get; set; }

    /// <summary>False while it comes, goes, waits outside or is a spirit: nothing touches it then.</summary>
    public bool IsInArena => DetectCollisions;
    public bool IsReadyToLeave => StateMachine.CurrentState is IDarkHookState { CanLeaveArena: true };
    public bool TakesHits => StateMachine.CurrentState is IDarkHookState { TakesHits: true };
    private bool HoldsHook => StateMachine.CurrentState is IDarkHookState { HoldsHook: true };

    /// <summary>Only states of the running fight may rely on it.</summary>
    public static Boss_DarkHookSword Leader => Boss_DarkHookSword.Instance!;

    /// <summary>Its own life says nothing: a hit that empties it too early only calls the next boss.</summary>
    public override bool IsDying => IsDead || Boss_DarkHookSword.Instance.Alive() is { IsBeaten: true };

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Boss_DarkForest_DarkHook_Death;

    /// <summary>Beside those that all three have.</summary>
    protected abstract Type[] OwnStates { get; }

    protected override IReadOnlyList<Type> GetCharacterStates() => [.. sSharedStates, .. OwnStates];
    public override Type GetInitialState() => typeof(BossDarkHookState_OutOfTheCombat);

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.GetBossLifeDarkHook(), AggressiveSpeed = 230, SurroundSpeed = 230, TierType = typeof(Tier3) };

    protected override Snapshot InternalAwake()
    {
        (Skin, Shadow) = (Find<BossDarkHookSkinReceiver>()!, FindBelow<ShadowWithFade>()!);
        ShowOriginalWeapon();
        return base.InternalAwake();
    }

    public void ShowOriginalWeapon() => Skin.ChangeWeapon(OriginalWeapon);

    public void SetCollidersAndNavMesh(bool isActive) => DetectCollisions = NavigationAgent!.Enabled = isActive;

    // ---- its next attack

    /// <summary>Of its attacks in a free fight.</summary>
    public AggroCategories AggroCategory => OriginalWeapon switch
    {
        WeaponType.Sword => AggroCategories.Boss_DarkHook_FreeFight_Sword,
        WeaponType.Polearm => AggroCategories.Boss_DarkHook_FreeFight_Polearm,
        _ => AggroCategories.Boss_DarkHook_FreeFight_Hammer,
    };

    protected override void InitializeIAttackStarterBuffer(OrderedDictionary<IAttackStarterState, int>? starters)
    {
        starters = [];
        foreach (var state in OwnStates)
            if (GetStateByType(state) is IAttackStarterState starter) starters.Add(starter, starter.AttackPriority);
        base.InitializeIAttackStarterBuffer(starters);
    }

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() => AttackStarterSelectorTemplates.SelectOneConsiderPriority(GetIAttackerStatesPrioritiesList());

    public void OnFinishThrowBladeLureOrBomb() => OnFinishThrowBladeLureOrBombEvent?.Invoke();
    public void OnFinishPolearmChargedAttack() => OnFinishPolearmChargedAttackEvent?.Invoke();

    // ---- hits and the hook

    /// <summary>A hit that it evades still counts for the attacker.</summary>
    public override bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        if (TakesHits)
        {
            (StateMachine.CurrentState as BossDarkHookState_Tired)?.StartDamageAnimation();
            return base.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult);
        }
        attackResult = new(false, this, false);
        SendStateMessage(AvoidedHit);
        return IsInArena && !IsDying;
    }

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (!IsInArena || !base.OnHitTook(normalizedDirection, hit)) return false;
        if (this != Leader) Leader.ReceiveDamageFromAnotherDarkHook(GetScaledDamage(hit), hit.Info);
        Leader.OnSharedLifeLost(this);
        return true;
    }

    /// <summary>The leader decides what follows a killing hit.</summary>
    protected override Transition TryGetDefaultStateToTransisitonToOnTookDamage(StateDataPack_Enemy_DamageInfo? hit) =>
        hit is { Killed: true } ? GoTo<BossDarkHookState_DamagePause>() : Transition.None;

    public override HookInteractionStates GetCurrentHookInteractionState() => HoldsHook ? HookInteractionStates.Attach : HookInteractionStates.Ignore;
    public override void OnHookIgnored() => SendStateMessage(AvoidedHit);

    protected override Transition TryGetDefaultStateToTransisitonToOnCollidedWithHook() => HoldsHook ? Transition.None : TryGetDefaultStateToTransisitonToOnAvoidedHit();
    protected override Transition GetDefaultStateToTransitionToOnAnchorUsed() => Transition.None;

    protected override Transition TryGetDefaultStateToTransisitonToOnAvoidedHit() =>
        IsInArena && !IsDying && StateMachine.CurrentState is not BossDarkHookState_Roll ? GoTo<BossDarkHookState_Roll>() : Transition.None;

    // ---- messages

    public void StartFreeFightPhase(StateDataPack_Enemy_NextState entrance) => SendStateMessage(BossFreeFightAttackChoosed, entrance);
    public void StartSpecialChargedPhase(StateDataPack_Enemy_NextState entrance) => SendStateMessage(BossSpecialChargeAttackChoosed, entrance);
    public void StartThrowSawOrBomb() => SendStateMessage(BossReadyToAttackFromTheShadow);
    public void LeaveArena() => SendStateMessage(BossesReadyToLeaveArena);
    /// <param name="hit">Only for the one that took the decisive hit.</param>
    public void ChangePhase(StateDataPack_Enemy_NextPhase? hit) => SendStateMessage(BossHitPercentageToChangePhase, hit);
    public void StartNewPhase() => SendStateMessage(BossRevived);

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        BossFreeFightAttackChoosed => GoTo<BossDarkHookState_EnteringTheArena>(),
        BossSpecialChargeAttackChoosed => GoTo<BossDarkHookState_EnteringForSpecialAttack>(),
        BossesReadyToLeaveArena => GoTo<BossDarkHookState_LeavingTheArena>().WithoutPack(),
        BossHitPercentageToChangePhase => GoTo<BossDarkHookState_Death>(),
        MainCharacterIsDead when !IsInArena => Transition.None,  // it would appear out of nothing
        OnEnterFrustumWhileSurrounding when Boss_DarkHookSword.Instance.Alive() is { CanChangePhaseAttack: true } => GoTo<GenericEnemyState_Surrounding>().WithoutPack(),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };

    protected override Transition AnswerArena(eStateMachineMessage message) => message switch
    {
        ReadyForEndAnimation1 => GoTo<BossDarkHookState_LastStagger>(),
        ReadyForEndAnimation2 => GoTo<BossDarkHookState_PreDeath>(),
        _ => Transition.None,
    };

    /// <summary>When a phase attack is over: the last boss that becomes ready takes the others out of the arena, and until then it circles the hero.</summary>
    public Type LeaveOrSurround()
    {
        if (!Leader.IsAllDarkHooksReadyToLeave(excludingBoss: this)) return GetStateTypeOfType<GenericEnemyState_Surrounding>();
        Leader.NotifyToLeaveArena(this);
        return typeof(BossDarkHookState_LeavingTheArena);
    }
}

/// <summary>Joins at the first phase change.</summary>
public sealed class Boss_DarkHookPolearm : Boss_DarkHook
{
    public override WeaponType OriginalWeapon => WeaponType.Polearm;

    protected override Type[] OwnStates =>
    [
        typeof(BossDarkHookPolearmState_Aggressive), typeof(BossDarkHookPolearmState_Surrounding), typeof(BossDarkHookPolearmState_PreComboAttack),
        typeof(BossDarkHookPolearmState_ComboAttack2), typeof(BossDarkHookPolearmState_ComboAttack3), typeof(BossDarkHookPolearmState_ComboAttack4),
        typeof(BossDarkHookPolearmState_PreChargedAttack), typeof(BossDarkHookPolearmState_ChargedAttack),
    ];
}

/// <summary>Joins at the second phase change.</summary>
public sealed class Boss_DarkHookHammer : Boss_DarkHook
{
    public override WeaponType OriginalWeapon => WeaponType.Hammer;

    protected override Type[] OwnStates =>
    [
        typeof(BossDarkHookHammerState_Aggressive), typeof(BossDarkHookHammerState_Surrounding), typeof(BossDarkHookHammerState_PreComboAttack),
        typeof(BossDarkHookHammerState_ComboAttack2), typeof(BossDarkHookHammerState_ComboAttack3),
        typeof(BossDarkHookHammerState_PreChargedAttack), typeof(BossDarkHookHammerState_ChargedAttack),
    ];
}
