using System.Reflection;

namespace Corvane.Engine;

/// <summary>
/// Everything that people wrote and drew for the game, by name: templates, data assets, scenes, sprites, figures.
/// Files are read at once, what they describe is built when it is first needed. Mistakes are logged and named by the content check;
/// the game goes on with the rest.
/// </summary>
public sealed partial class ContentLibrary
{
    private readonly Mistakes mMistakes = new();
    private readonly ClassNames mClasses;

    /// <summary>An empty one, for tests that bring their own objects.</summary>
    /// <param name="code">Where the classes are that content names, beside the engine's own.</param>
    public ContentLibrary(params Assembly[] code)
    {
        mClasses = new([typeof(ContentLibrary).Assembly, .. code]);
        AllTemplates = new(mMistakes);
        AllAssets = new(mClasses, mMistakes);
        AllAssets.Fields = new(this, mClasses, mMistakes);
        AllTemplates.Trees = new(this, AllAssets.Fields, mClasses, mMistakes);
    }

    internal TemplateTable AllTemplates { get; }
    internal AssetTable AllAssets { get; }

    /// <summary>The content lies beside the program, as players get it.</summary>
    public static bool IsPublished => Directory.Exists(Path.Combine(AppContext.BaseDirectory, "content"));

    /// <summary>Beside the program when it was published, else in the artifacts/ of the checkout it was built in.</summary>
    public static string FindFolder()
    {
        string beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (IsPublished) return beside;
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            string built = Path.Combine(folder.FullName, "artifacts", "content");
            if (Directory.Exists(built)) return built;
        }
        throw new DirectoryNotFoundException($"the game's content is missing: neither {beside} nor artifacts/content above it is there. Run: dotnet run --project src/Content -- build");
    }

    /// <param name="folder">What the content build has written: <see cref="FindFolder"/>.</param>
    public static ContentLibrary Load(string folder, params Assembly[] code)
    {
        var library = new ContentLibrary(code);
        library.mMistakes.Found = mistake => Log.Error($"content: {mistake}");
        library.LoadArt(folder);
        library.LoadSounds(folder);
        library.LoadInterface(folder);
        library.LoadTexts(folder);
        return library;
    }

    /// <summary>Reads all of the content and names every mistake in it.</summary>
    public static Mistake[] FindMistakes(string folder, params Assembly[] code) => FindMistakes(folder, code, (_, _) => { });

    /// <param name="checkAll">Looks at all data and scenes together and may complain, too.</param>
    internal static Mistake[] FindMistakes(string folder, Assembly[] code, Action<ContentLibrary, IReadOnlyList<SceneBuilder>> checkAll)
    {
        var library = new ContentLibrary(code);
        library.AllAssets.Fields.IsStrict = true;
        library.LoadArt(folder);
        library.LoadInterface(folder);
        library.LoadTexts(folder);
        library.AllTemplates.ReadAll();
        library.AllAssets.ReadAll();
        var scenes = library.SceneNames.Select(name =>
        {
            var scene = library.BeginScene(name);
            scene.Build();
            return scene.Builder;
        }).ToList();
        // Such rules rely on all the rest: a name that can't be read would count as a dozen further mistakes.
        if (library.mMistakes.All.Length == 0) checkAll(library, scenes);
        else Log.Warning("levels, quests and enemies are checked once these mistakes are mended");
        foreach (var sheet in library.Sheets.Values) sheet.CheckTranslations(library.mMistakes);
        return library.mMistakes.All;
    }

    private void LoadTexts(string folder)
    {
        foreach (string file in FilesOf(folder, "templates")) AllTemplates.Add(ContentNode.Read(new(folder, file), mMistakes));
        foreach (string file in FilesOf(folder, "data")) AllAssets.Add(ContentNode.Read(new(folder, file), mMistakes));
        FindScenes(folder);
    }

    private static string[] FilesOf(string folder, string kind)
    {
        string within = Path.Combine(folder, kind);
        string[] files = Directory.Exists(within) ? Directory.GetFiles(within, "*.json", SearchOption.AllDirectories) : [];
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    // ---- by name

    /// <summary>Takes in a template that was made by code.</summary>
    public void Add(Template template) => AllTemplates.Add(template);

    public Template Template(string name) => AllTemplates.Find(name) ?? throw new ContentException(AllTemplates.WhyNot(name));

    public Template? FindTemplate(string name) => AllTemplates.Find(name);

    /// <summary>For tests that try all of a kind.</summary>
    public IEnumerable<Template> Templates => AllTemplates.All;

    /// <summary>Those with a T on their root. It builds every template: for checks and developer scenes.</summary>
    public List<Template> TemplatesWith<T>() where T : class => [.. AllTemplates.All.Where(template => template.Root.Find<T>() is not null)];

    public T Asset<T>(string name) where T : Asset => FindAsset<T>(name) ?? throw new ContentException(AllAssets.WhyNot(name, typeof(T)));

    public T? FindAsset<T>(string name) where T : Asset => (T?)AllAssets.Find(name, typeof(T));

    /// <summary>A class of the game by its name, whatever it is. Null when there is none, or more than one.</summary>
    public Type? FindClass(string name) => mClasses.FindAny(name, typeof(object));

    /// <summary>All of a kind, in the order of the files.</summary>
    public IReadOnlyList<T> Assets<T>() where T : Asset => AllAssets.All<T>();
}

/// <summary>Content that the game can't do without is missing.</summary>
public sealed class ContentException(string message) : Exception(message);
