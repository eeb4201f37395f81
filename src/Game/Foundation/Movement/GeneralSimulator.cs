/// <summary>
/// Moves thrown things, leaping enemies and burning fuses, one step a frame in scaled time. Whoever starts a simulation keeps it, and
/// stops it before what it moves goes to sleep or back to its pool.
/// </summary>
public sealed class GeneralSimulator : PausableBehaviour
{
    private static GeneralSimulator? sInstance;

    private readonly List<AbstractSimulation> mSimulationsList = [];

    static GeneralSimulator() => ProcessState.OnReset(() => sInstance = null);

    public static GeneralSimulator Instance
    {
        get
        {
            if (sInstance) return sInstance;
            var holder = World.Current.NewObject(nameof(GeneralSimulator));
            holder.KeptAcrossScenes = true;
            return sInstance = holder.Add<GeneralSimulator>();
        }
    }

    public void StartSimulation(AbstractSimulation simulation)
    {
        // One that was stopped in this very frame is still listed; listed twice it would run at double speed.
        if (!simulation.IsDone || !mSimulationsList.Contains(simulation)) mSimulationsList.Add(simulation);
        simulation.OnStartSimulation();
    }

    public void PauseSimulation(AbstractSimulation simulation) => SetPaused(simulation, true);
    public void ResumeSimulation(AbstractSimulation simulation) => SetPaused(simulation, false);

    private void SetPaused(AbstractSimulation simulation, bool isPaused)
    {
        if (mSimulationsList.Contains(simulation)) simulation.IsPaused = isPaused;
    }

    /// <summary>It takes one more step before it is gone: stop listening to it first, if that step must not be heard.</summary>
    /// <param name="finishIt">Puts it at its end at once, and tells its listeners.</param>
    public void StopSimulation(AbstractSimulation simulation, bool finishIt)
    {
        if (finishIt) simulation.FinishSimulation();
        if (mSimulationsList.Contains(simulation)) simulation.IsDone = true;
    }

    /// <summary>Ends all simulations without raising their events. Listeners must not call it.</summary>
    public void StopAllSimulations() => mSimulationsList.Clear();

    // From the end, so that what is removed skips nobody and what starts meanwhile takes its first step in the next frame.
    // A listener may pause the game: the rest then waits.
    protected override void UpdateWhenNotPaused()
    {
        for (int i = mSimulationsList.Count - 1; i >= 0 && !IsPaused; i--)
            if (!mSimulationsList[i].IsPaused && !Step(mSimulationsList[i])) mSimulationsList.RemoveAt(i);
        for (int i = mSimulationsList.Count - 1; i >= 0 && !IsPaused; i--)
            if (mSimulationsList[i].IsDone) mSimulationsList.RemoveAt(i);
    }

    private static bool Step(AbstractSimulation simulation)
    {
        try { return simulation.CustomUpdate(Clock.Delta); }
        catch (Exception e)
        {
            Log.Error($"{simulation.GetType().Name} (it ends here)", e);
            return false;
        }
    }
}

/// <summary>One movement or countdown that <see cref="GeneralSimulator"/> steps.</summary>
public abstract class AbstractSimulation
{
    public event Action? SimulationFinished;

    public bool IsPaused;

    /// <summary>To be dropped at the end of the next pass.</summary>
    public bool IsDone;

    /// <summary>False when it has come to its end.</summary>
    public abstract bool CustomUpdate(float deltaTime);

    public virtual void OnStartSimulation() => IsDone = false;

    /// <summary>Ends it for good, without another step and without telling anybody.</summary>
    public void Cancel() => IsPaused = IsDone = true;

    public virtual void FinishSimulation() { }

    protected void CallMovementFinishedEvent() => SimulationFinished?.Invoke();
}
