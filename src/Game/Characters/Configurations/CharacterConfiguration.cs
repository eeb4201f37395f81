namespace vorel.Corvane.Configurations;

/// <summary>The numbers of a character.</summary>
public abstract class CharacterConfiguration;
