using vorel.Utils.Animations;

namespace vorel.Utils;

public static class TransformExtensions
{
    /// <summary>The direct ones, in order.</summary>
    public static IEnumerable<SceneObject> GetChildren(this SceneObject parent) =>
        IEnumerableExtensions.Range(0, parent.ChildCount).Select(i => parent.Children[i]);

    /// <summary>All descendants, generation by generation.</summary>
    public static List<SceneObject> GetChildrenRecursively(this SceneObject parent)
    {
        var all = new List<SceneObject>();
        all.AddRange(parent.Children);
        for (int i = 0; i < all.Count; i++) all.AddRange(all[i].Children);
        return all;
    }

    /// <summary>The boxes around their pictures; those without a picture have none.</summary>
    public static IEnumerable<Bounds> GetBounds(this IEnumerable<SceneObject> transforms)
    {
        foreach (var transform in transforms)
            if (transform.Find<Renderer>() is { } renderer) yield return renderer.Bounds;
    }

    public static SceneObject GetRoot(this SceneObject transform)
    {
        while (transform.Parent) transform = transform.Parent;
        return transform;
    }

    public static SceneObject? FindChild(this SceneObject transform, string name, bool recursively) =>
        recursively ? transform.FindOnChildrens(name) : transform.Child(name);

    /// <summary>At any depth; a grandchild goes before the next child.</summary>
    public static SceneObject? FindOnChildrens(this SceneObject transform, string name) => transform.Descendant(name);

    /// <summary>Mirrors it along these axes, or takes that back.</summary>
    public static void Flip(this SceneObject transform, Coordinate3D coordinates, bool flip)
    {
        var size = Vector3.Abs(transform.LocalScale);
        transform.LocalScale = Axes.Replace(transform.LocalScale, flip ? -size : size, coordinates);
    }

    public static void TranslateTo(this SceneObject transform, Vector3 position) => transform.Position = position;
}
