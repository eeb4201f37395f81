using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Cannon shark: fires at where the hero stands, and stamps a shockwave when he is near. Ridden, it does both twice.</summary>
[PoolElementDescriptor("shark-cannon", 2, MapRegion.DarkForest)]
public class Enemy_Shark_Cannon : AbstractEnemy_Parasited_Shark
{
    [Content("the cannon's muzzle")] private SceneObject _cannonExitPosition = null!;

    public Vector3 ProjectileExitPosition => _cannonExitPosition.Position;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = BaseLife, AggressiveSpeed = SPEED, SurroundSpeed = SPEED, TierType = typeof(Tier3) };

    protected override IReadOnlyList<Type> GetStates_KindSpecific() =>
    [
        typeof(GenericEnemyState_DamagePause), typeof(GenericEnemyState_Patrolling), typeof(GenericEnemyState_BigEnemy_WaitAndDecide), typeof(SharkGenericState_Aggressive),
        typeof(SharkCannonState_Surrounding), typeof(SharkCannonState_PosSurroundingWait), typeof(SharkCannonState_Shockwave), typeof(SharkCannonState_DualShockwave),
        typeof(SharkCannonState_ShootingCannonBall), typeof(SharkCannonState_DualShootingCannonBall),
    ];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(this, AttackStartersPrioritiesList);
}

public sealed class Enemy_Shark_Cannon_LowLife : Enemy_Shark_Cannon
{
    protected override int BaseLife => DifficultyManager.INSTANCE.EnemyLife_Medium_Strong;
}

// ---- moving and waiting

public sealed class SharkCannonState_Surrounding : GenericEnemyState_BigEnemy_Surrounding
{
    public SharkCannonState_Surrounding(Character character) : base(character) => mLookToMainCharOnUpdate = false;

    private float Haste => mEnemy.IsRidden() ? 1.5f : 1;

    protected override string GetAnimationName() => mEnemy.IsRidden() ? "Run" : "Walk";
    protected override float GetAnimationSpeedMultiplier_Level2() => Haste;
    protected override float GetWalkSpeedMultiplier() => base.GetWalkSpeedMultiplier() * Haste;
    protected override int GetMaxMoveAroundAngle() => 45;
    protected override bool HasSpriteToChange() => true;
    protected override Type GetStateToTransitionToOnFinishedMoving() => StateOf<SharkCannonState_PosSurroundingWait>();
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
}

public sealed class SharkCannonState_PosSurroundingWait(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;
    protected override bool HasSpriteToChange() => true;
    protected override float GetTargetTime() => 0.5f;            // seconds
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_Aggressive>();
}

// ---- shockwaves

/// <summary>The wave rises on the side that the shark faces, wherever the hero is.</summary>
public abstract class AbstractSharkCannonState_Shockwave(Character character) : AbstractEnemyState_Attacking_Melee_Massive<Attack_Shockwave>(character)
{
    private const float WAVE_AHEAD = 143, WAVE_SOUTH = 35;       // units

    public override int MaxRange => 300;
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Shark_RangedBig_PreShockwave;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Heavy;

    protected static AttackInfo_Enemy Wave(float initialSize, float endSize) =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackInitialSize = initialSize, AttackEndSize = endSize, AttackDuration = 0.3f };

    protected override AttackDataPack GetAttackDataPack()
    {
        var offset = new Vector3(mEnemy.CurrentLookingDirection == Direction.West ? -WAVE_AHEAD : WAVE_AHEAD, 0, -WAVE_SOUTH);
        return new(mAttackInfo, mEnemy.Position + offset, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK);
    }
}

public sealed class SharkCannonState_Shockwave(Character character) : AbstractSharkCannonState_Shockwave(character)
{
    protected override string GetAnimationName() => "Shockwave";
    protected override int GetWeaponSwooshFrame() => 58;
    protected override int GetCreateAttackFrame() => 67;
    protected override AttackInfo_Enemy CreateAttackInfo() => Wave(initialSize: 0.25f, endSize: 1.25f);

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 35, numberOfFrames: 32, translation: 150, downscaleTranslationIfCloserThanAttackRange: true);
}

