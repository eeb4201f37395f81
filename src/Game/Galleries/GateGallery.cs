/// <summary>Gives the hero of "gallery gates" a game to save in and the keys for its locks. Now and then it summons a ring of crystals.</summary>
public sealed class GateGallery : Behaviour, IRotatoryCrystalOwner
{
    private const float CRYSTAL_SPEED = 90;                      // degrees a second
    private const float CRYSTAL_REST = 1;                        // seconds

    [Content] private Item_Key[] _keys = [];

    public bool IsInSecondPhase { get; private set; }

    protected override void OnCreated()
    {
        if (!GameStateManager.HasGameAssigned) GameStateManager.AssignGameState(GameStateManager.NewGame(GameStateManager.NO_SLOT));
        foreach (var key in _keys)
            if (!InventoryManager.FoundItem(key)) InventoryManager.SetItemOnInventory(new(key, 1));
    }

    protected override void OnFirstFrame() => SummonCrystal();

    public void ChooseAndUseNextAttack()
    {
        IsInSecondPhase = !IsInSecondPhase;
        this.After(CRYSTAL_REST, SummonCrystal);
    }

    private void SummonCrystal()
    {
        if (PoolManager.Instance.PopWithoutPoolElement<RotatoryCrystal>() is not { } crystal) return;
        crystal.TryRestartMachine();
        crystal.Configure(IsInSecondPhase ? 4 : 3, this, isTurningClockwise: !IsInSecondPhase, CRYSTAL_SPEED);
        crystal.Object.Position = Object.Position;
    }
}
