namespace Corvane.Engine;

/// <summary>Says once for each drawing what is not there, instead of sixty times a second.</summary>
internal static class MissingClips
{
    private static readonly HashSet<string> sReported = [];

    static MissingClips() => ProcessState.OnReset(sReported.Clear);

    public static void Report(string figure, string clip, string animator)
    {
        if (!sReported.Add($"{figure}/{clip}")) return;
        Log.Error(figure.Length == 0
            ? $"\"{animator}\" should play \"{clip}\" but has no drawing; it counts as one second"
            : $"the drawing \"{figure}\" has no clip \"{clip}\", which \"{animator}\" asks for; it counts as one second");
    }
}
