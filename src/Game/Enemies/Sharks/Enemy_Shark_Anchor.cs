using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Anchor shark: swings its anchor, twice when ridden, or whirls after the hero until it is dizzy.</summary>
[PoolElementDescriptor("shark-anchor", 2, MapRegion.DarkForest)]
public class Enemy_Shark_Anchor : AbstractEnemy_Parasited_Shark
{
    [Content("carries the whirlwind")] public SceneObject AttackColliderParent { get; private set; } = null!;

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new EnemyConfiguration_Shark_Anchor { MaxLife = BaseLife, AggressiveSpeed = SPEED, SurroundSpeed = SPEED, WhirlwindSpeed = 230, TierType = typeof(Tier3) };

    protected override IReadOnlyList<Type> GetStates_KindSpecific() =>
    [
        typeof(SharkAnchorState_DamagePause), typeof(SharkAnchorState_WaitAndDecide), typeof(SharkAnchorState_Aggressive), typeof(SharkAnchorState_Patrolling),
        typeof(SharkAnchorState_AnchorAttack), typeof(SharkAnchorState_Combo), typeof(SharkAnchorState_PreWhirlwind), typeof(SharkAnchorState_Whirlwind),
        typeof(SharkAnchorState_PreWhirlwindParasited), typeof(SharkAnchorState_PosWhirlwind), typeof(SharkAnchorState_PosAttackWait),
    ];

    internal static AttackInfo_Enemy CreateSwing() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 1.3f, BaseAttackTranslation = 90, AttackDuration = 0.2f, DistanceOfOwner = 250,
    };
}

public sealed class Enemy_Shark_Anchor_LowLife : Enemy_Shark_Anchor
{
    protected override int BaseLife => 360;
}

// ---- moving and waiting; it never surrounds the hero

