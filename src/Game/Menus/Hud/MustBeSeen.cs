using vorel.Corvane.Characters;

/// <summary>
/// What the player must see in the level, and how far parts of the HUD fade over it, unless their <see cref="HudVeil"/> keeps more. Over the hero,
/// what may hurt him, what he aims at and the companion's hint, nothing is left of them. Over what he looks for to get on, it is half: that stays where it
/// is. Over people, what he can use now, loot and balloons with news they stay readable, for camps are full of those. While the game is paused, or a lesson
/// explains the HUD itself, there is nothing.
/// </summary>
public static class MustBeSeen
{
    public const float GONE = 0, LEGIBLE = 0.5f, READABLE = 0.7f;        // opacity; legible for whoever looks for it

    private const float TIPS = 0.1f;                             // of a drawing's size, on each side: blades, tails and hair may be hidden
    private const float BALLOON_REACH = 40;                      // units from its middle
    private const float LOOT_REACH = 35;                         // units from its middle
    private static readonly Vector2 sMapRim = new(120);          // units; what only reaches over the edge of the large map may stay
    private static readonly Vector2 sStep = new(80);             // units
    private static readonly Vector2 sUsualSize = new(68, 140);   // units; of what has no drawing of its own

    private static readonly List<(ScreenBox Box, float Opacity)> sBoxes = [];
    private static ScreenBox? sHero, sLargeMap;
    private static int sFrame = -1;                              // in which they were gathered

    static MustBeSeen() => ProcessState.OnReset(() => sFrame = -1);

    /// <summary>The player looks at the HUD, or at a menu.</summary>
    public static bool IsNothing => PhysicsPauseManager.Instance.IsPaused || ControllerHUD.Instance.Alive() is { Focus.Object.ActiveInHierarchy: true };

    /// <param name="Opacity">What it leaves of the part.</param>
    public readonly record struct Found(float Opacity, bool IsHero, bool IsLargeMap);

    public static Found Below(UiRect part) => Below(ScreenBox.Of(part));

    private static Found Below(ScreenBox area)
    {
        if (sFrame != Clock.Frame) Gather();
        float opacity = 1;
        foreach (var (box, most) in sBoxes)
            if (most < opacity && box.Overlaps(area)) opacity = most;
        return new(opacity, sHero?.Overlaps(area) == true, sLargeMap?.Overlaps(area) == true);
    }

    /// <summary>Puts a part where it covers least, and where nobody is a step away: it stays there for a while.</summary>
    /// <param name="places">The first are the best.</param>
    /// <param name="isTaken">Something else of the HUD is where the part is now.</param>
    public static void Avoid(UiRect part, Vector2[] places, Func<bool>? isTaken = null)
    {
        var (best, most) = (part.AnchoredPosition, float.NegativeInfinity);
        foreach (var place in places)
        {
            part.AnchoredPosition = place;
            var area = ScreenBox.Of(part);
            float clearness = ClearnessOf(Below(area)) + ClearnessOf(Below(area.Without(-sStep))) / 4 - (isTaken?.Invoke() == true ? 1.5f : 0);
            if (clearness > most) (best, most) = (place, clearness);
        }
        part.AnchoredPosition = best;
    }

    /// <summary>The hero counts most, and foes least.</summary>
    private static float ClearnessOf(Found below) => below.Opacity - (below.IsHero ? 2 : 0) - (below.IsLargeMap ? 1 : 0);

