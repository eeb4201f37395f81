/// <summary>The rival at a shoal: somebody to talk to, until the hero hooks a fish there; then an enemy. Both forms are its children.</summary>
public abstract class NPC_Enemy_Controller : Behaviour
{
    private static readonly Type[] sByRegion =
    [
        typeof(NPC_Enemy_Controller_Daved_Tropical), typeof(NPC_Enemy_Controller_Daved_Swamp),
        typeof(NPC_Enemy_Controller_Daved_DarkForest), typeof(NPC_Enemy_Controller_Daved_Desert),
    ];

    [Content("drawn looking east")] private NPC_Daved _npc = null!;
    [Content] private AbstractEnemy _enemy = null!;
    [Content("his fishing line")] private LineRenderer _lineRenderer = null!;
    [Content("the tip of his rod")] private SceneObject _lineStartPoint = null!;

    private Puzzle_Shoal? mShoal;

    public bool IsLookingRight { get; private set; }

    /// <summary>The fight has not begun.</summary>
    public bool IsWaiting => _npc.Object.Active;

    /// <summary>Null only while a scene loads.</summary>
    public static NPC_Enemy_Controller? SpawnAt(Puzzle_Shoal shoal)
    {
        var rival = PoolManager.Instance.PopWithoutPoolElement(sByRegion[Math.Max(0, (int)shoal.MapRegion)]).Alive()?.Find<NPC_Enemy_Controller>();
        rival.Alive()?.Configure(shoal);
        return rival;
    }

    private void Configure(Puzzle_Shoal shoal)
    {
        mShoal = shoal;
        Object.Position = shoal.DavedSpawnPoint.RemoveY();
        IsLookingRight = Object.Position.X < shoal.Object.Position.X;
        _npc.Object.LocalScale = new(IsLookingRight ? 1 : -1, 1, 1);
        _npc.Object.Active = true;
        _npc.FindBelow<Balloon>(inactiveToo: true)!.KeepUnmirrored();
    }

    protected override void OnLateFrame()
    {
        if (mShoal && IsWaiting) _lineRenderer.SetPoints([_lineStartPoint.Position, mShoal.Object.Position]);
    }

    public void StartRevengeDialog()
    {
        if (IsWaiting) DialogManager.StartDialog([new("NPC_DAVED_DIALOG_1", typeof(NPC_Daved))], LocalizationSheets.NPCs, callback: StartFight);
    }

    public void StartFight()
    {
        if (!IsWaiting) return;
        _npc.Object.Active = false;
        _enemy.Object.Active = true;
        SpawnerManager.ActivateEnemy(_enemy);
        _enemy.Position = Object.Position;
        Log.Info($"the rival attacks at {mShoal!.Id} after {Clock.Now:0.0} s");
    }

    /// <summary>The rival is beaten, and stays away for the rest of the tournament.</summary>
    public void RemoveDavedFromShoal()
    {
        if (mShoal) mShoal.ShoalData!.hasDaved = false;
    }

    // Back to the pool, perhaps in the middle of the fight.
    protected override void OnDisabled()
    {
        if (SpawnerManager.SpawnedEnemies.Contains(_enemy)) SpawnerManager.RemoveEnemy(_enemy);
        mShoal = null;
        _npc.Object.Active = false;
        _enemy.Object.Active = false;
    }
}

[PoolElementDescriptor("Prefabs/Daved_Tropical", 1, MapRegion.Tropical)]
public sealed class NPC_Enemy_Controller_Daved_Tropical : NPC_Enemy_Controller;

[PoolElementDescriptor("Prefabs/Daved_Swamp", 1, MapRegion.Swamp)]
public sealed class NPC_Enemy_Controller_Daved_Swamp : NPC_Enemy_Controller;

[PoolElementDescriptor("Prefabs/Daved_DarkForest", 1, MapRegion.DarkForest)]
public sealed class NPC_Enemy_Controller_Daved_DarkForest : NPC_Enemy_Controller;

[PoolElementDescriptor("Prefabs/Daved_Desert", 1, MapRegion.Desert)]
public sealed class NPC_Enemy_Controller_Daved_Desert : NPC_Enemy_Controller;

/// <summary>On a picture of the waiting rival: once beaten in this tournament, he attacks on sight.</summary>
public sealed class DavedRendererVisibleMark : Behaviour
{
    private const float REVENGE_DELAY = 1;                       // seconds

    private SchedulePayload? mRevenge;

    protected override void OnCreated() => Find<Renderer>()!.SeenChanged += OnSeenChanged;

    private void OnSeenChanged(bool isSeen)
    {
        if (!isSeen) return;
        mRevenge?.Stop();
        mRevenge = this.After(REVENGE_DELAY, TakeRevenge);
    }

    private void TakeRevenge()
    {
        if (GameStateManager.ActiveGameState is { hasKilledDaved: true }) FindAbove<NPC_Enemy_Controller>()!.StartRevengeDialog();
    }
}
