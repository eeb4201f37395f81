using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// ---- on the ground

public sealed class ParasiteState_Idle : GenericEnemyState_Idle
{
    public ParasiteState_Idle(Character character) : base(character) => mIgnoreAggroRange = true;
}

public sealed class ParasiteState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide_DontAttackRightAway(character);

public sealed class ParasiteState_Surrounding : GenericEnemyState_Surrounding
{
    public ParasiteState_Surrounding(Character character) : base(character) => mLookToMainCharOnUpdate = false;

    protected override string GetAnimationName() => "Walk";
    protected override int GetMaxMoveAroundAngle() => 45;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        (dataPack as StateDataPack_Enemy_BossIntroInfo)?.Callback?.Invoke();
    }
}

public sealed class ParasiteState_Stunned(Character character) : AbstractEnemyState_FishingStun(character)
{
    protected override Type GetStateToTransitionToOnPostPullingStunEnded() =>
        mEnemy.StateMachine.PreviousState is ParasiteState_Parasitizing ? StateOf<ParasiteState_Surrounding>() : StateOf<ParasiteState_WaitAndDecide>();
}

public sealed class ParasiteState_WaitingCinematics(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;

    // Beaten, it waits here for its end, which a second blow or the hook must not begin anew.
    public override bool IsHitInvulnerable() => mEnemy.IsDying;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) =>
        CurrentHookInteractionState = mEnemy.IsDying ? HookInteractionStates.Ignore : HookInteractionStates.Attach;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == StartBattle ? GoTo<ParasiteState_Surrounding>() : base.Answer(message, pack);
}

/// <summary>Runs to the nearest free host. It needs neither an attack nor a token.</summary>
public class ParasiteState_Aggressive(Character character) : GenericEnemyState_Aggressive(character, useAggroAllocation: false)
{
    private const float WARN_RADIUS = 700, SPHERECAST_STARTING_DISTANCE = 1000, SPHERECAST_LENGHT = 2000;        // units
    private const float SQUARED_RANGE_TO_PARASITE = 150 * 150;

    private AbstractEnemy? mEnemyToBeParasited;

    private bool IsHostInRange => mEnemy.GetSquaredDistanceFromCharacter(mEnemyToBeParasited!) <= SQUARED_RANGE_TO_PARASITE;

    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        mEnemyToBeParasited = null;
        CheckNearbyAllies([], SPHERECAST_STARTING_DISTANCE, SPHERECAST_LENGHT, WARN_RADIUS, (ally, _) => ChooseIfNearestFreeHost(ally));
        replacingStateType = null;
        if (!mEnemyToBeParasited) replacingStateType = mEnemy.IsInsideCameraFrustum ? StateOf<ParasiteState_Surrounding>() : StateOf<ParasiteState_Idle>();
        else if (IsHostInRange) (replacingStateType, dataPack) = (StateOf<ParasiteState_RiseToParasite>(), new StateDatapack_Enemy_ShareEnemyInFocus(mEnemyToBeParasited));
        return replacingStateType is null;
    }

    private void ChooseIfNearestFreeHost(AbstractEnemy ally)
    {
        if (ally is not AbstractEnemy_Parasited || ally.IsRidden()) return;
        if (!mEnemyToBeParasited || mEnemy.GetSquaredDistanceFromCharacter(ally) < mEnemy.GetSquaredDistanceFromCharacter(mEnemyToBeParasited)) mEnemyToBeParasited = ally;
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mTargetTime = GetTargetTime();
        if (mEnemy.StateMachine.PreviousState is GenericEnemyState_Idle or GenericEnemyState_Patrolling) OnAggroed();
    }

    public override void StateFixedUpdate()
    {
        if (!mEnemyToBeParasited || mEnemyToBeParasited.IsDead) Send(ParasitableEnemyBecameNull);
        else if (IsHostInRange) Send(ParasitableEnemyIsInRange, new StateDatapack_Enemy_ShareEnemyInFocus(mEnemyToBeParasited));
        else if (!mEnemy.CalculateNavMeshPath(mEnemyToBeParasited.Position)) Send(CouldNotFindAPath);
        else mEnemy.StepAlongPath(mEnemy.EnemyConfiguration.AggressiveSpeed * GetMovementSpeedMultiplier());
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        CouldNotFindAPath or ParasitableEnemyBecameNull => GoTo<ParasiteState_Surrounding>(),
        ParasitableEnemyIsInRange => GoTo<ParasiteState_RiseToParasite>(),
        RangeStateChanged => Transition.None,
        _ => base.Answer(message, pack),
    };
}

