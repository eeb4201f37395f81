using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Weapons;

/// <summary>
/// Lets the hero, his enemies, people near him, the balloons of people and of the companion, signs and whatever else he can use, and what the
/// hook can reach shine through a part of the HUD that covers them. It fades the group on its object.
/// </summary>
public sealed class HudVeil : Behaviour
{
    private const float FADE_TIME = 0.2f;                        // seconds
    private const float MARGIN = 70, MIDDLE = 70;                // units: round the area, for those who move; and above the feet
    private const float BALLOON_MARGIN = 60, TARGET_MARGIN = 30; // units
    private const float ALPHA_OVER_BALLOON = 0.25f;              // also of the hearts, unless there is a fight
    private const float ALPHA_OVER_PERSON = 0.4f;                // the player may still want to read the quest
    private const float NEAR = 800, PERSON_HEIGHT = 60;          // units: from the hero to those who matter; from their middle to the hat
    private const float TARGET_HEIGHT = 200;                     // units; what the hook catches is lower
    private const double FAINT_IN_FIGHTS = 2;                    // seconds after the last fighter has left: they come and go
    private const double SEARCH_INTERVAL = 0.25;                 // seconds between two looks for people, and for what the hook could catch

    [Content("what may cover them")] private UiRect _area = null!;
    [Content("opacity over somebody; 0 to 1")] private float _alpha = 0.25f;
    [Content("the same while no enemy has noticed the hero, and over signs, for what he reads on his way; as over everybody unless set")] private float? _alphaOverWalker;
    [Content("opacity while he fights a boss, whoever is below; for what he doesn't need then")] private float _alphaBeforeBoss = 1;
    [Content("units to the right of the area, and below it, that belong to the part, too")] private Vector2 _more;

    /// <summary>The part stays as it is, whoever is below.</summary>
    public bool IsLifted { get; set; }

    private double mNextSearch, mLiftedUntil, mFaintUntil;
    private float mFaintAlpha;
    private bool mCoversTarget, mCoversThing, mCoversPerson;

    /// <summary>Something on the part changes, and wants to be read.</summary>
    public void LiftFor(float seconds) => mLiftedUntil = Clock.Now + seconds;

    protected override void OnLateFrame()
    {
        float step = Clock.UnscaledDelta / FADE_TIME, target = FindAlpha();
        var group = Find<CanvasGroup>()!;
        group.Alpha = Math.Clamp(target, group.Alpha - step, group.Alpha + step);
    }

    private float FindAlpha()
    {
        if (IsLifted || Clock.Now < mLiftedUntil || PhysicsPauseManager.Instance.IsPaused) return 1;             // a window may borrow the part and show it elsewhere
        if (MainCharacter.Instance.Alive() is not { } hero || GameCamera.Instance.Alive() is not { } camera) return 1;
        var screen = _area.FindAbove<Canvas>()!.Find<UiRect>()!;
        var corner = new Vector4(screen.Edges.X, screen.Edges.Y, screen.Edges.X, screen.Edges.Y);
        Vector4 covered = _area.EdgesIn(screen) - corner - new Vector4(0, _more.Y, -_more.X, 0);         // left, bottom, right, top
        float alpha = Linger(FindAlpha(covered, camera, hero));
        return camera.Opponent ? Math.Min(_alphaBeforeBoss, alpha) : alpha;
    }

    /// <summary>In a fight it doesn't come back between two fighters.</summary>
    private float Linger(float alpha)
    {
        if (alpha < 1 && ActiveEnemiesManager.IsHeroHunted) (mFaintAlpha, mFaintUntil) = (alpha, Clock.Now + FAINT_IN_FIGHTS);
        return Clock.Now < mFaintUntil ? Math.Min(alpha, mFaintAlpha) : alpha;
    }

    private float FindAlpha(Vector4 covered, GameCamera camera, MainCharacter hero)
    {
        bool isFight = ActiveEnemiesManager.IsHeroHunted;
        if (CoversBalloon(Widen(covered, BALLOON_MARGIN), camera)) return isFight ? _alpha : Math.Min(_alpha, ALPHA_OVER_BALLOON);
        SearchNowAndThen(covered, camera, hero);
        if (mCoversPerson && !isFight) return ALPHA_OVER_PERSON;
        float alphaOverWalker = _alphaOverWalker ?? _alpha;
        if (mCoversTarget || CoversFighterOrHint(Widen(covered, MARGIN), camera, hero)) return isFight ? _alpha : alphaOverWalker;
        return mCoversThing ? alphaOverWalker : 1;
    }

