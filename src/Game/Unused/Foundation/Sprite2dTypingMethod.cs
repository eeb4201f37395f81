/*
 * Shows typed characters in a UiText, adding each to the end or replacing everything.
 */
using vorel.Utils.Typing;

namespace vorel.sprites2d;

public sealed class Sprite2dTypingMethod(UiText textMesh) : ITypingMethod
{
    public void Type(char charToType) => textMesh.Text += charToType;
    public void TypeAllString(string stringToType) => textMesh.Text = stringToType;
}
