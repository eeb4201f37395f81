namespace Corvane.Engine;

/// <summary>What a frame task waits for before its next step.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, EndOfFrame, Seconds, Until, Task }

    internal readonly Kind What;
    internal readonly float Length;
    internal readonly object? Target;
    internal readonly int Stamp;

    private Wait(Kind what, float length = 0, object? target = null, int stamp = 0) => (What, Length, Target, Stamp) = (what, length, target, stamp);

    public static Wait Frame => default;
    public static Wait EndOfFrame => new(Kind.EndOfFrame);
    /// <summary>Scaled time. It goes on during the game's pauses, but stands still at time scale 0.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);
    /// <summary>Asked once each frame, from the next frame on.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, target: condition);
    public static Wait For(FrameTask task) => new(Kind.Task, target: task.Run, stamp: task.Stamp);
    /// <summary>A background task of the thread pool; its error, if any, is the waiting task's to look at.</summary>
    public static Wait For(Task work) => new(Kind.Until, target: (Func<bool>)(() => work.IsCompleted));
}
