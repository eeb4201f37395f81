using vorel.Corvane.Characters;
using vorel.Corvane.Characters.Enemies.IdleScripts;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>Stands until it is aware of the fight, on screen and able to reach the hero; then it joins in and alarms its allies.</summary>
public class GenericEnemyState_Idle(Character character) : AbstractEnemyState(character)
{
    protected const float WARN_RADIUS = 400, SPHERECAST_STARTING_DISTANCE = 1000, SPHERECAST_LENGTH = 2000;      // units

    protected ControlledRandomizer<Type>? mAggressiveOrSurroundRandomizer;
    /// <summary>Stays so for the enemy's whole life.</summary>
    protected bool mIsEnemyAwareOfCombat;
    /// <summary>Joins the fight without having noticed it.</summary>
    protected bool mIgnoreAggroRange;
    private long mGrowledAt;                                     // frame

    public override bool IsIdle => true;
    protected override string? GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;

    /// <summary>The states with which it may begin a fight, and how often each.</summary>
    protected virtual ControlledRandomizer<Type> GetControlledRandomizer() => new([new(StateOf<AbstractEnemyState_Aggressive>(), 1)]);

    protected virtual Type GetStateToTransitionToOnCombatStarted() => TryInitializeRandomizer().Draw();

    public ControlledRandomizer<Type> TryInitializeRandomizer() => mAggressiveOrSurroundRandomizer ??= GetControlledRandomizer();

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (!MainCharacter.Instance || Hero.IsDead) return base.Answer(message, pack);
        if (mEnemy.IsCurrentlyPassive) return Transition.None;
        if (MakesAware(message, pack)) mIsEnemyAwareOfCombat = true;
        bool mayStartCombat = message is RangeStateChanged or VudOverTravelFinished or EnemyEnteredFrustum or NavMeshRefreshed or NearbyEnemyEnteredFrustum;
        return mayStartCombat && CanEnterCombat(message) ? EnterCombat(pack) : base.Answer(message, pack);
    }

    private static bool MakesAware(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message is TookDamage or AvoidedHit or CollidedWithHook or ChallengeRoomSummon_NonAggressive or ChallengeRoomSummon_Aggressive or NearbyEnemyEnteredFrustum
        || pack is StateDataPack_Enemy_RangeStateChanged { RangeID: AbstractEnemy.AGGRO_RANGE_ID, WithinAttackRange: true };

    private bool CanEnterCombat(eStateMachineMessage message) =>
        (mIsEnemyAwareOfCombat || mIgnoreAggroRange)
        && (mEnemy.IsInsideCameraFrustum || message == NearbyEnemyEnteredFrustum)
        && mEnemy.CanGetAtHero();

    private Transition EnterCombat(AbstractCharacterStateDataPack? pack)
    {
        Growl();
        var next = GetStateToTransitionToOnCombatStarted();
        var warned = (pack as StateDataPack_Enemy_IGotAggroWarning)?.AlreadyWarnedEnemies ?? [];
        CheckNearbyAllies(warned, SPHERECAST_STARTING_DISTANCE, SPHERECAST_LENGTH, WARN_RADIUS, Warn);
        return new(next);
    }

    /// <summary>Of a crowd that appears at once, each one alarms all the others. They growl once, not forty times.</summary>
    private void Growl()
    {
        if (mGrowledAt == Clock.Frame) return;
        mGrowledAt = Clock.Frame;
        AudioManager.Play(mEnemy.GetAudioID_Aggro, mEnemy.Position);
    }

    private static void Warn(AbstractEnemy ally, List<AbstractEnemy> warned) => ally.SendStateMessage(NearbyEnemyEnteredFrustum, new StateDataPack_Enemy_IGotAggroWarning(warned));
}

/// <summary>Walks as its <see cref="BasePatrolScript"/> says. Only the patrol messages lead here.</summary>
public class GenericEnemyState_Patrolling(Character character) : AbstractEnemyState(character)
{
    private readonly BasePatrolScript mPatrolScript = character.Find<BasePatrolScript>() ?? character.Object.Add<StandStillPatrolScript>();

    protected override string? GetAnimationName() => "Walk";
    protected override bool GetShouldLoopAnimation() => true;
    protected override bool GetEmitWalkingAndFootParticles() => true;

    protected virtual Type GetStateToTransitionToWhenEnterAggroRange() => StateOf<AbstractEnemyState_Aggressive>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => mPatrolScript.RestartPatrol();
    protected override void OnStateDeactivated_Overridable() => mPatrolScript.StopPatrol();
    public override void StateFixedUpdate() => mPatrolScript.FixedUpdatePatrol();

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message is not (NavMeshRefreshed or EnemyEnteredFrustum) || !CanBecomeAggressive()) return base.Answer(message, pack);
        AudioManager.Play(mEnemy.GetAudioID_Aggro, mEnemy.Position);
        return new(GetStateToTransitionToWhenEnterAggroRange());
    }

    private bool CanBecomeAggressive() => mEnemy.IsInsideCameraFrustum && !Hero.IsDead && mEnemy.CalculateNavMeshPath(Hero.Position);
}
