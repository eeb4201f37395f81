namespace vorel.Utils.LayerSystem;

/// <summary>
/// A part of a layer that comes and goes by itself. It wears one effect, or a movement and a fade: then a layer that ends slides away,
/// and one that is only hidden fades. The tweened animations beside them start together with the effect, and nobody waits for them.
/// </summary>
public sealed class LayerSlice : Behaviour
{
    public const int FIRST = 1;

    private LayerSliceEffect? mEffect, mEffectiveEffect;
    private BaseLayerSliceEffectFade? mFadeEffect;
    private LayerSliceEffectMovement? mMovementEffect;
    private LayerSliceMovement? mSliceMove;
    private LayerSliceFade? mSliceFade;

    [Content("parts with a lower number come in first")] public int InsertionOrder { get; set; } = FIRST;

    private bool HasPair => mFadeEffect && mMovementEffect;

    protected override void OnCreated()
    {
        var effects = new List<LayerSliceEffect>();
        foreach (var component in Object.Components)
            if (component is LayerSliceEffect effect) effects.Add(effect);
        if (effects.Count == 2) (mMovementEffect, mFadeEffect) = (Find<LayerSliceEffectMovement>(), Find<BaseLayerSliceEffectFade>());
        else mEffect = Find<LayerSliceEffect>();
        (mSliceMove, mSliceFade) = (Find<LayerSliceMovement>(), Find<LayerSliceFade>());
    }

    /// <summary>The layer stands where it will be seen.</summary>
    public void OnLayerPositionSet()
    {
        if (mEffect) mEffect.OnLayerPositionSet();
        if (!HasPair) return;
        mMovementEffect!.OnLayerPositionSet();
        mFadeEffect!.OnLayerPositionSet();
    }

    public void Init(bool removing, bool unstacking)
    {
        if (mSliceMove) mSliceMove.Play(removing);
        if (mSliceFade) mSliceFade.Play(removing);
        mEffectiveEffect = !HasPair ? mEffect : removing == unstacking ? mMovementEffect : mFadeEffect;
        if (mEffectiveEffect) mEffectiveEffect.Init(removing);
    }

    /// <summary>True when it is over.</summary>
    public bool UpdateSlice(float deltaTime) => !mEffectiveEffect || mEffectiveEffect.UpdateEffect(deltaTime);

    /// <summary>Back to how it rests, for the next time.</summary>
    public void Reset()
    {
        if (mEffectiveEffect) mEffectiveEffect.Reset();
    }
}
