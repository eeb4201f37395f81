/// <summary>Sees to it that a request ends exactly once, whatever the service does: throw, answer twice, too late or never.</summary>
internal static class ServiceRequest
{
    public const float TIMEOUT = 15;                             // seconds, also while the game is paused

    /// <param name="send">Makes the request, and is given what to call with the answer.</param>
    /// <param name="failed">The answer when sending throws.</param>
    /// <param name="timedOut">The answer when none has come in time.</param>
    public static void Send<T>(Action<Action<T>> send, T failed, T timedOut, Action<T>? callback, float timeout = TIMEOUT)
    {
        bool hasEnded = false;
        FrameTask watch = default;
        try { send(End); }
        catch (Exception e)
        {
            Log.Warning($"A request to an online service could not be made: {e.Message}");
            End(failed);
        }
        if (!hasEnded) watch = World.Current.Tasks.Start(Watch(Clock.UnscaledNow + timeout));

        IEnumerator<Wait> Watch(double deadline)
        {
            while (Clock.UnscaledNow < deadline) yield return Wait.Frame;
            End(timedOut);
        }

        void End(T answer)
        {
            if (hasEnded) return;
            hasEnded = true;
            watch.Stop();
            Answer(callback, answer);
        }
    }

    /// <summary>A caller that fails must not hold up those who wait behind it.</summary>
    public static void Answer<T>(Action<T>? callback, T answer)
    {
        try { callback?.Invoke(answer); }
        catch (Exception e) { Log.Error("handling the answer of an online service", e); }
    }
}
