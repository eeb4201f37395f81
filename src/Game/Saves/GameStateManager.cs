/// <summary>
/// Owns the three states of the slot that is played, and moves them to and from the disk. A save makes the document at once and
/// writes it on another thread; of what is asked for meanwhile, only the newest is written.
/// </summary>
public static partial class GameStateManager
{
    public enum SaveNames { SAVE_GAMEPLAY = 0, SAVE_CONFIGURATION = 1, SAVE_TIME = 2 }

    public const int SAVE_SLOT_AMOUNT = 3;

    /// <summary>Of a game that is only tried out: none of it is saved.</summary>
    public const int NO_SLOT = 0;

    private const string SAVE_FOLDER = "Saves";
    public const string CHALLENGE_MARK = "ChallengeEntered";       // a setting that the challenge portal leaves behind

    private static readonly Type[] sStateTypes = [typeof(GameState), typeof(GameState_Config), typeof(GameState_Time)];
    private static readonly SaveNames[] sNames = Enum.GetValues<SaveNames>();
    private static readonly AbstractGameState?[] sActiveSavesState = new AbstractGameState?[sNames.Length];

    static GameStateManager() => ProcessState.OnReset(() =>
    {
        FinishWriting();
        sWriter = NewWriter();
        Array.Clear(sActiveSavesState);
        sRefused.Clear();
        HasGameAssigned = IsChallengePortalScene = isOnNoSaveArea = sHasToldOfFailure = false;
        EvtBeganSave = EvtEndedSave = EvtSaveFailed = EvtNewSaveAssigned = EvtWillLeave = EventEndedPlaySession = null;
    });

    public static event Action? EvtBeganSave;
    public static event Action? EvtEndedSave;
    /// <summary>Once in a play session, however many writes fail.</summary>
    public static event Action? EvtSaveFailed;
    /// <summary>Another game is played now: whatever shows money, maps or quests looks again.</summary>
    public static event Action? EvtNewSaveAssigned;
    /// <summary>The player leaves, and what he has is saved: whoever writes into the game only now and then does it now.</summary>
    public static event Action? EvtWillLeave;
    public static event Action? EventEndedPlaySession;

    /// <summary>From the choice of a slot to the return to the title.</summary>
    public static bool HasGameAssigned { get; private set; }

    /// <summary>The title menu is open. What may be saved depends on <see cref="HasGameAssigned"/> alone.</summary>
    public static bool IsOnMenu => World.Current.SceneName == Constants.SceneNames.MAIN_MENU;

    /// <summary>What changes in the challenge portal isn't saved, unless it changes again afterwards.</summary>
    public static bool IsChallengePortalScene { get; set; }

    /// <summary>The hero stands where nothing is saved; changes wait until he has left.</summary>
    public static bool isOnNoSaveArea;

    public static bool IsLoading => false;

    /// <summary>Null before the first game was chosen.</summary>
    public static GameState? ActiveGameState
    {
        get => GetSaveSate<GameState>(SaveNames.SAVE_GAMEPLAY);
        internal set => sActiveSavesState[(int)SaveNames.SAVE_GAMEPLAY] = value;
    }
    public static GameState_Config? ActiveGameStateConfig => GetSaveSate<GameState_Config>(SaveNames.SAVE_CONFIGURATION);
    public static GameState_Time? ActiveGameStateTime => GetSaveSate<GameState_Time>(SaveNames.SAVE_TIME);

    public static T? GetSaveSate<T>(SaveNames name) where T : AbstractGameState => sActiveSavesState[(int)name] as T;

    private static SaveFiles Files => new(World.Current.Data.In(SAVE_FOLDER));

    public static string SAVE_PATH => Files.Folder;

    /// <param name="difficulty">Its place in the list of difficulties.</param>
    public static Dictionary<SaveNames, AbstractGameState> NewGame(int slot, int difficulty = 1) => new()
    {
        [SaveNames.SAVE_GAMEPLAY] = new GameState(slot),
        [SaveNames.SAVE_CONFIGURATION] = new GameState_Config(slot, difficulty),
        [SaveNames.SAVE_TIME] = new GameState_Time(slot),
    };

