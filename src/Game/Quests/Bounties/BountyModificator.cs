/// <summary>Makes the enemy beside it the target of a bounty. All numbers are multipliers.</summary>
public sealed class BountyModificator : Behaviour
{
    public float LifeMultiplier { get; private set; } = 1;
    public float MovementSpeedMultiplier { get; private set; } = 1;
    public float AttackSpeedMultiplier { get; private set; } = 1;
    public float DamageMultiplier { get; private set; } = 1;
    public float WaitMultiplier { get; private set; } = 1;
    /// <summary>Only counts for species that can change their size.</summary>
    public float? SizeScale { get; private set; }
    public Type TierType { get; private set; } = typeof(Tier1);
    public BountyEnemyColorProperties? ColorProperties { get; private set; }

    public void ConfigureModificator(float life, float movement, float attackSpeed, float damage, float? sizeScale, float wait, BountyEnemyColorProperties? color, Type tier)
    {
        (LifeMultiplier, MovementSpeedMultiplier, AttackSpeedMultiplier, DamageMultiplier) = (life, movement, attackSpeed, damage);
        (SizeScale, WaitMultiplier, ColorProperties, TierType) = (sizeScale, wait, color, tier);
        Find<AbstractEnemy>()!.ApplyBountyModificator(this);
    }
}
