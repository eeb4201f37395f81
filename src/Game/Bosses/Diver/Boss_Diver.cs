using vorel.Corvane.Configurations;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>
/// The last boss, who has two lives. In the first he casts from his throne and is hurt only through his hands. In the second he also flies
/// across the arena and comes down into it, and only there can he be hit.
/// </summary>
public sealed partial class Boss_Diver : AbstractBoss, ITwoPhaseBoss, IRotatoryCrystalOwner
{
    private const float PAUSE_BETWEEN_ATTACKS = 1, HIT_FLASH_TIME = 0.07f;       // seconds
    private const float CHANCE_TO_CRY_OUT = 0.2f;
    private const float COMPANION_OFFSET = 200;                  // units to either side
    private const int HAND_POSITIONS = 6;

    [Content("where he arrives for a free fight; also the middle of the crystal ring")] private Vector3 _diverFreeFightEnterPosition;
    [Content("west and east end of his flying charge")] private List<Vector3> _supermanPositions = [];
    [Content("north and south row of the crystal wall; the battle begins when the hero reaches the south one")] private List<Vector3> _indianaPositions = [];
    [Content("where hands can rise")] private List<Vector3> _handsPositions = [];
    [Content("dropped between his two lives")] private AbstractItem _lifeRestoreItem = null!;
    [Content("break when his first life is gone")] private List<Animator> _seaWalls = [];
    [Content("stops when he takes off his helmet")] private Animator? _pump;
    [Content("in the floor, until he fights with it")] private SceneObject? _plug;

    private Boss_BronnsCompanionCrystal? mCompanion;
    private int mUpdatedPhase2MaxLife;                           // 0 until his second life begins
    private bool mHasAddAbyssalSword, mIsOnDyingAnimation;

    private static DifficultyManager Difficulty => DifficultyManager.INSTANCE;

    /// <summary>The hero has come in.</summary>
    public bool HasStartedBattle { get; private set; }
    /// <summary>From the end of his first life on.</summary>
    public bool IsOnSecondPhase { get; private set; }
    /// <summary>From the end of the teleport into the arena to the end of the one out of it.</summary>
    public bool IsInArena { get; private set; }
    /// <summary>The time of this free fight is over: he leaves at his next pause.</summary>
    public bool HasFreeFightEnded { get; private set; }
    /// <summary>Height of the attack warning; units.</summary>
    public float WarningVerticalPosition { get; set; } = 225;
    public bool SupermanStartingOnRight { get; set; } = true;
    public int SupermanAttackCount { get; set; }

    /// <summary>The single ones that are alive; those of a wall don't count.</summary>
    public List<Boss_BronnsThornedCrystal> ThornedCrystals { get; } = [];
    public ShadowWithFade Shadow { get; private set; } = null!;

    /// <summary>Diver's throne: where the scene has placed him.</summary>
    public Vector3 DiverTopPosition { get; private set; }
    public Vector3 DiverFreeFightEnterPosition => _diverFreeFightEnterPosition;
    public Vector3 SupermanLeftPosition => _supermanPositions[0];
    public Vector3 SupermanRightPosition => _supermanPositions[1];
    public Vector3 IndianaTopPosition => _indianaPositions[0];
    public Vector3 IndianaBottomPosition => _indianaPositions[1];
    public List<Vector3> HandsPositions => _handsPositions;

    public string IdleClip => IsOnSecondPhase ? "IdleStanding" : "Idle";
    public string SpellClip => IsOnSecondPhase ? "Summon_CrystalsPhase2" : "Summon_Crystals";

    bool IRotatoryCrystalOwner.IsInSecondPhase => IsOnSecondPhase;
    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Default;
    protected override float AlertLocalPositionVertical => WarningVerticalPosition;

