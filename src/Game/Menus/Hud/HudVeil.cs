using vorel.Corvane.Characters;
using vorel.Corvane.Props;

/// <summary>
/// Fades a part of the HUD while it covers what matters: the hero, enemies, dangers nearby, balloons with news or a hint, rings for the hook, and the thing or person that he could use now.
/// Over everything else it stays solid. What has faded in a fight stays so until the end of that, unless the player needs it there. It fades the group on its object.
/// </summary>
public sealed class HudVeil : Behaviour
{
    private const float FADE_TIME = 0.2f;                        // seconds
    private const float MIDDLE = 70;                             // units above the feet
    private const float WARNING_HEIGHT = 90;                     // units above a head
    private const float MARGIN = 70;                             // units round the area: half of him who stands there
    private const float HINT_MARGIN = 40;                        // units: most of the companion's balloon
    private const float ALPHA_IN_PEACE = 0.4f;                   // at the border of a room, he and its gate may both be below
    private const float ALPHA_WHILE_READ = 0.65f;                // he may have run on into the next foe
    private const float ALPHA_OVER_WARNING = 0.5f;               // an enemy winds up for a blow behind the part
    private const double READABLE_FOR = 8;                       // seconds
    private const double FAINT_AFTER_FIGHT = 4;                  // seconds: the next wave may come, or somebody who has lost sight of him

    [Content("what may cover them")] private UiRect _area = null!;
    [Content("units to the right of the area, and below it, that belong to the part, too")] private Vector2 _more;
    [Content("opacity in a fight, less for what the player doesn't need then; 0 to 1")] private float _alpha = 0.7f;
    [Content("for what the player needs in a fight: after so many seconds without covering anything, it is solid again")] private float? _recovers;
    [Content("always faint before a boss, for what the player doesn't need then")] private bool _fadesBeforeBoss;
    [Content("makes room only for fights, for locked ones until they are won")] private bool _onlyInFights;

    private double mReadableUntil, mFaintUntil;
    private bool mHasCoveredWhileRead;                           // then it stays a little faint, or it would flicker over a fight

    /// <summary>The player has opened the part to read it: only a fight fades it.</summary>
    public bool IsOpened { get; set; }

    private bool IsBeingRead => Clock.Now < mReadableUntil;

    /// <summary>It makes room for a fight, and the player can't read it.</summary>
    public bool IsFaded => Find<CanvasGroup>()!.Alpha < ALPHA_IN_PEACE;

    /// <summary>The mouse points at the part, and the player sees that it does.</summary>
    public bool IsPointedAt =>
        Find<CanvasGroup>()!.Alpha >= ALPHA_WHILE_READ && World.Input.Pointer is var at && FindArea() is var area && at.X > area.X && at.X < area.Z && at.Y > area.Y && at.Y < area.W;

    /// <summary>The player has asked for the part, and reads it now, also in a fight.</summary>
    public void LetRead() => (mReadableUntil, mHasCoveredWhileRead) = (Clock.Now + READABLE_FOR, false);

    /// <summary>The part has changed: if the fight is over, the player sees it at once.</summary>
    public void ShowNews()
    {
        if (!ActiveEnemiesManager.IsHeroHunted && !GameCamera.Instance.Alive()?.Opponent) mFaintUntil = 0;
    }

    protected override void OnLateFrame()
    {
        float step = Clock.UnscaledDelta / FADE_TIME, target = FindAlpha();
        var group = Find<CanvasGroup>()!;
        group.Alpha = Math.Clamp(target, group.Alpha - step, group.Alpha + step);
    }

    private float FindAlpha()
    {
        if (PhysicsPauseManager.Instance.IsPaused)                               // a window may borrow the part and show it elsewhere
        {
            if (IsFaint) mFaintUntil += Clock.Delta;                             // the fight waits, too
            return 1;
        }
        if (MainCharacter.Instance.Alive() is not { } hero || GameCamera.Instance.Alive() is not { } camera) return 1;
        var area = FindArea();
        bool coversAnything = CoversAnything(area, camera, hero);
        if (ActiveEnemiesManager.IsHeroHunted || camera.Opponent) StayFaint(coversAnything, camera.Opponent);
        if (_onlyInFights)
        {
            if (Puzzle_ChallengeRoom.IsHeroFighting) mFaintUntil = Clock.Now + FADE_TIME;
            return IsFaint && !IsOpened ? _alpha : 1;
        }
        if (IsBeingRead) return (mHasCoveredWhileRead |= coversAnything) ? ALPHA_WHILE_READ : 1;
        if (IsFaint) return _alpha > ALPHA_OVER_WARNING && CoversEnemy(area, camera, onlyWarning: true) ? IsNeededInFight ? ALPHA_WHILE_READ : ALPHA_OVER_WARNING : _alpha;
        if (!coversAnything || IsOpened) return 1;
        if (!IsNeededInFight || CoversHint(area, camera, hero)) return ALPHA_IN_PEACE;
        return CoversHazard(Around(area, MARGIN), camera, hero) ? _alpha : ALPHA_WHILE_READ;
    }

