namespace Corvane.Content.Sound;

/// <summary>Makes the raw tone of a layer, sample by sample.</summary>
internal abstract class Source
{
    /// <summary>Sets the pitch for the next few samples, with its vibrato apart; place runs from 0 to 1 over the tone.</summary>
    public abstract void Steer(double hertz, double vibrato, double place);

    public abstract double Next();

    public static Source For(Layer layer, Cycle cycle, Chance chance) => layer.Wave switch
    {
        Wave.Noise or Wave.Dust => new Noise(layer.Wave == Wave.Dust, chance),
        Wave.Pluck => new PluckedString(layer.Damp, chance),
        Wave.Voice => new VoiceSource(layer, chance),
        _ => new Oscillator(layer, cycle),
    };
}

/// <summary>Sine, triangle, saw and pulse, with partials and frequency modulation.</summary>
internal sealed class Oscillator(Layer layer, Cycle cycle) : Source
{
    // In a loop nobody hears the beginning: there the partials start apart, so that they don't jump together.
    private readonly double[] mPhases = [.. layer.Partials.Select((_, i) => cycle.Seconds > 0 ? 0.37 * i % 1 : 0)];
    private readonly double[] mSteps = new double[layer.Partials.Length];
    private readonly double[] mLevels = new double[layer.Partials.Length];
    private readonly double mFade = layer.Hold || layer.Shape != null || cycle.Seconds > 0 ? 0 : layer.Fade;
    private double mDepth, mSwing, mSwingStep;

    public override void Steer(double hertz, double vibrato, double place)
    {
        double rest = Math.Max(0, 1 - place);
        for (int i = 0; i < mSteps.Length; i++)
        {
            mSteps[i] = cycle.Fit(hertz * layer.Partials[i]) * vibrato / Signal.RATE;
            mLevels[i] = mSteps[i] < 0.45 ? Signal.Gain(layer.Tilt * i) * Math.Pow(rest, mFade * layer.Damp * i) : 0;
        }
        if (layer.Fm is [var ratio, var index])
        {
            mSwingStep = cycle.Fit(hertz * ratio) * vibrato / Signal.RATE;
            mDepth = index * Math.Pow(rest, mFade) / Math.Tau;
        }
    }

    public override double Next()
    {
        double bend = 0, sum = 0;
        if (mDepth > 0)
        {
            mSwing = Turn(mSwing + mSwingStep);
            bend = mDepth * Math.Sin(Math.Tau * mSwing);
        }
        for (int i = 0; i < mPhases.Length; i++)
        {
            mPhases[i] = Turn(mPhases[i] + mSteps[i]);
            sum += mLevels[i] * Shape(Turn(mPhases[i] + bend), mSteps[i]);
        }
        return sum;
    }

    private double Shape(double phase, double step) => layer.Wave switch
    {
        Wave.Sine => Math.Sin(Math.Tau * phase),
        Wave.Triangle => 4 * Math.Abs(phase - 0.5) - 1,
        Wave.Saw => 2 * phase - 1 - Corner(phase, step),
        _ => (phase < layer.Width ? 2 : 0) - 2 * layer.Width + Corner(phase, step) - Corner(Turn(phase + 1 - layer.Width), step),
    };

    /// <summary>Rounds off the jump of a saw or pulse, which would otherwise ring at wrong pitches.</summary>
    private static double Corner(double phase, double step) =>
        phase < step ? -Math.Pow(phase / step - 1, 2) : phase > 1 - step ? Math.Pow((phase - 1) / step + 1, 2) : 0;

    private static double Turn(double phase) => phase - Math.Floor(phase);
}

/// <summary>White noise; or dust: single grains, as many a second as the pitch says, for fire, gravel and leaves.</summary>
internal sealed class Noise(bool dust, Chance chance) : Source
{
    private double mDensity;

    public override void Steer(double hertz, double vibrato, double place) => mDensity = 2 * hertz / Signal.RATE - 1;

    public override double Next() => !dust || chance.Next() < mDensity ? chance.Next() : 0;
}

/// <summary>A string is a delay that feeds itself and loses a little brightness on each round.</summary>
internal sealed class PluckedString(double damp, Chance chance) : Source
{
    private double[] mLine = [];
    private double mLast, mLastSoft, mTuned, mTuning;
    private int mIndex;

    public override void Steer(double hertz, double vibrato, double place)
    {
        if (mLine.Length > 0) return;
        double period = Signal.RATE / hertz - damp / 2;
        mLine = new double[Math.Max(2, (int)(period - 0.3))];
        double fraction = period - mLine.Length;
        mTuning = (1 - fraction) / (1 + fraction);
        for (int i = 0; i < mLine.Length; i++) mLine[i] = (i < mLine.Length / 5 ? 0.8 : -0.2) + 0.2 * chance.Next();
    }

    public override double Next()
    {
        double old = mLine[mIndex];
        double soft = old + (mLast - old) * damp / 2;
        mTuned = mTuning * (soft - mTuned) + mLastSoft;
        (mLast, mLastSoft) = (old, soft);
        mLine[mIndex] = mTuned;
        if (++mIndex == mLine.Length) mIndex = 0;
        return old;
    }
}
