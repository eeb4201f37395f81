namespace Corvane.Engine;

/// <summary>
/// A picture for the GPU, premultiplied, four bytes a pixel, top row first. Its pixels come from a file of the built content, or
/// are written by us (letters, minimap). The engine never touches the GPU; the window uploads what it needs when it first draws it.
/// </summary>
public sealed class Texture
{
    private static int sNextId;

    public Texture(int width, int height, string? file = null)
    {
        (Width, Height, File) = (width, height, file);
        if (file is null) Pixels = new byte[width * height * 4];
    }

    /// <summary>A single white point, for areas of one colour.</summary>
    public static Texture White { get; } = MakeWhite();

    public int Id { get; private set; } = Interlocked.Increment(ref sNextId);
    public int Width { get; private set; }
    public int Height { get; private set; }
    /// <summary>Where the pixels are read from when first drawn; null for textures that we write.</summary>
    public string? File { get; }
    public byte[]? Pixels { get; private set; }
    public bool Repeats { get; init; }

    /// <summary>Rows that were written since the window last looked.</summary>
    public (int From, int To) ChangedRows { get; private set; }

    /// <summary>Tells the window to fetch these rows again, the last one not included.</summary>
    public void Changed(int fromRow, int toRow) =>
        ChangedRows = ChangedRows.To == 0 ? (fromRow, toRow) : (Math.Min(ChangedRows.From, fromRow), Math.Max(ChangedRows.To, toRow));

    /// <summary>Whoever shows this written texture shows another one from now on.</summary>
    public void Become(Texture other) => (Id, Width, Height, Pixels, ChangedRows) = (other.Id, other.Width, other.Height, other.Pixels, default);

    public void Uploaded() => ChangedRows = default;

    /// <summary>Fetches the pixels from the file, for whoever uploads them.</summary>
    public void ReadFile(Span<uint> to) => PackedPixels.Unpack(System.IO.File.ReadAllBytes(File!), to, Width);

    private static Texture MakeWhite()
    {
        var white = new Texture(1, 1);
        white.Pixels.AsSpan().Fill(255);
        return white;
    }
}
