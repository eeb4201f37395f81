namespace Corvane.Engine;

// Letters, texts, styles and screens.
public sealed partial class ContentLibrary
{
    private readonly Dictionary<string, TextSheet> mSheets = [];
    private Lettering? mLettering;
    private string mLetteringFile = "interface/lettering.json";

    /// <summary>The game's own letters.</summary>
    public Lettering Lettering
    {
        get => mLettering ??= File.Exists(mLetteringFile)
            ? Lettering.Read(File.ReadAllBytes(mLetteringFile))
            : throw new ContentException($"a text is to be shown, but there are no letters: {mLetteringFile} is missing");
        set => mLettering = value;
    }

    /// <summary>The sheets of texts by name.</summary>
    public IReadOnlyDictionary<string, TextSheet> Sheets => mSheets;

    public InterfaceStyles Styles { get; private set; } = InterfaceStyles.None;

    /// <summary>Each screen is a template called "screen/title" and the like, which others can extend with what acts.</summary>
    private void LoadInterface(string folder)
    {
        string texts = Path.Combine(folder, "texts");
        if (Directory.Exists(texts))
            foreach (string path in Directory.GetFiles(texts, "*.csv")) mSheets[Path.GetFileNameWithoutExtension(path)] = new(new(folder, path), mMistakes);
        mLetteringFile = Path.Combine(folder, "interface", "lettering.json");
        string styles = Path.Combine(folder, "interface", "screens", "styles.json");
        if (!File.Exists(styles)) return;
        Styles = InterfaceStyles.Read(ContentNode.Read(new(folder, styles), mMistakes), mMistakes);
        foreach (string path in FilesOf(folder, Path.Combine("interface", "screens")))
        {
            var file = new ContentFile(folder, path);
            if (file.Bytes.AsSpan().IndexOf("\"elements\""u8) < 0) continue;         // the styles, and the places on maps
            string name = Path.GetFileNameWithoutExtension(path);
            Add(new Template($"screen/{name}", () => new ScreenBuilder(this, Styles, mMistakes).Read(name, ContentNode.Read(file, mMistakes))));
        }
    }
}
