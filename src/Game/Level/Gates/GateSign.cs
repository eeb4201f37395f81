/// <summary>
/// A balloon at the edge of the picture. It points at a timed gate that stands open beyond it, so that whoever has thrown the lever knows where to run, also
/// while a fight keeps the camera from showing it.
/// </summary>
public sealed class GateSign : Behaviour
{
    private const float SIDE = 75, SOUTH = 75, NORTH = 150;      // units from the edge to its middle

    [Content] private SceneObject _drawing = null!;
    [Content("in the drawing; turns")] private SceneObject _rig = null!;
    [Content("in the rig; stays upright")] private SceneObject _symbol = null!;

    protected override void OnCreated() => _drawing.Active = false;

    protected override void OnLateFrame()
    {
        var gate = FindAbove<Gate>()!;
        _drawing.Active = gate.IsOpenForAWhile && !GateShowcase.IsRunning && GameCamera.Instance.Alive() is { } camera && TryPointAt(gate.Object.Position, camera.CameraBehaviour.ShownView);
    }

    /// <returns>False if the gate can be seen.</returns>
    private bool TryPointAt(Vector3 gate, View view)
    {
        var seen = view.Project(gate.X, gate.Y, gate.Z);
        if (WayInto(view, SIDE, seen) == default) return false;
        var way = WayInto(view, LastInputOrigin.IsTouch() ? Framing.THUMB_EAST : SIDE, seen);
        Object.Position = gate + new Vector3(way.X, 0, way.Y / view.Depth);
        BalloonInPicture.Turn(_rig, _symbol, -way);
        return true;
    }

    private static Vector2 WayInto(View view, float side, Vector2 place) =>
        Vector2.Clamp(place, new(side - view.HalfWidth, SOUTH - view.HalfHeight), new(view.HalfWidth - side, view.HalfHeight - NORTH)) - place;
}
