namespace Corvane.Engine;

/// <summary>How a movement is spread over its time: In starts slowly, Out ends slowly, InOut does both.</summary>
public enum Ease : byte
{
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce,
    /// <summary>Shoots past the end once and settles.</summary>
    Spring,
}

public static class Easing
{
    private const float OVERSHOOT = 1.70158f;      // InBack leans back by a tenth of the way

    // The In form of each family, in the order of the names above; the other two are the same curve, turned round.
    private static readonly Func<float, float>[] sStarts =
    [
        t => 1 - MathF.Cos(t * MathF.PI / 2),
        t => t * t,
        t => t * t * t,
        t => t * t * t * t,
        t => t * t * t * t * t,
        t => t <= 0 ? 0 : MathF.Pow(2, 10 * t - 10),
        t => 1 - MathF.Sqrt(1 - t * t),
        t => t * t * ((OVERSHOOT + 1) * t - OVERSHOOT),
        t => t <= 0 ? 0 : t >= 1 ? 1 : -MathF.Pow(2, 10 * t - 10) * MathF.Sin((10 * t - 10.75f) * MathF.Tau / 3),
        t => 1 - Bounced(1 - t),
    ];

    /// <summary>How much of the way is done after this share of the time; 0 at 0 and 1 at 1.</summary>
    public static float At(this Ease ease, float time)
    {
        float t = Math.Clamp(time, 0, 1);
        if (ease == Ease.Linear) return t;
        if (ease == Ease.Spring) return 1 - MathF.Pow(1 - t, 4) * MathF.Cos(2.5f * MathF.PI * t);
        int place = (int)ease - 1;
        var start = sStarts[place / 3];
        return (place % 3) switch
        {
            0 => start(t),
            1 => 1 - start(1 - t),
            _ => t < 0.5f ? start(2 * t) / 2 : 1 - start(2 - 2 * t) / 2,
        };
    }

    // A ball that falls to 1 and jumps three times, each hop half as long as the one before.
    private static float Bounced(float t)
    {
        const float FALL = 4 / 11f;
        if (t < FALL) return Hop(t, 0, 0);
        if (t < 2 * FALL) return Hop(t, 1.5f * FALL, 0.75f);
        if (t < 2.5f * FALL) return Hop(t, 2.25f * FALL, 0.9375f);
        return Hop(t, 2.625f * FALL, 0.984375f);

        static float Hop(float t, float middle, float top) => (t - middle) * (t - middle) / (FALL * FALL) + top;
    }
}
