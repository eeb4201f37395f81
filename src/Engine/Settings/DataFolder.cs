namespace Corvane.Engine;

/// <summary>Where everything lies that the game keeps for its player: settings, and beside them the saves and the log.</summary>
public sealed class DataFolder : IDisposable
{
    private readonly bool mIsTemporary;
    private FileStream? mClaim;

    public string Path { get; }
    public Settings Settings { get; }

    public DataFolder(string path) : this(path, isTemporary: false) { }

    private DataFolder(string path, bool isTemporary)
    {
        Path = System.IO.Path.GetFullPath(path);
        mIsTemporary = isTemporary;
        Settings = new(In("settings.json"));
    }

    /// <summary>The platform's usual place for the data of programs, with a folder for this one.</summary>
    public static DataFolder OfUser(string program)
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return home.Length > 0 ? new(System.IO.Path.Combine(home, program))
            : throw new IOException("this user has no folder for settings and saves: give one with --data DIR");
    }

    /// <summary>For tests: made when something is written, gone when it is disposed of.</summary>
    public static DataFolder Temporary() =>
        new(System.IO.Path.Combine(System.IO.Path.GetTempPath(), "corvane-" + System.IO.Path.GetRandomFileName()), isTemporary: true);

    /// <summary>The path of a file or a folder in here.</summary>
    public string In(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>Keeps other instances of the program out, which would spoil the saves. The system frees the claim of one that was killed.</summary>
    /// <exception cref="IOException">Another instance has it.</exception>
    public void Claim()
    {
        string file = In("in use");
        try
        {
            Directory.CreateDirectory(Path);
            mClaim = new(file, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException) when (File.Exists(file)) { throw new IOException($"The game is already running with the saves in {Path}: close that one first, or give another folder with --data DIR."); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }       // where nothing can be written, nothing can be spoilt
    }

    public void Dispose()
    {
        if (!mIsTemporary) Settings.Flush();
        mClaim?.Dispose();
        if (mIsTemporary && Directory.Exists(Path)) Directory.Delete(Path, recursive: true);
    }
}
