namespace Corvane.Engine;

/// <summary>
/// Makes one figure of all renderers on and below its object: they are drawn together, as far in front as the object stands on the
/// ground, and among themselves by <see cref="Renderer.PartOrder"/>.
/// </summary>
public sealed class SortingGroup : Component
{
    private static int sLastNumber;

    internal int Number { get; } = Interlocked.Increment(ref sLastNumber);

    [Content("where it counts as standing, north of its object; units. A table counts from its far edge, so that things can lie on it")]
    public float Offset { get; set; }

    internal double GroundZ => Object.Placement.Z + Offset;

    protected internal override void OnCreated() => FamilyChanged(Object);
    protected internal override void OnDestroyed() => FamilyChanged(Object);

    /// <summary>Everything on and below the object must look again whose part it is.</summary>
    internal static void FamilyChanged(SceneObject at)
    {
        foreach (var component in at.Components)
            if (component is Renderer renderer) renderer.FamilyChanged();
        foreach (var child in at.Children) FamilyChanged(child);
    }

    /// <summary>Counted from 1, parents before children.</summary>
    internal int PlaceOf(Renderer renderer)
    {
        int place = 0;
        Count(Object, renderer, ref place);
        return place;
    }

    private static bool Count(SceneObject at, Renderer wanted, ref int place)
    {
        foreach (var component in at.Components)
        {
            if (component is Renderer) place++;
            if (ReferenceEquals(component, wanted)) return true;
        }
        foreach (var child in at.Children)
            if (Count(child, wanted, ref place)) return true;
        return false;
    }
}
