using vorel.Corvane.Characters;
using static AbstractAttackInfo;

/// <summary>Summons slugs, which die with it, and throws explosive potions.</summary>
[PoolElementDescriptor("shaman-summoner", 2, MapRegion.Tropical)]
public class Enemy_VovOza_Shaman_Summon : AbstractEnemy_VovOzaShaman_Small_Ranged, ISummonerEnemy
{
    private readonly SummonedMinions mMinions = new();

    public virtual int MaxAliveSummonedEnemies => 3;
    public List<AbstractEnemy> CurrentlySummonedEnemies => mMinions.All;

    public void OnEnemySummoned(AbstractEnemy enemy) => mMinions.Add(enemy);

    protected override Type GetShamanRangedAttackState() => typeof(VovOzaShamanSummonState_ThrowingPotion);
    protected override Type GetShamanSpellState() => typeof(VovOzaShamanSummonState_Summoning);
    protected override bool ConditionToIncludeAttackStarter() => CurrentlySummonedEnemies.Count < MaxAliveSummonedEnemies;

    public override void OnDeath()
    {
        mMinions.KillAll();
        base.OnDeath();
    }
}

/// <summary>A quest counts this one apart.</summary>
public sealed class Enemy_VovOzaShamanSlugQuest : Enemy_VovOza_Shaman_Summon;

/// <summary>Summons bats, throws several potions at once, and teleports to another island. It never dodges in the middle of an attack.</summary>
public sealed class Enemy_VovOzaShamanCorrupted : Enemy_VovOza_Shaman_Summon, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_VOVOZA_SHAMAN_CORRUPTED") { Speed = 1.3f, Life = 7, AttackSpeed = 1.2f };

    public override int MaxAliveSummonedEnemies => DifficultyManager.INSTANCE.GetMiniBoss_VovOzaShamanCorrupted_NumberOfBats_Max();
    protected override int RandomizerChanceNotTeleport => 5;
    protected override float AlertLocalPositionVertical => 136;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_VovOza_GenericBig_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_VovOza_GenericBig_Death;

    public override bool HasKnockdown() => false;
    protected override bool HasStagger2() => false;
    protected override bool StopStateWhenAnchored() => false;
    public override bool IsFake() => true;
    protected override bool ExtraConditionToNotUseTeleport() => StateMachine.CurrentState is AbstractEnemyState_PreAttack or AbstractEnemyState_BaseAttacking;

    protected override Type GetShamanRangedAttackState() => typeof(VovOzaShamanCorruptedState_TripleThrowingPotion);
    protected override Type GetShamanSpellState() => typeof(VovOzaShamanCorruptedState_Summoning);
    protected override Type GetAttackingMeleeState() => typeof(VovOzaShamanCorruptedState_AttackingMelee);
    protected override Type GetShamanTeleportingState() => typeof(VovOzaShamanCorruptedState_Teleporting);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [.. base.GetStates_CharacterSpecific(), typeof(GenericEnemyState_BigEnemy_PreDeath)];

    public override Type GetStateToTransitionOnTeleportingFinished() => GetStateTypeOfType<AbstractEnemyState_Aggressive>();
    public override Type GetStateToTransitionToOnDied() => GetStateTypeOfType<GenericEnemyState_BigEnemy_PreDeath>();
}

public sealed class VovOzaShamanSummonState_Summoning(Character character) : AbstractEnemyState_Summoning(character)
{
    public override int MinRange => 250;                         // units
    protected override Type SummonedEnemyType => typeof(Enemy_Slug_Regular);
    protected override ParticleAlias ParticleSummon => ParticleAlias.ParticlesSlugSummon;
    protected override int GetSummonFrame() => 135;

    protected override bool InternalExtraVerificationPositionToSummon(Vector3 position) =>
        Vector3.Distance(position, mEnemy.Position) > MinRange && Hero.VerifyPathIsValid(position) == PathStatus.Complete;
}

/// <summary>The first potion lands at the hero, the others on a circle around him.</summary>
public class VovOzaShamanSummonState_ThrowingPotion(Character character) : AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<Attack_ExplosivePotion>(character)
{
    private Vector3 mEndAttackPosition;

    protected virtual int NumberOfBombs => 1;
    protected virtual float DistanceBetweenBombs => 0;           // units
    protected virtual float BlastSize => 2;

    protected override string GetAnimationName() => "AttackProjectile";
    protected override AudioID GetAudioID_CreateAttack => AudioID.Attack_Slash_Enemy_Ranged;
    protected override int GetCreateAttackFrame() => 63;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetCreateAttackFrame(), Throw)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();

    protected override void PlayEnterSound() =>
        PlayAudio(AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_PrePotionAttackShout, AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_PrePotionAttack);

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackInitialSize = BlastSize };

    protected override AttackDataPack GetAttackDataPack() =>
        new AttackDatapack_SimulatedMovementAttack(mAttackInfo, ProjectileExitPosition, Vector3.Zero, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, mEndAttackPosition);

    private void Throw()
    {
        for (int bomb = 0; bomb < NumberOfBombs; bomb++)
            if (mEnemy.TryFindGroundAroundHero(bomb == 0 ? 0 : DistanceBetweenBombs, out mEndAttackPosition)) CreateAttack();
    }
}

public sealed class VovOzaShamanCorruptedState_AttackingMelee(Character character) : VovOzaShamanShieldState_AttackingMelee(character);

public sealed class VovOzaShamanCorruptedState_TripleThrowingPotion(Character character) : VovOzaShamanSummonState_ThrowingPotion(character)
{
    public override int MinRange => 0;
    public override int MaxRange => 1000;                        // units
    protected override int NumberOfBombs => DifficultyManager.INSTANCE.GetMiniBoss_VovOzaShamanCorrupted_NumberOfBombs();
    protected override float DistanceBetweenBombs => 200;
    protected override float BlastSize => 1.5f;
}

public sealed class VovOzaShamanCorruptedState_Summoning(Character character) : AbstractEnemyState_Summoning(character)
{
    protected override Type SummonedEnemyType => typeof(Enemy_Bat_Regular);
    protected override ParticleAlias ParticleSummon => ParticleAlias.ParticleGeneralSummon;
    protected override int NumberOfSummons => DifficultyManager.INSTANCE.GetMiniBoss_VovOzaShamanCorrupted_NumberOfBats_Summoned();
    protected override int GetSummonFrame() => 135;
    protected override AudioID GetAudioID_Summon => AudioID.Puzzle_EnemySpawn_Spawn;
}

public sealed class VovOzaShamanCorruptedState_Teleporting(Character character) : VovOzaShamanSummonState_Teleporting(character)
{
    protected override (int Min, int Max) TeleportDistance => (700, 900);
    protected override PathStatus GetForcePathStatus() => PathStatus.Partial;
}