    public static AttackInfo_Enemy CreateSpellInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, TierType = typeof(Tier4) };

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = Difficulty.GetBossLifeDiver(), AggressiveSpeed = 230, SurroundSpeed = 230, TierType = typeof(Tier4) };

    public override Type GetInitialState() => typeof(BossDiverState_WaitingPlayer);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(BossDiverState_WaitingPlayer), typeof(BossDiverState_IntroAnimation1), typeof(BossDiverState_IntroAnimation2), typeof(BossDiverState_WaitingCinematics),
        typeof(BossDiverState_Tired), typeof(BossDiverState_TiredLoop), typeof(BossDiverState_PosTired),
        typeof(BossDiverState_LastStagger), typeof(BossDiverState_PreDeath2), typeof(BossDiverState_PreDeath), typeof(BossDiverState_Dead),
        typeof(BossDiverState_Idle), typeof(BossDiverState_WaitAndDecide),
        typeof(BossDiverState_PreHandsOfDoom), typeof(BossDiverState_HandsOfDoom), typeof(BossDiverState_PosHandsOfDoom), typeof(BossDiverState_RotatoryCrystals),
        typeof(BossDiverState_IndianaJonesCrystals), typeof(BossDiverState_SurroundingCrystals), typeof(BossDiverState_ThornedCrystals), typeof(BossDiverState_AbyssalSword),
        typeof(BossDiverState_EnterSuperman), typeof(BossDiverState_PreSuperman), typeof(BossDiverState_Superman), typeof(BossDiverState_LeaveSuperman),
        typeof(BossDiverState_EnterArena), typeof(BossDiverState_LeaveArena), typeof(BossDiverState_Aggressive), typeof(BossDiverState_Surrounding),
        typeof(BossDiverState_PreCombo), typeof(BossDiverState_Combo2), typeof(BossDiverState_Combo3), typeof(BossDiverState_Combo4), typeof(BossDiverState_EnergyExplosion),
        typeof(BossDiverState_Patrolling), typeof(BossDiverState_DamagePause), typeof(BossDiverState_DamageStagger_WaitAndDecideFollowUp), typeof(BossDiverState_Knockdown_Flying),
    ];

    protected override Snapshot InternalAwake()
    {
        (DiverTopPosition, Shadow) = (Position, FindBelow<ShadowWithFade>()!);
        return base.InternalAwake();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        SetOnTheFloor(false);
    }

    /// <summary>Only there is he solid: the ledge would push him off his throne, and nothing may stop his flight.</summary>
    public void SetOnTheFloor(bool value) => SceneColliderContainer.Collider.Enabled = NavigationAgent!.Enabled = value;

    protected override void OnPlaced(Action<string> complain)
    {
        base.OnPlaced(complain);
        if (_supermanPositions is not [var west, var east] || west.X >= east.X) complain("give \"charges\" two places: the west end of his flight, then the east end");
        if (_indianaPositions is not [var north, var south] || north.Z <= south.Z) complain("give \"rows\" two places: the north end of the wall's way, then the south end");
        if (_handsPositions.Count != HAND_POSITIONS) complain($"give \"hands\" {HAND_POSITIONS} places");
    }

    // ---- the first life

    public void OnBattleStart()
    {
        HasStartedBattle = true;
        ChooseNextAttackAfterPause();
    }

    private void ChooseNextAttackAfterPause() => After(PAUSE_BETWEEN_ATTACKS, ChooseAndUseNextAttack);

    public void ReceiveHandDamage(AttackHit hit)
    {
        if (mIsOnDyingAnimation) return;
        bool isAlive = ReceiveDamage(GetScaledDamage(hit), hit.Info);
        SetHitEffectShaderApplication(true);
        After(HIT_FLASH_TIME, () => SetHitEffectShaderApplication(false));
        if (isAlive)
        {
            (StateMachine.CurrentState as BossDiverState_HandsOfDoom)?.StartDamageAnimation();
            return;
        }
        mIsOnDyingAnimation = IsOnSecondPhase = true;
        RemoveCrystals();
        RemoveProjectiles<Attack_Projectile_Boss_BronnsHand>();
        ((Puzzle_ChallengeRoom_BossDiver)Arena).CreateAndExecuteMiddleSteps();
    }

    private void RemoveCrystals()
    {
        GetState<BossDiverState_SurroundingCrystals>().CancelDive();
        foreach (var minion in SpawnerManager.SpawnedEnemies.ToArray())
            if (minion is Boss_BronnsSurroundingCrystal or Boss_BronnsThornedCrystal) SpawnerManager.RemoveEnemy(minion);
    }

    public void RemoveProjectiles<T>() where T : AbstractAttack
    {
        var projectiles = new List<T>();
        World.FindAll(projectiles);
        foreach (var projectile in projectiles) projectile.ReturnToPool();
    }

    // ---- between the two

    public void DropHearts() =>
        DropItemManager.Instance.TryDropItems([new ItemAmount(_lifeRestoreItem, Difficulty.GetBoss_Diver_HeartsDroppedOnPhaseChange())], Object, callDropItemEvent: false);

    public void BreakSeaWalls()
    {
        foreach (var wall in _seaWalls)
        {
            wall.Play("Break");
            After(wall.ClipLength("Break"), () => wall.Play("Flow"));
        }
    }

    public void PullThePlug()
    {
        _pump.Alive()?.Play("Rest");
        if (_plug) _plug.Active = false;
    }

    public void StartSecondPhase()
    {
        EnemyConfiguration.MaxLife = Difficulty.GetBossLifeDiver();
        CurrentLife = mUpdatedPhase2MaxLife = EnemyConfiguration.MaxLife;
        mMainAttacks.Clear();
        After(PAUSE_BETWEEN_ATTACKS, () =>
        {
            mIsOnDyingAnimation = false;
            ChooseAndUseNextAttack();
        });
    }

    public void OnSupermanFinished() => ChooseNextAttackAfterPause();

    // ---- the free fight

    /// <summary>Where he goes from a pause once the time is over; null while the free fight goes on.</summary>
    public Type? StateAfterFreeFight =>
        !IsInArena || !HasFreeFightEnded ? null
        : !mCompanion || mCompanion.CanLeaveArena() ? typeof(BossDiverState_LeaveArena)
        : typeof(BossDiverState_WaitAndDecide);

    public void OnEnterArena()
    {
        UpdateAttackList();
        HasFreeFightEnded = false;
        After(Difficulty.GetBoss_Diver_FreeFightDuration(), () => HasFreeFightEnded = true);
    }

    public void OnArrivedInArena() => IsInArena = true;

    public void OnLeaveArena()
    {
        IsInArena = false;
        SetIAttackerStatesPrioritiesList([]);
        ChooseNextAttackAfterPause();
    }

    public void SpawnCompanion()
    {
        float side = RandomSource.Range(0, 2) == 0 ? -1 : 1;
        mCompanion = SpawnerManager.SpawnEnemy<Boss_BronnsCompanionCrystal>(Position + new Vector3(side * COMPANION_OFFSET, 0, 0));
        mCompanion.Alive()?.Configure(this);
    }

    public void DismissCompanion()
    {
        mCompanion.Alive()?.LeaveArena();
        mCompanion = null;
    }

    private void UpdateAttackList()
    {
        List<IAttackStarterState> starters = [GetState<BossDiverState_PreCombo>(), GetState<BossDiverState_EnergyExplosion>()];
        if (CanUseAbyssalSword()) starters.Insert(0, GetState<BossDiverState_AbyssalSword>());
        SetIAttackerStatesPrioritiesList(new(starters.ConvertAll(starter => KeyValuePair.Create(starter, starter.AttackPriority))));
    }

    protected override void InitializeIAttackStarterBuffer(OrderedDictionary<IAttackStarterState, int>? starters) => base.InitializeIAttackStarterBuffer([]);
    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() => AttackStarterSelectorTemplates.SelectOneConsiderPriority(GetIAttackerStatesPrioritiesList());

    // ---- hits

    public override HookInteractionStates GetCurrentHookInteractionState() => IsInArena ? HookInteractionStates.Attach : HookInteractionStates.Obstruct;
    protected override bool StopStateWhenAnchored() => false;

    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo)
    {
        if (RandomSource.Range(0f, 1f) <= CHANCE_TO_CRY_OUT) AudioManager.Play(AudioID.Boss_Desert_Diru_StaggerHit, Position);
        return true;
    }

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (!base.OnHitTook(normalizedDirection, hit)) return false;
        if (mHasAddAbyssalSword || !CanUseAbyssalSword()) return true;
        mHasAddAbyssalSword = true;
        mMainAttacks.Remove(MainAttack.AbyssalSword);
        mMainAttacks.Insert(0, MainAttack.AbyssalSword);
        UpdateAttackList();
        return true;
    }

    protected override void OnBeaten()
    {
        EndFreeFight();
        base.OnBeaten();
    }

    public void EndFreeFight()
    {
        DismissCompanion();
        RemoveCrystals();
        RemoveProjectiles<Attack_Projectile_CompanionCrystal>();
    }

    // ---- messages

    /// <summary>Null for a message that begins no attack.</summary>
    public static Type? StateOfAttackMessage(eStateMachineMessage message) => message switch
    {
        SurroundingCrystalsChoosed => typeof(BossDiverState_SurroundingCrystals),
        ThornedCrystalsChoosed => typeof(BossDiverState_ThornedCrystals),
        HandsOfDoomChoosed => typeof(BossDiverState_PreHandsOfDoom),
        RotatoryCrystalChoosed => typeof(BossDiverState_RotatoryCrystals),
        IndianaJonesCrystalsChoosed => typeof(BossDiverState_IndianaJonesCrystals),
        FreeFightChoosed => typeof(BossDiverState_EnterArena),
        SupermanChoosed => typeof(BossDiverState_EnterSuperman),
        AbyssalSwordChoosed => typeof(BossDiverState_AbyssalSword),
        _ => null,
    };

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        OnAbyssalSwordFinished => GoTo<BossDiverState_WaitAndDecide>(),
        SupermanFinished => GoTo<BossDiverState_Idle>(),
        _ => StateOfAttackMessage(message) is { } attack ? new(attack) : base.GetDefaultStateMachineTransition(message, pack),
    };

    protected override Transition AnswerArena(eStateMachineMessage message) => message switch
    {
        ReadyForIntroAnimation1 => GoTo<BossDiverState_IntroAnimation1>(),
        ReadyForIntroAnimation2 => GoTo<BossDiverState_IntroAnimation2>(),
        StartBattle => GoTo<BossDiverState_Idle>(),
        ReadyForMiddleAnimation1 => GoTo<BossDiverState_Tired>(),
        ReadyForMiddleAnimation2 => GoTo<BossDiverState_PosTired>(),
        ReadyForEndAnimation1 => GoTo<BossDiverState_LastStagger>(),
        ReadyForEndAnimation2 => GoTo<BossDiverState_PreDeath2>(),
        ReadyForEndAnimation3 => GoTo<BossDiverState_PreDeath>(),
        _ => Transition.None,
    };
}
