using vorel.Corvane.Characters;
using vorel.Corvane.Weapons;

/// <summary>Marks attack starters that a host only has while a parasite rides it; it then has no others.</summary>
public interface IStateParasite;

/// <summary>Two parts of a host that take turns.</summary>
[ContentData]
public sealed class BodyPartsParasited
{
    [Content("shown while it is free")] public SceneObject NormalGameObject { get; set; } = null!;
    [Content("shown while it is ridden")] public SceneObject ParasitedGameObject { get; set; } = null!;
}

/// <summary>An enemy that a parasite can ride. It is then faster and tougher and has other attacks, until the hook pulls the parasite off.</summary>
public abstract class AbstractEnemy_Parasited : AbstractEnemy
{
    private const float TIME_BETWEEN_TRIES_TO_SPAWN = 0.1f;      // seconds

    [Content("a parasite rides it whenever its room wakes")] private bool _startParasited;
    [Content("show the parasite that rides it; a parasite lands on the first")] private SceneObject[] _parasites = [];
    [Content] private BodyPartsParasited[] _bodyPartsParasited = [];

    private bool mIsParasited;
    private Enemy_Parasite_Regular? mEnemyParasite;

    public IReadOnlyList<SceneObject> Parasites => _parasites;

    /// <summary>The attacks on offer. A copy, whose counts are never used up.</summary>
    protected OrderedDictionary<IAttackStarterState, int> AttackStartersPrioritiesList
    {
        get => field is { Count: > 0 } ? field : field = GetIAttackerStatesToParasitedEnemies();
        private set;
    }

    public bool GetIsParasited() => mIsParasited;

    protected virtual void OnSetParasiteActivated(bool isParasited) { }

    // ---- waking and sleep

    protected override void OnActivate()
    {
        base.OnActivate();
        ShowParasite(mIsParasited);
        TakeFirstParasite();
    }

    // In a solved room it is summoned while that sleeps.
    public override void OnSummoned()
    {
        if (LifetimeController.CurrentState == ObjectLifetimeState.Activated) TakeFirstParasite();
    }

    /// <summary>Not while it is hidden until its wave; and while its scene still loads the pools give nothing.</summary>
    private void TakeFirstParasite()
    {
        if (MySummonedEnemyScript.Alive() is { IsSummoned: false }) return;
        if (_startParasited && PoolManager.Instance.IsBlocked) After(TIME_BETWEEN_TRIES_TO_SPAWN, TakeFirstParasite);
        else SetParasiteActivated(_startParasited, null, initializationParasite: true);
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        var rider = mEnemyParasite;
        (mIsParasited, mEnemyParasite) = (false, null);
        // A room that woke only to show its gate is not left by the hero, so the spawner would not take the parasite back.
        if (rider && SpawnerManager.SpawnedEnemies.Contains(rider)) SpawnerManager.RemoveEnemy(rider);
    }

    // ---- the parasite comes and goes

    /// <summary>False if it is so already, or has no life left.</summary>
    /// <param name="enemyParasite">Without one, a new one is spawned.</param>
    /// <param name="initializationParasite">It goes back to idle afterwards, instead of into the fight.</param>
    public bool SetParasiteActivated(bool isParasited, Enemy_Parasite_Regular? enemyParasite, bool initializationParasite)
    {
        bool changes = isParasited != mIsParasited && CurrentLife > 0;
        if (changes) mIsParasited = isParasited;
        RefreshAttackStarters();
        if (!changes) return false;

        ShowParasite(isParasited);
        mEnemyParasite = isParasited ? enemyParasite.Alive() ?? SpawnRidingParasite() : null;
        if (mEnemyParasite) mEnemyParasite.ReleaseParasite += HandleReleaseParasite;
        SendStateMessage(eStateMachineMessage.ReceiveOrRemoveParasite, new StateDataPack_ParasitedEnemy_ToReceiveOrRemoveParasite(mEnemyParasite, isParasited, initializationParasite));
        OnSetParasiteActivated(isParasited);
        return true;
    }

    private Enemy_Parasite_Regular? SpawnRidingParasite()
    {
        var parasite = SpawnerManager.SpawnEnemy<Enemy_Parasite_Regular>(Position);
        parasite.Alive()?.SendStateMessage(eStateMachineMessage.ForceParasitizing, new StateDatapack_Enemy_ShareEnemyInFocus(this));
        return parasite;
    }

    private void HandleReleaseParasite()
    {
        mEnemyParasite = null;                                   // also when it is dead: its sleep would take the parasite away
        SetParasiteActivated(false, null, initializationParasite: false);
    }

    private void ShowParasite(bool isParasited)
    {
        foreach (var part in _parasites) part.Active = isParasited;
        foreach (var pair in _bodyPartsParasited)
        {
            pair.NormalGameObject.Active = !isParasited;
            pair.ParasitedGameObject.Active = isParasited;
        }
    }

    public override IHookPullable? GetPulledElement()
    {
        if (!mEnemyParasite || GetCurrentHookInteractionState() == HookInteractionStates.Obstruct) return this;
        mEnemyParasite.Position = Position;
        return mEnemyParasite;
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.ReceiveOrRemoveParasite && MainCharacter.Instance.Alive() is { IsDead: false }
            ? GoTo<GenericEnemyState_ReceiveOrRemoveParasite>()
            : base.GetDefaultStateMachineTransition(message, pack);

    // ---- its two sets of attacks

    public OrderedDictionary<IAttackStarterState, int> GetIAttackerStatesToParasitedEnemies() =>
        new(GetIAttackerStatesPrioritiesList().Where(starter => starter.Key is IStateParasite == mIsParasited));

    public void RefreshAttackStarters() => AttackStartersPrioritiesList = GetIAttackerStatesToParasitedEnemies();

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneOutsideMinRangeConsideringPriorities(this, AttackStartersPrioritiesList);
}

public static class ParasitedHosts
{
    /// <summary>For the states of eels and sharks.</summary>
    public static bool IsRidden(this AbstractEnemy enemy) => enemy is AbstractEnemy_Parasited host && host.GetIsParasited();
}
