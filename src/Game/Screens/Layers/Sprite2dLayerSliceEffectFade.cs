namespace vorel.sprites2d;

/// <summary>Fades all texts and pictures of a part of a screen, inactive ones included.</summary>
public sealed class Sprite2dLayerSliceEffectFade : BaseLayerSliceEffectFade
{
    protected override IColorContainer[] GetColorContainers() =>
        [.. ColorContainers.OfTexts(Object, inactiveToo: true), .. ColorContainers.OfSprites(Object, inactiveToo: true)];
}
