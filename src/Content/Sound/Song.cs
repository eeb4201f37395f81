/*
 * Turns the text of a piece into timed notes and renders them to sound. The constructor does the
 * reading: ReadLines sorts the lines into a head and named sections, the head gives tempo, bar,
 * swing, key and mix, and the form then plays its sections one after another. Play divides each
 * line into steps, resolves them against the chords of the moment and appends to Notes, Sections
 * and Chords, in beats from the start of the piece. Render only reads these lists, and swing is
 * applied there, not in the notes.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Corvane.Content.Sound;

/// <summary>Who plays a note: a melody is written out, a pattern follows the chords, a second voice follows a melody.</summary>
internal enum Role { Melody, SecondVoice, Pattern, Drum }

/// <summary>A note of a song. Start and length are in beats; pitch 69 is the tuning fork, each step a semitone.</summary>
internal readonly record struct Note(string Instrument, double Start, double Length, double Pitch, double Strength, Role Role);

/// <summary>What is wrong in the text of a piece, and in which line.</summary>
internal sealed class SongMistake(int line, string message) : FormatException(message)
{
    public int Line => line;
}

/// <summary>A piece of music, read from its text. docs/sound.md explains the notation.</summary>
internal sealed partial class Song
{
    private static readonly Dictionary<string, int[]> sScales = new()
    {
        ["major"] = [0, 2, 4, 5, 7, 9, 11], ["lydian"] = [0, 2, 4, 6, 7, 9, 11], ["mixolydian"] = [0, 2, 4, 5, 7, 9, 10],
        ["minor"] = [0, 2, 3, 5, 7, 8, 10], ["dorian"] = [0, 2, 3, 5, 7, 9, 10], ["phrygian"] = [0, 1, 3, 5, 7, 8, 10],
        ["harmonic"] = [0, 2, 3, 5, 7, 8, 11],
    };

    private readonly record struct Line(string Text, int Number);

    private readonly Func<string, Recipe> mInstruments;
    private readonly Dictionary<string, Dictionary<string, Line>> mSections = [];
    private readonly Dictionary<string, double> mMix;
    private readonly int[] mScale;
    private readonly int mTonic;
    private readonly double mTempo, mBeats, mSwing;

    public List<Note> Notes { get; } = [];
    public List<(string Name, double Start)> Sections { get; } = [];
    public List<(double Start, int[] Tones)> Chords { get; } = [];       // semitones above the tonic's C; the root comes first
    public double Length { get; }                    // in beats
    public double Bar => mBeats;
    public double Beat => 60 / mTempo;               // in seconds

    public Song(string text, Func<string, Recipe> instruments)
    {
        mInstruments = instruments;
        var head = new Dictionary<string, Line> { ["beats"] = new("4", 0), ["swing"] = new("50", 0), ["mix"] = new("", 0) };
        ReadLines(text, head);
        (mTempo, mBeats, mSwing) = (Number(Needed("tempo")), Number(Needed("beats")), Number(Needed("swing")) / 100);
        var key = Needed("key");
        // A letter's place in this string is its distance from C in semitones: B stands at 11, so
        // "Bb minor" gives 11 - 1 = 10.
        mTonic = "C D EF G A B".IndexOf(key.Text[0]) + Signs(key.Text.Split(' ')[0]);
        mScale = sScales.GetValueOrDefault(key.Text.Split(' ')[^1]) ?? throw new SongMistake(key.Number, $"the key ends in none of {string.Join(", ", sScales.Keys)}");
        mMix = MixEntry().Matches(Needed("mix").Text).ToDictionary(entry => entry.Groups[1].Value, entry => double.Parse(entry.Groups[2].Value, CultureInfo.InvariantCulture));
        var form = Needed("form");
        foreach (string name in form.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Length += Play(mSections.GetValueOrDefault(name) ?? throw new SongMistake(form.Number, $"there is no section [{name}]"), name, Length);

        Line Needed(string word) => head.TryGetValue(word, out var line) ? line : throw new SongMistake(1, $"a line \"{word} ...\" is missing before the first section");
    }

    private void ReadLines(string text, Dictionary<string, Line> head)
    {
        // Points at the dictionary being filled: the head first, then the section opened last.
        var lines = head;
        int number = 0;
        foreach (string line in text.Split('\n').Select(line => line.TrimEnd()))
        {
            // Counted before blank lines and # lines are skipped, so mistakes name the line as it
            // stands in the text.
            number++;
            if (line.Length == 0 || line[0] == '#') continue;
            string[] words = line.Trim('[', ']', ' ').Split(' ', 2, StringSplitOptions.TrimEntries);
            if (line[0] != '[') lines[words[0]] = new(words.Length > 1 ? words[1] : throw new SongMistake(number, $"nothing stands behind \"{words[0]}\""), number);
            else if (words.Length == 1) mSections[words[0]] = lines = [];
            else
            {
                string model = words[1].Trim('=', ' ');
                // A copy, so that lines written below replace or join the model's without changing
                // the model itself.
                mSections[words[0]] = lines = new(mSections.GetValueOrDefault(model) ?? throw new SongMistake(number, $"there is no section [{model}] above"));
            }
        }
    }

    private static double Number(Line line) => double.TryParse(line.Text, CultureInfo.InvariantCulture, out double number)
        ? number
        : throw new SongMistake(line.Number, $"\"{line.Text}\" is no number");

    /// <summary>
    /// Other characters count nothing: "b3'" gives -1 + 12 = 11.
    /// </summary>
    private static int Signs(string tone) => tone.Sum(sign => sign switch { '#' => 1, 'b' => -1, '\'' => 12, ',' => -12, _ => 0 });

    /// <summary>Adds the notes of a section and answers its length.</summary>
    private double Play(Dictionary<string, Line> section, string name, double start)
    {
        if (!section.TryGetValue("chords", out var harmony)) throw new SongMistake(1, $"[{name}] has no chords");
        double length = harmony.Text.Trim('|').Split('|').Length * mBeats;
        var chords = Steps(harmony.Text, length).ConvertAll(step => (step.Start, Chord: Tell(harmony, () => new Chord(step.Text, mScale))));
        Sections.Add((name, start));
        // Tones aren't folded into one octave: step 5 in C major has root 7 and gives 7, 11, 14.
        // Whoever compares them needs % 12.
        Chords.AddRange(chords.Select(entry => (start + entry.Start, entry.Chord.Voices.Select(voice => mTonic + entry.Chord.Root + voice).ToArray())));
        foreach (var (player, line) in section.Where(entry => entry.Key != "chords"))
        {
            // A line that opens with a bar line counts as written out and must fill the section
            // exactly; others are repeated by Steps until it is full.
            if (line.Text[0] == '|' && line.Text.Trim('|').Split('|').Length * mBeats != length)
                throw new SongMistake(line.Number, $"{player} in [{name}] has another number of bars than the chords");
            bool isSecond = line.Text[0] == '=';
            string leader = isSecond ? line.Text[1..].Trim() : player;
            // A second voice, "= player", has no steps of its own: it reads those of its leader,
            // who must have a line in the same section.
            if (!section.TryGetValue(leader, out var melody)) throw new SongMistake(line.Number, $"{leader} doesn't play in [{name}]");
            Tell(line, () =>
            {
                var role = isSecond ? Role.SecondVoice : line.Text[0] == '~' ? Role.Pattern : Role.Melody;
                foreach (var step in Steps(melody.Text, length).Where(step => step.Text != ".")) Add(step, role, player, leader);
                return 0;
            });
        }
        return length;

        void Add(Step step, Role role, string player, string leader)
        {
            var chord = chords.Last(entry => entry.Start < step.Start + 0.001).Chord;
            string text = step.Text.TrimEnd('!', '?');
            // The leader's lowest note is used for the second voice too, so that it starts from
            // the pitches the leader plays before Under moves them.
            double[] pitches = Pitches(text, chord, role == Role.Pattern, mInstruments(leader).Lowest);
            if (role == Role.SecondVoice) pitches = [.. pitches.Select(pitch => Under(pitch, chord))];
            // Dividing by the root keeps the power of a chord equal to that of one note: each of
            // four tones gets half the strength.
            double strength = step.Text[^1] switch { '!' => 1.35, '?' => 0.55, _ => 1 } / Math.Sqrt(pitches.Length);
            for (int i = 0; i < pitches.Length; i++)             // strings are struck one after another
                Notes.Add(new(player, start + step.Start + 0.025 * i, step.Length, pitches[i], strength, text == "o" ? Role.Drum : role));
        }
    }

    /// <summary>Adds the line to whatever goes wrong in it.</summary>
    private static T Tell<T>(Line line, Func<T> action)
    {
        // A SongMistake is a FormatException as well; the filter lets it pass with the line it
        // already names.
        try { return action(); }
        catch (FormatException mistake) when (mistake is not SongMistake) { throw new SongMistake(line.Number, mistake.Message); }
    }

    /// <summary>What a step sounds: a drum, a chord, or tones counted from the tonic or from the root of the chord.</summary>
    private double[] Pitches(string text, Chord chord, bool follows, double lowest)
    {
        if (text == "o") return [69];
        if (text == "x")
        {
            // With C major and a lowest note of 50, the voices 0, 4, 7 fold to 60, 52, 55. Sorted,
            // and with 64 on top, a triad has four tones like a seventh chord.
            double[] tones = [.. chord.Voices.Select(voice => Fold(mTonic + chord.Root + voice, lowest)).Order()];
            return tones.Length > 3 ? tones : [.. tones, tones[0] + 12];
        }
        // A pattern counts from the root of the chord, a melody from the tonic; either lies less
        // than an octave above the lowest note.
        double first = Fold(mTonic + (follows ? chord.Root : 0), lowest);
        int[] steps = follows ? chord.Scale : mScale;
        return [.. text.Split('+').Select(tone =>
        {
            int step = Tone().Match(tone) is { Success: true } match
                ? match.Groups[1].Value[0] - '1'
                : throw new FormatException($"\"{tone}\" is no tone");
            // Tones 8 and 9 run into the next octave: 9 has index 8, so it takes steps[1] + 12.
            return first + steps[step % 7] + 12 * (step / 7) + Signs(tone);
        })];
    }

    /// <summary>The same tone in the octave above the lowest note. Chords folded like this lead their voices by small steps.</summary>
    private static double Fold(double pitch, double lowest) => lowest + ((pitch - lowest) % 12 + 12) % 12;

    /// <summary>A second voice: the nearest tone of the chord that is at least a third lower.</summary>
    private double Under(double pitch, Chord chord)
    {
        // From E, 64, over C major the search starts at 61 and stops at C, 60. It relies on whole
        // semitones; a pitch in between would match no tone.
        double voice = pitch - 3;
        while (!chord.Voices.Any(tone => (voice - mTonic - chord.Root - tone) % 12 == 0)) voice--;
        return voice;
    }

    private readonly record struct Step(double Start, double Length, string Text);

    /// <summary>The steps of a line, repeated until the section is full.</summary>
    private List<Step> Steps(string line, double length)
    {
        string[] bars = line.Trim('~', '|', ' ').Split('|');
        var steps = new List<Step>();
        for (int bar = 0; bar * mBeats < length; bar++) Divide(bars[bar % bars.Length], bar * mBeats, mBeats);
        return steps;

        // Whatever stands in a bar, or in brackets, shares its time evenly.
        void Divide(string text, double start, double span)
        {
            // In four beats, "1 [2 3] - 5" gives 1 the first beat, 2 half a beat from 1, 3 half a
            // beat from 1.5, which the dash stretches to 1.5 beats, and 5 the last beat.
            string[] parts = [.. BarPart().Matches(text).Select(match => match.Value)];
            double share = span / parts.Length;
            foreach (string part in parts)
            {
                // A dash lengthens the step before it, even across a bar line, as all bars share
                // one list; so some step must stand before it.
                if (part[0] == '[') Divide(part[1..^1], start, share);
                else if (part == "-") steps[^1] = steps[^1] with { Length = steps[^1].Length + share };
                else steps.Add(new(start, share, part));
                start += share;
            }
        }
    }

    /// <summary>A chord stands on a step of the scale; m, M, o and s make it minor, major, diminished or suspended, 7 adds the seventh.</summary>
    private sealed partial class Chord
    {
        public int Root { get; }
        public int[] Scale { get; }                  // its own steps, counted from the root
        public int[] Voices { get; }

        public Chord(string text, int[] scale)
        {
            var match = Name().Match(text);
            if (!match.Success) throw new FormatException($"\"{text}\" is no chord");
            int degree = match.Groups[1].Value[0] - '1';
            Root = scale[degree] + Signs(text);
            // The scale turned to begin on this degree: step 2 of major gives 0, 2, 3, 5, 7, 9,
            // 10, hence a minor chord. A letter then overrides third, fifth and seventh; the other
            // steps stay.
            Scale = [.. Enumerable.Range(degree, 7).Select(step => scale[step % 7] + 12 * (step / 7) - scale[degree])];
            (Scale[2], Scale[4], Scale[6]) = match.Groups[2].Value switch
            {
                "m" => (3, 7, 10), "M" => (4, 7, 10), "o" => (3, 6, 9), "s" => (5, 7, 10), _ => (Scale[2], Scale[4], Scale[6]),
            };
            Voices = match.Groups[3].Length > 0 ? [0, Scale[2], Scale[4], Scale[6]] : [0, Scale[2], Scale[4]];
        }

        [GeneratedRegex("^[#b]?([1-7])([mMos]?)(7?)$")] private static partial Regex Name();
    }

    public Tape Render(double decibels)
    {
        // Both tapes get every note: the first at its full gain, the second at the share that the
        // instrument sends to the room.
        Tape tape = new(2, Length * Beat, true), room = new(2, Length * Beat, true);
        // Begins alike for each rendering, so the same notes get the same small shifts. Draws
        // follow note order: a note inserted early changes the chances of those behind it.
        var chance = new Chance("", 0);
        var played = Notes.ConvertAll(note =>
        {
            // Swing moves both ends, so the length is taken between them. Rounding to 0.01 s lets
            // nearly equal notes share one sound below.
            double start = Swing(note.Start) * Beat, seconds = Math.Round(Swing(note.Start + note.Length) * Beat - start, 2);
            double gain = Signal.Gain(mInstruments(note.Instrument).Volume + mMix.GetValueOrDefault(note.Instrument) + chance.Next()) * note.Strength;
            // The take goes by the beat, so a tone repeated on the next beat is asked for in
            // another of three takes.
            return (Sound: (note.Instrument, note.Pitch, Seconds: seconds, Take: (int)note.Start % 3), At: start + chance.Between(0, 0.008), Gain: gain);
        });
        foreach (var alike in played.GroupBy(note => note.Sound))        // a note that comes back is made once, and not kept
        {
            var instrument = mInstruments(alike.Key.Instrument);
            float[] samples = instrument.Note(alike.Key.Pitch, alike.Key.Seconds, alike.Key.Take);
            foreach (var (_, at, gain) in alike)
            {
                tape.Add(samples, at, gain, instrument.Pan);
                room.Add(samples, at, gain * (instrument.Room is [var send, ..] ? send : 0.2), instrument.Pan);
            }
        }
        tape.AddRoom(room, 1, 0.9);
        tape.Finish(decibels);
        return tape;
    }

    /// <summary>Moves the second half of each beat later.</summary>
    private double Swing(double time)
    {
        double part = time - Math.Floor(time);
        // Whole beats stay put. With mSwing at 0.6, 0.25 moves to 0.3, 0.5 to 0.6 and 0.75 to 0.8;
        // at 0.5 nothing moves.
        return Math.Floor(time) + (part < 0.5 ? part * 2 * mSwing : mSwing + (part - 0.5) * 2 * (1 - mSwing));
    }

    [GeneratedRegex(@"(\w+) (-?\d+)")] private static partial Regex MixEntry();
    [GeneratedRegex("^[#b]?([1-9])[',]*$")] private static partial Regex Tone();
    /// <summary>
    /// A bracket runs to the next closing one and counts as one part, so groups can't be nested.
    /// </summary>
    [GeneratedRegex(@"\[[^]]*\]|\S+")] private static partial Regex BarPart();
}
