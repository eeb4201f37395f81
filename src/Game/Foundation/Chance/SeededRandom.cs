namespace vorel.Utils;

/// <summary>
/// Knuth's subtractive generator. What follows from a date (hunts, tournaments) must be the same on every player's machine, so it is
/// written out: no runtime promises to keep its own.
/// </summary>
public sealed class SeededRandom
{
    private const int MBIG = int.MaxValue, MSEED = 161803398, LENGTH = 55;

    private readonly int[] mState = new int[LENGTH + 1];         // counted from 1
    private int mFirst, mSecond = 21;

    public SeededRandom(int seed)
    {
        int mj = mState[LENGTH] = MSEED - (seed == int.MinValue ? MBIG : Math.Abs(seed)), mk = 1;
        for (int i = 1; i < LENGTH; i++)
        {
            mState[21 * i % LENGTH] = mk;
            (mj, mk) = (mk, Wrap(mj - mk));
        }
        for (int pass = 0; pass < 4; pass++)
            for (int i = 1; i <= LENGTH; i++) mState[i] = Wrap(mState[i] - mState[1 + (i + 30) % LENGTH]);
    }

    private static int Wrap(int value) => value < 0 ? value + MBIG : value;

    public int Next(int below) => (int)(Sample() * below);
    public int Next(int from, int below) => from + Next(below - from);

    private double Sample()
    {
        (mFirst, mSecond) = (mFirst % LENGTH + 1, mSecond % LENGTH + 1);
        int raw = mState[mFirst] - mState[mSecond];
        return (mState[mFirst] = raw == MBIG ? MBIG - 1 : Wrap(raw)) * (1.0 / MBIG);
    }
}
