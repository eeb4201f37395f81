namespace Corvane.Engine;

/// <summary>
/// Turns a block of samples into as many tones and back: the transform is its own inverse and keeps the energy.
/// Neighbouring blocks are woven into each other first, so that no seam is heard where their tones are stored coarsely.
/// </summary>
internal sealed class CosineTransform
{
    private readonly int mHalf;
    private readonly Complex[] mTwist, mTurns, mWork;
    private readonly int[] mOrder;
    private readonly float[] mNear, mFar;

    /// <summary>The size is a power of two.</summary>
    public CosineTransform(int size)
    {
        mHalf = size / 2;
        mWork = new Complex[mHalf];
        mTwist = new Complex[mHalf];
        mTurns = new Complex[mHalf / 2];
        mOrder = new int[mHalf];
        (mNear, mFar) = (new float[mHalf], new float[mHalf]);
        for (int i = 0; i < mHalf; i++)
        {
            mTwist[i] = Complex.FromPolarCoordinates(Math.Pow(2.0 / size, 0.25), -Math.PI * (i + 0.125) / size);
            mOrder[i] = mOrder[i / 2] / 2 + (i % 2) * mHalf / 2;               // its binary digits reversed
            double angle = Math.PI / 2 * (mHalf + i + 0.5) / size;
            (mNear[i], mFar[i]) = ((float)Math.Sin(angle), (float)Math.Cos(angle));
        }
        for (int i = 0; i < mTurns.Length; i++) mTurns[i] = Complex.FromPolarCoordinates(1, -Math.Tau * i / mHalf);
    }

    public void Transform(Span<float> block)
    {
        // A cosine transform is a Fourier transform of half the size between two twists.
        var work = mWork;
        for (int i = 0; i < mHalf; i++) work[mOrder[i]] = new Complex(block[2 * i], block[^(2 * i + 1)]) * mTwist[i];
        for (int span = 1; span < mHalf; span *= 2)
        {
            int stride = mHalf / (2 * span);
            for (int start = 0; start < mHalf; start += 2 * span)
                for (int i = 0; i < span; i++)
                {
                    Complex a = work[start + i], b = work[start + i + span] * mTurns[i * stride];
                    work[start + i] = a + b;
                    work[start + i + span] = a - b;
                }
        }
        for (int i = 0; i < mHalf; i++)
        {
            var tone = work[i] * mTwist[i];
            block[2 * i] = (float)tone.Real;
            block[^(2 * i + 1)] = (float)-tone.Imaginary;
        }
    }

    /// <summary>Weaves the end of one block and the start of the next into each other.</summary>
    public void Weave(Span<float> end, Span<float> start) => Turn(end, start, 1);

    public void Unweave(Span<float> end, Span<float> start) => Turn(end, start, -1);

    private void Turn(Span<float> end, Span<float> start, float direction)
    {
        for (int i = 0; i < mHalf; i++)
        {
            float before = end[^(i + 1)], after = start[i], far = direction * mFar[i];
            start[i] = mNear[i] * after + far * before;
            end[^(i + 1)] = mNear[i] * before - far * after;
        }
    }
}
