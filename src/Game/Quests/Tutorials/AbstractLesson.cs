using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static vorel.Corvane.TinyFlyingFish;

/// <summary>What level scripts and lesson triggers share. A lesson keeps no progress of its own: it goes on from what the saved game says.</summary>
public abstract class AbstractLesson : Behaviour
{
    private readonly List<FrameTask> mTasks = [];
    private ScriptedTinyFishHighlightable? mPoint;
    private Action? mWrite;

    /// <summary>The player is in the middle of it.</summary>
    public virtual bool IsTeaching => mPoint;

    protected static MainCharacter Hero => MainCharacter.Instance!;
    protected static ControllerHUD Hud => ControllerHUD.Instance;

    protected static bool HasSeen(GameState.TutorialIDs id) => GameStateManager.ActiveGameState?.HasSeenTutorial(id) != false;
    protected static void MarkSeen(GameState.TutorialIDs id) => GameStateManager.ActiveGameState?.MarkTutorialAsSeen(id);
    protected static bool IsRunningQuest(QuestData quest) => quest.GetQuestState() == QuestStates.Running;
    protected static bool IsCompleted(QuestData quest) => quest.GetQuestState() == QuestStates.Completed;
    protected static void ShowHint(ControllerHUD.HudTutorialIds hint, bool isShown) => ControllerHUD.Instance.Alive()?.ToggleTutorial(hint, isShown);

    /// <summary>Counts one for the only task of a quest, if it is running.</summary>
    protected static void Advance(QuestData quest)
    {
        if (!QuestSystemManager.IsQuestAlreadyRunning(quest, out var progress)) return;
        QuestSystemManager.IncrementTask(progress, quest.Tasks[0]);
        if (IsRunningQuest(quest)) QuestTracker.Instance.TrackQuest(progress, glow: true);
    }

    /// <summary>Lines of the sheet Other.</summary>
    protected static Wait Say(DialogProperties[] lines)
    {
        Hero.StopRunner();
        DialogManager.StartDialog(lines, LocalizationSheets.Other);
        return Wait.Until(static () => !DialogManager.IsDialogHappening);
    }

    /// <summary>Lines of the sheet Quest. The wait ends when the player goes on after the last one; the dialog closes meanwhile.</summary>
    protected static Wait SayUntilLastLine(DialogProperties[] lines)
    {
        bool isSaid = false;
        Hero.StopRunner();
        DialogManager.StartDialog(lines, _ => isSaid = true, LocalizationSheets.Quest);
        return Wait.Until(() => isSaid);
    }

    /// <summary>Until the level's name, cards, dialogs and menus are out of the way.</summary>
    protected static Wait UntilNothingIsShown => Wait.Until(static () => !Interruption.IsRunning);

    protected static Wait UntilAnyBreaks(BaseGroundProp[] props)
    {
        bool isBroken = Array.Exists(props, prop => prop.ObjectProgression.Alive() is { IsCompleted: true });
        foreach (var prop in props) prop.PropDestroyed += _ => isBroken = true;
        return Wait.Until(() => isBroken);
    }

    protected FrameTask Run(IEnumerator<Wait> steps)
    {
        var task = World.Tasks.Start(steps, this);
        mTasks.Add(task);
        return task;
    }

    /// <summary>For words with keys in them: writes them now, and again whenever the player takes up another device. Null for no more.</summary>
    protected void KeepWritten(Action? write)
    {
        if (mWrite is not null) LastInputOrigin.Instance.OnInputChange -= mWrite;
        mWrite = write;
        if (write is null) return;
        LastInputOrigin.Instance.OnInputChange += write;
        write();
    }

    // One that stands in a room sleeps with it, and begins anew.
    protected override void OnDisabled()
    {
        KeepWritten(null);
        foreach (var task in mTasks) task.Stop();
        mTasks.Clear();
        StopPointing();
    }

    /// <summary>The companion flies there and stays, wherever the hero goes.</summary>
    protected void PointAt(Component target, eBalloonIconTypes icon)
    {
        StopPointing();
        mPoint = target.Find<ScriptedTinyFishHighlightable>() ?? target.Object.Add<TinyFishHighlightable_Empty>();
        mPoint.Icon = icon;
        Hero.TinyFlyingFish.OnActivatedHighlitghtable(mPoint);
    }

    protected void StopPointing()
    {
        if (mPoint && MainCharacter.Instance) mPoint.OnHighlightableObjectiveCompleted();
        mPoint = null;
    }
}