    private void SearchNowAndThen(Vector4 covered, GameCamera camera, MainCharacter hero)
    {
        if (Clock.Now < mNextSearch) return;
        mNextSearch = Clock.Now + SEARCH_INTERVAL;
        mCoversTarget = CoversTarget(Widen(covered, TARGET_MARGIN), camera, hero);
        mCoversThing = CoversThing(covered, camera);
        mCoversPerson = CoversPerson(covered, camera, hero);
    }

    private static Vector4 Widen(Vector4 area, float margin) => area + new Vector4(-margin, -margin, margin, margin);

    private static bool CoversBalloon(Vector4 area, GameCamera camera)
    {
        var balloons = Balloon.Shown;
        for (int i = 0; i < balloons.Count; i++)
            if (balloons[i].Place is { } place && Covers(area, camera, place)) return true;
        return false;
    }

    private static bool CoversFighterOrHint(Vector4 area, GameCamera camera, MainCharacter hero)
    {
        if (Covers(area, camera, hero.Position + Vector3.UnitY * MIDDLE)) return true;
        if (hero.TinyFlyingFish.Alive() is { BalloonIcon: not null } companion && Covers(area, camera, companion.Object.Position + Vector3.UnitY * MIDDLE)) return true;
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
            if (Covers(area, camera, enemy.Position + Vector3.UnitY * MIDDLE, HeightOf(enemy))) return true;
        return false;
    }

    private static bool CoversPerson(Vector4 area, GameCamera camera, MainCharacter hero)
    {
        var things = InteractableGameObject.Active;
        for (int i = 0; i < things.Count; i++)
        {
            var place = things[i].Position;
            if (Vector3.DistanceSquared(place, hero.Position) < NEAR * NEAR && Covers(area, camera, place + Vector3.UnitY * MIDDLE, PERSON_HEIGHT)
                && things[i].Find<AbstractNPC_Interactable>()) return true;
        }
        return false;
    }

    /// <summary>From its middle to the top of its drawing, which stands upright before the camera; less for the margin.</summary>
    private static float HeightOf(AbstractEnemy enemy) =>
        enemy.Find<FigureTree>() is { } drawing ? drawing.Figure.Height * DistortedScaleSetter.UPRIGHT_STRETCH * enemy.Object.LocalScale.Y - 1.5f * MIDDLE : 0;

    private static bool CoversThing(Vector4 area, GameCamera camera)
    {
        var things = InteractableGameObject.Active;
        for (int i = 0; i < things.Count; i++)
            if (Covers(area, camera, things[i].Position + Vector3.UnitY * MIDDLE) && things[i].IsOfUse) return true;      // last: it looks through all quests
        return false;
    }

    private static bool CoversTarget(Vector4 area, GameCamera camera, MainCharacter hero)
    {
        if (AbstractLureBehaviour.CurrentLureType is not { } lure) return false;
        Vector3 southWest = camera.ScreenToWorldPoint(new(area.X, area.Y)), northEast = camera.ScreenToWorldPoint(new(area.Z, area.W));
        var ground = new Bounds(southWest - Vector3.UnitZ * TARGET_HEIGHT, northEast + Vector3.UnitY * TARGET_HEIGHT);
        foreach (var target in hero.FishingRod.Sweep.FindTargets(ground, lure))
            if (Covers(area, camera, target.Bounds.Center)) return true;
        return false;
    }

    /// <param name="height">Units that it rises from there.</param>
    private static bool Covers(Vector4 area, GameCamera camera, Vector3 place, float height = 0)
    {
        Vector2 foot = camera.WorldToScreenPoint(place), top = camera.WorldToScreenPoint(place + Vector3.UnitY * Math.Max(0, height));
        return foot.X > area.X && foot.X < area.Z && top.Y > area.Y && foot.Y < area.W;
    }
}
