namespace vorel.Corvane.Props;

/// <summary>Scales a picture so that it keeps its shape before the pitched camera.</summary>
public sealed class DistortedScaleSetter : Behaviour
{
    public const float UPRIGHT_STRETCH = 1.4142f;

    [Content] public float ScaleMultiplier { get; private set; } = 1;

    public static Vector3 Upright(float scale) => new(scale, scale * UPRIGHT_STRETCH, scale);

    protected override void OnAuthored(Action<string> complain) => Object.LocalScale = Upright(ScaleMultiplier);
}

/// <summary>Marks a solid box as a wall.</summary>
public sealed class Wall : Behaviour
{
    public BoxCollider? BoxVolume => FindAbove<BoxCollider>();
}
