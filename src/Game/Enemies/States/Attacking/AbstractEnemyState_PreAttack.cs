using vorel.Corvane.Characters;

/// <summary>What wind-ups, bridges and strikes share: the aggro token, which each takes anew, and what leaving the screen does to them.</summary>
public abstract class AbstractEnemyState_AttackStage(Character character) : AbstractEnemyState_Waiting(character)
{
    protected bool mIgnoreLeftFrustumMessage = true;

    public bool UseAggroAllocation { get; set; } = true;
    /// <summary>It doesn't begin off screen.</summary>
    public bool UseFrustumOnTestEligibility { get; set; }

    /// <summary>Takes what it needs to begin: its starter, and the token.</summary>
    protected abstract bool TryBegin(AbstractCharacterStateDataPack? dataPack);

    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        if (UseFrustumOnTestEligibility && !mEnemy.IsInsideCameraFrustum)
            replacingStateType = mEnemy.GetStateTypeOfType<GenericEnemyState_Surrounding, AbstractEnemyState_WaitAndDecide, GenericEnemyState_Idle>();
        else replacingStateType = TryBegin(dataPack) ? null : StateOf<AbstractEnemyState_WaitAndDecide>();
        return replacingStateType is null;
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message != eStateMachineMessage.EnemyLeftFrustum) return base.Answer(message, pack);
        return mIgnoreLeftFrustumMessage ? Transition.None : new(mEnemy.GetStateTypeOfType<AbstractEnemyState_WaitAndDecide, GenericEnemyState_Surrounding, GenericEnemyState_Idle>());
    }

    protected bool IsFollowedBy<T>() => typeof(T).IsAssignableFrom(GetStateToTransitionToOnWaitTimeFinished());

    private protected bool TryTakeAggroOrLog(AggroCategories category, bool evenIfHeroBlocksAggro)
    {
        if (!UseAggroAllocation || TryTakeAggro(category, forceUnlessLocked: true, evenIfHeroBlocksAggro)) return true;
        Log.Info($"<color=#E7FF00><b>{GetType().FullName} tentou alocar aggro mas nao conseguiu. Provavelmente ele entrou de outra maneira que não foi pelo Aggressive. "
            + "Ignore esta mensagem se foi o caso, procure o problema se não foi.</b></color>");
        return false;
    }
}

/// <summary>The wind-up with which an attack begins. It shows the warning for its whole clip, and follows the hero with its eyes.</summary>
public abstract class AbstractEnemyState_PreAttack(Character character) : AbstractEnemyState_AttackStage(character), IAttackStarterState
{
    protected Vector3? mPreCalculatedAttackDirection;

    private bool mAlreadyTestedIfAttackDirectionMustBePreCalculated;

    public abstract int MaxRange { get; }
    public abstract int MinRange { get; }
    public abstract bool IsRanged { get; }
    public abstract AggroCategories AggroCategory { get; }
    public abstract int[] ObstacleMaskLayerNumbers { get; }
    public virtual int AttackPriority => 1;
    public string SquaredRangeID => AbstractEnemy.RangeIDOf(GetType());
    public virtual int GetMaxRange() => MaxRange;

    protected override float EnemyAnimationSpeed => mEnemy.AttackAnimationSpeed;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;

    protected virtual StateDataPack_Enemy_FromPreAttackToAttack GetDatapackToSendToAttack(IAttackStarterState attackStarter) => new(attackStarter);
    protected virtual StateDataPack_Enemy_FromPreToAttackBridge GetDatapackToSendToBridge(StateDataPack_Enemy_FromPreAttackToAttack datapackToSendToAttack) => new(datapackToSendToAttack);

    /// <summary>One more kind of state that may follow it.</summary>
    protected virtual Type? FollowUpTypeException() => null;

