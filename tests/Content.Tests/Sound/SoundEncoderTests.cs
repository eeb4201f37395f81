using Corvane.Content.Sound;

namespace Corvane.Content.Tests.Sound;

public sealed class SoundEncoderTests
{
    private const int RATE = SoundItem.RATE;

    private static float Tone(int i, float hertz) => MathF.Sin(MathF.Tau * hertz * i / RATE);

    private static float[] Make(float seconds, Func<int, float> sample) => [.. Enumerable.Range(0, (int)(seconds * RATE)).Select(sample)];

    /// <summary>Through the encoder and back.</summary>
    private static (float[] Left, float[] Right, int Bytes) Replay(bool loops, params float[][] channels)
    {
        byte[] data = SoundEncoder.Encode(channels, loops);
        var decoder = new SoundDecoder();
        decoder.Open(data, 0, channels.Length);
        List<float> left = [], right = [];
        while (left.Count < channels[0].Length)
        {
            decoder.Next();
            left.AddRange(decoder.Left);
            right.AddRange(decoder.Right);
        }
        return ([.. left[..channels[0].Length]], [.. right[..channels[0].Length]], data.Length);
    }

    /// <summary>How far the noise lies below the sound, in decibels.</summary>
    private static double Distance(ReadOnlySpan<float> original, ReadOnlySpan<float> replayed)
    {
        double sound = 0, noise = 0;
        for (int i = 0; i < original.Length; i++)
        {
            sound += Math.Pow(original[i], 2);
            noise += Math.Pow(original[i] - replayed[i], 2);
        }
        return 10 * Math.Log10(sound / noise);
    }

    [Fact]
    public void Chords_on_both_sides_come_back_clean_at_a_tenth_of_their_size()
    {
        float[] left = Make(2, i => 0.3f * Tone(i, 220) + 0.2f * Tone(i, 554)), right = Make(2, i => 0.3f * Tone(i, 220) + 0.1f * Tone(i, 1760));
        var (replayedLeft, replayedRight, bytes) = Replay(true, left, right);
        Assert.InRange(Distance(left, replayedLeft), 20, 100);
        Assert.InRange(Distance(right, replayedRight), 20, 100);
        Assert.InRange(bytes, 1000, 2 * sizeof(short) * left.Length / 10);
    }

    [Fact]
    public void It_stays_quiet_before_a_blow()
    {
        const int BLOW = 30_000;
        var chance = new Random(1);
        float[] knock = Make(1, i => i < BLOW ? 0 : MathF.Exp(-(i - BLOW) / 2000f) * (chance.NextSingle() - 0.5f));
        float[] replayed = Replay(false, knock).Left;
        Assert.InRange(Distance(knock, replayed), 7, 100);
        Assert.InRange(replayed[..(BLOW - 200)].Max(Math.Abs), 0, 0.02f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(511)]
    [InlineData(512)]
    [InlineData(513)]
    public void Any_length_and_any_strength_can_be_stored(int frames)
    {
        var chance = new Random(frames);
        float[] loud = [.. Enumerable.Range(0, frames).Select(_ => chance.Next(2) * 2f - 1)];
        float[] replayed = Replay(false, loud).Left;
        if (frames > 0) Assert.InRange(Distance(loud, replayed), 5, 100);
    }
}
