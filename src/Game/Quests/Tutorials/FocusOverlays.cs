using static FocusUtils;

/// <summary>Lies over the HUD or the menu during a lesson: boxes grow around what is meant, each with its words. It locks no input.</summary>
public abstract class AbstractFocus : Behaviour
{
    private const float FADE_IN_TIME = 0.35f, FADE_OUT_TIME = 0.2f, GROW_TIME = 0.3f, MOVE_TIME = 0.5f;          // seconds

    [Content("the boxes")] public UiRect[] Focuses { get; private set; } = [];
    [Content("the label in each box")] public UiText[] TextMeshes { get; private set; } = [];
    [Content] public CanvasGroup CanvasGroup { get; private set; } = null!;

    public virtual void Clear()
    {
        foreach (var box in Focuses)
        {
            World.Tweens.Cancel(box.Object);
            box.Object.Active = false;
        }
        foreach (var label in TextMeshes) label.Text = "";
        CanvasGroup.Alpha = 0;
    }

    public virtual void FadeIn()
    {
        Object.Active = true;
        Fade(1, FADE_IN_TIME);
    }

    public virtual void FadeOut(bool disableAtTheEnd) => Fade(0, FADE_OUT_TIME).Then(() => Object.Active &= !disableAtTheEnd);

    private Tween Fade(float alpha, float seconds)
    {
        World.Tweens.Cancel(CanvasGroup.Object);
        return World.Tweens.Fade(CanvasGroup, alpha, seconds).Eased(Ease.OutCirc).Unscaled();
    }

    protected UiRect TakeBox(int index)
    {
        var box = Focuses[index];
        box.Object.Active = true;
        World.Tweens.Cancel(box.Object);
        return box;
    }

    protected void Grow(UiRect box, UiRect target, float margin)
    {
        box.Size = Vector2.Zero;
        World.Tweens.Run(box, Vector2.Zero, target.Size + new Vector2(margin), GROW_TIME, size => box.Size = size).Unscaled();
    }

    /// <summary>The words are hidden until the box has arrived.</summary>
    protected void Move(int index, Vector3 to, string text, Action<UiText> show)
    {
        var label = TextMeshes[index];
        World.Tweens.Cancel(label.Object);
        (label.Text, label.VisibleCharacters) = (text, 0);
        World.Tweens.Move(Focuses[index].Object, to, MOVE_TIME).Eased(Ease.OutCirc).Unscaled().Then(() => show(label));
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Focuses.Length != TextMeshes.Length) complain("needs one of textMeshes for each of its focuses");
    }
}

public sealed class Focus_HUD : AbstractFocus
{
    private const float BIG_TEXT_TIME = 0.25f;                   // seconds
    private static readonly Color sNone = new(0, 0, 0, 0);

    [Content] public UiImage Bg { get; private set; } = null!;
    [Content("stands where a lesson puts it")] public UiText BigText { get; private set; } = null!;

    public override void Clear()
    {
        base.Clear();
        HideBigText(animated: false);
        Bg.Enabled = true;
    }

    public override void FadeIn()
    {
        base.FadeIn();
        ControllerHUD.Instance.Subtitles.Object.Active = false;
    }

    public override void FadeOut(bool disableAtTheEnd)
    {
        base.FadeOut(disableAtTheEnd);
        ControllerHUD.Instance.Subtitles.Object.Active = true;
    }

    /// <param name="decreaseTextSize">The words wrap in a narrow column.</param>
    /// <param name="disableBox">Only the words are seen.</param>
    public void Focus(int index, UiRect rectTrans, float rectMargin, Vector3 rectOffset, string text, TextPivots textPivot, bool decreaseTextSize = false, bool disableBox = false)
    {
        var box = TakeBoxLike(index, rectTrans);
        var images = new List<UiImage>();
        box.Object.FindAllBelow(images);
        foreach (var image in images) image.Enabled = !disableBox;
        if (!disableBox) Grow(box, rectTrans, rectMargin);
        Move(index, rectTrans.Object.Position + rectOffset, text, label => ShowText(label, textPivot, decreaseTextSize));
    }

    /// <summary>The words stand at a fixed place.</summary>
    public void Focus(int index, UiRect rectTrans, float rectMargin, Vector3 rectOffset, string text)
    {
        Grow(TakeBoxLike(index, rectTrans), rectTrans, rectMargin);
        var half = Bg.Rect!.Size / 2;
        Move(index, rectTrans.Object.Position + rectOffset, text, label => ShowTextWithAlpha(label, (int)MathF.Round(half.X), (int)MathF.Round(half.Y)));
    }

    /// <summary>Each frame, for a box that has arrived: it goes and grows with what it frames.</summary>
    public void Follow(int index, UiRect rectTrans, float rectMargin, Vector3 rectOffset) =>
        (Focuses[index].Size, Focuses[index].Object.Position) = (rectTrans.Size + new Vector2(rectMargin), rectTrans.Object.Position + rectOffset);

    private UiRect TakeBoxLike(int index, UiRect target)
    {
        var box = TakeBox(index);
        (box.AnchorMin, box.AnchorMax, box.Pivot) = (target.AnchorMin, target.AnchorMax, target.Pivot);
        return box;
    }

