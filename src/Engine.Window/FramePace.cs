using System.Diagnostics;

namespace Corvane.Engine.Window;

/// <summary>
/// Keeps the game at 60 frames a second of real time, whatever the screen does. When only drawing is slow, pictures are left out and
/// the game keeps its frames; when the game itself is slow, its frames grow longer.
/// </summary>
internal sealed class FramePace
{
    private const double FRAME = 1.0 / Clock.FRAMES_PER_SECOND;
    private const int MOST_FRAMES_A_PICTURE = 3;
    private const double SLEEP_IS_LATE_BY = 0.002;       // seconds; the rest of a pause is waited out awake
    private const double SAME_BEAT = 0.0006;

    private long mStart = Stopwatch.GetTimestamp();
    private double mDue, mLast, mStepTakes;

    private double Now => Stopwatch.GetElapsedTime(mStart).TotalSeconds;

    /// <summary>After a break that the game should not notice.</summary>
    public void Restart()
    {
        mStart = Stopwatch.GetTimestamp();
        mDue = mLast = 0;
    }

    /// <summary>How many frames the game takes now, and their length.</summary>
    public (int Frames, float Seconds) Wait()
    {
        bool waits = Now < mDue;
        while (mDue - Now > SLEEP_IS_LATE_BY) Thread.Sleep(1);
        while (Now < mDue) Thread.SpinWait(50);

        double now = Now;
        // A screen of nearly 60 pictures a second gives the beat: counting exactly would let a picture jump every few seconds.
        if (!waits && Math.Abs(now - mLast - FRAME) < SAME_BEAT) mDue = now;
        mLast = now;
        int frames = 1 + (int)((now - mDue) / FRAME);
        if (frames == 1 || frames <= MOST_FRAMES_A_PICTURE && frames * mStepTakes < FRAME / 2)
        {
            mDue += frames * FRAME;
            return (frames, (float)FRAME);
        }
        float seconds = (float)(now - mDue + FRAME);
        mDue = now + FRAME;
        return (1, seconds);
    }

    public void StepTook(double seconds) => mStepTakes += (seconds - mStepTakes) / 8;
}
