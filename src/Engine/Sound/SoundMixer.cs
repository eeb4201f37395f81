namespace Corvane.Engine;

/// <summary>
/// Adds up all that sounds. The game sets its channels once a frame; the thread of a sound device asks for samples when it needs them,
/// so that music goes on through a long frame.
/// </summary>
public sealed class SoundMixer
{
    private const int CHANNELS = 64;
    private const int PIECE = 256;               // frames; strengths move in steps of this length
    private const double ECHO_SECONDS = 1.4;
    private const float ECHO_TAIL = 2;           // seconds until nothing is left of it

    private readonly MixerChannel[] mChannels = [.. Enumerable.Range(0, CHANNELS).Select(_ => new MixerChannel())];
    private readonly Reverb mRoom = new(ECHO_SECONDS);
    private readonly Bus mMusic = new(), mEffects = new(), mEcho = new();
    private Muffler mMufflerLeft, mMufflerRight;
    private float mEchoLeft;                     // seconds
    private float mStrength = 1, mLimiter = 1;

    internal float MasterGain { get; set; } = 1;

    /// <summary>What is higher is taken from the music; hertz.</summary>
    internal float MusicBelow { get; set; } = SoundMix.OPEN;
    /// <summary>The player has left the program for a while: nothing sounds, nothing goes on.</summary>
    internal bool IsAsleep { get; set; }

    private sealed class Bus
    {
        public readonly float[] Left = new float[PIECE], Right = new float[PIECE];

        public void Clear()
        {
            Array.Clear(Left);
            Array.Clear(Right);
        }
    }

    /// <summary>Takes the high tones away, twice.</summary>
    private struct Muffler
    {
        private float mFirst, mSecond;

        public float Next(float sample, float share)
        {
            mFirst += share * (sample - mFirst);
            return mSecond += share * (mFirst - mSecond);
        }
    }

    internal MixerChannel? FindFree()
    {
        foreach (var channel in mChannels)
            if (channel.IsFree) return channel;
        return null;
    }

    /// <summary>Fills a buffer with samples for left and right in turn, between -1 and 1.</summary>
    public void Fill(Span<float> samples)
    {
        for (; samples.Length > 0; samples = samples[Math.Min(samples.Length, 2 * PIECE)..]) FillPiece(samples[..Math.Min(samples.Length, 2 * PIECE)]);
    }

    private void FillPiece(Span<float> samples)
    {
        if (IsAsleep && mStrength == 0)
        {
            samples.Clear();
            return;
        }
        int frames = samples.Length / 2;
        mMusic.Clear();
        mEffects.Clear();
        mEcho.Clear();
        foreach (var channel in mChannels)
        {
            if (channel.IsFree) continue;
            var bus = channel.IsMusic ? mMusic : mEffects;
            channel.AddTo(bus.Left.AsSpan(0, frames), bus.Right.AsSpan(0, frames), mEcho.Left, mEcho.Right);
        }
        Muffle(frames);
        AddEcho(frames);
        float step = (IsAsleep ? -1f : 1f) / PIECE;
        for (int i = 0; i < frames; i++)
        {
            mStrength = Math.Clamp(mStrength + step, 0, 1);
            var (left, right) = (MasterGain * (mMusic.Left[i] + mEffects.Left[i]), MasterGain * (mMusic.Right[i] + mEffects.Right[i]));
            float strength = mStrength * Limit(left, right);
            (samples[2 * i], samples[2 * i + 1]) = (strength * left, strength * right);
        }
    }

    private void Muffle(int frames)
    {
        float share = MusicBelow >= SoundMix.OPEN ? 1 : 1 - MathF.Exp(-MathF.Tau * MusicBelow / SoundItem.RATE);
        for (int i = 0; i < frames; i++)
        {
            mMusic.Left[i] = mMufflerLeft.Next(mMusic.Left[i], share);
            mMusic.Right[i] = mMufflerRight.Next(mMusic.Right[i], share);
        }
    }

    private void AddEcho(int frames)
    {
        if (mEcho.Left.AsSpan(0, frames).ContainsAnyExcept(0)) mEchoLeft = ECHO_TAIL;
        if (mEchoLeft <= 0) return;
        mEchoLeft -= frames / (float)SoundItem.RATE;
        for (int i = 0; i < frames; i++)
        {
            var (left, right) = mRoom.Next(mEcho.Left[i], mEcho.Right[i]);
            mEffects.Left[i] += (float)left;
            mEffects.Right[i] += (float)right;
        }
    }

    /// <summary>The limiter: turns everything down at once for a peak that would be cut off, and slowly up again.</summary>
    private float Limit(float left, float right)
    {
        const float CEILING = 0.63f;                             // -4 dB: between the samples the wave rises up to 2 dB higher
        const float RECOVERY = 1 / (0.15f * SoundItem.RATE);     // for each frame: most of the way in 0.15 s
        mLimiter += (1 - mLimiter) * RECOVERY;
        float peak = Math.Max(Math.Abs(left), Math.Abs(right));
        if (peak * mLimiter > CEILING) mLimiter = CEILING / peak;
        return mLimiter;
    }
}
