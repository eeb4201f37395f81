using vorel.Corvane.Characters;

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

/// <summary>Shows something small through the hero while he stands before it.</summary>
public sealed class HiddenByHeroHighlighter : BaseShaderChanger
{
    private const float HALF_WIDTH = 45, HEIGHT = 140;           // units; of what his picture covers

    private bool mIsShown;

    protected override ShaderEffect CreateShaderEffect() => new HiddenByHeroEffect();

    protected override void OnFrame()
    {
        if (IsHidden() == mIsShown) return;
        mIsShown = !mIsShown;
        if (mIsShown) Apply();
        else Restore();
    }

    private bool IsHidden()
    {
        if (MainCharacter.Instance.Alive() is not { } hero) return false;
        var way = Object.Position - hero.Position;
        return MathF.Abs(way.X) < HALF_WIDTH && way.Z is > 0 and < HEIGHT && way.Z + HeightAsEnemy < HEIGHT;
    }

    /// <summary>Large ones look out over his head.</summary>
    private float HeightAsEnemy => Find<AbstractEnemy>()?.CombatColliderContainer.Collider.Bounds.Size.Y ?? 0;
}
