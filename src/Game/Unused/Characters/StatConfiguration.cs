namespace vorel.Corvane.Configurations;

public delegate void StatConfigurationHandler(StatChanger statChanger);

/// <summary>What one piece of clothing or one hook changes.</summary>
public sealed class StatConfiguration(StatConfigurationHandler statConfigurationHandler)
{
    public void ChangeStats(StatChanger statChanger) => statConfigurationHandler(statChanger);
}
