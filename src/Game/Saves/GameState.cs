/// <summary>The progress of one game: what the hero owns, knows, has done and has seen.</summary>
public sealed partial class GameState : AbstractGameState
{
    private const int LURES_OF_A_NEW_GAME = 20;

    /// <summary>Lessons that are given once. Saved by these names.</summary>
    public enum TutorialIDs
    {
        Quest, Checkpoint, CheckpointBroken, Waypoint, DungeonGate, TimedHatch, Quickmud, Polearm, Bubble, Net, Crystal, Sap1, Sap2,
        Hammer, LureBomb, Parasite, FireSwitch1, FireSwitch2, Roll1, Roll2, Hook, GroundSpike, HookSlug, FishBigEnemies,
    }

    // All fields are saved under these names; StateFormat has their order.

    public int Money;
    public int SpecialCoin;
    public List<ItemAmount> PlayerInventory = [];
    public Item_Armor? SelectedArmor;
    public AbstractWeapon? SelectedWeapon;
    public AbstractLure? SelectedLure;
    /// <summary>Previous weapons, the newest last.</summary>
    public List<AbstractWeapon?> lastSelectedWeapons = [];
    public List<EnchantedItem> enchantedItems = [];
    public List<AbstractItem> LootedItems = [];

    /// <summary>Where the game goes on.</summary>
    public AreaData? LastSpawnArea;
    public char LastSpawnLetter = 'A';
    /// <summary>In the order of their last activation.</summary>
    public List<CheckpointSerializable> Checkpoints = [];
    public List<AreaData> KnownWaypoints = [];
    public List<AreaData> VisitedAreas = [];
    /// <summary>In a row, at the spawn point of the last death.</summary>
    public int deathsOnTheSameCheckpoint;
    public AreaData? deathSpawnArea;
    public string? deathSpawnLetter;

    public float CurrentEnergyBarValueFilled;
    public int CurrentLifeValue;

    public List<QuestProgress> ActiveQuestProgresses = [];
    public List<QuestData> CompletedQuests = [];
    public List<QuestData> FailedQuests = [];
    public QuestData? TrackedQuest;
    /// <summary>Kept in memory only.</summary>
    public DateTime HubReminderLastPlayed;
    public List<ObjectProgressionSerializable> ObjectsProgression = [];
    public List<AchievementSerializable> AchievementsInProgress = [];
    public List<TutorialIDs> SeenTutorials = [];
    public bool _metOphelia;
    public bool metDante;
    public bool needToSeeFishTutorial = true;
    public bool hasDoneReview;

    public List<ItemAmount> ArmorStore = [], ItemStore = [], WeaponStore = [], EnchantmentStore = [], TransmuteStore = [], TradeTokenStore = [];
    /// <summary>On offer, but not yet looked at.</summary>
    public List<AbstractItem> NewArmorStoreItems = [], NewItemStoreItems = [], NewWeaponStoreItems = [], NewEnchantmentStoreItems = [],
        NewTransmuteStoreItems = [], NewTradeTokenStoreItems = [];

    public List<MiniMapSerializable> MiniMapsInfo = [];
    public List<string> MovingPlatformsRevealed = [];
    public MapViewsMode _currentMapViewMode = MapViewsMode.Rectracted;

    public int tournamentStage;                                  // 0: none is running
    public DateTime tournamentEndDate;
    public int lastTournamentStage;
    public DateTime lastTournamentDate;
    public bool needToCheckForTournamentPrize;
    public List<TournamentRankData> tournamentPrizeData = [];
    public List<ItemAmount> tournamentPrizeItems = [];
    public int tournamentPrizeSpecialCoins;
    public int tournamentUsedShoalsAmount;
    public Dictionary<string, ShoalData> localShoals = [];
    public DateTime localShoalDate;
    public Dictionary<string, ShoalData>? tournamentShoals = [];
    public List<string>? davedLocation;
    public List<string>? rareFishLocation;
    public bool hasKilledDaved;

    public BountyInfos? bountyInfos;
    public DateTime bountyDate;

    /// <summary>One that owns nothing and stands nowhere.</summary>
    public GameState() { }

    /// <summary>A new game.</summary>
    public GameState(int slot) : base(slot)
    {
        var configuration = GameConfigurations.Instance;
        var inventory = configuration.UseDebugInventory && configuration.DebugInventory is { } debug ? debug : configuration.StartingInventory;
        foreach (var entry in inventory.InventoryItems) PlayerInventory.Add(entry.Copy());
        (Money, SpecialCoin) = (inventory.Money, inventory.SpecialCoin);
        (SelectedWeapon, SelectedArmor, SelectedLure) = (inventory.SelectedWeapon, inventory.SelectedArmor, inventory.SelectedLure);
        OwnWhatIsWorn();

        if (AreaData.FindAreaBySceneName("Camp") is { } camp) KnownWaypoints.Add(camp);
        if (configuration.UnlockWaypoints) KnownWaypoints = [.. KnownWaypoints.Union(configuration.MapAreas)];
        LastSpawnArea = AreaData.FindAreaBySceneName("Tutorial");
    }

    public GameState(GameStateData preset) : base(preset)
    {
        (LastSpawnArea, LastSpawnLetter, Money, SpecialCoin) = (preset.LastSpawnArea, preset.LastSpawnLetter, preset.Money, preset.SpecialCoin);
        (SelectedWeapon, SelectedArmor, SelectedLure, PlayerInventory) = (preset.SelectedWeapon, preset.SelectedArmor, preset.SelectedLure, GameStateData.Copy(preset.Inventory));
        OwnWhatIsWorn();
        KnownWaypoints = [.. preset.AllWaypoints ? GameConfigurations.Instance.MapAreas : preset.KnownWaypoints];
        ActiveQuestProgresses = preset.ActiveQuests.ConvertAll(quest => quest.ToProgress());
        TrackedQuest = ActiveQuestProgresses.Exists(progress => progress.Data == preset.TrackedQuest) ? preset.TrackedQuest : null;
        (CompletedQuests, SeenTutorials) = ([.. preset.CompletedQuests], [.. preset.SeenTutorials]);
        (WeaponStore, ArmorStore, ItemStore) = (GameStateData.Copy(preset.WeaponStore), GameStateData.Copy(preset.ArmorStore), GameStateData.Copy(preset.ItemStore));
        (EnchantmentStore, TransmuteStore) = (GameStateData.Copy(preset.EnchantmentStore), GameStateData.Copy(preset.TransmuteStore));
        TradeTokenStore = GameStateData.Copy(preset.TradeTokenStore);
    }

    private void OwnWhatIsWorn()
    {
        Own(SelectedLure, SelectedLure is Lure_Hook ? 1 : LURES_OF_A_NEW_GAME);
        Own(SelectedArmor, 1);
        Own(SelectedWeapon, 1);
    }

    private void Own(AbstractItem? item, int amount)
    {
        if (item is not null && !PlayerInventory.Any(entry => entry.Item == item)) PlayerInventory.Add(new(item, amount));
    }
}
