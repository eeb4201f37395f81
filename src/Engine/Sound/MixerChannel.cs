namespace Corvane.Engine;

/// <summary>
/// One sound on its way to the loudspeaker. The game writes what it wants, the device's thread reads it whenever it needs samples;
/// each field has a single writer, so that neither ever waits for the other.
/// </summary>
internal sealed class MixerChannel
{
    private readonly SoundDecoder mDecoder = new();

    // ---- written by the game

    private SoundItem mItem = null!;
    private SoundFile mFile = null!;
    private int mTake, mSkipped;
    private volatile int mOrdered;               // counts the sounds that were given to this channel
    private volatile bool mIsStopped;

    public float Left, Right, Echo;              // strengths; changes are smoothed
    public bool Paused;

    // ---- written by the device's thread

    private volatile int mDone;                  // the last sound that is over
    private int mCurrent, mAt, mFramesLeft;
    private float mLeft, mRight, mEcho;
    private readonly float[] mTailLeft = new float[BlockCode.SEAM], mTailRight = new float[BlockCode.SEAM];

    public bool IsFree => mDone == mOrdered;
    public bool IsMusic => mItem.IsMusic;

    /// <summary>Set the strengths before.</summary>
    public void Play(SoundItem item, SoundFile file, int take, int skippedFrames)
    {
        (mItem, mFile, mTake, mSkipped) = (item, file, take, skippedFrames);
        mIsStopped = false;
        mOrdered++;
    }

    /// <summary>Falls silent without a click. Without this call the sound is heard out.</summary>
    public void Stop() => mIsStopped = true;

    // ---- on the device's thread

    /// <summary>Adds the next samples; the echo gets its own share of them.</summary>
    public void AddTo(Span<float> left, Span<float> right, Span<float> echoLeft, Span<float> echoRight)
    {
        bool isSilenced = mIsStopped || Paused;
        if (mCurrent != mOrdered) Begin(isSilenced);
        if (isSilenced && mLeft == 0 && mRight == 0)
        {
            if (mIsStopped) mDone = mCurrent;
            return;
        }
        var (leftGoal, rightGoal, echoGoal) = isSilenced ? (0, 0, 0) : (Left, Right, Echo);
        float leftStep = (leftGoal - mLeft) / left.Length, rightStep = (rightGoal - mRight) / left.Length, echoStep = (echoGoal - mEcho) / left.Length;
        for (int done = 0; done < left.Length;)
        {
            if (mFramesLeft == 0 && !StartAgain()) break;
            ReadOnlySpan<float> ownLeft = mDecoder.Left[mAt..], ownRight = mDecoder.Right[mAt..];
            int count = Math.Min(Math.Min(ownLeft.Length, mFramesLeft), left.Length - done);
            for (int i = 0; i < count; i++)
            {
                float toLeft = ownLeft[i] * mLeft, toRight = ownRight[i] * mRight;
                left[done + i] += toLeft;
                right[done + i] += toRight;
                echoLeft[done + i] += toLeft * mEcho;
                echoRight[done + i] += toRight * mEcho;
                mLeft += leftStep;
                mRight += rightStep;
                mEcho += echoStep;
            }
            done += count;
            Advance(count);
        }
        (mLeft, mRight, mEcho) = (leftGoal, rightGoal, echoGoal);
    }

    private void Begin(bool isSilenced)
    {
        mCurrent = mOrdered;
        Open();
        for (int skip = mSkipped; skip > 0;)
        {
            int count = Math.Min(skip, mDecoder.Left.Length - mAt);
            Advance(count);
            skip -= count;
        }
        (mLeft, mRight, mEcho) = isSilenced ? (0, 0, 0) : (Left, Right, Echo);       // an attack must not be smoothed away
    }

    private void Open()
    {
        mDecoder.Open(mFile.Data, mFile.StartOf(mTake), mItem.Channels);
        (mAt, mFramesLeft) = (0, mItem.Takes[mTake]);
        mDecoder.Next();
    }

    private void Advance(int frames)
    {
        mAt += frames;
        mFramesLeft -= frames;
        if (mAt == mDecoder.Left.Length && mFramesLeft > 0) NextBlock();
    }

    private void NextBlock()
    {
        mDecoder.Next();
        mAt = 0;
    }

    /// <summary>At the end of the recording: a loop blends into its start, anything else is over.</summary>
    private bool StartAgain()
    {
        if (!mItem.Loops)
        {
            mDone = mCurrent;
            return false;
        }
        for (int i = 0; i < BlockCode.SEAM; i++, mAt++)
        {
            if (mAt == mDecoder.Left.Length) NextBlock();
            (mTailLeft[i], mTailRight[i]) = (mDecoder.Left[mAt], mDecoder.Right[mAt]);
        }
        Open();
        Blend(mTailLeft, mDecoder.Left);
        if (mItem.Channels == 2) Blend(mTailRight, mDecoder.Right);
        return true;
    }

    private static void Blend(float[] tail, Span<float> start)
    {
        for (int i = 0; i < tail.Length; i++) start[i] = float.Lerp(tail[i], start[i], (i + 0.5f) / tail.Length);
    }
}
