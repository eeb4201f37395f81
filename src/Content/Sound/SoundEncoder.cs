/*
 * Packs the samples of a sound into bytes, block by block. SoundEncoder pads the channels to whole
 * blocks, turns them in place into tones, and rounds each band of tones to a step sized by the
 * noise it may carry. BlockCode then passes its steps and tones to a BitWriter, which narrows a
 * range with each bit and puts out bytes once they are settled. The writer's state runs on from
 * block to block, and Finish comes last.
 */
namespace Corvane.Content.Sound;

/// <summary>An adaptive range coder: the better a bit was predicted, the less room it takes.</summary>
internal struct BitWriter() : IBits
{
    private readonly List<byte> mData = [];
    private ulong mLow;
    private uint mRange = uint.MaxValue;
    private byte mHeld;                          // the last byte may still grow by a carry; behind it wait bytes of 255
    private int mHeldCount = 1;

    public int Pass(ref ushort chance, int bit)
    {
        // The chance is that of a 0, in 2048ths: from 1024, a 0 moves it to 1056 and a 1 to 992.
        // Once between 31 and 2017 it stays there, so both bits keep a share of the range.
        uint border = (mRange >> 11) * chance;
        if (bit == 0)
        {
            mRange = border;
            chance += (ushort)((2048 - chance) >> 5);
        }
        else
        {
            mLow += border;
            mRange -= border;
            chance -= (ushort)(chance >> 5);
        }
        Flush();
        return bit;
    }

    public int Pass(int bit)
    {
        mRange >>= 1;
        if (bit == 1) mLow += mRange;
        Flush();
        return bit;
    }

    private void Flush()
    {
        while (mRange < 1 << 24)
        {
            mRange <<= 8;
            Shift();
        }
    }

    private void Shift()
    {
        // A carry raises the held byte and turns the waiting 255s into 0. Without one, a top byte
        // of 255 is only counted, since a later carry could still change it.
        bool carries = mLow > uint.MaxValue;
        if (carries || mLow < 0xFF000000)
        {
            for (; mHeldCount > 0; mHeldCount--)
            {
                mData.Add((byte)(mHeld + (carries ? 1 : 0)));
                mHeld = 255;
            }
            mHeld = (byte)(mLow >> 24);
        }
        mHeldCount++;
        mLow = (uint)mLow << 8;
    }

    public byte[] Finish()
    {
        // Four shifts move the bytes of mLow out, and the fifth writes the last one held.
        for (int i = 0; i < 5; i++) Shift();
        return [.. mData];
    }
}

/// <summary>Stores a recording as coarsely as the ear allows.</summary>
internal static class SoundEncoder
{
    private const int BLOCK = BlockCode.BLOCK, HALF = BLOCK / 2;

    public static byte[] Encode(float[][] channels, bool loops)
    {
        // Half a block of frames still fits into one block; one frame more takes two.
        int blocks = BlocksOf(channels[0].Length + (loops ? BlockCode.SEAM : 0));
        float[][] samples = [.. channels.Select(channel => Fill(channel, blocks * BLOCK, loops))];
        // Must come before ToTones, which overwrites the samples.
        float[] patience = [.. Enumerable.Range(0, blocks).Select(block => NoiseMasking.PatienceAround(samples, block * BLOCK))];
        foreach (float[] channel in samples) ToTones(channel);

        var writer = new BitWriter();
        var code = new BlockCode(channels.Length);
        for (int block = 0; block < blocks; block++)
        {
            Span<float> left = samples[0].AsSpan(block * BLOCK, BLOCK), right = samples[^1].AsSpan(block * BLOCK, BLOCK);
            ChooseSteps(code.Steps, NoiseMasking.Allowance(left, patience[block]), NoiseMasking.Allowance(right, patience[block]));
            if (channels.Length == 2) SoundDecoder.Part(left, right);
            for (int channel = 0; channel < channels.Length; channel++) Count(samples[channel].AsSpan(block * BLOCK, BLOCK), code.Steps, code.Tones[channel]);
            code.Pass(ref writer);
        }
        return writer.Finish();
    }

    /// <summary>A sound is complete when the block behind its end has begun.</summary>
    private static int BlocksOf(int frames) => (frames + HALF + BLOCK - 1) / BLOCK;

    private static float[] Fill(float[] channel, int length, bool loops)
    {
        var filled = new float[length];
        for (int i = 0; i < length; i++) filled[i] = i < channel.Length ? channel[i] : loops ? channel[i % channel.Length] : 0;
        return filled;
    }

    private static void ToTones(float[] samples)
    {
        var transform = new CosineTransform(BLOCK);
        // Each seam needs the plain samples on both sides, so all are woven before the first block
        // is transformed.
        for (int start = BLOCK; start < samples.Length; start += BLOCK)
            transform.Weave(samples.AsSpan(start - HALF, HALF), samples.AsSpan(start, HALF));
        for (int start = 0; start < samples.Length; start += BLOCK) transform.Transform(samples.AsSpan(start, BLOCK));
    }

    private static void ChooseSteps(int[] steps, double[] left, double[] right)
    {
        for (int band = 0; band < steps.Length; band++)
        {
            int width = BlockCode.Edges[band + 1] - BlockCode.Edges[band];
            // Both channels share the steps, so the stricter one decides. An allowance of 3 over 4
            // tones gives a step of 3: 4 * 9 / 12 is 3 again.
            double size = Math.Sqrt(12 * Math.Min(left[band], right[band]) / width);         // rounding to steps makes a noise of a twelfth of their square
            steps[band] = BlockCode.NearestStep(size);
        }
    }

    private static void Count(Span<float> strengths, int[] steps, int[] tones)
    {
        const float UP_FROM = 0.58f;             // a little late: small tones cost more than they are worth
        for (int band = 0; band < steps.Length; band++)
        {
            float size = BlockCode.StepSize(steps[band]);
            for (int i = BlockCode.Edges[band]; i < BlockCode.Edges[band + 1]; i++)
            {
                // The cast cuts off the fraction: 1.5 steps make 1.92 and count as 1, 1.6 make
                // 2.02 and count as 2.
                int count = (int)(Math.Abs(strengths[i]) / size + 1 - UP_FROM);
                tones[i] = strengths[i] < 0 ? -count : count;
            }
        }
    }
}
