/// <summary>A mini-boss: a named variant of a species. It only gives its <see cref="Stats"/>.</summary>
public interface ISpecialEnemy
{
    SpecialEnemyStats Stats { get; }

    float SpeedMultiplier => Stats.Speed;
    float LifeMultiplier => Stats.Life;
    float DamageMultiplier => Stats.Damage;
    float AttackSpeedMultiplier => Stats.AttackSpeed;
    float WaitMultiplier => Stats.Wait;
    string NameKey => Stats.NameKey;
    bool HasCinematicAnimation => Stats.HasCinematicAnimation;
    bool UseISpecialAggroCategory => Stats.UseISpecialAggroCategory;
}

/// <summary>How a mini-boss differs from its species; all numbers are multipliers.</summary>
/// <param name="NameKey">Of its name in the texts.</param>
public sealed record SpecialEnemyStats(string NameKey)
{
    public float Speed { get; init; } = 1;
    /// <summary>Of the life that its species has at its tier; the tier's own multiplier then counts once more.</summary>
    public float Life { get; init; } = 1;
    public float Damage { get; init; } = 1;
    public float AttackSpeed { get; init; } = 1;
    /// <summary>Of its pauses between two moves.</summary>
    public float Wait { get; init; } = 1;
    /// <summary>A wave announces it by name.</summary>
    public bool HasCinematicAnimation { get; init; } = true;
    /// <summary>It has an aggro token of its own, and doesn't wait for regular enemies.</summary>
    public bool UseISpecialAggroCategory { get; init; } = true;
}