    private static void Gather()
    {
        sFrame = Clock.Frame;
        sBoxes.Clear();
        sHero = sLargeMap = null;
        if (IsNothing || MainCharacter.Instance.Alive() is not { } hero || GameCamera.Instance.Alive() is not { } camera) return;
        if (ControllerHUD.Instance.MiniMapImage.LargeWindow.Alive() is { } map) sLargeMap = ScreenBox.Of(map).Without(sMapRim);
        sHero = BoxOf(camera, hero);
        Add(camera, hero, GONE);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            if (enemy.IsCurrentlyPassive) continue;
            Add(camera, enemy, GONE);
            if (enemy.ShownAttackWarning.Alive() is { } warning) Add(camera, warning, GONE);
        }
        for (int i = 0; i < Hazard.Active.Count; i++) Add(camera, Hazard.Active[i], GONE);
        for (int i = 0; i < Sought.Active.Count; i++)
            if (BoxOf(camera, Sought.Active[i].ShownBounds) is { } box) sBoxes.Add((box, LEGIBLE));
        if (hero.FishingRod.HookAimRenderer.Highlighted.Alive() is { } target) Add(camera, target, GONE);
        for (int i = 0; i < ItemCollectable.All.Count; i++) Add(camera, ItemCollectable.All[i].Object.Position, READABLE, LOOT_REACH, 0, 2 * LOOT_REACH);
        for (int i = 0; i < InteractableGameObject.Active.Count; i++)
            if (IsPersonOrUsable(InteractableGameObject.Active[i])) Add(camera, InteractableGameObject.Active[i], READABLE);
        for (int i = 0; i < Balloon.Shown.Count; i++)
            if (Balloon.Shown[i].IsEmphasized) AddBalloon(camera, Balloon.Shown[i].Place, READABLE);
        AddBalloon(camera, hero.TinyFlyingFish.Alive()?.BalloonPlace, GONE);
    }

    /// <summary>A scene may have sent somebody away.</summary>
    private static bool IsPersonOrUsable(InteractableGameObject thing) =>
        thing.IsRunning && (thing.Find<NpcAnimator>() is not null || thing.InteractableHighlighter.Alive() is { IsApplied: true });

    private static void Add(GameCamera camera, Component thing, float opacity)
    {
        if (BoxOf(camera, thing) is { } box) sBoxes.Add((box, opacity));
    }

    /// <summary>Where its drawing is seen, be it thrown, lying or in a jump; null while it hides.</summary>
    private static ScreenBox? BoxOf(GameCamera camera, Component thing) => thing.FindBelow<FigureTree>() is { } drawing
        ? BoxOf(camera, drawing.ShownBounds)
        : thing.Find<SpriteRenderer>() is { } sprite ? BoxOf(camera, sprite.Bounds.Min, sprite.Bounds.Max)
        : BoxOf(camera, thing.Object.Position, sUsualSize.X / 2, 0, sUsualSize.Y);

    private static ScreenBox? BoxOf(GameCamera camera, Bounds? drawing) =>
        drawing is { } shown ? BoxOf(camera, shown.Min + shown.Size * TIPS, shown.Max - shown.Size * TIPS) : null;

    private static void AddBalloon(GameCamera camera, Vector3? place, float opacity)
    {
        if (place is { } middle) Add(camera, middle, opacity, BALLOON_REACH, -BALLOON_REACH, BALLOON_REACH);
    }

    private static void Add(GameCamera camera, Vector3 place, float opacity, float side, float bottom, float top) =>
        sBoxes.Add((BoxOf(camera, place, side, bottom, top), opacity));

    private static ScreenBox BoxOf(GameCamera camera, Vector3 place, float side, float bottom, float top) =>
        BoxOf(camera, place + new Vector3(-side, bottom, 0), place + new Vector3(side, top, 0));

    private static ScreenBox BoxOf(GameCamera camera, Vector3 lowerLeft, Vector3 upperRight) => new(camera.WorldToScreenPoint(lowerLeft), camera.WorldToScreenPoint(upperRight));
}

/// <summary>A rectangle of the screen.</summary>
public readonly record struct ScreenBox(Vector2 LowerLeft, Vector2 UpperRight)
{
    /// <summary>Where a part of the HUD is drawn.</summary>
    public static ScreenBox Of(UiRect part)
    {
        var screen = part.FindAbove<Canvas>()!.Find<UiRect>()!;
        Vector4 corner = screen.Edges, edges = part.EdgesIn(screen);
        return new(new(edges.X - corner.X, edges.Y - corner.Y), new(edges.Z - corner.X, edges.W - corner.Y));
    }

    public ScreenBox Without(Vector2 rim) => new(LowerLeft + rim, UpperRight - rim);

    public bool Overlaps(ScreenBox other) =>
        LowerLeft.X < other.UpperRight.X && UpperRight.X > other.LowerLeft.X && LowerLeft.Y < other.UpperRight.Y && UpperRight.Y > other.LowerLeft.Y;
}
