namespace vorel.sprites2d;

/// <summary>Sizes of stretched pictures as they are seen in the world, their object's own scale included.</summary>
public static class Sprite2dSlicedSpriteExtensions
{
    public static Vector2 GetWorldDimensions(this SpriteRenderer slicedSprite) => slicedSprite.Size * ScaleOf(slicedSprite);

    public static void SetWorldDimensions(this SpriteRenderer slicedSprite, Vector2 dimensions) => slicedSprite.Size = dimensions / ScaleOf(slicedSprite);

    public static void SetWorldDimensionWidth(this SpriteRenderer slicedSprite, float width) =>
        slicedSprite.SetWorldDimensions(slicedSprite.GetWorldDimensions() with { X = width });

    public static void SetWorldDimensionHeight(this SpriteRenderer slicedSprite, float height) =>
        slicedSprite.SetWorldDimensions(slicedSprite.GetWorldDimensions() with { Y = height });

    private static Vector2 ScaleOf(SpriteRenderer slicedSprite) => new(slicedSprite.Object.LocalScale.X, slicedSprite.Object.LocalScale.Y);
}
