using vorel.Corvane.Characters;

/// <summary>Lifts a hint from the lower edge while the hero is down there: in an arena the camera doesn't keep him in the middle.</summary>
public sealed class HintClearOfHero : Behaviour
{
    private const float LIFT = 580;                              // canvas units
    private const float LIFT_BELOW = 0.33f, DROP_ABOVE = 0.42f;  // his feet, in screen heights; apart, so that the hint doesn't jump to and fro

    private UiRect Rect => Find<UiRect>()!;

    protected override void OnFrame()
    {
        if (MainCharacter.Instance.Alive() is not { } hero || GameCamera.Instance.Alive() is not { } camera) return;
        float height = camera.WorldToScreenPoint(hero.Position).Y / Constants.GAME_HEIGHT;
        if (height < LIFT_BELOW) Rect.AnchoredPosition = new(0, LIFT);
        else if (height > DROP_ABOVE) Rect.AnchoredPosition = Vector2.Zero;
    }
}
