/*
 * Tests the notes of a Song against rules of thumb and yields a line of text for each finding. The
 * constructor sorts the pitched notes by start and splits the melodies by instrument; the checks
 * rely on that order and change nothing. Doubts chains the checks, which run only as their results
 * are read. NewSeconds stands apart and measures how much of the tune is new.
 */
namespace Corvane.Content.Sound;

/// <summary>
/// Reads a piece as a musician would and names what may sound wrong. It can't know what is meant, so nothing here is a mistake for the
/// content check.
/// </summary>
internal sealed class ScoreReview
{
    private const double NOTHING = 0.001, SOON = 0.6;                      // beats; strings of a chord are struck within the second
    private const double LONGEST_BREATH = 10, LONGEST_CLASH = 0.4;         // seconds
    private const int FIFTH = 7, OCTAVE = 12, STEP = 2;      // semitones
    private static readonly string[] sBasses = ["bass", "tuba"];
    private static readonly string[] sBlown = ["whistle", "flute", "pipe", "horn", "tuba"];
    private static readonly string[] sNames = ["C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"];

    private readonly Song mSong;
    private readonly List<Note> mNotes;                                    // all but drums
    private readonly Dictionary<string, List<Note>> mMelodies;

    public ScoreReview(Song song)
    {
        mSong = song;
        // Clashes ends its inner loop at the first note that starts too late, which is right only
        // in this order.
        mNotes = [.. song.Notes.Where(note => note.Role != Role.Drum).OrderBy(note => note.Start)];
        mMelodies = mNotes.Where(note => note.Role == Role.Melody).GroupBy(note => note.Instrument).ToDictionary(line => line.Key, line => line.ToList());
    }

    /// <summary>
    /// Place counts bars within the named section, so a section that the form repeats yields the
    /// same text again, and Distinct drops it.
    /// </summary>
    public IEnumerable<string> Doubts() => Clashes().Concat(mMelodies.Values.SelectMany(OfMelody)).Concat(mMelodies.Values.SelectMany(Parallels)).Concat(WeakBasses()).Distinct();

    private static string Name(Note note) => sNames[(int)note.Pitch % OCTAVE];
    private static double End(Note note) => note.Start + note.Length;

    private string Place(double beat)
    {
        var (name, start) = mSong.Sections.Last(section => section.Start < beat + NOTHING);
        // With four beats to the bar, beat 22 in a section from beat 16 gives 6.001 / 4, cut to 1,
        // hence bar 2.
        return $"[{name}] bar {(int)((beat - start + NOTHING) / mSong.Bar) + 1}";
    }

    private IEnumerable<string> Clashes()
    {
        for (int i = 0; i < mNotes.Count; i++)
            for (int j = i + 1; j < mNotes.Count && mNotes[j].Start < End(mNotes[i]) - NOTHING; j++)
            {
                Note now = mNotes[i], then = mNotes[j];
                double together = (Math.Min(End(now), End(then)) - then.Start) * mSong.Beat;
                // Tones a semitone apart clash, also with an octave between them (13); a major
                // seventh, 11, passes.
                if (Math.Abs(now.Pitch - then.Pitch) is 1 or OCTAVE + 1 && together > LONGEST_CLASH + NOTHING)
                    yield return $"{Place(then.Start)}: {now.Instrument} {Name(now)} and {then.Instrument} {Name(then)} clash for {together:0.0} s";
            }
    }

    private IEnumerable<string> OfMelody(List<Note> line)
    {
        double breath = line[0].Start;
        for (int i = 0; i < line.Count; i++)
        {
            // The last note wraps round to the first. Its pause comes out negative, so isLast
            // guards the checks that need a real gap.
            Note now = line[i], then = line[(i + 1) % line.Count];
            double pause = then.Start - End(now), leap = Math.Abs(then.Pitch - now.Pitch);
            bool isLast = i == line.Count - 1, goesOn = !isLast && pause < SOON;
            if (goesOn && leap > OCTAVE) yield return $"{Place(then.Start)}: {now.Instrument} leaps by {leap} semitones";
            bool isStressed = now.Length >= 1 && now.Start % 1 < NOTHING;
            if (isStressed && !IsInChord(now) && (leap > STEP || pause > NOTHING)) yield return $"{Place(now.Start)}: {now.Instrument} rests on {Name(now)}, which the chord doesn't have";
            // Joined notes share one breath. Past this line the run has ended, in a rest or with
            // the melody, and is measured from breath.
            if (!isLast && pause < NOTHING) continue;
            if (sBlown.Contains(now.Instrument) && (End(now) - breath) * mSong.Beat > LONGEST_BREATH) yield return $"{Place(now.Start)}: {now.Instrument} has had no breath for {(End(now) - breath) * mSong.Beat:0} s";
            breath = then.Start;
        }
    }

