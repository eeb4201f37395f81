namespace vorel.Utils;

/// <summary>A lent copy of a template.</summary>
public sealed class ReusablePrefab(SceneObject reusable) : Reusable
{
    public SceneObject Value { get; } = reusable ? reusable : throw new ArgumentNullException(nameof(reusable));
    public string Name => Value.Name;

    public static implicit operator SceneObject(ReusablePrefab prefab) => prefab.Value;
}

public sealed class ReusablePrefabFactory : AbstractReusableFactory
{
    public override IReusable Create(object? parameter)
    {
        string name = parameter as string ?? "";
        var template = World.Current.Content.FindTemplate(name) ?? throw new ArgumentException($"Prefab \"{name}\" not found in Resources", nameof(name));
        var copy = template.Copy();
        copy.Name = name;
        var prefab = new ReusablePrefab(copy);
        copy.Add<ReusableWrapper>(wrapper => wrapper.OnDestroyForwarder = prefab.Destroy);
        return prefab;
    }
}

/// <summary>Copies of templates by name, outside the game's own pools.</summary>
public sealed class ReusablePrefabPool() : AbstractReusablePool(new ReusablePrefabFactory())
{
    static ReusablePrefabPool() => ProcessState.OnReset(() => Instance = new());

    public static ReusablePrefabPool Instance { get; private set; } = new();

    protected override bool IsMatch(IReusable reusable, object? filter) => ((ReusablePrefab)reusable).Name == filter as string;

    public ReusablePrefab Acquire(string name) => (ReusablePrefab)base.Acquire(name);
}

/// <summary>Takes a copy out of its pool when somebody destroys it.</summary>
public sealed class ReusableWrapper : Behaviour
{
    public Action? OnDestroyForwarder { get; set; }

    protected override void OnDestroyed() =>
        (OnDestroyForwarder ?? throw new InvalidOperationException("OnDestroyForwarder must be non-null"))();
}
