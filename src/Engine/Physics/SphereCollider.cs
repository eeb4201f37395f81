namespace Corvane.Engine;

/// <summary>Stays round on an unevenly scaled object: the largest scale counts.</summary>
public sealed class SphereCollider : Collider
{
    [Content("units")] private float _radius = 0.5f;

    public float Radius
    {
        get => _radius;
        set => Set(ref _radius, value);
    }

    private protected override Shape ShapeOn(in Affine place) => Shape.SphereOn(place, Center, _radius);
}