    /// <summary>A major chord bears its sixth, too.</summary>
    private bool IsInChord(Note note)
    {
        int[] tones = mSong.Chords.Last(chord => chord.Start < note.Start + NOTHING).Tones;
        // Over C major, tones 0, 4 and 7, the sixth 9 is added, so pitch 69 fits: 60 is five
        // octaves. Other chords get their root twice, which changes nothing.
        return tones.Append(tones[1] - tones[0] == 4 ? tones[0] + 9 : tones[0]).Any(tone => (note.Pitch - tone) % OCTAVE == 0);
    }

    /// <summary>
    /// Finds the lowest bass note struck at this beat; one held from before doesn't count. The cast
    /// to Note? lets MinBy answer null where there is none.
    /// </summary>
    private Note? BassAt(double beat) => mNotes.Where(note => Math.Abs(note.Start - beat) < NOTHING && sBasses.Contains(note.Instrument)).Select(note => (Note?)note).MinBy(note => note!.Value.Pitch);

    /// <summary>A melody that moves with the bass in octaves or fifths over three bars is no voice of its own.</summary>
    private IEnumerable<string> Parallels(List<Note> line)
    {
        if (sBasses.Contains(line[0].Instrument)) yield break;
        // Starts at the third bar, as each downbeat is compared with the two before it. The bass
        // must have moved both times, or a held tone would pass for parallel motion.
        for (double bar = 2 * mSong.Bar; bar < mSong.Length; bar += mSong.Bar)
        {
            if (OverBass(line, bar) is not { Interval: 0 or FIFTH } now || OverBass(line, bar - mSong.Bar) is not { } before || OverBass(line, bar - 2 * mSong.Bar) is not { } first) continue;
            if (now.Interval == before.Interval && before.Interval == first.Interval && now.Bass != before.Bass && before.Bass != first.Bass)
                yield return $"{Place(bar)}: {line[0].Instrument} moves with the bass in parallel {(now.Interval == 0 ? "octaves" : "fifths")}";
        }
    }

    private (double Interval, double Bass)? OverBass(List<Note> line, double beat)
    {
        int above = line.FindIndex(note => note.Start < beat + NOTHING && End(note) > beat + NOTHING);
        // Ten octaves keep the remainder positive when the melody lies below the bass: 74 over 43
        // gives 151 % 12 = 7, a fifth.
        return above >= 0 && BassAt(beat) is { } bass ? ((line[above].Pitch - bass.Pitch + 10 * OCTAVE) % OCTAVE, bass.Pitch) : null;
    }

    /// <summary>A new chord over its fifth hangs in the air, unless the bass only passes through, or stays for the next chord.</summary>
    private IEnumerable<string> WeakBasses()
    {
        for (int i = 1; i < mSong.Chords.Count; i++)
        {
            var (start, tones) = mSong.Chords[i];
            if (tones.SequenceEqual(mSong.Chords[i - 1].Tones) || BassAt(start) is not { } bass || (bass.Pitch - tones[2]) % OCTAVE != 0) continue;
            // The last chord looks ahead to the first. No bass note there counts as a leap; a bass
            // going from 43 to 41 gives 118 % 12 = 10, a step down, and passes.
            double away = BassAt(mSong.Chords[(i + 1) % mSong.Chords.Count].Start) is { } next ? (next.Pitch - bass.Pitch + 10 * OCTAVE) % OCTAVE : FIFTH;
            if (away is > STEP and < OCTAVE - STEP) yield return $"{Place(start)}: the chord stands on its fifth, {Name(bass)}, and {bass.Instrument} leaps away from it";
        }
    }

    /// <summary>How many seconds of its loop bring a bar of the leading melody that wasn't heard before.</summary>
    public double NewSeconds()
    {
        var heard = new HashSet<string>();
        for (int i = 0; i < mSong.Sections.Count; i++)
        {
            double start = mSong.Sections[i].Start, end = i + 1 < mSong.Sections.Count ? mSong.Sections[i + 1].Start : mSong.Length;
            // The melody with the most notes in this section leads, basses aside. Both edges shift
            // by NOTHING, so a note on a border falls into one section.
            var leader = mMelodies.Where(line => !sBasses.Contains(line.Key)).Select(line => line.Value.Where(note => note.Start > start - NOTHING && note.Start < end - NOTHING).ToList()).MaxBy(line => line.Count) ?? [];
            heard.UnionWith(leader.GroupBy(note => (int)((note.Start + NOTHING) / mSong.Bar)).Select(Tune));
        }
        return heard.Count * mSong.Bar * mSong.Beat;
    }

    /// <summary>The same in every octave.</summary>
    private string Tune(IGrouping<int, Note> bar)
    {
        var first = bar.First();
        // In bar 2 of four beats, pitches 60 and 64 at beats 8 and 9 give "C 0:0 1:4". Bars that
        // differ only in note lengths count as the same.
        return Name(first) + string.Concat(bar.Select(note => $" {note.Start - bar.Key * mSong.Bar:0.##}:{note.Pitch - first.Pitch}"));
    }
}
