namespace Corvane.Pilot;

/// <summary>The pilot's gamepad: its sticks can point anywhere, which keys can't.</summary>
internal class Pad(PlayRun run)
{
    private const float CALM_FOR = 1.5f, READS_EVERY = 0.3f, ROLL_TIME = 0.25f;      // seconds

    private readonly HashSet<string> mHeld = [];

    protected Hands Hands => run.Hands;

    public static int FramesOf(float seconds) => (int)(seconds * Clock.FRAMES_PER_SECOND);

    public static Frames Wait(float seconds) => Enumerable.Repeat(default(PlayRun.Frame), FramesOf(seconds));

    public static Frames WaitWhile(Func<bool> isSo)
    {
        while (isSo()) yield return default;
    }

    public virtual void Steer(Vector3 direction) => Hands.Tilt(Stick(direction), default);
    public virtual void Aim(float angle) => Hands.Tilt(default, Stick(angle.Build3DDirection()));
    public virtual void Stand() => Hands.Tilt(default, default);

    protected static Vector2 Stick(Vector3 direction) => direction is { X: 0, Z: 0 } ? default : Vector2.Normalize(new(direction.X, direction.Z));

    public void Set(string command, bool isDown)
    {
        if (isDown ? mHeld.Add(command) : mHeld.Remove(command)) Move(command, isDown);
    }

    protected virtual void Move(string command, bool isDown)
    {
        var bindings = World.Current.Input.Bindings;
        Hands.Set(bindings.ButtonsOf(bindings.Find(command)!.Value).First(button => button.IsPad), isDown);
    }

    public virtual Frames Press(string command, float thenWait = 0)
    {
        Set(command, true);
        yield return default;
        Set(command, false);
        yield return default;
        foreach (var frame in Wait(thenWait)) yield return frame;
    }

    public Frames Roll(Vector3 direction, float thenWait = ROLL_TIME)
    {
        Steer(direction);
        return Press(Commands.ROLL, thenWait);
    }

    public virtual void LetGo()
    {
        Stand();
        foreach (string command in mHeld.ToArray()) Set(command, false);
    }

    /// <summary>Confirms all that is shown, until the hero has been left alone for a while or a menu is open.</summary>
    public Frames Read()
    {
        Stand();
        for (int calm = 0; calm < FramesOf(CALM_FOR) && !Sight.IsMenuOpen; calm = Sight.IsInterrupted ? 0 : calm + 1)
        {
            foreach (var frame in ReadOn()) yield return frame;
        }
    }

    /// <summary>One press if something waits for it, else one frame.</summary>
    public Frames ReadOn()
    {
        Stand();
        return Sight.IsShowingSomething ? Press(Commands.COMMIT_COMMAND, READS_EVERY) : [default];
    }
}
