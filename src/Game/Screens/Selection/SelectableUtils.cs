/// <summary>How screens drive their widgets.</summary>
public static class SelectableUtils
{
    public enum SelectableMessages { Entered, Pressed, Lifted, Exited, Reset }

    private const float SCROLL_MARGIN = 30;                      // units between a selected widget and the edge of its list
    private const float SCROLL_TIME = 0.3f;                      // seconds

    public static void InterpretMessage(SelectableAbstract? selectable, SelectableMessages message) => SelectableAbstract.InterpretMessage(message, selectable);

    /// <summary>Brings a widget into the sight of whoever selects without a pointer.</summary>
    public static void RefreshScroll(SelectableAbstract selectable)
    {
        if (LastInputOrigin.Instance.LastInput != LastInputOrigin.eInputOrigin.Touch) RefreshScrollLinear(selectable);
    }

    public static void RefreshScrollLinear(SelectableAbstract selectable)
    {
        if (!selectable.ScrollRect || !selectable.ScrollRect.Content || selectable.ScrollRect.Find<UiRect>() is not { } window) return;
        World.Current.Ui.Layout();
        var content = selectable.ScrollRect.Content;
        // Left, bottom, right and top, all seen from the window.
        Vector4 view = window.Edges, widget = selectable.RectTrans.EdgesIn(window), all = content.EdgesIn(window);
        if (view.W - widget.W <= SCROLL_MARGIN) Scroll(view.W - widget.W - Math.Min(SCROLL_MARGIN, all.W - widget.W));
        else if (widget.Y - view.Y <= SCROLL_MARGIN) Scroll(view.Y - widget.Y + Math.Min(SCROLL_MARGIN, widget.Y - all.Y));

        void Scroll(float way)
        {
            selectable.ScrollTween?.Cancel();
            selectable.ScrollTween = World.Current.Tweens.MoveLocal(content.Object, Axis.Y, content.Object.LocalPosition.Y + way, SCROLL_TIME).Eased(Ease.OutQuart).Unscaled();
        }
    }

    /// <summary>From a size back to the whole one. Menus move while the game stands still.</summary>
    internal static void Spring(SceneObject o, float from, float seconds)
    {
        SetScale(o, from);
        World.Current.Tweens.Scale(o, 1, seconds).Eased(Ease.Spring).Unscaled();
    }

    internal static void SetScale(SceneObject o, float scale)
    {
        World.Current.Tweens.CancelScale(o);                     // only that: the widget may be sliding in
        o.LocalScale = new(scale);
    }
}
