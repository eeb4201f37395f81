using vorel.Corvane.Characters;

/// <summary>
/// Sends waves of enemies, and is solved when all are beaten and the quest items that they drop are picked up. It counts nobody: enemies
/// report to their wave, waves to it, and it to its gates. In a scene it takes all enemies of its room that have a "wave".
/// </summary>
public abstract class AbstractPuzzleSummon : Behaviour, IObjectProgression
{
    private const float TIME_BETWEEN_WAVES = 1.5f, GATES_DELAY = 0.3f, START_REPORT_DELAY = 0.01f;        // seconds
    private const float MUSIC_FADE = 0.5f, MUSIC_GAP = 0.6f;                                             // seconds

    private readonly List<Puzzle_ChallengeRoom_Wave> mWaves = [];
    private SchedulePayload? mWavePayload;
    private int mQuestItemAmount, mQuestItemReceived;
    private bool mStatusClear;
    private bool mIsSolvedBehindPortal;                  // there the saved game remembers nothing

    /// <summary>The first wave comes.</summary>
    public event Action<AbstractPuzzleSummon>? OnChallengeRoomStarted;

    [Content("they go for the hero as soon as they stand")] public bool StartAggressiveEnemies { get; set; } = true;

    /// <summary>Comes back when the room is clear: a special enemy has brought its own.</summary>
    public AudioID? MusicID { get; set; }

    /// <summary>From 1; 0 before the first.</summary>
    public int CurrentWave { get; private set; }

    public IReadOnlyList<Puzzle_ChallengeRoom_Wave> Waves => mWaves;
    public int NumberOfWaves => mWaves.Count;
    public Warner Warner => Find<Warner>()!;
    public ObjectProgressionConfiguration ObjectProgression => Find<ObjectProgressionConfiguration>()!;
    public Puzzle_ChallengeRoom_EnemiesParent? EnemiesParent => FindBelow<Puzzle_ChallengeRoom_EnemiesParent>();
    public bool IsSolved => mIsSolvedBehindPortal || ObjectProgression.IsCompleted;

    protected Warnable Warnable => Find<Warnable>()!;

    /// <summary>Summons that something else starts have none.</summary>
    protected bool IsTriggerArmed
    {
        get => Find<Collider>() is { Enabled: true };
        set => Find<Collider>()?.Enabled = value;
    }

    // ---- lifetime

    protected override void OnCreated()
    {
        Find<BaseObjectLifetimeController>()?.RemoveOriginalStatesOfRendereresAndBehaviours();      // enemies and gates below it sleep by themselves
        Object.FindAllBelow(mWaves, inactiveToo: true);
        Warnable.WarnableClearStateChanged += HandleWarnableClearStateChanged;
        World.SceneLoaded += HandleSceneLoaded;
    }

    // Only now do the dungeon gates know their records; no gate has looked at this one's yet.
    private void HandleSceneLoaded(string scene)
    {
        World.SceneLoaded -= HandleSceneLoaded;
        RefreshCompleteProgress();
    }

    protected override void OnFirstFrame()
    {
        if (IsSolved) this.After(START_REPORT_DELAY, () => Warner.ChangeClearState(true));
    }

    protected override void OnDestroyed()
    {
        World.SceneLoaded -= HandleSceneLoaded;
        InventoryManager.EvtItemReceived -= HandleItemReceived;
    }

    /// <summary>A solved room has its first wave back, as ordinary enemies.</summary>
    public virtual void CompleteObjectProgression()
    {
        IsTriggerArmed = false;
        StartChallengeRoom();
    }

    // ---- the hero comes

    protected override void OnTriggerEntered(Touch touch)
    {
        if (!IsTriggerArmed || touch.Other.Hero() is null) return;
        if (IsSolved)
        {
            OnTriggerEnterWhenCompleted();
            return;
        }
        mQuestItemAmount = GetQuestItemAmount();
        InventoryManager.EvtItemReceived += HandleItemReceived;
        OnTriggerEnterWhenPuzzleNotSolved();
    }

    protected virtual void OnTriggerEnterWhenPuzzleNotSolved() => IsTriggerArmed = false;
    protected virtual void OnTriggerEnterWhenCompleted() { }

    public virtual void StartChallengeRoom()
    {
        OnChallengeRoomStarted?.Invoke(this);
        StartWave(CurrentWave = 1);
    }