public sealed class ParasiteState_Aggressive_Tutorial(Character character) : ParasiteState_Aggressive(character)
{
    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        if (((Enemy_Parasite_Regular_Tutorial)mEnemy).ParasitingEnabled) return base.TestStateEligibility(ref dataPack, out replacingStateType);
        replacingStateType = StateOf<ParasiteState_Idle>();
        return false;
    }
}

// ---- in the air

/// <summary>Neither blows nor the hook reach it, and it is in nobody's way.</summary>
public abstract class AbstractParasiteState_Airborne : AbstractEnemyState_Waiting
{
    protected AbstractParasiteState_Airborne(Character character) : base(character) =>
        (CurrentHookInteractionState, mLookToMainCharOnStateActivated) = (HookInteractionStates.Ignore, false);

    protected Enemy_Parasite_Regular Parasite => (Enemy_Parasite_Regular)mEnemy;

    /// <summary>0 to 1.</summary>
    protected float Progress => Math.Clamp(mElapsed / mTargetTime, 0, 1);

    public override bool IsHitInvulnerable() => true;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(null);
        mEnemy.DetectCollisions = mEnemy.NavigationAgent!.Enabled = false;
    }

    protected override void OnStateDeactivated_Overridable() => mEnemy.DetectCollisions = mEnemy.NavigationAgent!.Enabled = true;

    // With the hero dead nothing is updated any more: it must not hang in the air.
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message == MainCharacterIsDead) Parasite.SetDefaultParasiteBodyPosition();
        return base.Answer(message, pack);
    }
}

/// <summary>A stage of the leap onto a host; each hands the host on to the next.</summary>
public abstract class AbstractParasiteState_Leap(Character character) : AbstractParasiteState_Airborne(character)
{
    private AbstractEnemy_Parasited? mHost;

    protected AbstractEnemy_Parasited Host => mHost!;

    /// <summary>Each frame, while it has a host.</summary>
    protected virtual void Fly() { }

    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => new StateDatapack_Enemy_ShareEnemyInFocus(Host);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mHost = (dataPack as StateDatapack_Enemy_ShareEnemyInFocus)?.Enemy as AbstractEnemy_Parasited;
        if (mHost && !mHost.IsDying) mEnemy.LookTo(mHost);
        else Send(CouldNotParasite);
    }

    protected override void StateUpdate_Overridable()
    {
        if (!mHost)
        {
            Send(CouldNotParasite);
            return;
        }
        Fly();
        base.StateUpdate_Overridable();
    }
}

public sealed class ParasiteState_RiseToParasite(Character character) : AbstractParasiteState_Leap(character)
{
    internal const float HEIGHT_TO_RISE = 300;                   // units
    private const float TIME_TO_RISE = 0.4f;                     // seconds

    protected override string GetAnimationName() => "UpPossession";
    protected override float GetAnimationSpeedMultiplier_Level2() => 1.5f;
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Parasite_Generic_RiseToParasite;
    protected override float GetTargetTime() => TIME_TO_RISE;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<ParasiteState_PreGoDownToParasite>();
    protected override void Fly() => Parasite.BodyHeight = Progress * HEIGHT_TO_RISE;
}

public sealed class ParasiteState_PreGoDownToParasite(Character character) : AbstractParasiteState_Leap(character)
{
    protected override string GetAnimationName() => "PrePossession";
    protected override float GetAnimationSpeedMultiplier_Level2() => 2;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<ParasiteState_GoDownToParasite>();
}

public sealed class ParasiteState_GoDownToParasite(Character character) : AbstractParasiteState_Leap(character)
{
    private const float TIME_TO_GO_DOWN = 0.27f;                 // seconds
    private const float EXTRA_HEIGHT_TO_DOWN = 15;               // units above the seat
    private const int LOOP_FRAME = 14;
    private const string CLIP = "DownPossession", LOOP_CLIP = "DownPossession_Loop";

    private static readonly Vector3 sParticleOffset = new(0, 0, -10);

