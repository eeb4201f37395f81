namespace vorel.Corvane.VelocityProviders;

/// <summary>Tells a character where it is being moved to: by a blow, a roll, a leap or a hook. Asked in each fixed step.</summary>
public interface IMoveToProvider
{
    /// <param name="time">Seconds since the last step.</param>
    void Update(float time);
    Vector3 DestinationPosition { get; }
}

/// <summary>The character finds the way there by itself, this fast.</summary>
public interface IVelocityProvider
{
    /// <summary>Units a second.</summary>
    float AbsoluteVelocity { get; }
}

/// <summary>The character is wherever this says.</summary>
public interface ICurrentPositionProvider
{
    Vector3 CurrentPosition { get; }
}

/// <summary>The move ends after some time, wherever the character is then.</summary>
public interface ITimeStoppableVelocityProvider
{
    /// <summary>Seconds.</summary>
    float Time { get; }
}

/// <summary>Straight to a place at one speed, and no longer than that takes.</summary>
public sealed class FixedFollowerVelocityProvider(float velocity, Vector3 initialPosition, Vector3 destinationPosition)
    : IMoveToProvider, IVelocityProvider, ITimeStoppableVelocityProvider
{
    public float AbsoluteVelocity { get; set; } = velocity;
    public Vector3 DestinationPosition { get; set; } = destinationPosition;
    public float Time { get; set; } = Vector3.Distance(initialPosition, destinationPosition) / velocity;

    public void Update(float time) { }
}

/// <summary>Straight to a place within some seconds.</summary>
public sealed class FixedTimeProvider(float time, Vector3 currentPosition, Vector3 destinationPosition) : IMoveToProvider, IVelocityProvider, ITimeStoppableVelocityProvider
{
    public Vector3 DestinationPosition { get; } = destinationPosition;
    public float AbsoluteVelocity { get; } = SimulatedPhysicsHelper.CalculateUniformVelocity(Vector3.Distance(currentPosition, destinationPosition), time);
    public float Time { get; } = time;

    public void Update(float time) { }
}
