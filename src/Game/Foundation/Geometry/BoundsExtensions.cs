namespace vorel.Utils;

public static class BoundsExtensions
{
    /// <summary>The same size around another middle.</summary>
    public static Bounds Teletransport(this Bounds bounds, Vector3 position) => Bounds.Around(position, bounds.Size);

    public static Bounds Multiply(this Bounds bounds, Vector3 scale) => Bounds.Around(bounds.Center * scale, bounds.Size * scale);
}
