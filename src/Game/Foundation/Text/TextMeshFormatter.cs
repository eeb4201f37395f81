using static vorel.Utils.Library.Constants;

namespace vorel.Utils.Text;

/// <summary>The room that a text has, usually taken from the text that it replaces.</summary>
/// <param name="MaxLineLength">Units.</param>
public sealed record TextMeshFormatTemplate(int NumberOfLines, float MaxLineLength, Vector3 InitialScale);

/// <summary>Breaks a text into lines until it fits, and makes it smaller when that isn't enough. Words are never broken.</summary>
public static class TextMeshFormatter
{
    private const int SHRINKING_STEPS = 20;                  // of 5 % each; a text that still doesn't fit stays at the smallest

    public static TextMeshFormatTemplate GetTemplate(ITextMesh textMesh) =>
        new(textMesh.Text.GetNumberOfLines(), textMesh.WidthOf(textMesh.Text), textMesh.Scale);

    /// <summary>Writes a text into the room of another one, and returns it as it was broken.</summary>
    public static string FormatTextMeshFollowingTemplate(ITextMesh textMesh, string newText, TextMeshFormatTemplate template)
    {
        textMesh.Text = newText;
        textMesh.Scale = template.InitialScale;
        return FormatTextMesh(textMesh, template.NumberOfLines, template.MaxLineLength, setText: true);
    }

    /// <summary>Writes a text into the room of the present one.</summary>
    public static string FormatTextMeshFollowingTemplate(ITextMesh textMesh, string newText) =>
        FormatTextMeshFollowingTemplate(textMesh, newText, GetTemplate(textMesh));

    /// <param name="maxLines"><see cref="int.MaxValue"/> leaves the text as it is.</param>
    /// <param name="setText">Otherwise only the size of the text changes.</param>
    public static string FormatTextMesh(ITextMesh textMesh, int maxLines, float maxLineLength, bool setText)
    {
        string text = maxLines == int.MaxValue && maxLineLength >= 0 ? textMesh.Text : Fit(textMesh, maxLines, maxLineLength);
        textMesh.MaxChars = text.Length;
        if (setText) textMesh.Text = text;
        return text;
    }

    private static string Fit(ITextMesh textMesh, int maxLines, float maxLineLength)
    {
        var whole = textMesh.Scale;
        for (int step = 0; ; step++)
        {
            textMesh.Scale = whole * (1 - step / (float)SHRINKING_STEPS);
            char[] text = textMesh.Text.ToCharArray();
            if (TryBreak(text, CreateCharactersLengthDictionary(textMesh), maxLines, maxLineLength) || step == SHRINKING_STEPS - 1) return new(text);
        }
    }

    /// <summary>Turns blanks into line breaks where a line grows too long.</summary>
    private static bool TryBreak(char[] text, Dictionary<char, float> widths, int maxLines, float maxLineLength)
    {
        int lines = 1, lastBlank = -1;
        float lineWidth = 0;
        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] == Blank) lastBlank = i;
            if (text[i] != NewLine)
            {
                if (widths.TryGetValue(text[i], out float width)) lineWidth += width;
                else Log.Warning("Length not found for the character: " + text[i]);
                if (lineWidth <= maxLineLength) continue;
                if (lastBlank < 0) return false;
                i = lastBlank;
                text[i] = NewLine;
            }
            lines++;
            lineWidth = 0;
            lastBlank = -1;
        }
        return lines <= maxLines;
    }

    /// <summary>The width of each known character at the text's present scale, in units.</summary>
    public static Dictionary<char, float> CreateCharactersLengthDictionary(ITextMesh textMesh) =>
        CHARACTERS_STRING.ToDictionary(character => character, character => textMesh.WidthOf(character.ToString()));

    private static float WidthOf(this ITextMesh textMesh, string text) => textMesh.GetEstimatedMeshBoundsForString(text).Size.X;
}
