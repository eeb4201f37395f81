/*
 * Drives the Game Center access point by hand and shows its state in texts. After a successful
 * sign-in it calls Initialize; each frame it copies the availability and the focus rectangle to
 * the screen. The click handlers pass their calls through Run, which logs them first, and the two
 * toggles keep their state in mHighlight and mFocus.
 */
using System.Runtime.CompilerServices;
using static GameCenterAccessPoint;

/// <summary>"gallery access point": on a desktop, its buttons show that there is none.</summary>
public sealed class GameCenterAccessPointTestController : Behaviour
{
    [Content] private UiText _textAvailability = null!;
    [Content] private UiText _textPresenting = null!;
    [Content] private UiText _textHighlight = null!;
    [Content] private UiText _textFocus = null!;
    [Content("marks where the access point is")] private UiRect _imageRectTransform = null!;

    private bool mHighlight, mFocus;

    protected override void OnFirstFrame() => AchievementManager.Authenticate(success =>
    {
        Log.Info($"<color=red>success: </color>{success}");
        if (success) Initialize();
    });

    protected override void OnFrame()
    {
        _textAvailability.Text = isGameCenterAccessPointAvailable ? "Available: True" : "Available: False";
        UpdateFocusPositionSize();
        (_imageRectTransform.AnchoredPosition, _imageRectTransform.SizeDelta) = (focusPosition, focusSize);
    }

    /// <summary>
    /// The compiler fills in the name of the calling handler, also when the call is a lambda, so
    /// the handlers need not pass it.
    /// </summary>
    private static void Run(Action call, [CallerMemberName] string button = "")
    {
        Log.Info($"<color=red><b>{button}</b></color>");
        call();
    }

    public void OnClickSetAvailability() => Run(SetGameCenterAccessPointAvailability);
    public void OnClickShow() => Run(ShowAccessPoint);
    public void OnClickHide() => Run(HideAccessPoint);
    public void OnClickIsPresenting() => Run(() => _textPresenting.Text = $"Presenting: {IsPresentingGameCenter()}");
    public void OnClickOpenGameCenter() => Run(OpenGameCenter);

    public void OnClickHighlight() => Run(() =>
    {
        // Flips the field first and passes on the new value, so the call and the text below agree.
        ShowHighlights(mHighlight = !mHighlight);
        _textHighlight.Text = $"Highlight: {mHighlight}";
    });

    public void OnClickSetFocus() => Run(() =>
    {
        SetFocus(mFocus = !mFocus);
        _textFocus.Text = $"Focus: {mFocus}";
    });
}
