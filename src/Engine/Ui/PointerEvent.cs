namespace Corvane.Engine;

/// <summary>What the pointer did.</summary>
/// <param name="Position">Canvas units from the lower left corner of the <see cref="Screen"/>.</param>
/// <param name="Moved">Since the last frame.</param>
/// <param name="IsCancelled">The press has become something else, a scroll or nothing at all: let go, but don't act.</param>
/// <param name="Finger">Which one it was; <see cref="Finger.MOUSE"/> for the mouse.</param>
public readonly record struct PointerEvent(Vector2 Position, Vector2 Moved, bool IsCancelled = false, int Finger = Engine.Finger.MOUSE);

// Any component may take up these interfaces. The frontmost picture under the pointer is asked first, then the objects above it, up to
// the first that has the interface. Disabled components are told too.

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent e);
}

public interface IPointerDown
{
    void OnPointerDown(PointerEvent e);
}

/// <summary>Comes to whoever got the down, wherever the pointer is by then.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

/// <summary>Down and up on the same object.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent e);
}

public interface IPointerDrag
{
    /// <summary>A finger that goes up or down on it means the list that it lies in.</summary>
    bool IsDraggedSideways => false;

    void OnDragBegan(PointerEvent e) { }
    void OnDragged(PointerEvent e);
    void OnDragEnded(PointerEvent e) { }
}

public interface IPointerWheel
{
    /// <param name="notches">Up is positive.</param>
    void OnWheel(PointerEvent e, float notches);
}
