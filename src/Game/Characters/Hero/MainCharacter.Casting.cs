using vorel.Corvane.Weapons;

namespace vorel.Corvane.Characters;

// How the player aims and throws, with each kind of device.
public sealed partial class MainCharacter
{
    private const float STICK_AIMS_FROM = 0.2f;                                // on either axis
    private const float TIMESPAN_MAXIMUM_CACHE_TIME = 0.04f;                   // seconds, also while a heavy blow stops the time

    private readonly Queue<(double Time, float Angle)> mFishingAnglesCache = [];

    private bool HasLure => GameStateManager.ActiveGameState?.SelectedLure is not null;

    /// <summary>The hook is out and has caught nothing.</summary>
    private bool CanRecallHook => FishingRod.IsFishing && FishingRod.CurrentWorkingHook.Alive() is { PulledElement: null };

    private void CheckFishingInput()
    {
        if (IsWithoutControl) return;
        if (LastInputOrigin.IsGamepad()) AimWithGamepad();
        else if (mInputDeviceController.HasCustomControllerAssigned || mFishingAnglesCache.Count > 0) AimWithTouch();       // a finger may aim while a key is held
        else if (!LastInputOrigin.IsTouch()) AimWithMouse();
    }

    private void AimWithMouse()
    {
        if (LastInputOrigin.Instance.AimsWithPointer && GameCamera.Instance.Alive() is { } camera)           // with keys alone he looks where he walks
        {
            var rod = Position + new Vector3(0, 0, FishingRod.FishingCasterYPosition);
            LookingAngleInRadians = rod.AngleBetweenInRadians(camera.ScreenToWorldPoint(World.Input.Pointer));
        }
        if (ControllerManager.TestCommandDown(Commands.CANCEL_CAST) && (FishingRod.IsFishing || FishingRod.IsAiming))
        {
            if (CanRecallHook) FishingRod.CancelFishing();
            else if (FishingRod.IsAiming) FishingRod.EndAiming();
        }
        else if (ControllerManager.TestCommandDown(Commands.AIM_COMMAND) && !FishingRod.IsFishing)
        {
            if (HasLure) FishingRod.StartAiming();
        }
        else if (ControllerManager.TestCommandUp(Commands.AIM_COMMAND) && FishingRod.IsAiming) Cast();
    }

    /// <summary>The hook is thrown when the stick is let go, to where it pointed a moment before: a finger that lifts drags it aside.</summary>
    private void AimWithTouch()
    {
        var stick = mInputDeviceController.FishingJoystickOffset;
        if (stick == default)
        {
            if (FishingRod.IsAiming)
            {
                if (mFishingAnglesCache.TryPeek(out var oldest)) LookingAngleInRadians = oldest.Angle;
                FishingRod.UpdateAim();
                Cast();
            }
            mFishingAnglesCache.Clear();
            return;
        }
        if (FishingRod.IsFishing || !HasLure) return;
        LookingAngleInRadians = MathF.Atan2(stick.Y, stick.X);
        while (mFishingAnglesCache.TryPeek(out var sample) && Clock.UnscaledNow - sample.Time > TIMESPAN_MAXIMUM_CACHE_TIME) mFishingAnglesCache.Dequeue();
        mFishingAnglesCache.Enqueue((Clock.UnscaledNow, LookingAngleInRadians));
        if (!FishingRod.IsAiming) FishingRod.StartAiming();
    }

    /// <summary>The right stick aims as long as it is pushed. Letting it go is no cast: that takes the button, which also calls the hook back.</summary>
    private void AimWithGamepad()
    {
        var stick = mInputDeviceController.FishingJoystickOffset;
        bool isPushed = MathF.Abs(stick.X) >= STICK_AIMS_FROM || MathF.Abs(stick.Y) >= STICK_AIMS_FROM;
        bool isAimPressed = ControllerManager.TestCommandDown(Commands.AIM_COMMAND);
        if (HasLure)
        {
            if (isAimPressed && CanRecallHook) StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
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

    /// <summary>The cast comes first: aiming knows what it is thrown at.</summary>
    private void Cast()
    {
        StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
        FishingRod.EndAiming();
    }

    /// <summary>While something else moves the hero, he must not go on aiming after the player has stopped.</summary>
    private void LetGoOfAim()
    {
        if (!FishingRod.IsAiming) return;
        bool isLetGo = LastInputOrigin.IsTouch() ? mInputDeviceController.FishingJoystickOffset == default : ControllerManager.TestCommandUp(Commands.AIM_COMMAND);
        if (isLetGo) FishingRod.EndAiming();
    }

    private void OnAimingChanged(FishingRod fishingRod) => UpdateMaximumVelocity();

    /// <summary>The hero faces what he has pulled.</summary>
    private void OnFishingFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject)
    {
        if (pulledObject.Alive() is Component pulled) LookingAngleInRadians = Position.AngleBetweenInRadians(pulled.Object.Position);
    }
}
