using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;
using static AbstractAttackInfo;

/// <summary>Eel: one slash, and away.</summary>
[PoolElementDescriptor("eel", 2, MapRegion.DarkForest)]
public sealed class Enemy_Eel_Melee_Regular : AbstractEnemy_Parasited_Eel
{
    protected override IReadOnlyList<Type> GetStates_KindSpecific() =>
    [
        typeof(GenericEnemyState_WaitAndDecide), typeof(GenericEnemyState_DamageStagger_WaitAndDecideFollowUp), typeof(GenericEnemyState_Knockdown_Rising_AggressiveFollowUp),
        typeof(EelMeleeRegularState_MeleeAttack), typeof(EelMeleeRegularState_MeleeAttackParasite),
    ];
}

/// <summary>Charging eel: slashes, or coils up and dashes through the hero.</summary>
[PoolElementDescriptor("eel-charge", 2, MapRegion.DarkForest)]
public class Enemy_Eel_Melee_Charge : AbstractEnemy_Parasited_Eel
{
    protected override int BaseLife => DifficultyManager.INSTANCE.EnemyLife_Medium_Strong;
    protected virtual Type GetMeleeAttack() => typeof(EelMeleeChargeState_MeleeAttack);
    protected virtual Type GetDashAttack() => typeof(EelMeleeChargeState_DashAttack);

    protected override IReadOnlyList<Type> GetStates_KindSpecific() =>
    [
        typeof(EelMeleeChargeState_WaitAndDecide), typeof(GenericEnemyState_DamageStagger_WaitAndDecideFollowUp), typeof(GenericEnemyState_Knockdown_Rising_AggressiveFollowUp),
        GetMeleeAttack(), typeof(EelMeleeChargeState_MeleeAttackParasite),
        typeof(EelMeleeChargeState_PreDashAttack), typeof(EelMeleeChargeState_PreDashAttackParasite), GetDashAttack(), typeof(EelMeleeChargeState_PosDashAttack),
    ];
}

public sealed class Enemy_Eel_Melee_Charge_LowLife : Enemy_Eel_Melee_Charge
{
    protected override int BaseLife => DifficultyManager.INSTANCE.EnemyLife_Medium_Weak;
}

/// <summary>Stays charged much longer, and no hit keeps it from it.</summary>
public sealed class Enemy_Eel_Melee_Charge_Special_A : Enemy_Eel_Melee_Charge, ISpecialEnemy
{
    public Enemy_Eel_Melee_Charge_Special_A() => mShockAttackInfo.AttackInitialSize = 1.35f;

    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_EEL_SPECIAL_A") { Speed = 1.3f, Life = 3, AttackSpeed = 1.1f, Wait = 0.75f };

    protected override float TIME_DURATION_ELECTRICAL_ATTACK => 4;               // seconds
    protected override bool DeactivateShockByHit => false;
    protected override float AlertLocalPositionVertical => 215;                  // units
    protected override float AlertSizeMultiplier => 1.7f;

    public override bool HasKnockdown() => false;
    protected override bool HasStagger2() => false;
    public override bool IsFake() => true;

    protected override Type GetMeleeAttack() => typeof(EelMeleeChargeBigState_MeleeAttack);
    protected override Type GetDashAttack() => typeof(EelMeleeChargeBigState_DashAttack);
}

public sealed class EelMeleeChargeState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide_DontAttackRightAway(character);

// ---- slashes

public abstract class AbstractEelState_MeleeAttack(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Eel_ChargedSmall_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetCreateAttackFrame() => 80;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<EelGenericState_RunningAway>();

    protected static AttackInfo_Enemy Slash(float distance, float translation, float size) => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = size, BaseAttackTranslation = translation, AttackDuration = 0.2f, DistanceOfOwner = distance,
    };
}

public class EelMeleeRegularState_MeleeAttack(Character character) : AbstractEelState_MeleeAttack(character)
{
    public override int MaxRange => 250;                         // units
    protected override string GetAnimationName() => "MeleeAttack";
    protected override AttackInfo_Enemy CreateAttackInfo() => Slash(distance: 165, translation: 90, size: 1);

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 68, numberOfFrames: 10, translation: 100, downscaleTranslationIfCloserThanAttackRange: true);
}

