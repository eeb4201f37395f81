namespace Corvane.Engine;

/// <summary>What all screens share: interface/screens/styles.json.</summary>
public sealed class InterfaceStyles
{
    private readonly Dictionary<string, TextStyle> mTexts = [];

    public static InterfaceStyles None { get; } = new();

    /// <summary>The pictures of &lt;sprite=0&gt;, &lt;sprite=1&gt; and so on, by name, for texts that have none of their own.</summary>
    public IReadOnlyList<string> Signs { get; private init; } = [];

    /// <summary>Drawings in which &lt;sprite name=x&gt; is looked for, when x isn't the full name of a picture.</summary>
    public IReadOnlyList<string> SignSheets { get; private init; } = [];

    /// <summary>The blank key that letters stand on: &lt;key=E&gt;.</summary>
    public string Key { get; private init; } = "";

    /// <summary>Whether a picture stands beside the blank key, in the same drawing.</summary>
    internal bool IsKey(Sprite? sprite) => sprite is not null && Key.LastIndexOf('/') is >= 0 and var end && sprite.Name.AsSpan().StartsWith(Key.AsSpan(0, end + 1));

    public IEnumerable<string> TextNames => mTexts.Keys;

    public TextStyle? FindText(string name) => mTexts.GetValueOrDefault(name);

    internal static InterfaceStyles Read(ContentNode file, Mistakes mistakes)
    {
        var styles = new InterfaceStyles { Signs = Texts("signs"), SignSheets = Texts("sign sheets"), Key = file["key"]?.Text ?? "" };
        foreach (ref readonly var member in (file["text"]?.Members ?? []).AsSpan()) styles.mTexts[member.Name] = TextStyle.Read(member.Value, mistakes);
        return styles;

        string[] Texts(string name) => Array.ConvertAll(file[name]?.Items ?? [], item => item.Text);
    }
}
