using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Desert mage: keeps his distance, drains the hero's life into his staff, and summons fire bats, which die with him.</summary>
[PoolElementDescriptor("zombie-mage", 2, MapRegion.Desert)]
public class Enemy_Zombie_Mage_Desert : AbstractEnemy_DefaultBehaviour_Small, ISummonerEnemy
{
    public const string LIFE_STEAL_CANCEL_RANGE_ID = "LIFE_STEAL_CANCEL_RANGE_ID";

    protected const float SPEED = 140;                           // units a second

    private const float LIFE_STEAL_CANCEL_RANGE = 1400;          // units

    private readonly SummonedMinions mMinions = new();

    [Content("where the beam of the life steal ends")] public SceneObject StaffOrb { get; private set; } = null!;

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Strong, AggressiveSpeed = SPEED, SurroundSpeed = SPEED, TierType = typeof(Tier4) };

    protected override bool CanChangeSize => true;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Fish;

    protected override Type GetSurroundingState() => typeof(GenericEnemyState_Surrounding_MoveBackwardMode);
    protected override Type GetKnockdownRisingState() => typeof(GenericEnemyState_Knockdown_Rising_RunAwayFollowUp);
    protected virtual Type GetPreLifeStealStateType() => typeof(ZombieMageDesertState_PreLifesteal);
    protected virtual Type GetLifeStealStateType() => typeof(ZombieMageDesertState_Lifesteal);
    protected virtual Type GetSummoningStateType() => typeof(ZombieMageDesertState_Summoning);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
        [typeof(ZombieMeleeSmallState_CloseAttack), typeof(GenericEnemyState_RunningAway), GetSummoningStateType(), GetPreLifeStealStateType(), GetLifeStealStateType()];

    protected override IReadOnlyList<RangeData> GetSpecificRangeDataList() => [new(LIFE_STEAL_CANCEL_RANGE_ID, LIFE_STEAL_CANCEL_RANGE * LIFE_STEAL_CANCEL_RANGE)];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());

    // ---- his summons

    public virtual int MaxAliveSummonedEnemies => 2;
    public List<AbstractEnemy> CurrentlySummonedEnemies => mMinions.All;
    public void OnEnemySummoned(AbstractEnemy enemy) => mMinions.Add(enemy);

    public override void OnDeath()
    {
        mMinions.KillAll();
        base.OnDeath();
    }
}

/// <summary>Of the challenge with the bomb lure: he only drains.</summary>
public sealed class Enemy_Zombie_Mage_Desert_LowLife : Enemy_Zombie_Mage_Desert
{
    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = 715, AggressiveSpeed = SPEED, SurroundSpeed = SPEED };

    protected override Type GetKnockdownRisingState() => typeof(GenericEnemyState_Knockdown_Rising_AggressiveFollowUp_Force);
    protected override Type GetPreLifeStealStateType() => typeof(ZombieMageDesertState_PreLifesteal_ExplosiveLureChallenge);
    protected override Type GetLifeStealStateType() => typeof(ZombieMageDesertState_Lifesteal_Challenge);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [typeof(GenericEnemyState_RunningAway), GetPreLifeStealStateType(), GetLifeStealStateType()];
}

/// <summary>Summons small sailors by the ten. A hit only interrupts his life steal.</summary>
public sealed class Enemy_Zombie_Mage_Desert_ISpecialLevel441 : Enemy_Zombie_Mage_Desert, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_ZOMBIE_MAGE_DESERT_AREA_4_4_1") { Speed = 1.5f, Life = 4.5f, AttackSpeed = 1.3f, Wait = 0.75f };

    public override int MaxAliveSummonedEnemies => 15;
    public override bool HasKnockdown() => false;
    protected override bool HasStagger2() => false;
    protected override bool StopStateWhenAnchored() => false;
    public override bool IsFake() => true;

    protected override Type GetSurroundingState() => typeof(GenericEnemyState_BigEnemy_Surrounding_MoveBackwardMode_KeepRangedDistance);
    protected override Type GetPreLifeStealStateType() => typeof(ZombieMageDesertSpecialLevel441State_PreLifesteal);
    protected override Type GetLifeStealStateType() => typeof(ZombieMageDesertSpecialLevel441State_Lifesteal);
    protected override Type GetSummoningStateType() => typeof(ZombieMageDesertSpecialLevel441State_Summoning);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [.. base.GetStates_CharacterSpecific(), typeof(GenericEnemyState_BigEnemy_PreDeath)];

    public override Type GetStateToTransitionToOnDied() => GetStateTypeOfType<GenericEnemyState_BigEnemy_PreDeath>();

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message is eStateMachineMessage.ChallengeRoomSummon_NonAggressive or eStateMachineMessage.ChallengeRoomSummon_Aggressive
            ? new(GetPreLifeStealStateType())
            : base.GetDefaultStateMachineTransition(message, pack);
}

