using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using vorel.Corvane.Props;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>
/// The base of every enemy and boss. It turns what happens to it (the hero's distance, hits, the hook, the camera) into messages to its
/// state machine, and answers those that the current state leaves to it. Most species begin with <see cref="AbstractEnemy_DefaultBehaviour"/>.
/// </summary>
public abstract partial class AbstractEnemy : CharacterWithLifetime
{
    private const float WAIT_AFTER_SUMMON = 0.5f;                // seconds
    private const float MASS_WHILE_LUNGING = 0.05f;              // in a lunge, hop or fall it stops at whom it meets, instead of shoving them along

    private static readonly Type[] sCommonStateTypes =
    [
        typeof(AbstractEnemyState_Aggressive), typeof(AbstractEnemyState_DamageStagger), typeof(AbstractEnemyState_FishingStun),
        typeof(AbstractEnemyState_WaitAndDecide), typeof(GenericEnemyState_BigEnemy_Approaching), typeof(GenericEnemyState_DamagePause),
        typeof(GenericEnemyState_Dead), typeof(GenericEnemyState_Idle), typeof(GenericEnemyState_Knockdown_Flying),
        typeof(GenericEnemyState_Knockdown_Knocked), typeof(GenericEnemyState_Knockdown_Rising_AggressiveFollowUp),
        typeof(GenericEnemyState_Patrolling), typeof(GenericEnemyState_RunningAway), typeof(GenericEnemyState_Surrounding),
    ];

    [Content("begins with the buffs that its class names")] private bool _initiallyBuffed;

    private MainCharacter? mSubscribedHero;
    private float mOwnMass;

    /// <summary>With tier, difficulty, mini-boss and bounty multipliers applied.</summary>
    public EnemyConfiguration EnemyConfiguration => (EnemyConfiguration)CharacterConfiguration;

    /// <summary>The enemy itself if it is a mini-boss.</summary>
    public ISpecialEnemy? SpecialEnemyInterface => this as ISpecialEnemy;

    /// <summary>Null unless a wave or a puzzle calls it in.</summary>
    public SummonedEnemy? MySummonedEnemyScript => Find<SummonedEnemy>();

    public SpriteChanger? SpriteChanger { get; private set; }

    /// <summary>Came from <see cref="SpawnerManager"/>: it drops nothing, and goes back to its pool with the room.</summary>
    public bool IsSpawnedMonster { get; private set; }

    /// <summary>While idle it ignores every message: for minions that must not act yet.</summary>
    public bool IsCurrentlyPassive { get; set; }

    /// <summary>It never attacks, so nobody is hunted by it.</summary>
    public virtual bool IsHarmless => false;

    /// <summary>For states that hand the direction of an attack on to each other.</summary>
    public Vector3 CurrentAttackDirection { get; set; }

    /// <summary>Ranges and states run on during stun and knockback.</summary>
    public override bool CanUpdateInternally => true;

    /// <summary>Enemies act only in levels, and a level always has its hero.</summary>
    protected static MainCharacter Hero => MainCharacter.Instance!;

    // ---- what each species says

    /// <summary>A new one at each call.</summary>
    protected abstract EnemyConfiguration CreateEnemyConfiguration();

    public abstract AudioID GetAudioID_Aggro { get; }
    public abstract AudioID GetAudioID_Death { get; }
    public virtual AudioID GetAudioID_TakeHit => AudioID.Default;
    public virtual AudioID GetAudioID_Knockdown_Flying => AudioID.Default;
    public virtual AudioID GetAudioID_PullByHook => AudioID.Default;

    /// <summary>Only applied where the template says "initiallyBuffed".</summary>
    protected virtual IReadOnlyList<EnemyInitialBuffConfig> GetInitialBuffs() => [];

    /// <summary>Kinds of states that are looked up at creation instead of in the first fight.</summary>
    protected virtual IReadOnlyList<Type> GetCharacterSpecificStateTypesToBuffer() => [];

    public override Type GetInitialState() => GetStateTypeOfType<GenericEnemyState_Idle>();
    public override Type GetStateToTransitionToOnDied() => GetStateTypeOfType<GenericEnemyState_Dead>();

    // ---- creation, waking and sleep

    protected override void OnStateMachineInitialized()
    {
        StateMachine.InitializeStateOfTypeBuffer([.. sCommonStateTypes, .. GetCharacterSpecificStateTypesToBuffer()]);
        InitializeIAttackStarterBuffer(null);
    }

    protected override Snapshot InternalAwake()
    {
        NavigationAgent = Find<NavAgent>() ?? throw new InvalidOperationException($"{GetType().Name} on \"{Name}\" needs a NavAgent beside it: let its template extend \"foe\"");
        SpriteChanger = Find<SpriteChanger>();
        mOwnMass = Body.Mass;
        WatchVisibility();
        RestoreLife();
        BuildRangeTable();
        if (_initiallyBuffed) StartInitialBuffs();

        var snapshot = base.InternalAwake();
        snapshot.AddModules(
            new GlobalPositionModule(Object, NavigationAgent),
            new ActionModule(() => StateMachine.StartMachine(GetInitialState())),
            new ActionModule(PutWalkingEffects));
        return snapshot;
    }

