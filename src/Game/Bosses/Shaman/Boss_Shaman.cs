using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using vorel.Corvane.Props;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;
using Starters = System.Collections.Generic.OrderedDictionary<IAttackStarterState, int>;

/// <summary>
/// Drizzle, the boss of the tropical forest. While his totems stand, a shield guards him and he strikes from afar; when the last one falls
/// he can be hurt, until he raises them anew.
/// </summary>
public sealed class Boss_Shaman : AbstractBoss, ISummonerEnemy, ITeleporter
{
    private static readonly Type[] sShieldPhaseAttacks = [typeof(BossShamanState_LightningStorm), typeof(BossShamanState_ElectricTurret), typeof(BossShamanState_ThunderStrike)];
    private static readonly Type[] sMeleePhaseAttacks = [typeof(BossShamanState_AttackingMelee), typeof(BossShamanState_AttackingRange)];

    [Content("dropped for broken shields")] private AbstractItem _heartItem = null!;
    [Content("where the turret begins")] private SceneObject _projectileExitPositionHand = null!;
    [Content("carries the shield")] private SceneObject _attackColliderParent = null!;
    [Content("where thunder can strike; the first that holds the hero is taken")] private List<ThunderStrikeShapes> _thunderStrikeShapes = [];
    [Content("where the totems rise")] private List<Vector3> _totemsPosition = [];
    [Content("where he raises them")] private Vector3 _castShieldPosition;

    private readonly AttackInfo_Enemy mShockAttackInfo = new(DazeTypes.Knockdown, Interactors.ShockInteractor)
    {
        BaseDamage = 100, TierType = typeof(Tier1_5), AttackDuration = float.PositiveInfinity,
    };

    private readonly SummonedMinions mMinions = new();
    private readonly List<BaseGroundProp> mShamanTotems = [];
    private ControlledRandomizer<bool> mTeleportRandomizer = null!;
    private Starters mAttackStartersTotemPhase = [], mAttackStartersMeleePhase = [], mThunderStrikeState = [];
    private Attack_ShieldShock? mShieldShock;
    private int mShieldDestroyedCount;                           // since the last heart
    private float mElapsedTime;                                  // seconds since the shield fell

    private static DifficultyManager Difficulty => DifficultyManager.INSTANCE;

    /// <summary>His next decision is to raise the totems.</summary>
    public bool CanRestartCycle { get; private set; } = true;
    public bool IsShieldShockActivated => mShieldShock;

    /// <summary>From the teleport to the casting spot until the shield falls.</summary>
    public bool IsTotemPhaseActivated => StateMachine.CurrentState is { } state
        && (IsShieldShockActivated || state is BossShamanState_StartTotemCycle || StateMachine.PreviousState is BossShamanState_StartTotemCycle);

    public QuadRanges QuadRanges { get; private set; } = null!;
    public ShadowWithFade Shadow { get; private set; } = null!;
    public Vector3 ProjectileExitPositionHand => _projectileExitPositionHand.Position;
    public List<ThunderStrikeShapes> ThunderStrikeShapes => _thunderStrikeShapes;
    public Vector3 CastShieldPosition => _castShieldPosition.RemoveY();

