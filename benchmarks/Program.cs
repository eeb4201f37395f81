using Corvane.Benchmarks;

// dotnet run -c Release --project benchmarks [-- [--quick] [PART OF A NAME]]
// --quick runs everything a few times only: it shows that the benchmarks work, not how fast the game is.
var write = Log.Writer;
Log.Writer = line =>
{
    if (line.Level == LogLevel.Error) write(line);       // what developers are told otherwise would bury the figures
};
if (args is [Report.COLD, var method, var argument])
{
    Report.RunCold(method, argument);
    return;
}
if (args is [RoadBenchmarks.ONE_RUN, var file, var scripts])
{
    RoadBenchmarks.PlayOnce(file, int.Parse(scripts));
    return;
}
Report.IsQuick = args.Contains("--quick");
string wanted = args.FirstOrDefault(a => a != "--quick") ?? "";
Console.WriteLine($"{"measure",-64} {"goal",12} {"result",12}");
foreach (var benchmark in Benchmark.All)
    if (benchmark.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase)) benchmark.Run();
