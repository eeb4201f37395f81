using System.IO.Compression;
using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>
/// Texture pages on disk. Nearly every pixel of drawn art repeats its neighbour above or to the left, so a page is written as runs
/// of those two and the few pixels between them, and the whole is then deflated. A page of 4096 x 4096 is read in about 25 ms.
/// </summary>
public static class PackedPixels
{
    private const int ABOVE = 0, LEFT = 1, NEW = 2;

    /// <param name="pixels">Row by row from the top; what stands in them doesn't matter.</param>
    public static byte[] Pack(ReadOnlySpan<uint> pixels, int width)
    {
        List<byte> runs = [];
        List<uint> fresh = [];
        for (int at = 0; at < pixels.Length;)
        {
            int above = Above(pixels, at, width), left = at == 0 ? 0 : Run(pixels[at..], pixels[at - 1]);
            if (above > 0 && above >= left) AddRun(runs, above, ABOVE);
            else if (left > 0) AddRun(runs, left, LEFT);
            else
            {
                int first = at;
                do fresh.Add(pixels[at++]);
                while (at < pixels.Length && pixels[at] != PixelAbove(pixels, at, width) && pixels[at] != pixels[at - 1]);
                AddRun(runs, at - first, NEW);
                continue;
            }
            at += Math.Max(above, left);
        }
        using MemoryStream packed = new();
        packed.Write(BitConverter.GetBytes(runs.Count));
        packed.Write(BitConverter.GetBytes(fresh.Count));
        using (DeflateStream deflated = new(packed, CompressionLevel.Optimal))
        {
            deflated.Write(CollectionsMarshal.AsSpan(runs));
            deflated.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(fresh)));
        }
        return packed.ToArray();
    }

    /// <param name="to">As many pixels as were packed.</param>
    public static void Unpack(byte[] packed, Span<uint> to, int width)
    {
        byte[] runs = new byte[BitConverter.ToInt32(packed, 0)];
        uint[] fresh = new uint[BitConverter.ToInt32(packed, 4)];
        using (DeflateStream deflated = new(new MemoryStream(packed, 8, packed.Length - 8), CompressionMode.Decompress))
        {
            deflated.ReadExactly(runs);
            deflated.ReadExactly(MemoryMarshal.AsBytes(fresh.AsSpan()));
        }
        int at = 0, next = 0;
        for (int i = 0; i < runs.Length;)
        {
            var (length, kind) = ReadRun(runs, ref i);
            var run = to.Slice(at, length);
            if (kind == ABOVE) CopyAbove(to, at, length, width);
            else if (kind == LEFT) run.Fill(to[at - 1]);
            else
            {
                fresh.AsSpan(next, length).CopyTo(run);
                next += length;
            }
            at += length;
        }
        if (at != to.Length) throw new InvalidDataException($"holds {at} pixels instead of {to.Length}");
    }

    // A run may be longer than a row and then repeats what it has just written.
    private static void CopyAbove(Span<uint> pixels, int at, int length, int width)
    {
        while (length > 0)
        {
            int part = Math.Min(length, at < width ? width - at : width);
            if (at < width) pixels.Slice(at, part).Clear();
            else pixels.Slice(at - width, part).CopyTo(pixels[at..]);
            at += part;
            length -= part;
        }
    }

    /// <summary>Above the first row everything is clear.</summary>
    private static uint PixelAbove(ReadOnlySpan<uint> pixels, int at, int width) => at < width ? 0 : pixels[at - width];

    private static int Above(ReadOnlySpan<uint> pixels, int at, int width)
    {
        int length = 0;
        if (at < width)
        {
            length = Run(pixels[at..width], 0);
            if (at + length < width) return length;
        }
        return length + pixels[(at + length)..].CommonPrefixLength(pixels[(at + length - width)..]);
    }

    private static int Run(ReadOnlySpan<uint> pixels, uint colour)
    {
        int end = pixels.IndexOfAnyExcept(colour);
        return end < 0 ? pixels.Length : end;
    }

    /// <summary>Seven bits a byte, the lowest first; the kind takes the lowest two.</summary>
    private static void AddRun(List<byte> runs, int length, int kind)
    {
        uint value = (uint)length << 2 | (uint)kind;
        for (; value >= 128; value >>= 7) runs.Add((byte)(value | 128));
        runs.Add((byte)value);
    }

    private static (int Length, int Kind) ReadRun(byte[] runs, ref int at)
    {
        uint value = 0;
        int shift = 0;
        byte part;
        do
        {
            part = runs[at++];
            value |= (uint)(part & 127) << shift;
            shift += 7;
        }
        while (part >= 128);
        return ((int)(value >> 2), (int)(value & 3));
    }
}
