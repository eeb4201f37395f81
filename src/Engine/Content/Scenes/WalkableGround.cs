namespace Corvane.Engine;

/// <summary>Tells navigation how far the ground of a level reaches. Its walls and whatever stands on it are taken off by themselves.</summary>
public sealed class WalkableGround : Behaviour
{
    [Content("east and north of its object; units")] public Vector2 Size { get; set; }

    protected internal override void OnCreated() =>
        World.Navigation.SetGround(new(Object.Position, Object.Position + new Vector3(Size.X, 0, Size.Y)));
}
