namespace vorel.Utils;

/// <summary>The one source of date and time: nothing else in the game asks the system. Tests and play scripts set it.</summary>
public static class WallClock
{
    /// <summary>Goes on with the frames of the game, however fast those run.</summary>
    private sealed class SetTime(DateTime utc) : TimeProvider
    {
        private readonly double mSetAt = Clock.UnscaledNow;

        public override DateTimeOffset GetUtcNow() => new(utc.AddSeconds(Clock.UnscaledNow - mSetAt).Ticks, TimeSpan.Zero);
    }

    static WallClock() => ProcessState.OnReset(() => Provider = TimeProvider.System);

    public static TimeProvider Provider { get; set; } = TimeProvider.System;

    /// <summary>Universal time without a zone, as saves hold it.</summary>
    public static DateTime UtcNow => Provider.GetUtcNow().DateTime;
    public static DateTime LocalNow => Provider.GetLocalNow().DateTime;

    public static void Set(DateTime utc) => Provider = new SetTime(utc);
}
