namespace Corvane.Engine;

// One finger points like a mouse. The others press and drag things of their own: a stick with one thumb, a button or a list with the other.
public sealed partial class UiSystem
{
    private const float DRAG_BEGINS_AFTER = 12;          // canvas units; a tap is never quite still

    private readonly List<Press> mOtherPresses = [];     // those that have ended are used again

    /// <summary>Something has heard the press of this finger, and hears of it until it is lifted.</summary>
    public bool IsTaken(int finger) => finger == World.Input.PointerFinger ? mPointerPress.IsTaken : PressOf(finger) is { IsTaken: true };

    private void DeliverOtherFingers()
    {
        foreach (var finger in World.Input.Fingers)
        {
            if (finger.Id == World.Input.PointerFinger) continue;
            if ((PressOf(finger.Id) ?? (finger.Phase == FingerPhase.Began ? NewPress() : null)) is not { } press) continue;
            bool needsTarget = finger.Phase is FingerPhase.Began or FingerPhase.Ended;
            press.Follow(finger.Phase, needsTarget ? ListenerAt(finger.Position) : null, new(finger.Position, finger.Position - press.At, Finger: finger.Id));
        }
    }

    /// <param name="finger">Null for one that has ended.</param>
    private Press? PressOf(int? finger)
    {
        foreach (var press in mOtherPresses)
            if (press.Finger == finger) return press;
        return null;
    }

    private Press NewPress()
    {
        if (PressOf(null) is { } ended) return ended;
        mOtherPresses.Add(new());
        return mOtherPresses[^1];
    }

    private SceneObject? ListenerAt(Vector2 place) => FindAt(place, out bool isDeaf) is { } found && !isDeaf ? found : null;

    /// <summary>What a finger or the mouse has pressed, until it is let go.</summary>
    private sealed class Press
    {
        private SceneObject? mPressed, mClicked, mDragged;
        private SceneObject? mList;                      // may be meant instead of what lies in it, which hears nothing until that is clear
        private Vector2 mBeganAt;
        private bool mIsDragging;

        /// <summary>Null once it is lifted.</summary>
        public int? Finger { get; private set; }

        public Vector2 At { get; private set; }
        public bool IsTaken => mPressed is not null || mClicked is not null || mDragged is not null;

        /// <param name="target">What is below it now.</param>
        public void Follow(FingerPhase phase, SceneObject? target, PointerEvent e)
        {
            (Finger, At) = (e.Finger, e.Position);
            if (phase == FingerPhase.Began) Begin(target, e);
            else if (phase is FingerPhase.Moved or FingerPhase.Stationary) Drag(e);
            else Release(target, e with { IsCancelled = phase == FingerPhase.Cancelled });
        }

        private void Begin(SceneObject? target, PointerEvent e)
        {
            mBeganAt = e.Position;
            mPressed = Above<IPointerDown, IPointerUp>(target);
            mClicked = Above<IPointerClick, IPointerClick>(target);
            mDragged = Above<IPointerDrag, IPointerDrag>(target);
            mList = e.Finger != Engine.Finger.MOUSE && IsDraggedSideways(mDragged) ? Above<IPointerDrag, IPointerDrag>(mDragged!.Parent) : null;
            if (mList is null) TellOfPress(e);
        }

        private void TellOfPress(PointerEvent e) => Tell<IPointerDown, PointerEvent>(mPressed, e, static (x, e) => x.OnPointerDown(e));

        private static bool IsUpright(Vector2 way) => way.Length() >= DRAG_BEGINS_AFTER && MathF.Abs(way.Y) > MathF.Abs(way.X);

        /// <summary>Either the list takes the finger over, or what was touched hears of it at last.</summary>
        private void Decide(bool isListMeant, PointerEvent e)
        {
            if (mList is not { } list) return;
            mList = null;
            if (isListMeant) (mPressed, mClicked, mDragged) = (null, null, list);
            else TellOfPress(e);
        }

        private static bool IsDraggedSideways(SceneObject? target)
        {
            foreach (var component in target is null ? [] : target.Components)
                if (component is IPointerDrag { IsDraggedSideways: true }) return true;
            return false;
        }

        private void Drag(PointerEvent e)
        {
            if (!mDragged) return;
            if (!mIsDragging)
            {
                // A knob follows at once; a button in a list is still a button until the pointer has clearly left its place.
                var way = e.Position - mBeganAt;
                bool isOwnPress = ReferenceEquals(mDragged, mPressed);
                if ((!isOwnPress || mList is not null) && way.Length() < DRAG_BEGINS_AFTER) return;
                Decide(isListMeant: IsUpright(way), e);
                mIsDragging = true;
                e = e with { Moved = way };                               // what is dragged stays under the finger
                if (!isOwnPress) LetGo(e with { IsCancelled = true });
                Tell<IPointerDrag, PointerEvent>(mDragged, e, static (x, e) => x.OnDragBegan(e));
            }
            if (e.Moved != Vector2.Zero) Tell<IPointerDrag, PointerEvent>(mDragged, e, static (x, e) => x.OnDragged(e));
        }

        private void Release(SceneObject? target, PointerEvent e)
        {
            Decide(isListMeant: e.IsCancelled || IsUpright(e.Position - mBeganAt), e);           // a short swipe may come and go in one frame
            var (dragged, clicked) = (mIsDragging ? mDragged : null, mClicked);
            (mIsDragging, mDragged, mClicked, Finger) = (false, null, null, null);
            LetGo(e);
            Tell<IPointerDrag, PointerEvent>(dragged, e, static (x, e) => x.OnDragEnded(e));
            if (!e.IsCancelled && clicked && ReferenceEquals(clicked, Above<IPointerClick, IPointerClick>(target)))
                Tell<IPointerClick, PointerEvent>(clicked, e, static (x, e) => x.OnPointerClick(e));
        }

        private void LetGo(PointerEvent e)
        {
            var pressed = mPressed;
            mPressed = null;
            if (e.IsCancelled) mClicked = null;
            Tell<IPointerUp, PointerEvent>(pressed, e, static (x, e) => x.OnPointerUp(e));
        }
    }
}
