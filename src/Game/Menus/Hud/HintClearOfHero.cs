/// <summary>
/// Shows a hint where it covers least: at its own place, or at another when the hero, a foe, the card of a new thing or the button for rolls is there. It
/// stays there while it is read, unless the hero or such a card comes below it.
/// </summary>
public sealed class HintClearOfHero : Behaviour
{
    [Content("canvas units from its own place; the first are the best")] private Vector2[] _places = [default, new(0, 580), new(-340, 0), new(340, 0), new(-340, 580), new(340, 580)];

    private UiRect Rect => Find<UiRect>()!;

    private bool LiesOverCard => ControllerHUD.Instance.ItemPopup.LiesBelow(Rect);

    private bool LiesOverRoll => ControllerHUD.Instance.MobileRollButton.Alive() is { ActiveInHierarchy: true } button && ScreenBox.Of(button.Find<UiRect>()!).Overlaps(ScreenBox.Of(Rect));

    protected override void OnEnabled() => Choose();

    protected override void OnFrame()
    {
        if (MustBeSeen.Below(Rect).IsHero || LiesOverCard) Choose();
    }

    private void Choose()
    {
        var (best, most) = (Vector2.Zero, float.NegativeInfinity);
        foreach (var place in _places)
            if (ClearnessOf(place) is var clearness && clearness > most) (best, most) = (place, clearness);
        Rect.AnchoredPosition = best;
    }

    /// <summary>The hero counts most, and foes least.</summary>
    private float ClearnessOf(Vector2 place)
    {
        Rect.AnchoredPosition = place;
        var below = MustBeSeen.Below(Rect);
        return below.Opacity - (below.IsHero ? 2 : 0) - (below.IsLargeMap ? 1 : 0) - (LiesOverCard || LiesOverRoll ? 1 : 0);
    }
}
