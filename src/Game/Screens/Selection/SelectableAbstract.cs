using static SelectableUtils;

/// <summary>
/// A widget that mouse, finger, keys and gamepad work alike. One widget of the whole interface is selected at a time; messages move it between
/// entered, pressed and lifted, and a click is always a press and a lift. The pointer sends its messages by itself, everything else comes from
/// the screens: <c>SelectableUtils.InterpretMessage(button, SelectableMessages.Entered)</c>.
/// </summary>
public abstract class SelectableAbstract : Behaviour, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    private static SelectableAbstract? sSelected;
    private static bool sIsPointing;

    private UiRect? mRectTransform;

    static SelectableAbstract() => ProcessState.OnReset(() => sSelected = null);

    [Content] public UiEvent OnClick { get; private set; } = new();
    [Content("a widget around this one: a slot that a delete button lies in")] public SelectableAbstract? Parent { get; private set; }
    [Content("the list it lies in, which follows the selection")] public ScrollView? ScrollRect { get; set; }

    /// <summary>Null when there is none, or it has been destroyed.</summary>
    public static SelectableAbstract? Selected
    {
        get => sSelected ? sSelected : null;
        set
        {
            sSelected = value;
            // The pointer is where the player looks; a list that moved away from it would be a nuisance.
            if (!sIsPointing && value) SelectableUtils.RefreshScroll(value);
        }
    }

    public bool Pressed { get; private set; }

    public UiRect RectTrans => mRectTransform ? mRectTransform : mRectTransform = Find<UiRect>() ?? throw new InvalidOperationException($"\"{Name}\" can only be selected with a UiRect");

    /// <summary>Each time it becomes the entered one.</summary>
    public event Action? EventEntered;

    internal Tween? ScrollTween { get; set; }

    // ---- for the kinds of widgets

    public virtual bool HasParent() => false;
    public virtual bool HasClickFeedback() => true;
    public abstract void OnPointerDownOverridable();
    public abstract void OnPointerUpOverridable();
    public abstract void OnPointerEnterOverridable();
    public abstract void OnPointerExitOverridable();
    protected virtual void ResetOverridable() { }

    public void CallPointerDown()
    {
        if (HasClickFeedback()) OnPointerDownOverridable();
    }

    public void CallPointerUp()
    {
        if (HasClickFeedback()) OnPointerUpOverridable();
    }

    public void CallPointerEnter()
    {
        EventEntered?.Invoke();
        OnPointerEnterOverridable();
    }

    public void CallPointerExit() => OnPointerExitOverridable();

    public void Reset()
    {
        Pressed = false;
        OnPointerExitOverridable();
        if (Selected == this) sSelected = null;
        ResetOverridable();
    }

    /// <summary>Trembles once, to be noticed.</summary>
    public void Shake() => SelectableUtils.Spring(Object, 0.96f, 0.25f);

    // A press ends with the widget, or no other could ever be pressed.
    protected override void OnDisabled()
    {
        if (!Pressed) return;
        Pressed = false;
        CallPointerUp();
    }

    // ---- what the pointer does

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (!LastInputOrigin.IsGamepad()) Point(SelectableMessages.Pressed);
    }

    public virtual void OnPointerEnter(PointerEvent e)
    {
        if (LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Mouse) Point(SelectableMessages.Entered);
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (!e.IsCancelled && !LastInputOrigin.IsGamepad()) Point(SelectableMessages.Lifted);
        else if (Pressed)
        {
            Pressed = false;                                     // the press has become a scroll, or the player has taken up the gamepad
            CallPointerUp();
        }
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        if (LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Mouse) Point(SelectableMessages.Exited);
    }

    private void Point(SelectableMessages message)
    {
        if (!IsRunning) return;
        sIsPointing = true;
        try { InterpretMessage(message, this); }
        finally { sIsPointing = false; }
    }

    // ---- the selection

    /// <summary>Messages that don't fit what is selected and pressed now are ignored.</summary>
    public static void InterpretMessage(SelectableMessages message, SelectableAbstract? next)
    {
        if (!next) return;
        switch (message)
        {
            case SelectableMessages.Entered: Enter(next); break;
            case SelectableMessages.Pressed: Press(next); break;
            case SelectableMessages.Lifted: Lift(next); break;
            case SelectableMessages.Exited: Exit(next); break;
            case SelectableMessages.Reset: LetGo(next); break;
        }
    }

    private static void Enter(SelectableAbstract next)
    {
        var selected = Selected;
        if (selected == next || selected && selected.Pressed) return;
        if (selected)
        {
            selected.CallPointerUp();
            selected.CallPointerExit();
        }
        Selected = next;
        next.CallPointerEnter();
    }

    private static void Press(SelectableAbstract next)
    {
        var selected = Selected;
        if (selected && selected.Pressed) return;
        if (selected && selected != next && selected != next.Parent) selected.CallPointerExit();
        Selected = next;
        next.Pressed = true;
        if (selected != next) next.CallPointerEnter();
        next.CallPointerDown();
    }

    private static void Lift(SelectableAbstract next)
    {
        if (Selected != next || !next.Pressed) return;
        next.CallPointerUp();
        next.Pressed = false;
        next.OnClick.Invoke(next.Object);
    }

    private static void Exit(SelectableAbstract next)
    {
        if (Selected != next || next.Pressed) return;
        next.CallPointerUp();
        next.CallPointerExit();
        Selected = null;
    }

    private static void LetGo(SelectableAbstract next)
    {
        if (Selected == next) Selected = null;
        next.ResetOverridable();
        next.CallPointerUp();
        next.CallPointerExit();
    }
}
