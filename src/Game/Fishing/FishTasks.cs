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
