/// <summary>
/// Shows a hint where it covers least: at its own place, or at another when the hero, a foe, the card of a new thing or the button for rolls is there. It
/// stays there while it is read, unless such a card comes below it, or the hero.
/// </summary>
public sealed class HintClearOfHero : Behaviour
{
    [Content("canvas units from its own place; the first are the best")] private Vector2[] _places = [default, new(0, 580), new(-340, 0), new(340, 0), new(-340, 580), new(340, 580)];

    [Content("also over the hero: he comes and goes while the player reads")] private bool _staysOverHero;

    private readonly Func<bool> mIsTaken;

    public HintClearOfHero() => mIsTaken = () => LiesOverCard || LiesOverRoll;

    private UiRect Rect => Find<UiRect>()!;

    private bool LiesOverCard => ControllerHUD.Instance.ItemPopup.LiesBelow(Rect);

    private bool LiesOverRoll => ControllerHUD.Instance.MobileRollButton.Alive() is { ActiveInHierarchy: true } button && ScreenBox.Of(button.Find<UiRect>()!).Overlaps(ScreenBox.Of(Rect));

    protected override void OnEnabled() => Choose();

    protected override void OnFrame()
    {
        if (!_staysOverHero && MustBeSeen.Below(Rect).IsHero || LiesOverCard) Choose();
    }

    private void Choose() => MustBeSeen.Avoid(Rect, _places, mIsTaken);
}
