namespace vorel.Corvane.Configurations;

/// <summary>The numbers of an enemy. Its tier and the difficulty make it tougher than it says here.</summary>
public class EnemyConfiguration : CharacterConfiguration
{
    private int mBaseLife;
    private AbstractTier? mTierInformation;

    public float AggressiveSpeed { get; set; }                   // units a second, after the hero
    public float SurroundSpeed { get; set; }                     // and around him

    /// <summary>
    /// Is set to the life of the first tier, and read as that of the enemy's own tier, on the difficulty of this moment. So <c>MaxLife *= 2</c>
    /// would also count the tier twice.
    /// </summary>
    public int MaxLife
    {
        get
        {
            var tier = TierInformation;
            return (int)((tier.TierRateLifeMultiplier + DifficultyManager.INSTANCE.GetTierExtraEnemy_Life_MultiplierToCounterBalanceEnchantments(tier.GetType())) * mBaseLife);
        }
        set => mBaseLife = value;
    }

    /// <summary>Whoever changes it later also calls <see cref="ForceTierInformationUpdate"/>.</summary>
    public Type TierType { get; set; } = typeof(Tier1);

    public AbstractTier TierInformation => mTierInformation ??= TiersManager.GetTierInformation(TierType);

    public void ForceTierInformationUpdate() => mTierInformation = TiersManager.GetTierInformation(TierType);
}

public sealed class EnemyConfiguration_Shark_Anchor : EnemyConfiguration
{
    public float WhirlwindSpeed { get; set; } = 230;
}
