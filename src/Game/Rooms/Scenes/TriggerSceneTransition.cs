using vorel.Corvane.Characters;

/// <summary>A way out of the level: the hero who walks into it comes out elsewhere. Whoever pushes him there only pushes him against it.</summary>
public sealed class TriggerSceneTransition : Behaviour
{
    private const float CONTROLS_COME_BACK_AFTER = 1;    // seconds, of real time
    private const float GAP = 1;                         // units between the exit and a hero who was pushed against it

    [Content("where it leads")] private AreaData _area;
    [Content("of the place where the hero comes out")] private char _spawnLetter;

    [Content("only a back door beyond it leads on: quests show here once he has been there")] private AreaData[] _opensFrom = [];

    [Content("a gate that shuts the straight way to it and opens from behind")] private AbstractPuzzleGate? _shortCut;
    [Content("until that gate is open: a place in each room of the way round, where quests show instead")] private SceneObject[] _wayRound = [];

    public AreaData Area => _area;
    public bool LeadsOn => _opensFrom.TrueForAll(GameStateManager.ActiveGameState!.VisitedAreas.Contains);

    /// <summary>Where quests show that go on behind it: a stop in the next room of the way round, or the exit itself.</summary>
    public SceneObject NextStop
    {
        get
        {
            if (!_shortCut || _shortCut.IsOpened()) return Object;
            var rooms = SubAreaManager.Instance!;
            if (rooms.GetSubAreaOfRespectivePosition(Object) == rooms.CurrentSubArea) return Object;
            int here = Array.FindIndex(_wayRound, stop => rooms.GetSubAreaOfRespectivePosition(stop) == rooms.CurrentSubArea);
            return here + 1 < _wayRound.Length ? _wayRound[here + 1] : Object;
        }
    }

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
