using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>What the dart warriors and the shamans share: their voice, and that they keep their distance.</summary>
public abstract class AbstractEnemy_VovOza_Ranged : AbstractEnemy_DefaultBehaviour_Small_Ranged
{
    protected abstract int Life { get; }
    protected virtual Type Tier => typeof(Tier1);
    protected override bool CanChangeSize => true;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = Life, TierType = Tier, AggressiveSpeed = 200, SurroundSpeed = 180 };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_Fish;

    protected override Type GetDamageStaggerState() => typeof(GenericEnemyState_DamageStagger_RunAwayIfTooCloseFollowUp);
    protected override Type GetKnockdownRisingState() => typeof(GenericEnemyState_Knockdown_Rising_RunAwayFollowUp);
    protected override Type GetFishingStunnedState() => typeof(GenericEnemyState_FishingStun_RunningAwayFollowUp);

    /// <summary>It dodges nothing now.</summary>
    protected bool IsHelpless => StateMachine.CurrentState is AbstractEnemyState_FishingStun or AbstractEnemyState_DamageStagger;

    /// <summary>A shuffled bag in which true means a dodge.</summary>
    protected static ControlledRandomizer<bool> DodgeBag(int dodges, int hits) => new([new(true, dodges), new(false, hits)]);
}

/// <summary>Dart warrior: winds up, blows one dart, and steps aside.</summary>
[PoolElementDescriptor("warrior-dart", 5, MapRegion.Tropical)]
public class Enemy_VovOza_Ranged_Regular : AbstractEnemy_VovOza_Ranged
{
    [Content("rises and falls when it jumps back")] public SceneObject JumpingGameobject { get; private set; } = null!;

    protected override int Life => DifficultyManager.INSTANCE.EnemyLife_Medium_Regular;

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
        [typeof(VovOzaRangedState_PreAttackWait), typeof(VovOzaRangedState_Attacking), typeof(GenericEnemyState_RunningAway)];
}

[PoolElementDescriptor("warrior-dart-corrupted", 2, MapRegion.Tropical)]
public sealed class Enemy_VovOza_Ranged_Regular_Corrupted : Enemy_VovOza_Ranged_Regular;

/// <summary>Blows darts in a row, and jumps away from two hits in seven.</summary>
[PoolElementDescriptor("warrior-triple", 2, MapRegion.Swamp)]
public class Enemy_VovOza_Ranged_Triple : Enemy_VovOza_Ranged_Regular
{
    private ControlledRandomizer<bool>? mToJumpOrNotToJumpRandomizer;

    protected override Type Tier => typeof(Tier2);

    public virtual Type GetAttackType() => typeof(VovOzaRangedDoubleState_Attacking);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
        [typeof(VovOzaRangedTripleState_PreAttackWait), GetAttackType(), typeof(GenericEnemyState_RunningAway), typeof(VovOzaRangedTripleState_JumpingBack)];

    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) =>
        IsHelpless || !(mToJumpOrNotToJumpRandomizer ??= DodgeBag(2, 5)).Draw() || !GetState<VovOzaRangedTripleState_JumpingBack>().HasRoomToJump;

    protected override Transition TryGetDefaultStateToTransisitonToOnAvoidedHit() => new(typeof(VovOzaRangedTripleState_JumpingBack));
}

public sealed class Enemy_VovOza_Ranged_Triple_Prison : Enemy_VovOza_Ranged_Triple, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_VOVOZA_RANGED_TRIPLE") { Speed = 1.3f, Life = 1.5f, AttackSpeed = 1.2f, HasCinematicAnimation = false };

    public override Type GetAttackType() => typeof(VovOzaRangedTripleState_Attacking);
    public override bool IsFake() => true;
}

