/// <summary>Something in a level that stays solved.</summary>
public interface IObjectProgression
{
    ObjectProgressionConfiguration? ObjectProgression { get; }

    /// <summary>Looks and behaves at once as if it had been solved long ago.</summary>
    void CompleteObjectProgression();
}

/// <summary>Remembers in the saved game whether the object beside it has been solved, and tells it so when the hero comes back.</summary>
public sealed class ObjectProgressionConfiguration : UniqueIdentifier
{
    private const float START_CHECK_DELAY = 0.01f;       // seconds

    [Content("remembered only when the hero reaches the next checkpoint")] public bool WaitCheckpointToSave { get; set; }

    private IObjectProgression? mObjectProgression;
    private bool mHasProgressBeenCompleted;
    private ObjectProgressionSerializable? mObjectProgressionSerializable;

    /// <summary>What the saved game knows it by.</summary>
    public string ProgressionIdKey => Guid.ToString();

    /// <summary>Null as long as nothing was ever remembered of it.</summary>
    public ObjectProgressionSerializable? ObjectProgressionSerializable =>
        mObjectProgressionSerializable ??= GameStateManager.ActiveGameState?.GetObjectProgressionSerializable(ProgressionIdKey);

    public bool IsSaved => ObjectProgressionSerializable is not null;
    public bool IsCompleted => ObjectProgressionSerializable is { IsCompleted: true };

    protected override void InternalOnAwake()
    {
        mHasProgressBeenCompleted = IsCompleted;
        mObjectProgression = Find<IObjectProgression>();
        this.After(START_CHECK_DELAY, ShowCompleted);    // not from the first frame: in a sleeping room that never comes
    }

    private void ShowCompleted()
    {
        if (IsCompleted) mObjectProgression?.CompleteObjectProgression();
    }

    protected override void InternalOnDestroy() => StopWaiting();

    public void CompleteProgress() => CompleteProgress(true);

    /// <param name="state">False takes it back: a button was let go, a lever moved back.</param>
    public void CompleteProgress(bool state) => CompleteProgress(state, false);

    /// <summary>Without waiting for a checkpoint.</summary>
    public void ForceCompleteProgress(bool state) => CompleteProgress(state, true);

    private void CompleteProgress(bool state, bool forceSave)
    {
        mHasProgressBeenCompleted = state;
        if (forceSave || !WaitCheckpointToSave)
        {
            ModifyGameState();
            return;
        }
        StopWaiting();                                   // or it would wait twice
        if (SubAreaManager.Instance) SubAreaManager.Instance.EventDidSaveProgress += HandleSaveProgressReached;
    }

    private void StopWaiting()
    {
        if (SubAreaManager.Instance) SubAreaManager.Instance.EventDidSaveProgress -= HandleSaveProgressReached;
    }

    public void RemoveProgress()
    {
        mHasProgressBeenCompleted = false;
        ModifyGameState();
    }

    private void HandleSaveProgressReached()
    {
        StopWaiting();
        ModifyGameState();
    }

    /// <summary>The next save writes it. What happens behind the challenge portal is forgotten.</summary>
    private void ModifyGameState()
    {
        if (GameStateManager.IsChallengePortalScene || IsSaved && IsCompleted == mHasProgressBeenCompleted) return;
        GameStateManager.ActiveGameState?.UpdateObjectProgression(ProgressionIdKey, mHasProgressBeenCompleted);
    }
}
