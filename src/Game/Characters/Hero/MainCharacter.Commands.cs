using vorel.Corvane.Weapons;

namespace vorel.Corvane.Characters;

// What the player asks of him. Each command goes to his state machine in the frame in which it is given; he remembers none.
public sealed partial class MainCharacter
{
    private const float DEAD_ZONE_SQR = 0.0225f;                               // of a stick; squared
    private const float TURNS_ROUND_BELOW = -0.5f;                             // cosine between the old way and the new one
    private const float STICK_AIMS_FROM = 0.2f;                                // on either axis
    private const float TIMESPAN_MAXIMUM_CACHE_TIME = 0.04f;                   // seconds
    private const float TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD = 0.3f;          // seconds
    private const float CHARGING_SOUND_FADE = 0.1f;                            // seconds
    private const float CATCH_IS_NEAR = 320;                                   // units
    private const float POINTS_CLOSE_BY = 200;                                 // units
    private const double COMBO_PAUSE = 0.4;                                    // seconds
    private const double SLANT_LASTS = 0.1;                                    // seconds
    private const float TRAIL_FROM = 0.6f;                                     // cosine of the angle to the side
    private const double STRUGGLE_LASTS = 0.6;                                 // seconds
    private const double STEERING_LASTS = 0.4;                                 // seconds
    private const float MOUSE_RESTS_WITHIN = 30;                               // canvas units
    private const double MOUSE_RESTS_AFTER = 0.3;                              // seconds

    private readonly Queue<(double Time, float Angle)> mFishingAnglesCache = [];
    private InputDeviceController mInputDeviceController = null!;
    private Vector3 mWalkNormalizedDirectionForCamera;
    private (Character? Enemy, Vector2 Pointer) mCatch;
    private (float Angle, double At) mAskedWhileFishing = (0, double.MinValue);        // he couldn't turn yet, but the next cast goes there
    private (float? Angle, Vector2 Pointer) mBlow;                             // the last one, until the mouse or he himself moves on
    private double mPointerUsedAt, mSlantedAt, mSteeredAt, mStruckAt, mBrokeFreeAt = double.MinValue;
    private bool mLooksAtPointer;
    private WeaponCharging mWeaponCharging = null!;
    private KeyBlowAim mKeyBlowAim = null!;
    private SpriteRenderer? mWeaponTrail;
    private SoundHandle mAudioObjectCharging;
    private float mElapsedTimeChargeAttack;                                    // seconds that the button is held, then seconds of charging
    private float mTimeHeldWithoutEnergy;                                      // seconds

    /// <summary>Lessons take movement and weapons from him; he still looks about.</summary>
    public bool LockInput { get; set; }
    public bool LockAttackInput { get; set; }
    public bool CanChangeLure { get; set; } = true;
    public Vector3 LastWalkNormalizedDirection { get; private set; } = Vector3.UnitX;
    public bool IsSpecialAttackTriggered { get; private set; }
    /// <summary>The player wants to walk, whether the hero can or not.</summary>
    public bool HasMovementInput => !LockInput && WalkStick != default;

    // ---- walking

    private Vector2 WalkStick => LastInputOrigin.IsGamepad() ? mInputDeviceController.WalkJoystickOffset.ClampDeadzone(DEAD_ZONE_SQR) : mInputDeviceController.WalkJoystickOffset;

    /// <summary>The stick only says where: how far it is pushed makes him no slower.</summary>
    private void CheckMovementInput(bool isStopped)
    {
        if (LockInput) return;
        var stick = WalkStick;
        var direction = new Vector3(stick.X, 0, stick.Y).NormalizedIgnoringY();
        mWalkNormalizedDirectionForCamera = direction;
        bool isTurningRound = Vector3.Dot(direction, LastWalkNormalizedDirection) < TURNS_ROUND_BELOW;
        if (stick != default) (LastWalkNormalizedDirection, mSteeredAt) = (direction, Clock.Now);           // also while the hook is out: a roll out of the cast goes there
        if (stick != default && FishingRod.IsFishing) mAskedWhileFishing = (MathF.Atan2(stick.Y, stick.X), Clock.Now);
        if (stick == default || mInputDeviceController.IsAppleTVAiming || FishingRod.IsFishing)
        {
            if (!isStopped) Runner.BeginBreaking();
            return;
        }
        LookAlong(stick);
        if (!CanSteer()) return;
        if (isTurningRound) mTraces.Skid();
        Runner.Run(direction);
    }