// ---- the life steal

public class ZombieMageDesertState_PreLifesteal(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    public override int MinRange => 200;                         // units
    public override int MaxRange => 1200;
    public override AggroCategories AggroCategory => AggroCategories.Support;
    protected override string GetAnimationName() => "LifestealPre";
    protected override AudioID EnterSound => AudioID.Enemies_Desert_Zombie_Mage_PreLifeSteal;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<ZombieMageDesertState_Lifesteal>();
}

public sealed class ZombieMageDesertState_PreLifesteal_ExplosiveLureChallenge(Character character) : ZombieMageDesertState_PreLifesteal(character)
{
    public override AggroCategories AggroCategory => AggroCategories.ExplosiveLureChallenge;
}

public sealed class ZombieMageDesertSpecialLevel441State_PreLifesteal(Character character) : ZombieMageDesertState_PreLifesteal(character)
{
    public override bool ForceStaggerOnDamageTaken => true;
}

public class ZombieMageDesertState_Lifesteal(Character character) : AbstractEnemyState_Lifesteal(character)
{
    private const string CANCEL_RANGE_ID = Enemy_Zombie_Mage_Desert.LIFE_STEAL_CANCEL_RANGE_ID;

    protected virtual int Damage => 75;

    /// <summary>It may last for minutes, so once it has begun to hurt, others may attack, too.</summary>
    protected virtual bool LeavesTurnToOthers => true;

    protected override float TIME_TO_FIRST_HIT => 2.8f;          // seconds
    protected override float TIME_BETWEEN_HIT => 3;
    protected override AttackInfo_Enemy AttackInfo => field ??= new(DazeTypes.Knockdown) { BaseDamage = Damage, TierType = mEnemy.EnemyConfiguration.TierType };
    protected override string GetAnimationName() => "LifestealLoop";
    protected override SceneObject LifeStealDestiny() => ((Enemy_Zombie_Mage_Desert)mEnemy).StaffOrb;
    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack) => mEnemy.GetIsAttackWithinRange(CANCEL_RANGE_ID) && base.TryBegin(dataPack);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        if (LeavesTurnToOthers) After(TIME_TO_FIRST_HIT, () => ReleaseAggro(useFullCooldown: true));
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        pack is StateDataPack_Enemy_RangeStateChanged { RangeID: CANCEL_RANGE_ID, WithinAttackRange: false } ? GoTo<AbstractEnemyState_WaitAndDecide>() : base.Answer(message, pack);
}

public sealed class ZombieMageDesertState_Lifesteal_Challenge(Character character) : ZombieMageDesertState_Lifesteal(character)
{
    protected override int Damage => DifficultyManager.INSTANCE.GetChallenge_LureBomb_EnemyDamage() / 2;

    /// <summary>A hero on a raft can't step aside, and each attack there takes up to half of his life: he gets one at a time, until a bomb stops the drain.</summary>
    protected override bool LeavesTurnToOthers => false;
}

public sealed class ZombieMageDesertSpecialLevel441State_Lifesteal(Character character) : ZombieMageDesertState_Lifesteal(character)
{
    public override bool ForceStaggerOnDamageTaken => true;
}

// ---- summoning

public class ZombieMageDesertState_Summoning(Character character) : AbstractEnemyState_Summoning(character)
{
    protected override Type SummonedEnemyType => typeof(Enemy_Bat_Fire);
    protected override ParticleAlias ParticleSummon => ParticleAlias.ParticlesSlugSummon;
    protected override AudioID GetAudioID_PreSummon => AudioID.Enemies_Desert_Zombie_Mage_PreSummon;
    protected override AudioID GetAudioID_Summon => AudioID.Puzzle_EnemySpawn_Spawn;
    protected override int GetSummonFrame() => 80;
}

public sealed class ZombieMageDesertSpecialLevel441State_Summoning(Character character) : ZombieMageDesertState_Summoning(character)
{
    protected override Type SummonedEnemyType => typeof(Enemy_Zombie_Melee_Small_SpecialLevel431);
    protected override int NumberOfSummons => 10;
}
