/// <summary>
/// A balloon at the edge of the picture. It points at a timed gate of the hero's room that stands open beyond it, so that whoever has thrown the lever knows
/// where to run, also while a fight keeps the camera from showing it.
/// </summary>
public sealed class GateSign : Behaviour
{
    private const float SIDE = 75, SOUTH = 75, NORTH = 150;      // units from the edge to the balloon's middle

    [Content] private SceneObject _drawing = null!;
    [Content("in the drawing; turns")] private SceneObject _rig = null!;
    [Content("in the rig; stays upright")] private SceneObject _symbol = null!;

    protected override void OnCreated() => _drawing.Active = false;

    protected override void OnLateFrame()
    {
        var gate = FindAbove<Gate>()!;
        _drawing.Active = gate.IsOpenForAWhile && !GateShowcase.IsRunning && GameCamera.Instance.Alive() is { } camera && !camera.Sees(gate.Object.Position);
        if (_drawing.Active) PointAt(gate.Object.Position, GameCamera.Instance!.CameraBehaviour.ShownView);
    }

    private void PointAt(Vector3 gate, View view)
    {
        var seen = view.Project(gate.X, gate.Y, gate.Z);
        float east = view.HalfWidth * (1 - 2 * GameCamera.ShareUnderMap), side = LastInputOrigin.IsTouch() ? Framing.THUMB_EAST : SIDE;
        var way = Vector2.Clamp(seen, new(side - view.HalfWidth, SOUTH - view.HalfHeight), new(east - side, view.HalfHeight - NORTH)) - seen;
        Object.Position = gate + new Vector3(way.X, 0, way.Y / view.Depth);
        BalloonInPicture.Turn(_rig, _symbol, -way);
    }
}
