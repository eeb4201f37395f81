/// <summary>Moves a balloon that the edge of the picture would cut off. It goes with whoever leaves the picture.</summary>
public sealed class BalloonInPicture : Behaviour
{
    private const float SIDE = 65, TOP = 75;                     // units from its middle, at its largest
    private const float LONGEST_WAY_DOWN = 150;                  // units

    [Content] private SceneObject _drawing = null!;

    protected override void OnLateFrame()
    {
        if (!_drawing.Active || GameCamera.Instance.Alive() is not { } camera) return;
        var view = camera.CameraBehaviour.View.MovedBy(camera.Object.ShownPosition - camera.Object.Position);
        Vector3 place = Object.ShownPosition;
        Vector2 seen = view.Project(place.X, place.Y, place.Z);
        float aside = Math.Clamp(MathF.Abs(seen.X) + SIDE - view.HalfWidth, 0, SIDE) * -MathF.Sign(seen.X);
        float down = Math.Clamp(seen.Y + TOP - view.HalfHeight, 0, LONGEST_WAY_DOWN);
        _drawing.Position = Object.Position + new Vector3(aside, -down / view.Up, 0);
    }
}
