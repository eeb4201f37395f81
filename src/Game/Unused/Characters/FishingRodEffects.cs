namespace vorel.Corvane.Configurations;

/// <summary>What a cast may do to whom it hits.</summary>
public abstract record BaseFishingRodEffectConfiguration;

/// <param name="Duration">Seconds.</param>
public sealed record PoisonEffectConfiguration(float Duration) : BaseFishingRodEffectConfiguration;

/// <param name="Duration">Seconds.</param>
public sealed record StunEffectConfiguration(float Duration) : BaseFishingRodEffectConfiguration;
