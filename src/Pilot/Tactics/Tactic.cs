namespace Corvane.Pilot;

/// <summary>
/// What the pilot knows about one boss or species. Every class that derives from this one and takes the <see cref="Crew"/> is found by itself,
/// lives as long as its script, and is asked in every room. A move is short and takes at least one frame; null leaves the choice to the <see cref="Fighter"/>.
/// </summary>
internal abstract class Tactic
{
    public static Tactic[] CreateAll(Crew crew) =>
        [.. typeof(Tactic).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Tactic)) && !type.IsAbstract).OrderBy(type => type.Name, StringComparer.Ordinal)
            .Select(type => (Tactic)Activator.CreateInstance(type, crew)!)];

    /// <summary>True while the enemy is no target.</summary>
    public virtual bool Spares(AbstractEnemy enemy) => false;

    /// <summary>Leads the step "fight": goes before the choice of an enemy.</summary>
    public virtual Frames? NextMove() => null;

    /// <summary>Instead of walking up to the chosen target and striking it; also on the way somewhere.</summary>
    public virtual Frames? Attack(SceneObject target) => null;

    /// <summary>Instead of the usual roll from a warning.</summary>
    public virtual Frames? Escape() => null;
}
