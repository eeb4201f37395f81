namespace vorel.Corvane.Configurations;

/// <summary>What the hero's clothes and hooks do to his numbers.</summary>
public sealed class StatChanger
{
    static StatChanger() => ProcessState.OnReset(Reset);

    public static StatChanger Instance { get; private set; } = new();

    public float MainCharVelocityMultiplier { get; set; } = 1;
    public float EnemyRangeMultiplier { get; set; } = 1;
    public float HookDistanceMultiplier { get; set; } = 1;
    public float HookTravelTimeMultiplier { get; set; } = 1;
    public Vector2 HookColliderSizeMultiplier { get; set; } = Vector2.One;
    public int MainCharLifeIncrement { get; set; }

    public static void Reset() => Instance = new();
}
