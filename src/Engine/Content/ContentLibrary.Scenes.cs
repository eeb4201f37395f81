namespace Corvane.Engine;

// Scenes by name.
public sealed partial class ContentLibrary
{
    private readonly Dictionary<string, ContentFile> mScenes = [];

    public IReadOnlyCollection<string> SceneNames => mScenes.Keys;

    /// <summary>Everything in a scene, ready for <see cref="World.OpenScene(string, IReadOnlyList{SceneObject})"/>.</summary>
    public IReadOnlyList<SceneObject> Scene(string name)
    {
        var loading = BeginScene(name);
        loading.Build();
        return loading.Objects;
    }

    /// <summary>Reads a scene's file on another thread; its objects are built by and by: <see cref="SceneLoading.Build"/>.</summary>
    public SceneLoading BeginScene(string name)
    {
        if (!mScenes.TryGetValue(name, out var file)) throw new ContentException($"no scene \"{name}\"{Spelling.Suggest(name, SceneNames)}");
        var grounds = Assets<TileKind>().ToDictionary(kind => kind.Name, kind => kind.Grows);
        return new(name, Task.Run(() => Read(file, grounds)), Begin);
    }

    /// <summary>The check goes on after a mistake in the file's form. A player would stand before an empty scene.</summary>
    private SceneFile Read(ContentFile file, Dictionary<string, string?> grounds)
    {
        try
        {
            var scene = new SceneFile(file, grounds, mMistakes);
            if (scene.Map.Members.Length > 0 || AllAssets.Fields.IsStrict) return scene;
        }
        catch (IOException e) { Log.Warning(e.Message); }
        throw ContentManifest.Broken(file.Folder, file.Name);
    }

    private SceneBuilder Begin(SceneFile file)
    {
        var fields = new FieldReader(this, mClasses, mMistakes) { IsStrict = AllAssets.Fields.IsStrict };
        return new(file, this, new(this, fields, mClasses, mMistakes), fields);
    }

    private void FindScenes(string folder)
    {
        foreach (string path in FilesOf(folder, "scenes"))
            mScenes[Path.GetFileNameWithoutExtension(path)] = new(folder, path);
    }
}
