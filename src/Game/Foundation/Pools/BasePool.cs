namespace vorel.Utils;

/// <summary>Copies of one template: ready ones wait inactive below the holder, the others are with their users.</summary>
public abstract class BasePool(string name, int initialSize, bool skipRecharge)
{
    private readonly List<PoolElement> mPool_In = [], mPool_Out = [];
    private int mInitialSize = initialSize;
    private bool mIsDestroyed;
    private SceneObject? mPoolObject;

    public string Name { get; } = name;
    public bool SkipRecharge { get; } = skipRecharge;
    public SceneObject? PoolObject => mPoolObject;
    public int ReadyCount => mPool_In.Count;
    public int HandedOutCount => mPool_Out.Count;

    /// <summary>The template, or null when it can't be had.</summary>
    protected abstract Template? GetModelObject();

    public void Initialize()
    {
        if (mPoolObject) return;
        mPoolObject = World.Current.NewObject(Name);
        mPoolObject.KeptAcrossScenes = true;
        Recharge();
    }

    /// <summary>Makes copies until as many are ready as at the beginning, and one more for each time the pool was found empty.</summary>
    public void Recharge()
    {
        while (mPool_In.Count < mInitialSize && CreateElementAndIncPool()) { }
    }

    /// <summary>The copy that was returned first, active but still at its parking place. Null only when the template is missing.</summary>
    public PoolElement? Pop()
    {
        if (mPool_In.Count == 0)
        {
            Log.Info($"Pool ({Name}) had no ready pre-instantiated element and had to create one. Consider increasing the pool's initial size.");
            if (!CreateElementAndIncPool()) return null;
            mInitialSize++;
        }
        var element = mPool_In[0];
        mPool_In.RemoveAt(0);
        mPool_Out.Add(element);
        element.HandedOutBy = this;
        element.Object.Active = true;
        return element;
    }

    /// <summary>Calls home what may be called, as if its work were finished.</summary>
    public void PushAll()
    {
        foreach (var element in mPool_Out.ToArray())
            if (element && element.CanBePushed) element.OnPoolElementActionFinished();
    }

    /// <summary>Ready copies go now, handed-out ones when they finish.</summary>
    internal void Destroy()
    {
        mIsDestroyed = true;
        if (!mPoolObject) return;
        foreach (var element in mPool_Out)
            if (element && element.Object.Parent == mPoolObject) element.Object.SetParent(null);
        mPoolObject.Destroy();
    }

    internal void HandlePoolElementActionFinished(PoolElement element)
    {
        element.HandedOutBy = null;
        mPool_Out.Remove(element);
        if (mIsDestroyed)
        {
            element.Object.Destroy();
            return;
        }
        Push(element);
        AddInQueue(element);
    }

    private bool CreateElementAndIncPool()
    {
        if (GetModelObject() is not { } template) return false;
        if (template.Root.Find<PoolElement>() is not { } model)
        {
            Log.Error($"Pool ({Name}): the template \"{template.Name}\" has no PoolElement on its root; add one");
            return false;
        }
        model.IsAPoolElement = true;
        var copy = template.Copy(template.Root.LocalPosition, mPoolObject);
        model.IsAPoolElement = false;
        var element = copy.Find<PoolElement>()!;
        Push(element);
        AddInQueue(element);
        return true;
    }

    private void Push(PoolElement element)
    {
        element.Object.SetParent(mPoolObject);
        element.RestoreOriginalSettings();
    }

    private void AddInQueue(PoolElement element)
    {
        mPool_In.Add(element);
        element.Object.Active = false;
    }
}

/// <summary>A pool of a template that content names.</summary>
public sealed class PrefabPool(string name, string resourcePath, int initialSize, bool skipRecharge) : BasePool(name, initialSize, skipRecharge)
{
    protected override Template? GetModelObject() => PoolTemplates.Find(resourcePath);
}

/// <summary>A pool of an object that the game made itself.</summary>
public sealed class ObjectPool(string name, Template model, int initialSize, bool skipRecharge) : BasePool(name, initialSize, skipRecharge)
{
    protected override Template? GetModelObject() => model;
}
