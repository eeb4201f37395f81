using vorel.Corvane.Characters;

/// <summary>A way out of the level: whoever walks into it comes out elsewhere.</summary>
public sealed class TriggerSceneTransition : Behaviour
{
    private const float CONTROLS_COME_BACK_AFTER = 1;    // seconds, of real time

    [Content("where it leads")] private AreaData _area;
    [Content("of the place where the hero comes out")] private char _spawnLetter;

    private bool mTriggered;

    public AreaData Area => _area;

    [Content("the minimap doesn't say where it leads")] public bool DontUseTextIcon { get; private set; }
    [Content("the minimap doesn't mark quests beyond it")] public bool DontUseQuestIcon { get; private set; }

    protected override void OnTriggerEntered(Touch touch)
    {
        if (mTriggered || touch.OtherObject.Find<ColliderContainer>()?.Owner is not MainCharacter { IsDying: false } hero) return;          // a blow that kills would take him alive into the next level
        mTriggered = true;
        hero.OnSceneChangeRunning(Object.Position.RemoveY());
        TransitionLevelManager.ChangeScene(_area, _spawnLetter);
        OnScreenController.HideStacked(nameof(TriggerSceneTransition));
        if (MenuView.Instance.IsOpen) MenuView.Instance.CloseMenu(checkDifficultyOrGraphicsChanges: true);
    }

    protected override void OnDestroyed()
    {
        if (mTriggered) GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.TimeScaleIndependent, () => OnScreenController.ShowStacked(nameof(TriggerSceneTransition)), 1, CONTROLS_COME_BACK_AFTER);
    }
}
