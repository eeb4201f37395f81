using vorel.Corvane.CameraManagement;
using vorel.Corvane.Configurations;
using vorel.Corvane.Controllers;

namespace vorel.Corvane.Characters;

/// <summary>The hero. He walks, swings his weapon, and steps from room to room.</summary>
public sealed class MainCharacter : Character, ICameraFollowable
{
    private const float MAXIMUM_VELOCITY = 300;          // units a second eastwards
    private const float TURN_TIME = 0.1f;                // seconds from one way of walking to another
    private const string ATTACK = "SwordAttack01";

    [Content("how the camera gets into the next room")] private CustomCurve _cameraTransitionCurve = new();
    [Content("in his hand")] private Figure? _weapon;

    private static MainCharacter? sInstance;

    private Vector3 mWalkNormalizedDirectionForCamera;
    private RoomChange? mRoomChange;
    private bool mIsBusy;                                // on his way to another scene

    static MainCharacter() => ProcessState.OnReset(() => sInstance = null);

    /// <summary>Null in scenes without him.</summary>
    public static MainCharacter? Instance => sInstance ? sInstance : sInstance = World.Current.Find<MainCharacter>();

    public Vector3 NormalizedOffset => mWalkNormalizedDirectionForCamera;
    public float CameraOffsetVelocity => 300;
    public float CameraOffset => 200;
    public float? CameraFollowTime => 0.3f;

    public CustomCurve GetCameraTransitionCurve() => _cameraTransitionCurve;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (_weapon is not null) FindBelow<FigureTree>()!.Hold("weapon", _weapon);
        World.State.Add("hero", () => new { Object.Position, Clip = CharacterAnimator!.CurrentClip, Room = SubAreaManager.Instance.Alive()?.CurrentSubArea?.Identification.Name });
    }

    public void CreateNavMeshAgent() => NavigationAgent = NavMeshAgentFabric.Create(Object);

    public void AttachToCamera(bool attachInstantly)
    {
        if (GameCamera.Instance) GameCamera.Instance.Attach(this, attachInstantly);
    }

    // He has no states yet: all that he does is in here.
    protected override IReadOnlyList<Type> GetCharacterStates() => [];
    public override Type GetInitialState() => throw new NotSupportedException("the hero has no states yet");
    public override Type GetStateToTransitionToOnDied() => GetInitialState();
    protected override CharacterConfiguration CreateCharacterConfiguration() => new MainCharacterConfiguration();
    public override bool OnHitTook(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) => false;
    protected override float GetAttackReceiverTranslation(AbstractAttackInfo atkInfo) => 0;
    protected override float GetStunDurationPosAttackReceiverTranslation(AbstractAttackInfo atkInfo) => 0;
    protected override IReadOnlyList<int> GetCombatLayersCollision() => [NewConstants.LayerNumbers.ENEMY_ATTACK, NewConstants.LayerNumbers.TRAP_ATTACK];
    protected override IReadOnlyList<int> GetSceneLayersCollision() =>
        [NewConstants.LayerNumbers.META, NewConstants.LayerNumbers.ENEMY_SCENE, NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE, NewConstants.LayerNumbers.TRAP_ATTACK_SCENE];

    protected override void InternalUpdate()
    {
        if (mIsBusy || mRoomChange is not null) return;
        var animator = CharacterAnimator!;
        if (ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND)) animator.Play(ATTACK);
        if (animator.CurrentState == ATTACK && animator.IsPlaying) Stop();
        else if (ControllerManager.GetController<InputDeviceController>() is { WalkJoystickOffset: var stick }) Walk(new(stick.X, 0, stick.Y));
        if (Velocity != default) FindBorder();
    }

    private void Walk(Vector3 way)
    {
        way = way.NormalizedIgnoringY();
        mWalkNormalizedDirectionForCamera = way;
        SetAbsoluteVelocity(MAXIMUM_VELOCITY, way);
        string clip = way == default ? "Idle" : way.Z > 0 && way.Z >= MathF.Abs(way.X) ? "BackRun" : "Run";
        if (CharacterAnimator!.CurrentState != clip) CharacterAnimator.CrossFade(clip, TURN_TIME);
        if (way.X != 0) CurrentLookingDirection = way.GetDirectionFromOffset();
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
            Stop();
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
