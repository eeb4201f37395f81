namespace vorel.Corvane.Characters;

// What the player asks of him. Each command goes to his state machine in the frame in which it is given; he remembers none.
public sealed partial class MainCharacter
{
    private const float DEAD_ZONE_SQR = 0.0225f;                               // of a stick; squared
    private const float TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD = 0.3f;          // seconds
    private const float CHARGING_SOUND_FADE = 0.1f;                            // seconds
    private const float TRAIL_FROM = 0.6f;                                     // cosine of the angle to the side
    private const double FREE_FOR = 2;                                         // seconds

    private InputDeviceController mInputDeviceController = null!;
    private Vector3 mWalkNormalizedDirectionForCamera;
    private double mBrokeFreeAt = double.MinValue;
    private WeaponCharging mWeaponCharging = null!;
    private SpriteRenderer? mWeaponTrail;
    private SoundHandle mAudioObjectCharging;
    private float mElapsedTimeChargeAttack;                                    // seconds that the button is held, then seconds of charging

    /// <summary>Lessons take movement and weapons from him; he still looks about.</summary>
    public Semaphore InputLock { get; } = new();
    /// <summary>He can do all but strike.</summary>
    public Semaphore AttackLock { get; } = new();

    public bool LockInput { get => InputLock.IsLocked; set => InputLock.SetLock(this, value); }
    public bool LockAttackInput { get => AttackLock.IsLocked; set => AttackLock.SetLock(this, value); }

    public bool CanChangeLure { get; set; } = true;
    public Vector3 LastWalkNormalizedDirection { get; private set; } = Vector3.UnitX;
    public bool IsSpecialAttackTriggered { get; private set; }
    /// <summary>The player wants to walk, whether the hero can or not.</summary>
    public bool HasMovementInput => !IsWithoutControl && WalkStick != default;

    // ---- walking

    private Vector2 WalkStick => LastInputOrigin.IsGamepad() ? mInputDeviceController.WalkJoystickOffset.ClampDeadzone(DEAD_ZONE_SQR) : mInputDeviceController.WalkJoystickOffset;

    /// <summary>The stick only says where: how far it is pushed makes him no slower. Whoever takes control from the player lets go of it.</summary>
    private void CheckMovementInput(bool isStopped)
    {
        var stick = IsWithoutControl ? default : WalkStick;
        var direction = new Vector3(stick.X, 0, stick.Y).NormalizedIgnoringY();
        mWalkNormalizedDirectionForCamera = direction;
        if (stick != default) LastWalkNormalizedDirection = direction;         // also while the hook is out: a roll out of the cast goes there
        if (stick == default || mInputDeviceController.IsAppleTVAiming || FishingRod.IsFishing)
        {
            if (!isStopped) Runner.BeginBreaking();
            return;
        }
        LookingAngleInRadians = MathF.Atan2(stick.Y, stick.X);
        if (CanSteer()) Runner.Run(direction);
    }

    /// <summary>Who strikes or is struck can't turn round, except on mud: there he slides, and steers as well as he can.</summary>
    private bool CanSteer()
    {
        if (StateMachine.CurrentState is VudOverState_ImmobilizedBase) return false;
        return mPreviousGroundType == GroundType.Mud || StateMachine.CurrentState is VudOverState_Idle or VudOverState_Rolling;
    }

    // ---- fighting

    /// <summary>The hero is drawn from the side: over a blow up or down, the trail of his weapon would look like a second one.</summary>
    public void ShowWeaponTrail(bool isSpecial)
    {
        if (mWeaponTrail) mWeaponTrail.Enabled = isSpecial || MathF.Abs(MathF.Cos(LookingAngleInRadians)) > TRAIL_FROM;
    }

