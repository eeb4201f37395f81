namespace vorel.Utils;

public static class GameObjectExtensions
{
    /// <summary>Switches an object on or off, if there is one.</summary>
    public static void SetActiveCustom(this SceneObject? gameObject, bool active)
    {
        if (gameObject) gameObject.Active = active;
    }

    /// <summary>The box around what is to be seen of it; an empty one at the middle of the world when that is nothing.</summary>
    /// <param name="recursive">With all that hangs below it.</param>
    public static Bounds GetBounds(this SceneObject obj, bool recursive, bool includeInactive)
    {
        var considered = new List<SceneObject> { obj };
        if (recursive) considered.AddRange(obj.GetChildrenRecursively());
        Bounds? all = null;
        foreach (var box in considered.Where(o => includeInactive || o.ActiveInHierarchy).GetBounds()) all = all?.With(box) ?? box;
        return all ?? default;
    }

    public static Vector3 GetSize(this SceneObject obj, bool recursive, bool includeInactive) => obj.GetBounds(recursive, includeInactive).Size;

    /// <summary>The camera that the object belongs to: on it or above it, else the game's.</summary>
    public static Camera? GetParentCamera(this SceneObject obj, bool includeInactive)
    {
        for (var at = obj; at; at = at.Parent)
            if ((includeInactive || at.ActiveInHierarchy) && at.Find<Camera>() is { } camera) return camera;
        return World.Current.Cameras.Main;
    }

    /// <summary>Shows or hides all pictures on and below it; it goes on living.</summary>
    public static void SetVisibility(this SceneObject gameObject, bool visible)
    {
        var renderers = new List<Renderer>();
        gameObject.FindAllBelow(renderers);
        foreach (var renderer in renderers) renderer.Enabled = visible;
    }

    /// <summary>Whether it belongs to a template, which never runs; whoever is in the game is a copy.</summary>
    public static bool IsAPrefab(this SceneObject gameobject) => !gameobject.IsInWorld && !gameobject.IsDestroyed;
}
