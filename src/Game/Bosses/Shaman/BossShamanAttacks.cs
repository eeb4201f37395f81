using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static NewConstants.LayerNumbers;

public sealed class BossShamanState_AttackingMelee(Character character) : VovOzaShamanShieldState_AttackingMelee(character)
{
    public override AggroCategories AggroCategory => AggroCategories.Boss_VovOza_Shaman;
    protected override AudioID EnterSound => AudioID.Boss_Tropical_Shaman_PreMeleeAttack;

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 1.2f, BaseAttackTranslation = 90, AttackDuration = 0.2f, DistanceOfOwner = 200,
    };
}

/// <summary>A spell that reaches across the arena, and that nothing blocks.</summary>
public abstract class AbstractBossShamanState_Spell<T>(Character character) : AbstractEnemyState_Attacking_Ranged_IgnoreObstacles<T>(character) where T : AbstractAttack
{
    public override int MinRange => 0;
    public override int MaxRange => 2000;                        // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_VovOza_Shaman;

    protected Boss_Shaman Shaman => (Boss_Shaman)mEnemy;

    protected override bool GetShouldLoopAnimation() => true;
    protected override int GetDetermineAttackDirectionFrame() => Math.Max(0, GetCreateAttackFrame() - FRAMES_BEFORE_ATTACK_TO_DETERMINE_DIRECTION);

    protected static AttackInfo_Enemy Lightning() => new(DazeTypes.Knockdown, Interactors.PropInteractor, Interactors.ShockInteractor) { BaseDamage = 100 };
}

/// <summary>A line of bolts towards the hero.</summary>
public sealed class BossShamanState_AttackingRange(Character character) : AbstractBossShamanState_Spell<Attack_LightningStormSequence>(character)
{
    private const int NUMBER_OF_ATTACKS = 8, FRAMES_TO_STOP_BEFORE_ATTACK_COMPLETED = 40;
    private const float DISTANCE_BETWEEN_ATTACKS = 225, TIME_BETWEEN_ATTACKS = 0.3f;         // units, seconds
    private const float DURATION = NUMBER_OF_ATTACKS * TIME_BETWEEN_ATTACKS;

    protected override string GetAnimationName() => "ThunderStrike";
    protected override AudioID EnterSound => AudioID.Boss_Tropical_Shaman_PreRangeAttack;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Boss_Tropical_Shaman_AnticipationLightningStorm;
    protected override int GetCreateAttackFrame() => 20;
    protected override float GetTargetTime() => ConvertFrameToSeconds(GetCreateAttackFrame() - FRAMES_TO_STOP_BEFORE_ATTACK_COMPLETED) + DURATION;

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, DistanceOfOwner = 150, AttackInitialSize = 1.5f, AttackDuration = DURATION };

    protected override AttackDataPack GetAttackDataPack() => new AttackDataPack_SequenceAttack(
        mAttackInfo, mEnemy.Position.RemoveY(), mAttackDirection, mEnemy.Object, ENEMY_ATTACK, DISTANCE_BETWEEN_ATTACKS, NUMBER_OF_ATTACKS, TIME_BETWEEN_ATTACKS, null);
}

/// <summary>Bolts that are announced one after the other beside the hero.</summary>
public sealed class BossShamanState_LightningStorm(Character character) : AbstractBossShamanState_Spell<Attack_LightningStorm>(character)
{
    private const int NUMBER_OF_BOLTS = 10;
    private const float DISTANCE_BETWEEN_BOLTS = 70;                                         // units from the hero
    private const float TIME_BETWEEN_BOLTS = 0.5f, DELAY_BETWEEN_PRE_AND_BOLT = 2;           // seconds

    private Vector3 mEndAttackPosition;
    private SoundHandle mAudioPreLightiningStorm;
    private int mBoltsLeft;

