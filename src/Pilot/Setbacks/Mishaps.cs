using static TabHolderModule;

namespace Corvane.Pilot;

/// <summary>
/// What befalls the clumsy player, once each in a script: he dies in every scene with enemies and in the last wave of every locked fight,
/// quits in every lesson, and opens the menu in every state of the hero. The log has a line for each death and quit.
/// </summary>
internal sealed class Mishaps(Crew crew)
{
    private const float DYING_LIMIT = 150, RETURN_LIMIT = 60, QUITS_AFTER = 1.5f, PRESSES_EVERY = 0.5f;      // seconds
    private const float UNDER_ITS_NOSE = 130;                    // units
    private const int LOOKS_EVERY = 15;                          // frames

    private readonly HashSet<string> mHad = [];
    private (string? Name, double Since) mLesson;

    private Pad Pad => crew.Pad;
    private static TabHolderModule Tabs => MenuView.Instance.GetModule<TabHolderModule>();

    /// <summary>Null while none is due.</summary>
    public Frames? Next()
    {
        if (Clock.Frame % LOOKS_EVERY != 0 || LoadingManager.IsBusy || !MainCharacter.Instance || Sight.IsHeroDead) return null;
        if (DueLesson() is { } lesson && mHad.Add(lesson)) return Quit(lesson);
        return !Sight.IsInterrupted && Danger() is { } danger && mHad.Add(danger) ? Die(danger) : null;
    }

    // ---- dying

    private string? Danger()
    {
        if (!crew.Fighter.EnemyInTheWay && !Sight.Enemies.OfType<AbstractBoss>().Any()) return null;
        if (Sight.InRoom<Puzzle_ChallengeRoom>().FirstOrDefault(fight => !fight.IsSolved).Alive() is not { } locked) return World.Current.SceneName;
        bool isDue = locked is not Puzzle_ChallengeRoom_Tutorial && locked.CurrentWave >= Math.Max(1, locked.NumberOfWaves);   // a lesson saves him in time
        return isDue ? $"{World.Current.SceneName}, {Sight.Fact("hero.room")}" : null;
    }

    private Frames Die(string place)
    {
        foreach (var frame in Pad.Wait(DYING_LIMIT).TakeWhile(_ => !Sight.IsHeroDead))
        {
            if (!Sight.IsInterrupted && Sight.Enemies.FirstOrDefault().Alive() is { } enemy && Sight.DistanceTo(enemy.Position) > UNDER_ITS_NOSE) crew.Walker.SteerTowards(enemy.Position);
            else Pad.Stand();
            foreach (var waited in Sight.IsInterrupted ? Pad.ReadOn() : [frame]) yield return waited;
        }
        crew.Tally.LoseSight();
        Log.Info(Sight.IsHeroDead ? $"clumsy: dies in {place}" : $"clumsy: nothing kills him in {place}");
    }

    /// <summary>Nothing while he lives. He turns down an easier game.</summary>
    public Frames AwaitRespawn() => Sight.IsHeroDead ? PressUntil(Commands.BACK_COMMAND, () => LoadingManager.IsBusy, "he gets up again").Concat(AwaitHero()) : [];

    public Frames RetryChallenge() =>
        PressUntil(Commands.RIGHT_COMMAND, () => Sight.IsChallengeLost, "he is asked to try again")
            .Concat(Pad.Wait(2 * PRESSES_EVERY))
            .Concat(Pad.Press(Commands.RIGHT_COMMAND, PRESSES_EVERY))
            .Concat(PressUntil(Commands.COMMIT_COMMAND, () => LoadingManager.IsBusy, "the challenge begins again"))
            .Concat(Within(Pad.WaitWhile(() => LoadingManager.IsBusy), "the challenge is loaded"));

    private Frames AwaitHero() =>
        Within(Pad.WaitWhile(() => World.Current.SceneName is null or Constants.SceneNames.START), "the title comes")
            .Concat(PressUntil(Commands.COMMIT_COMMAND, () => MainCharacter.Instance && !LoadingManager.IsBusy, "the game goes on"))
            .Concat(Within(Pad.Read(), "he is left alone"));

