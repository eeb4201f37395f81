namespace Corvane.Content.Tests;

public sealed class BuildTests : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("build").FullName;

    public void Dispose() => Directory.Delete(mFolder, recursive: true);

    /// <summary>Permissions don't bind every user who runs the tests, but these do.</summary>
    [Theory]
    [InlineData("output")]                                       // a file in place of the folder
    [InlineData("output/.build/lock")]                           // leads into a folder that is missing
    public async Task A_folder_that_cannot_be_written_is_named_at_once(string obstacle)
    {
        string output = Path.Combine(mFolder, "output"), place = Path.Combine(mFolder, obstacle);
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        if (place == output) File.WriteAllText(place, "");
        else File.CreateSymbolicLink(place, Path.Combine(mFolder, "missing", "lock"));
        Mistakes mistakes = new();
        Assert.False(await Task.Run(() => ContentBuild.Run(mFolder, output, mistakes)).WaitAsync(TimeSpan.FromSeconds(10)));
        StringWriter text = new();
        mistakes.Write(text);
        Assert.Contains("output: error: the build can't write into this folder", text.ToString());
    }
}
