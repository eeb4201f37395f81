using vorel.Corvane.Weapons;

namespace vorel.Corvane.Characters;

// What the player asks of him. Each command goes to his state machine in the frame in which it is given. He only remembers what is asked while something else moves him.
public sealed partial class MainCharacter
{
    private const float DEAD_ZONE_SQR = 0.0225f;                               // of a stick; squared
    private const float TURNS_ROUND_BELOW = -0.5f;                             // cosine between the old way and the new one
    private const float TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD = 0.3f;          // seconds
    private const float TIME_TO_KNOW_IF_SPECIAL_ATTACK_IS_WANTED = 0.6f;       // seconds; nobody holds it so long by accident
    private const float CHARGING_SOUND_FADE = 0.1f;                            // seconds
    private const float TRAIL_FROM = 0.6f;                                     // cosine of the angle to the side
    private const double STRUGGLE_LASTS = 0.35, FREE_FOR = 2;                  // seconds
    private const double REMEMBERS = 0.2;                                      // seconds

    private InputDeviceController mInputDeviceController = null!;
    private Vector3 mWalkNormalizedDirectionForCamera;
    private double mBrokeFreeAt = double.MinValue, mStruggledAt;
    private Asked mAskedMeanwhile = new(default, double.MinValue);
    private WeaponCharging mWeaponCharging = null!;
    private HeroAim mAim = null!;
    private SpriteRenderer? mWeaponTrail;
    private SoundHandle mAudioObjectCharging;
    private float mElapsedTimeChargeAttack;                                    // seconds that the button is held, then seconds of charging
    private float mTimeHeldWithoutEnergy;                                      // seconds
    private bool mIsChargeBroken;                                              // by a hit or a menu, since the button was pressed

    /// <summary>What the player wants of the hero, but something else moves him.</summary>
    /// <param name="Aim">Of a cast: where a stick pointed; radians.</param>
    /// <param name="IsClicked">Of a cast: with the mouse, not with a key.</param>
    private readonly record struct Asked(eStateMachineMessage Message, double At, float? Aim = null, bool IsClicked = false);

    /// <summary>Lessons take movement and weapons from him; he still looks about.</summary>
    public bool LockInput
    {
        get;
        set
        {
            field = value;
            ProtectWithoutControl();
        }
    }

