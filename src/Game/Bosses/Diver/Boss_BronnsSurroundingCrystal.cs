using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>The point that follows the hero and turns, and around which two <see cref="Boss_BronnsSurroundingCrystal"/> circle.</summary>
[PoolElementDescriptor("Prefabs/BossDiver/Boss_BronnsSurroundingCrystalParent", 2, MapRegion.Desert)]
public sealed class Boss_BronnsSurroundingCrystalParent : Behaviour
{
    private const float TURN = 1;                                // degrees a frame
    private const float CATCH_UP = 0.04f;                        // of the way to the hero, each frame

    private PausableBehaviour? mPausableBehaviour;
    private float mAngle;                                        // degrees

    /// <param name="pausableBehaviour">It stands still while that does.</param>
    public void Configure(PausableBehaviour pausableBehaviour)
    {
        mPausableBehaviour = pausableBehaviour;
        mAngle = 0;
        Object.Position = MainCharacter.Instance!.Position;
    }

    public Vector3 ToWorld(Vector3 localPosition) => Object.Position + PositionCheck.Turned(localPosition, mAngle) with { Y = localPosition.Y };

    public void ReturnToPool() => Find<PoolElement>()!.OnPoolElementActionFinished();

    protected override void OnFrame()
    {
        if (!mPausableBehaviour || mPausableBehaviour.IsPaused || MainCharacter.Instance.Alive() is not { } hero) return;
        mAngle += TURN;
        Object.Position = Vector3.Lerp(Object.Position, hero.Position, CATCH_UP);
    }
}

/// <summary>One of Diver's two gannets. They circle above the hero, and dive together to where he stood a moment before.</summary>
[PoolElementDescriptor("Prefabs/BossDiver/Boss_BronnsSurroundingCrystal", 2, MapRegion.Desert)]
public sealed class Boss_BronnsSurroundingCrystal : AbstractDiverMinion
{
    private Boss_BronnsSurroundingCrystalParent? mCrystalParent;                 // null from the dive on
    private Vector3 mInitialLocalPosition;
    private SceneObject mShadow = null!;

    /// <summary>Only the first of the pair explodes.</summary>
    public int SpawnIndex { get; private set; }

    public override HookInteractionStates GetCurrentHookInteractionState() => HookInteractionStates.Ignore;
    protected override bool HasHitTookKnockback() => false;

    public override Type GetInitialState() => typeof(DiverCrystalState_Unconfigured);

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(DiverCrystalState_Unconfigured), typeof(BossBronnsSurroudingCrystalState_Creating), typeof(BossBronnsSurroudingCrystalState_Idle),
        typeof(BossBronnsSurroudingCrystalState_PreDive), typeof(BossBronnsSurroudingCrystalState_Dive),
    ];

    protected override Snapshot InternalAwake()
    {
        (mShadow, ShowLifeBar) = (FindBelow<ShadowWithFade>()!.Object, false);
        return base.InternalAwake();
    }

    public void Configure(Boss_BronnsSurroundingCrystalParent crystalParent, Vector3 localPosition, int spawnIndex)
    {
        (mCrystalParent, mInitialLocalPosition, SpawnIndex) = (crystalParent, localPosition, spawnIndex);
        SceneColliderContainer.Collider.Enabled = false;
        Position = crystalParent.ToWorld(localPosition);
        SendStateMessage(OnSurroundingCrystalSpawned);
    }

    public void StartAttack()
    {
        mCrystalParent = null;
        SendStateMessage(SurroundingCrystalsIdleTimeFinished);
    }

    /// <summary>It flies: neither the ground nor the room's borders hold it.</summary>
    protected override void MoveRigidbodyPosition(Vector3 newPosition) { }

    // Late, when the pivot has moved.
    protected override void InternalLateUpdate()
    {
        base.InternalLateUpdate();
        if (mCrystalParent) Position = mCrystalParent.ToWorld(mInitialLocalPosition);
        mShadow.Position = Position.RemoveY();
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        OnSurroundingCrystalSpawned or MainCharacterIsDead => GoTo<BossBronnsSurroudingCrystalState_Creating>(),
        SurroundingCrystalsIdleTimeFinished => GoTo<BossBronnsSurroudingCrystalState_PreDive>(),
        _ => base.GetDefaultStateMachineTransition(message, pack),
    };
}

public sealed class BossBronnsSurroudingCrystalState_Creating(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "Creating";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_SurroundCrystals_ShowUp;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsSurroudingCrystalState_Idle);
}

public sealed class BossBronnsSurroudingCrystalState_Idle(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;
}

public sealed class BossBronnsSurroudingCrystalState_PreDive(Character character) : AbstractEnemyState_Waiting(character)
{
    private const int FRAMES_TO_CALCULATE_DIVE_BEFORE_END_ANIMATION = 10;

    private Vector3 mDivePosition;

    protected override string GetAnimationName() => "PreDive";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_SurroundCrystals_PreAttack;
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossBronnsSurroudingCrystalState_Dive);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDataPack_Enemy_DiveInfo(mDivePosition);

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
        [new(Math.Max(1, GetAnimationFrames() - FRAMES_TO_CALCULATE_DIVE_BEFORE_END_ANIMATION), () => mDivePosition = Hero.Position)];
}

public sealed class BossBronnsSurroudingCrystalState_Dive(Character character) : AbstractEnemyState(character)
{
    private const float DIVE_DURATION = 0.3f, BLAST_DURATION = 0.3f;             // seconds
    private const float BLAST_SIZE = 1.4f;

    private Vector3 mInitialPosition, mTargetPosition;
    private float mElapsedTime;                                  // seconds

    protected override string GetAnimationName() => "Dive";

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mEnemy.DeactivateAttackWarning();
        (mInitialPosition, mTargetPosition, mElapsedTime) = (mEnemy.Position, ((StateDataPack_Enemy_DiveInfo)dataPack!).DivePosition, 0);
    }

    public override void StateFixedUpdate()
    {
        mElapsedTime += Clock.FIXED_DELTA;
        if (mElapsedTime < DIVE_DURATION) mEnemy.Position = Vector3.Lerp(mInitialPosition, mTargetPosition, mElapsedTime / DIVE_DURATION);
        else Land();
    }

    private void Land()
    {
        if (((Boss_BronnsSurroundingCrystal)mEnemy).SpawnIndex == 0) Explode();
        SpawnerManager.RemoveEnemy(mEnemy);
    }

    private void Explode()
    {
        var blast = Boss_Diver.CreateSpellInfo();
        (blast.AttackDuration, blast.AttackInitialSize, blast.AttackEndSize) = (BLAST_DURATION, BLAST_SIZE, BLAST_SIZE);
        AudioManager.Play(AudioID.Boss_Desert_Diru_SurroundCrystals_Collision, mTargetPosition);
        AbstractAttack.Create<Attack_BombExplosion>(
            new AttackDataPack_Bomb(blast, mTargetPosition, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, CustomCameraShake.Properties.EXPLOSION_SHAKE));
    }
}
