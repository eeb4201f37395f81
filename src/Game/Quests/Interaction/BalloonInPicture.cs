/// <summary>
/// Keeps a balloon whole at the edge of the picture: at the upper one it leans beside its owner's head, smaller, and always points at that.
/// It shrinks away as he leaves, and in a fight, where it could cover an enemy's warning, unless it warns the hero itself.
/// </summary>
public sealed class BalloonInPicture : Behaviour
{
    private const float SIDE = 65, TOP = 75;                     // units from its middle, at its largest
    private const float OWNER_SIDE = 60, OWNER_FEET = 190;       // units that it is pushed aside and down before it shrinks
    private const float SHRINKS_WITHIN = 15;                     // units
    private const float BESIDE_HEAD = 95, CLEARS_HEAD_WITHIN = 50;       // units aside, once it is pushed down so far
    private const float SCALE_BESIDE_HEAD = 0.75f;
    private const float HEAD_BELOW = 115;                        // units from its usual place down to the middle of the head
    private const float MAKES_ROOM_IN = 0.2f;                    // seconds

    [Content] private SceneObject _drawing = null!;
    [Content("in the drawing; turns")] private SceneObject _rig = null!;
    [Content("in the rig; stays upright")] private SceneObject _symbol = null!;

    private Vector3 mScale;
    private float mRoom = 1;                                     // 0 while it has to leave that to a fight
    private float mFreeSide;                                     // of the head: 1 on the right, -1 on the left

    protected override void OnCreated() => mScale = _drawing.LocalScale;

    protected override void OnLateFrame()
    {
        if (!_drawing.Active || GameCamera.Instance.Alive() is not { } camera) return;
        var view = camera.CameraBehaviour.ShownView;
        Vector3 place = Object.ShownPosition;
        Vector2 seen = view.Project(place.X, place.Y, place.Z);
        float aside = MathF.Max(0, MathF.Abs(seen.X) + SIDE - view.HalfWidth), down = MathF.Max(0, seen.Y + TOP - view.HalfHeight);
        if (down == 0 || mFreeSide == 0) mFreeSide = seen.X > 0 ? -1 : 1;          // towards the middle; it doesn't jump over his head on the way
        float leaning = MathF.Min(down / CLEARS_HEAD_WITHIN, 1), pushed = mFreeSide * BESIDE_HEAD * leaning - aside * MathF.Sign(seen.X);
        _drawing.Position = Object.Position + new Vector3(pushed, -down / view.Up, 0);
        PointAt(new(-pushed, down - HEAD_BELOW));
        bool isInTheWay = (aside > 0 || down > 0) && Fight.IsHeroHunted;
        mRoom = Math.Clamp(mRoom + (isInTheWay ? -Clock.Delta : Clock.Delta) / MAKES_ROOM_IN, 0, 1);
        _drawing.LocalScale = mScale * float.Lerp(1, SCALE_BESIDE_HEAD, leaning) * mRoom * Math.Clamp(1 - MathF.Max(aside - OWNER_SIDE, down - OWNER_FEET) / SHRINKS_WITHIN, 0, 1);
    }

    /// <summary>Its tip hangs down while it isn't turned.</summary>
    private void PointAt(Vector2 head)
    {
        float angle = float.RadiansToDegrees(MathF.Atan2(head.X, -head.Y));
        (_rig.LocalEulerAngles, _symbol.LocalEulerAngles) = (new(0, 0, angle), new(0, 0, -angle));
    }
}
