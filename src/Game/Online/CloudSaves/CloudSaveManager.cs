using static GameStateManager;

public enum CloudSaveStatus
{
    None = 0, Searching = 1, Success = 2, InternalError = 3, Canceled = 4, TimeoutError = 5, AuthenticationError = 6, BadInputError = 7, WrongPlatformError = 8,
}

/// <summary>Keeps a copy of each slot with the games service: one document with all three states, replaced after every save.</summary>
public static class CloudSaveManager
{
    /// <summary>A stored setting: this installation has looked for documents of the older layout.</summary>
    public const string PLAYER_PREFS_MULTIPLE_FILES = "CloudMultipleFilesChecked";

    // Each stop ends what was begun before it, and nothing that is begun afterwards.
    private static int sStops;
    private static readonly HashSet<int> sToldOfNewer = [];      // slots: every save meets their copies again

    static CloudSaveManager() => ProcessState.OnReset(sToldOfNewer.Clear);

    public static bool IsAuthenticated() => GooglePlayGamesManager.IsAuthenticated();

    public static void Authenticate(Action<CloudSaveStatus>? authenticateCallback)
    {
        int stops = sStops;
        GooglePlayGamesManager.Authenticate(status =>
        {
            if (stops != sStops) return;
            authenticateCallback?.Invoke(status switch
            {
                SignInStatus.Success => CloudSaveStatus.Success,
                SignInStatus.Canceled => CloudSaveStatus.Canceled,
                _ => CloudSaveStatus.InternalError,
            });
        });
    }

    public static void SaveData(IReadOnlyDictionary<SaveNames, AbstractGameState> saveStates, Action<CloudSaveStatus>? savedGameWrittenCallback)
    {
        var time = (GameState_Time)saveStates[SaveNames.SAVE_TIME];
        SaveData(new SaveParam(time.SaveSlot, SaveNames.SAVE_TIME, Json: "", GetCloudSingleJson(saveStates), time.TimestampString, time.PlayTimeInSeconds, HideSaveIconInstantly: false),
            savedGameWrittenCallback);
    }

    public static void SaveData(SaveParam saveParam, Action<CloudSaveStatus>? savedGameWrittenCallback)
    {
        string name = GetCloudSaveID(saveParam.SaveSlot);
        GooglePlayGamesManager.SaveData(name, saveParam.CloudJson!, TimeSpan.FromSeconds(saveParam.PlayTimeInSeconds), $"{name}_{saveParam.Timestamp}", coverPng: null,
            (status, _) => savedGameWrittenCallback?.Invoke(StatusOf(status)));
    }

    /// <summary>After a local save. A copy from a newer build stays: the player may replace it, once he has seen both.</summary>
    public static void SaveUnlessNewer(SaveParam saveParam) => LoadCopy(saveParam.SaveSlot, copy =>
    {
        if (!IsFromNewerBuild(copy)) SaveData(saveParam, null);
        else if (sToldOfNewer.Add(saveParam.SaveSlot))
            Log.Warning($"The copy of slot {saveParam.SaveSlot} comes from a newer version of the game and stays as it is, until you choose in the menu of slots");
    });

    /// <summary>With the files of a slot, whose game was in that condition.</summary>
    public static void DeleteWith(GameCondition game, int slot) => ReadCopy(slot, copy =>
    {
        if (GoesWith(game, copy)) DeleteData(slot, null);
    });

    /// <summary>
    /// Whether a copy is deleted with the slot's files. It stays when it may be all that is left of a damaged game, or is another one, from a
    /// newer build, which the player has not been shown.
    /// </summary>
    public static bool GoesWith(GameCondition game, GameCondition copy) => game switch
    {
        GameCondition.Damaged => false,
        GameCondition.Sound => copy != GameCondition.Newer,
        _ => true,
    };

    /// <summary>What the slot's copy holds. No answer when that can't be told.</summary>
    public static void ReadCopy(int slot, Action<GameCondition> answer) => LoadCopy(slot, copy => answer(CloudGames.ConditionOf(slot, copy)));

    // Whatever changes a copy after a look at it takes the same number of requests, so a late save can't bring a deleted one back.
    private static void LoadCopy(int slot, Action<string> answer) => GooglePlayGamesManager.LoadData(GetCloudSaveID(slot), (status, copy) =>
    {
        if (status == SavedGameRequestStatus.Success) answer(copy!);
    });

    public static void DeleteData(int slot, Action<CloudSaveStatus>? deleteGameCallback) => Delete(GetCloudSaveID(slot), deleteGameCallback);

    /// <summary>The slot's three documents of the older layout; answers for each.</summary>
    public static void DeleteMultipleData(int slot, Action<CloudSaveStatus>? deleteGameCallback)
    {
        foreach (var name in Enum.GetValues<SaveNames>()) Delete(GetCloudSaveMultipleID(name, slot), deleteGameCallback);
    }

    private static void Delete(string document, Action<CloudSaveStatus>? callback) => GooglePlayGamesManager.DeleteData(document, (status, _) => callback?.Invoke(StatusOf(status)));

    public static void FetchAllSavedGameData(Action<CloudSaveStatus, CloudGames?>? fetchAllSavedGameCallback)
    {
        int stops = sStops;
        World.Current.Tasks.Start(new CloudFetch(isStopped: () => stops != sStops).Run(fetchAllSavedGameCallback));
    }

    /// <summary>A running fetch ends after its present request, and a running sign-in answers nobody.</summary>
    public static void StopFetchAllSavedGameData() => sStops++;

    internal static CloudSaveStatus StatusOf(SavedGameRequestStatus status) => status switch
    {
        SavedGameRequestStatus.Success => CloudSaveStatus.Success,
        SavedGameRequestStatus.TimeoutError => CloudSaveStatus.TimeoutError,
        SavedGameRequestStatus.AuthenticationError => CloudSaveStatus.AuthenticationError,
        SavedGameRequestStatus.BadInputError => CloudSaveStatus.BadInputError,
        _ => CloudSaveStatus.InternalError,
    };
}
