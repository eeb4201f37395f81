/// <summary>Keeps a balloon whole at the edge of the picture. It shrinks away as its owner leaves.</summary>
public sealed class BalloonInPicture : Behaviour
{
    private const float SIDE = 65, TOP = 75;                     // units from its middle, at its largest
    private const float OWNER_SIDE = 95, OWNER_FEET = 240;       // units that it is pushed aside and down before it shrinks
    private const float SHRINKS_WITHIN = 60;                     // units

    [Content] private SceneObject _drawing = null!;

    private Vector3 mScale;

    protected override void OnCreated() => mScale = _drawing.LocalScale;

    protected override void OnLateFrame()
    {
        if (!_drawing.Active || GameCamera.Instance.Alive() is not { } camera) return;
        var view = camera.CameraBehaviour.ShownView;
        Vector3 place = Object.ShownPosition;
        Vector2 seen = view.Project(place.X, place.Y, place.Z);
        float aside = MathF.Max(0, MathF.Abs(seen.X) + SIDE - view.HalfWidth), down = MathF.Max(0, seen.Y + TOP - view.HalfHeight);
        _drawing.Position = Object.Position + new Vector3(-aside * MathF.Sign(seen.X), -down / view.Up, 0);
        _drawing.LocalScale = mScale * Math.Clamp(1 - MathF.Max(aside - OWNER_SIDE, down - OWNER_FEET) / SHRINKS_WITHIN, 0, 1);
    }
}
