namespace vorel.Corvane.CameraManagement;

/// <summary>What the camera can follow.</summary>
public interface ICameraFollowable : IEngineObject
{
    Vector3 Position { get; }
    /// <summary>Where it is heading on the ground, so that the camera can look ahead; zero for nowhere.</summary>
    Vector3 NormalizedOffset { get; }
    /// <summary>How fast the camera comes to look ahead; units a second.</summary>
    float CameraOffsetVelocity { get; }
    /// <summary>How far ahead it looks; units.</summary>
    float CameraOffset { get; }
    /// <summary>Seconds that the camera lags behind; null for not at all.</summary>
    float? CameraFollowTime { get; }
}