    public bool LockAttackInput { get; set; }
    public bool CanChangeLure { get; set; } = true;
    public Vector3 RollWay => HasMovementInput ? LastWalkNormalizedDirection : mAim.WayWithoutStick;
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
        bool isTurningRound = Vector3.Dot(direction, LastWalkNormalizedDirection) < TURNS_ROUND_BELOW;
        if (stick != default)
        {
            LastWalkNormalizedDirection = direction;                           // also while the hook is out: a roll out of the cast goes there
            mAim.Steer(stick);
        }
        if (stick == default || mInputDeviceController.IsAppleTVAiming || FishingRod.IsFishing)
        {
            if (!isStopped) Runner.BeginBreaking();
            return;
        }
        mAim.LookAlong(stick);
        if (!CanSteer()) return;
        if (isTurningRound) mTraces.Skid();
        Runner.Run(StraightIntoBox(direction));
    }

    /// <summary>Who strikes or is struck can't turn round, except on mud: there he slides, and steers as well as he can.</summary>
    private bool CanSteer()
    {
        if (StateMachine.CurrentState is VudOverState_ImmobilizedBase) return false;
        return mPreviousGroundType == GroundType.Mud || StateMachine.CurrentState is VudOverState_Idle or VudOverState_Rolling;
    }

    // ---- fighting

    /// <summary>A blow is a step forward for whoever walks, and for whoever strikes somebody. Nobody who strikes the air on the spot wants to leave it.</summary>
    public bool StepsIntoBlow => HasMovementInput || mAim.StrikesAnything;

    /// <summary>From now on, nothing turns it any more.</summary>
    /// <inheritdoc cref="HeroAim.AimBlow"/>
    public void AimBlow(AttackInfo_MainCharWeapons blow, double askedAt)
    {
        mAim.AimBlow(blow, askedAt);
        // He is drawn from the side: over a blow up or down, the trail of his weapon would look like a second one.
        if (mWeaponTrail) mWeaponTrail.Enabled = blow.IsSpecial || MathF.Abs(MathF.Cos(LookingAngleInRadians)) > TRAIL_FROM;
    }

    /// <summary>After each pose of a clip.</summary>
    private void TurnArm()
    {
        if (StateMachine?.CurrentState is not AbstractVudOverState_Attacking { ArmTurn: not 0 and var turn }) return;
        var arm = mFigure.Part("hand")!;
        arm.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turn) * arm.LocalRotation;
    }

    /// <summary>A hit throws him back for a moment. What the player wants meanwhile goes where he steers.</summary>
    private void ListenWhileHurt()
    {
        if (IsWithoutControl) return;
        if (HasMovementInput) mAim.Steer(WalkStick);
        if (HasMovementInput && !FishingRod.IsAiming) mAim.LookAlong(WalkStick);
        if (LastInputOrigin.IsTouch() && !IsAsked(eStateMachineMessage.InputRoll) && AimOfStick is { } aim) AimWithThumb(aim);
        ListenMeanwhile();
    }

    /// <summary>What the player asks for while a hit or the way into the next room moves the hero comes right after. Tools change at once.</summary>
    private void ListenMeanwhile()
    {
        if (IsWithoutControl) return;
        CheckSwapInput();
        if (ControllerManager.TestCommandDown(Commands.CANCEL_CAST))
        {
            FishingRod.EndAiming();
            TakeAskedMeanwhile(eStateMachineMessage.InputFish);
        }
        if (IsRollAsked())
        {
            FishingRod.EndAiming();                                            // or letting go of that would ask for a cast
            AskMeanwhile(eStateMachineMessage.InputRoll);
        }
        else if (ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND) || TouchButton_Attack.IsTapped) AskMeanwhile(eStateMachineMessage.InputAttack);
        else if (ControllerManager.TestCommandDown(Commands.AIM_COMMAND) || mInputDeviceController.TakeThrowTap()) AskMeanwhile(eStateMachineMessage.InputFish, AimOfStick);
        else if (IsAskedFresh) mAskedMeanwhile = mAskedMeanwhile with { At = Clock.Now };                 // until it is over
    }

    private void AskMeanwhile(eStateMachineMessage message, float? aim = null)
    {
        bool isClicked = World.Input.IsHeld(MouseButton.Right) || World.Input.IsReleased(MouseButton.Right);
        mAskedMeanwhile = new(message, Clock.Now, aim, isClicked);
    }

    /// <summary>What he would have done after the state before comes after this one.</summary>
    public void KeepWaiting()
    {
        if (StateMachine.PreviousState is AbstractVudOverState { Awaited: { } message }) AskMeanwhile(message, mCastAim);
    }

    private void ForgetAskedMeanwhile() => mAskedMeanwhile = new(default, double.MinValue);

    private bool IsAskedFresh => Clock.Now - mAskedMeanwhile.At < REMEMBERS;

    private bool IsAsked(eStateMachineMessage message) => mAskedMeanwhile.Message == message && IsAskedFresh;

    /// <summary>Tells it once.</summary>
    private bool TakeAskedMeanwhile(eStateMachineMessage message) => TakeAskedMeanwhile(message, out _);

    private bool TakeAskedMeanwhile(eStateMachineMessage message, out Asked asked)
    {
        asked = mAskedMeanwhile;
        if (!IsAsked(message)) return false;
        ForgetAskedMeanwhile();
        return true;
    }

    private void CheckCombatInput()
    {
        if (IsWithoutControl) return;
        if (ControllerManager.TestCommandDown(Commands.TALK) && !FishingRod.IsFishing && !FishingRod.IsAiming) Interact();
        if ((IsRollAsked() || TakeAskedMeanwhile(eStateMachineMessage.InputRoll)) && !StrugglesOn())
        {
            if (CanRecallHook) FishingRod.CancelFishing();
            FishingRod.EndAiming();
            StateMachine.InterpretMessage(eStateMachineMessage.InputRoll);
        }
        else if (!LockAttackInput) CheckAttackInput();
        CheckSwapInput();
    }

    private void CheckSwapInput()
    {
        if (CanChangeLure && ControllerManager.TestCommandDown(Commands.SETTINGS_COMMAND)) SwapLureButton.Instance.TryToggleLure();
        if (ControllerManager.TestCommandDown(Commands.SWAP_WEAPON) && SwapWeaponButton.Instance.IsOffered) SwapWeaponButton.Instance.OnClick();
    }

    public void BreakFree() => mBrokeFreeAt = mStruggledAt = Clock.Now;

    /// <summary>By his own struggle, not by a blow that also broke the trap.</summary>
    public bool HasJustBrokenFree => Clock.Now - mBrokeFreeAt < FREE_FOR;

    /// <summary>
    /// Whoever hammers on the keys to get free doesn't stop at once, and would roll on into the next trap. A moment later, with a direction or after a
    /// pause, he means it.
    /// </summary>
    private bool StrugglesOn()
    {
        if (Clock.Now - mBrokeFreeAt <= STRUGGLE_LASTS) mStruggledAt = Clock.Now;
        else if (HasMovementInput || Clock.Now - mBrokeFreeAt > 2 * STRUGGLE_LASTS || Clock.Now - mStruggledAt > STRUGGLE_LASTS) return false;
        return true;
    }

    private static bool IsRollAsked()
    {
        bool isTouched = TouchButton_Roll.Instance.Alive() is { IsPressed: true };
        if (isTouched) TouchButton_Roll.Instance.IsPressed = false;
        return isTouched || ControllerManager.TestCommandDown(Commands.ROLL);
    }

    private void CheckAttackInput()
    {
        var (isPressed, isPressing) = TouchButton_Attack.Instance.Alive() is { } button ? (button.IsPressed, button.IsPressing) : default;
        if (ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND) || isPressed && !isPressing || TakeAskedMeanwhile(eStateMachineMessage.InputAttack)) StateMachine.InterpretMessage(eStateMachineMessage.InputAttack);
        else if (ControllerManager.TestCommandUp(Commands.ATTACK_COMMAND) || !isPressed && isPressing) ReleaseCharge();
        else if (ControllerManager.TestCommand(Commands.ATTACK_COMMAND) || isPressed) Charge();
        else EndCharge();                                                      // let go while the hook or a scene moved him
    }

    private void ReleaseCharge()
    {
        if (IsSpecialAttackTriggered && EnergyBarController.IsSpecialAttackAvailable)
        {
            if (mElapsedTimeChargeAttack >= ChargeTimeSpecialAttackWeaponEquipped) StateMachine.InterpretMessage(eStateMachineMessage.ReleaseSpecialAttack);
            else if (!mIsChargeBroken && TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD + mElapsedTimeChargeAttack >= TIME_TO_KNOW_IF_SPECIAL_ATTACK_IS_WANTED)
                ControllerHUD.Instance.ChargeHint.Tell(ChargeHint.Reasons.LetGoTooSoon);
        }
        EndCharge();
    }

    private void EndCharge()
    {
        ResetChargeSpecialAttack();
        mIsChargeBroken = false;
    }

    /// <summary>First it must be clear that he doesn't only tap.</summary>
    private void Charge()
    {
        if (StateSpecialAttackWeaponEquipped is null) return;
        if (!EnergyBarController.IsSpecialAttackAvailable)
        {
            RefuseCharge();
            return;
        }
        mElapsedTimeChargeAttack += Clock.Delta;
        if (!IsSpecialAttackTriggered)
        {
            if (mElapsedTimeChargeAttack < TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD) return;
            mAudioObjectCharging = AudioManager.Play(AudioID.VudOver_Special_Attack_Charging);
            IsSpecialAttackTriggered = true;
            mElapsedTimeChargeAttack = 0;
            UpdateMaximumVelocity();
            mWeaponCharging.StartWeaponCharge();
        }
        if (mElapsedTimeChargeAttack < ChargeTimeSpecialAttackWeaponEquipped || mWeaponCharging.IsWeaponChargeComplete) return;
        mWeaponCharging.CompleteWeaponCharge();
        mAudioObjectCharging.Stop(CHARGING_SOUND_FADE);
        AudioManager.Play(AudioID.VudOver_Special_Attack_Charged);
    }

    /// <summary>The bar answers as soon as it is clear that he holds the button, and a hint if he goes on; not before he has ever had energy.</summary>
    private void RefuseCharge()
    {
        if (!EnergyBar.Instance.Object.Active) return;
        float before = mTimeHeldWithoutEnergy;
        mTimeHeldWithoutEnergy += Clock.Delta;
        if (Reaches(TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD))
        {
            EnergyBar.Instance.Refuse();
            mWeaponCharging.RefuseWeaponCharge();
        }
        if (Reaches(TIME_TO_KNOW_IF_SPECIAL_ATTACK_IS_WANTED)) ControllerHUD.Instance.ChargeHint.Tell(EnergyBarController.HasRoomForSpecialAttack ? ChargeHint.Reasons.NoEnergy : ChargeHint.Reasons.TooHeavy);

        bool Reaches(float time) => before < time && mTimeHeldWithoutEnergy >= time;
    }

    /// <summary>Menus and hits end it.</summary>
    public void ResetChargeSpecialAttack()
    {
        bool wasTriggered = IsSpecialAttackTriggered;
        mElapsedTimeChargeAttack = mTimeHeldWithoutEnergy = 0;
        IsSpecialAttackTriggered = false;
        if (!wasTriggered) return;
        mIsChargeBroken = true;
        mWeaponCharging.FinishWeaponCharge();
        mAudioObjectCharging.Stop(CHARGING_SOUND_FADE);
        UpdateMaximumVelocity();
    }
}
