using System.Diagnostics;
using System.Text.Json;

namespace Corvane.Benchmarks;

/// <summary>
/// The whole game as the pilot plays it. It is played twice, each time in a fresh process: a frame counts with the shorter of its two
/// times, so what is slow only because the machine was busy drops out. Run it in the root of the checkout.
/// </summary>
public static class RoadBenchmarks
{
    internal const string ONE_RUN = "--road";
    private const int WORST_ROOMS = 5;
    private const string END_OF_THE_FIRST_REGION = "2_1";            // the scene that follows it

    [Measures("the whole road: frames, memory and textures")]
    public static void Road(Report report)
    {
        var (first, second) = (Play(), Play());
        if (!first.Rooms.SequenceEqual(second.Rooms)) throw new InvalidOperationException("the road went two different ways with the same seed");
        var frames = first.Times.Select((time, i) => (Time: Math.Min(time, second.Times[i]), Room: first.RoomNames[first.Rooms[i]], Number: i)).ToArray();
        double[] times = [.. frames.Select(frame => (double)frame.Time).Order()];
        report.Say($"the road, {times.Length} frames in play: logic and draw lists, mean", 1.5, times.Average(), "ms");
        report.Say("  999 of 1000 frames", 6, Report.Part(0.999, times), "ms");
        SayWorstRooms(report, "worst in", 16, frames);
        report.Say("  full collections in play", 0, Math.Min(first.FullCollections, second.FullCollections), "");
        SayScenes(report, [.. first.Scenes.Zip(second.Scenes, (one, other) => one with { LoadTime = Math.Min(one.LoadTime, other.LoadTime) })]);
        if (first.Pictures.Count == 0)
        {
            Console.WriteLine("  there is no screen: drawing is not measured");
            return;
        }
        var pictures = first.Pictures.Select(picture => frames[picture.Key] with { Time = frames[picture.Key].Time + (float)Math.Min(picture.Value, second.Pictures[picture.Key]) });
        SayWorstRooms(report, "drawn at 1280x720,", 1000.0 / Clock.FRAMES_PER_SECOND, pictures);
    }

    private static void SayWorstRooms(Report report, string what, double goal, IEnumerable<(float Time, string Room, int Number)> frames)
    {
        foreach (var worst in frames.GroupBy(frame => frame.Room).Select(room => room.MaxBy(frame => frame.Time)).OrderByDescending(frame => frame.Time).Take(WORST_ROOMS))
            report.Say($"  {what} {worst.Room}, frame {worst.Number}", goal, worst.Time, "ms");
    }

    private static void SayScenes(Report report, List<RoadRun.Scene> scenes)
    {
        var fullest = scenes.MaxBy(scene => scene.TextureMegabytes)!;
        report.Say($"  most textures, in {fullest.Name}", 400, fullest.TextureMegabytes, "MB");
        var slowest = scenes.MaxBy(scene => scene.LoadTime)!;
        report.Say($"  longest load beside the forced delay, {slowest.Name}", 500, slowest.LoadTime, "ms");
        var early = scenes.Find(scene => scene.Name == END_OF_THE_FIRST_REGION) ?? scenes[0];
        var late = scenes.Find(scene => scene.Name == "Credits") ?? scenes[^1];
        report.Say($"  memory in {late.Name}; after the first region {early.Megabytes:0} MB", early.Megabytes * 1.2, late.Megabytes, "MB");
    }

    private static RoadRun Play()
    {
        string file = Path.GetTempFileName();
        try
        {
            using var process = Process.Start(Environment.ProcessPath!, [ONE_RUN, file, $"{(Report.IsQuick ? 1 : int.MaxValue)}"]);
            process.WaitForExit();
            if (process.ExitCode != 0) throw new InvalidOperationException("the road broke off");
            return JsonSerializer.Deserialize<RoadRun>(File.ReadAllBytes(file))!;
        }
        finally { File.Delete(file); }
    }

    internal static void PlayOnce(string file, int scripts) => File.WriteAllBytes(file, JsonSerializer.SerializeToUtf8Bytes(RoadRecorder.Play(scripts)));
}
