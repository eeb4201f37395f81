namespace vorel.Utils;

/// <summary>
/// Destroys components so that nobody finds them any more, though they live on until the end of the frame. Only searches made here
/// know of it.
/// </summary>
public static class SafeBehaviourManager
{
    private static readonly HashSet<Component> sComponents = [];

    static SafeBehaviourManager() => ProcessState.OnReset(sComponents.Clear);

    public static void Destroy(Component component)
    {
        sComponents.RemoveWhere(static old => !old);             // those of earlier frames are gone by now
        sComponents.Add(component);
        component.Destroy();
    }

    public static bool CanReturnComponent(Component component) => !sComponents.Contains(component);

    public static T? GetComponent<T>(SceneObject gameObject) where T : Component => GetSingularComponent(On<T>(gameObject));
    public static T? GetComponentInChildren<T>(SceneObject gameObject) where T : Component => GetSingularComponent(Below<T>(gameObject));
    public static T? GetComponentInParent<T>(SceneObject gameObject) where T : Component => GetSingularComponent(Above<T>(gameObject));

    public static T[] GetComponents<T>(SceneObject gameObject) where T : Component => GetMultipleComponents(On<T>(gameObject));
    public static T[] GetComponentsInChildren<T>(SceneObject gameObject) where T : Component => GetMultipleComponents(Below<T>(gameObject));
    public static T[] GetComponentsInParent<T>(SceneObject gameObject) where T : Component => GetMultipleComponents(Above<T>(gameObject));

    public static T? GetSingularComponent<T>(IEnumerable<T> components) where T : Component => components.First(CanReturnComponent);
    public static T[] GetMultipleComponents<T>(IEnumerable<T> components) where T : Component => components.Where(CanReturnComponent).ToArray();

    private static IEnumerable<T> On<T>(SceneObject gameObject) where T : Component => gameObject.Components.ToArray().OfType<T>();

    private static List<T> Below<T>(SceneObject gameObject) where T : Component
    {
        var found = new List<T>();
        gameObject.FindAllBelow(found);
        return found;
    }

    private static IEnumerable<T> Above<T>(SceneObject gameObject) where T : Component
    {
        for (var at = gameObject; at; at = at.Parent)
            foreach (var component in On<T>(at)) yield return component;
    }
}
