/// <summary>Gives the hero of "gallery gates" and "gallery fights" a game to save in, and the keys for their locks.</summary>
public sealed class GateGallery : Behaviour, IRotatoryCrystalOwner
{
    private const float CRYSTAL_SPEED = 90;                      // degrees a second
    private const float CRYSTAL_REST = 1;                        // seconds

    [Content] private Item_Key[] _keys = [];
    [Content("a ring of them comes and goes at its place")] private bool _summonsCrystals;

    public bool IsInSecondPhase { get; private set; }

    protected override void OnCreated()
    {
        // A game already assigned is kept, and only missing keys are added, so coming here with a
        // game leaves its progress and its keys as they were.
        if (!GameStateManager.HasGameAssigned) GameStateManager.BeginUnsavedGame();
        foreach (var key in _keys)
            if (!InventoryManager.FoundItem(key)) InventoryManager.SetItemOnInventory(new(key, 1));
    }

    protected override void OnFirstFrame()
    {
        if (_summonsCrystals) SummonCrystal();
    }

    /// <summary>
    /// The phase changes before the rest begins, since SummonCrystal reads it afterwards: three
    /// crystals turning clockwise in the first phase, four the other way in the second, by turns
    /// with each call.
    /// </summary>
    public void ChooseAndUseNextAttack()
    {
        IsInSecondPhase = !IsInSecondPhase;
        this.After(CRYSTAL_REST, SummonCrystal);
    }

    private void SummonCrystal()
    {
        // With nothing to pop, no ring appears.
        if (PoolManager.Instance.PopWithoutPoolElement<RotatoryCrystal>() is not { } crystal) return;
        crystal.TryRestartMachine();
        crystal.Configure(IsInSecondPhase ? 4 : 3, this, isTurningClockwise: !IsInSecondPhase, CRYSTAL_SPEED);
        crystal.Object.Position = Object.Position;
    }
}
