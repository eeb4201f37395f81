using vorel.Corvane.Controllers;

/// <summary>Walks a figure about by keys or stick, with the camera after it: enough to look around in a developer scene.</summary>
public sealed class Stroller : Behaviour
{
    private const float CAMERA_LAG = 0.25f;              // seconds

    [Content("units a second")] private float _speed = 300;
    [Content("follows it")] private Camera _camera;

    private Animator mAnimator = null!;
    private Body mBody = null!;

    protected override void OnCreated()
    {
        mAnimator = Find<Animator>()!;
        mBody = Find<Body>()!;
        World.State.Add("hero", () => new { Object.Position, Clip = mAnimator.CurrentClip });
    }

    protected override void OnFrame()
    {
        var way = new Vector3(World.Input.Axis(InputDeviceActions.Move_Horizontal), 0, World.Input.Axis(InputDeviceActions.Move_Vertical));
        if (way.LengthSquared() > 1) way = Vector3.Normalize(way);
        mBody.Velocity = way * _speed;
        string clip = way == Vector3.Zero ? "Idle" : way.Z > 0 && way.Z >= MathF.Abs(way.X) ? "BackRun" : "Run";
        if (mAnimator.CurrentState != clip) mAnimator.CrossFade(clip, 0.1f);
        if (way.X != 0) Object.LocalScale = new(MathF.Sign(way.X), 1, 1);
    }

    protected override void OnLateFrame()
    {
        var camera = _camera.Object;
        camera.Position = Vector3.Lerp(camera.Position, Object.Position, 1 - MathF.Exp(-Clock.Delta / CAMERA_LAG));
    }

    // What the clips of the hero call.
    public void OnStepTook() { }
    public void RefreshArmorSprites() { }
    public void RefreshWeaponSprite() { }
}
