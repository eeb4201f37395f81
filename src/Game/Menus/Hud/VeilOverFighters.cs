using vorel.Corvane.Characters;

/// <summary>Lets the hero, his enemies and the companion's hints shine through a part of the HUD that covers them. It fades the group on its object.</summary>
public sealed class VeilOverFighters : Behaviour
{
    private const float FADE_TIME = 0.2f;                        // seconds
    private const float MARGIN = 70, MIDDLE = 70;      // units: round the area, and above the feet

    [Content("what may cover them")] private UiRect _area = null!;
    [Content("opacity over somebody; 0 to 1")] private float _alpha = 0.25f;

    protected override void OnLateFrame()
    {
        float step = Clock.UnscaledDelta / FADE_TIME;
        var group = Find<CanvasGroup>()!;
        group.Alpha = Math.Clamp(group.Alpha + (CoversSomebody() ? -step : step), _alpha, 1);
    }

    private bool CoversSomebody()
    {
        if (PhysicsPauseManager.Instance.IsPaused) return false;         // a window may borrow the part and show it elsewhere
        if (MainCharacter.Instance.Alive() is not { } hero || GameCamera.Instance.Alive() is not { } camera) return false;
        var screen = _area.FindAbove<Canvas>()!.Find<UiRect>()!;
        Vector4 covered = _area.EdgesIn(screen);                 // left, bottom, right, top
        var corner = new Vector2(screen.Edges.X, screen.Edges.Y);
        if (Covers(covered, camera, corner, hero.Position)) return true;
        if (hero.TinyFlyingFish.Alive() is { BalloonIcon: not null } companion && Covers(covered, camera, corner, companion.Object.Position)) return true;
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
            if (Covers(covered, camera, corner, enemy.Position)) return true;
        return false;
    }

    private static bool Covers(Vector4 area, GameCamera camera, Vector2 corner, Vector3 somebody)
    {
        var place = camera.WorldToScreenPoint(somebody + Vector3.UnitY * MIDDLE) + corner;
        return place.X > area.X - MARGIN && place.X < area.Z + MARGIN && place.Y > area.Y - MARGIN && place.Y < area.W + MARGIN;
    }
}
