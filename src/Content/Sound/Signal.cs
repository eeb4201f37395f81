namespace Corvane.Content.Sound;

/// <summary>Units shared by all parts of the synthesizer.</summary>
internal static class Signal
{
    public const int RATE = SoundItem.RATE;

    public static double Gain(double decibels) => Math.Pow(10, decibels / 20);

    public static double Ratio(double semitones) => Math.Pow(2, semitones / 12);
}

/// <summary>Chance that falls the same way each time, so that a sound is always built alike.</summary>
internal sealed class Chance(string name, int take)
{
    private uint mState = name.Aggregate(2166136261u + 40503u * (uint)take, (hash, letter) => (hash ^ letter) * 16777619) | 1;

    public int Take => take;

    /// <summary>Between -1 and 1.</summary>
    public double Next()
    {
        mState ^= mState << 13;
        mState ^= mState >> 17;
        mState ^= mState << 5;
        return mState * (2.0 / uint.MaxValue) - 1;
    }

    public double Between(double low, double high) => low + (high - low) * (Next() + 1) / 2;
}

/// <summary>A value that drifts smoothly between -1 and 1 and turns about once per unit of time.</summary>
internal sealed class Drift(Chance chance)
{
    private double mFrom, mTo = chance.Next();
    private int mTurn;

    public double At(double time)
    {
        for (; mTurn < (int)time; mTurn++) (mFrom, mTo) = (mTo, chance.Next());
        return mFrom + (mTo - mFrom) * (1 - Math.Cos(Math.PI * (time - mTurn))) / 2;
    }
}

/// <summary>In a loop, tones are tuned to whole turns, so that the end meets the start. Zero seconds: no loop.</summary>
internal readonly record struct Cycle(double Seconds)
{
    public double Fit(double rate) => Seconds > 0 ? Math.Max(1, Math.Round(rate * Seconds)) / Seconds : rate;
}

/// <summary>Splits a sound at a frequency into what lies below, around and above it.</summary>
internal sealed class Filter
{
    private double mResistance, mA, mB, mC, mFirst, mSecond;

    public Filter Tune(double hertz, double q = 0.7)
    {
        double g = Math.Tan(Math.PI * Math.Clamp(hertz, 10, 0.45 * Signal.RATE) / Signal.RATE);
        mResistance = 1 / q;
        mA = 1 / (1 + g * (g + mResistance));
        mB = g * mA;
        mC = g * mB;
        return this;
    }

    public (double Low, double Band, double High) Next(double input)
    {
        double rest = input - mSecond;
        double band = mA * mFirst + mB * rest;
        double low = mSecond + mB * mFirst + mC * rest;
        mFirst = 2 * band - mFirst;
        mSecond = 2 * low - mSecond;
        return (low, mResistance * band, input - mResistance * band - low);
    }
}

/// <summary>Loudness as a gain: the ear hears less of the lowest tones and more of the high ones.</summary>
internal static class Loudness
{
    private const int SLICE = Signal.RATE / 100;
    private const int WINDOW = 20;               // slices

    /// <summary>Of the loudest fifth of a second: how strongly a short sound strikes.</summary>
    public static double Loudest(float[][] channels)
    {
        double[] power = Power(channels);
        return Math.Sqrt(Enumerable.Range(1, power.Length).Max(end => power[Math.Max(0, end - WINDOW)..end].Sum()) / WINDOW);
    }

    public static double Whole(float[][] channels) => Math.Sqrt(Power(channels).Average());

    private static double[] Power(float[][] channels)
    {
        var power = new double[(channels[0].Length + SLICE - 1) / SLICE];
        foreach (float[] channel in channels)
        {
            Filter rumble = new Filter().Tune(38, 0.5), shelf = new Filter().Tune(1700);
            for (int i = 0; i < channel.Length; i++)
            {
                var (low, band, high) = shelf.Next(rumble.Next(channel[i]).High);
                double x = low + 1.26 * band + 1.585 * high;
                power[i / SLICE] += x * x * 2 / (channels.Length * SLICE);
            }
        }
        return power;
    }
}