    protected virtual void StartWave(int wave) => Summon(wave, StartAggressiveEnemies && !IsSolved, IsSolved);

    /// <summary>Past the last wave there is nothing left to beat.</summary>
    protected void Summon(int wave, bool startAggressive, bool isSolved)
    {
        if (wave <= mWaves.Count) mWaves[wave - 1].SummonEnemies(startAggressive, isSolved);
        else HandleWarnableClearStateChanged(true);
    }

    // ---- winning

    protected virtual void HandleWarnableClearStateChanged(bool statusClear)
    {
        mStatusClear = statusClear;
        if (IsSolved) return;
        if (statusClear) TrySolve();
        else if (CurrentWave > 0) ScheduleNextWave();            // before the start, a dungeon gate may report an enemy of an earlier visit
    }

    private void ScheduleNextWave()
    {
        CurrentWave++;
        mWavePayload?.Stop();
        mWavePayload = this.After(TIME_BETWEEN_WAVES, () =>
        {
            if (MainCharacter.Instance.Alive() is not { IsDying: true }) StartWave(CurrentWave);     // nobody makes an entrance before a corpse
        });
    }

    private void HandleItemReceived(AbstractItem item, int amount)
    {
        if (item is not Item_Quest) return;
        mQuestItemReceived++;
        if (mStatusClear) TrySolve();
    }

    private void TrySolve()
    {
        RestoreMusic();
        if (mQuestItemReceived >= mQuestItemAmount) OnPuzzleSummonSolved();
    }

    /// <summary>A second entrance finds the music of the first.</summary>
    public void ChangeMusicAfterStatusClear(AudioID music) => MusicID ??= music;

    protected void RestoreMusic()
    {
        if (MusicID is not { } music) return;
        AudioManager.StopMusic(MUSIC_FADE);
        this.After(MUSIC_GAP, () => AudioManager.PlayMusic(music));
    }

    public void OnPuzzleSummonSolved()
    {
        InventoryManager.EvtItemReceived -= HandleItemReceived;
        ObjectProgression.CompleteProgress();
        mIsSolvedBehindPortal = GameStateManager.IsChallengePortalScene;
        IsTriggerArmed = false;
        this.After(GATES_DELAY, () =>
        {
            Warner.ChangeClearState(true);
            if (FindBelow<ISpecialEnemy>(inactiveToo: true) is not null) GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
        });
    }

    // ---- what quests and dungeon gates need of its enemies

    /// <summary>Of those that the hero has never had.</summary>
    public int GetQuestItemAmount() => mWaves.Sum(wave => wave.GetQuestItemAmount());

    public List<DropDetails> GetOwnQuestItems()
    {
        var items = new List<DropDetails>();
        foreach (var wave in mWaves) items.AddRange(wave.GetQuestItems());
        return items;
    }

    /// <summary>A room whose enemies are still needed is fought again; one whose enemies have all served is solved.</summary>
    public void RefreshCompleteProgress()
    {
        var items = GetOwnQuestItems();
        bool? areLightsLit = AreDungeonLightsLit();
        if (items.Count == 0 && areLightsLit is null) return;
        bool isDone = areLightsLit != false && items.TrueForAll(drop => IsQuestItemDone(drop.ItemAmount.Item));
        if (isDone == IsSolved) return;
        if (isDone) ObjectProgression.CompleteProgress();
        else ObjectProgression.RemoveProgress();
    }

    /// <summary>A key that the hero no longer has is in its gate, and has served.</summary>
    private static bool IsQuestItemDone(AbstractItem item)
    {
        if (GameStateManager.ActiveGameState is not { } game || !InventoryManager.FoundItem(item)) return false;
        if (game.CompletedQuests.Exists(quest => TaskThatCollects(quest, item) is not null)) return true;
        foreach (var progress in game.ActiveQuestProgresses)
            if (TaskThatCollects(progress.Data, item) is { } task) return progress.IsCurrentTaskComplete(task) && (item is Item_Key || InventoryManager.AmountOfItem(item) > 0);
        return false;
    }

    private static TaskData? TaskThatCollects(QuestData quest, AbstractItem item) => quest.Tasks.First(task => task is TaskCollectData collect && collect.ItemToCollect.Item == item);

