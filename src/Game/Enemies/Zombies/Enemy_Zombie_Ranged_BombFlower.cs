using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Throws the bombs that grow on him onto and around the hero, and swats a hero who comes close.</summary>
[PoolElementDescriptor("zombie-bomb-flower", 2, MapRegion.DarkForest)]
public sealed class Enemy_Zombie_Ranged_BombFlower : AbstractEnemy_DefaultBehaviour_Big
{
    [Content("where its bombs begin")] private SceneObject _projectileExitPosition = null!;

    [Content] public int BombsPerThrow { get; set; } = 1;

    public Vector3 ProjectileExitPosition => _projectileExitPosition.Position;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new()
    {
        MaxLife = DifficultyManager.INSTANCE.EnemyLife_Big,
        AggressiveSpeed = 100,                                   // units a second
        SurroundSpeed = 100,
        TierType = typeof(Tier3),
    };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Zombie_GenericBig_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Zombie_GenericBig_Death;

    protected override Type GetSurroundingState() => typeof(ZombieRangedBombFlowerState_Surrounding_MoveBackwardMode);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
        [typeof(ZombieRangedBombFlowerState_Attacking), typeof(ZombieRangedBombFlowerState_Shooting), typeof(ZombieRangedBombFlowerState_GrowingPlant)];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneWithinRangeOrRangedAttackOutsideRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());
}

public sealed class ZombieRangedBombFlowerState_Surrounding_MoveBackwardMode(Character character) : GenericEnemyState_BigEnemy_Surrounding_MoveBackwardMode_KeepRangedDistance(character)
{
    protected override int GetMaxMoveAroundAngle() => 60;
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnFinishedRunningAway() => new StateDataPack_Enemy_ToWaitAndDecide(waitTime: 1, dontAttackRightAwayIfInRange: false);
}

public sealed class ZombieRangedBombFlowerState_Attacking(Character character) : AbstractEnemyState_Attacking_Melee_Massive<Attack_Slash>(character)
{
    public override int MaxRange => 200;                         // units
    protected override string GetAnimationName() => "PlantBombMeleeAttack";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Zombie_RangedBigBomb_PreHandAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetCreateAttackFrame() => 57;

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 51, numberOfFrames: 19, translation: 80, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 1.3f, BaseAttackTranslation = 150, AttackDuration = 0.3f, DistanceOfOwner = 220,
    };
}

public sealed class ZombieRangedBombFlowerState_Shooting(Character character) : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles(character)
{
    private const int FRAME_THROW_BOMB = 47, TRIES_PER_BOMB = 10;
    private const int BOMB_OFFSET = 200, MIN_DISTANCE_BETWEEN_BOMBS = 150;       // units
    private const float BOMB_THROW_HEIGHT = 3000, BOMB_THROW_VELOCITY = 700;

    private readonly List<Vector3> mTargets = [];

    private Enemy_Zombie_Ranged_BombFlower Zombie => (Enemy_Zombie_Ranged_BombFlower)mEnemy;

    public override int MinRange => 0;                           // units
    public override int MaxRange => 1000;
    public override AggroCategories AggroCategory => AggroCategories.MassiveRanged;
    protected override string GetAnimationName() => "PlantBombAttack";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Zombie_RangedBigBomb_PreThrowBomb;
    protected override int? TryGetFrameToHideAttackWarningAt() => FRAME_THROW_BOMB;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_THROW_BOMB, ThrowBombs)];
    protected override Type FollowUpTypeException() => typeof(ZombieRangedBombFlowerState_GrowingPlant);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<ZombieRangedBombFlowerState_GrowingPlant>();

    private void ThrowBombs()
    {
        PlayAudio(AudioID.Attack_Slash_Enemy_Ranged);
        mTargets.Clear();
        if (Zombie.BombsPerThrow > 0) ThrowBomb(mEnemy.Position, Hero.Position);
        for (int i = 1; i < Zombie.BombsPerThrow; i++) ThrowBomb(Hero.Position, FindFreeTarget());
    }

    private Vector3 FindFreeTarget()
    {
        for (int i = 0; i < TRIES_PER_BOMB; i++)
        {
            var target = PositionCheck.GetValidPositionAroundPoint(Hero.Position, BOMB_OFFSET, mEnemy, PathStatus.Complete, PathStatus.Partial);
            if (mTargets.TrueForAll(taken => Vector3.Distance(taken, target) >= MIN_DISTANCE_BETWEEN_BOMBS)) return target;
        }
        return Hero.Position;
    }

    private void ThrowBomb(Vector3 awayFrom, Vector3 target)
    {
        mTargets.Add(target);
        if (SpawnerManager.SpawnProp<BombFlower_Bomb>(Zombie.ProjectileExitPosition) is not { } bomb) return;
        bomb.StartBombTimer(fastExplosion: true, 0);
        bomb.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.ReceiveHit,
            new StateDataPack_Prop_BombThrow((target - awayFrom).NormalizedIgnoringY(), Zombie.ProjectileExitPosition, target, BOMB_THROW_HEIGHT, BOMB_THROW_VELOCITY, mEnemy));
    }
}

public sealed class ZombieRangedBombFlowerState_GrowingPlant(Character character) : AbstractEnemyState_Waiting(character), IDontInterruptStateWhenHooked
{
    protected override string GetAnimationName() => "GrowingPlant";
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(43, () => PlayAudio(AudioID.Enemies_DarkForest_Zombie_RangedBigBomb_GrowingPlant))];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();
}