    public int MaxAliveSummonedEnemies => Difficulty.GetBoss_VovOzaShaman_NumberOfSummonedMinions();
    public List<AbstractEnemy> CurrentlySummonedEnemies => mMinions.All;
    public void OnEnemySummoned(AbstractEnemy enemy) => mMinions.Add(enemy);

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Default;
    protected override float AlertSizeMultiplier => 1.3f;
    protected override float AlertLocalPositionVertical => 132;

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = Difficulty.GetBossLifeShaman(), AggressiveSpeed = 200, SurroundSpeed = 180, TierType = typeof(Tier1_5) };

    public override Type GetInitialState() => typeof(BossShamanState_Hiding);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(GenericEnemyState_BigEnemy_Approaching), typeof(GenericEnemyState_BigEnemy_Idle), typeof(BossShamanState_Aggressive),
        typeof(BossShamanState_WaitAndDecide), typeof(GenericEnemyState_BigEnemy_Surrounding), typeof(GenericEnemyState_Patrolling),
        typeof(GenericEnemyState_DamagePause), typeof(GenericEnemyState_Dead), typeof(GenericEnemyState_Knockdown_Flying),
        typeof(BossShamanState_Teleporting), typeof(BossShamanState_ShieldDestroyed), typeof(BossShamanState_AttackingMelee),
        typeof(BossShamanState_AttackingRange), typeof(BossShamanState_LightningStorm), typeof(BossShamanState_ElectricTurret),
        typeof(BossShamanState_Summoning), typeof(BossShamanState_ThunderStrike), typeof(BossShamanState_ThunderStrike_CreateShield),
        typeof(BossShamanState_StartTotemCycle), typeof(BossShamanState_Hiding), typeof(BossShamanState_IntroAnimation1),
        typeof(BossShamanState_WaitingCinematics), typeof(BossShamanState_LastStagger), typeof(BossShamanState_PreDeath),
    ];

    protected override Snapshot InternalAwake()
    {
        mTeleportRandomizer = new([new(true, 1), new(false, Difficulty.GetBoss_VovOzaShaman_ChanceNotTeleport())]);
        (QuadRanges, Shadow) = (Find<QuadRanges>()!, FindBelow<ShadowWithFade>()!);
        mAttackStartersTotemPhase = StartersOf(sShieldPhaseAttacks);
        mAttackStartersMeleePhase = StartersOf(sMeleePhaseAttacks);
        mThunderStrikeState = StartersOf([typeof(BossShamanState_ThunderStrike)]);
        var snapshot = base.InternalAwake();
        LifeChanged += HandleLifeChanged;
        return snapshot;
    }

    private Starters StartersOf(Type[] states) => new(GetIAttackerStatesPrioritiesList().Where(starter => states.Contains(starter.Key.GetType())));

    protected override void OnPlaced(Action<string> complain)
    {
        base.OnPlaced(complain);
        if (_totemsPosition.Count == 0) complain("nobody could break his shield: give \"totems\" at least one place");
        if (_thunderStrikeShapes.Count == 0) complain("his thunder has nowhere to strike: give \"strikes\" at least one area");
    }

    protected override void OnDestroyed()
    {
        foreach (var totem in mShamanTotems) totem.PropDestroyed -= HandleTotemDestroyed;
        base.OnDestroyed();
    }

    // ---- the two phases

    public void ActiveElectricShield()
    {
        CanRestartCycle = false;
        foreach (var position in _totemsPosition)
        {
            if (SpawnerManager.SpawnProp<Boss_ShamanTotem>(position) is not { } totem) continue;
            mShamanTotems.Add(totem);
            totem.InitializeTotem(this);
            totem.PropDestroyed += HandleTotemDestroyed;
        }
        mShieldShock = AbstractAttack.Create<Attack_ShieldShock>(
            new AttackDataPack(mShockAttackInfo, default, default, _attackColliderParent, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE));
        SetIAttackerStatesPrioritiesList(mAttackStartersTotemPhase);
    }

    private void HandleTotemDestroyed(BaseGroundProp totem)
    {
        totem.PropDestroyed -= HandleTotemDestroyed;
        mShamanTotems.Remove(totem);
        if (mShamanTotems.Count > 0) return;
        DisableElectricShield();
        if (++mShieldDestroyedCount < Difficulty.GetBoss_VovOzaShaman_ShieldsDestroyedToDropHeart()) return;
        mShieldDestroyedCount = 0;
        DropItemManager.Instance.TryDropItems([new ItemAmount(_heartItem, 1)], Object, callDropItemEvent: false);
    }

    private void DisableElectricShield()
    {
        mElapsedTime = 0;
        mShieldShock.Alive()?.Remove(forceRemove: true);
        mShieldShock = null;
        SetIAttackerStatesPrioritiesList(mAttackStartersMeleePhase);
        SendStateMessage(ElectricShieldDestroyed);
    }

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        if (IsTotemPhaseActivated || CanRestartCycle) return;
        mElapsedTime += Clock.Delta;
        CanRestartCycle = mElapsedTime > Difficulty.GetBoss_VovOzaShaman_FreeFightDuration();
    }

    /// <summary>Hurt enough, he also summons in every totem phase from then on.</summary>
    private void HandleLifeChanged(Character character)
    {
        if (CurrentLife > Difficulty.GetBoss_VovOzaShaman_PercentToStartSummoning() * EnemyConfiguration.MaxLife) return;
        var summoning = GetState<BossShamanState_Summoning>();
        if (mAttackStartersTotemPhase.TryAdd(summoning, summoning.AttackPriority) && IsShieldShockActivated) SetIAttackerStatesPrioritiesList(mAttackStartersTotemPhase);
    }

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        !IsTotemPhaseActivated ? AttackStarterSelectorTemplates.SelectOneConsiderIslandAndConsiderPriority(this, GetIAttackerStatesPrioritiesList())
        : AttackStarterSelectorTemplates.SelectOneConsiderPriority(VerifyPathIsValid(Hero.Position) == PathStatus.Complete ? mThunderStrikeState : GetIAttackerStatesPrioritiesList());

    // ---- hits

    public override bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        if (!base.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult)) return false;
        if (mShieldShock && attackObject.Owner == Hero.Object) Hero.OnHitByAttack(mShieldShock, mShockAttackInfo, Hero.Position, out _);
        return true;
    }

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit) => IsShieldShockActivated || base.OnHitTook(normalizedDirection, hit);

    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) =>
        StateMachine.CurrentState is AbstractEnemyState_PreAttack or AbstractEnemyState_BaseAttacking || IsTotemPhaseActivated || !mTeleportRandomizer.Draw();

    protected override bool HasHitTookKnockback() => !IsTotemPhaseActivated;
    protected override Transition TryGetDefaultStateToTransisitonToOnAvoidedHit() => GoTo<BossShamanState_Teleporting>();
    public Type GetStateToTransitionOnTeleportingFinished() => typeof(BossShamanState_AttackingRange);

    public override HookInteractionStates GetCurrentHookInteractionState() => IsShieldShockActivated ? HookInteractionStates.Ignore : base.GetCurrentHookInteractionState();

    protected override void OnBeaten()
    {
        mMinions.RemoveAll();
        base.OnBeaten();
    }

    public override void OnDeath()
    {
        mMinions.KillAll();
        base.OnDeath();
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == ElectricShieldDestroyed ? GoTo<BossShamanState_ShieldDestroyed>() : base.GetDefaultStateMachineTransition(message, pack);

    protected override Transition AnswerArena(eStateMachineMessage message) => message switch
    {
        ReadyForIntroAnimation1 => GoTo<BossShamanState_IntroAnimation1>(),
        ReadyForIntroAnimation2 => GoTo<BossShamanState_StartTotemCycle>(),
        StartBattle => GoTo<BossShamanState_WaitAndDecide>(),
        ReadyForEndAnimation1 => GoTo<BossShamanState_LastStagger>(),
        ReadyForEndAnimation2 => GoTo<BossShamanState_PreDeath>(),
        _ => Transition.None,
    };
}

/// <summary>A rectangle of the arena that one thunder strike covers.</summary>
[ContentData]
public sealed class ThunderStrikeShapes
{
    [Content("X and Z in the world")] private Vector2 _center;
    [Content("along X and Z; units")] private Vector2 _size;

    public Vector3 Center => new(_center.X, 0, _center.Y);
    public Vector3 Size => new(_size.X, 0, _size.Y);

    /// <summary>Generous: up to a whole size from the middle, so that no edge of an island is left out.</summary>
    public bool IsInsideStrikeArea(Vector3 position) => MathF.Abs(position.X - _center.X) <= _size.X && MathF.Abs(position.Z - _center.Y) <= _size.Y;
}
