/// <summary>Divides a level into rooms on a grid, knows which one the hero is in, and lets them wake and sleep. Stands beside the level's ground.</summary>
public sealed class SubAreaManager : Behaviour
{
    private readonly Dictionary<SubAreaIdentification, Neighbor[]> mNeighborhood = [];

    static SubAreaManager() => ProcessState.OnReset(() => (Instance, EventSubAreaManagerDidAwake) = (null, null));

    public static event Action? EventSubAreaManagerDidAwake;

    /// <summary>The hero is in another room, or has just entered the level. Always false.</summary>
    public event Action<SubAreaManager, bool>? EventSubAreaDidChange;
    public event Action? CheckpointActivated;
    public event Action? CheckpointDestroyed;
    /// <summary>What waits for a checkpoint to be remembered is remembered now.</summary>
    public event Action? EventDidSaveProgress;

    /// <summary>Of the running level; null outside of levels.</summary>
    public static SubAreaManager? Instance { get; private set; }

    /// <summary>Null in scenes that are no place of the world.</summary>
    public AreaData? AreaDataFile { get; private set; }

    /// <summary>In the order of the scene's file.</summary>
    public List<SubAreaIdentification> SubAreas { get; } = [];

    /// <summary>Null until the hero has entered.</summary>
    public SubArea? CurrentSubArea { get; private set; }

    /// <summary>Without ground there are no rooms.</summary>
    public BaseAreaContainer? AreaContainer { get; private set; }

    public bool IsAChallengeArea => AreaDataFile is { AreaType: AreaTypes.Challenge };

    protected override void OnCreated()
    {
        Instance = this;
        AreaContainer = Find<BaseAreaContainer>();
        AreaDataFile = AreaData.FindAreaBySceneName(World.SceneName);
        EventSubAreaManagerDidAwake?.Invoke();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // ---- the rooms

    public void CacheSubAreas()
    {
        if (SubAreas.Count == 0) ReadRooms();
        CreateSubAreas();
        foreach (var here in SubAreas)
        {
            var neighbors = new List<Neighbor>();
            foreach (var there in SubAreas)
                if (!there.Equals(here) && there.ThisSubArea is { } other && here.ThisSubArea?.GetNeighborDirection(other) is { } direction) neighbors.Add(new(direction, other));
            mNeighborhood[here] = [.. neighbors];
        }
    }

    private void ReadRooms()
    {
        var plans = new List<RoomPlan>();
        World.FindAll(plans);
        foreach (var plan in plans)
        {
            var places = new List<SpawnPlace>();
            plan.Object.FindAllBelow(places);
            var points = places.ConvertAll(place => place.SpawnPointIn(plan));
            SubAreas.Add(new((plan.Column, plan.Column + plan.CellsWide), (plan.Row, plan.Row + plan.CellsHigh), [.. points]) { Name = plan.Name });
        }
    }

    /// <summary>Every object belongs to all rooms that it reaches into. Pooled ones belong to none: whoever pops them looks after them.</summary>
    public SubArea[] CreateSubAreas()
    {
        if (!AreaContainer) return [];
        var origin = AreaContainer.CalculateBounds().Min;
        var objects = new List<AreaObjectLifetimeController>();
        World.FindAll(objects, inactiveToo: true);
        objects.RemoveAll(one => one.Find<PoolElement>() is { IsAPoolElement: true });

        var rooms = new List<SubArea>();
        foreach (var area in SubAreas)
        {
            var corner = origin + new Vector3(area.Width.X * LevelGrid.CELL_WIDTH, 0, area.Height.X * LevelGrid.CELL_DEPTH);
            var size = new Vector3((area.Width.Y - area.Width.X) * LevelGrid.CELL_WIDTH, 0, (area.Height.Y - area.Height.X) * LevelGrid.CELL_DEPTH);
            var box = new Bounds(corner, corner + size);
            var inside = objects.FindAll(one => one.Bounds is { } bounds && bounds.IntersectsXAndZOnly(box));
            rooms.Add(area.ThisSubArea = new(area, box.Center, size, [.. inside]));
        }
        return [.. rooms];
    }

    public Neighbor[] GetNeighborhood(SubAreaIdentification area) => mNeighborhood[area];

    /// <summary>The room that an object stands in; null between rooms.</summary>
    public SubArea? GetSubAreaOfRespectivePosition(SceneObject transform)
    {
        foreach (var area in SubAreas)
            if (area.ThisSubArea is { } room && room.Bounds.ContainsXAndZOnly(transform.Position)) return room;
        return null;
    }

    public GroundType GetGroundType(Vector3 position) => AreaContainer ? AreaContainer.GetGroundType(position) : GroundType.None;

    // ---- the hero's way through them

    /// <summary>Where the hero enters the level. That room becomes the current one, and all others sleep.</summary>
    public SpawnPoint GetFirstSpawnPoint()
    {
        var (area, point) = FindEntry();
        SetCurrentSubArea(area, true);
        foreach (var other in SubAreas)
            if (!other.Equals(area)) other.ThisSubArea?.SleepObjects(CurrentSubArea!);
        return point;
    }

    private (SubAreaIdentification, SpawnPoint) FindEntry()
    {
        char letter = TransitionLevelManager.NextLetter == default ? 'A' : TransitionLevelManager.NextLetter;
        foreach (var area in SubAreas)
            foreach (var point in area.SpawnPoints)
                if (TransitionLevelManager.IsWaypointing ? point.SpawnPointType == SpawnPointTypes.Waypoint : point.SpawnPointLetter == letter) return (area, point);
        if (SubAreas is [{ SpawnPoints: [var first, ..] } room, ..]) return (room, first);
        throw new InvalidOperationException($"the first room of the level \"{World.SceneName}\" has no place where the hero could appear: give it an object with a letter");
    }

    /// <summary>Saves the game as well.</summary>
    public void SetCurrentSubArea(SubAreaIdentification area, bool activateObjects)
    {
        CurrentSubArea = area.ThisSubArea;
        EventSubAreaDidChange?.Invoke(this, false);
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
        if (activateObjects) CurrentSubArea?.ActivateObjects();
    }

    public void AwakeObjects(SubAreaIdentification area) => area.ThisSubArea?.AwakeObjects();

    // ---- progress

    public void OnCheckpointActivated()
    {
        SaveProgress();
        CheckpointActivated?.Invoke();
    }

    public void OnCheckpointDestroyed()
    {
        SaveProgress();
        CheckpointDestroyed?.Invoke();
    }

    public void SaveProgress() => EventDidSaveProgress?.Invoke();
}
