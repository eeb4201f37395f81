using vorel.Corvane.Props;

/// <summary>Sizes an upright picture of slimy ground when content is read.</summary>
public sealed class SlimyAreaTilemapBehaviour : Behaviour
{
    [Content] private float _scale = 1;

    protected override void OnAuthored(Action<string> complain) => Object.LocalScale = DistortedScaleSetter.Upright(_scale);
}
