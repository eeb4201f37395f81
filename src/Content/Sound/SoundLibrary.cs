/*
 * Reads the definitions of categories, mixes, instruments, effects and music, and answers by name
 * how a sound is built, described and rendered. The constructor reads the JSON files and lists the
 * pieces, adding mistakes to the caller's list instead of stopping at the first bad entry. Check
 * then tries out pieces and recipes. Questions about a name look among the pieces first and
 * otherwise go through Find, which completes a definition into a Recipe and keeps it for later
 * calls, also from several threads.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Corvane.Content.Sound;

/// <summary>Sounds belong to a category by the first word of their name; the category without words takes all others.</summary>
internal sealed record SoundCategory(double Loudness, string[] Names, bool IsMusic = false);

/// <summary>Everything that the folders "sounds" and "music" of the content define.</summary>
internal sealed class SoundLibrary
{
    /// <summary>
    /// An unknown member or a missing parameter without a default raises a JsonException, which
    /// Read reports; a category may thus leave out IsMusic, but not Loudness.
    /// </summary>
    private static readonly JsonSerializerOptions sOptions = new(JsonSerializerDefaults.Web)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectRequiredConstructorParameters = true,
    };

    private readonly Dictionary<string, SoundCategory> mCategories;
    private readonly Dictionary<string, Definition> mDefinitions = [];
    private readonly Dictionary<string, string> mPieces;         // files, by name
    /// <summary>
    /// Filled by Find on first use. Threads that ask for the same name at once may each read the
    /// recipe, but one result is kept and handed to all.
    /// </summary>
    private readonly ConcurrentDictionary<string, Recipe> mRecipes = new();
    private readonly Mistakes mMistakes;

    public SoundLibrary(string content, Mistakes mistakes)
    {
        mMistakes = mistakes;
        string sounds = Path.Combine(content, "sounds");
        mCategories = Read<SoundCategory>(Path.Combine(sounds, "categories.json")).ToDictionary(entry => entry.Name, entry => entry.Value);
        Mixes = [.. Read<SoundMix>(Path.Combine(sounds, "mixes.json")).Select(entry => entry.Value with { Name = entry.Name })];
        // The order matters: the first definition of a name stays, so a clash between the two
        // files is reported at the effect.
        foreach (string file in (string[])["instruments.json", "effects.json"])         // instruments play jingles among the effects, too
            foreach (var definition in Definition.ReadAll(Path.Combine(sounds, file), mistakes))
                if (!mDefinitions.TryAdd(definition.Name, definition)) mistakes.Add(definition.File, definition.Line, $"\"{definition.Name}\" is an instrument already: take another name");
        mPieces = Directory.GetFiles(Path.Combine(content, "music"), "*.txt").ToDictionary(file => Path.GetFileNameWithoutExtension(file));
    }

    public SoundMix[] Mixes { get; }

    /// <summary>The sounds of the game. Music comes first: it takes longest.</summary>
    public IEnumerable<string> Names => Pieces.Concat(mDefinitions.Keys.Where(name => char.IsUpper(name[0])));

    private IEnumerable<(string Name, T Value)> Read<T>(string file)
    {
        foreach (var definition in Definition.ReadAll(file, mMistakes))
        {
            // Declared outside the try because C# allows no yield return in a try with a catch. A
            // bad entry is reported, and reading goes on with the next.
            T? value = default;
            try { value = definition.Value.Deserialize<T>(sOptions); }
            catch (JsonException problem) { mMistakes.Add(file, definition.Line, $"{definition.Name}: {Definition.Tell(problem)}"); }
            if (value is not null) yield return (definition.Name, value);
        }
    }

    public (string Name, SoundCategory Category) CategoryOf(string sound)
    {
        string word = sound.Split('_')[0];
        // "Door_Open" is looked up as "Door", with case. The first match wins, so the category
        // without words has to come behind the others, or it would take their sounds.
        var (name, category) = mCategories.First(entry => entry.Value.Names.Contains(word) || entry.Value.Names.Length == 0);
        return (name, category);
    }

    /// <summary>
    /// The test for a piece comes first here and below, so that Find, which knows only definitions,
    /// isn't asked for music.
    /// </summary>
    public bool Loops(string name) => mPieces.ContainsKey(name) || Find(name).Loop > 0;
    public int Channels(string name) => mPieces.ContainsKey(name) || Find(name).Wide ? 2 : 1;

    public int Throats(string name) => mPieces.ContainsKey(name) ? 1 : Math.Max(1, Find(name).Throats.Length);

    public IEnumerable<string> Pieces => mPieces.Keys;

    /// <summary>
    /// Reads the file anew on each call; the song gets its instruments through Find.
    /// </summary>
    public Song ReadSong(string name) => new(File.ReadAllText(mPieces[name]), Find);

    public Tape[] Render(string name)
    {
        double loudness = CategoryOf(name).Category.Loudness;
        if (mPieces.ContainsKey(name)) return [ReadSong(name).Render(loudness)];
        var recipe = Find(name);
        return [.. Enumerable.Range(0, recipe.Takes).Select(take => recipe.Render(take, loudness))];
    }

    /// <summary>All that decides how a sound sounds, as text.</summary>
    public string Describe(string name)
    {
        double loudness = CategoryOf(name).Category.Loudness;
        if (!mPieces.TryGetValue(name, out string? piece)) return $"{loudness} {name} {Complete(name)}";
        string text = File.ReadAllText(piece);
        // SoundBuild.Run hashes this text, so a changed instrument renders the pieces that play it
        // anew. Sorting keeps the text the same when notes merely name their instruments in
        // another order.
        var players = ReadSong(name).Notes.Select(note => note.Instrument).Distinct().Order(StringComparer.Ordinal);
        return $"{loudness} {text} {string.Join(' ', players.Select(Complete))}";
    }

    /// <summary>Looks at all definitions, families and instruments included.</summary>
    public void Check()
    {
        foreach (var (name, file) in mPieces)
        {
            // The song is dropped: reading it is the test. Catching inside the loop lets one run
            // name the mistakes of several pieces.
            try { ReadSong(name); }
            catch (SongMistake mistake) { mMistakes.Add(file, mistake.Line, mistake.Message); }
        }
        // Check learns whether the name starts with a capital, the mark by which Names picks the
        // sounds of the game from the definitions.
        foreach (var (name, definition) in mDefinitions)
        {
            try { Find(name).Check(char.IsUpper(name[0])); }
            catch (FormatException mistake) { mMistakes.Add(definition.File, definition.Line, $"{name}: {mistake.Message}"); }
        }
    }

    private Recipe Find(string name) => mRecipes.GetOrAdd(name, _ => Recipe.Read(name, Complete(name)));

    private JsonObject Complete(string name)
    {
        // SoundBuild.Run asks from many threads, and Recipe.Complete works on the shared
        // dictionary, so one thread enters at a time.
        lock (mDefinitions) return Recipe.Complete(name, mDefinitions);
    }
}