    /// <summary>Makes a loaded or new game the one that is played.</summary>
    public static void AssignGameState(IReadOnlyDictionary<SaveNames, AbstractGameState> states)
    {
        foreach (var name in sNames)
        {
            sActiveSavesState[(int)name] = states[name];
            states[name].OnGameStateAssigned();
        }
        HasGameAssigned = true;
        sHasToldOfFailure = false;
        EvtNewSaveAssigned?.Invoke();
    }

    /// <summary>A new game that is only tried out.</summary>
    public static void BeginUnsavedGame() => AssignGameState(NewGame(NO_SLOT));

    public static void EndPlaySession()
    {
        sHasToldOfFailure = false;                              // no later save would make up for this one
        SaveBeforeLeaving();
        HasGameAssigned = false;
        EventEndedPlaySession?.Invoke();
    }

    /// <summary>The newest sound states of a slot; null when <see cref="Read"/> finds no sound game.</summary>
    public static Dictionary<SaveNames, AbstractGameState>? Load(int slot) => Read(slot).States;

    /// <summary>
    /// What the slot's files hold. A game needs only its gameplay state: a lost configuration or play time takes its defaults, as a damaged
    /// slot can only be deleted. Reading never changes or deletes a file.
    /// </summary>
    public static SlotGame Read(int slot)
    {
        FinishWriting();                                        // or the title would show, and go on from, the save before the last
        World.Current.Data.Settings.Delete(CHALLENGE_MARK);
        var game = ReadNewest(SaveNames.SAVE_GAMEPLAY, slot, out bool isNewer);
        if (isNewer && game is not null) ReadNewest(SaveNames.SAVE_TIME, slot, out isNewer);      // a newer build writes both: one alone has a wrong bit
        if (isNewer) return new(GameCondition.Newer);
        if (game is null) return new(HasFiles(slot) ? GameCondition.Damaged : GameCondition.Absent);
        var states = NewGame(slot);
        states[SaveNames.SAVE_GAMEPLAY] = game;
        foreach (var name in (SaveNames[])[SaveNames.SAVE_CONFIGURATION, SaveNames.SAVE_TIME])
            if (ReadNewest(name, slot, out _) is { } state) states[name] = state;
        return new(GameCondition.Sound, states);
    }

    /// <summary>Whether a game was ever saved there, readable or not.</summary>
    public static bool HasFiles(int slot) => Files.GetAllSaveFiles(SaveNames.SAVE_GAMEPLAY, slot).Length > 0;

    /// <param name="isNewer">A newer build has saved since.</param>
    private static AbstractGameState? ReadNewest(SaveNames name, int slot, out bool isNewer)
    {
        isNewer = false;
        foreach (string file in Files.GetAllSaveFiles(name, slot).Reverse())
        {
            if (TryRead(name, () => SaveFiles.Read(file), $"The save {Path.GetFileName(file)} is passed over; the menu of slots may bring it back from its copy", out bool isOfNewerBuild) is { } state)
            {
                state.SaveSlot = slot;                          // the file's name counts: players copy a slot by renaming its files
                return state;
            }
            isNewer |= isOfNewerBuild;
        }
        return null;
    }

    /// <summary>A state from its document; null when it isn't sound.</summary>
    public static AbstractGameState? Deserialize(SaveNames name, string text) => TryRead(name, () => text, $"A document of {name} can't be read", out _);

    private static AbstractGameState? TryRead(SaveNames name, Func<string> text, string complaint, out bool isNewer)
    {
        isNewer = false;
        try { return StateReader.Read(sStateTypes[(int)name], text()); }
        catch (Exception e)
        {
            isNewer = e is NewerBuildException;
            Log.Warning($"{complaint}: {e.Message}");
            return null;
        }
    }

    public static string Serialize(AbstractGameState state) => StateDocument.Write(state);

    /// <summary>False when files of the slot are still there. The cloud copy goes with them, as far as <see cref="CloudSaveManager.GoesWith"/> allows.</summary>
    public static bool DeleteData(int slot)
    {
        var condition = Read(slot).Condition;
        try { Files.Delete(slot); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Slot {slot} could not be deleted: {e.Message}");
            return false;
        }
        CloudSaveManager.DeleteWith(condition, slot);
        return true;
    }
}
