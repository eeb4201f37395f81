namespace Corvane.Engine;

/// <summary>Four corners with a piece of a texture between them: lower left, lower right, upper right, upper left, as <see cref="View.Project(in Affine)"/> gives them.</summary>
public struct Quad
{
    public Vector2 A, B, C, D;
    /// <summary>The place in the texture that each corner shows, 0 to 1. Radial fills and cut corners need them one by one.</summary>
    public Vector2 UvA, UvB, UvC, UvD;
    public Texture Texture;
    public Color Color;
    public Look Look;
    /// <summary>Smaller keys are drawn first: <see cref="DrawList.Key(int, float, int)"/>.</summary>
    public ulong Key;
    /// <summary>Light is added to what lies below instead of covering it.</summary>
    public bool Adds;
    /// <summary><see cref="Renderer.IsScenery"/>.</summary>
    internal bool IsScenery;
    internal QuadRole Role;

    /// <summary>An upright piece of the texture: left, top, right, bottom.</summary>
    public Vector4 Uv
    {
        set => (UvA, UvB, UvC, UvD) = (new(value.X, value.W), new(value.Z, value.W), new(value.Z, value.Y), new(value.X, value.Y));
    }

    /// <summary>A rectangle along the edges of the screen, whichever corner is the first.</summary>
    internal readonly bool IsUpright => A.Y == B.Y && B.X == C.X && C.Y == D.Y && D.X == A.X || A.X == B.X && B.Y == C.Y && C.X == D.X && D.Y == A.Y;

    internal readonly Vector2 Low => Vector2.Min(Vector2.Min(A, B), Vector2.Min(C, D));
    internal readonly Vector2 High => Vector2.Max(Vector2.Max(A, B), Vector2.Max(C, D));

    /// <summary>Spans an upright rectangle in the frame. Mirrored pictures have their left edge on the right.</summary>
    public void Place(in Frame frame, float left, float bottom, float right, float top)
    {
        Vector2 toLeft = frame.Origin + frame.Right * left, toRight = frame.Origin + frame.Right * right;
        Vector2 down = frame.Up * bottom, up = frame.Up * top;
        A = toLeft + down;
        B = toRight + down;
        C = toRight + up;
        D = toLeft + up;
    }
}

/// <summary>An object's place and its two axes as the camera sees them.</summary>
public readonly record struct Frame(Vector2 Origin, Vector2 Right, Vector2 Up);

/// <summary>What a quad does for figures that are seen through other things.</summary>
public enum QuadRole : byte
{
    Covers,
    /// <summary>Also remembers where it can still be seen.</summary>
    CoversAndMarks,
    /// <summary>Light where no marked quad can be seen, and only once in each place.</summary>
    ShinesThrough,
}
