using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>
/// A game without a window, for tests: frames of 1/60 s, the same every time. Disposing of it fails the test when errors were logged
/// that it didn't take with <see cref="TakeErrors"/>.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    /// <summary>Minutes of play; no test needs half as many.</summary>
    private const int LONGEST = 60;

    private int mFrames;

    public World World { get; }
    public Hands Hands { get; }

    /// <param name="begin">Makes the world; an empty one without it.</param>
    public HeadlessGame(Func<World>? begin = null, int seed = 1)
    {
        Log.TakeErrors();
        RandomSource.Seed(seed);
        World = begin is null ? new() : begin();
        Hands = new(World.Input);
        World.Input.Source = Hands;
    }

    /// <summary>Fails when whoever runs the frames waits for something that never comes: that would take all other tests along.</summary>
    public void Step()
    {
        if (++mFrames > LONGEST * 60 * Clock.FRAMES_PER_SECOND) throw new TimeoutException($"after {LONGEST} minutes of play in {World.SceneName} this is still waiting");
        World.Step(1f / Clock.FRAMES_PER_SECOND);
    }

    public void Run(float seconds)
    {
        for (int left = (int)MathF.Round(seconds * Clock.FRAMES_PER_SECOND); left > 0; left--) Step();
    }

    /// <summary>Runs until it is so; fails when it isn't within the given time.</summary>
    /// <param name="condition">Left to the compiler: the failure quotes it.</param>
    public void RunUntil(Func<bool> isSo, float atMost, [CallerArgumentExpression(nameof(isSo))] string condition = "")
    {
        for (int left = (int)(atMost * Clock.FRAMES_PER_SECOND); !isSo(); left--)
        {
            if (left <= 0) throw new TimeoutException($"this did not come true within {atMost} seconds: {condition}");
            Step();
        }
    }

    /// <summary>Presses an action or key and runs the frame that sees it; the next frame sees its release.</summary>
    public void Press(string name)
    {
        Hands.Hold(name);
        Step();
        Hands.Release(name);
    }

    public void Hold(string name, float seconds)
    {
        Hands.Hold(name);
        Run(seconds);
        Hands.Release(name);
    }

    /// <summary>At a place as seen in a picture of 1920 x 1080: from the upper left corner.</summary>
    public void Click(float x, float y)
    {
        Hands.Point(x, y);
        Step();
        Press("mouse.Left");
        Step();
    }

    public SceneObject Find(string name) => World.FindObject(name) ?? throw new InvalidOperationException($"no active object \"{name}\" is there");

    public T Find<T>() where T : class => World.Find<T>() ?? throw new InvalidOperationException($"no active object has a {typeof(T).Name}");

    /// <summary>On active objects.</summary>
    public List<T> FindAll<T>() where T : class
    {
        List<T> all = [];
        World.FindAll(all);
        return all;
    }

    public string[] TakeErrors() => Log.TakeErrors();

    public void Dispose()
    {
        World.Dispose();
        var errors = Log.TakeErrors();
        if (errors.Length > 0) throw new InvalidOperationException($"{errors.Length} errors were logged that nobody expected:\n{string.Join("\n", errors)}");
    }
}