    protected override IReadOnlyList<Type> GetPossibleFollowUpTypes()
    {
        Type[] usual = [typeof(AbstractEnemyState_BaseAttacking), typeof(AbstractEnemyState_AttackBridge), typeof(AbstractEnemyState_WaitAndDecide), typeof(GenericEnemyState_Surrounding)];
        return FollowUpTypeException() is { } other ? [.. usual, other] : usual;
    }

    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack) => TryTakeAggroOrLog(AggroCategory, evenIfHeroBlocksAggro: false);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mPreCalculatedAttackDirection = null;
        mLookToMainCharOnUpdate = true;
        if (!mAlreadyTestedIfAttackDirectionMustBePreCalculated) AimAheadOfQuickStrike();
        base.OnStateActivated_Overridable(dataPack);
    }

    /// <summary>The hero always gets the same time to step aside, so a strike that comes sooner is aimed during the wind-up.</summary>
    private void AimAheadOfQuickStrike()
    {
        const int AHEAD = AbstractEnemyState_BaseAttacking.FRAMES_BEFORE_ATTACK_TO_DETERMINE_DIRECTION;
        mAlreadyTestedIfAttackDirectionMustBePreCalculated = true;
        if (mEnemy.GetStateByType(GetStateToTransitionToOnWaitTimeFinished()) is AbstractEnemyState_BaseAttacking strike && strike.TryGetFrameWhenAttackIsCreated() is < AHEAD and int frame)
            AddFramestampedAction(GetAnimationFrames() + frame - AHEAD, PreCalculateAttackDirection);
    }

    protected void PreCalculateAttackDirection()
    {
        mPreCalculatedAttackDirection = mEnemy.GetNormalizedDirectionToMainCharIgnoringY();
        mLookToMainCharOnUpdate = false;
        mEnemy.LookTo(mPreCalculatedAttackDirection.Value);
    }

    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished()
    {
        var toAttack = GetDatapackToSendToAttack(this);
        toAttack.PreCalculatedAttackDirection = mPreCalculatedAttackDirection;
        return IsFollowedBy<AbstractEnemyState_BaseAttacking>() ? toAttack : IsFollowedBy<AbstractEnemyState_AttackBridge>() ? GetDatapackToSendToBridge(toAttack) : null;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        if (!UseAggroAllocation) return;
        bool leadsToStrike = IsFollowedBy<AbstractEnemyState_BaseAttacking>();
        ReleaseAggro(useFullCooldown: !leadsToStrike);
        if (!leadsToStrike)
            Log.Info("<color=yellow><b>ATENÇÃO: não é uma boa ideia fazer um estado de PreAttack que não linke para um Attack depois. "
                + $"Mudar esse estado aqui ({GetType().Name}) para ser um BaseAttacking, não um PreAttack como está.</b></color>");
    }
}

public abstract class AbstractEnemyState_PreAttack_Melee(Character character) : AbstractEnemyState_PreAttack(character)
{
    public override int MinRange => 0;
    public override bool IsRanged => false;
    public override AggroCategories AggroCategory => AggroCategories.SmallMelee;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.SCENARIO;
}

public abstract class AbstractEnemyState_PreAttack_Melee_Massive(Character character) : AbstractEnemyState_PreAttack_Melee(character)
{
    public override AggroCategories AggroCategory => AggroCategories.MassiveMelee;
}

public abstract class AbstractEnemyState_PreAttack_Ranged(Character character) : AbstractEnemyState_PreAttack(character)
{
    public override int MinRange => 300;
    public override int MaxRange => 700;
    public override bool IsRanged => true;
    public override AggroCategories AggroCategory => AggroCategories.SmallRanged;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.SCENARIO;
}

public abstract class AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(Character character) : AbstractEnemyState_PreAttack_Ranged(character)
{
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.NONE;
}

/// <summary>A hold between wind-up and strike, which hands token and aim on.</summary>
public abstract class AbstractEnemyState_AttackBridge(Character character) : AbstractEnemyState_AttackStage(character)
{
    protected StateDataPack_Enemy_FromPreToAttackBridge? mFromPreToAttackBridge;

    protected override IReadOnlyList<Type> GetPossibleFollowUpTypes() => [typeof(AbstractEnemyState_BaseAttacking), typeof(AbstractEnemyState_AttackBridge)];

    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack)
    {
        mFromPreToAttackBridge = dataPack as StateDataPack_Enemy_FromPreToAttackBridge;
        return mFromPreToAttackBridge is null ? !UseAggroAllocation
            : TryTakeAggroOrLog(mFromPreToAttackBridge.FromPreAttackToAttackPack.AttackStarter.AggroCategory, evenIfHeroBlocksAggro: true);
    }

    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() =>
        IsFollowedBy<AbstractEnemyState_BaseAttacking>() ? mFromPreToAttackBridge?.FromPreAttackToAttackPack : IsFollowedBy<AbstractEnemyState_AttackBridge>() ? mFromPreToAttackBridge : null;

    protected override void OnStateDeactivated_Overridable()
    {
        if (UseAggroAllocation) ReleaseAggro(useFullCooldown: false);
    }
}
