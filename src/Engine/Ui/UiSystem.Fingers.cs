namespace Corvane.Engine;

// One finger points like a mouse. The others can still hold things: a stick with one thumb, a button with the other.
public sealed partial class UiSystem
{
    private readonly Dictionary<int, (SceneObject Held, Vector2 At)> mHeldByFingers = [];

    private void DeliverOtherFingers()
    {
        foreach (var finger in World.Input.Fingers)
        {
            if (finger.Id == World.Input.PointerFinger) continue;
            if (finger.Phase == FingerPhase.Began) Hold(finger);
            else if (mHeldByFingers.TryGetValue(finger.Id, out var held)) Move(finger, held.Held, new(finger.Position, finger.Position - held.At));
        }
    }

    private void Hold(Finger finger)
    {
        var found = FindAt(finger.Position, out bool isDeaf);
        if (isDeaf || Above<IPointerDown, IPointerDown>(found) is not { } target) return;
        mHeldByFingers[finger.Id] = (target, finger.Position);
        Tell<IPointerDown, PointerEvent>(target, new(finger.Position, default), static (x, e) => x.OnPointerDown(e));
    }

    private void Move(Finger finger, SceneObject held, PointerEvent e)
    {
        mHeldByFingers[finger.Id] = (held, finger.Position);
        if (finger.Phase == FingerPhase.Moved) Tell<IPointerDrag, PointerEvent>(held, e, static (x, e) => x.OnDragged(e));
        if (finger.Phase is not (FingerPhase.Ended or FingerPhase.Cancelled)) return;
        mHeldByFingers.Remove(finger.Id);
        Tell<IPointerUp, PointerEvent>(held, e with { IsCancelled = finger.Phase == FingerPhase.Cancelled }, static (x, e) => x.OnPointerUp(e));
    }
}
