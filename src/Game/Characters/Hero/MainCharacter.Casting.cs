using vorel.Corvane.Weapons;

namespace vorel.Corvane.Characters;

// How the player aims and throws, with each kind of device.
public sealed partial class MainCharacter
{
    private const float STICK_AIMS_FROM = 0.2f;                                // on either axis
    private const float TIMESPAN_MAXIMUM_CACHE_TIME = 0.04f;                   // seconds, also while a heavy blow stops the time

    private readonly Queue<(double Time, float Angle)> mFishingAnglesCache = [];
    private float? mCastAim;                                                   // of the last cast, if a stick aimed it; radians

    private bool HasLure => GameStateManager.ActiveGameState?.SelectedLure is not null;

    /// <summary>The hook is out and has caught nothing, so that he can still think better of it.</summary>
    private bool CanRecallHook => FishingRod.IsFishing && FishingRod.CurrentWorkingHook.Alive() is { PulledElement: null };

    /// <summary>The button with mouse and keys, else the stick that aims.</summary>
    private bool IsAimHeld => LastInputOrigin.IsGamepad() || LastInputOrigin.IsTouch() ? IsStickPushed(mInputDeviceController.FishingJoystickOffset) : mInputDeviceController.IsAimHeld;

    private static bool IsStickPushed(Vector2 stick) => MathF.Abs(stick.X) >= STICK_AIMS_FROM || MathF.Abs(stick.Y) >= STICK_AIMS_FROM;

    private void CheckFishingInput()
    {
        if (IsWithoutControl) return;
        if (FishingRod.IsAiming) FishingRod.Sweep.ForgetPointer();             // only the mouse points at something, and finds it anew
        bool wasAsked = TakeAskedMeanwhile(eStateMachineMessage.InputFish, out var asked);
        if (wasAsked && (LastInputOrigin.IsGamepad() || !IsAimHeld)) Throw(asked.Aim, asked.IsClicked);
        else if (LastInputOrigin.IsGamepad()) AimWithGamepad();
        else if (LastInputOrigin.IsTouch()) AimWithTouch();
        else AimWithMouse(wasAsked);
    }

    /// <param name="wasAsked">The button was pressed while something else moved the hero, and is still held.</param>
    private void AimWithMouse(bool wasAsked)
    {
        mAim.Look();
        if (ControllerManager.TestCommandDown(Commands.CANCEL_CAST))
        {
            if (CanRecallHook) FishingRod.CancelFishing();
            else if (FishingRod.IsAiming) FishingRod.EndAiming();
        }
        else if ((wasAsked || ControllerManager.TestCommandDown(Commands.AIM_COMMAND)) && FishingRod.CanBeAimed)
        {
            mFishingAnglesCache.Clear();
            if (HasLure) FishingRod.StartAiming();
            if (FishingRod.IsAiming) mAim.LookForCast(isClicked: World.Input.IsHeld(MouseButton.Right));
        }
        else if (ControllerManager.TestCommandUp(Commands.AIM_COMMAND) && FishingRod.IsAiming) Cast();
        else if (FishingRod.IsAiming && mFishingAnglesCache.Count > 0) AimWithTouch();         // the finger that aimed has lifted while a key is held
    }

    /// <summary>He throws as soon as the finger lifts. From the middle, he throws nothing; but a tap throws at once.</summary>
    private void AimWithTouch()
    {
        var stick = mInputDeviceController.FishingJoystickOffset;
        if (mInputDeviceController.TakeThrowTap()) Throw();
        else if (stick != default) AimWithThumb(AimOf(stick));
        else if (FishingRod.IsAiming)
        {
            LookingAngleInRadians = TakeAimOfThumb();
            if (mInputDeviceController.IsThrowCalledOff) FishingRod.EndAiming();
            else
            {
                FishingRod.UpdateAim();
                Cast(LookingAngleInRadians);
            }
        }
    }

