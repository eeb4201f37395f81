// A throw is two movements at once: an even one over the ground, and one in height that lasts as long. Each throw needs new ones.

/// <summary>Straight over the ground at an even speed; the height is left to others.</summary>
public sealed class SimulatedMovement_MUinXZ : AbstractSimulation
{
    private const float SHORTEST_WAY = 1e-5f;                // units
    private const float PRECISION = 0.001f;                  // seconds

    private readonly SceneObject mGameObj;
    private Vector3 mInitialPosition, mNormalizedDirection;
    private float mElapsed;                                  // seconds

    /// <param name="speed">Units a second along the whole way, height included.</param>
    public SimulatedMovement_MUinXZ(SceneObject gameObj, Vector3 finalPosition, float speed)
    {
        mGameObj = gameObj;
        TargetTime = Aim(gameObj, finalPosition) / speed;
        Speed = speed;
    }

    /// <summary>Of the whole way, in seconds.</summary>
    public float TargetTime { get; private set; }
    public float Speed { get; private set; }

    /// <summary>Aims anew from where the object is, to arrive after this time. What has passed already still counts.</summary>
    public void ChangeSpeedUsingTime(SceneObject gameObj, Vector3 finalPosition, float time)
    {
        Speed = Aim(gameObj, finalPosition) / time;
        TargetTime = time;
    }

    private float Aim(SceneObject gameObj, Vector3 finalPosition)
    {
        mInitialPosition = gameObj.Position;
        var way = finalPosition - mInitialPosition;
        float length = way.Length();
        mNormalizedDirection = length > SHORTEST_WAY ? way / length : default;
        return length;
    }

    public void UpdatePosition()
    {
        var position = mInitialPosition + mNormalizedDirection * (Speed * mElapsed);
        mGameObj.Position = position with { Y = mGameObj.Position.Y };
    }

    public override bool CustomUpdate(float deltaTime)
    {
        mElapsed = MathF.Min(mElapsed + deltaTime, TargetTime);
        UpdatePosition();
        if (!mElapsed.Aproximate(TargetTime, PRECISION)) return true;
        CallMovementFinishedEvent();
        return false;
    }
}

/// <summary>Up and down under a gravity, arriving at a height after a given time.</summary>
public sealed class SimulatedMovement_MUVinY : AbstractSimulation
{
    private const float PRECISION = 0.001f;                  // seconds

    private readonly SceneObject mGameObj;
    private readonly float mStartPosition, mEndPosition, mGravityValue, mTargetTime, mInitialSpeed;
    private float mElapsed;                                  // seconds
    private bool mRunning = true;

    /// <param name="gravityValue">Negative pulls down; units a second, each second.</param>
    /// <param name="targetTime">Seconds.</param>
    public SimulatedMovement_MUVinY(SceneObject gameObj, float endPosition, float gravityValue, float targetTime)
    {
        mGameObj = gameObj;
        mStartPosition = gameObj.Position.Y;
        (mEndPosition, mGravityValue, mTargetTime) = (endPosition, gravityValue, targetTime);
        mInitialSpeed = CalculateInitialSpeed();
    }

    /// <summary>The speed upwards that brings it to the end in time. A throw onto its own place has none, and needs none: it ends at once.</summary>
    public float CalculateInitialSpeed() => (mEndPosition - mStartPosition - mGravityValue * mTargetTime * mTargetTime / 2) / mTargetTime;

    /// <summary>0 to 1.</summary>
    public float GetPercentageMovementProgress() => mElapsed / mTargetTime;

    public void UpdatePosition() => SetHeight(mStartPosition + mInitialSpeed * mElapsed + mGravityValue * mElapsed * mElapsed / 2);

    private void SetHeight(float height) => mGameObj.Position = mGameObj.Position with { Y = height };

    public override bool CustomUpdate(float deltaTime)
    {
        if (!mRunning) return false;
        mElapsed = MathF.Min(mElapsed + deltaTime, mTargetTime);
        if (mElapsed.Aproximate(mTargetTime, PRECISION)) FinishSimulation();
        else UpdatePosition();
        return mRunning;
    }

    public override void FinishSimulation()
    {
        SetHeight(mEndPosition);
        mRunning = false;
        CallMovementFinishedEvent();
    }
}
