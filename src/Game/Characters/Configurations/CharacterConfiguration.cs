namespace vorel.Corvane.Configurations;

/// <summary>The numbers of a character.</summary>
public abstract class CharacterConfiguration;

/// <summary>What a cast may do to whom it hits.</summary>
public abstract record BaseFishingRodEffectConfiguration;

/// <param name="Duration">Seconds.</param>
public sealed record PoisonEffectConfiguration(float Duration) : BaseFishingRodEffectConfiguration;

/// <param name="Duration">Seconds.</param>
public sealed record StunEffectConfiguration(float Duration) : BaseFishingRodEffectConfiguration;
