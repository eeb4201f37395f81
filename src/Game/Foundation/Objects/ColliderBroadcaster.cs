/// <summary>Tells others what touches the colliders of its object.</summary>
public sealed class ColliderBroadcaster : Behaviour
{
    public event Action<Touch>? CollisionEnter, CollisionStay, CollisionExit;
    public event Action<Collider>? TriggerEnter, TriggerStay, TriggerExit;

    protected override void OnContactBegan(Touch touch) => CollisionEnter?.Invoke(touch);
    protected override void OnContactHeld(Touch touch) => CollisionStay?.Invoke(touch);
    protected override void OnContactEnded(Touch touch) => CollisionExit?.Invoke(touch);
    protected override void OnTriggerEntered(Touch touch) => TriggerEnter?.Invoke(touch.Other);
    protected override void OnTriggerInside(Touch touch) => TriggerStay?.Invoke(touch.Other);
    protected override void OnTriggerLeft(Touch touch) => TriggerExit?.Invoke(touch.Other);
}
