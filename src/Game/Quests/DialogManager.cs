// Nobody talks yet.

/// <summary>Lets people talk.</summary>
public static class DialogManager
{
    /// <summary>Not for lines that follow on others.</summary>
    public static event Action DialogStarted { add { } remove { } }

    public static void Initialize() { }
}

/// <summary>Shows what is said.</summary>
public sealed class DialogView : Behaviour
{
    public static event Action<DialogView> EventDialogViewDidClose { add { } remove { } }
}
