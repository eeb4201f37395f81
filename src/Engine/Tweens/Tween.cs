namespace Corvane.Engine;

/// <summary>One value on its way. Say the rest in the call that starts it: <c>tweens.Move(o, there, 0.3f).Eased(Ease.OutBack).Then(Close)</c>.</summary>
public class Tween
{
    public const int FOREVER = int.MaxValue;

    private readonly Vector4 mTo;
    private readonly float mSeconds;
    private readonly int mStartedInFrame = Clock.Frame;
    private Vector4 mFrom;
    private Action? mThen;
    private Ease mEase;
    private float mDelay;
    private int mRounds = 1;
    private bool mReturns, mIsUnscaled, mIsOnItsWay;
    private double mElapsed;

    internal Tween(EngineObject? owner, Vector4 from, Vector4 to, float seconds) => (Owner, mFrom, mTo, mSeconds) = (owner, from, to, seconds);

    internal EngineObject? Owner { get; }
    internal bool IsScale { get; set; }

    public bool IsRunning { get; private set; } = true;

    public Tween Eased(Ease ease)
    {
        mEase = ease;
        return this;
    }

    /// <summary>Waits first. The start value is read when the wait is over.</summary>
    public Tween After(float seconds)
    {
        mDelay = seconds;
        return this;
    }

    /// <summary>Starts from the beginning each time.</summary>
    public Tween Repeated()
    {
        mRounds = FOREVER;
        return this;
    }

    /// <summary>There and back again; one round is both ways.</summary>
    public Tween BackAndForth(int rounds = FOREVER)
    {
        mRounds = rounds;
        mReturns = true;
        return this;
    }

    /// <summary>Goes on at its own speed while the game is slowed down or stands still.</summary>
    public Tween Unscaled()
    {
        mIsUnscaled = true;
        return this;
    }

    /// <summary>Called once at the end; not after <see cref="Cancel"/>, nor when the target is destroyed.</summary>
    public Tween Then(Action action)
    {
        mThen += action;
        return this;
    }

    /// <summary>The value stays where it is now.</summary>
    public void Cancel() => IsRunning = false;

    internal void Step()
    {
        // A tween that was started earlier in this frame shows its first value now, so that it takes exactly its time from here on.
        if (mStartedInFrame != Clock.Frame) mElapsed += mIsUnscaled ? Clock.UnscaledDelta : Clock.Delta;
        const double ROUNDING = 1e-5;                // 18 frames of 1/60 s must be enough for 0.3 s
        double time = mElapsed - mDelay + ROUNDING;
        if (time < 0) return;
        if (!mIsOnItsWay) mFrom = ReadStart(mFrom);
        mIsOnItsWay = true;

        double rounds = mSeconds <= 0 ? mRounds : time / (mReturns ? 2 * mSeconds : mSeconds);
        bool isOver = rounds >= mRounds;
        Write(Vector4.Lerp(mFrom, mTo, isOver ? mReturns ? 0 : 1 : Share((float)(rounds - Math.Floor(rounds)))));
        if (!isOver || !IsRunning) return;
        IsRunning = false;
        mThen?.Invoke();
    }

    private float Share(float round)
    {
        if (mReturns) round = 1 - MathF.Abs(1 - 2 * round);
        return mEase.At(round);
    }

    private protected virtual Vector4 ReadStart(Vector4 from) => from;
    private protected virtual void Write(Vector4 value) { }
}

/// <summary>Hands its functions the target, so that most of them are static: a new tween is a single object.</summary>
/// <param name="read">Gives the start value when the delay is over; null keeps <paramref name="from"/>.</param>
internal sealed class Tween<T>(EngineObject? owner, T target, Func<T, Vector4>? read, Vector4 from, Vector4 to, float seconds, Action<T, Vector4> write)
    : Tween(owner, from, to, seconds)
{
    private protected override Vector4 ReadStart(Vector4 from) => read?.Invoke(target) ?? from;
    private protected override void Write(Vector4 value) => write(target, value);
}
