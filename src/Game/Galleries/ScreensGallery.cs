/// <summary>Opens every box, cover and announcement of the game, one button for each.</summary>
public sealed class ScreensGallery : Behaviour
{
    private const string BUTTON = "gallery screens button";

    [Content("a column for the buttons")] private SceneObject _column = null!;

    private readonly List<string> mHeard = [];

    protected override void OnFirstFrame()
    {
        World.State.Add("gallery", () => new { Heard = string.Join(", ", mHeard), PhysicsPauseManager.Instance.NumberOfLocks });

        AddButton("One button", () => ConfirmationView.Instance.OpenView(Text("CHECKPOINT"), Text("PROMPT_RESTORECHECKPOINT"), Text("BUTTON_OK"), Hear("ok"), true));
        AddButton("A price", () => ConfirmationView.Instance.OpenView(Text("BUTTON_CRAFT"), Text("STORE_CONFIRMATION_CRAFT").Replace("{0}", "Swordfish"),
            Text("BUTTON_CANCEL"), Hear("cancel"), Text("BUTTON_CRAFT"), Hear("craft"), 100, true, 3));
        AddButton("Three buttons", () => ConfirmationView.Instance.OpenView(GameTexts.GetText("HEADER_CHALLENGE_PORTAL", LocalizationSheets.Challenges), Text("PROMPT_QUIT_CHALLENGE_PORTAL"),
            Text("BUTTON_EXIT"), Hear("leave"), Text("BUTTON_RESTART"), Hear("restart"), Text("BUTTON_RESUME"), Hear("go on"), false));
    }

    private static string Text(string key) => GameTexts.GetText(key, LocalizationSheets.UI);

    private Action Hear(string what) => () => mHeard.Add(what);

    private void AddButton(string label, Action open)
    {
        var button = World.Content.Template(BUTTON).Copy(parent: _column).Find<SelectableButton>()!;
        button.TextMesh!.Text = label;
        button.OnClick.Happened += open;
    }
}
