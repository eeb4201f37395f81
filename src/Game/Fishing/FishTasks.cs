/// <summary>Catch fish of certain kinds.</summary>
public sealed class TaskFishData : TaskData
{
    [Content] private int _amount = 1;
    [Content("any of these")] private AbstractItem[] _fishes = [];

    public AbstractItem[] PossibleFishes => _fishes;
    public override string DefaultText => "";
    public override int GetAmount() => _amount;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_fishes.Length == 0) complain("names no fishes");
    }
}

/// <summary>Fish shoals of the tournament empty.</summary>
public sealed class TaskFishTournamentData : TaskData
{
    [Content] private int _amount = 1;
    [Content("in any of these")] private MapRegion[] _regions = [];

    public MapRegion[] PossibleMapRegions => _regions;
    public override string DefaultText => "";
    public override int GetAmount() => _amount;

    /// <summary>Where shoals of the day are left, or log and map would send the angler to the city.</summary>
    public override AreaData[] RawAreas => GameStateManager.ActiveGameState?.tournamentShoals is { Count: > 0 } shoals
        ? [.. GameConfigurations.Instance.MapAreas.Where(area => Array.Exists(_regions, region => region == area.Region?.MapRegion) && HasAny(shoals, area))]
        : base.RawAreas;

    private static bool HasAny(Dictionary<string, ShoalData> shoals, AreaData area) => shoals.Keys.Any(id => id.StartsWith($"T_{area.SceneName}_", StringComparison.Ordinal));

    /// <summary>With the areas in which the rival and the rare fish are today.</summary>
    /// <param name="count">How far the hero has come.</param>
    /// <param name="color">Of what stands out, as "#rrggbb".</param>
    public string Describe(string count, string color)
    {
        var game = GameStateManager.ActiveGameState!;
        string text = EffectiveText.Replace("{0}", count)
            + Whereabouts("TOURNAMENT_QUEST_TRACKER_DAVED_LOCATION", game.davedLocation) + Whereabouts("TOURNAMENT_QUEST_TRACKER_RARE_FISH_LOCATION", game.rareFishLocation);
        return text.Replace("{1}", color);

        string Whereabouts(string key, List<string>? scenes) => game.tournamentStage < 1 || game.tournamentStage > (scenes?.Count ?? 0) ? ""
            : "\n" + GameTexts.GetText(key, LocalizationSheets.UI).Replace("{0}", AreaData.FindAreaBySceneName(scenes![game.tournamentStage - 1])?.Name);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_regions.Length == 0) complain("names no regions");
    }
}
