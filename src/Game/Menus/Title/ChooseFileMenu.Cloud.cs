using static GameStateManager;
using SlotStates = System.Collections.Generic.Dictionary<GameStateManager.SaveNames, AbstractGameState>;

// Synchronising the slots with their cloud copies. What exists in one place only is copied to the other; what differs is left to the player.
public sealed partial class ChooseFileMenu
{
    // Seconds until the player may cancel.
    private const int FETCH_GAMES_TIMEOUT = 10, FETCH_GAMES_TIMEOUT_MULTIPLE_FILES = 25;
    private const float EVERY_FRAME = 0.001f;                    // seconds
    private const float SEEN_FOR = 0.5f;                         // seconds: a folder answers at once, and the press would seem to do nothing

    [Content("shown once the player is signed in")] private SelectableButton _cloudSyncButton = null!;
    [Content("covers the menu while the cloud is asked")] private SceneObject _loadingScreen = null!;
    [Content("its way out")] private SelectableButton _cancelButton = null!;
    [Content("its countdown")] private UiText _counterCloudSync = null!;

    // Of the last fetch, slot 1 first.
    private readonly SlotGame[] mCloudGames = new SlotGame[SAVE_SLOT_AMOUNT], mLocalGames = new SlotGame[SAVE_SLOT_AMOUNT];
    private readonly HashSet<int> mDeletedSinceFetch = [];
    private CloudSaveStatus mCloudSyncStatus;
    private SchedulePayload? mCountdown;
    private float mSecondsLeft;
    private double mFetchBegan;

    public bool CanSync => _cloudSyncButton.Object.Active;
    public bool IsSyncShown => _loadingScreen.Active;

    private void SignIn() => CloudSaveManager.Authenticate(status =>
    {
        _cloudSyncButton.Object.Active = status == CloudSaveStatus.Success;
        UpdateLabel();
        if (!CanSync) ShowCloudError();
    });

    protected override void OnDestroyed() => CloudSaveManager.StopFetchAllSavedGameData();

