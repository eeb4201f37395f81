namespace Corvane.Engine;

/// <summary>The game's unseeded chance. A start option gives it a seed, so that a play can be repeated exactly.</summary>
public static class RandomSource
{
    private static Random sRandom = new();

    public static void Seed(int seed) => sRandom = new(seed);

    /// <summary>For tests that load the dice; it holds until the next seed.</summary>
    public static void Use(Random random) => sRandom = random;

    /// <summary>0 to 1, both included.</summary>
    public static float Value => (float)(sRandom.Next() / (double)(int.MaxValue - 1));

    /// <summary>Both ends included.</summary>
    public static float Range(float from, float to) => from + (to - from) * Value;

    /// <summary>Without the upper end; the lower end when there is nothing between.</summary>
    public static int Range(int from, int below) => below <= from ? from : sRandom.Next(from, below);
}
