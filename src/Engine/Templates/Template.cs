namespace Corvane.Engine;

/// <summary>
/// A finished tree of objects that never runs; copies of it do. References inside the template point into the copy afterwards.
/// </summary>
public sealed class Template
{
    private readonly Func<SceneObject>? mBuild;
    private SceneObject? mRoot;

    public Template(string name, SceneObject root) => (Name, mRoot) = (name, root);

    /// <summary>Built when somebody first looks: templates name each other in circles.</summary>
    internal Template(string name, Func<SceneObject> build) => (Name, mBuild) = (name, build);

    public string Name { get; }
    public SceneObject Root => mRoot ??= mBuild!();

    /// <summary>Puts a copy into the running world. Its creation callbacks run before this returns, unless the template or the parent is inactive.</summary>
    /// <param name="position">Relative to the parent, if there is one; where the template has it unless given.</param>
    public SceneObject Copy(Vector3? position = null, SceneObject? parent = null)
    {
        var copy = CopyTree(Root);
        if (position is { } place) copy.LocalPosition = place;
        World.Current.Insert(copy, parent);
        return copy;
    }

    /// <summary>A copy that is not in the world yet.</summary>
    public static SceneObject CopyTree(SceneObject original)
    {
        var copy = MakeTwins(original);
        CopyFields(original);
        ForgetTwins(original);
        return copy;
    }

    /// <summary>Gives an object that is not in the world yet all components of another one that it lacks.</summary>
    internal static void Complete(SceneObject o, SceneObject from)
    {
        foreach (var component in from.Components)
        {
            if (Has(o, component.GetType())) continue;
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            o.Attach(twin);
            foreach (var field in ContentField.Of(component.GetType())) field.Set(twin, field.Kind.Copy(field.Get(component)));
        }
    }

    private static bool Has(SceneObject o, Type type)
    {
        foreach (var component in o.Components)
            if (component.GetType() == type) return true;
        return false;
    }

    private static SceneObject MakeTwins(SceneObject from)
    {
        var to = new SceneObject(from.Name) { Layer = from.Layer, KeptAcrossScenes = from.KeptAcrossScenes, Active = from.Active };
        to.LocalPosition = from.LocalPosition;
        to.LocalRotation = from.LocalRotation;
        to.LocalScale = from.LocalScale;
        from.Twin = to;
        foreach (var component in from.Components)
        {
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            to.Attach(twin);
            twin.Enabled = component.Enabled;
            component.Twin = twin;
        }
        foreach (var child in from.Children) to.AddChild(MakeTwins(child));
        return to;
    }

    private static void CopyFields(SceneObject from)
    {
        foreach (var component in from.Components)
            foreach (var field in ContentField.Of(component.GetType())) field.Set(component.Twin!, field.Kind.Copy(field.Get(component)));
        foreach (var child in from.Children) CopyFields(child);
    }

    private static void ForgetTwins(SceneObject from)
    {
        from.Twin = null;
        foreach (var component in from.Components) component.Twin = null;
        foreach (var child in from.Children) ForgetTwins(child);
    }
}
