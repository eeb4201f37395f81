using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using vorel.Corvane.VelocityProviders;
using static AbstractAttackInfo;

/// <summary>Bat: backs off for a second, and charges through the hero.</summary>
[PoolElementDescriptor("bat", 6, MapRegion.Tropical)]
public class Enemy_Bat_Regular : AbstractEnemy
{
    [Content("carries the attack during a charge")] public SceneObject AttackColliderParent { get; private set; } = null!;

    protected virtual Type Tier => typeof(Tier1);
    protected virtual int Life => DifficultyManager.INSTANCE.EnemyLife_Small_Regular;
    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = Life, AggressiveSpeed = 180, SurroundSpeed = 180, TierType = Tier };

    public override bool HasKnockdown() => false;
    protected override float AlertLocalPositionVertical => 83;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Bat_Generic_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Bat_Generic_Death;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_TropicalForest_Bat_Generic_Hit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_Bat_Generic_Fish;

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(GenericEnemyState_Idle), typeof(GenericEnemyState_DamagePause), typeof(GenericEnemyState_DamageStagger_WaitAndDecideFollowUp), typeof(GenericEnemyState_Dead),
        typeof(GenericEnemyState_FishingStun_WaitAndDecideFollowUp), typeof(BatState_Aggressive), typeof(BatState_Patrolling), typeof(BatState_WaitAndDecide),
        typeof(BatState_Surrounding), typeof(BatState_PreAttack), typeof(BatState_Attack),
    ];
}

public class BatState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    private const float HASTE = 1.5f;

    protected override string GetAnimationName() => "Idle";
    protected override float GetAnimationSpeedMultiplier_Level2() => HASTE;
    protected override float GetMovementSpeedMultiplier() => base.GetMovementSpeedMultiplier() * HASTE;
}

public class BatState_Patrolling(Character character) : GenericEnemyState_Patrolling(character)
{
    protected override string GetAnimationName() => "Idle";
}

public class BatState_Surrounding : GenericEnemyState_Surrounding
{
    public BatState_Surrounding(Character character) : base(character) => mLookToMainCharOnUpdate = false;

    protected override string GetAnimationName() => "Idle";
}

public class BatState_WaitAndDecide : GenericEnemyState_WaitAndDecide_DontAttackRightAway
{
    public BatState_WaitAndDecide(Character character) : base(character) => mLookToMainCharOnStateActivated = false;
}

/// <summary>Backs off, and then looks for a place beyond the hero to charge to.</summary>
public class BatState_PreAttack(Character character) : AbstractEnemyState_PreAttack_Ranged(character)
{
    private const float TRANSLATION = 200, TIME = 1, SPEED = TRANSLATION / TIME;             // units, seconds
    private const int ATTEMPTS_TO_VALIDATE_ATTACK = 4, FARTHEST_PAST_HERO = 400;

    public override int MinRange => 0;
    public override int AttackPriority => 2;
    protected override string GetAnimationName() => "PreAttack";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => TIME;
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Bat_Generic_PreAttack;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<BatState_Attack>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => FindTarget() is { } target ? new StateDataPack_Enemy_DashAttack(this, target) : null;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.WaitTimeFinished && pack is null ? GoTo<AbstractEnemyState_WaitAndDecide>() : base.Answer(message, pack);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        var back = mEnemy.Position - TRANSLATION * mEnemy.GetNormalizedDirectionToMainCharIgnoringY();
        mEnemy.MoveToPosition(new FixedFollowerVelocityProvider(SPEED, mEnemy.Position, back), null, enforceDirection: false, applyDistortionInVelocity: true);
    }

    protected virtual Vector3? FindTarget()
    {
        for (int i = 1; i <= ATTEMPTS_TO_VALIDATE_ATTACK; i++)
            if (IfValid(Hero.Position + mEnemy.GetNormalizedDirectionToMainCharIgnoringY() * (FARTHEST_PAST_HERO / i)) is { } target) return target;
        return IfValid(Hero.Position);
    }

    protected Vector3? IfValid(Vector3 point) =>
        !mEnemy.IsThereAnyObstacleBetweenMeAndDestiny(point, ObstacleMaskLayerNumbers) && mEnemy.VerifyPathIsValid(point) != PathStatus.Invalid ? point : null;
}

/// <summary>Unlike other charges, hits and the hook stop it.</summary>
public class BatState_Attack : AbstractEnemyState_AttackingWithoutStarter_Dash<Attack_BatCharge>
{
    public BatState_Attack(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Attach;

    protected override string GetAnimationName() => "Attack";
    protected override float GetDashSpeed() => 1200;
    protected override SceneObject GetAttackOwner() => ((Enemy_Bat_Regular)mEnemy).AttackColliderParent;
    protected override AudioID GetAudioID_DashAttack => AudioID.Enemies_TropicalForest_Bat_Generic_Attack;
    protected override int? TryGetFrameToSetStaggerableToFalse() => null;
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100 };

    protected override MovementData CreateMovementData()
    {
        var charge = base.CreateMovementData()!;
        charge.DownscaleTranslationIfCloserThanAttackRange = false;
        return charge;
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.NavigationAgent!.Enabled = false;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mEnemy.NavigationAgent!.Enabled = true;
        base.OnStateDeactivated_Overridable();
    }
}
