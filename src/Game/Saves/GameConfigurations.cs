/// <summary>
/// What holds for the whole game, and the way to all of its places, quests and items. Lists are in the order of the files in
/// content/data.
/// </summary>
public sealed class GameConfigurations : Asset
{
    [Content("development: the hero loses no life")] private bool _isPlayerInvulnerable;
    [Content("development: a new game knows all waypoints")] private bool _unlockWaypoints;
    [Content("development: a new game begins with the debugInventory")] private bool _useDebugInventory;
    [Content("development: the sword merchant leaves out his lesson")] private bool _skipTutorials;
    [Content("the quest that an achievement is given for")] private Dictionary<Achievements, QuestData> _achievementQuests = [];

    private DialogSpeakersData? mDialogSpeakers;
    private QuestData[]? mAutomaticQuests;
    private int? mMainQuestCount;

    public static GameConfigurations Instance => World.Current.Content.Asset<GameConfigurations>(nameof(GameConfigurations));

    public bool IsPlayerInvulnerable => _isPlayerInvulnerable;
    public bool UnlockWaypoints => _unlockWaypoints;
    /// <summary>Never in a published game.</summary>
    public bool UseDebugInventory => _useDebugInventory && !ContentLibrary.IsPublished;
    /// <summary>Never in a published game.</summary>
    public bool SkipTutorials => _skipTutorials && !ContentLibrary.IsPublished;

    [Content("a web page; without one the settings show no link to it")] public string PrivacyPolicyAddress { get; private set; } = "";
    [Content("what a new game begins with")] public PlayerInventory StartingInventory { get; private set; } = null!;
    [Content] public PlayerInventory? DebugInventory { get; private set; }
    [Content] public BuildVersionData BuildVersionData { get; private set; } = null!;
    [Content] public TextColorsData TextColors { get; private set; } = null!;
    [Content] public FontAssetTable FontAssetTable { get; private set; } = null!;
    [Content] public EquipSetGroup EquipSetGroup { get; private set; } = null!;
    [Content("worn by chosen buttons")] public Material HighlightMaterial { get; private set; } = null!;
    [Content("of a container under the pointer")] public Color ContainerSelectedColor { get; private set; } = Color.White;
    [Content("don't count for the achievement for all weapons")] public AbstractWeapon[] WeaponsNotCountedInAllWeaponsAchievement { get; private set; } = [];

    public DialogSpeakersData DialogSpeakers => mDialogSpeakers ??= new();

    /// <summary>The first one stands for places that are none of them.</summary>
    public IReadOnlyList<AreaData> MapAreas => World.Current.Content.Assets<AreaData>();
    public IReadOnlyList<RegionData> MapRegions => World.Current.Content.Assets<RegionData>();
    public IReadOnlyList<QuestData> AllQuests => World.Current.Content.Assets<QuestData>();
    public IReadOnlyList<AbstractItem> AllItems => World.Current.Content.Assets<AbstractItem>();

    public IReadOnlyList<QuestData> AutomaticQuests => mAutomaticQuests ??= AllQuests.Where(quest => quest.QuestGiver is null).ToArray();
    public int MainQuestCount => mMainQuestCount ??= AllQuests.Count(quest => !quest.IgnoreGameProgress);

    public QuestData? Ach02Quest => QuestOf(Achievements.Achievement02);
    public QuestData? Ach03Quest => QuestOf(Achievements.Achievement03);
    public QuestData? Ach04Quest => QuestOf(Achievements.Achievement04);
    public QuestData? Ach08Quest => QuestOf(Achievements.Achievement08);
    public QuestData? Ach19Quest => QuestOf(Achievements.Achievement19);
    public QuestData? Ach20Quest => QuestOf(Achievements.Achievement20);
    public QuestData? Ach21Quest => QuestOf(Achievements.Achievement21);
    public QuestData? Ach22Quest => QuestOf(Achievements.Achievement22);
    public QuestData? AchArcadeFTUXQuest => QuestOf(Achievements.Achievement00);

    private QuestData? QuestOf(Achievements achievement) => _achievementQuests.GetValueOrDefault(achievement);
}

/// <summary>Which build of the game this is.</summary>
public sealed class BuildVersionData : Asset
{
    [Content("like 1.0.0")] private string _version = "";
    [Content("like 031")] private string _buildNumber = "";

    public string VersionComplete => $"{_version}.{_buildNumber}";
}
