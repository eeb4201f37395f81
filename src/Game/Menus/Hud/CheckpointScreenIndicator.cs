/// <summary>Says for a moment that the hero has reached a checkpoint or waypoint. It takes the place of the minimap.</summary>
public sealed class CheckpointScreenIndicator : Behaviour
{
    private const float SHOWN_FOR = 2, MOVE_TIME = 0.3f, FADE_TIME = 0.25f;      // seconds

    [Content] private UiRect _holderT = null!;
    [Content] private CanvasGroup _holderAlpha = null!;
    [Content] private UiText _text = null!;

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
        ControllerHUD.Instance.HideMiniMap();
        Move(mPosition, 1, Ease.OutExpo);
        AudioManager.Play(AudioID.SFX_CHECKPOINT, _holderT.Object.Position);
        World.Tweens.Call(this, SHOWN_FOR, Hide);
    }

    private void Hide() => Move(Vector2.Zero, 0, Ease.InExpo).Then(() =>
    {
        _holderT.Object.Active = false;
        ControllerHUD.Instance.ShowMiniMap();
    });

    private Tween Move(Vector2 to, float alpha, Ease ease)
    {
        World.Tweens.Fade(_holderAlpha, alpha, FADE_TIME);
        return World.Tweens.Slide(_holderT, to, MOVE_TIME).Eased(ease);
    }
}
