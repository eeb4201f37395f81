/*
 * Moves a figure from the input and draws the camera after it. On creation it finds the animator
 * and body and works out where the camera may go; each frame then either holds the figure still
 * for a swing or sets velocity, clip and facing, and the late frame moves the camera. The scene
 * needs a TileMap, whose bounds limit the camera.
 */
using vorel.Corvane.Controllers;

/// <summary>Walks a figure about by keys or stick, and lets it swing its weapon, with the camera after it: enough to look around in a developer scene.</summary>
public sealed class Stroller : Behaviour
{
    private const string ATTACK = "SwordAttack01";
    private const float CAMERA_LAG = 0.25f;              // seconds

    [Content("units a second")] private float _speed = 300;
    [Content("follows it")] private Camera _camera;

    [Content("in its hand")] private Figure? _weapon;

    private Animator mAnimator = null!;
    private Body mBody = null!;
    private Bounds mCameraArea;                          // so that it sees nothing beyond the ground

    protected override void OnCreated()
    {
        mAnimator = Find<Animator>()!;
        mBody = Find<Body>()!;
        var ground = World.Find<TileMap>()!.Bounds;
        // Half of what the camera sees, taken off each side of the ground: a half height of 500
        // and an aspect of 1.6 keep it 800 units from the left and right edges.
        var half = new Vector3(_camera.HalfHeight * _camera.Aspect, 0, _camera.HalfHeight * LevelGrid.STRETCH);
        mCameraArea = new(ground.Min + half, ground.Max - half);
        if (_weapon != null) FindBelow<FigureTree>()!.Hold("weapon", _weapon);
        World.State.Add("hero", () => new { Object.Position, Clip = mAnimator.CurrentClip });
    }

    protected override void OnFrame()
    {
        if (World.Input.IsActionPressed(InputDeviceActions.Attack)) mAnimator.Play(ATTACK);
        // Velocity is set to zero in each frame of the swing, or he would slide on with the last
        // one from Walk.
        if (mAnimator.CurrentState == ATTACK && mAnimator.IsPlaying) mBody.Velocity = Vector3.Zero;
        else Walk();
    }

    private void Walk()
    {
        var way = new Vector3(World.Input.Axis(InputDeviceActions.Move_Horizontal), 0, World.Input.Axis(InputDeviceActions.Move_Vertical));
        // Keeps diagonals from being faster: (1, 0, 1) becomes about (0.71, 0, 0.71). Shorter
        // input stays as it is, so a stick pushed halfway walks at half speed.
        if (way.LengthSquared() > 1) way = Vector3.Normalize(way);
        mBody.Velocity = way * _speed;
        string clip = way == Vector3.Zero ? "Idle" : way.Z > 0 && way.Z >= MathF.Abs(way.X) ? "BackRun" : "Run";
        // Only on a change, since a new fade in each frame would keep starting the clip again.
        if (mAnimator.CurrentState != clip) mAnimator.CrossFade(clip, 0.1f);
        // Without sideways input he keeps the side he last faced.
        if (way.X != 0) Object.LocalScale = new(MathF.Sign(way.X), 1, 1);
    }

    protected override void OnLateFrame()
    {
        var camera = _camera.Object;
        // The exponential makes the lag independent of the frame rate: a frame of 1/60 s covers
        // about 6 % of the way, and 0.25 s in all about 63 %.
        var place = Vector3.Lerp(camera.Position, Object.Position, 1 - MathF.Exp(-Clock.Delta / CAMERA_LAG));
        camera.Position = Vector3.Clamp(place, mCameraArea.Min, mCameraArea.Max);
    }

    // What the clips of the hero call.
    public void OnStepTook() { }
    public void RefreshArmorSprites() { }
    public void RefreshWeaponSprite() { }
}
