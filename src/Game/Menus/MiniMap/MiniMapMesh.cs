using System.Runtime.InteropServices;
using static MiniMapInfo;

/// <summary>
/// The picture of a level, made from its tile map: a square from its south-west corner, of which only what the mask has uncovered is painted.
/// Walls stay empty, with a light outline towards the open ground.
/// </summary>
public sealed class MiniMapMesh
{
    private const int SIDE = TEXTURE_RESOLUTION;
    private const float OUTLINE_FROM = 0.15f, GROUND_FROM = 0.55f;           // how much of a point's surroundings is no wall

    private static readonly Color sOutline = Color.Parse("#fff0cf"), sWater = Color.Parse("#38a9d9"), sPlanks = Color.Parse("#d9a45f");
    private static readonly Dictionary<GroundType, Color> sGrounds = new()
    {
        [GroundType.Grass] = Color.Parse("#84c25c"), [GroundType.GroundTropical] = Color.Parse("#ecc287"), [GroundType.GroundCity] = Color.Parse("#d9a48a"),
        [GroundType.GroundDarkForest] = Color.Parse("#9a86c2"), [GroundType.GroundDesert] = Color.Parse("#f2d79b"), [GroundType.GroundDungeon] = Color.Parse("#a9b1c6"),
        [GroundType.Mud] = Color.Parse("#9a6f4b"), [GroundType.GroundSwamp] = Color.Parse("#8aa65a"),
    };

    // The picture of the last level is painted over: the window keeps what it has once been given.
    private static readonly Texture sTexture = new(SIDE, SIDE);

    private readonly TileMap mTiles;
    private readonly Vector4[] mColors;                  // by kind of tile; nothing for walls
    private readonly byte[] mMask;

    public MiniMapMesh(TileMap tiles, byte[] mask)
    {
        (mTiles, mMask, Bounds) = (tiles, mask, tiles.Bounds);
        mColors = tiles.Tiles.Select(ColorOf).ToArray();
        Side = MathF.Max(Bounds.Size.X, Bounds.Size.Z);
        Array.Clear(sTexture.Pixels!);
        for (int i = 0; i < mask.Length; i++)
            if (mask[i] != HIDDEN) Paint(i % SIDE, i / SIDE);
        sTexture.Changed(0, SIDE);
    }

    public static Sprite Picture { get; } = new("minimap", sTexture, new(0, 0, 1, 1), Vector2.One, new(-0.5f));

    public Bounds Bounds { get; }

    /// <summary>Of the square; units.</summary>
    public float Side { get; }

    public Vector3 Center => Bounds.Min + new Vector3(Side / 2, 0, Side / 2);

    private static Vector4 ColorOf(TileKind kind)
    {
        if (kind is not GroundTile tile || tile.IsClosed && tile.Layer != nameof(PhysicsLayers.Ground)) return default;
        return new((tile.MapColor ?? (tile.IsClosed ? sWater : sGrounds.GetValueOrDefault(tile.GroundType, sOutline))).Rgb, 1);
    }

    /// <summary>The point of the mask; null beside the level.</summary>
    public (int X, int Y)? PixelAt(Vector3 place)
    {
        if (!Bounds.ContainsXAndZOnly(place)) return null;
        var pixel = (place - Bounds.Min) * (SIDE / Side);
        return (Math.Min((int)pixel.X, SIDE - 1), Math.Min((int)pixel.Z, SIDE - 1));
    }

    public bool IsUncovered(Vector3 place) => PixelAt(place) is var (x, y) && mMask[y * SIDE + x] != HIDDEN;

    /// <param name="radius">Units.</param>
    public void Uncover((int X, int Y) middle, float radius)
    {
        int reach = (int)(radius * SIDE / Side);
        for (int y = Math.Max(0, middle.Y - reach); y <= Math.Min(SIDE - 1, middle.Y + reach); y++)
        {
            int half = (int)MathF.Sqrt(reach * reach - (y - middle.Y) * (y - middle.Y)), west = Math.Max(0, middle.X - half);
            var row = mMask.AsSpan(y * SIDE + west, Math.Min(SIDE - 1, middle.X + half) - west + 1);
            for (int at; (at = row.IndexOf(HIDDEN)) >= 0; west += at + 1)
            {
                row[at] = UNCOVERED;
                row = row[(at + 1)..];
                Paint(west + at, y);
                sTexture.Changed(SIDE - 1 - y, SIDE - y);
            }
        }
    }

    /// <summary>A mix of the four nearest tiles, which rounds the corners.</summary>
    private void Paint(int x, int y)
    {
        float column = (x + 0.5f) * Side / SIDE / TileMap.TILE - 0.5f, row = (y + 0.5f) * Side / SIDE / TileMap.DEPTH - 0.5f;
        int west = (int)MathF.Floor(column), south = (int)MathF.Floor(row);
        var mix = Vector4.Lerp(Vector4.Lerp(At(west, south), At(west + 1, south), column - west), Vector4.Lerp(At(west, south + 1), At(west + 1, south + 1), column - west), row - south);
        if (mix.W < OUTLINE_FROM) return;
        var color = (mix.W < GROUND_FROM ? new(sOutline.Rgb, 1) : mix / mix.W) * 255;
        MemoryMarshal.Cast<byte, uint>(sTexture.Pixels.AsSpan())[(SIDE - 1 - y) * SIDE + x] = (uint)color.X | (uint)color.Y << 8 | (uint)color.Z << 16 | 0xFFu << 24;
    }

    private Vector4 At(int column, int row) =>
        mTiles.HasDeck(column, row) ? new(sPlanks.Rgb, 1) : mTiles.KindAt(column, row) is >= 0 and var kind ? mColors[kind] : default;
}

/// <summary>Uncovers the map at the hero and at eight places around him.</summary>
public sealed class MiniMap_PaintBrush(MiniMapMesh mesh, float radius)
{
    private const float DISTANCE_VIEW = 500;             // units

    private static readonly Vector2[] sOffsets =
        [new(0, 0), new(0, 1.414f), new(0.5f, 0.707f), new(1, 0), new(0.5f, -0.707f), new(0, -1.414f), new(-0.5f, -0.707f), new(-1, 0), new(-0.5f, 0.707f)];

    private readonly (int X, int Y)?[] mLastPainted = new (int, int)?[sOffsets.Length];

    public void PaintBrush(Vector3 hero)
    {
        for (int i = 0; i < sOffsets.Length; i++)
        {
            if (mesh.PixelAt(hero + new Vector3(sOffsets[i].X, 0, sOffsets[i].Y) * DISTANCE_VIEW) is not { } pixel || pixel == mLastPainted[i]) continue;
            mLastPainted[i] = pixel;
            mesh.Uncover(pixel, radius);
        }
    }
}
