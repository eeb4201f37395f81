/*
 * Runs as a coroutine over a list of steps, each of which starts at most one request that it waits
 * for. The steps and the request callbacks talk to Run through mStatus: a request sets it to
 * Searching, its answer sets the outcome, and Run goes on only after Success. Steps reads the
 * single documents first, then, while the setting is missing, the old ones, and only then
 * migrates, since Migrate compares the two. The caller receives either the collected games or the
 * first failure with null.
 */
using static GameStateManager;

/// <summary>
/// Reads the cloud documents of all slots, one request at a time. Once for each installation it also moves what older versions kept, a
/// document for each state, into the slot's single document.
/// </summary>
internal sealed class CloudFetch(Func<bool> isStopped)
{
    private static readonly SaveNames[] sNames = Enum.GetValues<SaveNames>();

    private readonly CloudGames mSingleCloudGameStates = [], mMultipleCloudGameStates = [];
    private CloudSaveStatus mStatus = CloudSaveStatus.Success;   // of the last request; Searching until it has answered

    public IEnumerator<Wait> Run(Action<CloudSaveStatus, CloudGames?>? callback)
    {
        foreach (var step in Steps())
        {
            // A step that sends no request leaves the Success of the one before it, so Run moves
            // on without waiting a frame.
            Try(step);
            while (mStatus == CloudSaveStatus.Searching) yield return Wait.Frame;
            if (mStatus != CloudSaveStatus.Success) callback?.Invoke(mStatus, null);
            if (mStatus != CloudSaveStatus.Success || isStopped()) yield break;
        }
        // Reached only when all steps have succeeded. After a failure or a stop the setting is not
        // written here, so a first migration is tried again by the next fetch.
        World.Current.Settings.Set(CloudSaveManager.PLAYER_PREFS_MULTIPLE_FILES, 1);
        World.Current.Settings.Flush();
        callback?.Invoke(CloudSaveStatus.Success, mSingleCloudGameStates);
    }

    private List<Action> Steps()
    {
        var steps = new List<Action>();
        AddForEachSlot(ReadDocument);
        if (World.Current.Settings.Has(CloudSaveManager.PLAYER_PREFS_MULTIPLE_FILES)) return steps;
        foreach (var name in sNames) AddForEachSlot(slot => ReadOldDocument(name, slot));
        AddForEachSlot(Migrate);
        return steps;

        void AddForEachSlot(Action<int> step)
        {
            for (int i = 1; i <= SAVE_SLOT_AMOUNT; i++)
            {
                // The steps run long after this loop has ended and would share i; each needs its
                // own copy of the slot.
                int slot = i;
                steps.Add(() => step(slot));
            }
        }
    }

    private void Try(Action step)
    {
        try { step(); }
        catch (Exception e)
        {
            Log.Error("fetching the cloud copies", e);
            // Without this, an exception after Searching was set would leave Run waiting forever.
            mStatus = CloudSaveStatus.InternalError;
        }
    }

    private void ReadDocument(int slot) => Read(GetCloudSaveID(slot), text => mSingleCloudGameStates.Take(slot, text));

    private void ReadOldDocument(SaveNames name, int slot) =>
        Read(GetCloudSaveMultipleID(name, slot), text => mMultipleCloudGameStates[name][slot - 1] = text == "" ? null : CloudGames.IfOfSlot(Deserialize(name, text), slot));

    private void Read(string document, Action<string> take)
    {
        // Set before the call, so that an answer that arrives at once isn't overwritten.
        mStatus = CloudSaveStatus.Searching;
        GooglePlayGamesManager.LoadData(document, (status, text) =>
        {
            mStatus = CloudSaveManager.StatusOf(status);
            // Unreadable text turns the Success just stored into InternalError, through Try.
            if (mStatus == CloudSaveStatus.Success) Try(() => take(text!));
        });
    }

    private void Migrate(int slot)
    {
        // Nothing to move without an old time state, and a copy from a newer build must not be
        // overwritten.
        if (mMultipleCloudGameStates[SaveNames.SAVE_TIME][slot - 1] is not GameState_Time old || mSingleCloudGameStates.GameOf(slot).Condition == GameCondition.Newer) return;
        // With equal timestamps the single document wins, and the old ones are only deleted.
        if (mSingleCloudGameStates[SaveNames.SAVE_TIME][slot - 1] is GameState_Time current && current.LastSaveTimestamp >= old.LastSaveTimestamp)
            CloudSaveManager.DeleteMultipleData(slot, null);
        else UploadOldStates(slot);
    }

    private void UploadOldStates(int slot)
    {
        // Migrate has made sure of an old time state, which SaveData needs for the slot and the
        // timestamp. Each state also goes into the fetched games, so the caller sees what was
        // uploaded.
        var states = new Dictionary<SaveNames, AbstractGameState>();
        foreach (var name in sNames)
        {
            // A kind that the old documents lack keeps the state that the slot's document has.
            if ((mMultipleCloudGameStates[name][slot - 1] ?? mSingleCloudGameStates[name][slot - 1]) is { } state) mSingleCloudGameStates[name][slot - 1] = states[name] = state;
        }
        mStatus = CloudSaveStatus.Searching;
        CloudSaveManager.SaveData(states, status =>
        {
            mStatus = status;
            // The old documents go only once their replacement is stored; a failed upload keeps
            // them for another try.
            if (status == CloudSaveStatus.Success) CloudSaveManager.DeleteMultipleData(slot, null);
        });
    }
}
