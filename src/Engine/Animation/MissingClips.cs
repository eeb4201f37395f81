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

    public static void ReportUnheard(string clip, string method, string animator)
    {
        if (sReported.Add($"{animator}/{clip}/{method}"))
            Log.Warning($"the clip \"{clip}\" calls {method}, but no component of \"{animator}\" has such a method");
    }
}
