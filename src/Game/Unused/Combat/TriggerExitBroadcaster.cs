namespace vorel.Utils.Collisions;

public delegate void TriggerExitHandler(Collider collider);

/// <summary>Tells who has left its trigger.</summary>
public sealed class TriggerExitBroadcaster : Behaviour
{
    public event TriggerExitHandler? TriggerExit;

    protected override void OnTriggerLeft(Touch touch) => TriggerExit?.Invoke(touch.Other);
}
