namespace Corvane.Content.Sound;

/// <summary>
/// Speaks invented words: a buzzing glottis and breath go through the resonances of a mouth that glides from
/// sound to sound. Letters are spoken as in Italian; x is "sh", h is breath, a space is silence.
/// </summary>
internal sealed class VoiceSource : Source
{
    /// <summary>Three resonances, the strength of buzz and breath, the pitch of a hiss, and the time the sound takes.</summary>
    public readonly record struct Phone(double First, double Second, double Third, double Buzz, double Breath, double Hiss, double Time);

    private static readonly Dictionary<char, Phone> sPhones = new()
    {
        ['a'] = new(780, 1220, 2500, 1, 0, 0, 1), ['e'] = new(500, 1850, 2500, 1, 0, 0, 1),
        ['i'] = new(290, 2250, 3000, 1, 0, 0, 1), ['o'] = new(520, 880, 2450, 1, 0, 0, 1),
        ['u'] = new(320, 780, 2250, 1, 0, 0, 1), ['y'] = new(270, 2100, 2900, .7, 0, 0, .5),
        ['w'] = new(300, 640, 2150, .6, 0, 0, .5), ['l'] = new(370, 1250, 2700, .6, 0, 0, .5),
        ['r'] = new(420, 1250, 1650, .6, 0, 0, .5), ['m'] = new(250, 1000, 2200, .3, 0, 0, .6),
        ['n'] = new(250, 1600, 2600, .3, 0, 0, .6), ['v'] = new(260, 1100, 2200, .4, 0, 3500, .5),
        ['z'] = new(260, 1600, 2600, .4, 0, 5200, .6), ['h'] = new(650, 1400, 2500, 0, 1, 0, .3),
        ['s'] = new(300, 1700, 2600, 0, 0, 6200, .8), ['x'] = new(300, 1900, 2600, 0, 0, 2900, .8),
        ['f'] = new(300, 1100, 2200, 0, .1, 4200, .6), [' '] = new(500, 1500, 2500, 0, 0, 0, .5),
        [','] = new(500, 1500, 2500, 0, 0, 0, 2.5),
        ['_'] = new(300, 1200, 2400, 0, 0, 0, .35), ['='] = new(220, 900, 2200, .15, 0, 0, .35),
        ['P'] = new(350, 900, 2200, 0, .5, 900, .15), ['T'] = new(350, 1750, 2600, 0, .5, 4200, .15),
        ['K'] = new(350, 1900, 2400, 0, .5, 1900, .2),
    };

    /// <summary>Stops are a closed mouth and a burst.</summary>
    private static readonly (string Letter, string Sounds)[] sStops =
        [("p", "_P"), ("t", "_T"), ("k", "_K"), ("b", "=P"), ("d", "=T"), ("g", "=K")];

    private readonly Layer mLayer;
    private readonly Chance mChance;
    private readonly Phone[] mWord;
    private readonly double[] mEnds;
    private readonly Resonance[] mMouth = [new(), new(), new(), new(), new(), new(), new()];
    private readonly Filter mTeeth = new();
    private double mFirst, mSecond, mThird, mBuzz, mBreath, mHiss;
    private double mPhase = 1, mStep, mPulse, mUneven;

    public VoiceSource(Layer layer, Chance chance)
    {
        (mLayer, mChance) = (layer, chance);
        mWord = Spell(layer.Say[chance.Take % layer.Say.Length]);
        double total = mWord.Sum(phone => phone.Time), end = 0;
        mEnds = [.. mWord.Select(phone => end += phone.Time / total)];
        (mFirst, mSecond, mThird) = (mWord[0].First, mWord[0].Second, mWord[0].Third);
    }

    public override void Steer(double hertz, double vibrato, double place)
    {
        int now = Array.FindIndex(mEnds, end => place < end);
        var phone = mWord[now < 0 ? ^1 : now];
        Glide(ref mFirst, phone.First, 0.04);
        Glide(ref mSecond, phone.Second, 0.04);
        Glide(ref mThird, phone.Third, 0.04);
        Glide(ref mBuzz, phone.Buzz, 0.1);
        Glide(ref mBreath, phone.Breath + mLayer.Breath * phone.Buzz, 0.1);
        Glide(ref mHiss, phone.Hiss > 0 ? 0.25 : 0, 0.15);
        double[] tones = [mFirst, mSecond, mThird, 3500, 4500, 5700, 7200], widths = [70, 90, 140, 220, 350, 500, 700];
        for (int i = 0; i < mMouth.Length; i++)
            mMouth[i].Tune(tones[i] * mLayer.Size, widths[i] + hertz / 4);       // a high voice is less sharply coloured
        mTeeth.Tune((phone.Hiss > 0 ? phone.Hiss : 6000) * Math.Sqrt(mLayer.Size), 1.5);
        mStep = hertz * vibrato / Signal.RATE;
    }

    public static Phone[] Spell(string word)
    {
        string sounds = word;
        foreach (var (letter, parts) in sStops) sounds = sounds.Replace(letter, parts);
        return [.. sounds.TrimStart('_', '=').Select(sound => sPhones.TryGetValue(sound, out var phone) ? phone : throw new FormatException($"nobody can say \"{word}\""))];
    }

    private static void Glide(ref double value, double goal, double share) => value += (goal - value) * share;

    public override double Next()
    {
        mPhase += mStep * (1 + mUneven);
        if (mPhase >= 1)
        {
            mPhase -= 1;
            mUneven = mChance.Next() * (0.01 + 0.12 * mLayer.Rasp);
            mPulse = mPulse > 0.99 ? 1 - mLayer.Rasp * mChance.Between(0.2, 0.9) : 1;
        }
        double open = mPhase / 0.6, air = mChance.Next();
        double voice = open < 1 ? mBuzz * mPulse : 0;                            // the glottis opens and snaps shut
        double tone = voice * open * (2 - 3 * open) + 0.12 * mBreath * air;
        foreach (var resonance in mMouth) tone = resonance.Next(tone);
        return tone + (mHiss + 0.02 * voice) * mTeeth.Next(air).Band;            // a little air escapes with every tone
    }

    /// <summary>One resonance of the mouth; low tones pass unchanged, so that vowels keep their natural balance.</summary>
    private sealed class Resonance
    {
        private double mA, mB, mC, mLast, mOlder;

        public void Tune(double hertz, double width)
        {
            double decay = Math.Exp(-Math.PI * width / Signal.RATE);
            mB = 2 * decay * Math.Cos(Math.Tau * Math.Min(hertz, 0.45 * Signal.RATE) / Signal.RATE);
            mC = -decay * decay;
            mA = 1 - mB - mC;
        }

        public double Next(double input)
        {
            double output = mA * input + mB * mLast + mC * mOlder;
            (mOlder, mLast) = (mLast, output);
            return output;
        }
    }
}
