using vorel.Corvane.Characters;

namespace vorel.Corvane.Props;

/// <summary>
/// The steps that the lessons of props share. The world runs on meanwhile, so the scene may end in the middle of one: the HUD then
/// comes back by itself, and hero and camera go with the scene.
/// </summary>
internal static class ScriptedSequence
{
    private const float CAMERA_TIME = 1;                 // seconds

    public static void TakeControl(Component director)
    {
        var hero = MainCharacter.Instance!;
        OnScreenController.HideStacked(director);
        hero.StopRunner();
        hero.InputLock.SetLock(director, true);
    }

    public static void GiveControlBack(Component director)
    {
        ReleaseHero(director);
        OnScreenController.ShowStacked(director);
    }

    /// <summary>For lessons that bring the HUD back before him.</summary>
    public static void ReleaseHero(Component director) => MainCharacter.Instance.Alive()?.InputLock.SetLock(director, false);

    /// <summary>The camera leaves the hero, and takes one second to get there.</summary>
    public static void ShowPlace(Vector3 place, CustomCurve? curve) =>
        GameCamera.Instance!.DetachAndFocusOnPosition(place, CAMERA_TIME, zoom: default, curve, clampCurrentArea: true, callback: null);

    public static void ShowHero() => GameCamera.Instance!.Attach(attachInstantly: false);

    /// <summary>Lines of the sheet Other; the wait ends when the dialog has closed.</summary>
    public static Wait Say(IReadOnlyList<DialogProperties> lines)
    {
        if (lines.Count > 0) DialogManager.StartDialog(lines, LocalizationSheets.Other);
        return Wait.Until(static () => !DialogManager.IsDialogHappening);
    }

    /// <param name="textKey">Of the sheet UI.</param>
    public static void ShowBanner(string textKey) => ControllerHUD.Instance.CheckpointIndicator.Show(textKey);
}
