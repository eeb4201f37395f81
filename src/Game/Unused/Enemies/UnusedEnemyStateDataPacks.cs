public sealed class StateDataPack_Enemy_LeapAttack(Vector3 distanceVector, float movementDuration) : AbstractCharacterStateDataPack
{
    public Vector3 DistanceVector { get; set; } = distanceVector;
    public float MovementDuration { get; set; } = movementDuration;
}

public sealed class StateDataPack_Diver_ToEnterArena(Type nextState, Vector3 enterPosition, bool isSupermanStartingOnRight) : AbstractCharacterStateDataPack
{
    public Type NextState { get; set; } = nextState;
    public Vector3 EnterPosition { get; set; } = enterPosition;
    public bool IsSupermanStartingOnRight { get; set; } = isSupermanStartingOnRight;
}

public sealed class StateDataPack_Diver_ToSuperman(bool isSupermanStartingOnRight) : AbstractCharacterStateDataPack
{
    public bool IsSupermanStartingOnRight { get; set; } = isSupermanStartingOnRight;
}