    private void AimWithThumb(float angle)
    {
        if (!FishingRod.CanBeAimed || !HasLure) return;
        LookingAngleInRadians = angle;
        while (mFishingAnglesCache.TryPeek(out var sample) && Clock.UnscaledNow - sample.Time > TIMESPAN_MAXIMUM_CACHE_TIME) mFishingAnglesCache.Dequeue();
        mFishingAnglesCache.Enqueue((Clock.UnscaledNow, angle));
        if (!FishingRod.IsAiming) FishingRod.StartAiming();
    }

    /// <summary>Where the stick pointed a moment before it was let go: a finger that lifts drags it aside.</summary>
    private float TakeAimOfThumb()
    {
        float angle = mFishingAnglesCache.TryPeek(out var oldest) ? oldest.Angle : LookingAngleInRadians;
        mFishingAnglesCache.Clear();
        return angle;
    }

    /// <summary>The right stick aims as long as it is pushed. Letting it go is no cast: that takes the button.</summary>
    private void AimWithGamepad()
    {
        var stick = mInputDeviceController.FishingJoystickOffset;
        if (CanRecallHook && ControllerManager.TestCommandDown(Commands.CANCEL_CAST)) FishingRod.CancelFishing();
        else if (ControllerManager.TestCommandDown(Commands.AIM_COMMAND)) Throw();
        else if (!IsStickPushed(stick)) FishingRod.EndAiming();
        else if (HasLure && FishingRod.CanBeAimed && !FishingRod.IsAiming) FishingRod.StartAiming();
        if (FishingRod.IsAiming && !stick.IsAxisEmpty(DEAD_ZONE_SQR)) LookingAngleInRadians = AimOf(stick);
    }

    /// <summary>The line is seen to run as the stick points, which on the pitched ground is further north or south.</summary>
    private static float AimOf(Vector2 stick) => stick.GetDistortionVector().GetAngle();

    /// <summary>Null while it rests.</summary>
    private float? AimOfStick => IsStickPushed(mInputDeviceController.FishingJoystickOffset) ? AimOf(mInputDeviceController.FishingJoystickOffset) : null;

    /// <summary>At once: where the player points, or else at what <see cref="HeroAim.LookAtTarget"/> finds.</summary>
    /// <param name="aim">Where he pointed with a stick when he asked for it; radians.</param>
    /// <inheritdoc cref="HeroAim.LookForCast"/>
    private void Throw(float? aim = null, bool isClicked = true)
    {
        if (!HasLure || !FishingRod.CanBeAimed) return;
        float before = LookingAngleInRadians;
        if (!FishingRod.IsAiming) FishingRod.StartAiming();
        if (!FishingRod.IsAiming) return;
        aim = AimOfStick ?? aim;
        if (!LastInputOrigin.IsGamepad() && !LastInputOrigin.IsTouch()) mAim.LookForCast(isClicked);
        else if (aim is { } angle) LookingAngleInRadians = angle;
        else mAim.LookAtTarget(before);
        FishingRod.UpdateAim();
        Cast(aim);
        if (!FishingRod.IsFishing) LookingAngleInRadians = before;             // that comes after a blow
    }

    /// <summary>The cast comes first: aiming knows what it is thrown at.</summary>
    /// <param name="aim">Where a stick pointed; radians.</param>
    private void Cast(float? aim = null)
    {
        mAim.NoteThrow();
        mCastAim = aim;
        StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
        FishingRod.EndAiming();
    }

    /// <summary>While something else moves him, he must not go on aiming after the player has stopped. What would have been thrown then comes right after.</summary>
    private void LetGoOfAim()
    {
        if (!FishingRod.IsAiming || IsAimHeld) return;
        bool isThrown = LastInputOrigin.IsTouch() ? !mInputDeviceController.IsThrowCalledOff : !LastInputOrigin.IsGamepad() && ControllerManager.TestCommandUp(Commands.AIM_COMMAND);
        if (isThrown) AskMeanwhile(eStateMachineMessage.InputFish, TakeAimOfThumb());
        FishingRod.EndAiming();
    }

    private void OnAimingChanged(FishingRod fishingRod) => UpdateMaximumVelocity();

    private void OnFishingFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject)
    {
        if ((pulledObject.Alive() as Component ?? fishingRod.CurrentWorkingHook.Alive()?.HeavyCatch.Alive()) is { } caught) mAim.LookAtCatch(caught);
    }
}
