using System.Runtime.InteropServices;
using static MiniMapInfo;

/// <summary>
/// The picture of a level, made from its tile map: a square from its south-west corner, of which only what the mask has uncovered is painted.
/// Walls stay empty, with a light outline towards the open ground. Each point of the mask covers one of the picture, or
/// several with the finest graphics.
/// </summary>
public sealed class MiniMapMesh
{
    private const int SIDE = TEXTURE_RESOLUTION;
    private const int PLAIN_RESOLUTION = 256;                                // of the shown map, for which the mask's own is fine enough
    private const float OUTLINE_FROM = 0.27f, GROUND_FROM = 0.5f;            // how much of a point's surroundings is no wall
    private const float CHANGE = 0.75f;                                      // of the surroundings, across a straight edge; a tile
    private const int BORDER = 1;                                            // tiles round the level that count as walls
    private const byte MIXED = byte.MaxValue;

    private static readonly Color sOutline = Color.Parse("#fff0cf"), sWater = Color.Parse("#38a9d9"), sPlanks = Color.Parse("#d9a45f");
    private static readonly Dictionary<GroundType, Color> sGrounds = new()
    {
        [GroundType.Grass] = Color.Parse("#84c25c"), [GroundType.GroundTropical] = Color.Parse("#ecc287"), [GroundType.GroundCity] = Color.Parse("#d9a48a"),
        [GroundType.GroundDarkForest] = Color.Parse("#9a86c2"), [GroundType.GroundDesert] = Color.Parse("#f2d79b"), [GroundType.GroundDungeon] = Color.Parse("#a9b1c6"),
        [GroundType.Mud] = Color.Parse("#9a6f4b"), [GroundType.GroundSwamp] = Color.Parse("#8aa65a"),
    };

    // By their side. The picture of the last level is painted over: the window keeps what it has once been given.
    private static readonly Dictionary<int, Sprite> sPictures = [];

    private readonly List<Vector4> mColors = [default];  // the first for walls
    private readonly byte[] mTiles;                      // numbers of colours, row by row, with a border of walls
    private readonly byte[] mPlain;                      // the same where all neighbours are alike, else MIXED
    private readonly int mColumns;
    private readonly int mDetail;                        // points of the picture in a row, for one of the mask
    private readonly float mEdge;                        // how much the surroundings change from one point of the picture to the next
    private readonly byte[] mMask;

    public MiniMapMesh(TileMap tiles, byte[] mask)
    {
        (mMask, Bounds) = (mask, tiles.Bounds);
        Side = MathF.Max(Bounds.Size.X, Bounds.Size.Z);
        mDetail = GraphicSettingsManager.INSTANCE.GetMiniMapRenderTextureSize() / PLAIN_RESOLUTION;
        Picture = sPictures.TryGetValue(PictureSide, out var known) ? known : sPictures[PictureSide] = MakePicture(PictureSide);
        mEdge = CHANGE * Side / PictureSide / TileMap.TILE;
        mColumns = tiles.Columns + 2 * BORDER;
        (mTiles, mPlain) = (ReadTiles(tiles), new byte[mColumns * (tiles.Rows + 2 * BORDER)]);
        for (int i = mColumns + 1; i < mPlain.Length - mColumns - 1; i++) mPlain[i] = IsPlain(i) ? mTiles[i] : MIXED;
        Array.Clear(Picture.Texture.Pixels!);
        Parallel.For(0, SIDE, y =>
        {
            for (int x = 0; x < SIDE; x++)
                if (mask[y * SIDE + x] != HIDDEN) Paint(x, y);
        });
        Picture.Texture.Changed(0, PictureSide);
    }

    private static Sprite MakePicture(int side) => new("minimap", new(side, side), new(0, 0, 1, 1), Vector2.One, new(-0.5f));

    public Sprite Picture { get; }
    private int PictureSide => SIDE * mDetail;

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

