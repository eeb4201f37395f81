namespace Corvane.Engine;

/// <summary>How a camera looks at the world in this frame. Everything is taken relative to it, so that far places stay exact.</summary>
/// <param name="HalfHeight">Half of what it sees from bottom to top, in units on the screen.</param>
/// <param name="Up">How much of the height (Y) points up on the screen: 0.7071 for the game's pitched camera, 1 for interfaces.</param>
/// <param name="Depth">How much of the depth (Z) points up on the screen: 0.7071 and 0.</param>
public readonly record struct View(double X, double Y, double Z, float HalfHeight, float Aspect, float Up, float Depth)
{
    public float HalfWidth => HalfHeight * Aspect;

    public View MovedBy(Vector3 way) => this with { X = X + way.X, Y = Y + way.Y, Z = Z + way.Z };

    /// <summary>A place on the screen, in units right and up from its middle.</summary>
    public Vector2 Project(in Affine at) => Project(at.X, at.Y, at.Z);

    public Vector2 Project(double x, double y, double z) => new((float)(x - X), (float)(y - Y) * Up + (float)(z - Z) * Depth);

    /// <summary>A way in the world as seen on the screen.</summary>
    public Vector2 ProjectDirection(Vector3 way) => new(way.X, way.Y * Up + way.Z * Depth);

    /// <summary>An object's place and axes as seen on the screen.</summary>
    public Frame Frame(in Affine at) => new(Project(at), ProjectDirection(at.Right), ProjectDirection(at.Up));

    /// <summary>How far north of the camera something stands: what <see cref="DrawList.Key(int, float, int)"/> sorts by.</summary>
    public float GroundZ(double z) => (float)(z - Z);
}
