using System.Security.Cryptography;
using System.Text;

namespace Corvane.Content;

/// <summary>A part of the build that rests while the files it reads, and this program, are as they were when it last went well.</summary>
internal sealed class BuildStep(string name, string memory, Mistakes mistakes)
{
    private readonly string mStamp = Path.Combine(memory, name + ".stamp");

    /// <param name="reads">Files and folders.</param>
    public void Run(string[] reads, Action<Mistakes> work)
    {
        string now = Describe(reads);
        if (File.Exists(mStamp) && File.ReadAllText(mStamp) == now) return;
        Mistakes own = new();
        work(own);
        if (own.Count == 0) File.WriteAllText(mStamp, now);
        else mistakes.AddAll(own);
    }

    private static string Describe(string[] reads)
    {
        StringBuilder all = new(typeof(BuildStep).Module.ModuleVersionId.ToString());
        foreach (var file in reads.SelectMany(FilesOf).OrderBy(f => f.FullName, StringComparer.Ordinal)) all.Append($"\n{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}");
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(all.ToString())));
    }

    private static IEnumerable<FileInfo> FilesOf(string path) =>
        Directory.Exists(path) ? new DirectoryInfo(path).EnumerateFiles("*", SearchOption.AllDirectories) : [new FileInfo(path)];
}
