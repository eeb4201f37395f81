using vorel.Corvane.Characters;

/// <summary>Lets the hero shine through a part of the HUD that covers him. It fades the group on its object.</summary>
public sealed class VeilOverHero : Behaviour
{
    private const float FADE_TIME = 0.2f;                        // seconds
    private const float ALPHA_OVER_HERO = 0.25f;
    private const float HERO_MARGIN = 70, HERO_MIDDLE = 70;      // units: round the area, and above his feet

    [Content("what may cover him")] private UiRect _area = null!;

    protected override void OnLateFrame()
    {
        float step = Clock.UnscaledDelta / FADE_TIME;
        var group = Find<CanvasGroup>()!;
        group.Alpha = Math.Clamp(group.Alpha + (CoversHero() ? -step : step), ALPHA_OVER_HERO, 1);
    }

    private bool CoversHero()
    {
        if (MainCharacter.Instance.Alive() is not { } hero || GameCamera.Instance.Alive() is not { } camera) return false;
        var screen = _area.FindAbove<Canvas>()!.Find<UiRect>()!;
        Vector4 covered = _area.EdgesIn(screen);                 // left, bottom, right, top
        var place = camera.WorldToScreenPoint(hero.Position + Vector3.UnitY * HERO_MIDDLE) + new Vector2(screen.Edges.X, screen.Edges.Y);
        return place.X > covered.X - HERO_MARGIN && place.X < covered.Z + HERO_MARGIN && place.Y > covered.Y - HERO_MARGIN && place.Y < covered.W + HERO_MARGIN;
    }
}
