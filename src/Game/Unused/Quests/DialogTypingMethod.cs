using vorel.Utils.Typing;

/// <summary>Lets a typing behaviour write into a plain text.</summary>
public sealed class DialogTypingMethod(UiText text) : ITypingMethod
{
    public void Type(char charToType) => text.Text += charToType;
    public void TypeAllString(string stringToType) => text.Text = stringToType;
}
