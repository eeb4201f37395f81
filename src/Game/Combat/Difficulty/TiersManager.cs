/// <summary>How strong enemies and attacks are, and how much they pay.</summary>
public abstract class AbstractTier(float number, float attack, float life, int drop)
{
    public float TierNumber { get; } = number;
    public float TierRateAttackMultiplier { get; } = attack;
    public float TierRateLifeMultiplier { get; } = life;
    public int TierRateDropMultiplier { get; } = drop;
}

public sealed class Tier1() : AbstractTier(1, 1, 1, 1);

public sealed class Tier1_5() : AbstractTier(1.5f, 1.15f, 1.15f, 2);

public sealed class Tier2() : AbstractTier(2, 1.3f, 1.3f, 3);

public sealed class Tier2_5() : AbstractTier(2.5f, 1.45f, 1.45f, 6);

public sealed class Tier3() : AbstractTier(3, 1.6f, 1.6f, 9);

public sealed class Tier3_5() : AbstractTier(3.5f, 1.75f, 1.75f, 18);

public sealed class Tier4() : AbstractTier(4, 1.9f, 1.9f, 27);

public static class TiersManager
{
    private static readonly Dictionary<Type, AbstractTier> sTiers = new()
    {
        [typeof(Tier1)] = new Tier1(),
        [typeof(Tier1_5)] = new Tier1_5(),
        [typeof(Tier2)] = new Tier2(),
        [typeof(Tier2_5)] = new Tier2_5(),
        [typeof(Tier3)] = new Tier3(),
        [typeof(Tier3_5)] = new Tier3_5(),
        [typeof(Tier4)] = new Tier4(),
    };

    public static AbstractTier GetTierInformation(Type tier) =>
        sTiers.TryGetValue(tier, out var known) ? known : throw new ArgumentException($"{tier.Name} is no tier: name one of {string.Join(", ", sTiers.Values)}");
}
