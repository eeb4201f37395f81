/// <summary>Marks what hurts whoever comes too near, or shoots at him: no part of the HUD hides it from a hero who is close enough.</summary>
public sealed class Hazard : Behaviour
{
    private static readonly List<Hazard> sActive = [];

    [Content("units from the hero")] private float _near = 600;

    static Hazard() => ProcessState.OnReset(sActive.Clear);

    /// <summary>Of the hero's room.</summary>
    public static IReadOnlyList<Hazard> Active => sActive;

    public bool IsNear(Component hero) => Vector3.Distance(Object.Position, hero.Object.Position) < _near;

    protected override void OnEnabled() => sActive.Add(this);
    protected override void OnDisabled() => sActive.Remove(this);
}