    /// <summary>Null if no dungeon gate waits for any of its enemies.</summary>
    private bool? AreDungeonLightsLit()
    {
        var gates = new List<Gate_Dungeon>();
        World.FindAll(gates);
        bool? areLit = null;
        foreach (var gate in gates)
            foreach (var enemy in gate.Warnable.ElementsNeededToClear)
                if (enemy.FindAbove<AbstractPuzzleSummon>() == this) areLit = areLit != false && gate.VerifyIfElementIsCompleted(enemy);
        return areLit;
    }

    // ---- content

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<Warnable>() is null || Find<Warner>() is null || Find<ObjectProgressionConfiguration>() is null)
            complain("a fight needs a Warnable, a Warner and an ObjectProgressionConfiguration");
    }

    protected override void OnPlaced(Action<string> complain) => Warnable.SetElements(GatherEnemies(AddChild<Puzzle_ChallengeRoom_EnemiesParent>(Object, "enemies")));

    /// <summary>Hangs its enemies below <paramref name="parent"/>, and answers with what it waits for.</summary>
    protected virtual List<SceneObject> GatherEnemies(SceneObject parent)
    {
        var waves = new List<SceneObject>();
        foreach (var enemies in WaveMember.Gather(Object))
        {
            var wave = AddChild<Puzzle_ChallengeRoom_Wave>(parent, $"wave {waves.Count + 1}");
            wave.Add<Warner>();
            foreach (var enemy in enemies) enemy.SetParent(wave);
            wave.Add<Warnable>().SetElements(enemies);
            waves.Add(wave);
        }
        return waves;
    }

    protected static SceneObject AddChild<T>(SceneObject parent, string name) where T : Component, new()
    {
        var child = new SceneObject(name);
        child.SetParent(parent, keepPlace: false);
        child.Add<T>();
        return child;
    }
}

/// <summary>Marks what holds the waves of a fight.</summary>
public sealed class Puzzle_ChallengeRoom_EnemiesParent : Behaviour;

/// <summary>Calls enemies in when an element reports for the first time. No gate falls, and it counts as solved at once.</summary>
public sealed class Puzzle_WarnerSummon : AbstractPuzzleSummon
{
    private const float START_DELAY = 0.05f;                     // seconds

    [Content("a button or lever; without one, the hero's coming starts it")] private Warner? _warnerElementToStartChallengeRoom;

    private bool mFirstTimeCompleted;

    private bool WasElementEverUsed => _warnerElementToStartChallengeRoom && _warnerElementToStartChallengeRoom.Find<ObjectProgressionConfiguration>() is { IsSaved: true };

    protected override void OnCreated()
    {
        _warnerElementToStartChallengeRoom.Alive()?.ClearStateChanged += HandleClearStateChangedToStartChallengeRoom;
        base.OnCreated();
    }

    protected override void OnFirstFrame()
    {
        if (WasElementEverUsed && !IsSolved) CompleteObjectProgression();
        base.OnFirstFrame();
    }

    private void HandleClearStateChangedToStartChallengeRoom(Warner warner, bool statusClear)
    {
        if (!statusClear || IsSolved || WasElementEverUsed) return;
        mFirstTimeCompleted = true;
        this.After(START_DELAY, Begin);
    }

    protected override void OnTriggerEnterWhenPuzzleNotSolved()
    {
        base.OnTriggerEnterWhenPuzzleNotSolved();
        Begin();
    }

    private void Begin()
    {
        StartChallengeRoom();
        HandleWarnableClearStateChanged(true);
    }

    protected override void StartWave(int wave) => Summon(wave, mFirstTimeCompleted && StartAggressiveEnemies, isSolved: !mFirstTimeCompleted);
}

/// <summary>Calls enemies in when quests have come to a point.</summary>
public sealed class Puzzle_QuestSpawn : AbstractPuzzleSummon
{
    [Content] private QuestPoint _questPoint = null!;

    protected override void OnCreated()
    {
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
        base.OnCreated();
    }

    // Also without news: whoever has lost what they drop finds them again with the scene.
    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        TryBegin();
    }

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
        base.OnDestroyed();
    }

    private void HandleAnyQuestUpdated(QuestProgress progress) => TryBegin();

    private void TryBegin()
    {
        if (IsSolved || !_questPoint.HasMetConditions(checkIfPassCondition: false)) return;
        StartChallengeRoom();
        HandleWarnableClearStateChanged(true);
    }
}
