/// <summary>Marks what hurts whoever comes too near: no part of the HUD hides it from a hero who is close.</summary>
public sealed class Hazard : Behaviour
{
    private static readonly List<Hazard> sActive = [];

    static Hazard() => ProcessState.OnReset(sActive.Clear);

    /// <summary>Those that could hurt him now or soon.</summary>
    public static IReadOnlyList<Hazard> Active => sActive;

    protected override void OnEnabled() => sActive.Add(this);
    protected override void OnDisabled() => sActive.Remove(this);
}
