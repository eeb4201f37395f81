namespace Corvane.Pilot;

internal static class TitleSteps
{
    private const float PRESSES_EVERY = 0.5f;                    // seconds

    /// <summary>From the title into the opening, with the difficulty of the pilot's manner.</summary>
    [Step("new game")]
    public static Frames NewGame(Crew crew, string _)
    {
        while (World.Current.SceneName != "Intro")
        {
            int wanted = (int)crew.Manner.Difficulty;
            var choice = (MainMenuManager.Instance.Alive()?.CurrentMenu.Alive() as SetDifficultyMenu).Alive()?.FindBelow<DifficultySelectorContainer>();
            int shown = choice ? choice.ChosenOptionIndex : wanted;
            string command = shown == wanted ? Commands.COMMIT_COMMAND : shown < wanted ? Commands.RIGHT_COMMAND : Commands.LEFT_COMMAND;
            foreach (var frame in crew.Pad.Press(command, PRESSES_EVERY)) yield return frame;
        }
    }
}