    private void StartInitialBuffs()
    {
        foreach (var buff in GetInitialBuffs()) BuffController.TryAddBuff(buff.Buff, buff.Datapack, buff.BuffActivated, buff.BuffRemoved, buff.BuffTime);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        if (IsSpawnedMonster && _initiallyBuffed) StartInitialBuffs();       // it comes again from its pool, and may have lost them
        RegisterMainCharacterEvents();
        BaseGroundProp.NavMeshRefreshed += OnNavMeshRefreshed;
        AbstractGate.NavMeshRefreshed += OnNavMeshRefreshed;
        ActiveEnemiesManager.ShowInStateTree(World);
        if (IsDying && !IsDead && !IsSpawnedMonster && this is not AbstractBoss) SendKillingHit();          // its room fell asleep over its death
    }

    protected override void OnSleep()
    {
        SetDamagePause(false);
        base.OnSleep();
        LetGo();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        LetGo();
        Stamina?.StopSchedules();
    }

    private void LetGo()
    {
        ReturnMarkers();
        UnregisterMainCharacterEvents();
        BaseGroundProp.NavMeshRefreshed -= OnNavMeshRefreshed;
        AbstractGate.NavMeshRefreshed -= OnNavMeshRefreshed;
    }

    /// <summary>It appears; it was awake with its room, but hidden.</summary>
    public virtual void OnSummoned() { }

    /// <summary>Called by the spawner: an enemy from a pool begins anew.</summary>
    public virtual void ResetSomeoneConfigurationInSpawnedMonsters()
    {
        (IsSpawnedMonster, IsCurrentlyPassive, EnergyDropped) = (true, false, null);
        UnregisterMainCharacterEvents();
        RestoreLife();
    }

    public void RegisterMainCharacterEvents()
    {
        UnregisterMainCharacterEvents();
        mSubscribedHero = MainCharacter.Instance;
        if (!mSubscribedHero) return;
        mSubscribedHero.FishingRod.HookCreated += OnHookCreated;
        mSubscribedHero.HookTravelFinished += HandleVudOverTravelFinished;
        mSubscribedHero.OnCharacterDidDie += OnMainCharacterDied;
    }

    public void UnregisterMainCharacterEvents()
    {
        if (!mSubscribedHero) return;
        mSubscribedHero.FishingRod.HookCreated -= OnHookCreated;
        mSubscribedHero.HookTravelFinished -= HandleVudOverTravelFinished;
        mSubscribedHero.OnCharacterDidDie -= OnMainCharacterDied;
        mSubscribedHero = null;
    }

    private void OnMainCharacterDied(Character hero) => SendStateMessage(MainCharacterIsDead);
    private void OnNavMeshRefreshed() => SendStateMessage(NavMeshRefreshed);

    // ---- frames

    protected override void InternalUpdate()
    {
        if (Hero.IsDead) return;
        UpdateRanges();
        StateMachine.OnUpdate();
        UpdateOutsideWarning();
    }

    protected override void InternalFixedUpdate()
    {
        StateMachine.OnFixedUpdate();
        Body.Mass = IsMovingToPosition ? MASS_WHILE_LUNGING : mOwnMass;
    }

    protected override void InternalLateUpdate() => StateMachine.OnLateUpdate();

    /// <summary>Its body doesn't stop at the hero's: in leaps and charges.</summary>
    public void SetPassingHero(bool value) => SceneColliderContainer.Collider.OverlookedLayers = value ? 1 << NewConstants.LayerNumbers.PLAYER_SCENE : 0;

    public virtual void SendStateMessage(eStateMachineMessage message, AbstractCharacterStateDataPack? dataPack = null) => StateMachine.InterpretMessage(message, dataPack);

    /// <summary>Called by clips.</summary>
    public void OnAnimationEvent(eAnimationEventIDs eventID)
    {
        SendStateMessage(AnimationEvent, new StateDataPack_Enemy_AnimationEvent(eventID));
        StateMachine.OnAnimationEvent(eventID);
    }

    // ---- states by their kind: a species replaces a state by registering a subclass of it

    /// <summary>Null if it has none of that kind.</summary>
    public AbstractEnemyState? GetStateByType(Type stateType) => StateMachine.FindStateByType(stateType) as AbstractEnemyState;

    /// <summary>Fails if it has none of that kind.</summary>
    public T GetState<T>() where T : AbstractEnemyState => (T)StateMachine.GetStateByType(typeof(T));

    /// <inheritdoc cref="GetState{T}"/>
    public Type GetStateTypeOfType<T>() where T : AbstractEnemyState => GetState<T>().GetType();

    /// <summary>The first kind of which it has exactly one state; otherwise the last kind.</summary>
    public Type GetStateTypeOfType<T1, T2>() where T1 : AbstractEnemyState where T2 : AbstractEnemyState => OnlyStateOf<T1>() ?? GetStateTypeOfType<T2>();