    // ---- quitting

    private string? DueLesson()
    {
        string? name = Sight.All<AbstractLesson>().Where(lesson => lesson.IsTeaching).Select(NameOf).FirstOrDefault()
            ?? (MenuView.Instance.IsOpen && MenuView.Instance.IsLocked ? "a page of the menu" : Sight.Fact("reel.teaches") == "true" ? "the reel" : null);
        if (name != mLesson.Name) mLesson = (name, Clock.UnscaledNow);
        return Clock.UnscaledNow - mLesson.Since >= QUITS_AFTER ? name : null;
    }

    /// <summary>The first scene has a lesson for each of its quests.</summary>
    private static string NameOf(AbstractLesson lesson) => lesson is Level_Tutorial && QuestSystemManager.ActiveQuests is [var quest, ..] ? quest.Data.Name : lesson.GetType().Name;

    /// <summary>By the menu; where the lesson locks that, he closes the window.</summary>
    private Frames Quit(string lesson)
    {
        Pad.LetGo();
        foreach (var frame in Sight.IsMenuOpen ? [] : Pad.Press(Commands.ESCAPE_COMMAND, PRESSES_EVERY)) yield return frame;
        bool byMenu = Sight.IsMenuOpen && !MenuView.Instance.IsLocked && !Sight.IsInChallenge;
        if (!byMenu && crew.Run.Restarter is null) yield break;
        Log.Info($"clumsy: {(byMenu ? "quits" : "closes the window")} in the lesson {lesson}");
        if (!byMenu) crew.Run.Restart();
        foreach (var frame in (byMenu ? LeaveToTitle() : []).Concat(AwaitHero())) yield return frame;
    }

    private Frames LeaveToTitle()
    {
        var settings = MenuView.Instance.GetModule<SettingsModule>().Settings;
        return PressUntil(Commands.TAB_NEXT, () => Tabs.CurrentTab == TabTypes.Settings, "the settings are open")
            .Concat(PressUntil(Commands.DOWN_COMMAND, () => settings.ActiveControl.Alive() is SelectableButton, "their way out is chosen"))
            .Concat(Pad.Press(Commands.COMMIT_COMMAND, 2 * PRESSES_EVERY))
            .Concat(Pad.Press(Commands.RIGHT_COMMAND, PRESSES_EVERY))
            .Concat(PressUntil(Commands.COMMIT_COMMAND, () => !MainCharacter.Instance, "the title comes"));
    }

    // ---- the menu

    /// <summary>Only the player's own pages are closed again: a store may open in the same moment.</summary>
    public Frames FumbleWithMenu()
    {
        if (MainCharacter.Instance.Alive() is not { } hero || Sight.IsMenuOpen || Sight.IsInChallenge) yield break;
        if (!mHad.Add($"{hero.StateMachine.CurrentStateType?.Name} {DialogManager.IsDialogHappening} {OnScreenController.IsShowing} {LoadingManager.IsBusy}")) yield break;
        foreach (var frame in Pad.Press(Commands.ESCAPE_COMMAND)) yield return frame;
        bool IsClosed() => !MenuView.Instance.IsOwnMenuOpen || Tabs.Locked;
        foreach (var frame in IsClosed() ? [] : Pad.Wait(PRESSES_EVERY).Concat(PressUntil(Commands.ESCAPE_COMMAND, IsClosed, "the menu closes", thenWait: 0.1f))) yield return frame;
    }

    private Frames PressUntil(string command, Func<bool> isDone, string what, float thenWait = PRESSES_EVERY)
    {
        return Within(Presses(), what);

        Frames Presses()
        {
            while (!isDone())
                foreach (var frame in Pad.Press(command, thenWait)) yield return frame;
        }
    }

    private static Frames Within(Frames frames, string what) =>
        frames.Select((frame, count) => count < Pad.FramesOf(RETURN_LIMIT) ? frame : throw new PlayFailure($"the pilot waits in vain until {what}: {Sight.Describe()}"));
}
