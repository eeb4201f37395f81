/// <summary>Tells the player that something went wrong, and lets him play on or leave.</summary>
public static class ErrorMessageManager
{
    // Made once, so that several errors of one moment are the same question.
    private static readonly Action sPlayOn = () => { }, sQuit = () => World.Current.Quit();

    public static void ShowErrorMessage() =>
        ErrorMessageView.Instance.OpenView(Text("ERROR"), Text("ERROR_MESSAGE"), Text("BUTTON_CLOSE_LATER"), sPlayOn, Text("BUTTON_CLOSE_NOW"), sQuit, 0, true, 0);

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);
}
