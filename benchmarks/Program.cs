using Corvane.Benchmarks;

// dotnet run -c Release --project benchmarks [-- PART OF A NAME]
string wanted = args.FirstOrDefault() ?? "";
Console.WriteLine($"{"measure",-64} {"goal",12} {"result",12}");
foreach (var benchmark in Benchmark.All)
    if (benchmark.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase)) benchmark.Run();
