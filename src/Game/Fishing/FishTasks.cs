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

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_regions.Length == 0) complain("names no regions");
    }
}
