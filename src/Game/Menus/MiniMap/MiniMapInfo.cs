using System.Text;

/// <summary>Where the hero has been: one byte for each of 512 x 512 points of the level, south row first, and its text in a save.</summary>
public sealed class MiniMapInfo
{
    public const int TEXTURE_RESOLUTION = 512;
    public const byte HIDDEN = 0, UNCOVERED = 0xFF;

    private const int LENGTH = TEXTURE_RESOLUTION * TEXTURE_RESOLUTION;

    private readonly AreaData? mArea;

    /// <summary>A first visit is stored at once, all hidden. Developer scenes are no area, and store nothing.</summary>
    public MiniMapInfo(AreaData? area)
    {
        mArea = area;
        string? stored = area is null ? null : GameStateManager.ActiveGameState?.TryGetMiniMapInformation(area)?.TextureBytesCompressed;
        Mask = stored is not null && DecompressRLE(stored) is { Length: LENGTH } bytes ? bytes : new byte[LENGTH];
        if (stored is null) HandleEvtBeganSave();
    }

    public byte[] Mask { get; }

    public static int GetIndexByPos(float x, float y) => (int)MathF.Round(x) + (int)MathF.Round(y) * TEXTURE_RESOLUTION;

    public static (int X, int Y) GetPosByIndex(int index) => (index % TEXTURE_RESOLUTION, index / TEXTURE_RESOLUTION);

    public void HandleEvtBeganSave()
    {
        if (mArea is not null) GameStateManager.ActiveGameState?.SetMiniMapInformation(mArea, CompressRLE(Mask));
    }

    /// <summary>Runs of "a" for hidden and "b" for any other byte, each after its length unless that is 1: 00 00 00 FF is "3ab".</summary>
    public static string CompressRLE(ReadOnlySpan<byte> bytes)
    {
        var text = new StringBuilder();
        while (bytes.Length > 0)
        {
            bool isHidden = bytes[0] == HIDDEN;
            int count = (isHidden ? bytes.IndexOfAnyExcept(HIDDEN) : bytes.IndexOf(HIDDEN)) is >= 0 and var end ? end : bytes.Length;
            if (count > 1) text.Append(count);
            text.Append(isHidden ? 'a' : 'b');
            bytes = bytes[count..];
        }
        return text.ToString();
    }

    /// <summary>Digits after the last letter are dropped. Empty when the text asks for more than a mask holds.</summary>
    public static byte[] DecompressRLE(string text)
    {
        var (bytes, length) = (new byte[LENGTH], 0);
        for (int at = 0, from = 0; at < text.Length; at++)
        {
            if (char.IsAsciiDigit(text[at])) continue;
            int count = int.TryParse(text.AsSpan(from, at - from), out int written) ? written : 1;
            if (count > LENGTH - length) return [];
            bytes.AsSpan(length, count).Fill(text[at] == 'a' ? HIDDEN : UNCOVERED);
            (length, from) = (length + count, at + 1);
        }
        return length == LENGTH ? bytes : bytes[..length];
    }
}
