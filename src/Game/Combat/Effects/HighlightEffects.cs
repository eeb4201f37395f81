/// <summary>A bright line around the object, which is lit up as well.</summary>
public abstract class AbstractHighlightEffect(float brightness, float contrast) : ShaderEffect
{
    public override bool IsPrioritary => true;

    public sealed override void ApplyParametersToMaterial(SpriteRenderer spriteRenderer, Material material) =>
        (material.Brightness, material.Contrast) = (brightness, contrast);
}

/// <summary>The hook would catch it. Shines through whatever stands in front.</summary>
public class HookHighlightEffect(float brightness, float contrast) : AbstractHighlightEffect(brightness, contrast)
{
    public override Material MaterialToApply => Load("Materials/Sprites-Default-Highlight-Occluded");
}

/// <summary>The same for what swims below the water.</summary>
public sealed class HookHighlightFishEffect(float brightness, float contrast) : HookHighlightEffect(brightness, contrast)
{
    public override Material MaterialToApply => Load("Materials/Sprites-Default-Highlight-StencilDraw");
}

/// <summary>The hero could use it now.</summary>
public sealed class InteractableHighlightEffect(float brightness, float contrast) : AbstractHighlightEffect(brightness, contrast)
{
    public override Material MaterialToApply => Load("Materials/Sprites-Default-Highlight");
}
