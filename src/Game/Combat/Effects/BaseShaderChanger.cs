namespace vorel.Corvane.Effects;

/// <summary>Has one effect, and puts it on its object or takes it off.</summary>
public abstract class BaseShaderChanger : Behaviour
{
    protected ShaderEffect Effect { get; private set; } = null!;
    protected ShaderEffectCentral ShaderEffectCentral { get; private set; } = null!;

    public bool IsApplied => Effect is not null && ShaderEffectCentral.CurrentShaderEffect == Effect;

    protected override void OnCreated()
    {
        ShaderEffectCentral = this.GetComponentInAllLevels<ShaderEffectCentral>() ?? Object.Add<ShaderEffectCentral>();
        Effect = CreateShaderEffect();
    }

    protected abstract ShaderEffect CreateShaderEffect();

    public virtual void Apply()
    {
        if (ShaderEffectCentral.CurrentShaderEffect != Effect) ShaderEffectCentral.Enqueue(Effect);
    }

    public virtual void Restore() => ShaderEffectCentral.Dequeue(Effect.GetType());
}

public sealed class HitTintApply : BaseShaderChanger
{
    protected override ShaderEffect CreateShaderEffect() => new HitTintApplyEffect(Color.White);
}

/// <summary>Shows what the hero could use.</summary>
public sealed class InteractableHighlighter : BaseShaderChanger
{
    [Content("0 is neutral")] private float _brightness = 0.38f;
    [Content("1 is neutral")] private float _contrast = 1.5f;

    protected override ShaderEffect CreateShaderEffect() => new InteractableHighlightEffect(_brightness, _contrast);
}
