using System.Globalization;

namespace Corvane.Engine;

/// <summary>A sound of the game: what it is called, where it belongs, and its recorded takes.</summary>
public sealed class SoundItem
{
    /// <summary>Frames a second, of every recording.</summary>
    public const int RATE = 44100;

    public required string Name { get; init; }
    /// <summary>Sounds of a category are paused, resumed and stopped together.</summary>
    public required string Category { get; init; }
    /// <summary>Follows the volume of the music instead of that of the effects.</summary>
    public bool IsMusic { get; init; }
    /// <summary>Sounds until it is stopped.</summary>
    public bool Loops { get; init; }
    public int Channels { get; init; } = 1;
    /// <summary>How many people share the takes in turn; each has as many.</summary>
    public int Throats { get; init; } = 1;
    /// <summary>The length of each take in frames.</summary>
    public required int[] Takes { get; init; }

    /// <summary>Its samples, once they are there.</summary>
    internal volatile SoundFile? File;
    internal bool IsRequested;

    internal int LastTake = -1;
    internal double LastStart = double.NegativeInfinity;
    internal int StartedTogether;

    internal double Seconds(int take) => Takes[take] / (double)RATE;

    /// <summary>One at random from this throat, but never the same twice in a row.</summary>
    internal int ChooseTake(Random chance, int throat = 0)
    {
        int first = throat % Throats, count = Takes.Length / Throats;
        if (count == 1) return first;
        bool mustChange = LastTake >= 0 && LastTake % Throats == first;
        int choice = chance.Next(mustChange ? count - 1 : count);
        if (mustChange && choice >= LastTake / Throats) choice++;
        return LastTake = choice * Throats + first;
    }

    /// <summary>How many of it have begun at practically the same time: ten foes that are hit at once must not be ten times as loud.</summary>
    internal int CountStart()
    {
        const double TOGETHER = 0.04;            // seconds
        StartedTogether = Clock.UnscaledNow - LastStart < TOGETHER ? StartedTogether + 1 : 1;
        LastStart = Clock.UnscaledNow;
        return StartedTogether;
    }

    internal void Forget() => (LastTake, LastStart, StartedTogether) = (-1, double.NegativeInfinity, 0);
}

/// <summary>How loud and how clear the groups are: a mood of the whole mix, such as a cave's or a menu's.</summary>
public sealed record SoundMix
{
    public const float SILENT = -80;             // decibels
    public const float OPEN = 20000;             // hertz: nothing is muffled

    public string Name { get; init; } = "";
    public float Music { get; init; }            // decibels
    public float Effects { get; init; }          // decibels
    public float MusicBelow { get; init; } = OPEN;
    public float Echo { get; init; } = SILENT;   // of placed sounds

    public static float Gain(float decibels) => decibels <= SILENT ? 0 : MathF.Pow(10, decibels / 20);
}

/// <summary>All sounds and mixes by name, as the content build lists them. Lengths are known without decoding anything.</summary>
public sealed class SoundBank
{
    /// <summary>Where the built content keeps its sounds, and the list of them.</summary>
    public const string FOLDER = "sounds", INDEX = "sounds.txt";

    private readonly Dictionary<string, SoundItem> mItems;
    private readonly Dictionary<string, SoundMix> mMixes;

    public SoundBank(IEnumerable<SoundItem> items, IEnumerable<SoundMix>? mixes = null, string folder = "")
    {
        mItems = items.ToDictionary(item => item.Name);
        mMixes = (mixes ?? []).ToDictionary(mix => mix.Name);
        Folder = folder;
    }

    /// <summary>For tests that bring their own sounds, or none.</summary>
    public static SoundBank Empty => new([]);

    public string Folder { get; }
    public IReadOnlyCollection<SoundItem> Items => mItems.Values;

    public SoundItem? Find(string name) => mItems.GetValueOrDefault(name);
    public SoundMix? FindMix(string name) => mMixes.GetValueOrDefault(name);

    /// <summary>Files are read on the spot instead of in the background.</summary>
    internal bool ReadsAtOnce { private get; set; }

    /// <summary>Reads a sound's file, once.</summary>
    internal void Request(SoundItem item)
    {
        if (item.IsRequested) return;
        item.IsRequested = true;
        if (ReadsAtOnce) Load(item);
        else LoadInBackground(item);
    }

    /// <summary>By itself: a method with a lambda makes an object for it even when it returns before, and every sound that begins asks.</summary>
    private void LoadInBackground(SoundItem item) => Task.Run(() => Load(item));

    /// <summary>All effects together are small; music is read when it is played.</summary>
    internal void RequestEffects()
    {
        if (ReadsAtOnce) return;                 // each one when it is played
        var effects = mItems.Values.Where(item => !item.IsMusic && !item.IsRequested).ToList();
        foreach (var item in effects) item.IsRequested = true;
        Task.Run(() => effects.ForEach(Load));
    }

    private void Load(SoundItem item)
    {
        try
        {
            var file = new SoundFile(Path.Combine(Folder, item.Name + SoundFile.EXTENSION));
            if (!file.Frames.AsSpan().SequenceEqual(item.Takes)) throw new InvalidDataException($"{INDEX} lists other takes");
            item.File = file;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"\"{item.Name}\" stays silent, since its file can't be read ({e.Message}): build the content again");
        }
    }

    /// <summary>One line for each sound: "NAME CATEGORY music|effects loop|once CHANNELS THROATS FRAMES ..."; for each mix: "mix NAME MUSIC EFFECTS BELOW ECHO".</summary>
    public static SoundBank Load(string folder)
    {
        string index = Path.Combine(folder, INDEX);
        if (!File.Exists(index)) throw new FileNotFoundException($"there is no {INDEX} in {folder}: build the content first");
        var lines = File.ReadAllLines(index).Select(line => line.Split(' ')).ToLookup(words => words[0] == "mix");
        return new(lines[false].Select(ReadItem), lines[true].Select(ReadMix), folder);
    }

    public void Save()
    {
        var mixes = mMixes.Values.Select(mix => string.Create(CultureInfo.InvariantCulture, $"mix {mix.Name} {mix.Music} {mix.Effects} {mix.MusicBelow} {mix.Echo}"));
        var items = mItems.Values.Select(item =>
            $"{item.Name} {item.Category} {(item.IsMusic ? "music" : "effects")} {(item.Loops ? "loop" : "once")} {item.Channels} {item.Throats} {string.Join(' ', item.Takes)}");
        File.WriteAllLines(Path.Combine(Folder, INDEX), [.. mixes, .. items]);
    }

    private static SoundItem ReadItem(string[] words) => new()
    {
        Name = words[0],
        Category = words[1],
        IsMusic = words[2] == "music",
        Loops = words[3] == "loop",
        Channels = int.Parse(words[4]),
        Throats = int.Parse(words[5]),
        Takes = [.. words.Skip(6).Select(int.Parse)],
    };

    private static SoundMix ReadMix(string[] words)
    {
        float Number(int at) => float.Parse(words[at], CultureInfo.InvariantCulture);
        return new() { Name = words[1], Music = Number(2), Effects = Number(3), MusicBelow = Number(4), Echo = Number(5) };
    }
}
