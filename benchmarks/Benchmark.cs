using System.Diagnostics;
using System.Globalization;
using System.Reflection;

namespace Corvane.Benchmarks;

/// <summary>Marks a public static method that measures something: it takes a <see cref="Report"/> and tells it what it found.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MeasuresAttribute(string what) : Attribute
{
    public string What { get; } = what;
}

/// <summary>Marks a public static method for <see cref="Report.Cold"/>: it takes a text and returns what is to be timed.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MeasuresColdAttribute : Attribute;

public sealed record Benchmark(string Name, Action<Report> Measure)
{
    public static IEnumerable<Benchmark> All =>
        from type in Assembly.GetExecutingAssembly().GetTypes()
        from method in type.GetMethods(BindingFlags.Public | BindingFlags.Static)
        let mark = method.GetCustomAttribute<MeasuresAttribute>()
        where mark is not null
        select new Benchmark(mark.What, method.CreateDelegate<Action<Report>>());

    public void Run()
    {
        GC.Collect();
        Measure(new Report());
    }
}

/// <summary>Prints figures beside their goals.</summary>
public sealed class Report
{
    private const int QUICK_TIMES = 3;

    public static bool IsQuick { get; set; }

    public void Say(string what, double goal, double result, string unit) =>
        Console.WriteLine($"{what,-64} {$"{goal:0.###} {unit}",12} {$"{result:0.###} {unit}",12}{(result > goal ? "  over" : "")}");

    /// <summary>The median time of one call in milliseconds, after some calls to warm up.</summary>
    public static double Median(int times, Action action) => Part(0.5, Times(times, action));

    /// <summary>The time of one call, in milliseconds.</summary>
    public static double First(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>The time that a part of all calls stays below: 0.99 tells how slow one in a hundred is.</summary>
    public static double Part(double part, double[] times) => times[(int)(times.Length * part)];

    /// <summary>The time of each call in milliseconds, the shortest first.</summary>
    public static double[] Times(int times, Action action)
    {
        if (IsQuick) times = Math.Min(times, QUICK_TIMES);
        for (int i = 0; i < Math.Max(3, times / 10); i++) action();
        var taken = new double[times];
        for (int i = 0; i < times; i++) taken[i] = First(action);
        Array.Sort(taken);
        return taken;
    }

    /// <summary>The median time of a method's first run in a fresh process, in milliseconds.</summary>
    public static double Cold(string method, string argument)
    {
        var taken = new double[IsQuick ? 1 : 5];
        for (int i = 0; i < taken.Length; i++)
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!, [COLD, method, argument]) { RedirectStandardOutput = true };
            using var process = Process.Start(start)!;
            taken[i] = double.Parse(process.StandardOutput.ReadToEnd(), CultureInfo.InvariantCulture);
        }
        Array.Sort(taken);
        return taken[taken.Length / 2];
    }

    internal const string COLD = "--cold";

    internal static void RunCold(string method, string argument)
    {
        var action = Assembly.GetExecutingAssembly().GetTypes().SelectMany(t => t.GetMethods())
            .Single(m => m.Name == method && m.IsDefined(typeof(MeasuresColdAttribute))).CreateDelegate<Func<string, Action>>()(argument);
        long start = Stopwatch.GetTimestamp();
        action();
        Console.WriteLine(Stopwatch.GetElapsedTime(start).TotalMilliseconds.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Bytes allocated by one call, on average.</summary>
    public static double Bytes(int times, Action action)
    {
        if (IsQuick) times = Math.Min(times, QUICK_TIMES);
        action();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < times; i++) action();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)times;
    }
}