    /// <summary>Two fingers never leave their keys at once: for a moment he keeps the slanting look that the first one would end.</summary>
    private void LookAlong(Vector2 stick)
    {
        mAskedWhileFishing.At = double.MinValue;
        if (stick.X != 0 && stick.Y != 0) mSlantedAt = Clock.Now;
        else if (Clock.Now - mSlantedAt < SLANT_LASTS && Vector3.Dot(LookingAngleInRadians.Build3DDirection(), new(stick.X, 0, stick.Y)) > 0) return;
        LookingAngleInRadians = MathF.Atan2(stick.Y, stick.X);
    }

    /// <summary>Who strikes or is struck can't turn round, except on mud: there he slides, and steers as well as he can.</summary>
    private bool CanSteer()
    {
        if (StateMachine.CurrentState is VudOverState_ImmobilizedBase) return false;
        return mPreviousGroundType == GroundType.Mud || StateMachine.CurrentState is VudOverState_Idle or VudOverState_Rolling;
    }

    // ---- aiming the hook

    private void CheckFishingInput()
    {
        if (LockInput) return;
        if (FishingRod.IsAiming) FishingRod.Sweep.ForgetPointer();             // only the mouse points at something, and finds it anew
        if (LastInputOrigin.IsGamepad()) AimWithGamepad();
        else if (LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Touch) AimWithTouch();
        else AimWithMouse();
    }

    private bool HasLure => GameStateManager.ActiveGameState?.SelectedLure is not null;

    /// <summary>The hook is out and has caught nothing, so that he can still think better of it.</summary>
    private bool CanRecallHook => FishingRod.IsFishing && FishingRod.CurrentWorkingHook.Alive() is { PulledElement: null };

    /// <summary>The cast comes first: aiming knows what it is thrown at.</summary>
    private void Cast()
    {
        StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
        FishingRod.EndAiming();
    }

    private void AimWithMouse()
    {
        LookAtPointer();
        if (ControllerManager.TestCommandDown(Commands.CANCEL_CAST))
        {
            if (CanRecallHook) FishingRod.CancelFishing();
            else if (FishingRod.IsAiming) FishingRod.EndAiming();
        }
        else if (ControllerManager.TestCommandDown(Commands.AIM_COMMAND) && !FishingRod.IsFishing)
        {
            if (HasLure) FishingRod.StartAiming();
            LookAtPointer();                                                   // a click may be over in the next frame
            if (!mLooksAtPointer && Clock.Now - mAskedWhileFishing.At < STEERING_LASTS) LookingAngleInRadians = mAskedWhileFishing.Angle;
        }
        else if (ControllerManager.TestCommandUp(Commands.AIM_COMMAND) && FishingRod.IsAiming) Cast();
    }

    /// <summary>
    /// He always looks where a blow with a key would go. A player who knows those keys wants that where he walks, once the mouse rests;
    /// for everybody else he keeps an eye on the pointer, and runs backwards.
    /// </summary>
    private void LookAtPointer()
    {
        if (World.Input.IsPointerUsed) (mLooksAtPointer, mPointerUsedAt) = (true, Clock.Now);
        else if (LastInputOrigin.Instance.HasStruckWithKeys && HasMovementInput && !IsStriking && Clock.Now - mPointerUsedAt > MOUSE_RESTS_AFTER) mLooksAtPointer = false;
        if (Vector2.Distance(World.Input.Pointer, mCatch.Pointer) > MOUSE_RESTS_WITHIN || !mLooksAtPointer && HasMovementInput) mCatch = default;
        if (StateMachine.CurrentState is AbstractVudOverState_Attacking || ControllerManager.TestCommand(Commands.ATTACK_COMMAND)) mStruckAt = Clock.Now;
        if (Vector2.Distance(World.Input.Pointer, mBlow.Pointer) > MOUSE_RESTS_WITHIN || HasMovementInput || FishingRod.IsAiming) mBlow = default;
        bool isInCombo = mBlow.Angle is not null && Clock.Now - mStruckAt < COMBO_PAUSE;
        if (LooksAtCatch) LookAt(mCatch.Enemy!);
        else if (mLooksAtPointer && !isInCombo && GameCamera.Instance.Alive() is { } camera) LookingAngleInRadians = FishingRod.AngleToPointer(camera.ScreenToWorldPoint(World.Input.Pointer));
    }

