using System.Diagnostics;
using Corvane.Content.Art;
using Corvane.Content.Sound;

namespace Corvane.Content;

/// <summary>Turns content/ into the folder that the game loads.</summary>
internal static class ContentBuild
{
    /// <summary>Below the output; the game never looks into it.</summary>
    private const string MEMORY = ".build";

    public static void Run(string source, string output, Mistakes mistakes)
    {
        string memory = Directory.CreateDirectory(Path.Combine(output, MEMORY)).FullName;
        using var turn = WaitForOthers(Path.Combine(memory, "lock"));
        var time = Stopwatch.StartNew();
        void Say(string text) => Console.WriteLine($"content: {text} ({time.Elapsed.TotalSeconds:0} s)");
        void Step(string name, string[] reads, Action<Mistakes> work) =>
            new BuildStep(name, memory, mistakes).Run([.. reads.Select(file => Path.Combine(source, file))], work);
        Parallel.Invoke(
            () => Step("art", ["figures", "interface", "palette.json", "ground.json"], own => ArtBuild.Run(source, output, memory, own, Say)),
            () => Step("sounds", ["sounds", "music"], own => SoundBuild.Run(source, output, own, Say)),
            () => TextFiles.Copy(source, output));
        ContentManifest.Write(output);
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
            catch (IOException)
            {
                if (isFirst) Console.WriteLine("content: another build is at work here; waiting for it");
                Thread.Sleep(100);
            }
        }
    }
}
