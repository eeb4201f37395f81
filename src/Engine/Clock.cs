namespace Corvane.Engine;

/// <summary>The clocks of the running world, in seconds.</summary>
public static class Clock
{
    /// <summary>Length of a fixed step, in scaled time.</summary>
    public const float FIXED_DELTA = 0.02f;
    /// <summary>A slower frame slows the game down instead of letting it leap.</summary>
    public const float LONGEST_FRAME = 0.1f;
    public const int FRAMES_PER_SECOND = 60;

    /// <summary>1 is normal speed. At 0 there are no fixed steps and <see cref="Delta"/> is 0; everything else goes on.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Delta time: the scaled length of this frame.</summary>
    public static float Delta { get; private set; }
    public static float UnscaledDelta { get; private set; }
    /// <summary>Scaled time since the world began.</summary>
    public static double Now { get; private set; }
    public static double UnscaledNow { get; private set; }
    public static int Frame { get; private set; }

    /// <summary>The number of the latest fixed step; never 0.</summary>
    internal static int Step { get; private set; } = 1;
    internal static bool IsStepping { get; private set; }
    /// <summary>How much of the time to the next fixed step has passed; 0 to 1.</summary>
    internal static float StepProgress => Math.Clamp((float)(sOwed / FIXED_DELTA), 0, 1);

    private static double sOwed;

    internal static void BeginFrame(float seconds)
    {
        Frame++;
        UnscaledDelta = Math.Clamp(seconds, 0, LONGEST_FRAME);
        Delta = UnscaledDelta * Scale;
        UnscaledNow += UnscaledDelta;
        Now += Delta;
        sOwed += Delta;
    }

    /// <summary>True as long as scaled time is left for another fixed step.</summary>
    internal static bool TakeFixedStep()
    {
        const double ROUNDING = 1e-5;            // 60 frames of 1/60 s must give exactly 50 steps
        IsStepping = Scale > 0 && sOwed >= FIXED_DELTA - ROUNDING;
        if (!IsStepping) return false;
        sOwed -= FIXED_DELTA;
        Step++;
        return true;
    }

    internal static void Reset()
    {
        (Scale, Delta, UnscaledDelta, Frame) = (1, 0, 0, 0);
        Now = UnscaledNow = sOwed = 0;
        (Step, IsStepping) = (1, false);
    }
}