    /// <summary>The last moment at which a blow can still be aimed.</summary>
    /// <param name="elapsed">Seconds since it began.</param>
    public void AimBlow(AttackInfo_MainCharWeapons blow, float elapsed)
    {
        bool hasMouse = LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Mouse;
        if (hasMouse && !mLooksAtPointer && !blow.IsSpecial && mKeyBlowAim.FindFoe(LookingAngleInRadians, Clock.Now - elapsed - mSteeredAt < STEERING_LASTS, blow) is { } foe) LookAt(foe);
        // Each blow is a step forward, and may take him past a resting mouse. The same combo goes on, a later one goes to the mouse, and both turn to the other side if only there is somebody to strike.
        if (hasMouse && mLooksAtPointer && GameCamera.Instance.Alive() is { } camera
            && camera.ScreenToWorldPoint(World.Input.Pointer) is var pointer && (pointer - Position).RemoveY().Length() < POINTS_CLOSE_BY)
        {
            float other = LookingAngleInRadians == mBlow.Angle ? Position.AngleBetweenInRadians(pointer) : mBlow.Angle ?? LookingAngleInRadians;
            if (!mKeyBlowAim.StrikesFoe(LookingAngleInRadians, blow) && mKeyBlowAim.StrikesFoe(other, blow)) LookingAngleInRadians = other;
            mBlow = (LookingAngleInRadians, mBlow.Angle is null ? World.Input.Pointer : mBlow.Pointer);
        }
        // He is drawn from the side: over a blow up or down, the trail of his weapon would look like a second one.
        if (mWeaponTrail) mWeaponTrail.Enabled = blow.IsSpecial || MathF.Abs(MathF.Cos(LookingAngleInRadians)) > TRAIL_FROM;
    }

