/// <summary>Marks what the player looks for to get on: what his feet, his hook, a bomb or a blade can use, and shut gates. The HUD makes room for it.</summary>
public sealed class Sought : Behaviour
{
    private static readonly List<Sought> sActive = [];

    private readonly List<FigureTree> mFigures = [];

    static Sought() => ProcessState.OnReset(sActive.Clear);

    /// <summary>Of the hero's room, and of other rooms what never sleeps there: gates, and some levers.</summary>
    public static IReadOnlyList<Sought> Active => sActive;

    /// <summary>Where it is seen. Null while it hides, and when it is done with.</summary>
    public Bounds? ShownBounds
    {
        get
        {
            if (Find<ISought>() is { IsOfUse: false }) return null;
            Bounds? all = null;
            foreach (var figure in mFigures)
                if (figure.Alive()?.ShownBounds is { } shown) all = all?.With(shown) ?? shown;
            return all;
        }
    }

    protected override void OnCreated() => Object.FindAllBelow(mFigures, inactiveToo: true);
    protected override void OnEnabled() => sActive.Add(this);
    protected override void OnDisabled() => sActive.Remove(this);
}

/// <summary>Can have served its purpose. A <see cref="Sought"/> beside it asks.</summary>
public interface ISought
{
    bool IsOfUse { get; }
}
