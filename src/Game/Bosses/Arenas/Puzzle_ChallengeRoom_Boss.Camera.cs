using Task = BossCinematicStep.Task;

// The tasks of the camera. It shows the same from any height, so its size changes along with that.
public partial class Puzzle_ChallengeRoom_Boss
{
    private const float ZOOM_OUT_TIME = 3;                       // seconds
    private const float SIZE_PER_ZOOM = 0.2f;                    // how much less the camera shows for each unit that it comes nearer

    [Content("of all ways of the camera")] private CustomCurve _cameraCurve = new();

    private Tween? mZoom;

    private static GameCamera Camera => GameCamera.Instance!;
    private Vector3 BossFocus => _boss.Position + BOSS_POSITION_OFFSET;
    protected float CloseUpSize => Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE - ZOOM_AMOUNT * SIZE_PER_ZOOM;

    protected Task CameraGoToBoss(float seconds) => done => CameraGoToPosition(BossFocus, seconds, ZOOM_AMOUNT, CloseUpSize, done);
    protected void CameraGoToChest(Action done) => CameraGoToPosition(_lootChest!.Object.Position, 1, 0, Constants.NORMAL_CAMERA_ORTOGRAPHIC_SIZE, done);

    /// <param name="nearer">Units along its line of sight.</param>
    protected void CameraGoToPosition(Vector3 point, float seconds, float nearer, float size, Action done)
    {
        AudioManager.Play(AudioID.Puzzle_Chest_Spawned_RewardingSound);
        CameraZoomIn(point, seconds, nearer, size, done);
    }

    private void CameraZoomIn(Vector3 point, float seconds, float nearer, float size, Action done) =>
        Resize(size, seconds, () => Camera.DetachAndFocusOnPosition(point, seconds, Zoom(nearer), _cameraCurve, clampCurrentArea: false, done));

    protected void CameraZoomOut(Action done) => Resize(FIGHT_CAMERA_SIZE, ZOOM_OUT_TIME,
        () => Camera.DetachAndFocusOnPosition(BossFocus, ZOOM_OUT_TIME, Zoom(Camera.Position.Y - DEFAULT_CAMERA_Y), _cameraCurve, clampCurrentArea: true, done));

    protected Task CameraGoToMainChar(float seconds, float nearer = 0, float? size = null) => done =>
        Resize(size ?? FIGHT_CAMERA_SIZE, seconds, () => Camera.FocusAndAttachOnMainChar(_cameraCurve, seconds, Zoom(nearer), clampCurrentArea: true, done));

    private static Vector3 Zoom(float nearer) => new(0, -nearer, nearer);

    /// <summary>
    /// Never to more than the room on a screen of 16:9; others also show what lies beside it, for a smaller picture would cut off the boss.
    /// The move is aimed with the size that it will end with, or it would show what lies beyond.
    /// </summary>
    private void Resize(float size, float seconds, Action beginMove)
    {
        float from = Camera.OrtographicSize;
        var room = SubAreaManager.Instance!.CurrentSubArea!.Size;
        Camera.OrtographicSize = size = MathF.Min(size, Constants.GAME_ORTOGRAPHIC_SIZE * MathF.Min(room.X / LevelGrid.CELL_WIDTH, room.Z / LevelGrid.CELL_DEPTH));
        beginMove();
        Camera.OrtographicSize = from;
        mZoom?.Cancel();
        mZoom = World.Tweens.Run(this, from, size, seconds, value => Camera.OrtographicSize = value).Unscaled();
    }
}
