/// <summary>The two services that the game talks to, and their settings. Both keep everything in one folder; tests put others in their place.</summary>
public static class OnlineServices
{
    // Stored settings, all of them texts.
    public const string FOLDER_SETTING = "ServicesFolder";       // absolute, or seen from the data folder
    public const string PLAYER_NAME_SETTING = "PlayerName";
    public const string REVIEW_ADDRESS_SETTING = "ReviewAddress";
    public const string TITLE_ID_SETTING = "BackendTitleId";

    private const string DEFAULT_FOLDER = "Cloud";

    private static IBackend? sBackend;
    private static IGamesService? sGames;

    static OnlineServices() => ProcessState.OnReset(() =>
    {
        GameStateManager.FinishWriting();                        // or its upload would start a service that outlives the world
        Finish();
        (sBackend, sGames) = (null, null);
    });

    public static IBackend Backend { get => sBackend ??= new DiskBackend(Folder); set => sBackend = value; }
    public static IGamesService Games { get => sGames ??= new DiskGamesService(Folder); set => sGames = value; }

    private static ServiceFolder Folder
    {
        get
        {
            string chosen = World.Current.Settings.GetText(FOLDER_SETTING).Trim();
            return new(World.Current.Data.In(chosen == "" ? DEFAULT_FOLDER : chosen), isChosenByPlayer: chosen != "");
        }
    }

    /// <summary>The program ends: what is on its way to the services gets there first.</summary>
    public static void Finish()
    {
        sGames?.Finish();
        sBackend?.Finish();
    }
}
