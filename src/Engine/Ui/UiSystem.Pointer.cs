namespace Corvane.Engine;

// Who is told what the pointer does.
public sealed partial class UiSystem
{
    private readonly Press mPointerPress = new();
    private SceneObject? mHovered, mSelected;
    private Vector2 mPointer;
    private bool mIsResting;                             // since keys were used last, or a click has opened something else, the pointer has not been

    /// <summary>The object that keys and gamepads work on, for screens that want one; null once it is destroyed.</summary>
    public SceneObject? Selected
    {
        get => mSelected ? mSelected : null;
        set => mSelected = value;
    }

    /// <summary>The frontmost picture under the pointer that stops it, whether or not anybody listens there.</summary>
    public SceneObject? UnderPointer { get; private set; }

    /// <summary>What that was when the present press began; null without a press.</summary>
    public SceneObject? PressBeganOn { get; private set; }

    public bool DeliversPointerEvents { get; set; } = true;

    /// <summary>Until the pointer is used again, it chooses nothing: for what comes to lie under it after a click.</summary>
    public void RestPointer() => mIsResting = true;

    internal void DeliverPointerEvents()
    {
        if (!DeliversPointerEvents) return;
        var input = World.Input;
        PointerEvent now = new(input.Pointer, input.Pointer - mPointer, Finger: input.PointerFinger ?? Finger.MOUSE);
        mPointer = input.Pointer;
        var press = input.PointerPress;
        bool isAway = press is null && input.LastDevice == DeviceKind.Touch;         // no finger, no pointer
        bool isDeaf = false;
        UnderPointer = isAway ? null : FindAt(mPointer, out isDeaf);
        var listener = isDeaf ? null : UnderPointer;

        // A pointer that is left alone must not take the choice from the keys when something slides under it.
        bool wasResting = mIsResting;
        mIsResting = !input.IsPointerUsed && (mIsResting || input.AnyPressed);
        if (!mIsResting) Hover(Above<IPointerEnter, IPointerExit>(listener), now, anew: wasResting);
        if (press is null or FingerPhase.Began) PressBeganOn = press is null ? null : UnderPointer;
        if (press is { } phase) mPointerPress.Follow(phase, listener, now);
        if (input.Wheel != 0) Tell<IPointerWheel, (PointerEvent Event, float Notches)>(Above<IPointerWheel, IPointerWheel>(listener), (now, input.Wheel), static (x, e) => x.OnWheel(e.Event, e.Notches));
        DeliverOtherFingers();
    }

    /// <summary>Cameras in front are asked first. What lies behind one that paints everything over can't be pressed.</summary>
    private SceneObject? FindAt(Vector2 screenPoint, out bool isDeaf)
    {
        isDeaf = false;
        var cameras = World.Cameras.All;
        for (int i = cameras.Length - 1; i >= 0; i--)
        {
            var camera = cameras[i];
            if (!camera.Shows(screenPoint)) continue;
            var view = camera.View;
            var point = camera.FromMiddle(view, screenPoint);
            SceneObject? found = null;
            ulong order = 0;
            foreach (var canvas in mCanvases)
            {
                if (!canvas.IsSeenBy(camera) || found is not null && canvas.Order(view) < order) continue;
                if (canvas.Find(point, view, out bool deaf) is not { } hit) continue;
                (found, order, isDeaf) = (hit, canvas.Order(view), deaf);
            }
            if (found is not null || camera.Clears) return found;
        }
        return null;
    }

    /// <summary>Where a pointer finds the middle of an element; null when it is off the screen.</summary>
    internal Vector2? PlaceOf(UiRect element) => FindOnScreen(element)?.Place;

    /// <summary>The pointer's place in a rectangle, from its pivot; also far outside, while something is dragged. Null while its middle is off the screen.</summary>
    internal Vector2? PointIn(UiRect rect, Vector2 screenPoint)
    {
        if (FindOnScreen(rect) is not var (camera, canvas, _)) return null;
        var view = camera.View;
        return canvas.PointIn(rect, camera.FromMiddle(view, screenPoint), view);
    }

    /// <summary>The middle of an element, as the frontmost camera shows it.</summary>
    private (Camera Camera, Canvas Canvas, Vector2 Place)? FindOnScreen(UiRect element)
    {
        if (OutermostCanvasOf(element) is not { } canvas) return null;
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        var cameras = World.Cameras.All;
        for (int i = cameras.Length - 1; i >= 0; i--)
            if (canvas.IsSeenBy(cameras[i]) && canvas.ToScreen((corners[0] + corners[2]) / 2, cameras[i]) is var place && cameras[i].Shows(place))
                return (cameras[i], canvas, place);
        return null;
    }

    private static Canvas? OutermostCanvasOf(UiRect element)
    {
        Canvas? canvas = null;
        for (SceneObject? at = element.Object; at is not null; at = at.Parent) canvas = at.Find<Canvas>() ?? canvas;
        return canvas;
    }

    private void Hover(SceneObject? target, PointerEvent e, bool anew)
    {
        if (ReferenceEquals(target, mHovered) && !anew) return;
        var left = mHovered;
        mHovered = target;
        Tell<IPointerExit, PointerEvent>(left, e, static (x, e) => x.OnPointerExit(e));
        Tell<IPointerEnter, PointerEvent>(target, e, static (x, e) => x.OnPointerEnter(e));
    }

    /// <summary>The nearest object, from here upwards, with a component that listens to one of the two.</summary>
    private static SceneObject? Above<TFirst, TSecond>(SceneObject? at)
    {
        for (; at is not null; at = at.Parent)
            foreach (var component in at.Components)
                if (component is TFirst or TSecond) return at;
        return null;
    }

    private static void Tell<TListener, TNews>(SceneObject? target, TNews news, Action<TListener, TNews> tell)
    {
        if (!target) return;
        for (int i = 0; i < target.Components.Length; i++)       // a listener may add components
        {
            if (target.Components[i] is not TListener listener) continue;
            try { tell(listener, news); }
            catch (Exception e) { World.Failed(target.Components[i], typeof(TListener).Name[1..], e); }
        }
    }
}
