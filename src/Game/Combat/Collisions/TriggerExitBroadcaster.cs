namespace vorel.Utils.Collisions;

public delegate void TriggerExitHandler(Collider collider);

/// <summary>Tells who has left its trigger, also those who were switched off in it: physics says nothing of them.</summary>
public sealed class TriggerExitBroadcaster : Behaviour
{
    private readonly List<Collider> mEnteredColliders = [];

    public event TriggerExitHandler? TriggerExit;

    protected override void OnTriggerEntered(Touch touch) => mEnteredColliders.Add(touch.Other);

    protected override void OnTriggerLeft(Touch touch) => Leave(touch.Other);

    protected override void OnFrame()
    {
        for (int i = mEnteredColliders.Count - 1; i >= 0; i--)
            if (!mEnteredColliders[i] || !mEnteredColliders[i].IsRunning) Leave(mEnteredColliders[i]);
    }

    private void Leave(Collider collider)
    {
        if (mEnteredColliders.Remove(collider)) TriggerExit?.Invoke(collider);
    }
}
