using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>Walks to a point on a ring around the hero, and ends there or where it gets stuck.</summary>
public abstract class AbstractEnemyState_MoveAroundPlayer : AbstractEnemyState
{
    public enum eMoveAroundModes { Farthest, Random }

    private const int DISTANCE_INC = -100, ROTATION_INC = 20;                                // units and degrees of the farthest search
    private const int MAX_ITERATIONS_FOR_RANDOM_MOVEMENT = 13, TRIES_WITHIN_BAND = 6;
    private const int SWEEP_STEP = 60;                                                       // degrees; all the way round once the band has failed
    private const int NUM_OF_LAST_POSITIONS_TO_KEEP = 3;
    private const float FAST = 135, TOLERANCE_WHEN_FAST = 1, TOLERANCE_WHEN_SLOW = 0.1f;     // units a second, and units
    private const float LEAST_PROGRESS = 10, PATIENCE = 1;                                   // units, and seconds

    protected bool mCheckMovingInPlace = true, mLookToImmediateDestination, mUseAgressiveSpeedInsteadOfSurround;
    protected Vector3 mPositionToRunTo;

    private readonly List<Vector3> mLastPositions = new(NUM_OF_LAST_POSITIONS_TO_KEEP);
    private Vector3 mProgressAt;
    private float mSecondsInPlace;

    protected AbstractEnemyState_MoveAroundPlayer(Character character) : base(character) => mLookToMainCharOnUpdate = true;

    // ---- what each state says. Angles are in degrees from the line between hero and enemy, distances in units from the hero

    protected abstract eMoveAroundModes GetMoveAroundMode();
    protected virtual int GetMinMoveAroundAngle() => 0;
    protected virtual int GetMaxMoveAroundAngle() => 90;
    protected virtual int GetMinMoveAroundDistance() => 300;
    protected virtual int GetMaxMoveAroundDistance() => 600;
    /// <summary>Units from the enemy; null for no limit.</summary>
    protected virtual int? TryGetMinTranslation() => null;
    /// <inheritdoc cref="TryGetMinTranslation"/>
    protected virtual int? TryGetMaxTranslation() => null;
    protected virtual float GetWalkSpeedMultiplier() => mEnemy.GetMovementSpeedMultiplier();
    protected virtual void OnPositionToMoveToWasDetermined(Vector3 position) { }
    protected virtual Type GetStateToTransitionToOnFinishedMoving() => StateOf<AbstractEnemyState_WaitAndDecide>();
    protected virtual Type GetStateToTransitionToOnCouldNotFindValidPositionToMoveAround() => StateOf<AbstractEnemyState_WaitAndDecide>();
    protected virtual AbstractCharacterStateDataPack? GetDatapackToSendOnFinishedRunningAway() => null;

