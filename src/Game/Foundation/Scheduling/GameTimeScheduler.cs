namespace vorel.Utils;

/// <summary>
/// Runs actions later or again and again, on one of four lists. Nearly every delay of the game goes through it, since the
/// physics pause stops three of the lists and leaves the fourth to menus and pauses themselves.
/// </summary>
public static class GameTimeScheduler
{
    public const uint INFINITY_NUMBER_OF_TIMES_TO_CALL = 0;

    public enum ScheduleType
    {
        /// <summary>Each frame, in scaled time.</summary>
        Normal = 0,
        /// <summary>Each fixed step.</summary>
        FixedUpdate = 1,
        /// <summary>Late in each frame, in unscaled time; no pause stops it.</summary>
        TimeScaleIndependent = 2,
        /// <summary>Late in each frame, in scaled time.</summary>
        LateUpdate = 3,
    }

    private static readonly List<SchedulePayload>[] sSchedules = [[], [], [], []];
    private static readonly ScheduleType[] sPausedWithTheGame = [ScheduleType.Normal, ScheduleType.FixedUpdate, ScheduleType.LateUpdate];
    private static GameObjectBridgeBehaviour? sSchedulerBehaviour;

    static GameTimeScheduler() => ProcessState.OnReset(() =>
    {
        foreach (var list in sSchedules) list.Clear();
        sSchedulerBehaviour = null;
    });

    /// <summary>While true, none of the lists runs.</summary>
    public static bool IsPaused
    {
        get => sSchedulerBehaviour && !sSchedulerBehaviour.Enabled;
        set
        {
            if (sSchedulerBehaviour) sSchedulerBehaviour.Enabled = !value;
        }
    }

    /// <summary>Once, at start-up, before anything schedules.</summary>
    public static void Create()
    {
        var holder = World.Current.NewObject(Library.Constants.SCHEDULER_OBJECT_NAME);
        holder.KeptAcrossScenes = true;
        sSchedulerBehaviour = holder.Add<GameObjectBridgeBehaviour>(bridge => bridge.Initialize(
            time => RunUpdates(ScheduleType.Normal, time),
            time => RunUpdates(ScheduleType.FixedUpdate, time),
            time =>
            {
                RunUpdates(ScheduleType.LateUpdate, time);
                RunUpdates(ScheduleType.TimeScaleIndependent, Clock.UnscaledDelta);
            },
            null));
    }

    /// <summary>Again and again, until it is stopped.</summary>
    public static SchedulePayload Schedule(ScheduleType type, Action? action, float interval) =>
        Schedule(type, action, INFINITY_NUMBER_OF_TIMES_TO_CALL, interval);

    /// <summary>A single call without delay runs inside this call.</summary>
    public static SchedulePayload Schedule(ScheduleType type, Action? action, uint numberOfTimesToCall, float interval)
    {
        var payload = new SchedulePayload(action, numberOfTimesToCall, interval);
        if (numberOfTimesToCall == 1 && interval == 0) action?.Invoke();
        else sSchedules[(int)type].Add(payload);
        return payload;
    }

    // Actions are compared by target and function: pass named methods, since a lambda written again elsewhere is another one.

    public static void SetPause(Action action, bool paused)
    {
        foreach (var list in sSchedules)
            foreach (var payload in list)
                if (payload.Action == action) payload.Paused = paused;
    }

    /// <summary>The game's pause. What is scheduled afterwards runs, or a box that holds the pause could never close itself.</summary>
    public static void SetPause(bool paused)
    {
        foreach (var type in sPausedWithTheGame)
            foreach (var payload in sSchedules[(int)type]) payload.Paused = paused;
    }

    public static void Reset(Action action)
    {
        foreach (var list in sSchedules)
            foreach (var payload in list)
                if (payload.Action == action) payload.Reset();
    }

    public static void RemoveAll(Action action)
    {
        foreach (var type in Enum.GetValues<ScheduleType>()) MarkToDelete(type, action);
    }

    public static void MarkToDelete(ScheduleType type, Action action)
    {
        foreach (var payload in sSchedules[(int)type])
            if (payload.Action == action) payload.NeedsToRemove = true;
    }

    public static bool IsRunning(Action action)
    {
        foreach (var list in sSchedules)
            foreach (var payload in list)
                if (payload.Action == action) return true;
        return false;
    }

    public static IReadOnlyList<SchedulePayload>? GetPayload(ScheduleType type) =>
        (uint)type < (uint)sSchedules.Length ? sSchedules[(int)type] : null;

    /// <summary>One pass. What an action schedules on its own list waits for the next one.</summary>
    private static void RunUpdates(ScheduleType type, float time)
    {
        var list = sSchedules[(int)type];
        int count = list.Count, kept = 0;
        for (int i = 0; i < count; i++)
        {
            var payload = list[i];
            bool isDone = payload.NeedsToRemove || !payload.Paused && payload.NeedsToCall(time) && payload.Invoke();
            if (!isDone) list[kept++] = payload;
        }
        list.RemoveRange(kept, count - kept);
    }
}
