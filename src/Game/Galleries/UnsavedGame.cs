/// <summary>Gives a developer scene a new game that nobody keeps.</summary>
public sealed class UnsavedGame : Behaviour
{
    protected override void OnCreated() => GameStateManager.BeginUnsavedGame();
}
