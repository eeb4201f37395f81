/*
 * Cuts a sound into overlapping windowed blocks, one starting every hundredth of a second, and
 * measures the energy of each in 23 bands. Of lists these moments in order; Loudest reduces the
 * list to the highest level that each band reaches.
 */
namespace Corvane.Content.Sound;

/// <summary>How loud each band of hearing is, every hundredth of a second, in decibels.</summary>
internal static class BandLevels
{
    public const int COUNT = 23;
    private const int BLOCK = 2048, HOP = Signal.RATE / 100;
    /// <summary>
    /// The limits are in hertz, the floor in decibels. Edges grow by equal ratios, (14000 / 80)^(1
    /// / 23) or about 1.25 a band.
    /// </summary>
    private const double LOWEST = 80, HIGHEST = 14000, SILENCE = -90;

    private static readonly float[] sWindow = [.. Enumerable.Range(0, BLOCK).Select(i => (1 - MathF.Cos(MathF.Tau * (i + 0.5f) / BLOCK)) / 2)];
    // The first tone of each band, and the end of the last one.
    private static readonly int[] sEdges = [.. Enumerable.Range(0, COUNT + 1).Select(band => (int)Math.Ceiling(LOWEST * Math.Pow(HIGHEST / LOWEST, band / (double)COUNT) * 2 * BLOCK / Signal.RATE))];

    public static List<double[]> Of(ReadOnlySpan<float> sound)
    {
        var levels = new List<double[]>();
        var transform = new CosineTransform(BLOCK);
        var block = new float[BLOCK];
        for (int start = 0; start < sound.Length; start += HOP)
        {
            var heard = sound[start..Math.Min(sound.Length, start + BLOCK)];
            // The transform writes over the block, and the last blocks fill just part of it, so
            // old values must go first.
            Array.Clear(block);
            for (int i = 0; i < heard.Length; i++) block[i] = heard[i] * sWindow[i];
            transform.Transform(block);
            levels.Add([.. Enumerable.Range(0, COUNT).Select(band => Level(block.AsSpan(sEdges[band], sEdges[band + 1] - sEdges[band])))]);
        }
        return levels;
    }

    private static double Level(ReadOnlySpan<float> tones)
    {
        double energy = 0;
        foreach (float tone in tones) energy += tone * tone;
        // The tiny addend keeps the logarithm finite: no energy gives -120, which is lifted to
        // -90.
        return Math.Max(SILENCE, 10 * Math.Log10(energy + 1e-12));
    }

    /// <summary>Of each band at its loudest.</summary>
    public static double[] Loudest(ReadOnlySpan<float> sound)
    {
        var levels = Of(sound);
        return [.. Enumerable.Range(0, COUNT).Select(band => levels.Max(moment => moment[band]))];
    }
}
