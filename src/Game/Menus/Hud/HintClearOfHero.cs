/// <summary>
/// Shows a hint where it covers least: at the lower edge, or higher up when the hero, a foe or the card of a new thing is down there. It stays there while
/// it is read, unless the hero or such a card comes below it.
/// </summary>
public sealed class HintClearOfHero : Behaviour
{
    private static readonly Vector2 sHigh = new(0, 580);         // canvas units

    private UiRect Rect => Find<UiRect>()!;

    private bool LiesOverCard => ControllerHUD.Instance.ItemPopup.LiesBelow(Rect);

    protected override void OnEnabled() => Choose();

    protected override void OnFrame()
    {
        if (MustBeSeen.LiesOverHero(Rect) || LiesOverCard) Choose();
    }

    private void Choose()
    {
        float low = ClearnessOf(Vector2.Zero), high = ClearnessOf(sHigh);
        if (low >= high) Rect.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>The hero counts most, and foes least.</summary>
    private float ClearnessOf(Vector2 place)
    {
        Rect.AnchoredPosition = place;
        return MustBeSeen.OpacityOf(Rect) - (MustBeSeen.LiesOverHero(Rect) ? 2 : 0) - (LiesOverCard ? 1 : 0);
    }
}
