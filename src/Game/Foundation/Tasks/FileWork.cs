using System.Diagnostics;

/// <summary>Whether frames wait for the files that other threads read and write.</summary>
internal static class FileWork
{
    // For the end of the program: a shared folder may have stopped answering.
    private static readonly TimeSpan sPatience = TimeSpan.FromSeconds(5);

    /// <summary>How long the frames of scripts and tests have waited, in all. Whoever measures them takes it off.</summary>
    public static TimeSpan Waited { get; private set; }

    /// <summary>Scripts and tests wait for it: they must see the same frames in every run, however slow the disk is. A player's frames never do.</summary>
    public static bool HasEnded(Task work) => World.Current.Input.Source is Hands ? WaitFor(work) : work.IsCompleted;

    /// <summary>False if it takes too long.</summary>
    public static bool WaitFor(Task work)
    {
        long start = Stopwatch.GetTimestamp();
        bool hasEnded = Task.WaitAny([work], sPatience) == 0;
        Waited += Stopwatch.GetElapsedTime(start);
        return hasEnded;
    }
}
