namespace vorel.Corvane.Characters.Enemies;

/// <summary>Whoever fights the hero.</summary>
public abstract class AbstractEnemy : BehaviourWithLifetime
{
    /// <summary>With the one who died.</summary>
    public event Action<AbstractEnemy>? OnCharacterDidDie;

    public NavAgent? NavMeshAgent { get; private set; }

    /// <summary>Was not in the level from the beginning, and goes with the room in which it came.</summary>
    public bool IsSpawnedMonster { get; private set; }

    /// <summary>The hero's blows count for more on an easy difficulty, but not against everybody.</summary>
    public virtual bool IsEnemyAffectedByDificculty() => true;

    protected override Snapshot InternalAwake()
    {
        NavMeshAgent = Find<NavAgent>();
        return Find<Animator>() is { } animator ? new(new RestoreObjectStatesModule(animator)) : new();
    }

    protected override void OnActivate() { }
    protected override void OnSleep() { }
    protected override void InternalUpdate() { }

    /// <summary>A pooled enemy begins anew.</summary>
    public virtual void ResetSomeoneConfigurationInSpawnedMonsters() => IsSpawnedMonster = true;

    public virtual void RegisterMainCharacterEvents() { }
    public virtual void UnregisterMainCharacterEvents() { }
    public virtual void DeactivateAttackWarning() { }

    protected void OnDeath() => OnCharacterDidDie?.Invoke(this);
}