    /// <summary>After each pose of a clip.</summary>
    private void TurnArm()
    {
        if (StateMachine?.CurrentState is not AbstractVudOverState_Attacking { ArmTurn: not 0 and var turn }) return;
        var arm = mFigure.Part("hand")!;
        arm.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turn) * arm.LocalRotation;
    }

    private void CheckCombatInput()
    {
        if (IsWithoutControl) return;
        if (ControllerManager.TestCommandDown(Commands.TALK) && !FishingRod.IsFishing && !FishingRod.IsAiming) Interact();
        if (IsRollAsked())
        {
            if (CanRecallHook) FishingRod.CancelFishing();
            FishingRod.EndAiming();
            StateMachine.InterpretMessage(eStateMachineMessage.InputRoll);
        }
        else if (!LockAttackInput) CheckAttackInput();
        if (CanChangeLure && ControllerManager.TestCommandDown(Commands.SETTINGS_COMMAND)) SwapLureButton.Instance.TryToggleLure();
        if (ControllerManager.TestCommandDown(Commands.SWAP_WEAPON) && SwapWeaponButton.Instance.IsOffered) SwapWeaponButton.Instance.OnClick();
    }

    private static bool IsRollAsked()
    {
        bool isTouched = TouchButton_Roll.Instance.Alive() is { IsPressed: true };
        if (isTouched) TouchButton_Roll.Instance.IsPressed = false;
        return isTouched || ControllerManager.TestCommandDown(Commands.ROLL);
    }

    public void BreakFree() => mBrokeFreeAt = Clock.Now;

    /// <summary>By his own struggle, not by a blow that also broke the trap.</summary>
    public bool HasJustBrokenFree => Clock.Now - mBrokeFreeAt < FREE_FOR;

    private void CheckAttackInput()
    {
        var (isPressed, isPressing) = TouchButton_Attack.Instance.Alive() is { } button ? (button.IsPressed, button.IsPressing) : default;
        if (ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND) || isPressed && !isPressing) StateMachine.InterpretMessage(eStateMachineMessage.InputAttack);
        else if (ControllerManager.TestCommandUp(Commands.ATTACK_COMMAND) || !isPressed && isPressing) ReleaseCharge();
        else if (ControllerManager.TestCommand(Commands.ATTACK_COMMAND) || isPressed) Charge();
        else ResetChargeSpecialAttack();                                       // let go while the hook or a scene moved him
    }

    private void ReleaseCharge()
    {
        if (IsSpecialAttackTriggered && mElapsedTimeChargeAttack >= ChargeTimeSpecialAttackWeaponEquipped && EnergyBarController.IsSpecialAttackAvailable)
            StateMachine.InterpretMessage(eStateMachineMessage.ReleaseSpecialAttack);
        ResetChargeSpecialAttack();
    }

    /// <summary>First it must be clear that he doesn't only tap.</summary>
    private void Charge()
    {
        if (StateSpecialAttackWeaponEquipped is null || !EnergyBarController.IsSpecialAttackAvailable) return;
        mElapsedTimeChargeAttack += Clock.Delta;
        if (!IsSpecialAttackTriggered)
        {
            if (mElapsedTimeChargeAttack < TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD) return;
            mAudioObjectCharging = AudioManager.Play(AudioID.VudOver_Special_Attack_Charging, Position);
            IsSpecialAttackTriggered = true;
            mElapsedTimeChargeAttack = 0;
            UpdateMaximumVelocity();
            mWeaponCharging.StartWeaponCharge();
        }
        if (mElapsedTimeChargeAttack < ChargeTimeSpecialAttackWeaponEquipped || mWeaponCharging.IsWeaponChargeComplete) return;
        mWeaponCharging.CompleteWeaponCharge();
        mAudioObjectCharging.Stop(CHARGING_SOUND_FADE);
        AudioManager.Play(AudioID.VudOver_Special_Attack_Charged, Position);
    }

    /// <summary>Menus and hits end it.</summary>
    public void ResetChargeSpecialAttack()
    {
        bool wasTriggered = IsSpecialAttackTriggered;
        mElapsedTimeChargeAttack = 0;
        IsSpecialAttackTriggered = false;
        if (!wasTriggered) return;
        mWeaponCharging.FinishWeaponCharge();
        mAudioObjectCharging.Stop(CHARGING_SOUND_FADE);
        UpdateMaximumVelocity();
    }
}
