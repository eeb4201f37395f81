namespace vorel.Utils;

/// <summary>Runs an action once, in a later frame than the one in which it was queued.</summary>
public static class NextFrameScheduler
{
    private static readonly List<(Action Action, int RegisteredFrameCount)> sSchedules = [];

    static NextFrameScheduler() => ProcessState.OnReset(sSchedules.Clear);

    public static void Create()
    {
        var holder = World.Current.NewObject(Library.Constants.NEXT_FRAME_SCHEDULER_NAME);
        holder.KeptAcrossScenes = true;
        holder.Add<GameObjectBridgeBehaviour>(bridge => bridge.Initialize(_ => Run(), null, null, null));
    }

    public static void Schedule(Action action) => sSchedules.Add((action, Clock.Frame));

    private static void Run()
    {
        int count = sSchedules.Count, kept = 0;
        for (int i = 0; i < count; i++)
        {
            var queued = sSchedules[i];
            if (queued.RegisteredFrameCount == Clock.Frame)
            {
                sSchedules[kept++] = queued;
                continue;
            }
            try { queued.Action(); }
            catch (Exception e) { Log.Error($"next-frame action {queued.Action.Method.DeclaringType?.Name}.{queued.Action.Method.Name}", e); }
        }
        sSchedules.RemoveRange(kept, count - kept);
    }
}
