namespace Corvane.Engine;

/// <summary>
/// Static managers live as long as the process, but tests play many games in one process. Whoever keeps static state
/// says here how to forget it; it is called when a world ends.
/// </summary>
public static class ProcessState
{
    private static readonly List<Action> sResets = [];

    /// <summary>Call it from the static constructor of the class that keeps the state.</summary>
    public static void OnReset(Action reset) => sResets.Add(reset);

    internal static void Reset()
    {
        for (int i = 0; i < sResets.Count; i++) sResets[i]();
    }
}
