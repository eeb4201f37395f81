namespace vorel.Physics;

/// <summary>
/// Even and evenly accelerated movement along one axis: spaces in units, times in seconds. Times are checked where a wrong one would
/// send somebody to infinity.
/// </summary>
public static class SimulatedPhysicsHelper
{
    private const string TIME_MUST_BE_POSITIVE = "Valor inválido de tempo! Tem que ser maior que zero!";
    private const string TIME_MUST_NOT_BE_NEGATIVE = "Valor inválido de tempo! Tem que ser maior ou igual a zero!";

    // ---- even

    public static float CalculateUniformVelocity(float space, float time)
    {
        if (time <= 0) throw new ArgumentException(TIME_MUST_BE_POSITIVE, nameof(time));
        return space / time;
    }

    public static float CalculateUniformVelocity(float initialSpace, float finalSpace, float time) => CalculateUniformVelocity(finalSpace - initialSpace, time);

    public static float CalculateUniformFinalPosition(float initialSpace, float velocity, float time)
    {
        if (time < 0) throw new ArgumentException(TIME_MUST_NOT_BE_NEGATIVE, nameof(time));
        return velocity * time + initialSpace;
    }

    public static float CalculateUniformTime(float initialSpace, float finalSpace, float velocity) => CalculateUniformTime(finalSpace - initialSpace, velocity);

    public static float CalculateUniformTime(float distance, float velocity) => distance / velocity;

    // ---- accelerated

    /// <summary>The speed to start with in order to be there at that time.</summary>
    public static float CalculateUniformVariatedVelocity(float initialSpace, float finalSpace, float aceleration, float time)
    {
        if (time <= 0) throw new ArgumentException(TIME_MUST_BE_POSITIVE, nameof(time));
        return (finalSpace - initialSpace - aceleration * time * time / 2) / time;
    }

    public static float CalculateUniformVariatedFinalPosition(float initialSpace, float velocity, float aceleration, float time)
    {
        if (time < 0) throw new ArgumentException(TIME_MUST_NOT_BE_NEGATIVE, nameof(time));
        return velocity * time + initialSpace + aceleration * time * time / 2;
    }

    public static float CalculateUniformVariatedActualVelocity(float initialVelocity, float aceleration, float time) => aceleration * time + initialVelocity;

    public static float CalculateUniformVariatedAcceleration(float initialVelocity, float finalVelocity, float time) => (finalVelocity - initialVelocity) / time;

    /// <summary>Of the two times at which it passes there, the one with the minus before the root: it lies in the past for a start from rest.</summary>
    public static float CalculateUniformVariatedTime(float intialSpace, float finalSpace, float initialVelocity, float aceleration)
    {
        float b = 2 * initialVelocity, c = 2 * intialSpace - 2 * finalSpace;
        return (-b - MathF.Sqrt(b * b - 4 * aceleration * c)) / (2 * aceleration);
    }

    // ---- without knowing the time: speeds from ways. The sign of the result is that of the way.

    public static float CalculateStartVelocityTorricelli(float finalVelocity, float acceleration, float spaceDislocation)
    {
        int sign = AdjustDislocationAndGetSignal(ref spaceDislocation);
        return sign * MathF.Sqrt(finalVelocity * finalVelocity - 2 * acceleration * spaceDislocation);
    }

    public static float CalculateFinalVelocityTorricelli(float startVelocity, float acceleration, float spaceDislocation)
    {
        int sign = AdjustDislocationAndGetSignal(ref spaceDislocation);
        return sign * MathF.Sqrt(startVelocity * startVelocity + 2 * acceleration * spaceDislocation);
    }

    public static float CalculateTimeWithVelocityAndAcceleration(float startVelocity, float finalVelocity, float acceleration) =>
        (finalVelocity - startVelocity) / acceleration;

    /// <summary>Makes the way positive and says which sign it had.</summary>
    public static int AdjustDislocationAndGetSignal(ref float spaceDislocation)
    {
        int sign = spaceDislocation < 0 ? -1 : 1;
        spaceDislocation = MathF.Abs(spaceDislocation);
        return sign;
    }
}
