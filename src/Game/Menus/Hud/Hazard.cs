/// <summary>Marks what hurts or catches whoever comes too near, or shoots at him: the HUD makes room for it.</summary>
public sealed class Hazard : Behaviour
{
    private static readonly List<Hazard> sActive = [];

    static Hazard() => ProcessState.OnReset(sActive.Clear);

    /// <summary>Of the hero's room.</summary>
    public static IReadOnlyList<Hazard> Active => sActive;

    protected override void OnEnabled() => sActive.Add(this);
    protected override void OnDisabled() => sActive.Remove(this);
}
