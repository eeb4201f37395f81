namespace Corvane.Engine;

/// <summary>For windows that keep the land of a level as a picture, where that is faster than to draw its tiles each time.</summary>
internal interface ILandKeeper
{
    /// <param name="pixels">Width and height of the camera's picture.</param>
    /// <returns>What the camera sees of the land, and where it lies in the texture; null if the map is to draw itself.</returns>
    (Texture Picture, Vector4 Uv)? Keep(TileMap map, in View view, Vector2 pixels);
}

/// <summary>What one camera draws in one frame.</summary>
public sealed class DrawList
{
    private const int PART_BITS = 17, FIGURE_BITS = 9, DEPTH_BITS = 22;
    private const int TIE_BITS = PART_BITS + FIGURE_BITS;
    private const int MOST_FIGURES = (1 << FIGURE_BITS) - 1;             // in one line; 0 is left for what belongs to none
    private const float DEPTH_STEPS = 16;                // in a unit
    private const ulong PART_MASK = (1 << PART_BITS) - 1;
    private const ulong IN_FRONT = ulong.MaxValue - 1, LINE_IN_FRONT = ulong.MaxValue;
    private const float DIAGONAL = 0.7071f;

    private static readonly Vector2[] sAround =
        [new(1, 0), new(-1, 0), new(0, 1), new(0, -1), new(DIAGONAL, DIAGONAL), new(-DIAGONAL, DIAGONAL), new(DIAGONAL, -DIAGONAL), new(-DIAGONAL, -DIAGONAL)];

    private const float THIN_OPACITY = 0.45f;            // of scenery right before a figure

    private readonly KeySorter mSorter = new();
    private Quad[] mQuads = new Quad[1024];
    private readonly List<(Vector2 Middle, Vector2 HalfSize, ulong Key)> mHidden = [];
    private readonly List<(ulong From, ulong To, float Cover)> mThinned = [];            // keys
    private uint mLastTie;

    public int Count { get; private set; }

    /// <summary>Width and height of the camera's picture in pixels: letters are drawn in their real size.</summary>
    public Vector2 PixelSize { get; set; } = new(Camera.CANVAS_WIDTH, Camera.CANVAS_HEIGHT);

    /// <summary>Draws the land of levels for whoever looks, if it can.</summary>
    internal ILandKeeper? LandKeeper { get; set; }

    public ReadOnlySpan<Quad> Quads => mQuads.AsSpan(0, Count);

    /// <summary>What was added since there were this many, to be cut or faded.</summary>
    internal Span<Quad> Since(int count) => mQuads.AsSpan(count, Count - count);

    internal void Shorten(int count) => Count = count;

    /// <summary>For those who draw many things in an order of their own: each is larger than the one before.</summary>
    internal uint NextTie() => Math.Min(++mLastTie, (1 << TIE_BITS) - 1);

    /// <summary>Whether something is seen through what stands before it, which takes a second look at the finished picture.</summary>
    public bool HasMarks { get; private set; }

    /// <summary>An empty quad in white: set its corners, texture and key.</summary>
    public ref Quad Add()
    {
        if (Count == mQuads.Length) Array.Resize(ref mQuads, Count * 2);
        ref Quad quad = ref mQuads[Count++];
        quad = default;
        quad.Color = Color.White;
        quad.Look = Look.Plain;
        return ref quad;
    }

    /// <summary>A quad in the colours and at the depth of its renderer: its corners and its piece of the texture are still to be set.</summary>
    public ref Quad Add(in View view, Renderer renderer, Texture texture)
    {
        if (Count == mQuads.Length) Array.Resize(ref mQuads, Count * 2);
        ref Quad quad = ref mQuads[Count++];
        quad.Texture = texture;
        quad.Color = renderer.Tint;
        quad.Look = renderer.Look;
        quad.Key = renderer.KeyIn(view);
        quad.Adds = false;
        quad.IsScenery = renderer.IsScenery;
        quad.Role = QuadRole.Covers;
        return ref quad;
    }

    /// <param name="edges">Left, bottom, right and top in the frame.</param>
    public void Add(in View view, Renderer renderer, Sprite sprite, in Frame frame, Vector4 edges)
    {
        ref Quad quad = ref Add(view, renderer, sprite.Texture);
        quad.Uv = sprite.Uv;
        quad.Place(frame, edges.X, edges.Y, edges.Z, edges.W);
    }

