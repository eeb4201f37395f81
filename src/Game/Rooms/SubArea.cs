/// <summary>A room of a level, with all that wakes, acts and sleeps in it. What reaches over a border belongs to both rooms.</summary>
public sealed class SubArea(SubAreaIdentification identification, Vector3 center, Vector3 size, AreaObjectLifetimeController[] objects)
{
    public SubAreaIdentification Identification { get; } = identification;
    public Vector3 Center { get; } = center;

    /// <summary>Without height.</summary>
    public Vector3 Size { get; } = size;
    public Bounds Bounds { get; } = Bounds.Around(center, size);

    public IReadOnlyList<AreaObjectLifetimeController> SubAreaObjects { get; } = objects;

    public InteractableGameObject[] InteractableGameObjects => field ??= All<InteractableGameObject>();
    public AbstractQuestGiver_Collectable[] CollectableQuestGivers => field ??= All<AbstractQuestGiver_Collectable>();

    private T[] All<T>() where T : class => SubAreaObjects.Where(one => one && one.Object.ActiveInHierarchy).Select(one => one.Find<T>()).OfType<T>().ToArray();

    public void AwakeObjects()
    {
        foreach (var one in SubAreaObjects)
            if (one) one.InvokeOnSubAreaAwake();
    }

    public void ActivateObjects()
    {
        foreach (var one in SubAreaObjects)
            if (one) one.InvokeOnActivate();
    }

    /// <param name="activatedSubArea">What stands in that room, too, goes on.</param>
    public void SleepObjects(SubArea activatedSubArea)
    {
        foreach (var one in SubAreaObjects)
            if (one && !activatedSubArea.SubAreaObjects.Contains(one)) one.InvokeOnSleep();
    }

    /// <summary>On which side the other room begins; null when they have no border together. A corner is none.</summary>
    public Direction? GetNeighborDirection(SubArea other)
    {
        var (here, there) = (Identification, other.Identification);
        if (Overlap(here.Height, there.Height))
        {
            if (there.Width.X == here.Width.Y) return Direction.East;
            if (there.Width.Y == here.Width.X) return Direction.West;
        }
        if (!Overlap(here.Width, there.Width)) return null;
        if (there.Height.X == here.Height.Y) return Direction.North;
        return there.Height.Y == here.Height.X ? Direction.South : null;
    }

    private static bool Overlap((int X, int Y) a, (int X, int Y) b) => b.X < a.Y && a.X < b.Y;
}

public readonly record struct Neighbor(Direction Direction, SubArea Area);
