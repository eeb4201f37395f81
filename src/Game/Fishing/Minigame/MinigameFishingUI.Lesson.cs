using vorel.Corvane.Characters;

// The first time, the dial explains itself over the paused game.
public sealed partial class MinigameFishingUI
{
    private const float PAGE_STAYS = 1;                          // seconds before a press goes on

    [Content("all of the reel")] private UiRect _tutorialDial = null!;
    [Content] private UiRect _tutorialGreyPart1 = null!;
    [Content] private UiRect _tutorialGreyPart2 = null!;
    [Content("only carries the words about both, below the bars")] private UiRect _tutorialGreyPart3 = null!;
    [Content] private UiRect _tutorialFishBar = null!;
    [Content] private UiRect _tutorialLineBar = null!;

    private bool mIsTeaching;

    private static Focus_HUD Overlay => ControllerHUD.Instance.Focus;

    private IEnumerable<Wait> Lesson()
    {
        SetTeaching(true);
        Overlay.Clear();
        Overlay.FadeIn();
        foreach (var page in (Action[])[ExplainArrow, ExplainArcs, ExplainFishBar, ExplainLineBar])
        {
            page();
            yield return Wait.Seconds(PAGE_STAYS);
            yield return AbstractFocus.UntilAnyPress();
        }
        yield return Wait.Frame;                                 // a PAUSE that ends the lesson doesn't give the fish up
        EndLesson();
    }

    private void ExplainArrow() => Frame(0, _tutorialDial, "TUTORIAL_MINIGAME_FISHING_1");

    private void ExplainArcs()
    {
        Frame(0, _tutorialGreyPart1, null);
        Frame(1, _tutorialGreyPart2, null);
        Frame(2, _tutorialGreyPart3, "TUTORIAL_MINIGAME_FISHING_2", disableBox: true);
    }

    private void ExplainFishBar()
    {
        Frame(0, _tutorialFishBar, "TUTORIAL_MINIGAME_FISHING_3");
        Overlay.Focuses[1].Object.Active = Overlay.Focuses[2].Object.Active = false;
    }

    private void ExplainLineBar() => Frame(0, _tutorialLineBar, "TUTORIAL_MINIGAME_FISHING_4");

    private static void Frame(int box, UiRect target, string? key, bool disableBox = false)
    {
        string words = key is null ? "" : GameTexts.GetTextFormatted(key, LocalizationSheets.UI, CommandHint.Of(Commands.ATTACK_COMMAND));
        Overlay.Focus(box, target, 0, Vector3.Zero, words, FocusUtils.TextPivots.Down, decreaseTextSize: true, disableBox);
    }

    private void EndLesson()
    {
        if (!mIsTeaching) return;
        SetTeaching(false);
        Overlay.FadeOut(disableAtTheEnd: true);
    }

    private void SetTeaching(bool isTeaching)
    {
        mIsTeaching = isTeaching;
        MainCharacter.Instance.Alive()?.InputLock.SetLock(this, isTeaching);
        if (isTeaching)
        {
            PhysicsPauseManager.Instance.Pause(this);
            AudioManager.Instance.PauseAudioGameplayToOpenInterface();
        }
        else
        {
            PhysicsPauseManager.Instance.Resume(this);
            AudioManager.Instance.UnpauseAudioGameplay();
        }
    }
}
