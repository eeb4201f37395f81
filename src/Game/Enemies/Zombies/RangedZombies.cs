using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>A drowned sailor who keeps his distance and lobs something at where the hero stands.</summary>
public abstract class AbstractEnemy_Zombie_Ranged : AbstractEnemy_DefaultBehaviour_Small_Ranged
{
    protected const float SPEED = 140;                           // units a second

    protected abstract Type GetAttack();

    /// <summary>Of those in challenges, whatever the difficulty.</summary>
    protected static EnemyConfiguration CreateChallengeConfiguration() => new() { MaxLife = 355, AggressiveSpeed = SPEED, SurroundSpeed = SPEED };

    protected override bool CanChangeSize => true;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Fish;

    protected override Type GetSurroundingState() => typeof(ZombieRangedRegularState_Surrounding);
    protected override Type GetWaitAndDecideState() => typeof(ZombieRangedRegularState_WaitAndDecide);
    protected override Type GetDamageStaggerState() => typeof(GenericEnemyState_DamageStagger_AggressiveFollowUp);
    protected override Type GetFishingStunnedState() => typeof(GenericEnemyState_FishingStun_AggressiveFollowUp);
    protected override Type GetKnockdownRisingState() => typeof(ZombieRangedRegularState_Rising);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [GetAttack()];
}

/// <summary>Grenadier.</summary>
[PoolElementDescriptor("zombie-grenadier", 2, MapRegion.Swamp)]
public class Enemy_Zombie_Ranged_Regular : AbstractEnemy_Zombie_Ranged
{
    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Regular, AggressiveSpeed = SPEED, SurroundSpeed = SPEED, TierType = typeof(Tier2) };

    protected override Type GetAttack() => typeof(ZombieRangedRegularState_Attacking);
}

public sealed class Enemy_Zombie_Ranged_Regular_Challenge : Enemy_Zombie_Ranged_Regular
{
    protected override EnemyConfiguration CreateEnemyConfiguration() => CreateChallengeConfiguration();
    protected override Type GetAttack() => typeof(ZombieRangedRegularState_Attacking_Challenge);
}

/// <summary>Its mushrooms leave a cloud of poison.</summary>
[PoolElementDescriptor("zombie-poison", 2, MapRegion.DarkForest)]
public class Enemy_Zombie_Ranged_Poison : AbstractEnemy_Zombie_Ranged
{
    [Content("share of the cloud's largest radius over its life, both 0 to 1")] public Curve DamageRadius { get; private set; } = null!;
    [Content("units")] public float MaxDamageRadius { get; private set; }

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Regular, AggressiveSpeed = SPEED, SurroundSpeed = SPEED, TierType = typeof(Tier3) };

    protected override Type GetAttack() => typeof(ZombieRangedPoisonState_Attacking);
}

public sealed class Enemy_Zombie_Ranged_Poison_Challenge : Enemy_Zombie_Ranged_Poison
{
    protected override EnemyConfiguration CreateEnemyConfiguration() => CreateChallengeConfiguration();
    protected override Type GetAttack() => typeof(ZombieRangedPoisonState_Attacking_Challenge);
}

// ---- moving and waiting

public sealed class ZombieRangedRegularState_Surrounding(Character character) : GenericEnemyState_Surrounding_MoveBackwardMode(character)
{
    protected override int GetMinMoveAroundDistance() => 400;
    protected override int GetMaxMoveAroundDistance() => 700;
}

public sealed class ZombieRangedRegularState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide_DontAttackRightAway(character);

public sealed class ZombieRangedRegularState_Rising(Character character) : GenericEnemyState_Knockdown_Rising_AggressiveFollowUp_Force(character);

// ---- lobs

public abstract class AbstractZombieRangedState_Attacking<T>(Character character) : AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<T>(character) where T : AbstractAttack
{
    private const int THROW_FRAME = 47;

    protected override string GetAnimationName() => "GrenadierAttack";
    protected override int GetCreateAttackFrame() => THROW_FRAME;

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: THROW_FRAME, numberOfFrames: 10, translation: 20, downscaleTranslationIfCloserThanAttackRange: false);
}

public class ZombieRangedRegularState_Attacking(Character character) : AbstractZombieRangedState_Attacking<Attack_ExplosiveZombieRanged>(character)
{
    public override int MinRange => 200;                         // units
    public override int MaxRange => 1500;
    protected virtual int Damage => 100;
    protected override AudioID EnterSound => AudioID.Enemies_Swamp_Zombie_Ranged_PreGrenadeAttackGrunt;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override AttackDataPack GetAttackDataPack() => LobDataPack();

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = Damage, AttackInitialSize = 2, BaseAttackTranslation = 4000, AttackDuration = 4 };
}

public sealed class ZombieRangedRegularState_Attacking_Challenge(Character character) : ZombieRangedRegularState_Attacking(character)
{
    protected override int Damage => DifficultyManager.INSTANCE.GetChallenge_LureBomb_EnemyDamage();
}

public class ZombieRangedPoisonState_Attacking(Character character) : AbstractZombieRangedState_Attacking<Attack_ExplosiveMushroomPoison>(character)
{
    private Enemy_Zombie_Ranged_Poison Zombie => (Enemy_Zombie_Ranged_Poison)mEnemy;

    public override int MinRange => 400;                         // units
    public override int MaxRange => 600;
    protected virtual int Damage => 75;
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Zombie_RangedPoison_PreGrenadeAttack;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Attack_Slash_Enemy_Ranged;
    protected override bool HasSpriteToChange() => true;
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = Damage };

    protected override AttackDataPack GetAttackDataPack() => new AttackDatapack_SimulatedMovementMushroomPoison(
        mAttackInfo, ProjectileExitPosition, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, Hero.Position, Zombie.DamageRadius, Zombie.MaxDamageRadius);
}

public sealed class ZombieRangedPoisonState_Attacking_Challenge(Character character) : ZombieRangedPoisonState_Attacking(character)
{
    protected override int Damage => DifficultyManager.INSTANCE.GetChallenge_LureBomb_EnemyDamage();
}