public sealed class Enemy_VovOza_Ranged_Triple_Special_A : Enemy_VovOza_Ranged_Triple, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_VOVOZA_RANGED_TRIPLE") { Speed = 1.3f, Life = 2.5f, AttackSpeed = 1.2f, Wait = 0.75f };

    public override Type GetAttackType() => typeof(VovOzaRangedTripleState_Attacking);
    public override bool IsFake() => true;
    public override bool AvoidsHook => true;

    protected override Transition TryGetDefaultStateToTransisitonToOnCollidedWithHook() => new(typeof(VovOzaRangedTripleState_JumpingBack));
}

public class VovOzaRangedState_PreAttackWait(Character character) : AbstractEnemyState_PreAttack_Ranged(character)
{
    public override int MaxRange => 650;                         // units
    protected override string GetAnimationName() => "RangedPre-Attack";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_Ranged_PreAttackShout;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<VovOzaRangedState_Attacking>();
}

public sealed class VovOzaRangedTripleState_PreAttackWait(Character character) : VovOzaRangedState_PreAttackWait(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => ((Enemy_VovOza_Ranged_Triple)mEnemy).GetAttackType();
}

public abstract class AbstractVovOzaRangedState_Dart(Character character) : AbstractEnemyState_AttackingWithoutStarter_Ranged<Attack_Projectile_VovOza>(character)
{
    /// <summary>Units.</summary>
    protected abstract int Recoil { get; }

    protected override AudioID GetAudioID_CreateAttack => AudioID.Enemies_TropicalForest_VovOza_Ranged_AttackBlow;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();

    protected override MovementData CreateMovementData() => new(this, startFrame: 24, numberOfFrames: 5, -Recoil, downscaleTranslationIfCloserThanAttackRange: false);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 7000, AttackDuration = 10, AttackInitialSize = 0.7f };
}

public sealed class VovOzaRangedState_Attacking(Character character) : AbstractVovOzaRangedState_Dart(character)
{
    protected override int Recoil => 20;
    protected override string GetAnimationName() => "RangedAttack";
    protected override float GetTargetTime() => GetAnimationLength(applyMultiplier: false);
    protected override int GetCreateAttackFrame() => 24;
}

/// <summary>Each dart is aimed anew.</summary>
public abstract class AbstractVovOzaRangedState_Volley(Character character) : AbstractVovOzaRangedState_Dart(character)
{
    protected abstract (int Dart, int Recoil)[] Frames { get; }

    protected override int Recoil => 10;
    protected override int GetCreateAttackFrame() => 0;

    protected override List<FrameStampedAction> GetFrameStampedActions()
    {
        List<FrameStampedAction> actions = [];
        foreach (var (dart, recoil) in Frames) actions.AddRange(new(dart, CreateAttack), new(recoil, DetermineMovementDirection), new(recoil, StartMovement));
        return [.. actions, new(Frames[^1].Dart, () => mLookToMainCharOnUpdate = false)];
    }
}

public sealed class VovOzaRangedDoubleState_Attacking(Character character) : AbstractVovOzaRangedState_Volley(character)
{
    protected override string GetAnimationName() => "RangedAttack_Double";
    protected override (int Dart, int Recoil)[] Frames => [(27, 29), (48, 52)];
}

public sealed class VovOzaRangedTripleState_Attacking(Character character) : AbstractVovOzaRangedState_Volley(character)
{
    protected override string GetAnimationName() => "RangedAttack_Triple";
    protected override (int Dart, int Recoil)[] Frames => [(27, 29), (46, 49), (67, 75)];
}

public class VovOzaRangedState_JumpingBack(Character character) : AbstractEnemyState_JumpingBack(character)
{
    public bool HasRoomToJump => CanJump();

    protected override SceneObject GetJumpingGameObject() => ((Enemy_VovOza_Ranged_Regular)mEnemy).JumpingGameobject;
    protected override AudioID GetAudioID_StartJump => AudioID.Enemies_Swamp_VovOza_Ranged02_JumpLaugh;
}

public sealed class VovOzaRangedTripleState_JumpingBack(Character character) : VovOzaRangedState_JumpingBack(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<VovOzaRangedTripleState_PreAttackWait>();
}
