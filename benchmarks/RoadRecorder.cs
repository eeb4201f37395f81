using System.Diagnostics;
using Corvane.Engine.Window;
using Corvane.Pilot;
using vorel.Corvane;

namespace Corvane.Benchmarks;

/// <summary>What was measured on the road. Frames behind a loading cover belong to the scene's load, not to its play.</summary>
internal sealed class RoadRun
{
    private const int EXPECTED_FRAMES = 2_000_000;       // room for all from the start, so that the notes don't look like a leak

    /// <param name="LoadTime">Milliseconds.</param>
    /// <param name="Megabytes">What the process holds when the scene is loaded.</param>
    public sealed record Scene(string Name, double LoadTime, double Megabytes, double TextureMegabytes);

    /// <summary>Milliseconds, for each frame in play.</summary>
    public List<float> Times { get; init; } = new(EXPECTED_FRAMES);
    /// <summary>For each frame in play, an index into <see cref="RoomNames"/>.</summary>
    public List<int> Rooms { get; init; } = new(EXPECTED_FRAMES);
    public List<string> RoomNames { get; init; } = [];
    public List<Scene> Scenes { get; init; } = [];
    public int FullCollections { get; set; }
    /// <summary>Now and then a picture is really drawn: the number of its frame, and the milliseconds that it took.</summary>
    public Dictionary<int, double> Pictures { get; init; } = [];

    public int OwnBytes() => (Times.Capacity + Rooms.Capacity) * sizeof(float);
}

/// <summary>Plays the road in one sitting, and takes the time of each frame. With a screen, it also draws some of them.</summary>
internal sealed class RoadRecorder(World world, GameWindow? window)
{
    private const string SCRIPTS = "tests/plays/road";
    private const int SEED = 1, MOST_QUADS = 20_000, FRAMES_A_PICTURE = 300;
    private const int TRIES = 4;                         // of a picture: the first one paints the land anew, which players' windows keep
    private const double MEGABYTE = 1024 * 1024, WITH_SMALLER_COPIES = 4.0 / 3;

    private readonly RoadRun mRun = new();
    private readonly DrawList mList = new();
    private readonly VertexWriter mWriter = new();
    private readonly Vertex[] mVertices = new Vertex[MOST_QUADS * 4];
    private readonly HashSet<Texture> mTextures = [];
    private (string Scene, SubArea? Room, int Index) mPlace = ("", null, 0);
    private double mLoadTime;

    public static RoadRun Play(int scripts)
    {
        if (!Directory.Exists(SCRIPTS)) throw new DirectoryNotFoundException($"there is no {SCRIPTS}: run this in the root of the checkout");
        var folder = Directory.CreateTempSubdirectory();
        try
        {
            using var data = new DataFolder(folder.FullName);
            using var window = OpenWindow();
            using var world = GameHost.Begin(data);
            GameHost.WarmUpCode().Join();
            var recorder = new RoadRecorder(world, window);
            foreach (string script in Directory.GetFiles(SCRIPTS, "*.play").Order(StringComparer.Ordinal).Take(scripts)) recorder.Play(script, folder.FullName);
            return recorder.mRun;
        }
        finally { folder.Delete(recursive: true); }
    }

    public static GameWindow? OpenWindow()
    {
        try { return new("Corvane, measured", 1280, 720); }
        catch (NoScreenException) { return null; }
    }

    private void Play(string script, string output)
    {
        RandomSource.Seed(SEED);
        var pilot = new PilotSteps();
        var run = new PlayRun(PlayScript.Load(script, pilot.Steps), world, output) { Director = pilot.Direct };
        while (run.Advance()) Step();
        if (run.Failure is { } failure) throw new InvalidOperationException(failure);
        while (LoadingManager.IsBusy) Step();
        GameStateManager.SaveBeforeQuitting();
        GameStateManager.EndPlaySession();
        LoadingManager.LoadAnotherScene(Constants.SceneNames.MAIN_MENU);
        while (LoadingManager.IsBusy) Step();
    }

    private void Step()
    {
        bool wasLoading = LoadingManager.IsLoading;
        int collections = GC.CollectionCount(GC.MaxGeneration);
        var waited = FileWork.Waited;
        long start = Stopwatch.GetTimestamp();
        world.Step(1f / Clock.FRAMES_PER_SECOND);
        Draw();
        double time = (Stopwatch.GetElapsedTime(start) - (FileWork.Waited - waited)).TotalMilliseconds;
        if (mRun.Scenes.Count == 0) window?.Draw(world);     // the splash and the title, during which windows fetch what most scenes share
        if (wasLoading || LoadingManager.IsLoading) NoteLoad(time);
        else if (mRun.Scenes.Count > 0) NotePlay(time, GC.CollectionCount(GC.MaxGeneration) - collections);
    }

    private void Draw()
    {
        foreach (var camera in world.Cameras.All)
        {
            world.Cameras.Draw(camera, mList);
            mWriter.Write(mList.Quads, mList.Sort(), mVertices, mList.HasMarks);
            foreach (var run in mWriter.Runs) mTextures.Add(run.Texture);
        }
    }

    /// <summary>Of a frame behind the cover, only what is beyond its sixtieth of a second makes the player wait longer.</summary>
    private void NoteLoad(double time)
    {
        mLoadTime += Math.Max(0, time - 1000.0 / Clock.FRAMES_PER_SECOND);
        if (LoadingManager.IsLoading) return;
        mLoadTime += TimeOfPicture();                    // with all its textures, which a player's window has mostly fetched ahead
        mTextures.Clear();
        mTextures.UnionWith(Renderer.TexturesOf(world.Roots));
        mRun.Scenes.Add(new(world.SceneName, mLoadTime, (GC.GetTotalMemory(forceFullCollection: true) - mRun.OwnBytes()) / MEGABYTE, 0));
        mLoadTime = 0;
    }

    private void NotePlay(double time, int fullCollections)
    {
        if (window is not null && mRun.Times.Count % FRAMES_A_PICTURE == 0) mRun.Pictures[mRun.Times.Count] = Enumerable.Range(0, TRIES).Min(_ => TimeOfPicture());
        mRun.Times.Add((float)time);
        mRun.Rooms.Add(FindRoom());
        mRun.FullCollections += fullCollections;
        double megabytes = 0;
        foreach (var texture in mTextures) megabytes += texture.Width * texture.Height * sizeof(uint) * (texture.File is null ? 1 : WITH_SMALLER_COPIES) / MEGABYTE;
        if (megabytes > mRun.Scenes[^1].TextureMegabytes) mRun.Scenes[^1] = mRun.Scenes[^1] with { TextureMegabytes = megabytes };
    }

    private double TimeOfPicture()
    {
        long start = Stopwatch.GetTimestamp();
        window?.Draw(world);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private int FindRoom()
    {
        var room = SubAreaManager.Instance.Alive()?.CurrentSubArea;
        if (mPlace.Scene == world.SceneName && ReferenceEquals(mPlace.Room, room)) return mPlace.Index;
        string name = room is null ? world.SceneName : $"{world.SceneName}/{room.Identification.Name}";
        if (!mRun.RoomNames.Contains(name)) mRun.RoomNames.Add(name);
        return (mPlace = (world.SceneName, room, mRun.RoomNames.IndexOf(name))).Index;
    }
}
