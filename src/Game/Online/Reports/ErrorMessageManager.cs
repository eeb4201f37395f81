/// <summary>Tells the player that something went wrong, and lets him play on or leave.</summary>
public static class ErrorMessageManager
{
    // Made once, so that several errors of one moment are the same question.
    private static readonly Action sPlayOn = () => { }, sQuit = () => World.Current.Quit();

    public static void ShowErrorMessage() =>
        ErrorMessageView.Instance.OpenView(Text("ERROR"), Text("ERROR_MESSAGE"), Text("BUTTON_CLOSE_LATER"), sPlayOn, Text("BUTTON_CLOSE_NOW"), sQuit, 0, true, 0);

    /// <summary>For a caught exception: a bug report to the makers, and the box to the player.</summary>
    /// <param name="where">Class, method and detail, with dashes between them.</param>
    /// <param name="callback">Whether the report arrived, and otherwise why not.</param>
    public static void ReportAndShow(string where, Exception e, Action<bool, string>? callback = null)
    {
        string state = BugReportManager.FilterGameState(GameStateManager.ActiveGameState);
        BugReportManager.Instance.SendLog($"{where} - {BugReportManager.Describe(e)}", BugReportManager.LogType.Error, state, callback);
        ShowErrorMessage();
    }

    /// <summary>For an item that can't be equipped or shown. The log has the whole error, and what became of its report.</summary>
    public static void ReportItemAndShow(AbstractItem item, Exception e)
    {
        Log.Error($"<color=red><b>ERROR: </b></color>{e}");
        ReportAndShow(item.Name, e, static (hasArrived, error) => Log.Info(hasArrived ? "<color=green><b>OK!</b></color>" : $"<color=red><b>ERROR! </b></color>{error}"));
    }

    /// <summary>As soon as the player can read it: many saves happen while a scene changes, which clears all screens.</summary>
    public static void ShowSaveFailure() => World.Current.Tasks.Start(ShowWhenCalm("ERROR_SAVE"));

    public static void ShowDeleteFailure() => ShowNotice("ERROR_DELETE");

    private static IEnumerator<Wait> ShowWhenCalm(string key)
    {
        yield return Wait.Until(static () => LayerManager.Instance.LayerCount == 0
            && (GameStateManager.HasGameAssigned ? OnScreenController.IsShowing && Interruption.IsAllowed : !LoadingManager.IsBusy));
        ShowNotice(key);
    }

    private static void ShowNotice(string key) => ErrorMessageView.Instance.OpenView(Text("ERROR"), Text(key), Text("BUTTON_OK"), null, true);

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);
}