    private Vector3 mStartPosition;

    private SceneObject Seat => Host.Parasites[0];

    protected override string GetAnimationName() => CLIP;
    protected override IEnumerable<string> ClipsToCheck => [CLIP, LOOP_CLIP];
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Parasite_Generic_DownToParasite;
    protected override float GetTargetTime() => TIME_TO_GO_DOWN;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(LOOP_FRAME, () => PlayAnimation(LOOP_CLIP, 0))];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<ParasiteState_Parasitizing>();

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mStartPosition = mEnemy.Position;
        if (dataPack is StateDatapack_Enemy_ShareEnemyInFocus { Enemy: var host } && host) Parasite.LastMovingToParasiteDirection = mEnemy.GetDifferenceVectorFromCharacter(host).NormalizedIgnoringY();
    }

    protected override void Fly()
    {
        Parasite.BodyHeight = float.Lerp(ParasiteState_RiseToParasite.HEIGHT_TO_RISE, Seat.Position.Y - mStartPosition.Y + EXTRA_HEIGHT_TO_DOWN, Progress);
        mEnemy.Position = Vector3.Lerp(mStartPosition, Seat.Position with { Y = mStartPosition.Y }, Progress);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == WaitTimeFinished && !TryLand() ? GoTo<ParasiteState_FailInParasite>() : base.Answer(message, pack);

    private bool TryLand()
    {
        if (!Host.SetParasiteActivated(true, Parasite, initializationParasite: false)) return false;
        PlayAudio(AudioID.Enemies_DarkForest_Parasite_Generic_ParasiteHit);
        ParticleRetriever.Emit(ParticleAlias.ParasitePossession, Seat.Position + sParticleOffset)?.Object.SetParent(Seat);
        return true;
    }
}

/// <summary>Its host is dead or taken: it sinks to the ground.</summary>
public sealed class ParasiteState_FailInParasite(Character character) : AbstractParasiteState_Airborne(character)
{
    private const float TIME_TO_SINK = 0.5f;                     // seconds at a clip speed of 1

    private float mStartHeight;

    protected override string GetAnimationName() => "DownPossession";
    protected override float GetAnimationSpeedMultiplier_Level2() => 2;
    protected override float GetTargetTime() => TIME_TO_SINK / GetAnimationSpeedMultiplier_Level1();
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<ParasiteState_WaitAndDecide>();
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mStartHeight = Parasite.BodyHeight;

    protected override void StateUpdate_Overridable()
    {
        Parasite.BodyHeight = mStartHeight * (1 - Progress);
        base.StateUpdate_Overridable();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        Parasite.SetDefaultParasiteBodyPosition();
        base.OnStateDeactivated_Overridable();
    }
}

// ---- on its host

public sealed class ParasiteState_Parasitizing(Character character) : AbstractEnemyState(character)
{
    private AbstractEnemy? mHost;
    private bool mIsPulledOff;

    private Enemy_Parasite_Regular Parasite => (Enemy_Parasite_Regular)mEnemy;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        (mHost, mIsPulledOff) = ((dataPack as StateDatapack_Enemy_ShareEnemyInFocus)?.Enemy, false);
        Parasite.Mount();
        if (!mHost) return;
        mHost.BuffController.TryAddBuff(typeof(Buff_Defense), new BuffDatapack_PercentagePower(Enemy_Parasite_Regular.BuffDefenseValue));
        mHost.OnCharacterDidDie += OnHostDied;
    }

    private void OnHostDied(Character host) => Send(EnemyParasitedDied);

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        mIsPulledOff = message == BeganPulling;
        return message switch
        {
            EnemyParasitedDied => GoTo<ParasiteState_Surrounding>(),
            BeganPulling => GoTo<ParasiteState_Stunned>(),
            TookDamage when mEnemy.IsDying => base.Answer(message, pack),        // no blow reaches it, but Kill does
            _ => Transition.None,
        };
    }

    protected override void OnStateDeactivated_Overridable()
    {
        if (mHost)
        {
            mHost.BuffController.TryRemoveBuff(typeof(Buff_Defense));
            mHost.OnCharacterDidDie -= OnHostDied;
            mEnemy.Position = mHost.Position;
        }
        mHost = null;
        Parasite.Dismount(mIsPulledOff);
    }
}
