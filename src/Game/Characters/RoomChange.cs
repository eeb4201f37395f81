using vorel.Corvane.CameraManagement;
using vorel.Utils.Animations;

namespace vorel.Corvane.Characters;

/// <summary>Carries the hero and the camera over the border of a room. The next room wakes before, the old one sleeps after.</summary>
internal sealed class RoomChange(MainCharacter hero, SubAreaManager rooms, SubArea next, Direction direction)
{
    private const float AREA_TRANSITION_TIME = 0.6f;     // seconds
    private const float HERO_TIME = 0.3f;                // seconds
    private const float AREA_SAFE_OFFSET = 80;           // units between him and the border, so that he doesn't fall back over it

    private bool mCameraArrived, mPlayerArrived;

    public event Action? Ended;

    public void Begin()
    {
        var target = FindTarget();
        var camera = GameCamera.Instance;
        if (camera)
        {
            camera.Detach();
            camera.MoveTo(camera.GetFocusedPosition(target, next), AREA_TRANSITION_TIME, hero.GetCameraTransitionCurve(), () => Check(ref mCameraArrived), ignoreY: true);
        }
        else mCameraArrived = true;
        var walk = new GameobjectPositionAnimation([HERO_TIME], [target], hero.Position, false);
        walk.AnimationEnded += (_, _) => Check(ref mPlayerArrived);
        CodeAnimationManager.Instance.ActivateAnimation(walk, [hero.Object]);
        rooms.AwakeObjects(next.Identification);
    }

    private Vector3 FindTarget()
    {
        var (room, reach) = (next.Bounds, hero.CameraBounds.Extents);
        return direction switch
        {
            Direction.North => hero.Position with { Z = room.Min.Z + 2 * reach.Z + AREA_SAFE_OFFSET },
            Direction.South => hero.Position with { Z = room.Max.Z - AREA_SAFE_OFFSET },
            Direction.West => hero.Position with { X = room.Max.X - reach.X - AREA_SAFE_OFFSET },
            _ => hero.Position with { X = room.Min.X + reach.X + AREA_SAFE_OFFSET },
        };
    }

    private void Check(ref bool arrived)
    {
        arrived = true;
        if (!mCameraArrived || !mPlayerArrived) return;
        rooms.CurrentSubArea!.SleepObjects(next);
        rooms.SetCurrentSubArea(next.Identification, true);
        hero.AttachToCamera(attachInstantly: false);
        Ended?.Invoke();
    }
}
