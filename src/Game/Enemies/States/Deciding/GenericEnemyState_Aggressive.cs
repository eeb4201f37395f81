using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>Goes for the hero, without an end of its own.</summary>
public abstract class AbstractEnemyState_Aggressive(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => float.PositiveInfinity;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();
}

/// <summary>
/// The chase. It is only entered with an attack chosen and an aggro token for it, walks until that attack reaches the hero with nothing
/// in between, and then hands over to it.
/// </summary>
public class GenericEnemyState_Aggressive(Character character, bool useAggroAllocation) : AbstractEnemyState_Aggressive(character)
{
    private const float LONGEST_CHASE = 10, CHECK_OBSTACLE_PRESENCE_INTERVAL = 0.5f;         // seconds
    private const double PATIENCE = 5;                                                       // seconds in which a chase that was refused is tried again, or given up
    private const int BASE_MAX_ANGLE = 90, ANGLE_STEP = 15;                                  // degrees

    /// <summary>The stand point for a ranged attack.</summary>
    protected Vector3 mPositionToFollow;

    private SchedulePayload? mCheckObstaclePresencePayload;
    private double mTurnGrantedAt = double.MinValue, mTurnRefusedAt = double.MinValue;
    private AggroCategories mTurnCategory;                       // that it asked for last

    public GenericEnemyState_Aggressive(Character character) : this(character, useAggroAllocation: true) { }

    public bool UseAggroAllocation { get; set; } = useAggroAllocation;

    /// <summary>The attack starter that this chase leads to.</summary>
    protected AbstractEnemyState? NextState { get; set; }
    protected IAttackStarterState NextAttackStarter => (IAttackStarterState)NextState!;

    // ---- what a species may change

    protected override string? GetAnimationName() => "Walk";
    protected override bool GetEmitWalkingAndFootParticles() => true;
    protected override float GetTargetTime() => LONGEST_CHASE;

    protected virtual bool NeedIsInsideFrustumToEnterInAggressive() => true;
    protected virtual Type GetStateToTransitionToWhenCouldNotAllocateAggro(AbstractCharacterStateDataPack? dataPack) => StateOf<GenericEnemyState_Surrounding>();
    protected virtual float GetMovementSpeedMultiplier() => mEnemy.GetMovementSpeedMultiplier();

    /// <summary>It leaves its idle or patrol for a chase.</summary>
    protected virtual void OnAggroed() { }

    /// <summary>False refuses the chosen attack, and names the state to enter instead of the chase.</summary>
    protected virtual bool PleaseSonMayIElectThisState(AbstractEnemyState? state, out Type? replacing)
    {
        replacing = null;
        return true;
    }

    // ---- the choice

