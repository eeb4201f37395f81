namespace Corvane.Engine;

// What all texts share.
public sealed partial class UiSystem
{
    private readonly HashSet<string> mMissingSigns = [];
    private LetterTexture? mLetters;
    private (InterfaceStyles Styles, Sprite? Picture) mKey;

    internal LetterTexture Letters => mLetters ??= new();
    internal TextBlock Measuring { get; } = new();

    internal Sprite? KeyPicture
    {
        get
        {
            var styles = World.Content.Styles;
            if (mKey.Styles != styles) mKey = (styles, World.Content.FindSprite(styles.Key));
            return mKey.Picture;
        }
    }

    internal Sprite? FindSign(ReadOnlySpan<char> name, UiText text)
    {
        var (content, styles) = (World.Content, World.Content.Styles);
        string wanted = TextBlock.IsNumber(name, out int number) && number < styles.Signs.Count ? styles.Signs[number] : name.ToString();
        if (content.FindSign(wanted) is { } sign) return sign;
        if (mMissingSigns.Add(wanted)) Log.Warning($"the text of \"{text.Name}\" wants a picture \"{wanted}\" that doesn't exist");
        return null;
    }
}
