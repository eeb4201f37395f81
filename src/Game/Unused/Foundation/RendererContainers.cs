namespace vorel.Utils;

public sealed class SpriteRendererColorContainer(SpriteRenderer spriteRenderer) : IColorContainer
{
    public Color Color { get => spriteRenderer.Color; set => spriteRenderer.Color = value; }
}

public sealed class TransformScaleContainer(SceneObject transform) : IScaleContainer
{
    public Vector3 Scale { get => transform.LocalScale; set => transform.LocalScale = value; }
}
