/// <summary>Shows what to press for what, on whatever device the player takes up. The commands for pages turn the hints of the HUD.</summary>
public sealed class ControlsGallery : Behaviour
{
    private const int HINTS = (int)ControllerHUD.HudTutorialIds.EscapeTraps + 1;

    private int mHint;

    protected override void OnFirstFrame()
    {
        Turn(0);
        World.State.Add("gallery", () => new
        {
            Device = LastInputOrigin.Instance.LastInput,
            Walk = ControllerManager.GetController<InputDeviceController>()!.WalkJoystickOffset,
        });
    }

    protected override void OnFrame()
    {
        if (ControllerManager.TestCommandDown("TAB_NEXT")) Turn(1);
        if (ControllerManager.TestCommandDown("TAB_BACK")) Turn(HINTS - 1);
    }

    private void Turn(int by)
    {
        ControllerHUD.Instance.ToggleTutorial((ControllerHUD.HudTutorialIds)mHint, false);
        mHint = (mHint + by) % HINTS;
        ControllerHUD.Instance.ToggleTutorial((ControllerHUD.HudTutorialIds)mHint, true);
    }
}
