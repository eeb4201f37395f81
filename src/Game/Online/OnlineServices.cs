/// <summary>The two services that the game talks to, and their settings. Both keep everything in one folder; tests put others in their place.</summary>
public static class OnlineServices
{
    // Stored settings, all of them texts.
    public const string FOLDER_SETTING = "ServicesFolder";       // absolute, seen from the data folder, or with ~ for the home folder
    public const string PLAYER_NAME_SETTING = "PlayerName";
    public const string REVIEW_ADDRESS_SETTING = "ReviewAddress";
    public const string TITLE_ID_SETTING = "BackendTitleId";

    private const string DEFAULT_FOLDER = "Cloud";

    private static ServiceFolder? sFolder;
    private static IBackend? sBackend;
    private static IGamesService? sGames;

    static OnlineServices() => ProcessState.OnReset(() =>
    {
        GameStateManager.FinishWriting();                        // or its upload would start a service that outlives the world
        Finish();
        (sFolder, sBackend, sGames) = (null, null, null);
    });

    public static IBackend Backend { get => sBackend ??= new DiskBackend(Folder); set => sBackend = value; }
    public static IGamesService Games { get => sGames ??= new DiskGamesService(Folder); set => sGames = value; }

    private static string ChosenFolder => World.Current.Settings.GetText(FOLDER_SETTING).Trim();

    /// <summary>Otherwise all copies lie beside the saves, and nothing has left this machine.</summary>
    public static bool HasCloud => ChosenFolder != "";

    /// <summary>Texts about the cloud have a second form, for copies that lie beside the saves.</summary>
    public static string CloudKey(string key) => HasCloud ? key : key + "_HERE";

    /// <summary>Null when there is no page on which the game could be rated.</summary>
    public static string? ReviewAddress => World.Current.Settings.GetText(REVIEW_ADDRESS_SETTING) is var address && ApplicationExtensions.IsWebPage(address) ? address : null;

    private static ServiceFolder Folder => sFolder ??= OpenFolder();

    public static string FolderPath => Path.TrimEndingDirectorySeparator(Path.GetFullPath(World.Current.Data.In(HasCloud ? WithHome(ChosenFolder) : DEFAULT_FOLDER)));

    private static ServiceFolder OpenFolder()
    {
        if (HasCloud) Log.Notice($"Cloud copies, tournaments and achievements belong in {FolderPath}");
        return new(FolderPath, HasCloud);
    }

    private static string WithHome(string path) => path is ['~'] or ['~', '/' or '\\', ..] ? Environment.GetFolderPath(Environment.SpecialFolder.UserProfile) + path[1..] : path;

    /// <summary>The program ends: what is on its way to the services gets there first.</summary>
    public static void Finish()
    {
        sGames?.Finish();
        sBackend?.Finish();
    }
}
