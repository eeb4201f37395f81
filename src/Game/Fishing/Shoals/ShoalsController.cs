/// <summary>Gives the shoals of a level their saved records: the local ones, the one of the lesson, and those of a running tournament.</summary>
public sealed class ShoalsController : Behaviour
{
    public const int MAX_USED_SHOALS_PER_REGION = 4;

    [Content("local shoals are there from its beginning on")] private QuestData _fishTutorialQuest = null!;

    private readonly List<Puzzle_Shoal> mShoals = [], mShoalsFinished = [];
    private bool mHasSpawnedLocalShoals;

    static ShoalsController() => ProcessState.OnReset(() => Instance = null);

    /// <summary>Null in scenes without shoals.</summary>
    public static ShoalsController? Instance { get; private set; }

    /// <summary>All spots of the scene, whether a shoal is there today or not.</summary>
    public IReadOnlyList<Puzzle_Shoal> Shoals => mShoals;
    public MapRegion MapRegion { get; private set; }

    private static GameState Game => GameStateManager.ActiveGameState!;

    protected override void OnCreated()
    {
        World.FindAll(mShoals);
        if (mShoals.Count == 0) return;
        Instance = this;
        MapRegion = AreaData.FindAreaBySceneName(World.SceneName)?.Region?.MapRegion ?? MapRegion.Tropical;
        World.State.Add("shoals", () => mShoals.Where(shoal => shoal && shoal.IsAlive).Select(shoal =>
            new { shoal.Name, Left = shoal.ShoalData!.fishesAmount, Fish = shoal.ActualFish.Alive()?.GetType().Name, Jumps = shoal.ActualFish.Alive()?.IsAboveWater ?? false }));
    }

    protected override void OnFirstFrame()
    {
        foreach (var shoal in mShoals) shoal.LifetimeController.SetAbsent(true);
        if (Instance != this || GameStateManager.ActiveGameState is null) return;
        if (_fishTutorialQuest.GetQuestState() is QuestStates.Running or QuestStates.Completed) EnableLocalShoals();
        if (Game.tournamentStage == (int)MapRegion + 1) EnableTournamentShoals();
    }

    protected override void OnDestroyed()
    {
        if (Instance != this) return;
        Instance = null;
        World.State.Add("shoals", static () => null);            // the other one remembers the whole level
    }

    private void Place(Puzzle_Shoal shoal, ShoalData? record)
    {
        if (record is null) return;
        if (record.fishesAmount < 1)                             // saved while its last fish was on the hook
        {
            (shoal.IsTournamentSpot ? Game.tournamentShoals : Game.localShoals)?.Remove(shoal.Id);
            return;
        }
        shoal.Configure(MapRegion, record);
    }

    /// <summary>Once in a visit. The lesson's shoal is not saved: it is full again in every visit until its quest is done.</summary>
    public void EnableLocalShoals()
    {
        if (mHasSpawnedLocalShoals) return;
        mHasSpawnedLocalShoals = true;
        ShoalsManager.Instance.CheckLocalShoalDate();
        foreach (var shoal in mShoals)
        {
            if (!shoal.IsTutorialSpot && !shoal.IsTournamentSpot) Place(shoal, Game.localShoals.GetValueOrDefault(shoal.Id));
            else if (shoal.IsTutorialSpot && _fishTutorialQuest.GetQuestState() == QuestStates.Running)
                Place(shoal, new() { shoalType = ShoalType.Tutorial, fishesAmount = ShoalsManager.TUTORIAL_FISH_AMOUNT });
        }
    }

    // ---- the tournament

    public void EnableTournamentShoals()
    {
        if (Game.tournamentShoals is not { Count: > 0 } table) return;
        Log.Info($"tournament shoals:{TournamentManager.Describe(table)}");
        if (!World.SceneName.StartsWith($"{Game.tournamentStage}", StringComparison.Ordinal)) return;
        foreach (var shoal in mShoals)
            if (shoal.IsTournamentSpot) Place(shoal, table.GetValueOrDefault(shoal.Id));
    }

    public void DisableTournamentShoals() => DisableTournamentShoals(evenIfUsed: true);

    private void DisableTournamentShoals(bool evenIfUsed)
    {
        foreach (var shoal in mShoals)
            if (shoal.IsOfTournament && (evenIfUsed || !shoal.ShoalData!.isUsed)) shoal.DisableShoal();
    }

    /// <summary>With the last shoal that may be used, the unused ones of the region go, here and in its other scenes.</summary>
    public void CheckReachMaxUsedShoals()
    {
        if (Game.tournamentUsedShoalsAmount < MAX_USED_SHOALS_PER_REGION) return;
        Game.tournamentUsedShoalsAmount = 0;
        DisableTournamentShoals(evenIfUsed: false);
        foreach (var (id, record) in Game.tournamentShoals ?? [])
            if (!record.isUsed && id.StartsWith($"T_{(int)MapRegion + 1}", StringComparison.Ordinal)) Game.tournamentShoals!.Remove(id);
    }

    /// <summary>False if it was there already.</summary>
    public bool AddShoalOnFinishedList(Puzzle_Shoal shoal)
    {
        if (mShoalsFinished.Contains(shoal)) return false;
        mShoalsFinished.Add(shoal);
        return true;
    }

    // ---- no shoal is fed while the dial is open

    public void RemoveShoalInteractions() => mShoals.ForEach(shoal => shoal.RemoveInteraction());
    public void RestoreShoalInteractions() => mShoals.ForEach(shoal => shoal.CheckInteraction());
}

