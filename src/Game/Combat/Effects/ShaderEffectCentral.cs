namespace vorel.Corvane.Effects;

/// <summary>
/// Changes the looks of everything that belongs to its object: one effect shows, the others wait. When none is left, every picture
/// gets its own material back.
/// </summary>
public sealed class ShaderEffectCentral : Behaviour
{
    private readonly List<SpriteRenderer> mRenderers = [], mExcludedRenderers = [];
    private readonly Dictionary<SpriteRenderer, Material> mBackupMaterials = [];
    private readonly List<ShaderEffect> mShaderEffectQueue = [];

    public event Action<ShaderEffect>? ShaderEffectApplied;

    /// <summary>For effects, and when a picture gets its own material back.</summary>
    public event Action<SpriteRenderer, Material>? EventMaterialAssigned;

    public IReadOnlyList<SpriteRenderer> Renderers => mRenderers;
    public ShaderEffect? CurrentShaderEffect { get; private set; }

    protected override void OnCreated() => UpdateRenderers();

    /// <summary>After pictures were added to the object or taken from it.</summary>
    public void UpdateRenderers()
    {
        FindExcludedRenderers();
        mRenderers.Clear();
        Object.FindAllBelow(mRenderers, inactiveToo: true);
        mRenderers.RemoveAll(mExcludedRenderers.Contains);
        foreach (var renderer in mRenderers)
        {
            // One that is known may wear the material of an effect now: what it wore at first counts.
            if (mBackupMaterials.TryAdd(renderer, renderer.Material) && CurrentShaderEffect is { } current) Assign(renderer, current.MaterialToApply);
        }
    }

    private void FindExcludedRenderers()
    {
        mExcludedRenderers.Clear();
        ExcludeShadows(Object);
        var branches = new List<IgnoreThisAndChildrenFromShaderChanger>();
        Object.FindAllBelow(branches, inactiveToo: true);
        foreach (var branch in branches) branch.Object.FindAllBelow(mExcludedRenderers, inactiveToo: true);
        var single = new List<IgnoreThisFromShaderChanger>();
        Object.FindAllBelow(single, inactiveToo: true);
        foreach (var marked in single)
            if (marked.Find<SpriteRenderer>() is { } renderer) mExcludedRenderers.Add(renderer);
    }

    /// <summary>The ground doesn't flash when somebody on it is hit.</summary>
    private void ExcludeShadows(SceneObject at)
    {
        if (at.Name == Figure.SHADOW) at.FindAllBelow(mExcludedRenderers, inactiveToo: true);
        foreach (var child in at.Children) ExcludeShadows(child);
    }

    /// <summary>One of a class that shows or waits already is left out, whatever its values.</summary>
    public void Enqueue(ShaderEffect shaderEffect)
    {
        if (IsKnown(shaderEffect.GetType())) return;
        if (CurrentShaderEffect is { } current)
        {
            if (!shaderEffect.IsPrioritary)
            {
                mShaderEffectQueue.Add(shaderEffect);
                return;
            }
            mShaderEffectQueue.Insert(0, current);
        }
        Apply(shaderEffect);
    }

    private bool IsKnown(Type type)
    {
        if (CurrentShaderEffect?.GetType() == type) return true;
        foreach (var waiting in mShaderEffectQueue)
            if (waiting.GetType() == type) return true;
        return false;
    }

    public void Dequeue<T>() where T : ShaderEffect => Dequeue(typeof(T));

    public void Dequeue(Type type)
    {
        if (CurrentShaderEffect?.GetType() == type) ShowNext();
        else RemoveWaiting(type);
        if (CurrentShaderEffect is not null) return;
        foreach (var renderer in mRenderers) Assign(renderer, mBackupMaterials[renderer]);
    }

    private void ShowNext()
    {
        CurrentShaderEffect = null;
        if (mShaderEffectQueue.Count == 0) return;
        var next = mShaderEffectQueue[0];
        mShaderEffectQueue.RemoveAt(0);
        Apply(next);
    }

    private void RemoveWaiting(Type type)
    {
        for (int i = mShaderEffectQueue.Count - 1; i >= 0; i--)
            if (mShaderEffectQueue[i].GetType() == type) mShaderEffectQueue.RemoveAt(i);
    }

    private void Apply(ShaderEffect shaderEffect)
    {
        CurrentShaderEffect = shaderEffect;
        var material = shaderEffect.MaterialToApply;
        foreach (var renderer in mRenderers)
        {
            Assign(renderer, material);
            shaderEffect.ApplyParametersToMaterial(renderer, material);
        }
        ShaderEffectApplied?.Invoke(shaderEffect);
    }

    private void Assign(SpriteRenderer renderer, Material material)
    {
        renderer.Material = material;
        EventMaterialAssigned?.Invoke(renderer, material);
    }
}

/// <summary>Nothing on and below its object takes part in effects.</summary>
public sealed class IgnoreThisAndChildrenFromShaderChanger : Behaviour;

/// <summary>The picture on its object takes no part in effects.</summary>
public sealed class IgnoreThisFromShaderChanger : Behaviour;
