using vorel.Corvane.Configurations;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>What the illusionist and his copies have in common, so that nobody can tell them apart.</summary>
public abstract class AbstractEnemy_Lobster_Spellcaster : AbstractEnemy_DefaultBehaviour_Small_Ranged
{
    /// <summary>Counts instead of what its current state says.</summary>
    public HookInteractionStates HookInteractionState { get; set; } = HookInteractionStates.Attach;

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Strong, AggressiveSpeed = 200, SurroundSpeed = 180, TierType = typeof(Tier4) };

    public override AudioID GetAudioID_Aggro => AudioID.Default;

    protected override Type GetIdleState() => typeof(LobstermanSpellcasterState_Idle);
    protected override Type GetWaitAndDecideState() => typeof(LobstermanSpellcasterState_WaitAndDecide);
    protected override Type GetSurroundingState() => typeof(LobstermanSpellcasterState_Surrounding);
    protected override Type GetDamageStaggerState() => typeof(LobstermanSpellcasterState_Damage);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
    [
        typeof(LobstermanSpellcasterState_AttackingMelee), typeof(LobstermanSpellcasterState_AttackingRanged),
        typeof(LobstermanSpellcasterState_Split), typeof(LobstermanSpellcasterState_PreWarp), typeof(LobstermanSpellcasterState_Warp),
    ];

    public override HookInteractionStates GetCurrentHookInteractionState() => IsDying ? HookInteractionStates.Ignore : HookInteractionState;     // a pull would save it from its death
}

/// <summary>Lobster illusionist, the master: splits into copies that do what he does, and warps with them from time to time and away from some hits.</summary>
[PoolElementDescriptor("lobster-mage", 2, MapRegion.Desert)]
public class Enemy_Lobster_Spellcaster_Ilusionist : AbstractEnemy_Lobster_Spellcaster
{
    private const float MINIMUM_TIME_TO_WARP = 10;               // seconds
    private const float SHIELD_DISTANCE = 80;                    // units

    [Content("a mirror that sends the hook back; hits pass it")] private LobsterShield? _shield;

    private readonly SummonedMinions mCopies = new();
    private ControlledRandomizer<bool>? mWarpPossibilities;
    private SchedulePayload? mWarpScheduler;

    public bool HasSplitted { get; set; }
    public bool CanWarp { get; private set; }

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<AbstractEnemy> Copies => mCopies.All;

    public virtual int NumberOfCopies => 1;
    protected virtual Type CopyType => typeof(Enemy_Lobster_Spellcaster_Copy);

    /// <summary>Of so many hits in a row, he warps away from those that are true; their order is left to chance.</summary>
    protected virtual bool[] CreateWarpPossibilitiesList() => [true, false, false, false, false];

    public override AudioID GetAudioID_Death => AudioID.Enemies_Desert_Lobster_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_Desert_Lobster_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_Desert_Lobster_GenericSmall_Fish;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_Desert_Lobster_GenericSmall_StaggerHit;

