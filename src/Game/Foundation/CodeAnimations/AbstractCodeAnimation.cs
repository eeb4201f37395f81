namespace vorel.Utils;

/// <summary>
/// Drives one value through keyframes and writes it onto objects, in unscaled time. Whoever makes an animation keeps it, starts it as
/// often as needed through <see cref="CodeAnimationManager"/>, and stops it before its targets go.
/// </summary>
/// <param name="keyTimes">Seconds from the start at speed 1, ascending.</param>
/// <param name="keyValues">What is reached at those times.</param>
public abstract class AbstractCodeAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
{
    private object mCurrentFromValue = keyValues[0], mCurrentToValue = keyValues[0];
    private float mElapsedTime, mCurrentTargetTime, mSpeed;      // seconds within the present segment
    private int mCurrentIndex;                                   // the key that the present segment ends at
    private object[]? mCurrentlyAnimatingObjs;

    public sealed class AnimationEndedEventArgs(object[]? objects, AbstractCodeAnimation animation, bool stoppedAbruptly) : EventArgs
    {
        public object[]? Objects { get; } = objects;
        public AbstractCodeAnimation Animation { get; } = animation;
        public bool StoppedAbruptly { get; } = stoppedAbruptly;
    }

    public event EventHandler<AnimationEndedEventArgs>? AnimationEnded;

    /// <summary>Writes the value at a fraction of the way between two keys onto the targets.</summary>
    protected abstract void Lerp(object fromValue, object toValue, float normalizedTime);

    /// <summary>Takes the targets of a new run, and what they look like before it.</summary>
    protected abstract void OnActivateAnimation(object[] objs);

    public void SetSpeed(float speed) => mSpeed = speed;

    public void ActivateAnimation(object[] objs, float speed)
    {
        mSpeed = speed;
        mCurrentlyAnimatingObjs = objs;
        EnterSegment(0);
        OnActivateAnimation(objs);
        Lerp(mCurrentFromValue, mCurrentToValue, 0);
    }

    private void EnterSegment(int index)
    {
        mElapsedTime = 0;
        mCurrentIndex = index;
        mCurrentTargetTime = index == 0 ? keyTimes[0] : keyTimes[index] - keyTimes[index - 1];
        mCurrentFromValue = index == 0 ? initialValue : keyValues[index - 1];
        mCurrentToValue = keyValues[index];
    }

    /// <summary>One step; true when the run has ended. Time beyond a key is dropped, so that no key value is ever left out.</summary>
    public bool Update(float deltaTime)
    {
        Lerp(mCurrentFromValue, mCurrentToValue, mElapsedTime / mCurrentTargetTime);
        mElapsedTime += mSpeed * deltaTime;
        if (mElapsedTime < mCurrentTargetTime) return false;
        if (mCurrentIndex + 1 < keyTimes.Length)
        {
            EnterSegment(mCurrentIndex + 1);
            return false;
        }
        Lerp(mCurrentFromValue, mCurrentToValue, 1);
        if (loop)
        {
            ActivateAnimation(mCurrentlyAnimatingObjs ?? [], mSpeed);
            return false;
        }
        End(stoppedAbruptly: false);
        return true;
    }

    public void OnAnimationStoppedEarly() => End(stoppedAbruptly: true);

    private void End(bool stoppedAbruptly)
    {
        AnimationEnded?.Invoke(this, new(mCurrentlyAnimatingObjs, this, stoppedAbruptly));
        mCurrentlyAnimatingObjs = null;
    }

    /// <summary>Jumps to a fraction of the whole length; the next step writes the value.</summary>
    public void SetAnimProgress(float percent)
    {
        float time = keyTimes[^1] * Math.Clamp(percent, 0, 1);
        int index = 0;
        while (index < keyTimes.Length - 1 && time >= keyTimes[index]) index++;
        EnterSegment(index);
        mElapsedTime = index == 0 ? time : time - keyTimes[index - 1];
    }

    public object Clone() => MemberwiseClone();
}
