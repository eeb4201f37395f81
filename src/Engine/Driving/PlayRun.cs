namespace Corvane.Engine;

/// <summary>
/// Plays a script. Whoever runs the frames calls <see cref="Advance"/> before each of them until it answers false;
/// <see cref="Failure"/> then says whether all held.
/// </summary>
public sealed class PlayRun
{
    public readonly struct Frame;

    private const int MOST_FRAMES_TO_APPEAR = 10 * Clock.FRAMES_PER_SECOND;

    private readonly PlayScript mScript;
    private readonly string mOutput;
    private readonly Action<string>? mTakePicture;
    private readonly IEnumerator<Frame> mPlay;
    private readonly List<(int Line, string Text)> mErrors = [];
    private readonly HashSet<int> mHeldLines = [];
    private World mWorld;
    private Hands mHands;
    private PlayScript.Step mStep;
    private int mErrorsSeen;
    private bool mIgnoresQuit;

    /// <param name="output">The folder for pictures and states.</param>
    /// <param name="takePicture">Saves what the window shows; without a window, scripts go on without pictures.</param>
    public PlayRun(PlayScript script, World world, string output, IMovableWindow? window = null, Action<string>? takePicture = null)
    {
        (mScript, mWorld, mOutput, mTakePicture) = (script, world, output, takePicture);
        world.Input.Source = mHands = new(world.Input, window);
        mStep = script.Steps.FirstOrDefault();
        mPlay = Play().GetEnumerator();
        Failure = $"{script.Name}: the game ended before the script did";
    }

    /// <summary>Names the file, the line, what was expected and what was found. Null when all held.</summary>
    public string? Failure { get; private set; }

    /// <summary>Each step counts once, however often the pilot repeats it.</summary>
    public string Summary => $"{mScript.Name}: {mHeldLines.Count} of {mScript.Steps.Count} steps held";

    /// <summary>For the steps that a game adds.</summary>
    public Hands Hands => mHands;

    /// <summary>Takes the steps through <see cref="Begin"/> in an order of its own; without one, each is played once.</summary>
    public Func<PlayRun, IReadOnlyList<PlayScript.Step>, IEnumerable<Frame>>? Director { get; init; }

    /// <summary>Ends the world and begins another on the same data, where whoever runs the frames can do that.</summary>
    public Func<World>? Restarter { get; init; }

    /// <summary>As a player who closes the window and starts the game again.</summary>
    public void Restart()
    {
        mWorld = Restarter!();
        mWorld.Input.Source = mHands = new(mWorld.Input);
    }

    /// <summary>Failures name this step from now on.</summary>
    public IEnumerable<Frame> Begin(PlayScript.Step step)
    {
        mStep = step;
        foreach (var frame in step.Do(this)) yield return frame;
        mHeldLines.Add(step.Line);
    }

    public bool Advance()
    {
        NoteErrors();
        if (mIgnoresQuit) mWorld.HasQuit = false;
        try
        {
            if (mPlay.MoveNext()) return true;
            Failure = null;
        }
        catch (Exception e) { Failure = $"{mScript.Name}:{mStep.Line}: {mStep.Text}: {(e is PlayFailure ? "" : e.GetType().Name + ": ")}{e.Message}"; }
        foreach (var (line, text) in mErrors)
            Failure = $"{(Failure is null ? "" : Failure + "\n")}{mScript.Name}:{line}: an error was logged that nobody expected: {text}";
        return false;
    }

    private IEnumerable<Frame> Play()
    {
        foreach (var frame in Director?.Invoke(this, mScript.Steps) ?? mScript.Steps.SelectMany(Begin)) yield return frame;
        yield return default;                    // what the last step set off may still fail
    }

    private void NoteErrors()
    {
        var errors = Log.Errors;
        for (; mErrorsSeen < errors.Length; mErrorsSeen++) mErrors.Add((mStep.Line, errors[mErrorsSeen]));
    }

    // ---- the steps; whatever they hold they let go, also when "until" breaks them off

    internal IEnumerable<Frame> Wait(float seconds)
    {
        for (int left = (int)MathF.Round(seconds * Clock.FRAMES_PER_SECOND); left > 0; left--) yield return default;
    }

    internal IEnumerable<Frame> WaitUntil(Expectation expectation, float limit)
    {
        string found;
        for (int left = (int)(limit * Clock.FRAMES_PER_SECOND); !expectation.Holds(mWorld.State, out found); left--)
        {
            if (left <= 0) throw new PlayFailure($"after {limit} seconds it is still {found}{mWorld.State.EntriesInstead(expectation.Path)}");
            yield return default;
        }
    }

    internal IEnumerable<Frame> Press(string name)
    {
        mHands.Hold(name);
        try { yield return default; }
        finally { mHands.Release(name); }
        yield return default;
    }

    internal IEnumerable<Frame> Hold(string name, float seconds)
    {
        mHands.Hold(name);
        try
        {
            foreach (var frame in Wait(seconds)) yield return frame;
        }
        finally { mHands.Release(name); }
        yield return default;
    }

    internal IEnumerable<Frame> Hold(string name)
    {
        mHands.Hold(name);
        yield break;
    }

    internal IEnumerable<Frame> Release(string name)
    {
        mHands.Release(name);
        yield return default;
    }

