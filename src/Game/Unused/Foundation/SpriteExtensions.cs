namespace vorel.sprites2d;

public static class Sprite2dBaseSpriteExtensions
{
    /// <summary>The picture's size in pixels of its texture, as a box with a corner at the origin.</summary>
    public static Bounds GetRealBounds(this Sprite sprite) =>
        new(default, new(MathF.Abs(sprite.Uv.Z - sprite.Uv.X) * sprite.Texture.Width, MathF.Abs(sprite.Uv.W - sprite.Uv.Y) * sprite.Texture.Height, 0));

    /// <summary>Of the picture that it shows now, around its joint.</summary>
    public static Bounds GetBoundsOfCurrentFrame(this SpriteRenderer renderer, bool scaleForAtualScale)
    {
        if (renderer.Sprite is not { } sprite) return default;
        var scale = scaleForAtualScale ? renderer.Object.LocalScale : Vector3.One;
        return Bounds.Around(new Vector3(sprite.Corner + sprite.Size / 2, 0) * scale, new Vector3(sprite.Size, 0) * Vector3.Abs(scale));
    }
}

/// <summary>A collection is a texture page: each one more breaks the batches of a frame.</summary>
public static class SpriteCollectionConsistencyChecker
{
    /// <summary>In the order of their first use.</summary>
    public static Texture[] GetUsedSpriteCollections(IEnumerable<Sprite> elements) => elements.Select(sprite => sprite.Texture).Distinct().ToArray();

    /// <summary>Whether all were painted so that one of their pixels is at most one of the screen, seen by such a camera.</summary>
    /// <param name="usedOrtographicSize">Half of the height that the camera shows; units.</param>
    /// <param name="targetHeight">Of the screen; pixels.</param>
    public static bool CheckSpriteCollectionCameraConfiguration(IEnumerable<Sprite> elements, float usedOrtographicSize, float targetHeight) =>
        !elements.Any(sprite => sprite.GetRealBounds().Size.Y + 1 < sprite.Size.Y * targetHeight / (2 * usedOrtographicSize));

    public static bool CheckSpriteCollectionLimit(IEnumerable<Sprite> elements, int maxNumber) => GetUsedSpriteCollections(elements).Length <= maxNumber;
}
