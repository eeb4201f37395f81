using vorel.Corvane.CameraManagement;
using vorel.Corvane.Controllers;

namespace vorel.Corvane.Characters;

/// <summary>Why nothing can hurt a character now.</summary>
public enum CharacterDamageInvulnerabilitySources { Roll, DamageBlink, CastingSpecialAttack, Buff, Teleporting, TransitionSubArea }

/// <summary>The hero. He walks, swings his weapon, and steps from room to room.</summary>
public sealed class MainCharacter : Behaviour, ICameraFollowable
{
    private const float MAXIMUM_VELOCITY = 300;          // units a second eastwards
    private const float TURN_TIME = 0.1f;                // seconds from one way of walking to another
    private const string ATTACK = "SwordAttack01";

    [Content("how the camera gets into the next room")] private CustomCurve _cameraTransitionCurve = new();
    [Content("in his hand")] private Figure? _weapon;

    private static MainCharacter? sInstance;

    private Animator mAnimator = null!;
    private Body mBody = null!;
    private Collider mSceneCollider = null!;
    private Vector3 mWalkNormalizedDirectionForCamera;
    private RoomChange? mRoomChange;
    private bool mIsBusy;                                // on his way to another scene
    private readonly HashSet<CharacterDamageInvulnerabilitySources> mInvulnerabilityValues = [];

    static MainCharacter() => ProcessState.OnReset(() => sInstance = null);

    /// <summary>Null in scenes without him.</summary>
    public static MainCharacter? Instance => sInstance ? sInstance : sInstance = World.Current.Find<MainCharacter>();

    public Vector3 Position { get => Object.Position; set => Object.Position = value; }

    /// <summary>What the camera and the borders of rooms take him for: as deep as he is tall, southwards from where he stands.</summary>
    public Bounds CameraBounds => mSceneCollider.Bounds.ConvertYToZ(Object.Position.Z);

    public Vector3 NormalizedOffset => mWalkNormalizedDirectionForCamera;
    public float CameraOffsetVelocity => 300;
    public float CameraOffset => 200;
    public float? CameraFollowTime => 0.3f;

    public CustomCurve GetCameraTransitionCurve() => _cameraTransitionCurve;

    protected override void OnCreated()
    {
        mAnimator = Find<Animator>()!;
        mBody = Find<Body>()!;
        mSceneCollider = FindBelow<Collider>()!;
        if (_weapon is not null) FindBelow<FigureTree>()!.Hold("weapon", _weapon);
        World.State.Add("hero", () => new { Object.Position, Clip = mAnimator.CurrentClip, Room = SubAreaManager.Instance.Alive()?.CurrentSubArea?.Identification.Name });
    }

    public bool IsDead => false;

    /// <summary>Nothing hurts him as long as there is one reason for it.</summary>
    public bool IsInvulnerable => mInvulnerabilityValues.Count > 0;

    public void SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources source, bool value)
    {
        if (value) mInvulnerabilityValues.Add(source);
        else mInvulnerabilityValues.Remove(source);
    }

    public void CreateNavMeshAgent() => Object.Add<NavAgent>();

    public void AttachToCamera(bool attachInstantly)
    {
        if (GameCamera.Instance) GameCamera.Instance.Attach(this, attachInstantly);
    }

    protected override void OnFrame()
    {
        if (mIsBusy || mRoomChange is not null) return;
        if (ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND)) mAnimator.Play(ATTACK);
        if (mAnimator.CurrentState == ATTACK && mAnimator.IsPlaying) mBody.Velocity = default;
        else if (ControllerManager.GetController<InputDeviceController>() is { WalkJoystickOffset: var stick }) Walk(new(stick.X, 0, stick.Y));
        if (mBody.Velocity != default) FindBorder();
    }

    private void Walk(Vector3 way)
    {
        way = way.NormalizedIgnoringY();
        mWalkNormalizedDirectionForCamera = way;
        mBody.Velocity = way * way.GetDistortionScale() * MAXIMUM_VELOCITY;
        string clip = way == default ? "Idle" : way.Z > 0 && way.Z >= MathF.Abs(way.X) ? "BackRun" : "Run";
        if (mAnimator.CurrentState != clip) mAnimator.CrossFade(clip, TURN_TIME);
        if (way.X != 0) Object.LocalScale = new(MathF.Sign(way.X), 1, 1);
    }

    /// <summary>He runs on until the screen is black.</summary>
    public void OnSceneChangeRunning(Vector3 destiny)
    {
        mIsBusy = true;
        Walk(destiny - Object.Position);
    }

    // ---- from room to room

    private void FindBorder()
    {
        var rooms = SubAreaManager.Instance;
        if (!rooms || rooms.CurrentSubArea is not { } here) return;
        var reach = CameraBounds;
        foreach (var (direction, room) in rooms.GetNeighborhood(here.Identification))
        {
            if (!room.Bounds.IntersectsXAndZOnly(reach)) continue;
            mBody.Velocity = default;
            mRoomChange = new(this, rooms, room, direction);
            mRoomChange.Ended += () => mRoomChange = null;
            mRoomChange.Begin();
            return;
        }
    }

    // What his clips call.
    public void OnStepTook() { }
    public void RefreshArmorSprites() { }
    public void RefreshWeaponSprite() { }
}
