using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>
/// Where a block's numbers go to or come from, bit by bit. A writer takes the bit and hands it back; a reader ignores what it is
/// given and answers what was written. So one method says how a block is laid out, for both ways.
/// </summary>
internal interface IBits
{
    /// <summary>The chance is that of a 0, in 2048ths. It learns from every bit: what was expected costs little.</summary>
    int Pass(ref ushort chance, int bit);

    /// <summary>Nothing is known of this bit.</summary>
    int Pass(int bit);
}

/// <summary>
/// How a block of sound is stored: for each band of hearing the size of its steps, then every tone of the band as a number of steps.
/// </summary>
internal sealed class BlockCode
{
    public const int BLOCK = 1024;
    public const int BANDS = 25;
    /// <summary>A stored loop goes on with its start for this many frames, to blend into it.</summary>
    public const int SEAM = 256;

    /// <summary>The first tone of each band; they grow with the pitch, as the ear's do. Beyond 20 kHz nothing is stored.</summary>
    public static readonly int[] Edges =
        [0, 5, 9, 14, 19, 24, 29, 36, 43, 50, 59, 69, 80, 93, 108, 125, 146, 172, 204, 246, 297, 358, 441, 557, 720, 929];

    private const int LOUDEST = 79;              // steps of 1.5 dB
    private const int COUNTED = 15;              // larger numbers are written in digits
    private const int MOODS = 24;                // how busy the neighbourhood of a tone is
    private const int MARGIN = 2;
    private static readonly byte[] sMoods = [.. Enumerable.Range(0, 256).Select(busy => (byte)Math.Min(MOODS - 1, busy < 10 ? busy : 10 + 3 * Math.Log2(busy / 10.0)))];

    private readonly ushort[] mStepChances = NewChances(COUNTED);
    private readonly ushort[] mEmptyChances = NewChances(8);
    private readonly ushort[] mToneChances = NewChances(MOODS * COUNTED);
    private readonly int[] mLastSteps = new int[BANDS];
    private readonly int[][] mSizes, mLastSizes;             // of the tones, by channel, without their signs
    private readonly bool[][] mWasEmpty;

    /// <summary>Of each band, in steps of 1.5 dB.</summary>
    public int[] Steps { get; } = new int[BANDS];
    /// <summary>By channel; in stereo the middle and the side.</summary>
    public int[][] Tones { get; }

    public BlockCode(int channels)
    {
        int[][] New(int length) => [.. Enumerable.Range(0, channels).Select(_ => new int[length])];
        Tones = New(BLOCK);
        (mSizes, mLastSizes) = (New(BLOCK + 2 * MARGIN), New(BLOCK + 2 * MARGIN));
        mWasEmpty = [.. Enumerable.Range(0, channels).Select(_ => new bool[BANDS])];
    }

    /// <summary>Against the strongest sound. A damaged file may name any step, and what is endless would silence everything for good.</summary>
    public static float StepSize(int step) => MathF.Pow(10, (Math.Clamp(step, 0, LOUDEST) - 70) * 1.5f / 20);
    public static int NearestStep(double size) => Math.Clamp((int)Math.Round(20 * Math.Log10(size) / 1.5) + 70, 0, LOUDEST);

    /// <summary>Before the first block of a recording.</summary>
    public void Restart()
    {
        foreach (var chances in (ushort[][])[mStepChances, mEmptyChances, mToneChances]) Array.Fill(chances, (ushort)1024);
        Array.Clear(mLastSteps);
        foreach (int[] sizes in mLastSizes) Array.Clear(sizes);
        foreach (bool[] empty in mWasEmpty) Array.Clear(empty);
    }

    public void Pass<T>(ref T bits) where T : struct, IBits
    {
        for (int band = 0; band < BANDS; band++)
        {
            int change = Steps[band] - mLastSteps[band];
            int folded = PassNumber(ref bits, mStepChances, change > 0 ? 2 * change - 1 : -2 * change);
            mLastSteps[band] = Steps[band] = mLastSteps[band] + (folded % 2 == 1 ? (folded + 1) / 2 : -folded / 2);
        }
        for (int channel = 0; channel < Tones.Length; channel++) PassTones(ref bits, channel);
    }

    private void PassTones<T>(ref T source, int channel) where T : struct, IBits
    {
        var bits = source;                       // a copy can stay in the processor's registers: twice as fast
        int[] tones = Tones[channel], sizes = mSizes[channel], last = mLastSizes[channel];
        bool[] empty = mWasEmpty[channel];
        bool isLowerEmpty = false;
        for (int band = 0; band < BANDS; band++)
        {
            var own = tones.AsSpan(Edges[band]..Edges[band + 1]);
            int expected = (channel > 0 ? 4 : 0) + (empty[band] ? 2 : 0) + (isLowerEmpty ? 1 : 0);
            isLowerEmpty = empty[band] = bits.Pass(ref mEmptyChances[expected], own.ContainsAnyExcept(0) ? 0 : 1) == 1;
            if (isLowerEmpty)
            {
                own.Clear();
                sizes.AsSpan(Edges[band] + MARGIN, own.Length).Clear();
                continue;
            }
            for (int i = Edges[band]; i < Edges[band + 1]; i++)
            {
                // Loud tones stand together, in pitch and in time.
                int at = i + MARGIN;
                int busy = 2 * sizes[at - 1] + sizes[at - 2] + 2 * last[at] + last[at - 1] + last[at + 1];
                int mood = sMoods[Math.Min(busy, sMoods.Length - 1)];
                int size = PassNumber(ref bits, mToneChances.AsSpan(mood * COUNTED, COUNTED), Math.Abs(tones[i]));
                sizes[at] = size;
                tones[i] = size != 0 && bits.Pass(tones[i] < 0 ? 1 : 0) == 1 ? -size : size;
            }
        }
        (mSizes[channel], mLastSizes[channel]) = (last, sizes);
        source = bits;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int PassNumber<T>(ref T bits, Span<ushort> chances, int number) where T : struct, IBits
    {
        int counted = 0;
        while (counted < COUNTED && bits.Pass(ref chances[counted], number > counted ? 1 : 0) == 1) counted++;
        if (counted < COUNTED) return counted;

        int rest = number - COUNTED + 1, digits = 0;
        while (digits < 24 && bits.Pass(rest >> (digits + 1) != 0 ? 1 : 0) == 1) digits++;
        int read = 1;
        for (int digit = digits - 1; digit >= 0; digit--) read = 2 * read + bits.Pass(rest >> digit & 1);
        return read + COUNTED - 1;
    }

    private static ushort[] NewChances(int count)
    {
        var chances = new ushort[count];
        Array.Fill(chances, (ushort)1024);
        return chances;
    }
}
