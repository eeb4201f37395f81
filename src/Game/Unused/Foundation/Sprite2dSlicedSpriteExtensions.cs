/*
 * Converts the sizes of sliced sprites between their own units and those of the world. Going to
 * the world multiplies by the scale of the object, going back divides by it, so the scale must not
 * be 0 on an axis that is divided. The setters change Size and leave the scale alone.
 */
namespace vorel.sprites2d;

/// <summary>Sizes of stretched pictures as they are seen in the world, their object's own scale included.</summary>
public static class Sprite2dSlicedSpriteExtensions
{
    public static Vector2 GetWorldDimensions(this SpriteRenderer slicedSprite) => slicedSprite.Size * ScaleOf(slicedSprite);

    public static Vector2 GetDimensionsFromWorldDimensions(this SpriteRenderer slicedSprite, Vector2 worldDimensions) => worldDimensions / ScaleOf(slicedSprite);

    public static float GetWidthDimensionFromWorldWidthDimension(this SpriteRenderer slicedSprite, float worldWidth) => worldWidth / ScaleOf(slicedSprite).X;

    public static float GetHeightDimensionFromWorldHeightDimension(this SpriteRenderer slicedSprite, float worldHeight) => worldHeight / ScaleOf(slicedSprite).Y;

    /// <summary>The edges that aren't stretched.</summary>
    public static void GetWorldBordersSizes(this SpriteRenderer slicedSprite, out float left, out float right, out float top, out float bottom)
    {
        // Border holds left, bottom, right and top in that order, so X and Z go with the
        // horizontal scale. Without a sprite the borders are 0.
        var (border, scale) = (slicedSprite.Sprite?.Border ?? default, ScaleOf(slicedSprite));
        (left, bottom, right, top) = (border.X * scale.X, border.Y * scale.Y, border.Z * scale.X, border.W * scale.Y);
    }

    public static void SetWorldDimensions(this SpriteRenderer slicedSprite, Vector2 dimensions) => slicedSprite.Size = slicedSprite.GetDimensionsFromWorldDimensions(dimensions);

    /// <summary>
    /// Passes through world units to keep the other side: size (2, 3) at scale (2, 2) is (4, 6); a
    /// width of 10 makes it (10, 6), stored as (5, 3).
    /// </summary>
    public static void SetWorldDimensionWidth(this SpriteRenderer slicedSprite, float width) =>
        slicedSprite.SetWorldDimensions(slicedSprite.GetWorldDimensions() with { X = width });

    public static void SetWorldDimensionHeight(this SpriteRenderer slicedSprite, float height) =>
        slicedSprite.SetWorldDimensions(slicedSprite.GetWorldDimensions() with { Y = height });

    /// <summary>
    /// Only the object's local scale; those of its parents don't count.
    /// </summary>
    private static Vector2 ScaleOf(SpriteRenderer slicedSprite) => new(slicedSprite.Object.LocalScale.X, slicedSprite.Object.LocalScale.Y);
}
