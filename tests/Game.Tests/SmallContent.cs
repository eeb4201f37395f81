namespace Corvane.Game.Tests;

/// <summary>A world that knows only what a test writes down. Classes and fields are the game's own.</summary>
public sealed class SmallContent : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("content").FullName;
    private readonly World mWorld;

    public SmallContent(string data)
    {
        Directory.CreateDirectory(Path.Combine(mFolder, "data"));
        File.WriteAllText(Path.Combine(mFolder, "data", "all.json"), data);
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
