/// <summary>The hook that points at what is selected on its screen. It hangs in front of everything there, and sways a little. Fingers point themselves.</summary>
public sealed class SelectionHook : Behaviour
{
    private static readonly Vector2 sPlace = new(16, -14);               // from the upper left corner of the widget; canvas units
    private const float SWAY = 4, SWAYS_PER_SECOND = 1.1f;               // canvas units
    private const float SPEED = 22;                                      // how much of the way it makes in a second, each moment anew

    private UiImage mPicture = null!;
    private UiRect mParent = null!;
    private Canvas mScreen = null!;
    private Vector2 mSpot;

    /// <summary>For screens with a selection of their own: it points here instead.</summary>
    public UiRect? Target { get; set; }

    protected override void OnCreated()
    {
        mPicture = Find<UiImage>()!;
        mPicture.ReceivesPointer = false;
        mParent = Object.Parent!.Find<UiRect>()!;
        mScreen = FindAbove<Canvas>()!;
    }

    protected override void OnEnabled() => mPicture.Enabled = false;

    protected override void OnLateFrame()
    {
        if (LastInputOrigin.IsTouch() || FindPointedAt() is not { } pointedAt || IsScrolledAway(pointedAt) || IsYetToCome(pointedAt))
        {
            mPicture.Enabled = false;
            return;
        }
        var widget = pointedAt.EdgesIn(mParent);
        var target = new Vector2(widget.X, widget.W) + sPlace;
        mSpot = mPicture.Enabled ? Vector2.Lerp(mSpot, target, 1 - MathF.Exp(-SPEED * Clock.UnscaledDelta)) : target;
        mPicture.Enabled = true;
        float sway = SWAY * MathF.Sin((float)(Clock.UnscaledNow * SWAYS_PER_SECOND % 1) * MathF.Tau);
        Object.LocalPosition = new(mSpot.X, mSpot.Y + sway, 0);
    }

    private UiRect? FindPointedAt()
    {
        if (Target) return Target.IsRunning ? Target : null;
        if (SelectableAbstract.Selected.Alive() is not { IsRunning: true, Pressed: false } selected || selected.FindAbove<Canvas>() != mScreen) return null;
        return selected.Object == mScreen.Object ? null : selected.RectTrans;           // a whole screen has its corner outside the picture
    }

    /// <summary>Buttons that grow out of nothing are marked before they do.</summary>
    private bool IsYetToCome(UiRect widget) => widget.EdgesIn(mParent) is var edges && edges.Z - edges.X < 1;

    private static bool IsScrolledAway(UiRect widget)
    {
        if (widget.FindAbove<ScrollView>()?.Find<UiRect>() is not { } window) return false;
        float top = widget.EdgesIn(window).W + sPlace.Y;
        return top > window.Edges.W || top < window.Edges.Y;
    }
}
