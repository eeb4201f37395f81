using vorel.Corvane.Characters;

// Writing: one file at a time, in the background.
public static partial class GameStateManager
{
    // Of each slot and state, the newest request that waits for the writer. Older ones hold nothing that it lacks.
    private static readonly Dictionary<(int Slot, SaveNames Name), SaveParam> sWaiting = [];
    // What the disk has refused. It is tried again after the next write that succeeds, and whenever somebody waits for all writes.
    private static readonly Dictionary<(int Slot, SaveNames Name), SaveParam> sRefused = [];
    private static Task? sWriting;
    private static SaveParam sBeingWritten;
    private static bool sHasToldOfFailure;

    public static bool IsSaveThreadRunning => sWriting is { IsCompleted: false };

    /// <summary>Nothing is being written, and nothing waits for it.</summary>
    internal static bool IsEverythingSaved => sWriting is null;

    /// <summary>The disk has refused something, and will lack it when the program ends now.</summary>
    public static bool IsSaveMissing => sRefused.Count > 0;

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
        if (IsChallengePortalScene && name != SaveNames.SAVE_CONFIGURATION)      // settings are no part of the attempt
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
        // A finished write still waits for its frame task here, and with it the requests behind it.
        if (sWriting is not null) sWaiting[(request.SaveSlot, request.SaveName)] = request;
        else StartWriting(request);
    }

    private static void StartWriting(SaveParam request)
    {
        sWaiting.Remove((request.SaveSlot, request.SaveName));
        EvtBeganSave?.Invoke();
        SaveSymbol.ShowAndHide();
        var (files, now) = (Files, WallClock.LocalNow);
        sBeingWritten = request;
        sWriting = Task.Run(() => files.Write(request.SaveName, request.SaveSlot, request.Json, now));
        World.Current.Tasks.Start(WaitForWriting(request, sWriting));
    }

    private static IEnumerator<Wait> WaitForWriting(SaveParam request, Task writing)
    {
        do yield return Wait.Frame;
        while (!FileWork.HasEnded(writing));
        if (sWriting != writing) yield break;                  // somebody could not wait and has finished all of it
        sWriting = null;
        OnWritten(request, writing.Exception?.InnerException);
        EvtEndedSave?.Invoke();
        SaveSymbol.Hide(request.HideSaveIconInstantly);
        if (NextWaiting() is { } next) StartWriting(next);
    }

    /// <summary>The cloud gets its copy also when the disk has failed: it may be the only one.</summary>
    private static void OnWritten(SaveParam request, Exception? failure)
    {
        if (failure is not null) Failed(request, failure);
        else if (sRefused.Count > 0)
        {
            sRefused.Remove((request.SaveSlot, request.SaveName));
            TryRefusedAgain();
        }
        if (request.CloudJson is not null) CloudSaveManager.SaveData(request, null);
    }

    private static void TryRefusedAgain()
    {
        foreach (var (key, request) in sRefused) sWaiting.TryAdd(key, request);
    }

    /// <summary>The change is not on the disk: the next save writes it again. Of a game that the player has left, there may be no other save.</summary>
    private static void Failed(SaveParam request, Exception e)
    {
        var key = (request.SaveSlot, request.SaveName);
        bool isLogged = sRefused.TryGetValue(key, out var refused) && refused.Json == request.Json;
        sRefused[key] = request with { CloudJson = null };
        if (!isLogged) Log.Error($"Slot {request.SaveSlot} could not be saved ({request.SaveName}): {e.Message} The next save tries again; the older saves are still there.");
        if (sActiveSavesState[(int)request.SaveName] is { } state && state.SaveSlot == request.SaveSlot) state.HasChanged = true;
        if (sHasToldOfFailure) return;
        sHasToldOfFailure = true;
        EvtSaveFailed?.Invoke();
    }

    private static SaveParam? NextWaiting()
    {
        for (int slot = 1; slot <= SAVE_SLOT_AMOUNT; slot++)
            foreach (var name in sNames)
                if (sWaiting.TryGetValue((slot, name), out var request)) return request;
        return null;
    }

    /// <summary>Returns when everything that was asked for is on the disk, or was refused once more: before the program ends, or a slot is read or deleted.</summary>
    public static void FinishWriting()
    {
        if (sWriting is not null) OnWritten(sBeingWritten, FailureOf(sWriting.GetAwaiter().GetResult));
        sWriting = null;
        TryRefusedAgain();
        while (NextWaiting() is { } request)
        {
            sWaiting.Remove((request.SaveSlot, request.SaveName));
            OnWritten(request, FailureOf(() => Files.Write(request.SaveName, request.SaveSlot, request.Json, WallClock.LocalNow)));
        }
    }

    private static Exception? FailureOf(Action write)
    {
        try { write(); }
        catch (Exception e) { return e; }
        return null;
    }

    /// <summary>
    /// Whoever leaves goes on from his last buoy, but keeps what he holds and has set. Films and defeats decide themselves what stays, and
    /// the first lessons begin anew with their room.
    /// </summary>
    private static void SaveBeforeLeaving()
    {
        if (!HasGameAssigned) return;
        MiniMap.Instance.Alive()?.MiniMapInfo.StoreNews();
        var hero = MainCharacter.Instance;
        bool isLearning = World.Current.Find<Level_Tutorial>() is { IsOver: false };
        if (hero && !hero.IsDead && !isLearning) SaveAll();
        else Save(SaveNames.SAVE_CONFIGURATION);
    }

    /// <summary>Called when the program ends.</summary>
    public static void SaveBeforeQuitting()
    {
        SaveBeforeLeaving();
        FinishWriting();
    }
}