public sealed class EelMeleeRegularState_MeleeAttackParasite(Character character) : EelMeleeRegularState_MeleeAttack(character), IStateParasite
{
    public override AggroCategories AggroCategory => AggroCategories.Parasited;
}

public class EelMeleeChargeState_MeleeAttack(Character character) : AbstractEelState_MeleeAttack(character)
{
    public override int MaxRange => 300;                         // units
    protected override string GetAnimationName() => "MeleeAttack02";
    protected override AttackInfo_Enemy CreateAttackInfo() => Slash(distance: 185, translation: 120, size: 1.25f);

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 71, numberOfFrames: 20, translation: 120, downscaleTranslationIfCloserThanAttackRange: true);
}

public sealed class EelMeleeChargeState_MeleeAttackParasite(Character character) : EelMeleeChargeState_MeleeAttack(character), IStateParasite
{
    public override AggroCategories AggroCategory => AggroCategories.Parasited;
}

public sealed class EelMeleeChargeBigState_MeleeAttack(Character character) : EelMeleeChargeState_MeleeAttack(character)
{
    protected override AttackInfo_Enemy CreateAttackInfo() => Slash(distance: 300, translation: 120, size: 1.66f);
}

// ---- the dash

internal static class EelDash
{
    /// <summary>Never around a corner. No path at all counts as straight.</summary>
    public static bool IsWayStraight(AbstractEnemy eel)
    {
        eel.CalculateNavMeshPath(MainCharacter.Instance!.Position);
        return eel.NavigationPath.Count < 3;
    }

    public static void SlideAwayFromHero(AbstractEnemy eel, float units, int frames)
    {
        var end = eel.Position - eel.GetNormalizedDirectionToMainCharIgnoringY() * units;
        float speed = units * AbstractCharacterState.REQUIRED_ANIMATION_FPS / frames;
        eel.MoveToPosition(new FixedFollowerVelocityProvider(speed, eel.Position, end), null, enforceDirection: false, applyDistortionInVelocity: true);
    }
}

public class EelMeleeChargeState_PreDashAttack(Character character) : AbstractEnemyState_PreAttack_Melee(character)
{
    public override int MinRange => 300;                         // units
    public override int MaxRange => 500;
    protected override string GetAnimationName() => "PreDashAttack";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Eel_ChargedSmall_PreDashAttack;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<EelMeleeChargeState_DashAttack>();
    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack) => EelDash.IsWayStraight(mEnemy) && base.TryBegin(dataPack);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        EelDash.SlideAwayFromHero(mEnemy, units: 100, frames: 49);
    }
}

public sealed class EelMeleeChargeState_PreDashAttackParasite(Character character) : EelMeleeChargeState_PreDashAttack(character), IStateParasite
{
    public override AggroCategories AggroCategory => AggroCategories.Parasited;
}

public class EelMeleeChargeState_DashAttack(Character character) : AbstractEnemyState_AttackingWithoutStarter_Dash<Attack_ImmovableInvisible>(character)
{
    protected override string GetAnimationName() => "DashAttack_Loop";
    protected override AudioID GetAudioID_DashAttack => AudioID.Enemies_DarkForest_Eel_ChargedSmall_DashAttack;
    protected override float GetDashSpeed() => 1000;             // units a second
    protected override SceneObject GetAttackOwner() => ((AbstractEnemy_Parasited_Eel)mEnemy).AttackColliderParent;
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown) { BaseDamage = 100 };
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<EelMeleeChargeState_PosDashAttack>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;
    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack) => EelDash.IsWayStraight(mEnemy) && base.TryBegin(dataPack);
}

public sealed class EelMeleeChargeBigState_DashAttack(Character character) : EelMeleeChargeState_DashAttack(character)
{
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown) { BaseDamage = 100, AttackInitialSize = 1.35f };
}

public sealed class EelMeleeChargeState_PosDashAttack : AbstractEnemyState_Waiting
{
    public EelMeleeChargeState_PosDashAttack(Character character) : base(character) => mLookToMainCharOnStateActivated = false;

    protected override string GetAnimationName() => "PosDashAttack";
    protected override AudioID EnterSound => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        EelDash.SlideAwayFromHero(mEnemy, units: 120, frames: 19);
    }
}
