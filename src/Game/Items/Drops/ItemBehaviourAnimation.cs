/// <summary>What the clip of a dropped item calls: it slows down, lies still, and can be picked up.</summary>
public sealed class ItemBehaviourAnimation : Behaviour
{
    private Body? mBody;
    private Collider? mCollider;

    public event Action? EvtAnimationEnded;

    protected override void OnCreated() => mCollider = FindAbove<Collider>();

    /// <summary>It can't be collected while it flies.</summary>
    public void InitializeDrop(PoolElement poolElement, Body body)
    {
        mBody = body;
        if (mCollider) mCollider.Enabled = false;
        poolElement.PoolElementActionFinished += HandlePoolElementActionFinished;
    }

    public void ReduceVelocity()
    {
        if (mBody) mBody.Velocity /= 2;
    }

    public void KillVelocity()
    {
        if (mBody) mBody.Velocity = Vector3.Zero;
    }

    public void EnableCollect()
    {
        if (mCollider) mCollider.Enabled = true;
    }

    public void CallAnimationEnded() => EvtAnimationEnded?.Invoke();

    private void HandlePoolElementActionFinished(PoolElement poolElement)
    {
        poolElement.PoolElementActionFinished -= HandlePoolElementActionFinished;
        EvtAnimationEnded = null;
        mBody = null;
    }
}
