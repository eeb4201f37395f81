/*
 * Measures what a picture costs, without and with a window. Pictures lets made-up sprites go
 * through the camera, the draw list and the vertex writer, all in memory. InWindow draws real
 * scenes: rooms by their median picture, films by their worst one. There the world is stepped
 * outside the timing, and only window.Draw counts.
 */
using Corvane.Engine.Window;

namespace Corvane.Benchmarks;

public static class DrawingBenchmarks
{
    private const int SPRITES = 2000, UNSEEN = 3000;
    private const int FRAMES = 150, TRIES = 3;           // the least of each frame's tries counts: others may need the machine, too
    private const int FRAMES_OF_A_FILM = 3600, FRAMES_A_PICTURE = 30;
    /// <summary>
    /// The milliseconds that one frame may last: 16.7 at 60 frames a second.
    /// </summary>
    private const double GOAL = 1000.0 / Clock.FRAMES_PER_SECOND;

    /// <summary>Rooms with the most to draw.</summary>
    private static readonly (string Scene, string Room)[] sWorst = [("3_1", "the last lamp"), ("3_3", "the lock"), ("3_5", "the night porter")];
    private static readonly string[] sFilms = ["Intro", "End"];

    [Measures("drawing")]
    public static void Pictures(Report report)
    {
        using var world = new World();
        var camera = world.NewObject("camera").Add<Camera>(c => (c.HalfHeight, c.Pitch) = (400, 45));
        var random = new Random(3);
        Material[] materials = [Material.Plain, new("flash", MaterialKind.FlatTint), new("poison", MaterialKind.ChannelTint), new("lit") { Brightness = 0.3f }];
        var moving = new List<SceneObject>();
        for (int i = 0; i < SPRITES + UNSEEN; i++)
        {
            var o = world.NewObject("sprite");
            // The first 2,000 lie around the camera; the rest are 5,000 further along X, out of
            // its sight, and cost only the work of leaving them out.
            o.Position = new(random.Next(-700, 700) + (i < SPRITES ? 0 : 5000), 0, random.Next(-500, 500));
            // Of seven sprites in a row, three take the special materials 1, 2 and 3 and four the
            // plain one, so that sorting has materials to group.
            o.Add<SpriteRenderer>(s => (s.Sprite, s.Material) = (Sprite.White, materials[i % 7 < 3 ? i % 7 + 1 : 0]));
            if (i < SPRITES && i % 2 == 0) moving.Add(o);
        }
        var list = new DrawList();
        var writer = new VertexWriter();
        // Four corners for each sprite in sight; there is room for the unseen ones only as long as
        // the camera leaves them out.
        var vertices = new Vertex[SPRITES * 4];

        // The list, the writer and the array are made once outside, which the goal of 0 bytes
        // needs. Some 1,050 calls move a sprite by about 10 in all, so the picture hardly changes
        // over the measurement.
        void Picture()
        {
            foreach (var o in moving) o.LocalPosition += new Vector3(0, 0, 0.01f);
            world.Cameras.Update();
            world.Cameras.Draw(camera, list);
            writer.Write(list.Quads, list.Sort(), vertices, false);
        }
        report.Say("2000 sprites, half of them moving, four materials; 3000 unseen", 0.3, Report.Median(500, Picture), "ms");
        report.Say("  memory for each picture", 0, Report.Bytes(500, Picture), "B");
    }

    [Measures("pictures of the game in a window of 1280x720")]
    public static void InWindow(Report report)
    {
        using var window = RoadRecorder.OpenWindow();
        // Without a screen this is no failure: it says so and gives no figures.
        if (window is null)
        {
            Console.WriteLine("there is no screen: pictures in a window are not measured");
            return;
        }
        foreach (var (scene, room) in sWorst) report.Say($"{scene} {room}", GOAL, TimeInRoom(window, scene, room), "ms");
        foreach (string film in sFilms)
        {
            var (frame, time) = WorstOfFilm(window, film);
            report.Say($"{film}, frame {frame}", GOAL, time, "ms");
        }
    }

    private static double TimeInRoom(GameWindow window, string scene, string room)
    {
        using var world = GameHost.Begin(scene: scene);
        // Lets the scene run for a second before the hero is moved. Single then throws if no area,
        // or more than one, has the room's name.
        for (int i = 0; i < Clock.FRAMES_PER_SECOND; i++) Step(world);
        PlayDeeds.Place(SubAreaManager.Instance!.SubAreas.Single(area => area.Name == room).ThisSubArea!.Center);
        var hands = new Hands(world.Input);
        world.Input.Source = hands;
        hands.Hold("RIGHT");                             // the camera follows the hero
        // Order sorts by time, as Report.Part expects, after the frames have been played in
        // sequence; of 150, the one at index 75 counts.
        double[] times = [.. Enumerable.Range(0, Report.IsQuick ? 3 : FRAMES).Select(_ =>
        {
            Step(world);
            return TimeOfPicture(window, world);
        }).Order()];
        return Report.Part(0.5, times);
    }

    private static (int Frame, double Time) WorstOfFilm(GameWindow window, string film)
    {
        using var world = GameHost.Begin(scene: film);
        var worst = (Frame: 0, Time: 0.0);
        // Stops when the film gives way to another scene, or at the limit. Skipped frames still
        // pass through the loop's Step, so the film plays on between pictures.
        for (int frame = 0; frame < FRAMES_OF_A_FILM && world.SceneName == film; frame++, Step(world))
        {
            if (frame % (Report.IsQuick ? FRAMES_OF_A_FILM / 3 : FRAMES_A_PICTURE) != 0) continue;
            double time = TimeOfPicture(window, world);
            if (time > worst.Time) worst = (frame, time);
        }
        return worst;
    }

    private static void Step(World world) => world.Step(1f / Clock.FRAMES_PER_SECOND);

    /// <summary>
    /// Draws the same moment several times without a step in between, and keeps the shortest time.
    /// </summary>
    private static double TimeOfPicture(GameWindow window, World world) => Enumerable.Range(0, TRIES).Min(_ => Report.First(() => window.Draw(world)));
}
