using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>Reads the bits of a stored sound; what lies beyond its end reads as zeros.</summary>
internal struct BitReader : IBits
{
    private readonly byte[] mData;
    private int mAt;
    private uint mRange, mCode;

    public BitReader(byte[] data, int start)
    {
        (mData, mAt, mRange, mCode) = (data, start, uint.MaxValue, 0);
        for (int i = 0; i < 5; i++) mCode = mCode << 8 | Byte();
    }

    private uint Byte() => mAt < mData.Length ? mData[mAt++] : 0u;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public int Pass(ref ushort chance, int bit)
    {
        uint border = (mRange >> 11) * chance;
        if (mCode < border)
        {
            mRange = border;
            chance += (ushort)((2048 - chance) >> 5);
            bit = 0;
        }
        else
        {
            mRange -= border;
            mCode -= border;
            chance -= (ushort)(chance >> 5);
            bit = 1;
        }
        Fill();
        return bit;
    }

    public int Pass(int bit)
    {
        mRange >>= 1;
        bit = mCode < mRange ? 0 : 1;
        if (bit == 1) mCode -= mRange;
        Fill();
        return bit;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Fill()
    {
        while (mRange < 1 << 24)
        {
            mRange <<= 8;
            mCode = mCode << 8 | Byte();
        }
    }
}

/// <summary>Plays a stored recording into samples, block by block, without allocating. Used again for one recording after another.</summary>
internal sealed class SoundDecoder
{
    private const int HALF = BlockCode.BLOCK / 2;
    private const float MIDDLE = 0.70710678f;    // half the strength of a tone that both sides share

    private readonly CosineTransform mTransform = new(BlockCode.BLOCK);
    private readonly BlockCode[] mCodes = [new(1), new(2)];
    // The second half of the last block, which waits for the next one to be complete, then that one.
    private readonly float[][] mSamples = [new float[HALF + BlockCode.BLOCK], new float[HALF + BlockCode.BLOCK]];
    private BlockCode mCode;
    private BitReader mBits;
    private Range mComplete;
    private bool mIsFirst;

    public SoundDecoder() => mCode = mCodes[0];

    public void Open(byte[] data, int start, int channels)
    {
        mCode = mCodes[channels - 1];
        mCode.Restart();
        mBits = new(data, start);
        mIsFirst = true;
        mComplete = 0..0;
    }

    /// <summary>The samples that the last <see cref="Next"/> has made. A mono sound gives the same for both sides.</summary>
    public Span<float> Left => mSamples[0].AsSpan(mComplete);
    public Span<float> Right => mSamples[mCode.Tones.Length - 1].AsSpan(mComplete);

    public void Next()
    {
        mCode.Pass(ref mBits);
        int channels = mCode.Tones.Length;
        for (int channel = 0; channel < channels; channel++)
        {
            mSamples[channel].AsSpan(BlockCode.BLOCK).CopyTo(mSamples[channel]);
            Measure(mCode.Tones[channel], mSamples[channel].AsSpan(HALF));
        }
        if (channels == 2) Part(mSamples[0].AsSpan(HALF), mSamples[1].AsSpan(HALF));
        for (int channel = 0; channel < channels; channel++)
        {
            var samples = mSamples[channel].AsSpan();
            mTransform.Transform(samples[HALF..]);
            if (!mIsFirst) mTransform.Unweave(samples[..HALF], samples[HALF..]);
        }
        mComplete = (mIsFirst ? HALF : 0)..BlockCode.BLOCK;
        mIsFirst = false;
    }

    /// <summary>From numbers of steps to strengths.</summary>
    private void Measure(int[] tones, Span<float> strengths)
    {
        for (int band = 0; band < BlockCode.BANDS; band++)
        {
            float step = BlockCode.StepSize(mCode.Steps[band]);
            for (int i = BlockCode.Edges[band]; i < BlockCode.Edges[band + 1]; i++) strengths[i] = tones[i] * step;
        }
        strengths[BlockCode.Edges[^1]..].Clear();
    }

    /// <summary>Middle and side become left and right; the same call brings them back.</summary>
    public static void Part(Span<float> one, Span<float> other)
    {
        for (int i = 0; i < one.Length; i++) (one[i], other[i]) = ((one[i] + other[i]) * MIDDLE, (one[i] - other[i]) * MIDDLE);
    }
}
