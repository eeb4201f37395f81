using vorel.Corvane.Characters;

/// <summary>Whoever fights the hero.</summary>
public abstract class AbstractEnemy : CharacterWithLifetime
{
    /// <summary>Was not in the level from the beginning, and goes with the room in which it came.</summary>
    public bool IsSpawnedMonster { get; private set; }

    /// <summary>The hero's blows count for more on an easy difficulty, but not against everybody.</summary>
    public virtual bool IsEnemyAffectedByDificculty() => true;

    /// <summary>A pooled enemy begins anew.</summary>
    public virtual void ResetSomeoneConfigurationInSpawnedMonsters() => IsSpawnedMonster = true;

    public virtual void OnAnchorUsed() { }
    public virtual void OnCharacterArrivedInAnchor() { }
    public virtual void RegisterMainCharacterEvents() { }
    public virtual void UnregisterMainCharacterEvents() { }
    public virtual void DeactivateAttackWarning() { }

    // ---- how far away the hero is, for each of its attacks

    /// <summary>Neither too far nor too near.</summary>
    public virtual bool GetIsAttackWithinRange(string rangeID) => false;
    public virtual bool GetIsAttackOutsideMinRange(string rangeID) => false;
}
