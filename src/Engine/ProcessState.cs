namespace Corvane.Engine;

/// <summary>
/// Static managers live as long as the process, but tests play many games in one process. Whoever keeps static state
/// says here how to forget it; it is called when a world ends.
/// </summary>
public static class ProcessState
{
    private static readonly List<Action> sResets = [];

    /// <summary>Call it from the static constructor of the class that keeps the state.</summary>
    public static void OnReset(Action reset)
    {
        lock (sResets) sResets.Add(reset);               // classes are used for the first time on any thread
    }

    internal static void Reset()
    {
        for (int i = 0; ResetAt(i) is { } reset; i++) Listeners.Tell(reset, forget => forget(), "the game is over");
    }

    /// <summary>Null behind the last one. One reset may bring in the class of another.</summary>
    private static Action? ResetAt(int index)
    {
        lock (sResets) return index < sResets.Count ? sResets[index] : null;
    }
}
