using static FocusUtils;

/// <summary>
/// Lies over the HUD or the menu during a lesson: boxes grow around what is meant, each with its words. A box stays on its target, wherever
/// that goes. It locks no input.
/// </summary>
public abstract class AbstractFocus : Behaviour
{
    private const float FADE_IN_TIME = 0.35f, FADE_OUT_TIME = 0.2f, GROW_TIME = 0.3f, MOVE_TIME = 0.5f;          // seconds

    private readonly Dictionary<UiRect, Aim> mAims = [];         // by box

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
        mAims.Clear();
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

    public static Wait UntilAnyPress() => Wait.Until(static () => ControllerManager.IsAnythingPressed);

    // ---- the boxes

    private sealed class Aim(UiRect target, float margin, Vector3 offset)
    {
        public float Grown { get; set; }
        public Vector3 Lag { get; set; }

        public Vector3 PlaceFor(UiRect box) =>
            target.Object.Position with { Z = box.Object.Position.Z } + new Vector3((box.Pivot - target.Pivot) * target.Size, 0) + offset;

        public void Hold(UiRect box)
        {
            if (!target) return;
            box.Size = (target.Size + new Vector2(margin)) * Grown;
            box.Object.Position = PlaceFor(box) + Lag;
        }
    }

    /// <summary>The box flies to its target from where it was. Its words are hidden until it has arrived.</summary>
    /// <param name="isLike">The box takes over anchors and pivot, and the offset counts from that.</param>
    protected void AimAt(int index, UiRect target, float margin, Vector3 offset, bool isLike, string text, Action<UiText> show)
    {
        var (box, label) = (Focuses[index], TextMeshes[index]);
        var aim = new Aim(target, margin, offset);
        World.Tweens.Cancel(box.Object);
        World.Tweens.Cancel(label.Object);
        (label.Text, label.VisibleCharacters) = (text, 0);
        var from = box.Object.Position + new Vector3((new Vector2(0.5f) - box.Pivot) * box.Size, 0);
        if (isLike) (box.AnchorMin, box.AnchorMax, box.Pivot) = (target.AnchorMin, target.AnchorMax, target.Pivot);
        box.Object.Active = true;
        mAims[box] = aim;
        aim.Lag = from - aim.PlaceFor(box);
        aim.Hold(box);
        World.Tweens.Run(box, 0, 1, GROW_TIME, grown => aim.Grown = grown).Unscaled();
        World.Tweens.Run(box, aim.Lag, Vector3.Zero, MOVE_TIME, lag => aim.Lag = lag).Eased(Ease.OutCirc).Unscaled().Then(() => show(label));
    }

    protected override void OnLateFrame()
    {
        for (int i = 0; i < Focuses.Length; i++)
        {
            if (!Focuses[i].Object.Active || !mAims.TryGetValue(Focuses[i], out var aim)) continue;
            aim.Hold(Focuses[i]);
            KeepOnScreen(TextMeshes[i]);
        }
    }

    /// <summary>Words above or below a box that leaves the screen stay there.</summary>
    private static void KeepOnScreen(UiText words)
    {
        var rect = words.Rect!;
        if (words.VisibleCharacters == 0 || rect.AnchorMin.Y == 0.5f) return;
        rect.AnchoredPosition = rect.AnchoredPosition with { X = 0 };
        BindTextToScreen(words);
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
        var images = new List<UiImage>();
        Focuses[index].Object.FindAllBelow(images);
        foreach (var image in images) image.Enabled = !disableBox;
        AimAt(index, rectTrans, rectMargin, rectOffset, isLike: true, text, label => ShowText(label, textPivot, decreaseTextSize));
    }

    /// <summary>The words stand at a fixed place.</summary>
    public void Focus(int index, UiRect rectTrans, float rectMargin, Vector3 rectOffset, string text)
    {
        var half = Bg.Rect!.Size / 2;
        AimAt(index, rectTrans, rectMargin, rectOffset, isLike: true, text, label => ShowTextWithAlpha(label, (int)MathF.Round(half.X), (int)MathF.Round(half.Y)));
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

    public void Focus(int index, UiRect rectTrans, float rectMargin, Vector3 rectOffset, string text, TextPivots textPivot) =>
        AimAt(index, rectTrans, rectMargin, rectOffset, isLike: false, text, label => ShowText(label, textPivot, decreaseTextSize: false));

    /// <summary>The words sink back into their box, and fade on the way.</summary>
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
    private const float GAP = 30, COLUMN_WIDTH = 600, OUTLINE = 8;       // units

    public enum TextPivots { Up, Down, Left }

    /// <summary>At one side of their box, out of whose edge they slide.</summary>
    public static void ShowText(UiText label, TextPivots textPivot, bool decreaseTextSize)
    {
        var rect = label.Rect!;
        Vector2 middle = new(0.5f), side = textPivot switch { TextPivots.Up => Vector2.UnitY, TextPivots.Down => -Vector2.UnitY, _ => -Vector2.UnitX };
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (middle + side / 2, middle + side / 2, middle - side / 2);
        label.Wraps = decreaseTextSize;
        rect.Width = decreaseTextSize ? COLUMN_WIDTH : label.PreferredSize(0);
        rect.Height = label.PreferredSize(1);
        rect.AnchoredPosition = Vector2.Zero;
        if (textPivot != TextPivots.Left) BindTextToScreen(label);
        Reveal(label);
        label.World.Tweens.Slide(rect, rect.AnchoredPosition + side * GAP, SLIDE_TIME).Eased(Ease.OutBack).Unscaled();
    }

    public static void ShowTextWithAlpha(UiText label, int halfSizeX, int halfSizeY)
    {
        UiRect rect = label.Rect!, box = label.Object.Parent!.Find<UiRect>()!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0.5f);
        label.Object.LocalPosition = Vector3.Zero;
        Reveal(label);
        rect.AnchoredPosition = box.Size / 2 - box.AnchoredPosition - new Vector2(halfSizeX, halfSizeY);
    }

    private static void Reveal(UiText label) => (label.Color, label.VisibleCharacters) = (Color.White, int.MaxValue);

    /// <summary>Moves a label sideways until it is inside its outermost canvas.</summary>
    public static void BindTextToScreen(UiText label)
    {
        UiRect rect = label.Rect!, screen = rect;
        for (var above = label.Object.Parent; above; above = above.Parent)
            if (above.Find<Canvas>() is not null) screen = above.Find<UiRect>()!;
        Vector4 own = rect.EdgesIn(screen), edges = screen.Edges;
        rect.AnchoredPosition += new Vector2(Math.Max(0, edges.X + OUTLINE - own.X) + Math.Min(0, edges.Z - OUTLINE - own.Z), 0);
    }
}
