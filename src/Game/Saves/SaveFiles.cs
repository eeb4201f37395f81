using System.Globalization;
using System.Text;

/// <summary>
/// The files of the slots: "01_SAVE_GAMEPLAY_2024-07-18T16-31-35.sav". A write makes a new file beside the old ones, so whatever
/// happens to it, the last good one stays. Files without a date in their name are the player's own copies: they are neither read nor
/// cleared away. Works off the main thread and knows nothing of the game.
/// </summary>
internal sealed class SaveFiles(string folder)
{
    public const string SAVE_FORMAT = ".sav";
    public const int SAVE_FILES_BACKUP = 4;

    private const string TIME_FORMAT = "yyyy-MM-ddTHH-mm-ss";
    private const string UNFINISHED = SAVE_FORMAT + ".new";          // as SafeFile calls them

    /// <summary>As the older versions of the game wrote it, too.</summary>
    private static readonly Encoding sEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: true);

    public string Folder { get; } = folder;

    private static string Prefix(GameStateManager.SaveNames name, int slot) => $"{slot:00}_{name}_";

    /// <summary>Oldest first.</summary>
    public string[] GetAllSaveFiles(GameStateManager.SaveNames name, int slot) => Find(name, slot, SAVE_FORMAT);

    private string[] Find(GameStateManager.SaveNames name, int slot, string ending)
    {
        if (!Directory.Exists(Folder)) return [];
        string prefix = Prefix(name, slot);
        string[] files = Array.FindAll(Directory.GetFiles(Folder, prefix + "*" + ending), file => TimeOf(file, prefix, ending) is not null);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    /// <summary>Named after the present moment, but always after the newest file: clocks go back, and the newest must stay the newest.</summary>
    public string GetFilePath(GameStateManager.SaveNames name, int slot, DateTime now)
    {
        string prefix = Prefix(name, slot);
        if (GetAllSaveFiles(name, slot) is [.., var newest] && TimeOf(newest, prefix, SAVE_FORMAT) is { } last && last > now) now = last.AddSeconds(1);
        return Path.Combine(Folder, prefix + now.ToString(TIME_FORMAT, CultureInfo.InvariantCulture) + SAVE_FORMAT);
    }

    /// <summary>Null for a name that isn't the game's.</summary>
    private static DateTime? TimeOf(string file, string prefix, string ending)
    {
        string name = Path.GetFileName(file);
        return name.StartsWith(prefix, StringComparison.Ordinal) && name.EndsWith(ending, StringComparison.Ordinal)
            && DateTime.TryParseExact(name[prefix.Length..^ending.Length], TIME_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time)
            && time.Date < DateTime.MaxValue.Date ? time : null;         // no later save could have a name after that
    }

    public void Write(GameStateManager.SaveNames name, int slot, string document, DateTime now)
    {
        SafeFile.Write(GetFilePath(name, slot, now), [.. sEncoding.GetPreamble(), .. sEncoding.GetBytes(document)]);
        string[] files = GetAllSaveFiles(name, slot);
        for (int i = 0; i < files.Length - SAVE_FILES_BACKUP; i++) ClearAway(files[i]);
        foreach (string left in Find(name, slot, UNFINISHED)) ClearAway(left);       // of a crash
    }

    /// <summary>A file that somebody else holds open stays until the next write: the new save is safe all the same.</summary>
    private static void ClearAway(string file)
    {
        try { File.Delete(file); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"An old save could not be deleted: {e.Message} The next save tries again."); }
    }

    public static string Read(string path) => File.ReadAllText(path, sEncoding);

    public void Delete(int slot)
    {
        foreach (var name in Enum.GetValues<GameStateManager.SaveNames>())
            foreach (string file in GetAllSaveFiles(name, slot)) File.Delete(file);
    }
}