public sealed class SharkAnchorState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class SharkAnchorState_Patrolling(Character character) : GenericEnemyState_Patrolling(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class SharkAnchorState_WaitAndDecide(Character character) : GenericEnemyState_BigEnemy_WaitAndDecide(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class SharkAnchorState_Aggressive(Character character) : SharkGenericState_Aggressive(character)
{
    protected override Type GetStateToTransitionToWhenCouldNotAllocateAggro(AbstractCharacterStateDataPack? dataPack) => StateOf<SharkAnchorState_PosAttackWait>();

    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        if (base.TestStateEligibility(ref dataPack, out replacingStateType)) return true;
        if (replacingStateType == typeof(SharkAnchorState_PosAttackWait)) dataPack = new StateDataPack_Enemy_ToWaitAndDecide(waitTime: 1, dontAttackRightAwayIfInRange: true);
        return false;
    }
}

public sealed class SharkAnchorState_PosAttackWait(Character character) : CrabBigState_PosAttackWait(character);

// ---- swings

public sealed class SharkAnchorState_AnchorAttack(Character character) : AbstractEnemyState_Attacking_Melee_Massive<Attack_Slash>(character)
{
    private const int START_MOVEMENT_FRAME = 68, MOVEMENT_NUMBER_OF_FRAMES = 5;

    public override int MaxRange => 300;                         // units
    protected override string GetAnimationName() => "AnchorAttack";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Shark_MeleeBig_PreAnchorAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Heavy;
    protected override int GetCreateAttackFrame() => 72;
    protected override int[] TryGetFramesToShowWalkingParticle() => [START_MOVEMENT_FRAME];
    protected override int[] TryGetFramesToHideWalkingParticle() => [START_MOVEMENT_FRAME + MOVEMENT_NUMBER_OF_FRAMES];
    protected override AttackInfo_Enemy CreateAttackInfo() => Enemy_Shark_Anchor.CreateSwing();
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<SharkAnchorState_PosAttackWait>();

    protected override MovementData CreateMovementData() =>
        new(this, START_MOVEMENT_FRAME, MOVEMENT_NUMBER_OF_FRAMES, translation: 150, downscaleTranslationIfCloserThanAttackRange: true);
}

public sealed class SharkAnchorState_Combo(Character character) : AbstractEnemyState_ComboAttack_Melee_Massive(character), IStateParasite
{
    public override int MaxRange => 300;                         // units
    public override int AttackPriority => 3;
    public override AggroCategories AggroCategory => AggroCategories.Parasited;
    protected override string GetAnimationName() => "Combo";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Shark_MeleeBig_PreAnchorAttack;
    protected override List<MovementAndAttackFramePair> GetMovementAndAttackFramesList() => [new(68, 72, translation: 60), new(114, 118, translation: 120)];
    protected override AttackInfo_Enemy CreateAttackInfo() => Enemy_Shark_Anchor.CreateSwing();
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<SharkAnchorState_PosAttackWait>();
}

// ---- the whirlwind

public class SharkAnchorState_PreWhirlwind(Character character) : AbstractEnemyState_PreAttack_Melee_Massive(character)
{
    public override int MaxRange => 600;                         // units
    protected override string GetAnimationName() => "WhirlwindPre";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Shark_MeleeBig_PreWhirlwind;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<SharkAnchorState_Whirlwind>();
}

public sealed class SharkAnchorState_PreWhirlwindParasited(Character character) : SharkAnchorState_PreWhirlwind(character), IStateParasite
{
    public override AggroCategories AggroCategory => AggroCategories.Parasited;
}

/// <summary>Nothing hurts it, and it turns so slowly that the hero can step aside. Ridden, it is faster and turns even more slowly.</summary>
public sealed class SharkAnchorState_Whirlwind : AbstractEnemyState_AttackingWithoutStarter<Attack_ImmovableInvisible>
{
    /// <param name="Duration">Seconds.</param>
    /// <param name="Steering">The part of the way to the wanted heading that it turns in a sixtieth of a second.</param>
    private sealed record Spin(float Duration, float Steering, float Haste, float ClipSpeed);

    private static readonly Spin sFree = new(4, 0.05f, 1, 1), sRidden = new(6, 0.02f, 1.7f, 1.5f);

    private Vector3 mHeading;

    public SharkAnchorState_Whirlwind(Character character) : base(character) => (CurrentHookInteractionState, mEmitWalkingParticles) = (HookInteractionStates.Obstruct, true);

    private Spin CurrentSpin => mEnemy.IsRidden() ? sRidden : sFree;

    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => "WhirlwindLoop";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetAnimationSpeedMultiplier_Level2() => CurrentSpin.ClipSpeed;
    protected override float GetTargetTime() => CurrentSpin.Duration;
    protected override int GetCreateAttackFrame() => 0;
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackDuration = GetTargetTime(), AttackInitialSize = 2.4f };
    protected override AttackDataPack GetAttackDataPack() => RidingDataPack(((Enemy_Shark_Anchor)mEnemy).AttackColliderParent);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<SharkAnchorState_PosWhirlwind>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;

    public override void OnAnimationEvent(eAnimationEventIDs eventID) => AudioManager.Play(AudioID.Enemies_DarkForest_Shark_MeleeBig_Whirlwind, mEnemy.Position);

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAttackInfo();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        if (FindPathOrEnd()) mHeading = mEnemy.DirectionAlongPath;
    }

    public override void StateFixedUpdate()
    {
        if (!FindPathOrEnd()) return;
        float steering = 1 - MathF.Pow(1 - CurrentSpin.Steering, Clock.FIXED_DELTA * REQUIRED_ANIMATION_FPS);
        float speed = ((EnemyConfiguration_Shark_Anchor)mEnemy.EnemyConfiguration).WhirlwindSpeed * CurrentSpin.Haste;
        mHeading = Vector3.Lerp(mHeading, mEnemy.DirectionAlongPath, steering).NormalizedIgnoringY();
        mEnemy.Move(mHeading * (mHeading.GetDistortionScale() * speed * Clock.FIXED_DELTA));
    }

    private bool FindPathOrEnd()
    {
        if (mEnemy.CalculateNavMeshPath(Hero.Position)) return true;
        Send(eStateMachineMessage.WaitTimeFinished);
        return false;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        RemoveAttack();
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>Dizzy: the hero's chance.</summary>
public sealed class SharkAnchorState_PosWhirlwind : AbstractEnemyState_Waiting, IDontInterruptStateWhenHooked
{
    private const int REPEAT_ANIMATION_SEQUENCE = 2;

    public SharkAnchorState_PosWhirlwind(Character character) : base(character) => mLookToMainCharOnStateActivated = false;

    protected override string GetAnimationName() => "WhirlwindEnd";
    protected override bool GetShouldLoopAnimation() => true;
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Shark_MeleeBig_PosWhirlwind;
    protected override float GetTargetTimeMultiplier() => REPEAT_ANIMATION_SEQUENCE;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<SharkAnchorState_PosAttackWait>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.SetStunStarsActivation(true);
    }

    protected override void OnStateDeactivated_Overridable() => mEnemy.SetStunStarsActivation(false);
}