    protected override Type GetAggressiveState() => typeof(LobstermanSpellcasterState_Aggressive);
    protected override Type GetDamagePauseState() => typeof(LobstermanState_DamageHitPause);
    protected override Type GetDeadState() => typeof(LobstermanSpellcasterState_Death);
    protected override Type GetKnockdownFlyingState() => typeof(LobstermanState_Fall);
    protected override Type GetKnockdownRisingState() => typeof(LobstermanState_Rise);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [.. base.GetStates_CharacterSpecific(), typeof(LobstermanSpellcasterState_PreSplit)];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        ChallengeRoomSummon_NonAggressive or ChallengeRoomSummon_Aggressive when !HasSplitted => GoTo<LobstermanSpellcasterState_PreSplit>(),
        WarpStarted => GoTo<LobstermanSpellcasterState_PreWarp>(),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };

    // ---- his copies

    /// <summary>Null only while a scene loads.</summary>
    public Enemy_Lobster_Spellcaster_Copy? SpawnCopy()
    {
        if (SpawnerManager.SpawnEnemy(Position, CopyType) is not Enemy_Lobster_Spellcaster_Copy copy) return null;
        mCopies.Add(copy);
        if (BountyModificator) copy.ResembleBountyMaster(this);
        return copy;
    }

    public void OrderCopies(Action<Enemy_Lobster_Spellcaster_Copy> order)
    {
        foreach (var copy in mCopies.All.ToArray()) order((Enemy_Lobster_Spellcaster_Copy)copy);
    }

    // Before the base stops his state: a split that is left spawns its copies unless it was forgotten. The dead sleep too.
    protected override void OnSleep()
    {
        (HasSplitted, CanWarp) = (false, false);
        mCopies.RemoveAll();
        base.OnSleep();
    }

    protected override void OnDestroyed()
    {
        HasSplitted = false;
        base.OnDestroyed();
    }

    // ---- warping

    public void StartWarpScheduler()
    {
        mWarpScheduler?.Stop();
        CanWarp = false;
        mWarpScheduler = After(MINIMUM_TIME_TO_WARP, () => CanWarp = true);
    }

    private bool GetRandomWarpValue() => (mWarpPossibilities ??= new(CreateWarpPossibilitiesList().Select(warps => KeyValuePair.Create(warps, 1)))).Draw();

    /// <summary>Not from the one that has killed him.</summary>
    private bool MayWarpAwayFromHit =>
        !IsDying && StateMachine.CurrentState is not (AbstractEnemyState_DamageStagger or LobstermanSpellcasterState_PreWarp or LobstermanSpellcasterState_Warp);

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (_shield)
        {
            ParticleRetriever.Emit(ParticleAlias.StoneHit, Position - normalizedDirection * SHIELD_DISTANCE);
            _shield.PlayAnimation(LobsterShield.LobsterShieldAnimationType.Hit);
        }
        if (!MayWarpAwayFromHit || !GetRandomWarpValue()) return base.OnHitTook(normalizedDirection, hit);
        SendStateMessage(WarpStarted, new StateDataPack_Enemy_WarpInfo(fastMode: true));
        return false;
    }

    // ---- the hook, which asks for his hook state between these two calls

    public override void OnCollidedWithHook()
    {
        base.OnCollidedWithHook();
        if (_shield)
        {
            HookInteractionState = HookInteractionStates.Obstruct;
            _shield.PlayAnimation(LobsterShield.LobsterShieldAnimationType.Hit);
        }
        if (StateMachine.CurrentState is LobstermanSpellcasterState_AttackingRanged) OrderCopies(copy => copy.StartIdleState());
    }

    public override void OnDidHitByHook(Vector3 collisionPoint)
    {
        base.OnDidHitByHook(collisionPoint);
        HookInteractionState = HookInteractionStates.Attach;
    }
}

public sealed class Enemy_Lobster_Spellcaster_Ilusionist_QuestMagicRock : Enemy_Lobster_Spellcaster_Ilusionist
{
    protected override Type CopyType => typeof(Enemy_Lobster_Spellcaster_Copy_QuestMagicRock);
}

public sealed class Enemy_Lobster_Spellcaster_Ilusionist_Special_A : Enemy_Lobster_Spellcaster_Ilusionist, ISpecialEnemy
{
    internal static readonly SpecialEnemyStats Champion = new("MINIBOSS_SPELLCASTER_SPECIAL_AREA_4_2") { Speed = 1.3f, Life = 2.5f, Wait = 0.75f };

    public SpecialEnemyStats Stats => Champion;
    public override int NumberOfCopies => 3;
    protected override Type CopyType => typeof(Enemy_Lobster_Spellcaster_Copy_Special_A);
    protected override bool[] CreateWarpPossibilitiesList() => [true, false, false];
}

public sealed class Enemy_Lobster_Spellcaster_Ilusionist_Special_Area_4_4 : Enemy_Lobster_Spellcaster_Ilusionist, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = Enemy_Lobster_Spellcaster_Ilusionist_Special_A.Champion with { NameKey = "MINIBOSS_SPELLCASTER_SPECIAL_AREA_4_4" };
    public override int NumberOfCopies => 3;
    protected override Type CopyType => typeof(Enemy_Lobster_Spellcaster_Copy_Special_Area_4_4);
    protected override bool[] CreateWarpPossibilitiesList() => [true, false, false];
}