    /// <summary>Lets go on as soon as it is there: elements come with their screens.</summary>
    private IEnumerable<Frame> Reach(ScriptPlace place, Action<float, float> reach)
    {
        for (int left = MOST_FRAMES_TO_APPEAR; ; left--)
        {
            if (place.In(mWorld) is { } at)
            {
                reach(at.X, at.Y);
                yield break;
            }
            if (left <= 0) throw new PlayFailure($"no \"{place.Element}\" is to be seen");
            yield return default;
        }
    }

    internal IEnumerable<Frame> Point(ScriptPlace place)
    {
        foreach (var frame in Reach(place, mHands.Point)) yield return frame;
        yield return default;
    }

    internal IEnumerable<Frame> Click(ScriptPlace place)
    {
        foreach (var frame in Reach(place, mHands.Point)) yield return frame;
        yield return default;                    // a player's pointer is there before he clicks
        foreach (var frame in Press("mouse.Left")) yield return frame;
    }

    internal IEnumerable<Frame> Tap(ScriptPlace place)
    {
        foreach (var frame in Reach(place, (x, y) => mHands.Touch(x, y))) yield return frame;
        try { yield return default; }
        finally { mHands.LiftFinger(); }
        yield return default;
    }

    /// <summary>It stays there until it is moved or lifted.</summary>
    internal IEnumerable<Frame> PutFinger(int finger, ScriptPlace place)
    {
        foreach (var frame in Reach(place, (x, y) => mHands.Touch(x, y, finger))) yield return frame;
        yield return default;
    }

    internal IEnumerable<Frame> LiftFinger(int finger)
    {
        mHands.LiftFinger(finger);
        yield return default;
    }

    internal IEnumerable<Frame> CancelFinger(int finger)
    {
        mHands.CancelFinger(finger);
        yield return default;
    }

    internal IEnumerable<Frame> Tilt(Vector2 left, Vector2 right)
    {
        mHands.Tilt(left, right);
        yield return default;
    }

    internal IEnumerable<Frame> UnplugGamepad()
    {
        mHands.UnplugGamepad();
        yield return default;
    }

    internal IEnumerable<Frame> Resize(int width, int height)
    {
        mHands.Resize(width, height);
        yield return default;
    }

    internal IEnumerable<Frame> TurnWheel(float notches)
    {
        mHands.TurnWheel(notches);
        yield return default;
    }

    /// <summary>The game goes on when the monkey has found the way to quit.</summary>
    internal IEnumerable<Frame> LetMonkeyPlay(float seconds)
    {
        if (mWorld.Input.Bindings.Actions.Length == 0) throw new PlayFailure("no action has a key yet: wait for the title first");
        var monkey = new Monkey(mHands, mWorld.Input.Bindings);
        mIgnoresQuit = true;
        foreach (var frame in Wait(seconds))
        {
            monkey.Step();
            yield return frame;
        }
        monkey.LetGo();
        yield return default;
    }

    /// <summary>Presses one of them, by chance, every so often: a player who looks for the way out.</summary>
    internal IEnumerable<Frame> TryUntil(string[] names, Expectation expectation, float limit)
    {
        const int FRAMES_A_TRY = 30;
        var chance = new Random(names.Length);
        var (frames, name) = (0, "");
        foreach (var frame in WaitUntil(expectation, limit))
        {
            if (name.Length > 0) mHands.Release(name);
            name = ++frames % FRAMES_A_TRY == 0 ? names[chance.Next(names.Length)] : "";
            if (name.Length > 0) mHands.Hold(name);
            yield return frame;
        }
        if (name.Length > 0) mHands.Release(name);
    }

    /// <summary>The step is broken off as soon as the expectation holds.</summary>
    internal IEnumerable<Frame> RepeatUntil(Func<IEnumerable<Frame>> step, Expectation expectation, float limit)
    {
        using var frames = Repeat(step).GetEnumerator();
        foreach (var frame in WaitUntil(expectation, limit))
        {
            frames.MoveNext();
            yield return frame;
        }
    }

    private static IEnumerable<Frame> Repeat(Func<IEnumerable<Frame>> step)
    {
        while (true)
        {
            foreach (var frame in step()) yield return frame;
            yield return default;
        }
    }

    internal IEnumerable<Frame> OpenScene(string name)
    {
        mWorld.GoTo(name);
        yield return default;
    }

    internal IEnumerable<Frame> Do(string line)
    {
        mWorld.State.Do(line);
        yield return default;
    }

    internal IEnumerable<Frame> Expect(Expectation expectation)
    {
        if (!expectation.Holds(mWorld.State, out string found)) throw new PlayFailure($"it is {found}{mWorld.State.EntriesInstead(expectation.Path)}");
        yield break;
    }

    internal IEnumerable<Frame> ExpectError(string text)
    {
        int at = mErrors.FindIndex(e => e.Text.Contains(text));
        if (at < 0) throw new PlayFailure("no such error was logged");
        mErrors.RemoveAt(at);
        yield break;
    }

    internal IEnumerable<Frame> TakePicture(string file)
    {
        mTakePicture?.Invoke(OutputPath(file));
        yield return default;
    }

    internal IEnumerable<Frame> WriteState(string file)
    {
        File.WriteAllText(OutputPath(file), mWorld.State.ToJson());
        yield break;
    }

    public string OutputPath(string file)
    {
        string path = Path.Combine(mOutput, file);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        return path;
    }
}
