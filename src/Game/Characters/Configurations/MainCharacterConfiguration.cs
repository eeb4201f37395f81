namespace vorel.Corvane.Configurations;

public interface IFishingRodOwnerConfiguration
{
    HookConfiguration HookConfiguration { get; set; }
}

/// <summary>The hero's numbers. What he wears may change how fast he is: see <see cref="StatChanger"/>.</summary>
public sealed class MainCharacterConfiguration : CharacterConfiguration, IFishingRodOwnerConfiguration
{
    // Units a second.
    public float StartingWalkVelocity { get => field * Factor; set; }
    public float MaximumVelocity { get => field * Factor; set; } = 300;
    public float MaximumVelocityWhenFishing { get => field * Factor; set; } = 150;
    public float PoisonedMaximumVelocity { get => field * Factor; set; } = 150;
    public float PoisonedVelocityWhenFishing { get => field * Factor; set; } = 100;
    public float MaximumVelocityWhenChargingSpecialAttack => InventoryManager.SelectedWeapon is { } weapon ? weapon.VelocityMaxOfOwnerWhenChargingSpecialAttack * Factor : MaximumVelocity;

    public int StartingLife { get; set; } = 500;
    public int InitialHearts { get; set; } = 5;
    public float StartingEnergyBar { get; set; }

    // Seconds.
    public float AccelerationTime { get; set; } = 0.05f;
    public float DeccelerationTime { get; set; } = 0.05f;
    public float InvulnerabilityTime { get; set; } = 1.5f;
    public float LevelFinishedAnimationTime { get; set; } = 4;

    public HookConfiguration HookConfiguration { get; set; } = new();

    private static float Factor => StatChanger.Instance.MainCharVelocityMultiplier;
}

/// <summary>How the hook flies.</summary>
public sealed class HookConfiguration
{
    private float mHookDistance = 555, mHookTravelTime = 0.4f;

    /// <summary>How far it reaches; units.</summary>
    public float HookDistance { get => mHookDistance * StatChanger.Instance.HookDistanceMultiplier; set => mHookDistance = value; }

    /// <summary>Seconds.</summary>
    public float HookTravelTime { get => mHookTravelTime * StatChanger.Instance.HookTravelTimeMultiplier; set => mHookTravelTime = value; }

    /// <summary>Seconds that an enemy is stunned after being hooked.</summary>
    public float StunningTime { get; set; } = 1;

    /// <summary>A longer reach takes longer; only a shorter time makes it faster.</summary>
    public float HookVelocity => mHookDistance / HookTravelTime;
}
