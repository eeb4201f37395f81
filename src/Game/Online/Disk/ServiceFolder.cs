using System.Text.Json;

/// <summary>
/// The records of the services, a JSON file each. Nothing is kept in memory, since other machines may write to the same folder. A write
/// keeps the version before it, which stands in when the file is damaged. Works off the main thread.
/// </summary>
public sealed class ServiceFolder(string path, bool isChosenByPlayer)
{
    private const string FORMAT = ".json", BACKUP = ".old";
    private const int LARGEST = 64 << 20;                        // bytes; no record of ours comes near it

    private static readonly JsonSerializerOptions sFormat = new() { WriteIndented = true, RespectNullableAnnotations = true };

    /// <summary>
    /// Throws when the folder can't be had. The game's own is made by the first write. In a place that the player has chosen, only the last
    /// folder is made: a mistyped path, or a drive that isn't connected, must not look like an empty cloud.
    /// </summary>
    public void Reach()
    {
        if (Directory.Exists(path) || !isChosenByPlayer && !File.Exists(path)) return;
        if (isChosenByPlayer && Path.GetDirectoryName(path) is { } parent && !Directory.Exists(parent))
            throw new DirectoryNotFoundException($"{path} can't be made, since there is no {parent}: is it mistyped, or on a drive that isn't connected?");
        Directory.CreateDirectory(path);                         // throws for a file in its place
    }

    // Escaped, so that no name leads out of the folder.
    private string FileOf(string kind, string name) => Path.Combine(path, kind, Uri.EscapeDataString(name) + FORMAT);

    /// <summary>In the order of the alphabet.</summary>
    public string[] Names(string kind)
    {
        string folder = Path.Combine(path, kind);
        if (!Directory.Exists(folder)) return [];
        string[] names = Array.ConvertAll(Directory.GetFiles(folder, "*" + FORMAT), file => Uri.UnescapeDataString(Path.GetFileNameWithoutExtension(file)));
        Array.Sort(names, StringComparer.Ordinal);
        return names;
    }

    /// <summary>Whether there is such a record, sound or not.</summary>
    public bool Has(string kind, string name) => File.Exists(FileOf(kind, name));

    /// <summary>Null when there is no such record, or no sound version of it.</summary>
    public T? Read<T>(string kind, string name) where T : class
    {
        string file = FileOf(kind, name);
        if (!File.Exists(file)) return null;
        if (Parse<T>(file) is { } record) return record;
        Log.Warning($"{file} is damaged and is passed over; the version before it counts, if there is one");
        return File.Exists(file + BACKUP) ? Parse<T>(file + BACKUP) : null;
    }

    private static T? Parse<T>(string file) where T : class
    {
        if (new FileInfo(file).Length > LARGEST) return null;
        try { return JsonSerializer.Deserialize<T>(File.ReadAllBytes(file), sFormat); }
        catch (JsonException) { return null; }
    }

    public void Write<T>(string kind, string name, T record) where T : class
    {
        Reach();
        string file = FileOf(kind, name);
        if (File.Exists(file)) File.Copy(file, Parse<T>(file) is null ? file + ".damaged" : file + BACKUP, overwrite: true);
        SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(record, sFormat));
    }

    /// <summary>Copies a record to a file that no later write or deletion touches.</summary>
    public void KeepCopy<T>(string kind, string name, T record, DateTime now) where T : class =>
        SafeFile.Write(FileOf(kind, name) + FormattableString.Invariant($".replaced-{now:yyyy-MM-ddTHH-mm-ss}"), JsonSerializer.SerializeToUtf8Bytes(record, sFormat));

    public void Delete(string kind, string name)
    {
        string file = FileOf(kind, name);
        if (!File.Exists(file)) return;
        File.Delete(file + BACKUP);
        File.Delete(file);
    }
}
