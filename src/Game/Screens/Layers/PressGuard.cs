namespace vorel.Utils.LayerSystem;

/// <summary>
/// Says whether a press is meant for the page, card, line or question that has just come up. Some come up while the player strikes: presses
/// that follow on each other faster than anybody reads still belong to that, up to a limit.
/// </summary>
public sealed class PressGuard
{
    public const float HAMMERS_EVERY = 0.3f;                     // seconds
    private const float LONGEST_SERIES = 1.5f;                   // seconds

    private double mHearsFrom, mHearsAtLatest;

    /// <summary>In this frame, with any key, button, click or finger.</summary>
    public static bool IsAnythingPressed => World.Current.Input.AnyPressed || World.Current.Input.PointerPress == FingerPhase.Began;

    /// <summary>In this frame, with what answers a question.</summary>
    public static bool IsAnswerPressed =>
        World.Current.Input.PointerPress == FingerPhase.Began || ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND) || ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND);

    public bool HearsPresses => Clock.UnscaledNow >= mHearsFrom;

    /// <summary>It comes up now.</summary>
    /// <param name="deafFor">Seconds; none for what the player has asked for.</param>
    /// <param name="atMost">Seconds, however long he hammers.</param>
    public void Begin(float deafFor = HAMMERS_EVERY, float atMost = LONGEST_SERIES) => (mHearsFrom, mHearsAtLatest) = (Clock.UnscaledNow + deafFor, Clock.UnscaledNow + atMost);

    /// <summary>To be asked for each press, once.</summary>
    public bool IsMeant()
    {
        if (HearsPresses) return true;
        mHearsFrom = Math.Max(mHearsFrom, Math.Min(Clock.UnscaledNow + HAMMERS_EVERY, mHearsAtLatest));
        return false;
    }
}