    private bool IsFaint => Clock.Now < mFaintUntil;
    private bool IsNeededInFight => _recovers is not null;

    /// <summary>In a fight, what the player needs is soon solid again once it covers nothing; all else stays faint until the fight is over.</summary>
    private void StayFaint(bool coversAnything, bool isBoss)
    {
        if (coversAnything || !IsNeededInFight && (IsFaint || _fadesBeforeBoss && isBoss)) mFaintUntil = Clock.Now + (_recovers ?? FAINT_AFTER_FIGHT);
    }

    /// <summary>Left, bottom, right and top on the screen.</summary>
    private Vector4 FindArea()
    {
        var screen = _area.FindAbove<Canvas>()!.Find<UiRect>()!;
        var corner = new Vector4(screen.Edges.X, screen.Edges.Y, screen.Edges.X, screen.Edges.Y);
        return _area.EdgesIn(screen) - corner + new Vector4(0, -_more.Y, _more.X, 0);
    }

    private static bool CoversHint(Vector4 area, GameCamera camera, MainCharacter hero) =>
        hero.TinyFlyingFish.Alive()?.BalloonPlace is { } place && Covers(Around(area, HINT_MARGIN), camera, place);

    private static bool CoversAnything(Vector4 area, GameCamera camera, MainCharacter hero)
    {
        var around = Around(area, MARGIN);
        return Covers(around, camera, hero.Position + Vector3.UnitY * MIDDLE) || CoversHint(area, camera, hero)
            || CoversEnemy(around, camera) || CoversHazard(around, camera, hero) || CoversNews(area, camera) || CoversUsable(area, camera) || CoversRing(area, camera);
    }

    private static Vector4 Around(Vector4 area, float margin) => area + new Vector4(-margin, -margin, margin, margin);

    private static bool CoversEnemy(Vector4 area, GameCamera camera, bool onlyWarning = false)
    {
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
            if (!enemy.IsDead && !enemy.IsCurrentlyPassive && (enemy.IsShowingAttackWarning || !onlyWarning) && Covers(area, camera, enemy.Position + Vector3.UnitY * MIDDLE, HeightOf(enemy))) return true;
        return false;
    }

    private static bool CoversHazard(Vector4 area, GameCamera camera, MainCharacter hero)
    {
        var hazards = Hazard.Active;
        for (int i = 0; i < hazards.Count; i++)
            if (hazards[i].IsNear(hero) && Covers(area, camera, hazards[i].Object.Position, MIDDLE)) return true;
        return false;
    }

    private static bool CoversNews(Vector4 area, GameCamera camera)
    {
        var balloons = Balloon.Shown;
        for (int i = 0; i < balloons.Count; i++)
            if (balloons[i].IsEmphasized && balloons[i].Place is { } place && Covers(area, camera, place)) return true;
        return false;
    }

    private static bool CoversRing(Vector4 area, GameCamera camera)
    {
        var rings = HatchWithLifetime.Active;
        for (int i = 0; i < rings.Count; i++)
            if (Covers(area, camera, rings[i].Object.Position)) return true;
        return false;
    }

    /// <summary>What he could use now is lit up.</summary>
    private static bool CoversUsable(Vector4 area, GameCamera camera)
    {
        var things = InteractableGameObject.Active;
        for (int i = 0; i < things.Count; i++)
            if (things[i].InteractableHighlighter.Alive() is { IsApplied: true } && Covers(area, camera, things[i].Position + Vector3.UnitY * MIDDLE)) return true;
        return false;
    }

    /// <summary>From its middle to the top of its drawing, which stands upright before the camera, or of its warning; less for the margin.</summary>
    private static float HeightOf(AbstractEnemy enemy) => (enemy.IsShowingAttackWarning ? WARNING_HEIGHT : 0)
        + (enemy.Find<FigureTree>() is { } drawing ? DistortedScaleSetter.HeightOf(drawing) - 1.5f * MIDDLE : 0);

    /// <param name="height">Units that it rises from there.</param>
    private static bool Covers(Vector4 area, GameCamera camera, Vector3 place, float height = 0)
    {
        Vector2 foot = camera.WorldToScreenPoint(place), top = camera.WorldToScreenPoint(place + Vector3.UnitY * Math.Max(0, height));
        return foot.X > area.X && foot.X < area.Z && top.Y > area.Y && foot.Y < area.W;
    }
}
