/// <summary>
/// Shows what to press for what, on whatever device the player takes up. The commands for pages turn the hints of the HUD; talking brings
/// up all its messages.
/// </summary>
public sealed class ControlsGallery : Behaviour, IHasInteractSubtitle
{
    private const int HINTS = (int)ControllerHUD.HudTutorialIds.EscapeTraps + 1;

    [Content("what has been picked up")] private ItemAmount[] _items = [];

    private int mHint;

    public string InteractSubtitle => GameTexts.GetText("INTERACT_TALK", LocalizationSheets.UI);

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
        if (ControllerManager.TestCommandDown("TALK")) Tell();
    }

    private void Tell()
    {
        var hud = ControllerHUD.Instance;
        hud.ToggleTutorial((ControllerHUD.HudTutorialIds)mHint, false);
        hud.Subtitles.ShowMessage(this);
        hud.CheckpointIndicator.Show("CHECKPOINT_NEW");
        hud.TimerScreen.StartTimer(new(4, () => hud.Subtitles.HideMessage(instantly: false)));
        foreach (var item in _items) hud.ItemPopup.AddToPopupQueue(item);
        hud.SaveSymbol.ShowAndHide();
    }

    private void Turn(int by)
    {
        ControllerHUD.Instance.ToggleTutorial((ControllerHUD.HudTutorialIds)mHint, false);
        mHint = (mHint + by) % HINTS;
        ControllerHUD.Instance.ToggleTutorial((ControllerHUD.HudTutorialIds)mHint, true);
    }
}
