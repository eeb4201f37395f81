/// <summary>One thing that is remembered when it is made, and can be put back.</summary>
public interface ISnapshotModule
{
    void Recover();
}

/// <summary>The beginning of an object: what it goes back to when its room wakes. Modules are put back in their order.</summary>
public sealed class Snapshot(params ISnapshotModule[] modules)
{
    private readonly List<ISnapshotModule> mModules = [.. modules];

    public void AddModules(params ISnapshotModule[] modules) => mModules.AddRange(modules);

    public void Recover()
    {
        foreach (var module in mModules) module.Recover();
    }

    public void RecoverSpecificModule<T>() where T : ISnapshotModule
    {
        foreach (var module in mModules)
            if (module is T) module.Recover();
    }

    public void RemoveFirstModule<T>() where T : ISnapshotModule
    {
        int first = mModules.FindIndex(module => module is T);
        if (first >= 0) mModules.RemoveAt(first);
    }
}

/// <summary>Whatever else its owner must do to begin anew.</summary>
public sealed class ActionModule(Action action) : ISnapshotModule
{
    public void Recover() => action();
}

/// <summary>Any value, with the way to set it.</summary>
public sealed class CacheModule<T>(T original, Action<T> set) : ISnapshotModule
{
    public void Recover() => set(original);
}

/// <summary>The place of somebody who finds his own ways.</summary>
public sealed class GlobalPositionModule(SceneObject transform, NavAgent agent) : ISnapshotModule
{
    private readonly Vector3 mPosition = transform.Position;

    public void Recover()
    {
        agent.Enabled = false;
        transform.Position = mPosition;
        agent.Enabled = true;
    }
}

public sealed class GlobalScaleModule(SceneObject transform) : ISnapshotModule
{
    private readonly Vector3 mScale = transform.LocalScale;

    public void Recover() => transform.LocalScale = mScale;
}

/// <summary>What it plays first.</summary>
public sealed class PlayAnimationSnapshot(Animator animator, string state, float normalizedTime = 0) : ISnapshotModule
{
    public void Recover() => animator.Play(state, normalizedTime);
}