    protected override string GetAnimationName() => "LightningStorm";
    protected override float GetTargetTime() => 7;
    protected override int GetCreateAttackFrame() => 0;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(0, StartStorm)];
    protected override AttackInfo_Enemy CreateAttackInfo() => Lightning();

    protected override AttackDataPack GetAttackDataPack() =>
        new AttackDataPack_Timer(mAttackInfo, mEndAttackPosition, default, mEnemy.Object, ENEMY_ATTACK_SCENE, DELAY_BETWEEN_PRE_AND_BOLT);

    protected override void PlayEnterSound()
    {
        mAudioPreLightiningStorm = AudioManager.Play(AudioID.Boss_Tropical_Shaman_LightningStorm, mEnemy.Position);
        PlayAudio(AudioID.Boss_Tropical_Shaman_AnticipationLightningStorm);
    }

    private void StartStorm()
    {
        mBoltsLeft = NUMBER_OF_BOLTS;
        Every(TIME_BETWEEN_BOLTS, AnnounceBolt);
    }

    private void AnnounceBolt()
    {
        if (mBoltsLeft-- > 0 && mEnemy.TryFindGroundAroundHero(DISTANCE_BETWEEN_BOLTS, out mEndAttackPosition)) CreateAttack();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mAudioPreLightiningStorm.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>A beam that turns slowly after the hero, and overshoots when he changes sides.</summary>
public sealed class BossShamanState_ElectricTurret(Character character) : AbstractBossShamanState_Spell<Attack_ElectricTurret>(character)
{
    private const float ATTACK_DURATION = 10, DELAY_TO_START_FOLLOW = 1, TIME_TO_TURN_FOLLOW = 0.8f;         // seconds
    private const float TURN = 1 / MathF.PI;                                                 // degrees a frame

    private int mLastDirection, mCurrentDirection;               // of turning: -1, 0 or 1
    private bool mIsChangingDirection;

    protected override string GetAnimationName() => "ElectricTurret";
    protected override float GetTargetTime() => 9;
    protected override int GetCreateAttackFrame() => 0;
    protected override AttackDataPack GetAttackDataPack() => new(mAttackInfo, Shaman.ProjectileExitPositionHand, -Vector3.UnitZ, mEnemy.Object, ENEMY_ATTACK);

    protected override AttackInfo_Enemy CreateAttackInfo()
    {
        var info = Lightning();
        info.AttackDuration = ATTACK_DURATION;
        return info;
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        (mLastDirection, mCurrentDirection, mIsChangingDirection) = (0, 0, false);
        base.OnStateActivated_Overridable(dataPack);
    }

    protected override void StateUpdate_Overridable()
    {
        if (Attack && mElapsed > DELAY_TO_START_FOLLOW) Attack.Aim += mIsChangingDirection ? mLastDirection * TURN : TurnToHero(Attack);
        base.StateUpdate_Overridable();
    }

    private float TurnToHero(Attack_ElectricTurret turret)
    {
        float angle = MathF.IEEERemainder(AttackDirections.Degrees((Hero.Position - turret.Object.Position).RemoveY()) - turret.Aim, 360);
        (mLastDirection, mCurrentDirection) = (mCurrentDirection, angle >= 0 ? 1 : -1);
        mIsChangingDirection = mLastDirection != mCurrentDirection;
        if (mIsChangingDirection) After(TIME_TO_TURN_FOLLOW, () => mIsChangingDirection = false);
        return Math.Clamp(angle, -TURN, TURN);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        Attack.Alive()?.Remove(forceRemove: true);
        Attack = null;
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>The ground crackles for four seconds, and then all of that rectangle is struck.</summary>
public class BossShamanState_ThunderStrike(Character character) : AbstractBossShamanState_Spell<Attack_ThunderStrike>(character)
{
    private const float HEIGHT = 100;                            // units

    private readonly List<ParticleEmitter> mPreThunder = [];
    private ThunderStrikeShapes mThunderStrike = null!;
    private SoundHandle mAudioAntecipation;

    protected virtual Character TargetCharacter => Hero;

    protected override string GetAnimationName() => "ThunderStrike";
    protected override AudioID EnterSound => AudioID.Boss_Tropical_Shaman_PreThunderStrike;
    protected override float GetTargetTime() => 4.5f;
    protected override int GetCreateAttackFrame() => 247;
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [new(GetCreateAttackFrame(), OnStruck)];

    protected override AttackInfo_Enemy CreateAttackInfo()
    {
        var info = Lightning();
        info.AttackDuration = 1;
        return info;
    }

    protected override AttackDataPack GetAttackDataPack() => new AttackDataPack_BoxCollider(
        mAttackInfo, mThunderStrike.Center, default, mEnemy.Object, ENEMY_ATTACK_SCENE, default, mThunderStrike.Size with { Y = HEIGHT }, Vector3.One);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mThunderStrike = Shaman.ThunderStrikeShapes.Find(HoldsTarget) ?? Shaman.ThunderStrikeShapes[^1];
        mAudioAntecipation = AudioManager.Play(AudioID.Boss_Tropical_Shaman_AnticipationThunderStrike, mThunderStrike.Center);
        if (ParticleRetriever.GetParticle(ParticleAlias.PreThunder) is not { } crackle) return;
        crackle.Object.Position = mThunderStrike.Center;
        crackle.Object.FindAllBelow(mPreThunder);
        foreach (var emitter in mPreThunder) (emitter.Loops, emitter.Area) = (true, mThunderStrike.Size / 2);
    }

    private bool HoldsTarget(ThunderStrikeShapes shape) =>
        shape.IsInsideStrikeArea(TargetCharacter.Position) && TargetCharacter.VerifyPathIsValid(shape.Center) == PathStatus.Complete;

    protected virtual void OnStruck() => StopCrackling();

    private void StopCrackling()
    {
        foreach (var emitter in mPreThunder) emitter.Loops = false;
        mPreThunder.Clear();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mAudioAntecipation.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        StopCrackling();
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>Strikes his own rectangle, and with that the totems and the shield are there.</summary>
public sealed class BossShamanState_ThunderStrike_CreateShield(Character character) : BossShamanState_ThunderStrike(character)
{
    private StateDataPack_Enemy_BossIntroInfo? mIntro;

    protected override Character TargetCharacter => mEnemy;
    protected override string GetAnimationName() => "CreatingShield";
    protected override void PlayEnterSound() => PlayAudio(AudioID.Boss_Tropical_Shaman_PreCreatingShield, AudioID.Boss_Tropical_Shaman_PreCreatingShieldEnemy);

    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mIntro is null ? base.GetStateToTransitionToOnWaitTimeFinished() : typeof(BossShamanState_WaitingCinematics);

    /// <summary>The intro must not depend on a token: the arena waits for this cast.</summary>
    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack) => base.TryBegin(dataPack) || dataPack is StateDataPack_Enemy_BossIntroInfo;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mIntro = dataPack as StateDataPack_Enemy_BossIntroInfo;
        base.OnStateActivated_Overridable(dataPack);
    }

    protected override void OnStruck()
    {
        base.OnStruck();
        Shaman.ActiveElectricShield();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        var intro = mIntro;
        mIntro = null;
        intro?.Callback?.Invoke();
    }
}

/// <summary>A warrior on the hero's island; where he may keep two minions, the other shoots from an island of its own.</summary>
public sealed class BossShamanState_Summoning(Character character) : AbstractEnemyState_Summoning(character)
{
    public override int MaxRange => 1500;                        // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_VovOza_Shaman;

    protected override Type SummonedEnemyType => typeof(Enemy_VovOza_Melee_Small_Corrupted);
    protected override ParticleAlias ParticleSummon => ParticleAlias.ParticleGeneralSummon;
    protected override int NumberOfSummons => DifficultyManager.INSTANCE.GetBoss_VovOzaShaman_NumberOfSummonedMinions();
    protected override int GetSummonFrame() => 135;
    protected override AudioID GetAudioID_PreSummon => AudioID.Boss_Tropical_Shaman_PreSummoning;
    protected override AudioID GetAudioID_Summon => AudioID.Puzzle_EnemySpawn_Spawn;

    private bool WantsRanged => NumberOfSummons > 1
        && (SummonerEnemy.CurrentlySummonedEnemies is [var first, ..] ? first is not AbstractEnemy_DefaultBehaviour_Small_Ranged : PositionToSummon.Count == 0);

    protected override bool InternalExtraVerificationPositionToSummon(Vector3 position) => WantsRanged ? RangedPositionVerification(position) : MeleePositionVerification(position);

    private bool MeleePositionVerification(Vector3 position) => IsOnIsland(position) && Hero.VerifyPathIsValid(position) == PathStatus.Complete;

    private bool RangedPositionVerification(Vector3 position) =>
        IsOnIsland(position) && mEnemy.VerifyPathIsValid(position) == PathStatus.Partial && Hero.VerifyPathIsValid(position) == PathStatus.Partial;

    private bool IsOnIsland(Vector3 position) => ((Boss_Shaman)mEnemy).QuadRanges.IsInsideAccessibleArea(position);

    protected override void SummonEnemy(Vector3 position)
    {
        var species = MeleePositionVerification(position) ? SummonedEnemyType : typeof(Enemy_VovOza_Ranged_Regular_Corrupted);
        if (!mEnemy.IsDying && SpawnerManager.SpawnEnemy(position, species) is { } minion) SummonerEnemy.OnEnemySummoned(minion);
    }
}