    public void WriteToBigText(string text, TextAlign alignment) => (BigText.Align, BigText.Text) = (alignment, text);

    public void ShowBigText(Vector2 position, bool animated)
    {
        BigText.Object.Active = true;
        BigText.Rect!.AnchoredPosition = position;
        BigText.Color = sNone;
        TintBigText(Color.White, animated);
    }

    public void HideBigText(bool animated) => TintBigText(sNone, animated);

    private void TintBigText(Color color, bool animated)
    {
        World.Tweens.Cancel(BigText.Object);
        if (animated) World.Tweens.Tint(BigText, color, BIG_TEXT_TIME).Eased(Ease.OutCirc).Unscaled();
        else BigText.Color = color;
    }
}

public sealed class Focus_MenuView : AbstractFocus
{
    private const float CLEAR_TIME = 0.6f;                       // seconds

    [Content("says that any press goes on")] private UiText _next = null!;

    public override void Clear()
    {
        base.Clear();
        _next.Object.Active = false;
    }

    public void Focus(int index, UiRect rectTrans, float rectMargin, Vector3 rectOffset, string text, TextPivots textPivot)
    {
        var box = TakeBox(index);
        Grow(box, rectTrans, rectMargin);
        var middle = rectTrans.Object.Position + new Vector3((new Vector2(0.5f) - rectTrans.Pivot) * rectTrans.Size, 0);
        Move(index, middle with { Z = box.Object.Position.Z } + rectOffset, text, label => ShowText(label, textPivot, decreaseTextSize: false));
    }

    /// <summary>Also over when the menu has been closed.</summary>
    public Wait UntilAnyPress()
    {
        _next.Text = $"{CommandHint.Of(Commands.TALK)} {GameTexts.UI("LABEL_NEXT")}".TrimStart();
        _next.Object.Active = true;
        return Wait.Until(() => !(_next.Object.Active = !IsPressed));
    }

    /// <summary>Whoever reads faster presses.</summary>
    public Wait TimeToRead(float seconds)
    {
        double end = Clock.Now + seconds;
        return Wait.Until(() => Clock.Now >= end || IsPressed);
    }

    private bool IsPressed =>
        !MenuView.Instance.IsOpen || World.Input.AnyPressed || World.Input.PointerPress == FingerPhase.Began || ControllerManager.TestCommandDown(Commands.ANY_GAMEPAD_BTN);

    /// <summary>The words sink back into their box.</summary>
    public void ClearText(int index)
    {
        var label = TextMeshes[index];
        World.Tweens.Cancel(label.Object);
        label.Color = Color.White;
        World.Tweens.MoveLocal(label.Object, Vector3.Zero, CLEAR_TIME).Eased(Ease.InCirc).Unscaled();
        World.Tweens.Fade(label, 0, CLEAR_TIME).Unscaled();
    }
}

/// <summary>Places the words of a focus box.</summary>
public static class FocusUtils
{
    private const float SLIDE_TIME = 0.35f;                      // seconds
    private const float GAP = 30, COLUMN_WIDTH = 600;            // units

    public enum TextPivots { Up, Down, Left }

    /// <summary>They slide out of one side of their box.</summary>
    public static void ShowText(UiText label, TextPivots textPivot, bool decreaseTextSize)
    {
        var rect = label.Rect!;
        Vector2 middle = new(0.5f), side = textPivot switch { TextPivots.Up => Vector2.UnitY, TextPivots.Down => -Vector2.UnitY, _ => -Vector2.UnitX };
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (middle + side / 2, middle + side / 2, middle - side / 2);
        label.Wraps = decreaseTextSize;
        rect.Width = decreaseTextSize ? COLUMN_WIDTH : label.PreferredSize(0);
        rect.Height = label.PreferredSize(1);
        rect.AnchoredPosition = side * GAP;
        if (textPivot != TextPivots.Left) BindTextToScreen(label);
        var end = rect.AnchoredPosition;
        Reveal(label);
        if (side.X == 0) rect.AnchoredPosition = rect.AnchoredPosition with { X = end.X };
        label.World.Tweens.Slide(rect, end, SLIDE_TIME).Eased(Ease.OutBack).Unscaled();
    }

    public static void ShowTextWithAlpha(UiText label, int halfSizeX, int halfSizeY)
    {
        UiRect rect = label.Rect!, box = label.Object.Parent!.Find<UiRect>()!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0.5f);
        Reveal(label);
        rect.AnchoredPosition = box.Size / 2 - box.AnchoredPosition - new Vector2(halfSizeX, halfSizeY);
    }

    private static void Reveal(UiText label) => (label.Object.LocalPosition, label.Color, label.VisibleCharacters) = (Vector3.Zero, Color.White, int.MaxValue);

    /// <summary>Moves a label sideways until it is inside its outermost canvas.</summary>
    public static void BindTextToScreen(UiText label)
    {
        UiRect rect = label.Rect!, screen = rect;
        for (var above = label.Object.Parent; above; above = above.Parent)
            if (above.Find<Canvas>() is not null) screen = above.Find<UiRect>()!;
        Vector4 own = rect.EdgesIn(screen), edges = screen.Edges;
        rect.AnchoredPosition += new Vector2(own.X < edges.X ? edges.X - own.X : Math.Min(0, edges.Z - own.Z), 0);
    }
}
