using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Corvane.Content.Sound;

/// <summary>Turns the definitions of sounds and music into what the game plays.</summary>
internal static class SoundBuild
{
    /// <summary>Names every mistake in the definitions, without rendering anything.</summary>
    public static void Check(string content, Mistakes mistakes) => Read(content, mistakes);

    /// <summary>Null when there are mistakes.</summary>
    public static SoundLibrary? Read(string content, Mistakes mistakes)
    {
        int before = mistakes.Count;
        var library = new SoundLibrary(content, mistakes);
        if (mistakes.Count == before) library.Check();
        return mistakes.Count == before ? library : null;
    }

    /// <summary>Renders what has changed since the last time on all cores, and lists everything for the game.</summary>
    public static void Run(string content, string output, Mistakes mistakes, Action<string> say)
    {
        if (Read(content, mistakes) is not { } library) return;
        string folder = Directory.CreateDirectory(Path.Combine(output, SoundBank.FOLDER)).FullName;
        ulong synthesizer = Fingerprint(Sources());
        var items = new ConcurrentBag<SoundItem>();
        int rendered = 0;
        Parallel.ForEach(Partitioner.Create(library.Names, EnumerablePartitionerOptions.NoBuffering), name =>
        {
            string path = Path.Combine(folder, name + SoundFile.EXTENSION);
            ulong fingerprint = Fingerprint($"{synthesizer} {library.Describe(name)}");
            int[]? takes = Existing(path, fingerprint);
            if (takes is null)
            {
                takes = Render(library, name, path, fingerprint);
                Interlocked.Increment(ref rendered);
            }
            var (category, about) = library.CategoryOf(name);
            items.Add(new() { Name = name, Category = category, IsMusic = about.IsMusic, Loops = library.Loops(name), Channels = library.Channels(name), Throats = library.Throats(name), Takes = takes });
        });
        foreach (string file in Directory.GetFiles(folder, "*" + SoundFile.EXTENSION).Except(items.Select(item => Path.Combine(folder, item.Name + SoundFile.EXTENSION)))) File.Delete(file);
        new SoundBank(items.OrderBy(item => item.Name, StringComparer.Ordinal), library.Mixes, folder).Save();
        say($"{items.Count} sounds, {rendered} of them rendered");
    }

    private static int[]? Existing(string path, ulong fingerprint)
    {
        if (!File.Exists(path)) return null;
        try { return new SoundFile(path) is { } file && file.Fingerprint == fingerprint ? file.Frames : null; }
        catch (Exception e) when (e is IOException or InvalidDataException) { return null; }     // left behind by a build that was interrupted
    }

    private static int[] Render(SoundLibrary library, string name, string path, ulong fingerprint)
    {
        var takes = library.Render(name);
        SoundFile.Write(path, fingerprint, [.. takes.Select(take => (take.Channels[0].Length, SoundEncoder.Encode(take.Channels, library.Loops(name))))]);
        return [.. takes.Select(take => take.Channels[0].Length)];
    }

    /// <summary>Writes wave files for ears, and a table of what was measured: all sounds whose names contain a text.</summary>
    public static void SaveWaves(SoundLibrary library, string folder, string part)
    {
        Directory.CreateDirectory(folder);
        var wanted = library.Names.Where(name => name.Contains(part, StringComparison.OrdinalIgnoreCase)).Order(StringComparer.Ordinal);
        foreach (string line in wanted.AsParallel().AsOrdered().Select(Save)) Console.WriteLine(line);

        string Save(string name)
        {
            var takes = library.Render(name);
            for (int take = 0; take < takes.Length; take++) takes[take].Save(Path.Combine(folder, takes.Length == 1 ? $"{name}.wav" : $"{name}-{take + 1}.wav"));
            return SoundReview.Describe(name, takes, library.Loops(name));
        }
    }

    private static ulong Fingerprint(string text) => BitConverter.ToUInt64(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>The synthesizer's own text lies in this program, so that a change in it renders everything anew.</summary>
    private static string Sources()
    {
        var program = typeof(SoundBuild).Assembly;
        var all = new StringBuilder();
        foreach (string name in program.GetManifestResourceNames().Where(name => name.StartsWith("synthesizer/")).Order(StringComparer.Ordinal))
        {
            using var reader = new StreamReader(program.GetManifestResourceStream(name)!);
            all.Append(reader.ReadToEnd());
        }
        return all.ToString();
    }
}
