namespace Corvane.Engine;

/// <summary>
/// A picture for the GPU, premultiplied, four bytes a pixel. Its pixels come from a file of the built content, or are written by us
/// (letters, minimap). The engine never touches the GPU; the window uploads what it needs when it first draws it.
/// </summary>
public sealed class Texture
{
    private static int sNextId;

    public Texture(int width, int height, string? file = null)
    {
        (Width, Height, File) = (width, height, file);
        if (file is null) Pixels = new byte[width * height * 4];
    }

    public int Id { get; } = Interlocked.Increment(ref sNextId);
    public int Width { get; }
    public int Height { get; }
    /// <summary>Where the pixels are read from when first drawn; null for textures that we write.</summary>
    public string? File { get; }
    public byte[]? Pixels { get; }
    public bool Repeats { get; init; }

    /// <summary>Rows that were written since the window last looked.</summary>
    public (int From, int To) ChangedRows { get; private set; }

    public void Changed(int fromRow, int toRow) =>
        ChangedRows = ChangedRows.To == 0 ? (fromRow, toRow) : (Math.Min(ChangedRows.From, fromRow), Math.Max(ChangedRows.To, toRow));

    public void Uploaded() => ChangedRows = default;
}
