namespace Corvane.Content.Sound;

/// <summary>One stroke of a layer: a source through its filters and its envelope.</summary>
internal static class Stroke
{
    private const int BLOCK = 32;                // pitch, filters and strength move in steps of this many samples
    private const double SEAM = 0.25;            // seconds, over which the end of a loop blends into its start

    /// <summary>The factor moves all frequencies. With a loop, the tone goes on for its whole length, and a seam longer.</summary>
    public static float[] Render(Layer layer, double factor, double seconds, double loop, Chance chance)
    {
        var cycle = new Cycle(loop);
        double length = loop > 0 ? loop + SEAM : seconds;
        var samples = new float[(int)(length * Signal.RATE)];
        var source = Source.For(layer, cycle, chance);
        Filter high = new(), low = new(), band = new();
        Drift wander = new(chance), gust = new(chance);
        double strength = 0, drive = Signal.Gain(layer.Drive);

        for (int start = 0; start < samples.Length; start += BLOCK)
        {
            double time = (double)start / Signal.RATE, place = time / length;
            double bend = factor;
            if (layer.Wander is [var pace, var reach]) bend *= Signal.Ratio(reach * wander.At(time * pace));
            if (layer.High is { } from) high.Tune(from.Slide(place) * bend);
            if (layer.Low is { } to) low.Tune(to.Slide(place) * bend);
            if (layer.Band is { } center) band.Tune(center.Slide(place) * bend, layer.Q);
            source.Steer(layer.Pitch.Slide(place) * layer.Bend.Slide(place) * bend, Vibrato(time), place);

            double next = Strength(time + (double)BLOCK / Signal.RATE);
            double step = (next - strength) / BLOCK;
            for (int i = start; i < Math.Min(start + BLOCK, samples.Length); i++)
            {
                double x = source.Next();
                if (layer.High != null) x = high.Next(x).High;
                if (layer.Band != null) x = band.Next(x).Band;
                if (layer.Low != null) x = low.Next(x).Low;
                if (layer.Drive > 0) x = Math.Tanh(x * drive);
                samples[i] = (float)(x * strength);
                strength += step;
            }
        }
        return samples;

        double Vibrato(double time) => layer.Vibrato is [var rate, var depth, .. var onset]
            ? 1 + 0.06 * depth * Math.Sin(Math.Tau * cycle.Fit(rate) * time) * (onset is [var full] ? Math.Min(1, time / full) : 1)
            : 1;

        double Strength(double time)
        {
            double place = Math.Min(1, time / length), left = Math.Max(0, length - time);
            double value = loop > 0
                ? Blend(Math.Min(1, Math.Min(time, left) / SEAM))
                : Math.Min(1, time / layer.Attack) * Math.Min(1, left / layer.Release);
            if (layer.Shape is { } shape) value *= shape.At(place);
            else if (loop == 0 && !layer.Hold) value *= Math.Pow(1 - place, layer.Fade);
            if (layer.Tremolo is [var rate, var depth]) value *= 1 - depth * (1 - Math.Cos(Math.Tau * cycle.Fit(rate) * time)) / 2;
            if (layer.Gust is [var pace, var reach]) value *= 1 - reach * (1 + gust.At(time * pace)) / 2;
            return value;
        }

        // Tones meet in step and blend evenly; noise doesn't, and would sag in the middle.
        double Blend(double ramp) => layer.Wave is Wave.Noise or Wave.Dust ? Math.Sqrt(ramp) : ramp;
    }
}