    protected override bool GetShouldLoopAnimation() => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        FinishedMoving => new(GetStateToTransitionToOnFinishedMoving()),
        CouldNotFindValidPositionToMoveAround => new(GetStateToTransitionToOnCouldNotFindValidPositionToMoveAround()),
        _ => base.Answer(message, pack),
    };

    // ---- where to

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        var (minAngle, maxAngle) = dataPack is StateDataPack_Enemy_ToMoveAround band ? (band.MinAngle, band.MaxAngle) : (GetMinMoveAroundAngle(), GetMaxMoveAroundAngle());
        var found = GetMoveAroundMode() == eMoveAroundModes.Random ? TryDeterminePositionToMoveTo_Random(minAngle, maxAngle) : TryDeterminePositionToMoveTo_Farthest(minAngle, maxAngle);
        if (found is { } destination) GoToNewPosition(destination);
        else Send(CouldNotFindValidPositionToMoveAround);
    }

    protected void GoToNewPosition(Vector3 position)
    {
        mPositionToRunTo = position;
        OnPositionToMoveToWasDetermined(position);
        mLastPositions.Clear();
        (mProgressAt, mSecondsInPlace) = (mEnemy.Position, 0);
        if (!mLookToMainCharOnUpdate && !mLookToMainCharOnStateActivated) mEnemy.LookTo(position - mEnemy.Position);
    }

    private Vector3? TryDeterminePositionToMoveTo_Random(int minAngle, int maxAngle)
    {
        for (int i = 0; i < MAX_ITERATIONS_FOR_RANDOM_MOVEMENT; i++)
        {
            int distance = RandomSource.Range(GetMinMoveAroundDistance(), GetMaxMoveAroundDistance());
            int angle = i < TRIES_WITHIN_BAND ? RandomSource.Range(minAngle, maxAngle) : (i - TRIES_WITHIN_BAND) * SWEEP_STEP;
            if (TryCandidate(RandomSource.Range(0, 2) == 0 ? -angle : angle, distance) is { } found) return found;
        }
        return null;
    }

    private Vector3? TryDeterminePositionToMoveTo_Farthest(int minAngle, int maxAngle)
    {
        for (int distance = GetMaxMoveAroundDistance(); distance >= GetMinMoveAroundDistance(); distance += DISTANCE_INC)
            for (int angle = minAngle; angle <= maxAngle; angle += ROTATION_INC)
                if ((TryCandidate(angle, distance) ?? (angle == 0 ? null : TryCandidate(-angle, distance))) is { } found) return found;
        return null;
    }

    private Vector3? TryCandidate(int angle, int distance)
    {
        var candidate = (Hero.Position + PositionCheck.Turned(-mEnemy.GetNormalizedDirectionToMainCharIgnoringY(), angle) * distance).RemoveY();
        candidate = mEnemy.ClampPositionToCurrentArea(TryClampTranslation(candidate));
        return mEnemy.CalculateNavMeshPath(candidate) ? candidate : null;
    }

    private Vector3 TryClampTranslation(Vector3 position)
    {
        var way = (position - mEnemy.Position).RemoveY();
        float length = way.Length(), clamped = MathF.Min(MathF.Max(length, TryGetMinTranslation() ?? 0), TryGetMaxTranslation() ?? float.PositiveInfinity);
        return clamped == length ? position : mEnemy.Position + way.NormalizedIgnoringY() * clamped;
    }

    // ---- walking

    /// <summary>Units a second.</summary>
    protected float GetMovementSpeed() =>
        (mUseAgressiveSpeedInsteadOfSurround ? mEnemy.EnemyConfiguration.AggressiveSpeed : mEnemy.EnemyConfiguration.SurroundSpeed) * GetWalkSpeedMultiplier();

    public override void StateFixedUpdate()
    {
        if (mCheckMovingInPlace && (CheckMovingInPlace() || GetsNowhere())) Finish();
        else if (mEnemy.CalculateNavMeshPath(mPositionToRunTo)) Step();
        else Log.Info("<color=yellow><b>Esta posição já deveria ter sido validada quando foi escolhida.</b></color>");
    }

    /// <summary>It doesn't get on, or trembles to and fro.</summary>
    private bool CheckMovingInPlace()
    {
        bool isFull = mLastPositions.Count == NUM_OF_LAST_POSITIONS_TO_KEEP;
        if (isFull) mLastPositions.RemoveAt(0);
        mLastPositions.Add(mEnemy.Position);
        return isFull && (IsSamePlace(0, 1) || IsSamePlace(0, 2) || IsSamePlace(1, 2));
    }

    /// <summary>Two who lean on each other tremble in circles of several steps, for minutes.</summary>
    private bool GetsNowhere()
    {
        if (Vector3.Distance(mProgressAt, mEnemy.Position) > LEAST_PROGRESS) (mProgressAt, mSecondsInPlace) = (mEnemy.Position, 0);
        return (mSecondsInPlace += Clock.FIXED_DELTA) > PATIENCE;
    }

    private bool IsSamePlace(int one, int other)
    {
        float tolerance = GetMovementSpeed() >= FAST ? TOLERANCE_WHEN_FAST : TOLERANCE_WHEN_SLOW;
        var way = Vector3.Abs(mLastPositions[one] - mLastPositions[other]);
        return way.X < tolerance && way.Z < tolerance;
    }

    private void Step()
    {
        // The place may lie just off the ground: the path ends beside it.
        var rest = ((mEnemy.NavigationPath.Count < 2 ? mPositionToRunTo : mEnemy.NavigationPath[^1]) - mEnemy.Position).RemoveY();
        var direction = mEnemy.DirectionAlongPath;
        var step = direction * (direction.GetDistortionScale() * GetMovementSpeed() * Clock.FIXED_DELTA);
        if (mLookToImmediateDestination) mEnemy.LookTo(direction);
        bool arrives = mEnemy.NavigationPath.Count < 2 || step.LengthSquared() >= rest.LengthSquared();
        mEnemy.Move(arrives ? rest : step);
        if (arrives) Finish();
    }

    private void Finish() => Send(FinishedMoving, GetDatapackToSendOnFinishedRunningAway());
}

