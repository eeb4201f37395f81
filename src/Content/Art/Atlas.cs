using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Corvane.Content.Art;

/// <summary>Where a picture lies: its page, the pixels there, and how far they are from the picture's 0 0 (<see cref="Painting"/>).</summary>
internal sealed record Placed(string Page, int PageWidth, int PageHeight, int X, int Y, int Width, int Height, int Left, int Top, int Edge);

/// <summary>
/// Paints the pictures of one drawing onto pages of its own, so that a scene holds only what it shows. Pictures that were painted by an
/// earlier build are taken from its pages; if all of them are there, nothing is done at all.
/// </summary>
internal sealed class Atlas(string name, string folder, ArtCache memory)
{
    private const int LONGEST_SIDE = 4096, SIDE_STEP = 4;        // pixels

    /// <param name="painted">Is called after each picture that had to be painted.</param>
    public void Build(IReadOnlyCollection<Picture> pictures, Action painted)
    {
        var wanted = pictures.DistinctBy(p => p.Key).ToArray();
        if (memory.Holds(name, wanted)) return;

        OldPages old = new(folder);
        var paintings = new Painting[wanted.Length];
        Parallel.For(0, wanted.Length, i =>
        {
            if (memory.Find(name, wanted[i]) is { } placed) paintings[i] = old.Take(placed);
            else
            {
                paintings[i] = Painter.Paint(wanted[i]);
                painted();
            }
        });
        var (width, spots, heights) = Pack([.. paintings.Select(p => (p.Width, p.Height))]);
        string[] files = [.. heights.Select((height, page) => WritePage(width, height, Enumerable.Range(0, spots.Length).Where(i => spots[i].Page == page)
            .Select(i => (spots[i].X, spots[i].Y, paintings[i]))))];
        memory.Remember(name, wanted.Select((picture, i) =>
        {
            var (spot, p) = (spots[i], paintings[i]);
            return (picture, new Placed(files[spot.Page], width, heights[spot.Page], spot.X, spot.Y, p.Width, p.Height, p.Left, p.Top, p.Edge));
        }));
    }

    /// <summary>Tries many widths, and takes the one that wastes least.</summary>
    private static (int Width, AtlasPacker.Spot[] Spots, int[] Heights) Pack((int Width, int Height)[] sizes)
    {
        int widest = Math.Max(1, sizes.Max(size => size.Width));
        double square = Math.Sqrt(sizes.Sum(size => (double)size.Width * size.Height));
        int fewest = StepsTo(widest), most = StepsTo(Math.Max(widest * 2 + SIDE_STEP, square * 2));
        return Enumerable.Range(fewest, most - fewest + 1)
            .Select(steps => (Width: steps * SIDE_STEP, Packed: AtlasPacker.Pack(steps * SIDE_STEP, LONGEST_SIDE, sizes)))
            .Select(tried => (tried.Width, tried.Packed.Spots, Heights: tried.Packed.PageHeights))
            .MinBy(tried => (tried.Heights.Length, tried.Width * tried.Heights.Sum()));
    }

    private static int StepsTo(double width) => (int)Math.Ceiling(Math.Min(LONGEST_SIDE, width) / SIDE_STEP);

    /// <summary>Named after what it shows, so that a game which runs meanwhile never finds other pictures there.</summary>
    private string WritePage(int width, int height, IEnumerable<(int X, int Y, Painting Painting)> paintings)
    {
        byte[] pixels = new byte[width * height * 4];
        foreach (var (x, y, painting) in paintings)
            for (int row = 0; row < painting.Height; row++)
                painting.Pixels.AsSpan(row * painting.Width * 4, painting.Width * 4).CopyTo(pixels.AsSpan(((y + row) * width + x) * 4));
        byte[] packed = PackedPixels.Pack(MemoryMarshal.Cast<byte, uint>(pixels), width);
        string file = $"{name}-{Convert.ToHexStringLower(SHA256.HashData(packed), 0, 6)}.page";
        File.WriteAllBytes(Path.Combine(folder, file), packed);
        return file;
    }

    /// <summary>Pages of the build before, read when something of them is still good.</summary>
    private sealed class OldPages(string folder)
    {
        private readonly Dictionary<string, uint[]> mPixels = [];

        public Painting Take(Placed place)
        {
            uint[]? page;
            lock (mPixels)
                if (!mPixels.TryGetValue(place.Page, out page))
                {
                    mPixels[place.Page] = page = new uint[place.PageWidth * place.PageHeight];
                    PackedPixels.Unpack(File.ReadAllBytes(Path.Combine(folder, place.Page)), page, place.PageWidth);
                }
            byte[] pixels = new byte[place.Width * place.Height * 4];
            for (int row = 0; row < place.Height; row++)
                MemoryMarshal.AsBytes(page.AsSpan((place.Y + row) * place.PageWidth + place.X, place.Width)).CopyTo(pixels.AsSpan(row * place.Width * 4));
            return new(place.Width, place.Height, place.Left, place.Top, place.Edge, pixels);
        }
    }
}