    private bool IsStriking => StateMachine.CurrentState is not VudOverState_Idle || ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND);

    /// <summary>A caught enemy lands beside him, or he beside it. The mouse still points at where it was, and the next blows would go there, until the player moves it.</summary>
    private bool LooksAtCatch => !FishingRod.IsAiming && mCatch.Enemy.Alive() is { IsDead: false } enemy && Vector3.Distance(Position, enemy.Position) < CATCH_IS_NEAR;

    private void LookAt(Component target) => LookingAngleInRadians = Position.AngleBetweenInRadians(target.Object.Position);

    /// <summary>He throws where the stick pointed a moment before it was let go: a finger that lifts drags it aside.</summary>
    private void AimWithTouch()
    {
        var stick = mInputDeviceController.FishingJoystickOffset;
        if (stick == default)
        {
            if (!FishingRod.IsAiming) return;
            if (mFishingAnglesCache.TryPeek(out var oldest)) LookingAngleInRadians = oldest.Angle;
            Cast();
            mFishingAnglesCache.Clear();
            return;
        }
        if (FishingRod.IsFishing || !HasLure) return;
        LookingAngleInRadians = MathF.Atan2(stick.Y, stick.X);
        while (mFishingAnglesCache.TryPeek(out var sample) && Clock.Now - sample.Time > TIMESPAN_MAXIMUM_CACHE_TIME) mFishingAnglesCache.Dequeue();
        mFishingAnglesCache.Enqueue((Clock.Now, LookingAngleInRadians));
        if (!FishingRod.IsAiming) FishingRod.StartAiming();
    }

    /// <summary>The right stick aims as long as it is pushed. Letting it go is no cast: that takes the button.</summary>
    private void AimWithGamepad()
    {
        var stick = mInputDeviceController.FishingJoystickOffset;
        bool isPushed = MathF.Abs(stick.X) >= STICK_AIMS_FROM || MathF.Abs(stick.Y) >= STICK_AIMS_FROM;
        bool isAimPressed = ControllerManager.TestCommandDown(Commands.AIM_COMMAND);
        if (HasLure)
        {
            if (CanRecallHook && ControllerManager.TestCommandDown(Commands.CANCEL_CAST)) FishingRod.CancelFishing();
            else if (isPushed && !FishingRod.IsFishing && !FishingRod.IsAiming) FishingRod.StartAiming();
            else if (!isPushed && FishingRod.IsAiming) FishingRod.EndAiming();
            else if (isAimPressed && FishingRod.IsAiming)
            {
                FollowStick(stick);
                Cast();
            }
        }
        FollowStick(stick);
    }

    private void FollowStick(Vector2 stick)
    {
        if (FishingRod.IsAiming && !stick.IsAxisEmpty(DEAD_ZONE_SQR)) LookingAngleInRadians = MathF.Atan2(stick.Y, stick.X);
    }

    /// <summary>While something else moves him, he must not go on aiming after the player has stopped.</summary>
    private void LetGoOfAim()
    {
        if (!FishingRod.IsAiming) return;
        bool isLetGo = LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Touch
            ? mInputDeviceController.FishingJoystickOffset == default
            : ControllerManager.TestCommandUp(Commands.AIM_COMMAND);
        if (isLetGo) FishingRod.EndAiming();
    }

    private void OnAimingChanged(FishingRod fishingRod) => UpdateMaximumVelocity();

    private void OnFishingFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject)
    {
        if ((pulledObject.Alive() as Component ?? fishingRod.CurrentWorkingHook.Alive()?.HeavyCatch.Alive()) is not { } caught) return;
        LookAt(caught);
        mCatch = (caught as Character, World.Input.Pointer);
    }

    // ---- fighting

    private void CheckCombatInput()
    {
        if (LockInput) return;
        if (ControllerManager.TestCommandDown(Commands.TALK) && !FishingRod.IsFishing && !FishingRod.IsAiming) Interact();
        if (IsRollAsked() && Clock.Now - mBrokeFreeAt > STRUGGLE_LASTS)
        {
            if (CanRecallHook) FishingRod.CancelFishing();
            FishingRod.EndAiming();
            StateMachine.InterpretMessage(eStateMachineMessage.InputRoll);
        }
        else if (!LockAttackInput) CheckAttackInput();
        if (CanChangeLure && ControllerManager.TestCommandDown(Commands.SETTINGS_COMMAND)) SwapLureButton.Instance.TryToggleLure();
        if (ControllerManager.TestCommandDown(Commands.SWAP_WEAPON) && SwapWeaponButton.Instance.IsOffered) SwapWeaponButton.Instance.OnClick();
    }

    /// <summary>Whoever hammers on the keys to get free presses once or twice too often, and would roll on into the next trap.</summary>
    public void BreakFree() => mBrokeFreeAt = Clock.Now;

    private static bool IsRollAsked()
    {
        bool isTouched = TouchButton_Roll.Instance.Alive() is { IsPressed: true };
        if (isTouched) TouchButton_Roll.Instance.IsPressed = false;
        return isTouched || ControllerManager.TestCommandDown(Commands.ROLL);
    }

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

    /// <summary>Once, as soon as it is clear that he holds the button; not before he has ever had energy.</summary>
    private void RefuseCharge()
    {
        if (mTimeHeldWithoutEnergy >= TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD) return;
        mTimeHeldWithoutEnergy += Clock.Delta;
        if (mTimeHeldWithoutEnergy < TIME_TO_KNOW_IF_ATTACK_BUTTON_IS_HOLD || !EnergyBar.Instance.Object.Active) return;
        EnergyBar.Instance.Refuse();
        mWeaponCharging.RefuseWeaponCharge();
    }

    /// <summary>Menus and hits end it.</summary>
    public void ResetChargeSpecialAttack()
    {
        bool wasTriggered = IsSpecialAttackTriggered;
        mElapsedTimeChargeAttack = mTimeHeldWithoutEnergy = 0;
        IsSpecialAttackTriggered = false;
        if (!wasTriggered) return;
        mWeaponCharging.FinishWeaponCharge();
        mAudioObjectCharging.Stop(CHARGING_SOUND_FADE);
        UpdateMaximumVelocity();
    }
}
