namespace Corvane.Engine;

// One finger points like a mouse. The others can still hold and press things: a stick with one thumb, a button with the other.
public sealed partial class UiSystem
{
    private readonly Dictionary<int, (SceneObject? Held, SceneObject? Clicked, Vector2 At)> mOtherFingers = [];

    /// <summary>Something has heard the press of this finger, and hears of it until it is lifted.</summary>
    public bool IsTaken(int finger) => finger == World.Input.PointerFinger
        ? mPressed is not null || mClicked is not null || mDragged is not null
        : mOtherFingers.TryGetValue(finger, out var pressed) && (pressed.Held is not null || pressed.Clicked is not null);

    private void DeliverOtherFingers()
    {
        foreach (var finger in World.Input.Fingers)
        {
            if (finger.Id == World.Input.PointerFinger) continue;
            if (finger.Phase == FingerPhase.Began) Press(finger);
            else if (mOtherFingers.TryGetValue(finger.Id, out var pressed)) Follow(finger, pressed.Held, pressed.Clicked, new(finger.Position, finger.Position - pressed.At, finger.Phase == FingerPhase.Cancelled, finger.Id));
        }
    }

    private SceneObject? ListenerAt(Vector2 place) => FindAt(place, out bool isDeaf) is { } found && !isDeaf ? found : null;

    private void Press(Finger finger)
    {
        var found = ListenerAt(finger.Position);
        var held = Above<IPointerDown, IPointerDown>(found);
        mOtherFingers[finger.Id] = (held, Above<IPointerClick, IPointerClick>(found), finger.Position);
        Tell<IPointerDown, PointerEvent>(held, new(finger.Position, default, Finger: finger.Id), static (x, e) => x.OnPointerDown(e));
    }

    private void Follow(Finger finger, SceneObject? held, SceneObject? clicked, PointerEvent e)
    {
        mOtherFingers[finger.Id] = (held, clicked, finger.Position);
        if (finger.Phase == FingerPhase.Moved) Tell<IPointerDrag, PointerEvent>(held, e, static (x, e) => x.OnDragged(e));
        if (finger.Phase is not (FingerPhase.Ended or FingerPhase.Cancelled)) return;
        mOtherFingers.Remove(finger.Id);
        Tell<IPointerUp, PointerEvent>(held, e, static (x, e) => x.OnPointerUp(e));
        if (!e.IsCancelled && clicked && ReferenceEquals(clicked, Above<IPointerClick, IPointerClick>(ListenerAt(finger.Position))))
            Tell<IPointerClick, PointerEvent>(clicked, e, static (x, e) => x.OnPointerClick(e));
    }
}
