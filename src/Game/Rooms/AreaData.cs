public enum AreaTypes
{
    None = -1,
    Tutorial = 0,
    Camp = 1,
    City = 2,
    Area = 3,
    Dungeon = 4,
    Challenge = 5,
}

/// <summary>A place with a scene of its own. In content it is called like its scene, and so do saves call it.</summary>
public sealed class AreaData : Asset, IPoolArea
{
    [Content("key of its name in the sheet UI")] private string _text = "";
    [Content("the area that a challenge room belongs to")] private AreaData? _challengeOf;
    [Content("what is done in a challenge room")] private QuestData? _challengeQuest;
    [Content("unless set, that of its region")] private AudioID? _music;
    [Content("heard all the time; unless set, that of its region")] private AudioID? _ambience;

    [Content] public AreaTypes AreaType { get; private set; } = AreaTypes.Area;
    [Content] public RegionData? Region { get; private set; }
    [Content("its number in the region")] public int AreaCode { get; private set; }
    [Content("the number of a dungeon in its area")] public int DungeonCode { get; private set; }
    [Content("the number of a challenge room in its area")] public int ChallengeCode { get; private set; }

    public AreaData? AreaDataToChallenge => _challengeOf;
    public QuestData? ChallengeQuest => _challengeQuest;
    public string AreaNameID => _text;
    public AudioID BgmId => _music ?? Region?.BgmId ?? AudioID.Default;
    public AudioID AmbienceId => _ambience ?? Region?.AmbienceId ?? AudioID.Default;

    /// <summary>As players read it.</summary>
    public new string Name => GameTexts.GetText(_text, LocalizationSheets.UI);

    public string SceneName => field ??= AreaType switch
    {
        AreaTypes.Challenge => $"{_challengeOf?.SceneName}_C{ChallengeCode}",
        AreaTypes.Area or AreaTypes.Dungeon when Region is null => "?",
        AreaTypes.Area => $"{Region?.RegionCode}_{AreaCode}",
        AreaTypes.Dungeon => $"{Region?.RegionCode}_{AreaCode}_{DungeonCode}",
        _ => AreaType.ToString(),
    };

    public bool IsSceneAnArea() => AreaType == AreaTypes.Area;
    public bool IsSceneADungeon() => AreaType == AreaTypes.Dungeon;
    public bool IsSceneAChallenge() => AreaType == AreaTypes.Challenge;

    object? IPoolArea.Region => Region;
    MapRegion IPoolArea.MapRegion => Region?.MapRegion ?? MapRegion.All;
    bool IPoolArea.IsCity => AreaType == AreaTypes.City;

    public static AreaData? FindAreaBySceneName(string wantedScene)
    {
        foreach (var area in GameConfigurations.Instance.MapAreas)
            if (area.SceneName == wantedScene) return area;
        return null;
    }

    /// <summary>Where the hero is. In scenes that are no area, the first of all.</summary>
    public static AreaData CurrentArea() => FindAreaBySceneName(World.Current.SceneName) ?? GameConfigurations.Instance.MapAreas[0];

    protected override void OnAuthored(Action<string> complain)
    {
        if (_text == "") complain("has no text");
        if (IsSceneAChallenge() && _challengeOf is null) complain("a challenge room belongs to an area: set challengeOf");
        else if (Region is null) complain("lies in no region");
        else if (SceneName != base.Name) complain($"its type and codes belong to the scene \"{SceneName}\"");
        if (_challengeQuest is { } quest && !quest.Tasks.Any(task => task is TaskChallengeData)) complain($"{quest} has no TaskChallengeData that could be done here");
    }
}