    private Type StateToGiveUpTo => mEnemy.IsInsideCameraFrustum ? StateOf<AbstractEnemyState_WaitAndDecide>() : StateOf<GenericEnemyState_Idle>();

    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        NextState = mEnemy.SelectNextAttackStarter();
        if (!PleaseSonMayIElectThisState(NextState, out replacingStateType)) return false;
        replacingStateType = !CanReachHero() ? StateToGiveUpTo
            : UseAggroAllocation && !TryTakeTurn() ? GetStateToTransitionToWhenCouldNotAllocateAggro(dataPack)
            : null;
        if (replacingStateType is not null) return false;
        mEnemy.ConsumeAttack(NextAttackStarter);
        return true;
    }

    private bool TryTakeTurn()
    {
        bool isGranted = TryTakeAggro(mTurnCategory = NextAttackStarter.AggroCategory);
        (isGranted ? ref mTurnGrantedAt : ref mTurnRefusedAt) = Clock.Now;
        return isGranted;
    }

    /// <summary>It waits for its turn, which attacks of <paramref name="category"/> could take from it, and has had none since <paramref name="time"/>.</summary>
    public bool IsOwedTurnSince(double time, AggroCategories category) =>
        mTurnGrantedAt < time && Clock.Now - mTurnRefusedAt < PATIENCE && AggroOverseer.Instance.ShareTurns(mEnemy, mTurnCategory, category);

    private bool CanReachHero() =>
        NextState is IAttackStarterState starter
        && (mEnemy.IsInsideCameraFrustum || !NeedIsInsideFrustumToEnterInAggressive())
        && (!starter.IsRanged || TryFindValidPositionAroundPlayerToRangeAttack(
            mEnemy, Hero, starter.MinRange, starter.GetMaxRange(), BASE_MAX_ANGLE, out mPositionToFollow, forcePathStatus: PathStatus.Complete));

    // ---- the chase

    protected bool IsWithinRange => mEnemy.GetIsAttackWithinRange(NextAttackStarter.SquaredRangeID);
    protected bool IsLineBlocked => mEnemy.IsThereAnyObstacleBetweenMeAndTheMainChar(NextAttackStarter.ObstacleMaskLayerNumbers);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        if (IsWithinRange) ReportWithinRange();
        else if (mEnemy.StateMachine.PreviousState is GenericEnemyState_Idle or GenericEnemyState_Patrolling) OnAggroed();
        base.OnStateActivated_Overridable(null);                 // no wait time of a pack shortens it
    }

    protected override void OnStateDeactivated_Overridable()
    {
        if (UseAggroAllocation) ReleaseAggro(useFullCooldown: false);            // the attack takes it again by force
    }

    private void ReportWithinRange() => Send(RangeStateChanged, new StateDataPack_Enemy_RangeStateChanged(NextAttackStarter.SquaredRangeID, true));

    public override void StateFixedUpdate()
    {
        if (NextAttackStarter.IsRanged) StepToStandPoint();
        else if (!mEnemy.GetIsAttackOutsideMinRange(NextAttackStarter.SquaredRangeID)) Send(TriedToAttackButWasBelowMinimumRange);
        else StepTowards(Hero.Position);
    }

    private void StepToStandPoint()
    {
        float distance = Vector3.Distance(Hero.Position, mPositionToFollow);
        if (distance > NextAttackStarter.GetMaxRange() || distance < NextAttackStarter.MinRange) Send(RangedPositionToGoToBecameOutOfRange);
        else if (!IsWithinRange) StepTowards(mPositionToFollow);
        else if (IsLineBlocked) Send(RangedPositionToGoToHadAnObstacleOnThePathToThePlayer);
        else ReportWithinRange();
    }

    private void StepTowards(Vector3 destination)
    {
        if (!mEnemy.CalculateNavMeshPath(destination)) Send(CouldNotFindAPath);
        else mEnemy.StepAlongPath(mEnemy.EnemyConfiguration.AggressiveSpeed * GetMovementSpeedMultiplier());
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        RangedPositionToGoToHadAnObstacleOnThePathToThePlayer or RangedPositionToGoToBecameOutOfRange => new(StateToGiveUpTo),
        TriedToAttackButWasBelowMinimumRange => GoTo<GenericEnemyState_Surrounding>(),
        CouldNotFindAPath => GoTo<GenericEnemyState_Idle>(),
        CouldNotAllocateAggroWhenAggressive => new(GetStateToTransitionToWhenCouldNotAllocateAggro(pack)),
        RangeStateChanged when pack is StateDataPack_Enemy_RangeStateChanged { WithinAttackRange: true } range && range.RangeID == NextAttackStarter.SquaredRangeID =>
            IsLineFreeOrCheckedAgain() ? new(NextState!.GetType()) : base.Answer(message, pack),
        TimeToCheckObstaclePresenceAgain => IsLineFreeOrCheckedAgain() && IsWithinRange ? new(NextState!.GetType()) : Transition.None,
        EnemyLeftFrustum => new(mEnemy.GetStateTypeOfType<GenericEnemyState_Surrounding, AbstractEnemyState_WaitAndDecide, GenericEnemyState_BigEnemy_Approaching>()),
        _ => base.Answer(message, pack),
    };

    private bool IsLineFreeOrCheckedAgain()
    {
        if (!IsLineBlocked) return true;
        ScheduleObstablePresenceCheck();
        return false;
    }

    protected void ScheduleObstablePresenceCheck()
    {
        mCheckObstaclePresencePayload?.Stop();
        mCheckObstaclePresencePayload = After(CHECK_OBSTACLE_PRESENCE_INTERVAL, () => Send(TimeToCheckObstaclePresenceAgain));
    }

    // ---- stand points

    /// <summary>Looks for a place within an attack's range of somebody, first on the enemy's own side of him and then ever farther round.</summary>
    /// <param name="maxAngle">Degrees to either side.</param>
    /// <param name="forcePathStatus">The kind of path that must lead there; <see cref="PathStatus.Invalid"/> for complete and partial alike.</param>
    /// <param name="minSqrTranslation">Of the distance between the enemy and the place.</param>
    public static bool TryFindValidPositionAroundPlayerToRangeAttack(AbstractEnemy enemy, Character characterToSurround, int minimumAttackRange, int maximumAttackRange,
        int maxAngle, out Vector3 positionToRunTo, Predicate<Vector3>? predicateTryValidatePosition = null, PathStatus forcePathStatus = PathStatus.Invalid, float minSqrTranslation = 0)
    {
        var bearing = (enemy.Position - characterToSurround.Position).NormalizedIgnoringY();
        for (int angle = 0; Math.Abs(angle) <= maxAngle; angle = angle > 0 ? -angle : ANGLE_STEP - angle)
        {
            var direction = PositionCheck.Turned(bearing, angle);
            foreach (float fraction in PositionCheck.Fractions)
            {
                int distance = (int)(fraction * (maximumAttackRange - minimumAttackRange) + minimumAttackRange);
                positionToRunTo = enemy.World.Navigation.NearestGround(enemy.ClampPositionToCurrentArea((characterToSurround.Position + direction * distance).RemoveY()));
                var status = enemy.VerifyPathIsValid(positionToRunTo);
                if (status != PathStatus.Invalid && (forcePathStatus == PathStatus.Invalid || status == forcePathStatus)
                    && Vector3.DistanceSquared(positionToRunTo, enemy.Position) >= minSqrTranslation && predicateTryValidatePosition?.Invoke(positionToRunTo) != false) return true;
            }
        }
        positionToRunTo = default;
        return false;
    }
}
