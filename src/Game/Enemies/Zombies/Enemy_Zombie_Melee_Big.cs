using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Big zombie: slams the ground, which raises a shockwave beside it.</summary>
[PoolElementDescriptor("zombie-big", 2, MapRegion.Tropical)]
public class Enemy_Zombie_Melee_Big : AbstractEnemy_DefaultBehaviour_Big
{
    protected virtual Type Tier => typeof(Tier1);
    protected virtual int Life => DifficultyManager.INSTANCE.EnemyLife_Big;
    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = Life, AggressiveSpeed = 100, SurroundSpeed = 100, TierType = Tier };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Zombie_GenericBig_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Zombie_GenericBig_Death;

    protected virtual Type GetZombieBigMeleeAttackType() => typeof(ZombieMeleeBigState_Attacking);
    protected override Type GetSurroundingState() => typeof(ZombieMeleeBigState_Surrounding_MoveBackwardMode);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [GetZombieBigMeleeAttackType()];
}

public class Enemy_Zombie_Melee_Big_Desert : Enemy_Zombie_Melee_Big
{
    protected override Type Tier => typeof(Tier4);
}

/// <summary>Of the challenge of the explosive lure.</summary>
public sealed class Enemy_Zombie_Melee_Big_Desert_LowLife : Enemy_Zombie_Melee_Big_Desert
{
    protected override Type Tier => typeof(Tier1);
    protected override int Life => 895;
    protected override Type GetZombieBigMeleeAttackType() => typeof(ZombieMeleeBigState_Attacking_BiggerRange);
}

public sealed class Enemy_Zombie_Melee_Big_Desert_SpecialLevel431 : Enemy_Zombie_Melee_Big_Desert, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_ZOMBIE_DESERT_SPECIAL431") { Life = 2 };
}

public class ZombieMeleeBigState_Attacking(Character character) : AbstractEnemyState_Attacking_Melee_Massive<Attack_Shockwave>(character)
{
    private const float WAVE_AHEAD = 165, WAVE_IN_FRONT = 5;     // units

    public override int MaxRange => 250;
    protected virtual int Damage => 100;
    protected override string GetAnimationName() => "HugeAttack";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Zombie_MeleeBig_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Heavy;
    protected override int GetDetermineAttackDirectionFrame() => 0;
    protected override int GetCreateAttackFrame() => 83;
    protected override MovementData CreateMovementData() => new(this, startFrame: 73, numberOfFrames: 8, translation: 50, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = Damage, AttackInitialSize = 0.45f, AttackEndSize = 1.2f, AttackDuration = 0.3f };

    protected override AttackDataPack GetAttackDataPack()
    {
        var offset = new Vector3(mEnemy.CurrentLookingDirection == Direction.West ? -WAVE_AHEAD : WAVE_AHEAD, 0, -WAVE_IN_FRONT);
        return new(mAttackInfo, mEnemy.Position + offset, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK);
    }
}

public sealed class ZombieMeleeBigState_Attacking_BiggerRange(Character character) : ZombieMeleeBigState_Attacking(character)
{
    public override int MaxRange => 400;
    public override bool IsRanged => true;
    public override AggroCategories AggroCategory => AggroCategories.ExplosiveLureChallenge;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.NONE;
    protected override int Damage => DifficultyManager.INSTANCE.GetChallenge_LureBomb_EnemyDamage();
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_WaitAndDecide>();
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_ToWaitAndDecide(waitTime: 1, false);
}

public sealed class ZombieMeleeBigState_Surrounding_MoveBackwardMode(Character character) : GenericEnemyState_BigEnemy_Surrounding_MoveBackwardMode(character)
{
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnFinishedRunningAway() => new StateDataPack_Enemy_ToWaitAndDecide(waitTime: 1, false);
}
