namespace Corvane.Engine;

/// <summary>
/// Everything that exists while the game runs: the scene objects and the services that move, draw and sound them.
/// It knows no window: a window, a test or a play script calls <see cref="Step"/>.
/// </summary>
public sealed partial class World : IDisposable
{
    private static World? sCurrent;

    /// <summary>The one running world.</summary>
    public static World Current => sCurrent ?? throw new InvalidOperationException("no world is running: create one first");

    public ContentLibrary Content { get; }
    public DataFolder Data { get; }
    public Settings Settings => Data.Settings;
    public FrameTasks Tasks { get; }
    public Physics Physics { get; }
    public Navigation Navigation { get; }
    public Input Input { get; }
    public UiSystem Ui { get; }
    public Tweens Tweens { get; }
    public Animators Animators { get; }
    public Particles Particles { get; }
    public Cameras Cameras { get; }
    public SoundSystem Sound { get; }
    public StateTree State { get; }

    /// <param name="data">Where settings and saves lie; without it, a temporary folder that ends with the world.</param>
    public World(ContentLibrary? content = null, DataFolder? data = null)
    {
        sCurrent?.Dispose();
        sCurrent = this;
        Clock.Reset();
        Screen.Reset();
        Content = content ?? new();
        Data = data ?? DataFolder.Temporary();
        Tasks = new();
        Physics = new();
        Navigation = new(Physics);
        Input = new();
        Ui = new(this);
        Tweens = new();
        Animators = new();
        Particles = new();
        Cameras = new();
        Sound = new(Content.Sounds);
        State = new(this);
        GoTo = OpenScene;
    }

    /// <summary>The game loop: one frame, from top to bottom.</summary>
    public void Step(float seconds)
    {
        Clock.BeginFrame(seconds);
        Input.Update();
        IsSceneFitToShow = true;
        RunFirstFrames();
        while (Clock.TakeFixedStep())
        {
            RunFixedSteps();
            Physics.Step(Clock.FIXED_DELTA);
        }
        Ui.DeliverPointerEvents();
        RunFrames();
        Tasks.Run();
        Tweens.Update();
        Animators.Update();
        Particles.Update();
        RunLateFrames();
        Sound.Update();
        Tasks.RunEndOfFrame();
        DestroyDoomed();
        FitScreen();
    }

    /// <summary>What is shown takes the shape of the <see cref="Screen"/>; time stands still.</summary>
    internal void FitScreen()
    {
        Ui.Layout();
        Cameras.Update();
    }

    /// <summary>False until a new scene has had its first frame, in which its objects hide what isn't to be seen yet.</summary>
    public bool IsSceneFitToShow { get; private set; }

    /// <summary>Shows web pages to the player; null in plays that nobody watches.</summary>
    public Action<Uri>? Browser { get; set; }

    /// <summary>Reads a PNG file; null for anything else. There is none without a window.</summary>
    public Func<byte[], Texture?>? PictureDecoder { get; set; }

    /// <summary>What is to be seen now, as a PNG file of the given width and height. There is none without a window.</summary>
    public Func<int, int, byte[]>? ScreenCapture { get; set; }

    public void OpenPage(Uri address)
    {
        if (Browser is null) Log.Info($"a player would see {address} now");
        else Browser(address);
    }

    /// <summary>The game asks for the end of the program; whoever runs the frames ends it after this one.</summary>
    public void Quit() => HasQuit = true;
    public bool HasQuit { get; internal set; }

    /// <summary>Why the game can't go on: whoever runs the frames ends it, and tells the player.</summary>
    public Exception? Failure { get; set; }

    /// <summary>The program ends, and everything is still there.</summary>
    public event Action? Ending;

    /// <summary>Ends everything, kept objects too. Another world may begin in the same process.</summary>
    public void Dispose()
    {
        if (!ReferenceEquals(sCurrent, this)) return;
        Listeners.Tell(Ending, told => told(), "the program ends");
        foreach (var root in Roots.ToArray()) Destroy(root);
        DestroyDoomed();
        Sound.Dispose();
        ProcessState.Reset();
        Data.Dispose();
        sCurrent = null;
    }
}
