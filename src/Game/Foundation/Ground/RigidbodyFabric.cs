namespace vorel.Corvane;

public static class RigidbodyFabric
{
    /// <summary>The body of every character: it slides over the ground, and neither falls nor turns.</summary>
    public static Body Create(SceneObject gameObject) =>
        gameObject.Add<Body>(body => body.Locks = BodyLocks.MoveY | BodyLocks.TurnX | BodyLocks.TurnY | BodyLocks.TurnZ);
}
