using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>A wave file with 16 bits a sample, for ears and for the tools that measure.</summary>
public sealed class WaveFile : IDisposable
{
    private const int HEAD_BYTES = 44, BITS = 16;

    private readonly FileStream mStream;
    private readonly int mChannels;

    public WaveFile(string path, int channels)
    {
        (mStream, mChannels) = (File.Create(path), channels);
        mStream.Position = HEAD_BYTES;
    }

    /// <summary>Adds samples between -1 and 1, those of each channel in turn.</summary>
    public void Write(ReadOnlySpan<float> samples)
    {
        Span<short> words = new short[samples.Length];
        for (int i = 0; i < samples.Length; i++) words[i] = (short)MathF.Round(samples[i] * short.MaxValue);
        mStream.Write(MemoryMarshal.AsBytes(words));
    }

    /// <summary>Both sides together, of a file that was written here.</summary>
    public static float[] ReadMono(string path)
    {
        byte[] file = File.ReadAllBytes(path);
        int channels = BitConverter.ToInt16(file, 22);
        return [.. MemoryMarshal.Cast<byte, short>(file.AsSpan(HEAD_BYTES)).ToArray().Chunk(channels).Select(frame => frame.Sum(sample => sample) / (float)(channels * short.MaxValue))];
    }

    /// <summary>Only now is the length known that stands at the beginning.</summary>
    public void Dispose()
    {
        int bytes = (int)(mStream.Length - HEAD_BYTES), frameBytes = mChannels * BITS / 8;
        static int Word(ReadOnlySpan<byte> letters) => BitConverter.ToInt32(letters);
        int[] head =
        [
            Word("RIFF"u8), HEAD_BYTES - 8 + bytes, Word("WAVE"u8),
            Word("fmt "u8), 16, 1 | mChannels << 16, SoundItem.RATE, SoundItem.RATE * frameBytes, frameBytes | BITS << 16,
            Word("data"u8), bytes,
        ];
        mStream.Position = 0;
        mStream.Write(MemoryMarshal.AsBytes<int>(head));
        mStream.Dispose();
    }
}