    /// <summary>Begins to synchronise, or takes up what was cancelled: that fetch has gone on.</summary>
    public void CloudSync()
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        SelectableUtils.InterpretMessage(_cloudSyncButton, SelectableUtils.SelectableMessages.Reset);
        ShowOverlay(true);
        if (mCloudSyncStatus == CloudSaveStatus.None) FetchCloudSavedGames();
        else if (mCloudSyncStatus != CloudSaveStatus.Searching) FinishSync();
    }

    public void OnClickCancel()
    {
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        SelectableUtils.InterpretMessage(_cancelButton, SelectableUtils.SelectableMessages.Reset);
        ShowOverlay(false);
        LoadLocalSlots();
    }

    private void ProcessOverlayInput()
    {
        if (_cancelButton.Object.Active && (Hears("BACK") || Hears("PAUSE"))) OnClickCancel();
    }

    private void ShowOverlay(bool isShown) => (_loadingScreen.Active, _buttonHolder.Active) = (isShown, !isShown);

    /// <summary>What a fetch has read of the slot, or is reading, must not bring it back.</summary>
    public void OnSlotDeleted(int slot) => mDeletedSinceFetch.Add(slot);

    // ---- fetching

    private void FetchCloudSavedGames()
    {
        (mCloudSyncStatus, mFetchBegan) = (CloudSaveStatus.Searching, Clock.Now);
        mDeletedSinceFetch.Clear();
        FinishWriting();                                         // so that the last save's upload is ahead of the fetch
        StartCountdown(World.Settings.Has(CloudSaveManager.PLAYER_PREFS_MULTIPLE_FILES) ? FETCH_GAMES_TIMEOUT : FETCH_GAMES_TIMEOUT_MULTIPLE_FILES);
        CloudSaveManager.FetchAllSavedGameData(OnFetched);
    }

    private void StartCountdown(int seconds)
    {
        mSecondsLeft = seconds;
        _cancelButton.Object.Active = false;
        _counterCloudSync.Object.Active = true;
        _counterCloudSync.Text = $"({seconds})";
        mCountdown = this.Every(EVERY_FRAME, CountDown);
    }

    private void CountDown()
    {
        float shown = MathF.Ceiling(mSecondsLeft);
        mSecondsLeft -= Clock.Delta;
        if (mSecondsLeft < 0)
        {
            StopCountdown();
            _cancelButton.Object.Active = true;
        }
        else if (MathF.Ceiling(mSecondsLeft) != shown) _counterCloudSync.Text = $"({MathF.Ceiling(mSecondsLeft)})";
    }

    private void StopCountdown()
    {
        mCountdown?.Stop();
        mCountdown = null;
        _counterCloudSync.Object.Active = false;
    }

    private void OnFetched(CloudSaveStatus status, CloudGames? fetched)
    {
        if (IsDestroyed) return;                                 // a failure is reported even to one who has stopped the fetch
        mCloudSyncStatus = status;
        StopCountdown();
        Log.Info($"<color=green>FetchAllSavedGameData status: </color>{status}");
        if (fetched is not null) Log.Info($"<color=green>slotDatas.Count: </color>{fetched.Count}");
        for (int i = 0; i < SAVE_SLOT_AMOUNT; i++) mCloudGames[i] = fetched?.GameOf(i + 1) ?? default;
        this.After((float)Math.Max(0, mFetchBegan + SEEN_FOR - Clock.Now), () => { if (IsSyncShown) FinishSync(); });
    }

    // ---- settling

    private void FinishSync()
    {
        bool hasSucceeded = mCloudSyncStatus == CloudSaveStatus.Success;
        mCloudSyncStatus = CloudSaveStatus.None;
        ShowOverlay(false);
        if (hasSucceeded) ResolveCloudFilesConflicts();
        else
        {
            ShowCloudError();
            LoadLocalSlots();
        }
    }

    private static void ShowCloudError() =>
        ConfirmationView.Instance.OpenView(Text("ERROR"), Text(OnlineServices.CloudKey("CANT_LOAD_CLOUDSAVE_GAMES")), Text("BUTTON_OK"), null, true);

    private void ResolveCloudFilesConflicts()
    {
        for (int i = 0; i < SAVE_SLOT_AMOUNT; i++)
        {
            if (mDeletedSinceFetch.Contains(i + 1)) mCloudGames[i] = default;
            mLocalGames[i] = Read(i + 1);
            Log.Info($"<color=green><b> -=-=-=-=-=- i: {i} -=-=-=-=-=- </b></color>");
            Resolve(Slots[i], mLocalGames[i], mCloudGames[i]);
        }
    }

    private void Resolve(SaveSlotContainer card, SlotGame local, SlotGame cloud)
    {
        bool isHere = local.Condition != GameCondition.Absent, isThere = cloud.Condition != GameCondition.Absent;
        Log.Info($"<color=green><b>{(isHere ? isThere ? "Os dois slots estão com saves" : "Slot local com save" : isThere ? "Slot da nuvem com save" : "Os dois slots estão vazios")}</b></color>");
        if (local.States is { } here && cloud.States is { } there && SaveTimeOf(here) == SaveTimeOf(there))
        {
            if (!card.LoadData(there, showTrashCan: true)) card.LoadData(card.SlotNumber);
        }
        else if (local.States is { } onlyHere && !isThere) KeepLocal(card, onlyHere);
        else if (cloud.States is { } onlyThere && !isHere) KeepCloud(card, onlyThere);
        else if (local.States is not null || cloud.States is not null) card.HighlightConflictingSlot();
        else card.ShowUnreadable(local.Condition > cloud.Condition ? local.Condition : cloud.Condition);
    }

    private static DateTime SaveTimeOf(SlotStates states) => ((GameState_Time)states[SaveNames.SAVE_TIME]).LastSaveTimestamp;

    /// <summary>Shows the game on its card, and replaces the cloud copy with it.</summary>
    public void KeepLocal(SaveSlotContainer card, SlotStates states)
    {
        if (!card.LoadData(states, showTrashCan: true)) return;
        CloudSaveManager.SaveData(states, status =>
        {
            if (card && status != CloudSaveStatus.Success) ShowCloudError();
        });
    }

    /// <summary>Shows the game on its card, and writes it to the slot's files.</summary>
    public static void KeepCloud(SaveSlotContainer card, SlotStates states)
    {
        if (card.LoadData(states, showTrashCan: true)) SaveAllLocal(states);
    }

    private void OpenConflict(SaveSlotContainer card)
    {
        int index = Slots.IndexOf(card);
        MainMenuManager.Instance.GetMenu<ConflictingSlots>()!.Fill(card.SlotNumber, mLocalGames[index], mCloudGames[index]);
        GoTo<ConflictingSlots>(new ChosenSlotDatapack(card));
    }
}