public sealed class SharkCannonState_DualShockwave(Character character) : AbstractSharkCannonState_Shockwave(character), IStateParasite
{
    private const int LUNGE_FRAMES = 30;

    public override AggroCategories AggroCategory => AggroCategories.Parasited;
    protected override string GetAnimationName() => "DualShockwave";
    protected override int GetCreateAttackFrame() => 76;
    protected override int? TryGetFrameToHideAttackWarningAt() => 52;
    protected override AttackInfo_Enemy CreateAttackInfo() => Wave(initialSize: 0.45f, endSize: 1.5f);

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
    [
        new(40, () => Lunge(units: 60)), new(53, Swoosh), new(GetCreateAttackFrame(), CreateAttack),
        new(95, () => Lunge(units: 150)), new(112, Swoosh), new(133, CreateAttack),
    ];

    private void Swoosh() => PlayAudio(GetAudioID_WeaponSwoosh);

    private void Lunge(int units)
    {
        mMovementData = new(this, startFrame: 0, LUNGE_FRAMES, units, downscaleTranslationIfCloserThanAttackRange: true);
        SetAttackAndMovementDirection(mEnemy.GetNormalizedDirectionToMainCharIgnoringY());
        StartMovement();
    }
}

// ---- cannon balls

public abstract class AbstractSharkCannonState_Shooting(Character character) : AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<Attack_ExplosivePotionShark>(character)
{
    private const int RECOIL_FRAMES = 4;

    public override int MinRange => 0;                           // units
    public override int MaxRange => 1000;
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Shark_RangedBig_PreShooting;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Enemies_DarkForest_Shark_RangedBig_Shooting;
    protected override Vector3 ProjectileExitPosition => ((Enemy_Shark_Cannon)mEnemy).ProjectileExitPosition;
    protected override AttackDataPack GetAttackDataPack() => LobDataPack();
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<SharkCannonState_Surrounding>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.BombInteractor, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 2, BaseAttackTranslation = 4000, AttackDuration = 4,
    };

    protected MovementData Recoil(int units) => new(this, GetCreateAttackFrame(), RECOIL_FRAMES, -units, downscaleTranslationIfCloserThanAttackRange: false);
}

public sealed class SharkCannonState_ShootingCannonBall(Character character) : AbstractSharkCannonState_Shooting(character)
{
    public override AggroCategories AggroCategory => AggroCategories.MassiveRanged;
    protected override string GetAnimationName() => "Shooting";
    protected override int GetCreateAttackFrame() => 77;
    protected override MovementData CreateMovementData() => Recoil(units: 30);
}

public sealed class SharkCannonState_DualShootingCannonBall(Character character) : AbstractSharkCannonState_Shooting(character), IStateParasite
{
    private const int FRAME_ATTACK_1 = 76, FRAME_ATTACK_2 = 111;

    public override AggroCategories AggroCategory => AggroCategories.Parasited;
    protected override string GetAnimationName() => "DualShooting";
    protected override int GetCreateAttackFrame() => FRAME_ATTACK_1;
    protected override int? TryGetFrameToHideAttackWarningAt() => 70;

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
        [new(FRAME_ATTACK_1 - 1, Aim), new(FRAME_ATTACK_1, () => Fire(recoil: 45)), new(FRAME_ATTACK_2 - 1, Aim), new(FRAME_ATTACK_2, () => Fire(recoil: 60))];

    private void Aim() => SetAttackAndMovementDirection(mEnemy.GetNormalizedDirectionToMainCharIgnoringY());

    private void Fire(int recoil)
    {
        mMovementData = Recoil(recoil);
        StartMovement();
        CreateAttack();
    }
}
