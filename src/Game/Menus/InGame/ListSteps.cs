/// <summary>Up and down in lists: a step for each press, and more as long as the key or stick is held.</summary>
public static class ListSteps
{
    private const float DELAY = 0.5f, INTERVAL = 0.12f;                  // seconds, until it goes on by itself and then

    private static float sNextIn;
    private static int sPressed, sReadIn, sRepeatedIn;

    /// <summary>Nobody pressed for this frame's step: where the list ends, it stops without a word.</summary>
    public static bool IsRepeated => sRepeatedIn == Clock.Frame;

    /// <summary>For the list that has the cursor, in every frame. 1 is down, -1 up. A direction in which the hero was walking must be pressed anew.</summary>
    public static int Read()
    {
        int pressed = Direction(ControllerManager.TestCommandDown);
        bool goesOn = Clock.Frame == sReadIn + 1 && Direction(ControllerManager.TestCommand) == sPressed;
        sReadIn = Clock.Frame;
        if (pressed != 0 || !goesOn) (sPressed, sNextIn) = (pressed, DELAY);
        else sNextIn -= Clock.UnscaledDelta;
        if (sPressed == 0 || sNextIn > 0) return pressed;
        sNextIn = INTERVAL;
        sRepeatedIn = Clock.Frame;
        return sPressed;
    }

    private static int Direction(Func<string, bool> isGiven) => isGiven(Commands.UP_COMMAND) ? -1 : isGiven(Commands.DOWN_COMMAND) ? 1 : 0;
}
