namespace vorel.Corvane;

/// <summary>Lets time stand still for a few hundredths of a second when a heavy blow lands, so that one feels it.</summary>
public sealed class SlowDownManager : Behaviour
{
    private static readonly List<Action> sActionsToCall = [];
    private static bool sIsRunning;
    private static float sCurrentTime, sCurrentTargetTime;       // real seconds

    static SlowDownManager() => ProcessState.OnReset(() =>
    {
        sActionsToCall.Clear();
        sIsRunning = false;
    });

    /// <summary>Another call during a stop counts anew from there; it remains one stop.</summary>
    /// <param name="onFinish">Called when time goes on.</param>
    /// <param name="targetTime">Real seconds.</param>
    public static void Apply(Action? onFinish, float targetTime)
    {
        if (!sIsRunning)
        {
            sIsRunning = true;
            if (!World.Current.Find<SlowDownManager>()) Create();
            TimeScalePauseManager.Instance.Pause(nameof(SlowDownManager));
        }
        sCurrentTime = 0;
        sCurrentTargetTime = targetTime;
        if (onFinish is not null) sActionsToCall.Add(onFinish);
    }

    private static void Create()
    {
        var holder = World.Current.NewObject(nameof(SlowDownManager));
        holder.KeptAcrossScenes = true;
        holder.Add<SlowDownManager>();
    }

    protected override void OnFrame()
    {
        if (!sIsRunning) return;
        sCurrentTime += Clock.UnscaledDelta;
        if (sCurrentTime >= sCurrentTargetTime) Finish();
    }

    /// <summary>Time goes on before anybody is told, so that nobody can hold it up by an error, and each may begin the next stop.</summary>
    private static void Finish()
    {
        sIsRunning = false;
        TimeScalePauseManager.Instance.Resume(nameof(SlowDownManager));
        Action[] actions = [.. sActionsToCall];
        sActionsToCall.Clear();
        foreach (var action in actions)
        {
            try { action(); }
            catch (Exception e) { Log.Error($"after a hit-stop: {action.Method.DeclaringType?.Name}.{action.Method.Name}", e); }
        }
    }
}
