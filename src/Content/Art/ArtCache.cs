using System.Collections.Concurrent;
using System.Text.Json;

namespace Corvane.Content.Art;

/// <summary>What earlier builds have painted, and where it lies: atlas, then picture.</summary>
internal sealed class ArtCache
{
    /// <summary>Raise it when the same SVG comes out as other pixels or pages than before; then all is painted again.</summary>
    private const int PAINTER = 4;

    private readonly ConcurrentDictionary<string, Dictionary<string, Placed>> mAtlases;
    private readonly string mFile;

    /// <param name="pages">Memories of pages that somebody has deleted are worth nothing.</param>
    public ArtCache(string file, string pages)
    {
        mFile = file;
        mAtlases = new(Read(file).Where(atlas => atlas.Value.Values.Select(p => p.Page).Distinct().All(page => File.Exists(Path.Combine(pages, page)))));
    }

    public IEnumerable<string> Pages => mAtlases.Values.SelectMany(a => a.Values).Select(p => p.Page).Distinct();

    /// <summary>Exactly these and no others.</summary>
    public bool Holds(string atlas, IReadOnlyCollection<Picture> pictures) =>
        mAtlases.TryGetValue(atlas, out var placed) && placed.Count == pictures.Count && pictures.All(p => placed.ContainsKey(Key(p)));

    public Placed? Find(string atlas, Picture picture) => mAtlases.GetValueOrDefault(atlas)?.GetValueOrDefault(Key(picture));

    public void Remember(string atlas, IEnumerable<(Picture Picture, Placed Place)> pictures) => mAtlases[atlas] = pictures.ToDictionary(p => Key(p.Picture), p => p.Place);

    /// <param name="atlases">Those that still have drawings.</param>
    public void Save(IEnumerable<string> atlases)
    {
        foreach (string gone in mAtlases.Keys.Except(atlases)) mAtlases.TryRemove(gone, out _);
        File.WriteAllBytes(mFile, JsonSerializer.SerializeToUtf8Bytes(mAtlases));
    }

    private static string Key(Picture picture) => $"{PAINTER}-{picture.Key:x}";

    private static Dictionary<string, Dictionary<string, Placed>> Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, Placed>>>(File.ReadAllBytes(file)) ?? [];
        }
        catch (Exception e) when (e is IOException or JsonException)
        {
            return [];
        }
    }
}
