// What is saved, and when. SaveWriter brings it to the disk.
public static partial class GameStateManager
{
    private static SaveWriter sWriter = NewWriter();
    private static readonly HashSet<SaveNames> sRefused = [];
    private static bool sHasToldOfFailure;

    public static bool IsSaveThreadRunning => sWriter.IsWriting;

    /// <summary>Nothing is being written, and nothing waits for it.</summary>
    internal static bool IsEverythingSaved => sWriter.IsIdle;

    /// <summary>The disk has refused the last save of some state, and will lack it when the program ends now.</summary>
    public static bool IsSaveMissing => sRefused.Count > 0;

    /// <summary>Whether the player who leaves now keeps his progress. Settings and play time are kept anyway.</summary>
    public static Func<bool> KeepsProgressWhenLeaving { get; set; } = () => true;

    private static SaveWriter NewWriter()
    {
        var writer = new SaveWriter(() => Files);
        writer.Began += () =>
        {
            EvtBeganSave?.Invoke();
            ControllerHUD.Instance.Alive()?.SaveSymbol.ShowAndHide();
        };
        writer.Ended += OnWritten;
        return writer;
    }

    /// <summary>Saves one state and the play time, if they have changed.</summary>
    public static void Save(SaveNames name, bool hideSaveIconInstantly = false)
    {
        if (ActiveGameStateTime is not { } time) return;
        time.UpdatePlaytime();
        var documents = new Dictionary<SaveNames, string>();
        InternalSave(name, documents, hideSaveIconInstantly);
        if (name != SaveNames.SAVE_TIME) InternalSave(SaveNames.SAVE_TIME, documents, hideSaveIconInstantly);
    }

    public static void SaveAll(bool hideSaveIconInstantly = false)
    {
        if (ActiveGameStateTime is not { } time) return;
        time.UpdatePlaytime();
        var documents = new Dictionary<SaveNames, string>();
        foreach (var name in sNames) InternalSave(name, documents, hideSaveIconInstantly);
    }

    /// <param name="documents">What this save has written so far; the cloud copy takes it from there.</param>
    private static void InternalSave(SaveNames name, Dictionary<SaveNames, string> documents, bool hideSaveIconInstantly)
    {
        if (sActiveSavesState[(int)name] is not { } state) return;
        if (IsChallengePortalScene)
        {
            state.HasChanged = false;
            return;
        }
        if (!state.HasChanged || isOnNoSaveArea) return;
        state.HasChanged = false;
        documents[name] = Serialize(state);
        string? cloud = name == SaveNames.SAVE_TIME ? JoinForCloud(sNames, other => documents.GetValueOrDefault(other) ?? Serialize(sActiveSavesState[(int)other]!)) : null;
        TrySave(ParamOf(name, state, documents[name], ActiveGameStateTime!, cloud, hideSaveIconInstantly));
    }

    private static SaveParam ParamOf(SaveNames name, AbstractGameState state, string document, GameState_Time time, string? cloud, bool hideSaveIconInstantly) =>
        new(state.SaveSlot, name, document, cloud, time.TimestampString, time.PlayTimeInSeconds, hideSaveIconInstantly);

    /// <summary>Writes given states as they are, changed or not: for a player who has chosen between two copies.</summary>
    public static void SaveAllLocal(IReadOnlyDictionary<SaveNames, AbstractGameState> states, bool hideSaveIconInstantly = false)
    {
        var time = (GameState_Time)states[SaveNames.SAVE_TIME];
        foreach (var (name, state) in states) TrySave(ParamOf(name, state, Serialize(state), time, null, hideSaveIconInstantly));
    }

    public static void TrySave(SaveParam request)
    {
        if (request.SaveSlot == NO_SLOT) return;
        if (request.SaveSlot is < 1 or > SAVE_SLOT_AMOUNT)
        {
            Log.Error($"<color=red><b>ERROR: </b></color>{request.SaveSlot} - there are the slots 1 to {SAVE_SLOT_AMOUNT}");
            return;
        }
        sWriter.Write(request);
    }

    /// <summary>The cloud gets its copy also when the disk has failed: it may be the only one.</summary>
    private static void OnWritten(SaveParam request, Exception? failure)
    {
        if (failure is null) sRefused.Remove(request.SaveName);
        else TellOfFailure(request, failure);
        if (request.CloudJson is not null) CloudSaveManager.SaveUnlessNewer(request);
        EvtEndedSave?.Invoke();
        ControllerHUD.Instance.Alive()?.SaveSymbol.Hide(request.HideSaveIconInstantly);
    }

    /// <summary>The change is not on the disk: the next save writes it again.</summary>
    private static void TellOfFailure(SaveParam request, Exception failure)
    {
        Log.Error($"Slot {request.SaveSlot} could not be saved ({request.SaveName}): {failure.Message} The older saves are still there, and the next save tries again.");
        sRefused.Add(request.SaveName);
        if (sActiveSavesState[(int)request.SaveName] is { } state && state.SaveSlot == request.SaveSlot) state.HasChanged = true;
        if (sHasToldOfFailure) return;
        sHasToldOfFailure = true;
        EvtSaveFailed?.Invoke();
    }

    /// <summary>Returns when everything that was asked for is on the disk, or was refused: before the program ends, or a slot is read or deleted.</summary>
    public static void FinishWriting() => sWriter.Finish();

    /// <summary>Whoever leaves goes on from his last buoy, but keeps what he holds and has set.</summary>
    private static void SaveBeforeLeaving()
    {
        if (!HasGameAssigned) return;
        if (KeepsProgressWhenLeaving())
        {
            EvtWillLeave?.Invoke();
            SaveAll();
        }
        else Save(SaveNames.SAVE_CONFIGURATION);
    }

    /// <summary>Called when the program ends.</summary>
    public static void SaveBeforeQuitting()
    {
        SaveBeforeLeaving();
        FinishWriting();
    }
}
