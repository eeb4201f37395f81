namespace Corvane.Engine;

// What all texts share.
public sealed partial class UiSystem
{
    private readonly HashSet<string> mMissingSigns = [];
    private LetterTexture? mLetters;
    private Lettering? mLettering;

    /// <summary>The letters of all texts.</summary>
    public Lettering Lettering
    {
        get => mLettering ?? throw new InvalidOperationException("a text is shown before the letters were read: set World.Ui.Lettering first");
        set => mLettering = value;
    }

    /// <summary>The blank key that letters stand on: &lt;key=E&gt;.</summary>
    public Sprite? KeyPicture { get; set; }

    /// <summary>The pictures of &lt;sprite=0&gt;, &lt;sprite=1&gt; and so on, for texts that have none of their own.</summary>
    public IReadOnlyList<Sprite> Signs { get; set; } = [];

    /// <summary>Drawings in which &lt;sprite name=x&gt; is looked for, when x isn't the full name of a picture.</summary>
    public IReadOnlyList<string> SignSheets { get; set; } = [];

    internal LetterTexture Letters => mLetters ??= new();
    internal TextBlock Measuring { get; } = new();

    internal Sprite? FindSign(ReadOnlySpan<char> name, UiText text)
    {
        if (TextBlock.IsNumber(name, out int number) && number < Signs.Count) return Signs[number];
        string wanted = name.ToString();
        if (World.Content.FindSprite(wanted) is { } sprite) return sprite;
        foreach (string sheet in SignSheets)
            if (World.Content.FindSprite($"{sheet}/{wanted}") is { } found) return found;
        if (mMissingSigns.Add(wanted)) Log.Warning($"the text of \"{text.Name}\" wants a picture \"{wanted}\" that doesn't exist");
        return null;
    }
}
