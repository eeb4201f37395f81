/*
 * Adds a stereo echo one sample at a time: Next reads the oldest sample of each ring buffer, dulls
 * it, mixes all four and writes the result back with the new input.
 */
namespace Corvane.Engine;

/// <summary>What comes back from the walls: four delays that feed each other, each losing some brightness on its way.</summary>
internal sealed class Reverb(double seconds)
{
    private static readonly double[] sTimes = [0.0297, 0.0371, 0.0411, 0.0437];

    private readonly float[][] mLines = [.. sTimes.Select(time => new float[(int)(time * SoundItem.RATE)])];
    /// <summary>
    /// Sound fades to a thousandth in the given seconds: at 2 s the first line keeps about 0.90 per
    /// pass.
    /// </summary>
    private readonly double[] mKeep = [.. sTimes.Select(time => Math.Pow(0.001, time / seconds))];
    private readonly double[] mWalls = new double[4];
    private readonly int[] mPlaces = new int[4];

    public (double Left, double Right) Next(double left, double right)
    {
        for (int i = 0; i < 4; i++) mWalls[i] += 0.45 * (mLines[i][mPlaces[i]] - mWalls[i]);
        // Subtracting half the sum mixes the lines without changing their energy: 1, 0, 0, 0
        // becomes 0.5, -0.5, -0.5, -0.5.
        double half = (mWalls[0] + mWalls[1] + mWalls[2] + mWalls[3]) / 2;
        for (int i = 0; i < 4; i++)
        {
            mLines[i][mPlaces[i]] = (float)((i % 2 == 0 ? left : right) + mKeep[i] * (mWalls[i] - half));
            if (++mPlaces[i] == mLines[i].Length) mPlaces[i] = 0;
        }
        return (mWalls[0] + mWalls[2], mWalls[1] + mWalls[3]);
    }
}
