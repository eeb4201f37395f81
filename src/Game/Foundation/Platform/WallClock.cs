namespace vorel.Utils;

/// <summary>The one calendar of the game: shoals, hunts and tournaments ask it. Tests and play scripts set it.</summary>
public static class WallClock
{
    private static (DateTime Time, double At)? sSet;

    static WallClock() => ProcessState.OnReset(() => sSet = null);

    /// <summary>Universal time without a zone, as saves hold it.</summary>
    public static DateTime UtcNow =>
        sSet is var (time, at) ? time.AddSeconds(Clock.UnscaledNow - at) : DateTime.SpecifyKind(DateTime.UtcNow, DateTimeKind.Unspecified);

    /// <summary>From here it goes on with the frames of the game, however fast those run.</summary>
    public static void Set(DateTime utc) => sSet = (utc, Clock.UnscaledNow);
}
