public sealed class StateDataPack_VudOver_Interacting(Type interactedObject) : AbstractCharacterStateDataPack
{
    public Type InteractedObject { get; set; } = interactedObject;
}