    /// <summary>Stretched between the edges; the sprite's borders keep their width, unless there is no room for them.</summary>
    public void AddSliced(in View view, Renderer renderer, Sprite sprite, in Frame frame, Vector4 edges)
    {
        Span<float> x = stackalloc float[4], y = stackalloc float[4], u = stackalloc float[4], v = stackalloc float[4];
        Slice(x, u, edges.X, edges.Z, sprite.Uv.X, sprite.Uv.Z, sprite.Border.X, sprite.Border.Z, sprite.Size.X);
        Slice(y, v, edges.Y, edges.W, sprite.Uv.W, sprite.Uv.Y, sprite.Border.Y, sprite.Border.W, sprite.Size.Y);
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                if (x[column] == x[column + 1] || y[row] == y[row + 1]) continue;
                ref Quad quad = ref Add(view, renderer, sprite.Texture);
                quad.Uv = new(u[column], v[row + 1], u[column + 1], v[row]);
                quad.Place(frame, x[column], y[row], x[column + 1], y[row + 1]);
            }
        }
    }

    /// <summary>Four cuts through a stretched picture, and where they lie in the texture.</summary>
    private static void Slice(Span<float> at, Span<float> inTexture, float from, float to, float uvFrom, float uvTo, float first, float last, float size)
    {
        float room = MathF.Abs(to - from), way = MathF.Sign(to - from), narrower = Math.Min(1, room / Math.Max(first + last, 0.001f));
        (at[0], at[1], at[2], at[3]) = (from, from + first * narrower * way, to - last * narrower * way, to);
        float scale = (uvTo - uvFrom) / size;
        (inTexture[0], inTexture[1], inTexture[2], inTexture[3]) = (uvFrom, uvFrom + first * scale, uvTo - last * scale, uvTo);
    }

    /// <summary>Repeated between the edges, from the lower left one on; the last row and column are cut off.</summary>
    public void AddTiled(in View view, Renderer renderer, Sprite sprite, in Frame frame, Vector4 edges)
    {
        float width = MathF.Abs(edges.Z - edges.X), height = MathF.Abs(edges.W - edges.Y);
        float wayX = MathF.Sign(edges.Z - edges.X), wayY = MathF.Sign(edges.W - edges.Y);
        var uv = sprite.Uv;
        for (float y = 0; y < height; y += sprite.Size.Y)
        {
            for (float x = 0; x < width; x += sprite.Size.X)
            {
                float wide = Math.Min(sprite.Size.X, width - x), high = Math.Min(sprite.Size.Y, height - y);
                ref Quad quad = ref Add(view, renderer, sprite.Texture);
                quad.Uv = new(uv.X, uv.W + (uv.Y - uv.W) * high / sprite.Size.Y, uv.X + (uv.Z - uv.X) * wide / sprite.Size.X, uv.W);
                quad.Place(frame, edges.X + x * wayX, edges.Y + y * wayY, edges.X + (x + wide) * wayX, edges.Y + (y + high) * wayY);
            }
        }
    }

    // ---- order

    /// <summary>Sorting order first, then what stands further north, then the caller's own order.</summary>
    /// <param name="groundZ">From the camera: <see cref="View.GroundZ"/>.</param>
    public static ulong Key(int order, float groundZ, int tie) =>
        Key(order, groundZ) | (uint)Math.Clamp(tie, 0, (1 << TIE_BITS) - 1);

    /// <summary>All parts of one figure stay together, whoever stands in the same line.</summary>
    internal static ulong Key(int order, float groundZ, int figure, int part) =>
        Key(order, groundZ) | (ulong)(figure % MOST_FIGURES + 1) << PART_BITS | (uint)part;

    private static ulong Key(int order, float groundZ)
    {
        const int MIDDLE = 1 << DEPTH_BITS - 1;
        int south = Math.Clamp((int)(-groundZ * DEPTH_STEPS) + MIDDLE, 0, 2 * MIDDLE - 1);
        return (ulong)(ushort)(order + 32768) << 48 | (ulong)(uint)south << TIE_BITS;
    }

    /// <summary>The places of the quads in <see cref="Quads"/>, first drawn first. Those without any opacity, like areas that only take clicks, are left out.</summary>
    public ReadOnlySpan<int> Sort()
    {
        mSorter.Begin(Count);
        for (int i = 0; i < Count; i++)
            if (mQuads[i].Color.A > 0) mSorter.Add(mQuads[i].Key, i);
        return mSorter.Sort();
    }

    // ---- highlights

    /// <summary>A line around everything that was added since <paramref name="from"/>, behind the whole figure.</summary>
    internal void Highlight(int from, Material material)
    {
        int to = Count;
        var look = Look.Flat(material.Color.Rgb);
        AddLine(from, to, material.LineWidth, look);
        if (material.Kind == MaterialKind.Highlight) return;
        if (material.Kind == MaterialKind.HighlightBehind)
        {
            for (int i = from; i < Count; i++) mQuads[i].Role = QuadRole.CoversAndMarks;
            AddLineInFront(from, to, material.LineWidth, look);
        }
        Repeat(from, to, Look.Flat(material.Color.Rgb * material.Shine), QuadRole.ShinesThrough);
    }

    private void AddLineInFront(int from, int to, float width, Look look)
    {
        int line = Count;
        AddLine(from, to, width, look);
        for (int i = line; i < Count; i++) (mQuads[i].Role, mQuads[i].Key) = (QuadRole.ShinesThrough, LINE_IN_FRONT);
    }

    private void AddLine(int from, int to, float width, Look look)
    {
        for (int i = from; i < to; i++)
        {
            foreach (var way in sAround)
            {
                ref Quad copy = ref Copy(i, look);
                copy.Key &= ~PART_MASK;
                Vector2 step = way * width;
                copy.A += step;
                copy.B += step;
                copy.C += step;
                copy.D += step;
            }
        }
    }

    /// <summary>What was added since <paramref name="from"/> is seen through scenery, unless it has faded away or shrunk into the ground.</summary>
    internal void RememberHidden(int from)
    {
        const float LEAST_WIDTH = 10;                        // units
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        ulong key = 0;
        for (int i = from; i < Count; i++)
        {
            ref readonly Quad quad = ref mQuads[i];
            if (quad.Color.A == 0) continue;
            (low, high, key) = (Vector2.Min(low, quad.Low), Vector2.Max(high, quad.High), Math.Max(key, quad.Key));
        }
        if (high.X - low.X > LEAST_WIDTH) mHidden.Add(((low + high) / 2, (high - low) / 2, key));
    }

    /// <summary>A tree turns thin with all that hangs in it. Nobody is hidden by parts of his own figure.</summary>
    internal void ThinScenery()
    {
        mThinned.Clear();
        for (int i = 0; i < Count && mHidden.Count > 0; i++)
        {
            ref readonly Quad quad = ref mQuads[i];
            if (!quad.IsScenery) continue;
            foreach (var (middle, halfSize, key) in mHidden)
            {
                if (quad.Key <= (key | PART_MASK) || CoverOf(quad, middle, halfSize) is not (> 0 and var cover)) continue;
                ulong others = IsOfFigure(quad.Key) ? PART_MASK : 0;
                mThinned.Add((quad.Key & ~others, quad.Key | others, Math.Min(cover, 1)));
            }
        }
        for (int i = 0; i < Count && mThinned.Count > 0; i++)
        {
            if (!mQuads[i].IsScenery) continue;
            float cover = 0;
            foreach (var thinned in mThinned)
                if (mQuads[i].Key >= thinned.From && mQuads[i].Key <= thinned.To) cover = Math.Max(cover, thinned.Cover);
            if (cover > 0) mQuads[i].Color = mQuads[i].Color.WithAlpha(mQuads[i].Color.A * (1 - (1 - THIN_OPACITY) * cover));
        }
    }

    /// <summary>Hedges that are planted in one row have nothing in common.</summary>
    private static bool IsOfFigure(ulong key) => (key >> PART_BITS & MOST_FIGURES) != 0;

    /// <summary>More than 0 behind the quad, more than 1 well behind it. Most of what stands about is round, as far as it covers anything.</summary>
    /// <param name="halfSize">Of what stands behind it. Something narrower, like each bar of a gate, covers it as soon as they overlap.</param>
    private static float CoverOf(in Quad quad, Vector2 point, Vector2 halfSize = default)
    {
        const float EDGE = 0.9f, RISE = 5;
        Vector2 low = quad.Low, high = quad.High, reach = (high - low) / 2;
        if (reach.X < halfSize.X) reach += halfSize;
        var way = (point - (low + high) / 2) / reach;
        float cover = (EDGE - way.LengthSquared()) * RISE;
        return cover > 0 ? cover : 0;                            // also for a quad without any width, whose number is none
    }

    private void Repeat(int from, int to, Look look, QuadRole role)
    {
        HasMarks = true;
        for (int i = from; i < to; i++)
        {
            ref Quad copy = ref Copy(i, look);
            (copy.Role, copy.Key) = (role, IN_FRONT);
        }
    }

    private ref Quad Copy(int at, Look look)
    {
        ref Quad copy = ref Add();
        copy = mQuads[at];
        copy.Look = look;
        copy.Color = Color.White.WithAlpha(copy.Color.A);
        return ref copy;
    }

    public void Clear()
    {
        Count = 0;
        mLastTie = 0;
        mHidden.Clear();
        HasMarks = false;
    }
}
