using vorel.Corvane.Characters;

/// <summary>A way out of the level: the hero who walks into it comes out elsewhere. Whoever pushes him there only pushes him against it.</summary>
public sealed class TriggerSceneTransition : Behaviour
{
    private const float CONTROLS_COME_BACK_AFTER = 1;    // seconds, of real time
    private const float GAP = 1;                         // units between the exit and a hero who was pushed against it

    [Content("where it leads")] private AreaData _area;
    [Content("of the place where the hero comes out")] private char _spawnLetter;

    public AreaData Area => _area;

    private bool mTriggered;
    private MainCharacter? mPushed;                      // since then it looks by itself: a touch that lasts isn't told again

    protected override void OnTriggerEntered(Touch touch)
    {
        if (mTriggered || touch.OtherObject.Find<ColliderContainer>()?.Owner is not MainCharacter hero) return;
        if (hero.IsPushed) mPushed = hero;
        else Leave(hero);
    }

    protected override void OnFixedStep()
    {
        if (mTriggered || mPushed.Alive() is not { } hero) return;
        Bounds here = Find<Collider>()!.Bounds, feet = hero.Bounds;
        if (!here.IntersectsXAndZOnly(feet)) return;
        var outwards = Find<SpawnPlace>()!.Side.GetNormalizedOffset();
        if (!hero.IsPushed)
        {
            if (Vector3.Dot(hero.Velocity, outwards) > 0) Leave(hero);
            return;
        }
        float depth = Vector3.Dot(feet.Center - here.Center, outwards) + Vector3.Dot(feet.Extents + here.Extents, Vector3.Abs(outwards));
        hero.Position -= outwards * (depth + GAP);
    }

    private void Leave(MainCharacter hero)
    {
        mTriggered = true;
        hero.OnSceneChangeRunning(Object.Position.RemoveY());
        TransitionLevelManager.ChangeScene(_area, _spawnLetter);
        OnScreenController.HideStacked();
        if (MenuView.Instance.IsOpen) MenuView.Instance.CloseMenu(checkDifficultyOrGraphicsChanges: true);
    }

    protected override void OnDestroyed()
    {
        if (mTriggered) GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.TimeScaleIndependent, () => OnScreenController.ShowStacked(), 1, CONTROLS_COME_BACK_AFTER);
    }
}
