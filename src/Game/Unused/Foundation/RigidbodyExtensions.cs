namespace vorel.Utils;

public static class RigidbodyExtensions
{
    /// <summary>Keeps the body in the plane of the screen: for things in interfaces.</summary>
    public static void Set2DMode(this Body rigidBody) => rigidBody.Locks = BodyLocks.MoveZ | BodyLocks.TurnX | BodyLocks.TurnY;
}
