namespace Corvane.Content.Sound;

/// <summary>Takes up strokes and notes. The tape of a loop is a ring: what rings on at its end is heard at its start.</summary>
internal sealed class Tape(int channels, double seconds, bool ring)
{
    private const float FREE = 0.6f;             // samples up to here stay as they are;
    private const float REST = 0.29f;            // higher peaks share the rest

    public float[][] Channels { get; private set; } =
        [.. Enumerable.Range(0, channels).Select(_ => new float[(int)Math.Round(seconds * Signal.RATE)])];

    /// <summary>Pan runs from -1, left, to 1, right.</summary>
    public void Add(float[] samples, double at, double gain, double pan)
    {
        AddTo(0, samples, at, gain * (Channels.Length == 1 ? 1 : Math.Sqrt(1 - pan)));
        if (Channels.Length > 1) AddTo(1, samples, at, gain * Math.Sqrt(1 + pan));
    }

    public void AddTo(int channel, float[] samples, double at, double gain)
    {
        float[] target = Channels[channel];
        int place = (int)(at * Signal.RATE);
        for (int done = 0; done < samples.Length && (ring || place < target.Length); place = 0)
        {
            place %= target.Length;
            int count = Math.Min(samples.Length - done, target.Length - place);
            Span<float> heard = target.AsSpan(place, count), added = samples.AsSpan(done, count);
            for (int i = 0; i < heard.Length; i++) heard[i] += added[i] * (float)gain;
            done += count;
        }
    }

    /// <summary>Plays a tape in a room and adds what comes back from its walls.</summary>
    public void AddRoom(Tape dry, double amount, double length)
    {
        var room = new Reverb(length);
        for (int round = ring ? 0 : 1; round < 2; round++)       // a ring's room is still full of its end
            for (int i = 0; i < Channels[0].Length; i++)
            {
                var (left, right) = room.Next(dry.Channels[0][i], dry.Channels[^1][i]);
                if (round == 0) continue;
                Channels[0][i] += (float)(amount * left);
                if (Channels.Length > 1) Channels[1][i] += (float)(amount * right);
            }
    }

    /// <summary>Brings the tape to a loudness, rounds off peaks, and cuts the silence at the end of a single sound.</summary>
    public void Finish(double decibels)
    {
        for (int round = 0; round < 4; round++)                  // rounding off costs a little loudness
        {
            double gain = Signal.Gain(decibels) / (ring ? Loudness.Whole(Channels) : Loudness.Loudest(Channels));
            if (Math.Abs(gain - 1) < 0.01) break;
            foreach (float[] channel in Channels)
                for (int i = 0; i < channel.Length; i++) channel[i] = Round((float)gain * channel[i]);
        }
        if (ring) return;
        int end = Channels.Max(channel => Array.FindLastIndex(channel, sample => Math.Abs(sample) > 0.001f)) + 1;
        int fade = Math.Min(end, Signal.RATE / 200);
        Channels = [.. Channels.Select(channel => channel[..end])];
        foreach (float[] channel in Channels)
            for (int i = 0; i < fade; i++) channel[end - 1 - i] *= (float)i / fade;
    }

    private static float Round(float sample)
    {
        float over = Math.Abs(sample) - FREE;
        return over <= 0 ? sample : MathF.CopySign(FREE + REST * MathF.Tanh(over / REST), sample);
    }

    public void Save(string path)
    {
        int width = Channels.Length;
        var samples = new float[width * Channels[0].Length];
        for (int i = 0; i < samples.Length; i++) samples[i] = Channels[i % width][i / width];
        using var file = new WaveFile(path, width);
        file.Write(samples);
    }
}
