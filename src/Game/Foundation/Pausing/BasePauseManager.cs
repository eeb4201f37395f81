namespace vorel.Utils;

/// <summary>
/// Holds the game back as long as anybody asks for it: the first request begins the pause, the last release ends it.
/// Requests come in pairs of <see cref="Pause"/> and <see cref="Resume"/> on the same manager.
/// </summary>
public abstract class BasePauseManager
{
    private readonly Semaphore mSemaphore;

    protected BasePauseManager() => mSemaphore = new(SemaphoreStateChanged);

    public delegate void PauseStateChangedDelegate(bool isPaused);

    public event PauseStateChangedDelegate? PauseStateChanged;

    public bool IsPaused => mSemaphore.IsLocked;
    public uint NumberOfLocks => mSemaphore.NumberOfLocks;

    /// <summary>What goes on during the pause. Only the request that begins a pause decides it.</summary>
    protected HashSet<Component> ExceptionsPause { get; } = [];

    /// <param name="holder">
    /// Who pauses: give the same to <see cref="Resume"/>. An object of the scene, such as a screen above the game, goes on with all that is active below it.
    /// </param>
    public void Pause(object? holder = null)
    {
        if (!IsPaused)
        {
            ExceptionsPause.Clear();
            if (holder is SceneObject exception)
            {
                var spared = new List<Component>();
                exception.FindAllBelow(spared);
                ExceptionsPause.UnionWith(spared.Where(BasePausableBehaviourGroup.CanBeFrozen));
            }
        }
        mSemaphore.AddLock(holder);
    }

    public void Resume(object? holder = null) => mSemaphore.RemoveLock(holder);

    /// <summary>By whom it is held.</summary>
    public string HeldBy => $"{mSemaphore}";

    private void SemaphoreStateChanged(Semaphore semaphore)
    {
        HandlePauseStateChanged(semaphore.IsLocked);
        PauseStateChanged?.Invoke(semaphore.IsLocked);
    }

    protected abstract void HandlePauseStateChanged(bool isPaused);
}

/// <summary>Stops the game's time.</summary>
public sealed class TimeScalePauseManager : BasePauseManager
{
    private float mOriginalTimeScale = Library.Constants.NORMAL_TIME_SCALE;

    static TimeScalePauseManager() => ProcessState.OnReset(() => Instance = new());

    public static TimeScalePauseManager Instance { get; private set; } = new();

    protected override void HandlePauseStateChanged(bool isPaused)
    {
        if (isPaused) mOriginalTimeScale = Clock.Scale;
        Clock.Scale = isPaused ? Library.Constants.PAUSED_TIME_SCALE : mOriginalTimeScale;
    }
}

/// <summary>Freezes what moves in the scene, and the scheduled actions that exist at that moment. Menus, texts and new actions go on.</summary>
public sealed class PhysicsPauseManager : BasePauseManager
{
    private readonly List<BasePausableBehaviourGroup> mPausedGroups = [];

    static PhysicsPauseManager() => ProcessState.OnReset(() => Instance = new());

    public static PhysicsPauseManager Instance { get; private set; } = new();

    protected override void HandlePauseStateChanged(bool isPaused)
    {
        // The end of a pause reaches the groups that the beginning reached, active or not: nothing may stay frozen.
        if (isPaused) World.Current.FindAll(mPausedGroups);
        foreach (var group in mPausedGroups) group.SetPauseState(isPaused, ExceptionsPause);
        if (!isPaused) mPausedGroups.Clear();
        GameTimeScheduler.SetPause(isPaused);
    }
}

/// <summary>Only tells the game's behaviours that they should wait; bodies, animations and scheduled actions go on.</summary>
public sealed class LogicalPauseManager : BasePauseManager
{
    static LogicalPauseManager() => ProcessState.OnReset(() => Instance = new());

    public static LogicalPauseManager Instance { get; private set; } = new();

    protected override void HandlePauseStateChanged(bool isPaused)
    {
        // The release also reaches what went to sleep or back to its pool meanwhile, or it would come back paused for good.
        var behaviours = new List<PausableBehaviour>();
        World.Current.FindAll(behaviours, inactiveToo: !isPaused);
        foreach (var behaviour in behaviours) behaviour.Pause(isPaused);
    }
}
