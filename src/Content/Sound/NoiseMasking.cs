namespace Corvane.Content.Sound;

/// <summary>What the ear doesn't notice: how much noise each band of a block may hide.</summary>
internal static class NoiseMasking
{
    // In decibels below what hides the noise: a pure tone hides less than a rush of many, and a high one less than a low one.
    private const double BELOW_LOWEST_TONE = 23, MORE_EACH_BAND = 0.5, BELOW_RUSH = 14;
    private const double FULL_SCALE = 96;        // how loud the strongest sound is played, above the threshold of hearing at 1 kHz

    private static readonly double[,] sSpread = NewSpread();
    private static readonly double[] sSilence = [.. Enumerable.Range(0, BlockCode.BANDS).Select(Silence)];

    /// <summary>The noise that each band bears, given the tones of a block; patience is 1, or less where an attack follows silence.</summary>
    public static double[] Allowance(ReadOnlySpan<float> tones, double patience)
    {
        var hiding = new double[BlockCode.BANDS];
        for (int band = 0; band < BlockCode.BANDS; band++) hiding[band] = Hiding(band, tones[BlockCode.Edges[band]..BlockCode.Edges[band + 1]]);
        var allowed = new double[BlockCode.BANDS];
        for (int band = 0; band < BlockCode.BANDS; band++)
        {
            double sum = 0;
            for (int other = 0; other < BlockCode.BANDS; other++) sum += hiding[other] * sSpread[band, other];
            allowed[band] = Math.Max(sum * patience, sSilence[band]);
        }
        return allowed;
    }

    private static double Hiding(int band, ReadOnlySpan<float> tones)
    {
        double energy = 1e-12, logarithms = 0;
        foreach (float tone in tones)
        {
            double own = tone * (double)tone;
            energy += own;
            logarithms += Math.Log(own + 1e-12);
        }
        // Evenly spread energy has a geometric mean near its average. For noise the two lie a factor of 0.45 apart.
        double evenness = Math.Min(1, Math.Exp(logarithms / tones.Length) / (energy / tones.Length) / 0.45);
        double belowTone = BELOW_LOWEST_TONE + MORE_EACH_BAND * band;
        return energy * Signal.Gain(-2 * double.Lerp(belowTone, BELOW_RUSH, evenness));
    }

    /// <summary>Loud tones hide their neighbours: a little the lower ones, more the higher ones.</summary>
    private static double[,] NewSpread()
    {
        const double UP = 10, DOWN = 25;         // decibels a band
        var spread = new double[BlockCode.BANDS, BlockCode.BANDS];
        for (int at = 0; at < BlockCode.BANDS; at++)
            for (int from = 0; from < BlockCode.BANDS; from++) spread[at, from] = Signal.Gain(-2 * (at > from ? UP * (at - from) : DOWN * (from - at)));
        return spread;
    }

    /// <summary>The threshold of hearing, where the band is heard best.</summary>
    private static double Silence(int band)
    {
        int first = BlockCode.Edges[band], end = BlockCode.Edges[band + 1];
        double decibels = Math.Min(Threshold(Math.Max(first, 1)), Threshold(end));
        return Signal.Gain(2 * (decibels - FULL_SCALE)) * (end - first) / 2;
    }

    private static double Threshold(int tone)
    {
        double kilohertz = tone * Signal.RATE / 2000.0 / BlockCode.BLOCK;
        return 3.64 * Math.Pow(kilohertz, -0.8) - 6.5 * Math.Exp(-0.6 * Math.Pow(kilohertz - 3.3, 2)) + 0.001 * Math.Pow(kilohertz, 4);
    }

    /// <summary>
    /// Noise spreads over a whole block. Before an attack there is nothing to hide it, so the more sudden the attack,
    /// the less noise is allowed.
    /// </summary>
    public static float PatienceAround(float[][] samples, int start)
    {
        const int PIECE = BlockCode.BLOCK / 8;
        const double LEAST = 0.01;
        double quietest = double.MaxValue, patience = 1;
        int end = Math.Min(samples[0].Length, start + BlockCode.BLOCK * 3 / 2);
        for (int at = Math.Max(0, start - BlockCode.BLOCK / 2); at < end; at += PIECE)
        {
            double energy = 1e-7 * PIECE;
            foreach (float[] channel in samples)
                foreach (float sample in channel.AsSpan(at, PIECE)) energy += sample * (double)sample;
            patience = Math.Min(patience, 8 * quietest / energy);
            quietest = Math.Min(quietest, energy);
        }
        return (float)Math.Max(LEAST, patience);
    }
}
