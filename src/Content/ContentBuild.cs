using System.Diagnostics;
using Corvane.Content.Art;
using Corvane.Content.Sound;

namespace Corvane.Content;

/// <summary>Turns content/ into the folder that the game loads.</summary>
internal static class ContentBuild
{
    /// <summary>Below the output; the game never looks into it.</summary>
    private const string MEMORY = ".build";

    /// <summary>How the system says that somebody else has locked a file. No other failure ends by waiting.</summary>
    private static readonly int sIsLocked = OperatingSystem.IsWindows() ? unchecked((int)0x80070020) : OperatingSystem.IsMacOS() ? 35 : 11;

    /// <returns>False when nothing can be written there.</returns>
    public static bool Run(string source, string output, Mistakes mistakes)
    {
        string memory = Path.Combine(output, MEMORY);
        using var turn = TryLock(output, memory, mistakes);
        if (turn is null) return false;
        var time = Stopwatch.StartNew();
        void Say(string text) => Console.WriteLine($"content: {text} ({time.Elapsed.TotalSeconds:0} s)");
        void Step(string name, string[] reads, Action<Mistakes> work) =>
            new BuildStep(name, memory, mistakes).Run([.. reads.Select(file => Path.Combine(source, file))], work);
        Parallel.Invoke(
            () => Step("art", ["figures", "interface", "palette.json", "ground.json"], own => ArtBuild.Run(source, output, memory, own, Say)),
            () => Step("sounds", ["sounds", "music"], own => SoundBuild.Run(source, output, own, Say)),
            () => TextFiles.Copy(source, output));
        ContentManifest.Write(output);
        return true;
    }

    private static FileStream? TryLock(string output, string memory, Mistakes mistakes)
    {
        try
        {
            Directory.CreateDirectory(memory);
            return WaitForOthers(Path.Combine(memory, "lock"));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            mistakes.Add(output, 0, $"the build can't write into this folder: make it writable, or name another one with \"build SOURCE OUTPUT\" ({e.Message})");
            return null;
        }
    }

    /// <summary>Two builds in one folder would spoil each other's files. The system frees the lock of a build that was killed.</summary>
    private static FileStream WaitForOthers(string file)
    {
        for (bool isFirst = true; ; isFirst = false)
        {
            try
            {
                return new(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException e) when (e.HResult == sIsLocked)
            {
                if (isFirst) Console.WriteLine("content: another build is at work here; waiting for it");
                Thread.Sleep(100);
            }
        }
    }
}
