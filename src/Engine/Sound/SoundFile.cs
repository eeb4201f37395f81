namespace Corvane.Engine;

/// <summary>
/// A stored sound: "fingerprint, number of takes", for each take "frames, bytes", then the takes. The fingerprint is that of its
/// definition, so that the content build renders only what has changed.
/// </summary>
internal sealed class SoundFile
{
    public const string EXTENSION = ".sound";

    private readonly int[] mStarts;

    public ulong Fingerprint { get; }
    public int[] Frames { get; }
    public byte[] Data { get; }

    /// <summary>Where a take begins in the data.</summary>
    public int StartOf(int take) => mStarts[take];

    public SoundFile(string path)
    {
        Data = File.ReadAllBytes(path);
        using var reader = new BinaryReader(new MemoryStream(Data));
        Fingerprint = reader.ReadUInt64();
        int takes = reader.ReadInt32();
        if ((uint)takes > Data.Length) throw new InvalidDataException("its number of takes is wrong");
        Frames = new int[takes];
        mStarts = new int[Frames.Length];
        int start = sizeof(ulong) + sizeof(int) + 2 * sizeof(int) * Frames.Length;
        for (int take = 0; take < Frames.Length; take++)
        {
            Frames[take] = reader.ReadInt32();
            mStarts[take] = start;
            start += reader.ReadInt32();
        }
        if (start != Data.Length) throw new InvalidDataException("its length is wrong");
    }

    public static void Write(string path, ulong fingerprint, IReadOnlyList<(int Frames, byte[] Data)> takes)
    {
        using var writer = new BinaryWriter(File.Create(path));
        writer.Write(fingerprint);
        writer.Write(takes.Count);
        foreach (var (frames, data) in takes)
        {
            writer.Write(frames);
            writer.Write(data.Length);
        }
        foreach (var (_, data) in takes) writer.Write(data);
    }
}
