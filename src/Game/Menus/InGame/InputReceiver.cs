/// <summary>Turns the commands of a frame into calls on the modules of one kind of page. The pointer takes another road: <see cref="MenuButton"/>.</summary>
public abstract class InputReceiver
{
    public enum InputReceiverModules { PlayerItem, Quest, Settings, Waypoint, Store, TabHolder }

    /// <summary>What can be pressed now. Asked every frame: answer with arrays that are kept.</summary>
    public virtual MenuHint[] Hints => [];

    protected static MenuView Menu => MenuView.Instance;

    public abstract void ActivateInputReceiver();
    public abstract void TestGenericInput();
    public virtual void DeactivateInputReceiver() { }

    public void ChangeInputReceiverModule(InputReceiverModules kind) => Menu.SetInputReceiverModule(kind);

    protected static bool IsPressed(string command) => ControllerManager.TestCommandDown(command);
    protected static bool IsHeld(string command) => ControllerManager.TestCommand(command);

    /// <summary>Of TALK, BACK or SETTINGS, and only after a press that the menu has heard too.</summary>
    protected static bool IsReleased(string command) => Menu.Heard.IsReleased(command);

    /// <summary>1 for a press of DOWN, -1 for one of UP.</summary>
    public static int PressedStep => IsPressed(Commands.DOWN_COMMAND) ? 1 : IsPressed(Commands.UP_COMMAND) ? -1 : 0;

    protected static void CloseMenu() => Menu.CloseMenu(checkDifficultyOrGraphicsChanges: true);
}

public sealed class InputReceiverTabHolder : InputReceiver
{
    private TabHolderModule mModule = null!;

    public override void ActivateInputReceiver() => mModule = Menu.GetModule<TabHolderModule>();

    public override void TestGenericInput()
    {
        if (IsPressed(Commands.TAB_NEXT)) mModule.SetToNextTab();
        else if (IsPressed(Commands.TAB_BACK)) mModule.SetToPreviousTab();
    }
}

/// <summary>
/// The menu acts on releases, boxes above it on presses. Without this, the release of the BACK that has closed a question would close the menu too.
/// </summary>
internal sealed class MenuCommands
{
    private static readonly string[] sWatched = [Commands.TALK, Commands.BACK_COMMAND, Commands.SETTINGS_COMMAND];

    private readonly HashSet<string> mPressedHere = [];
    private int mListenedInFrame;

    /// <summary>In every frame in which the menu is the topmost layer.</summary>
    public void Listen()
    {
        if (Clock.Frame > mListenedInFrame + 1) mPressedHere.Clear();
        mListenedInFrame = Clock.Frame;
        foreach (string command in sWatched)
            if (ControllerManager.TestCommandDown(command)) mPressedHere.Add(command);
    }

    public bool IsReleased(string command) => ControllerManager.TestCommandUp(command) && mPressedHere.Contains(command);
}

/// <summary>A command, and what it does on a page.</summary>
/// <param name="TextKey">Of the sheet UI.</param>
public sealed record MenuHint(string Command, string TextKey)
{
    private const char NO_BREAK = '\u00a0';                     // a sign stays beside its word

    public static readonly MenuHint Choose = new(Commands.TALK, "LABEL_CHOOSE");
    public static readonly MenuHint Back = new(Commands.BACK_COMMAND, "BUTTON_RETURN");

    /// <summary>Where Escape closes the whole menu, though a gamepad's button only goes one step back.</summary>
    public static readonly MenuHint BackOrClose = new(Commands.BACK_COMMAND, "LABEL_CLOSE");

    /// <summary>With the keys of the device in hand, as far as there are signs for them; empty on a touch screen.</summary>
    public static string Line(MenuHint[] hints)
    {
        if (LastInputOrigin.IsTouch()) return "";
        var shown = Array.FindAll(Array.ConvertAll(hints, hint => hint.ForDevice), hint => CommandHint.Of(hint.Command) != "");
        return string.Join("   ", Array.ConvertAll(shown, hint => CommandHint.Of(hint.Command) + NO_BREAK + GameTexts.UI(hint.TextKey).Replace(' ', NO_BREAK)));
    }

    // On a keyboard everybody leaves with Escape.
    private MenuHint ForDevice => this != BackOrClose ? this : LastInputOrigin.IsGamepad() ? Back : this with { Command = Commands.ESCAPE_COMMAND };
}