/// <summary>Circles the hero while it waits for its turn.</summary>
public class GenericEnemyState_Surrounding(Character character) : AbstractEnemyState_MoveAroundPlayer(character)
{
    private const float WAIT_WHEN_BACK_ON_SCREEN = 1;            // seconds

    protected override string? GetAnimationName() => "Surround";
    protected override eMoveAroundModes GetMoveAroundMode() => eMoveAroundModes.Random;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message == EnemyEnteredFrustum) mEnemy.After(WAIT_WHEN_BACK_ON_SCREEN, AttackIfStillSurrounding);
        return base.Answer(message, pack);
    }

    private void AttackIfStillSurrounding()
    {
        if (mEnemy.StateMachine.CurrentState is GenericEnemyState_Surrounding) Send(OnEnterFrustumWhileSurrounding);
    }
}

/// <summary>For drawings without a sidestep: facing the hero, it walks forwards or backwards.</summary>
public class GenericEnemyState_Surrounding_MoveBackwardMode(Character character) : GenericEnemyState_Surrounding(character)
{
    private const float CROSSFADE = 0.1f;                        // seconds

    private bool mCurrentlyFront;

    protected override string? GetAnimationName() => null;
    protected virtual string GetMoveForwardAnimName() => "Walk";
    protected virtual string GetMoveBackwardAnimName() => "WalkBackward";
    protected override IEnumerable<string> ClipsToCheck => [GetMoveForwardAnimName(), GetMoveBackwardAnimName()];

    protected override void OnPositionToMoveToWasDetermined(Vector3 position) => UpdateMovementDirection(force: true);
    protected override void StateUpdate_Overridable() => UpdateMovementDirection(force: false);

    protected void UpdateMovementDirection(bool force)
    {
        bool front = (Hero.Position.X - mEnemy.Position.X) * (mPositionToRunTo.X - mEnemy.Position.X) > 0;
        if (front == mCurrentlyFront && !force) return;
        PlayAnimation(front ? GetMoveForwardAnimName() : GetMoveBackwardAnimName(), CROSSFADE);
        mCurrentlyFront = front;
    }
}

/// <summary>Turns its back on the hero and gets some distance.</summary>
public class GenericEnemyState_RunningAway : AbstractEnemyState_MoveAroundPlayer
{
    private const float HASTE = 1.15f;

    public GenericEnemyState_RunningAway(Character character) : base(character) => (mLookToMainCharOnUpdate, mLookToImmediateDestination) = (false, true);

    protected override string? GetAnimationName() => "Walk";
    protected override eMoveAroundModes GetMoveAroundMode() => eMoveAroundModes.Farthest;
    protected override int GetMaxMoveAroundDistance() => 450;
    protected override float GetAnimationSpeedMultiplier_Level2() => HASTE;
    protected override float GetWalkSpeedMultiplier() => base.GetWalkSpeedMultiplier() * HASTE;
}
