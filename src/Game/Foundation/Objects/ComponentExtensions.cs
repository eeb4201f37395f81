namespace vorel.Utils;

public static class ComponentExtensions
{
    /// <summary>A collaborator on the same object, below it, or else above it.</summary>
    public static T? GetComponentInAllLevels<T>(this Component component) where T : class => component.FindBelow<T>() ?? component.FindAbove<T>();

    /// <summary>All on and below the object, then all on and above it: those on the object itself come twice.</summary>
    public static IEnumerable<T> GetComponentsInAllLevels<T>(this Component component) where T : class
    {
        var found = new List<T>();
        component.Object.FindAllBelow(found);
        for (var at = component.Object; at; at = at.Parent)
            foreach (var other in at.Components)
                if (other is T one) found.Add(one);
        return found;
    }
}
