/// <summary>Says for a moment that the hero has reached a checkpoint or waypoint. It takes the place of the minimap.</summary>
public sealed class CheckpointScreenIndicator : Behaviour
{
    private const float SHOWN_FOR = 2, MOVE_TIME = 0.3f, FADE_TIME = 0.25f;      // seconds

    [Content] private UiRect _holderT = null!;
    [Content] private CanvasGroup _holderAlpha = null!;
    [Content] private UiText _text = null!;
    [Content] private CheckpointTextSizeController _sizeController = null!;

    private Vector2 mPosition;                                           // where the banner rests

    public bool IsShowing => _holderT.Object.Active;

    protected override void OnCreated()
    {
        mPosition = _holderT.AnchoredPosition;
        _holderAlpha.Alpha = 0;
        _holderT.Object.Active = false;
    }

    /// <param name="textKey">Of the sheet UI.</param>
    public void Show(string textKey)
    {
        _holderT.Object.Active = true;
        _text.Text = GameTexts.GetText(textKey, LocalizationSheets.UI);
        _holderT.AnchoredPosition = Vector2.Zero;
        ControllerHUD.Instance.HideMiniMap(this);
        World.Tweens.Slide(_holderT, mPosition, MOVE_TIME).Eased(Ease.OutExpo);
        World.Tweens.Fade(_holderAlpha, 1, FADE_TIME);
        AudioManager.Play(AudioID.SFX_CHECKPOINT, _holderT.Object.Position);
        _sizeController.AutoAdjustSize();
        World.Tweens.Call(this, SHOWN_FOR, Hide);
    }

    private void Hide()
    {
        World.Tweens.Slide(_holderT, Vector2.Zero, MOVE_TIME).Eased(Ease.InExpo).Then(() => _holderT.Object.Active = false);
        World.Tweens.Fade(_holderAlpha, 0, FADE_TIME).Then(() => ControllerHUD.Instance.ShowMiniMap(this));
    }
}

/// <summary>Makes the banner as wide as its text. One that is too wide shrinks.</summary>
public sealed class CheckpointTextSizeController : Behaviour
{
    [Content("as wide as the text may be")] private UiRect _maxSizeReference = null!;
    [Content] private UiText _textMesh = null!;

    public void AutoAdjustSize() => _textMesh.Rect!.Width = MathF.Min(_textMesh.PreferredSize(0), _maxSizeReference.Width);
}
