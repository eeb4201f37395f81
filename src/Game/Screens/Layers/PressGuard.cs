namespace vorel.Utils.LayerSystem;

/// <summary>
/// Says whether a press is meant for the page, card, line or question that has just come up. Some come up while the player strikes: presses
/// that follow on each other faster than anybody reads still belong to that, up to a limit.
/// </summary>
public sealed class PressGuard
{
    public const float HAMMERS_EVERY = 0.3f;                     // seconds
    private const float LONGEST_SERIES = 1.5f;                   // seconds
    private const float STRIKES_EVERY = 0.6f, LONGEST_COMBO = 2; // seconds; blows follow on each other more slowly than presses

    private static double sLastBlow;

    private double mHearsFrom, mHearsAtLatest, mExpectsBlowsUntil;
    private double mLastPress = double.NegativeInfinity;

    static PressGuard() => ProcessState.OnReset(() => sLastBlow = double.NegativeInfinity);

    /// <summary>In this frame, with any key, button, click or finger.</summary>
    public static bool IsAnythingPressed => World.Current.Input.AnyPressed || World.Current.Input.PointerPress == FingerPhase.Began;

    /// <summary>In this frame, with what answers a question.</summary>
    public static bool IsAnswerPressed =>
        World.Current.Input.PointerPress == FingerPhase.Began || ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND) || ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND);

    public bool HearsPresses => Clock.UnscaledNow >= mHearsFrom;

    /// <summary>It comes up now.</summary>
    /// <param name="deafFor">Seconds; none for what the player has asked for.</param>
    /// <param name="atMost">Seconds, however long he hammers.</param>
    public void Begin(float deafFor = HAMMERS_EVERY, float atMost = LONGEST_SERIES) =>
        (mHearsFrom, mHearsAtLatest, mExpectsBlowsUntil) = (Clock.UnscaledNow + deafFor, Clock.UnscaledNow + atMost, deafFor > 0 ? Clock.UnscaledNow + LONGEST_COMBO : 0);

    /// <summary>Once a frame while no screen is open. Those count, too, that come to nothing because a scene has taken the control.</summary>
    internal static void WatchBlows()
    {
        if (ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND) || TouchButton_Attack.IsTapped) sLastBlow = Clock.UnscaledNow;
    }

    /// <summary>To be asked for each press, once.</summary>
    /// <param name="strikesToo">The same press is a blow where nothing is shown.</param>
    public bool IsMeant(bool strikesToo = false)
    {
        mLastPress = Clock.UnscaledNow;
        if (strikesToo && Clock.UnscaledNow < mExpectsBlowsUntil && Clock.UnscaledNow - sLastBlow < STRIKES_EVERY)
        {
            sLastBlow = Clock.UnscaledNow;
            mHearsFrom = Math.Max(mHearsFrom, sLastBlow + STRIKES_EVERY);
            return false;
        }
        if (HearsPresses) return true;
        mHearsFrom = Math.Max(mHearsFrom, Math.Min(Clock.UnscaledNow + HAMMERS_EVERY, mHearsAtLatest));
        return false;
    }

    /// <summary>
    /// The same for a press that hits no button, on a page that has one: whoever still strikes, or taps in a row, has to pause first, however long
    /// the page has been up.
    /// </summary>
    public bool IsMeantBesideButtons()
    {
        bool hasPaused = Clock.UnscaledNow - Math.Max(mLastPress, sLastBlow) >= STRIKES_EVERY;
        mLastPress = Clock.UnscaledNow;
        return hasPaused;
    }
}