/// <summary>Draws where the local shoals are: eight in each region, anew for each half of a day in universal time.</summary>
public sealed class ShoalsManager : Singleton<ShoalsManager>
{
    public const int NORMAL_SHOALS_PER_REGION = 6, SPECIAL_SHOALS_PER_REGION = 2;
    public const int NORMAL_FISH_AMOUNT = 5, SPECIAL_FISH_AMOUNT = 4, TUTORIAL_FISH_AMOUNT = 2;
    private const int HALF_DAY = 12;                             // hours

    /// <summary>Of a normal shoal's fish: the region's first, its second, a gem carp.</summary>
    public static readonly int[] SIMPLE_PERCENTAGES = [44, 44, 12];
    /// <summary>That a special shoal has one, two, three or four gem carps.</summary>
    public static readonly int[] SPECIAL_PERCENTAGES = [0, 0, 0, 100];

    public static readonly (string Scene, int Spots)[][] LOCAL_SHOAL_AMOUNT_PER_AREA_PER_REGION =
    [
        [("1_1", 3), ("1_2", 3), ("1_3", 3), ("1_4", 3), ("1_5", 4)],
        [("2_1", 5), ("2_2", 5), ("2_3", 7)],
        [("3_1", 4), ("3_2", 3), ("3_3", 2), ("3_4", 3), ("3_5", 3)],
        [("4_1", 2), ("4_2", 2), ("4_3", 4), ("4_4", 4)],
    ];

    private Dictionary<string, ShoalData> mAllLocalShoals = [];
    private DateTime mConfiguredDate;

    // No slot inherits the shoals of another.
    protected override void OnCreated()
    {
        base.OnCreated();
        GameStateManager.EvtNewSaveAssigned += () => mAllLocalShoals = [];
    }

    /// <summary>A table that is fished empty is drawn anew at once; so is one of a time that the clock has been set back from.</summary>
    public void CheckLocalShoalDate()
    {
        var (game, now) = (GameStateManager.ActiveGameState!, WallClock.UtcNow);
        WriteToLog(game.localShoals);
        if (now >= game.localShoalDate && now <= game.localShoalDate.AddHours(HALF_DAY) && game.localShoals.Count > 0) return;
        game.localShoalDate = now.Date.AddHours(now.Hour < HALF_DAY ? 0 : HALF_DAY);
        game.localShoals = GetAllLocalShoalsData(game.localShoalDate);
    }

    public Dictionary<string, ShoalData> GetAllLocalShoalsData(DateTime day) => mAllLocalShoals.Count > 0 && mConfiguredDate == day ? mAllLocalShoals : mAllLocalShoals = SetLocalShoals();

    public Dictionary<string, ShoalData> SetLocalShoals()
    {
        var table = new Dictionary<string, ShoalData>();
        foreach (var areas in LOCAL_SHOAL_AMOUNT_PER_AREA_PER_REGION)
        {
            List<ShoalData> shoals = [];
            for (int i = 0; i < NORMAL_SHOALS_PER_REGION + SPECIAL_SHOALS_PER_REGION; i++) shoals.Add(i < NORMAL_SHOALS_PER_REGION ? new() { fishesAmount = NORMAL_FISH_AMOUNT } : DrawSpecial());
            var ids = SpotsInRounds(areas);
            foreach (var shoal in Shuffled(shoals)) table[ids.Dequeue()] = shoal;
        }
        mConfiguredDate = WallClock.UtcNow.Date;
        WriteToLog(table);
        return table;
    }

    private static void WriteToLog(Dictionary<string, ShoalData> table) =>
        Log.Info($"local shoals: {string.Join(", ", table.Select(static shoal => $"{shoal.Key} {shoal.Value.shoalType} {shoal.Value.fishesAmount}"))}");

    /// <summary>In a random order in which every area has a shoal before any has a second.</summary>
    private static Queue<string> SpotsInRounds((string Scene, int Spots)[] areas)
    {
        List<Queue<string>> free = [];
        foreach (var (scene, count) in areas)
        {
            List<string> ids = [];
            for (int spot = 0; spot < count; spot++) ids.Add($"{scene}_{spot}");
            free.Add(new(Shuffled(ids)));
        }
        var order = new Queue<string>();
        for (; free.Count > 0; free.RemoveAll(area => area.Count == 0))
            foreach (var area in Shuffled(free)) order.Enqueue(area.Dequeue());
        return order;
    }

    private static List<T> Shuffled<T>(List<T> list)
    {
        list.Shuffle(int.MinValue);
        return list;
    }

    private static ShoalData DrawSpecial()
    {
        int carps = DrawIndex(SPECIAL_PERCENTAGES) + 1, others = SPECIAL_FISH_AMOUNT - carps;
        var shoal = new ShoalData { shoalType = ShoalType.Special, fishesAmount = SPECIAL_FISH_AMOUNT, normalFishAmount = others, specialFishAmount = carps };
        for (int i = 0; i < SPECIAL_FISH_AMOUNT; i++) shoal.specialShoalFishesList.Add(i >= others);
        return shoal;
    }

    /// <param name="percentages">They add up to 100.</param>
    public static int DrawIndex(int[] percentages)
    {
        int index = 0;
        for (int left = RandomSource.Range(0, 100); left >= percentages[index]; index++) left -= percentages[index];
        return index;
    }
}
