namespace Corvane.Engine;

/// <summary>A post with round ends, upright unless it is laid along another axis.</summary>
public sealed class CapsuleCollider : Collider
{
    [Content("units")] private float _radius = 0.5f;
    [Content("from end to end, both round ends included; units")] private float _height = 2;
    [Content("the axis of the object it runs along")] private Axis _axis = Axis.Y;

    public float Radius
    {
        get => _radius;
        set => Set(ref _radius, value);
    }

    public float Height
    {
        get => _height;
        set => Set(ref _height, value);
    }

    public Axis Axis
    {
        get => _axis;
        set => Set(ref _axis, value);
    }

    private protected override Shape ShapeOn(in Affine place) => Shape.CapsuleOn(place, Center, _radius, _height, _axis);
}
