using System.Globalization;

namespace Corvane.Content.Sound;

/// <summary>What the ear makes of the sounds, for those who compose and tune them. docs/sound.md tells which numbers to aim at.</summary>
internal static class SoundReview
{
    private const int HALF_SECOND = Signal.RATE / 2;

    // ---- music

    /// <summary>Of each piece: its length, how loud its sections are, and what may sound wrong.</summary>
    public static void TellMusic(SoundLibrary library, string part)
    {
        foreach (string name in library.Pieces.Where(name => name.Contains(part, StringComparison.OrdinalIgnoreCase)).Order(StringComparer.Ordinal))
        {
            var song = library.ReadSong(name);
            var review = new ScoreReview(song);
            Console.WriteLine($"{name}: {song.Length / song.Bar:0} bars, {song.Length * song.Beat:0} s, {review.NewSeconds():0} s of them new");
            Console.WriteLine("    " + string.Join(", ", LoudnessOfSections(song, library.Render(name)[0].Channels)));
            foreach (string doubt in review.Doubts()) Console.WriteLine($"    {doubt}");
        }
    }

    /// <summary>Where a section opens much softer than the one before it was, players hear a hole. A loop's first section follows its last.</summary>
    private static IEnumerable<string> LoudnessOfSections(Song song, float[][] channels)
    {
        const double HOLE = 5;                   // decibels
        const int OPENING = 5 * Signal.RATE;
        int[] edges = [.. song.Sections.Select(section => section.Start).Append(song.Length).Select(beat => (int)(beat * song.Beat * Signal.RATE))];
        double[] levels = [.. song.Sections.Select((_, i) => Level(edges[i], edges[i + 1]))];
        for (int i = 0; i < levels.Length; i++)
        {
            double opening = Level(edges[i], Math.Min(edges[i] + OPENING, edges[i + 1])), before = levels[i > 0 ? i - 1 : ^1];
            yield return string.Create(CultureInfo.InvariantCulture, $"{song.Sections[i].Name} {levels[i]:0.0}{(opening < before - HOLE ? $" (a hole: it opens at {opening:0.0})" : "")}");
        }

        double Level(int start, int end) => Decibels(Loudness.Whole([.. channels.Select(channel => channel[start..Math.Min(end, channel.Length)])]));
    }

    private static double Decibels(double gain) => 20 * Math.Log10(Math.Max(gain, 1e-6));

    // ---- effects

    /// <summary>One line of a table: loudness and peak in decibels, length, and how long players wait until they hear it.</summary>
    public static string Describe(string name, Tape[] takes, bool loops)
    {
        double Mean(Func<float[][], double> value) => takes.Average(take => value(take.Channels));
        return string.Create(CultureInfo.InvariantCulture, $"{name,-64}{Mean(take => Decibels(loops ? Loudness.Whole(take) : Loudness.Loudest(take))),6:0.0} dB, peak{Mean(Peak),6:0.0} dB{Mean(take => take[0].Length) / Signal.RATE,7:0.00} s, heard after{1000 * Mean(HeardAfter),4:0} ms");
    }

    private static double Peak(float[][] take) => Decibels(take.Max(channel => channel.Max(Math.Abs)));

    private static double HeardAfter(float[][] take)
    {
        float[] strength = [.. take[0].Chunk(Signal.RATE / 200).Select(piece => piece.Average(sample => sample * sample))];
        return Array.FindIndex(strength, piece => piece >= strength.Max() / 100) / 200.0;
    }

    /// <summary>Are they heard? How far all sounds with this part in their names rise, in their three best bands, above the half second before them.</summary>
    public static void TellHeard(SoundLibrary library, string recording, IEnumerable<string> parts)
    {
        float[] play = WaveFile.ReadMono(recording);
        float gain = AudioManager.MASTER_GAIN * SoundMix.Gain(AudioManager.START_VOLUME);
        var own = new Dictionary<string, double[]>();
        var began = File.ReadLines(Path.ChangeExtension(recording, ".txt")).Select(line => line.Split(' ')).Select(words => (At: (int)(double.Parse(words[0], CultureInfo.InvariantCulture) * Signal.RATE), Name: words[1])).ToList();
        foreach (string part in parts)
        {
            double[] clear = [.. began.Where(sound => sound.At >= HALF_SECOND && sound.Name.Contains(part)).Select(sound => Clear(sound.At, sound.Name)).Order()];
            Console.WriteLine(clear.Length == 0 ? $"{part}: not in this play" : string.Create(CultureInfo.InvariantCulture, $"{part,-40}{clear.Length,4} times, {clear[clear.Length / 2],5:0.0} dB, worst tenth {clear[clear.Length / 10],5:0.0} dB"));
        }

        double Clear(int at, string name)
        {
            if (!own.TryGetValue(name, out double[]? levels)) own[name] = levels = BandLevels.Loudest([.. library.Render(name)[0].Channels[0].Select(sample => gain * sample)]);
            return levels.Zip(BandLevels.Loudest(play.AsSpan(at - HALF_SECOND, HALF_SECOND)), (sound, before) => sound - before).OrderDescending().Take(3).Average();
        }
    }

    /// <summary>How different are they? The mean difference of all bands over the first 0.6 s, wherever one of the two is heard.</summary>
    public static void TellAlike(SoundLibrary library, IReadOnlyList<string> names)
    {
        var sounds = names.Select(name => Shape(library.Render(name)[0].Channels[0])).ToList();
        for (int i = 0; i < names.Count; i++)
            Console.WriteLine($"{names[i],-50}" + string.Concat(sounds.Take(i).Select(other => string.Create(CultureInfo.InvariantCulture, $"{Difference(sounds[i], other),6:0.0}"))));
    }

    /// <summary>Levels against the loudest one, moment by moment and band by band.</summary>
    private static double[] Shape(float[] sound)
    {
        const int MOMENTS = 60;
        const double FAINTEST = -45;
        float loudest = sound.Max(Math.Abs);
        int start = Array.FindIndex(sound, sample => Math.Abs(sample) > loudest / 10);
        var levels = BandLevels.Of(sound.AsSpan(start)).Take(MOMENTS).SelectMany(moment => moment).ToList();
        double most = levels.Max();
        return [.. levels.Select(level => Math.Max(level - most, FAINTEST)), .. Enumerable.Repeat(FAINTEST, MOMENTS * BandLevels.COUNT - levels.Count)];
    }

    private static double Difference(double[] one, double[] other)
    {
        const double HEARD = -30;
        return one.Zip(other).Where(pair => Math.Max(pair.First, pair.Second) > HEARD).Average(pair => Math.Abs(pair.First - pair.Second));
    }
}
