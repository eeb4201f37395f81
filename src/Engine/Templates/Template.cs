using System.Collections;

namespace Corvane.Engine;

/// <summary>
/// A finished tree of objects that never runs; copies of it do. References inside the template point into the copy afterwards.
/// </summary>
public sealed class Template(string name, SceneObject root)
{
    public string Name { get; } = name;
    public SceneObject Root { get; } = root;

    /// <summary>Puts a copy into the running world. Its creation callbacks run before this returns, unless the template or the parent is inactive.</summary>
    /// <param name="position">Relative to the parent, if there is one.</param>
    public SceneObject Copy(Vector3 position = default, SceneObject? parent = null)
    {
        var copy = CopyTree(Root);
        copy.LocalPosition = position;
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
            foreach (var field in ContentField.Of(component.GetType()))
                field.Set(component.Twin!, CopyValue(field.Shape, field.Type, field.Item, field.Get(component)));
        foreach (var child in from.Children) CopyFields(child);
    }

    private static void ForgetTwins(SceneObject from)
    {
        from.Twin = null;
        foreach (var component in from.Components) component.Twin = null;
        foreach (var child in from.Children) ForgetTwins(child);
    }

    private static object? CopyValue(ContentShape shape, Type type, Type? item, object? value)
    {
        if (value is null) return null;
        return shape switch
        {
            ContentShape.Reference => value is EngineObject { Twin: { } twin } ? twin : value,
            ContentShape.Data => CopyData(value),
            ContentShape.List => CopyList((IList)value, type, item!),
            _ => value,
        };
    }

    private static object CopyList(IList from, Type type, Type item)
    {
        if (type.IsArray && item.IsValueType) return ((Array)from).Clone();
        var to = type.IsArray ? Array.CreateInstance(item, from.Count) : (IList)Activator.CreateInstance(type)!;
        for (int i = 0; i < from.Count; i++)
        {
            object? value = from[i] switch
            {
                EngineObject { Twin: { } twin } => twin,
                { } data when data.GetType().IsDefined(typeof(ContentDataAttribute), true) => CopyData(data),
                var other => other,
            };
            if (type.IsArray) to[i] = value;
            else to.Add(value);
        }
        return to;
    }

    private static object CopyData(object from)
    {
        var to = Activator.CreateInstance(from.GetType())!;
        foreach (var field in ContentField.Of(from.GetType())) field.Set(to, CopyValue(field.Shape, field.Type, field.Item, field.Get(from)));
        return to;
    }
}
