namespace vorel.Utils;

/// <summary>Starts frame tasks later, or on somebody's behalf: with a behaviour, a task ends when that is destroyed.</summary>
public static class AsyncManager
{
    public static FrameTask Invoke(Behaviour? behaviour, IEnumerator<Wait> routine) =>
        World.Current.Tasks.Start(routine ?? throw new ArgumentNullException(nameof(routine)), behaviour);

    public static FrameTask Execute(Behaviour? behaviour, Func<IEnumerator<Wait>> function) => Invoke(behaviour, Given(function)());

    public static FrameTask Invoke(Behaviour? behaviour, Func<IEnumerator<Wait>> function) => Execute(behaviour, function);

    public static FrameTask Execute<T>(Behaviour? behaviour, Func<T, IEnumerator<Wait>> function, T argument) =>
        Invoke(behaviour, Given(function)(argument));

    public static FrameTask Execute<T1, T2>(Behaviour? behaviour, Func<T1, T2, IEnumerator<Wait>> function, T1 first, T2 second) =>
        Invoke(behaviour, Given(function)(first, second));

    public static FrameTask Execute<T1, T2, T3, T4>(Behaviour? behaviour, Func<T1, T2, T3, T4, IEnumerator<Wait>> function, T1 first, T2 second, T3 third, T4 fourth) =>
        Invoke(behaviour, Given(function)(first, second, third, fourth));

    private static T Given<T>(T? function) where T : Delegate => function ?? throw new ArgumentNullException(nameof(function));

    /// <param name="delay">Seconds of the game's time.</param>
    public static FrameTask Execute(Behaviour? behaviour, float delay, Func<IEnumerator<Wait>> function)
    {
        ArgumentNullException.ThrowIfNull(function);
        CheckDelay(delay);
        return Invoke(behaviour, ExecuteLater(delay, function));
    }

    /// <param name="delay">Seconds of the game's time. Without a delay it happens in the next frame.</param>
    public static FrameTask ExecuteAction(Behaviour? behaviour, float delay, Action action)
    {
        ArgumentNullException.ThrowIfNull(action);
        CheckDelay(delay);
        return Invoke(behaviour, ExecuteActionLater(delay, action));
    }

    public static void Stop(FrameTask routine) => routine.Stop();

    public static bool IsExecuting(FrameTask routine) => routine.IsRunning;

    private static void CheckDelay(float delay)
    {
        if (!(delay >= 0)) throw new ArgumentOutOfRangeException(nameof(delay), "delay must be non-negative");
    }

    private static IEnumerator<Wait> ExecuteLater(float delay, Func<IEnumerator<Wait>> function)
    {
        yield return Wait.Seconds(delay);
        using var steps = function();
        while (steps.MoveNext()) yield return steps.Current;
    }

    private static IEnumerator<Wait> ExecuteActionLater(float delay, Action action)
    {
        yield return Wait.Seconds(delay);
        action();
    }
}
