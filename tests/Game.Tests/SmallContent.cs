namespace Corvane.Game.Tests;

/// <summary>A world that knows only what a test writes down. Classes and fields are the game's own.</summary>
public sealed class SmallContent : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("content").FullName;
    private readonly World mWorld;

    /// <param name="sheets">Texts by the name of their sheet, a row for each key.</param>
    public SmallContent(string data, params (string Name, string Rows)[] sheets)
    {
        Directory.CreateDirectory(Path.Combine(mFolder, "data"));
        Directory.CreateDirectory(Path.Combine(mFolder, "texts"));
        File.WriteAllText(Path.Combine(mFolder, "data", "all.json"), data);
        foreach (var (name, rows) in sheets) File.WriteAllText(Path.Combine(mFolder, "texts", $"{name}.csv"), rows);
        mWorld = new(ContentLibrary.Load(mFolder, typeof(GameConfigurations).Assembly));
    }

    public T Get<T>(string name) where T : Asset => mWorld.Content.Asset<T>(name);

    public void Dispose()
    {
        mWorld.Dispose();
        Directory.Delete(mFolder, true);
        Log.TakeErrors();
    }
}