    /// <summary>Uncovers what lies around a point.</summary>
    /// <param name="radius">Units.</param>
    public void DrawTexture((int X, int Y) middle, float radius)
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
                Picture.Texture.Changed((SIDE - 1 - y) * mDetail, (SIDE - y) * mDetail);
            }
        }
    }

    private void Paint(int x, int y)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(Picture.Texture.Pixels.AsSpan());
        int side = PictureSide;
        for (int i = y * mDetail; i < (y + 1) * mDetail; i++)
            for (int j = x * mDetail; j < (x + 1) * mDetail; j++)
                pixels[(side - 1 - i) * side + j] = Pack(FindColor((j + 0.5f) * Side / side / TileMap.TILE, (i + 0.5f) * Side / side / TileMap.DEPTH));
    }

    /// <summary>The nine nearest tiles say how much wall and which ground is round the place, in tiles. So edges run in curves, where tiles have steps.</summary>
    private Vector4 FindColor(float column, float row)
    {
        int tile = ((int)row + BORDER) * mColumns + (int)column + BORDER;
        if ((int)column >= mColumns - 2 * BORDER || tile >= mPlain.Length - mColumns) return default;        // the level isn't square
        if (mPlain[tile] != MIXED) return mColors[mPlain[tile]];
        Vector3 across = Shares(column - MathF.Floor(column)), along = Shares(row - MathF.Floor(row));
        Span<float> amounts = stackalloc float[mColors.Count];
        amounts.Clear();
        for (int i = 0; i < 3; i++)
            for (int j = 0; j < 3; j++) amounts[mTiles[tile + (i - 1) * mColumns + j - 1]] += along[i] * across[j];
        int first = 1, second = 1;
        for (int i = 2; i < amounts.Length; i++)
        {
            if (amounts[i] > amounts[first]) (first, second) = (i, first);
            else if (second == first || amounts[i] > amounts[second]) second = i;
        }
        var ground = Vector4.Lerp(mColors[second], mColors[first], Passed(amounts[first], amounts[second]));
        return Vector4.Lerp(new(sOutline.Rgb, 1), ground, Passed(1 - amounts[0], GROUND_FROM)) * Passed(1 - amounts[0], OUTLINE_FROM);
    }

    /// <summary>Of three tiles in a row, for a place in the middle one.</summary>
    private static Vector3 Shares(float place) => new((1 - place) * (1 - place) / 2, 0.5f + place - place * place, place * place / 2);

    /// <summary>1 beyond the limit, 0 before it, and between them over the width of a point.</summary>
    private float Passed(float amount, float limit) => Math.Clamp((amount - limit) / mEdge + 0.5f, 0, 1);

    private static uint Pack(Vector4 color)
    {
        color *= 255;
        return (uint)color.X | (uint)color.Y << 8 | (uint)color.Z << 16 | (uint)color.W << 24;
    }

    private byte[] ReadTiles(TileMap map)
    {
        byte[] kinds = map.Tiles.Select(kind => NumberOf(ColorOf(kind))).ToArray(), tiles = new byte[mColumns * (map.Rows + 2 * BORDER)];
        byte planks = NumberOf(new(sPlanks.Rgb, 1));
        for (int row = 0; row < map.Rows; row++)
            for (int column = 0; column < map.Columns; column++)
                tiles[(row + BORDER) * mColumns + column + BORDER] = map.HasDeck(column, row) ? planks : map.KindAt(column, row) is >= 0 and var kind ? kinds[kind] : (byte)0;
        return tiles;
    }

    private byte NumberOf(Vector4 color)
    {
        if (!mColors.Contains(color)) mColors.Add(color);
        return (byte)mColors.IndexOf(color);
    }

    private bool IsPlain(int tile)
    {
        for (int i = -1; i <= 1; i++)
            if (mTiles.AsSpan(tile + i * mColumns - 1, 3).ContainsAnyExcept(mTiles[tile])) return false;
        return true;
    }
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
            mesh.DrawTexture(pixel, radius);
        }
    }
}
