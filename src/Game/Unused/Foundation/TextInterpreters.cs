namespace vorel.Utils.Text;

/// <summary>Cuts a text into the pieces that are written one after the other.</summary>
public interface ITextInterpreter
{
    void Begin(string text);

    /// <summary>How many pieces there will be.</summary>
    int GetTextSize();

    /// <summary>Null at the end.</summary>
    string? GetNextFragmentToWrite();
}

/// <summary>Character by character.</summary>
public sealed class NormalTextInterpreter : ITextInterpreter
{
    private string mText = "";
    private int mCurrentIdx;

    public void Begin(string text) => (mText, mCurrentIdx) = (text, 0);

    public int GetTextSize() => mText.Length;

    public string? GetNextFragmentToWrite() => mCurrentIdx < mText.Length ? mText[mCurrentIdx++].ToString() : null;
}

/// <summary>Character by character, each together with the {tags} before it. Tags at the end come with the last character.</summary>
public sealed class ColoredTextInterpreter : ITextInterpreter
{
    private const char OPENING_COLOR_IDENTIFIER = '{', ENDING_COLOR_IDENTIFIER = '}';

    private string mText = "";
    private int mCurrentIdx;

    public void Begin(string text) => (mText, mCurrentIdx) = (text, 0);

    public int GetTextSize()
    {
        int size = 0;
        for (int at = AfterTags(0); at < mText.Length; at = AfterTags(at + 1)) size++;
        return size;
    }

    public string? GetNextFragmentToWrite()
    {
        int from = mCurrentIdx, character = AfterTags(from);
        if (character >= mText.Length) return null;
        mCurrentIdx = character + 1;
        if (AfterTags(mCurrentIdx) >= mText.Length) mCurrentIdx = mText.Length;
        return mText[from..mCurrentIdx];
    }

    private int AfterTags(int at)
    {
        while (at < mText.Length && mText[at] is OPENING_COLOR_IDENTIFIER or ENDING_COLOR_IDENTIFIER)
        {
            int end = mText.IndexOf(ENDING_COLOR_IDENTIFIER, at);
            at = end < 0 ? mText.Length : end + 1;
        }
        return at;
    }
}
