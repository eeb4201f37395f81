namespace vorel.Corvane.Companion;

/// <summary>Whatever releases energy for the hero's special attack when it is hit.</summary>
public interface IEnergyDrop
{
    /// <summary>The energy has reached the companion.</summary>
    event Action<IEnergyDrop>? EnergyDropped;

    bool CanDropEnergy();
    void HandleOnEnergyAbsorbed();
}