    /// <inheritdoc cref="GetStateTypeOfType{T1, T2}"/>
    public Type GetStateTypeOfType<T1, T2, T3>() where T1 : AbstractEnemyState where T2 : AbstractEnemyState where T3 : AbstractEnemyState =>
        OnlyStateOf<T1>() ?? GetStateTypeOfType<T2, T3>();

    /// <inheritdoc cref="GetStateTypeOfType{T1, T2}"/>
    public Type GetStateTypeOfType<T1, T2, T3, T4>() where T1 : AbstractEnemyState where T2 : AbstractEnemyState where T3 : AbstractEnemyState where T4 : AbstractEnemyState =>
        OnlyStateOf<T1>() ?? GetStateTypeOfType<T2, T3, T4>();

    private Type? OnlyStateOf<T>()
    {
        Type? found = null;
        foreach (var state in StateMachine.GetStates())
        {
            if (state is not T) continue;
            if (found is not null) return null;
            found = state.GetType();
        }
        return found;
    }

    /// <summary>For the content check: whether its drawing has what its states play.</summary>
    public void CheckClips(Action<string> complain)
    {
        foreach (var state in StateMachine?.GetStates() ?? []) (state as AbstractEnemyState)?.CheckClips(complain);
    }

    protected Transition GoTo<T>(AbstractCharacterStateDataPack? pack = null) where T : AbstractEnemyState => new(GetStateTypeOfType<T>(), pack);

    // ---- what it does with messages that its current state doesn't answer

    public virtual Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (!MainCharacter.Instance) return Transition.None;
        if (Hero.IsDead) return message is PatrolStayStill or MainCharacterIsDead ? GoTo<GenericEnemyState_Idle>() : Transition.None;
        if (IsDying && message is not (TookDamage or Died)) return Transition.None;                  // a pull, or a call to fight on, would save it from its death
        return message switch
        {
            TookDamage => TryGetDefaultStateToTransisitonToOnTookDamage(pack as StateDataPack_Enemy_DamageInfo),
            AvoidedHit => TryGetDefaultStateToTransisitonToOnAvoidedHit(),
            CollidedWithHook => TryGetDefaultStateToTransisitonToOnCollidedWithHook(),
            DidHitByHook => TryGetDefaultStateToTransisitonToOnDidTookHook(pack),
            Died => new(GetStateToTransitionToOnDied()),
            StaggerByLifePercentageDrop => GoTo<GenericEnemyState_DamagePause>(),
            OnEnterFrustumWhileSurrounding => GoTo<AbstractEnemyState_Aggressive>(),
            eStateMachineMessage.BeganPulling => new(GetDefaultStateToTransisitonToOnBeganPulling()),
            CouldNotPull => GoTo<AbstractEnemyState_FishingStun>(),
            PatrolStayStill => GoTo<GenericEnemyState_Idle>(),
            PatrolMoveToNextPosition or PatrolMoveToSortedPosition or PatrolDoPatrolActionStill => GoTo<GenericEnemyState_Patrolling>(),
            eStateMachineMessage.OnAnchorUsed or eStateMachineMessage.OnCharacterArrivedInAnchor => GetDefaultStateToTransitionToOnAnchorUsed(),
            ChallengeRoomSummon_NonAggressive => new(GetStateToTransitionToOn_NON_AggressiveChallengeRoomSummon()),
            ChallengeRoomSummon_Aggressive =>
                new(GetStateToTransitionToOn_AGGRESSIVE_ChallengeRoomSummon(), new StateDataPack_Enemy_ToWaitAndDecide(WAIT_AFTER_SUMMON, false)),
            _ => Transition.None,
        };
    }

    protected virtual Type GetStateToTransitionToOn_NON_AggressiveChallengeRoomSummon() =>
        GetStateTypeOfType<GenericEnemyState_Surrounding, AbstractEnemyState_WaitAndDecide, GenericEnemyState_Idle>();

    protected virtual Type GetStateToTransitionToOn_AGGRESSIVE_ChallengeRoomSummon() =>
        GetStateTypeOfType<AbstractEnemyState_WaitAndDecide, AbstractEnemyState_Aggressive, GenericEnemyState_Surrounding, GenericEnemyState_Idle>();
}

/// <param name="BuffTime">Seconds; without it the buff's class decides.</param>
public sealed record EnemyInitialBuffConfig(Type Buff, AbstractBuffDatapack? Datapack, Action? BuffActivated = null, Action? BuffRemoved = null, float? BuffTime = null);

/// <summary>An enemy that conjures others; see <see cref="AbstractEnemyState_Summoning"/>.</summary>
public interface ISummonerEnemy
{
    int MaxAliveSummonedEnemies { get; }
    List<AbstractEnemy> CurrentlySummonedEnemies { get; }
    void OnEnemySummoned(AbstractEnemy enemy);
}
