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

    // STUB: the colours of a bounty come with the hunts: a parameter here, and CharacterRecolorBounty in ApplyBountyModificator and RemoveBountyModificator.
    public void ConfigureModificator(float life, float movement, float attackSpeed, float damage, float? sizeScale, float wait, Type tier)
    {
        (LifeMultiplier, MovementSpeedMultiplier, AttackSpeedMultiplier, DamageMultiplier) = (life, movement, attackSpeed, damage);
        (SizeScale, WaitMultiplier, TierType) = (sizeScale, wait, tier);
        Find<AbstractEnemy>()!.ApplyBountyModificator(this);
    }
}
