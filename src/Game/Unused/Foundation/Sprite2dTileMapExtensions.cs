namespace vorel.sprites2d;

/// <summary>Sizes of a level's ground in the world; the height is 0.</summary>
public static class Sprite2dTileMapExtensions
{
    public static Vector3 GetSize(this TileMap tileMap) => tileMap.Bounds.Size;

    /// <summary>Width and depth of a tile.</summary>
    public static Vector2 GetScaledTileSize(this TileMap tileMap) => new(TileMap.TILE, TileMap.DEPTH);

    public static Bounds GetBounds(this TileMap tileMap) => tileMap.Bounds;
}
