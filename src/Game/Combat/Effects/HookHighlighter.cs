/// <summary>Shows what the hook would catch, and tells which of its heads the object reacts to.</summary>
public class HookHighlighter : BaseShaderChanger
{
    [Content("0 is neutral")] private float _brightness = 0.38f;
    [Content("1 is neutral")] private float _contrast = 1.5f;
    [Content("the heads of the hook that it reacts to")] private LureTypes[] _lureFilter = [];

    public LureTypes LureFilter { get; private set; }

    protected float Brightness => _brightness;
    protected float Contrast => _contrast;

    protected override void OnCreated()
    {
        RefreshLureFilter(_lureFilter);
        base.OnCreated();
    }

    protected override ShaderEffect CreateShaderEffect() => new HookHighlightEffect(_brightness, _contrast);

    /// <summary>None leaves it as it is.</summary>
    public void RefreshLureFilter(IReadOnlyList<LureTypes>? lures)
    {
        if (lures is null) return;
        var filter = LureTypes.None;
        foreach (var lure in lures) filter |= lure;
        LureFilter = filter;
    }

    public void RefreshLureFilter(LureTypes filter) => LureFilter = filter;

    /// <summary>Whether it reacts to all of these.</summary>
    public bool HasFlag(LureTypes lures) => (LureFilter & lures) == lures;
}

/// <summary>Lights up several drawings at once, each with effects of its own.</summary>
public class HookHighlighter_Sap : HookHighlighter
{
    private readonly List<ShaderEffectCentral> mCentrals = [];

    public override void Apply()
    {
        if (ShaderEffectCentral.CurrentShaderEffect == Effect) return;
        foreach (var central in Centrals) central.Enqueue(Effect);
    }

    public override void Restore()
    {
        foreach (var central in Centrals) central.Dequeue(Effect.GetType());
    }

    private List<ShaderEffectCentral> Centrals
    {
        get
        {
            mCentrals.Clear();
            Object.FindAllBelow(mCentrals);
            return mCentrals;
        }
    }
}

public sealed class HookHighlighter_Fish : HookHighlighter_Sap
{
    protected override ShaderEffect CreateShaderEffect() => new HookHighlightFishEffect(Brightness, Contrast);
}
