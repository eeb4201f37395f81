namespace Corvane.Engine;

public sealed class BoxCollider : Collider
{
    [Content("width, height and depth in units")] private Vector3 _size = Vector3.One;

    public Vector3 Size
    {
        get => _size;
        set => Set(ref _size, value);
    }

    private protected override Shape ShapeOn(in Affine place) => Shape.BoxOn(place, Center, _size);
}
