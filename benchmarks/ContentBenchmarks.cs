/*
 * Measures how fast content loads and is copied, first with a made-up game, then with a real
 * level. Load writes an assembly and JSON files into a temporary folder. The cold figures come
 * from Report.Cold, which starts a new process that finds LoadCold, CopyCold or SceneCold by name
 * and hands it the folder. What such a method does before it returns its action is preparation;
 * only the action is timed. The made-up folder must outlive the cold runs that read it, so it is
 * deleted last, even after a failure.
 */
using System.Diagnostics;
using System.Reflection;
using System.Reflection.Emit;
using System.Text;

namespace Corvane.Benchmarks;

public static class ContentBenchmarks
{
    private const int TEMPLATES = 400, ASSETS = 300, CLASSES = 200, COPIES = 1000;
    private const string LEVEL = "1_4_2";                // the one with the most on its map
    /// <summary>
    /// The texts below write field0 to field4 and name "child 1", so FIELDS and CHILDREN can't
    /// change alone.
    /// </summary>
    private const int FIELDS = 5, COMPONENTS = 5, CHILDREN = 3, ENTRIES_IN_A_FILE = 10;

    [Measures("content of a full game")]
    public static void Load(Report report)
    {
        string folder = Directory.CreateTempSubdirectory("content").FullName;
        try
        {
            WriteClasses(Path.Combine(folder, "made.dll"));
            WriteContent(folder);
            report.Say($"{TEMPLATES} templates, {ASSETS} assets, {CLASSES} classes, cold", 300, Report.Cold(nameof(LoadCold), folder), "ms");
            report.Say($"{COPIES} copies of a template, cold", 50, Report.Cold(nameof(CopyCold), folder), "ms");
            var library = Open(folder);
            using var world = new World(library);
            report.Say($"{COPIES} copies of a template, warm", 25, Report.Median(5, () => Copy(library)), "ms");
        }
        finally { Directory.Delete(folder, true); }
    }

    [MeasuresCold]
    public static Action LoadCold(string folder) => () =>
    {
        // Opened inside the action, so that reading the folder and loading the assembly are timed
        // too; CopyCold opens it beforehand.
        var library = Open(folder);
        for (int i = 0; i < TEMPLATES; i++) _ = library.Template($"Prefabs/Made/Template{i}").Root;
        // RunCold prints a time only after the action has returned, so lost assets end in an
        // exception and not in a good figure.
        if (library.Assets<Asset>().Count != ASSETS) throw new InvalidOperationException("assets are missing");
    };

    [MeasuresCold]
    public static Action CopyCold(string folder)
    {
        var library = Open(folder);
        // Reads Root once before the clock starts; the first run of the copying itself stays in
        // the time.
        _ = library.Template("Prefabs/Made/Template0").Root;
        return () => Copy(library);
    }

    [Measures("scenes")]
    public static void Scenes(Report report)
    {
        string folder = ContentLibrary.FindFolder();
        report.Say($"level {LEVEL}, cold", 300, Report.Cold(nameof(SceneCold), folder), "ms");
        var library = ContentLibrary.Load(folder, typeof(PhysicsLayers).Assembly);
        report.Say($"level {LEVEL}, again", 100, Report.Median(5, () => library.Scene(LEVEL)), "ms");
        report.Say("longest piece of it between two frames", 5, LongestPiece(library), "ms");
    }

    [MeasuresCold]
    public static Action SceneCold(string folder)
    {
        var library = ContentLibrary.Load(folder, typeof(PhysicsLayers).Assembly);
        return () => library.Scene(LEVEL);
    }

    /// <summary>
    /// Times each call of Build by itself, up to and including the one that returns true. Scenes
    /// has built the level several times by then, so costs of a first build are not in it.
    /// </summary>
    private static double LongestPiece(ContentLibrary library)
    {
        double longest = 0;
        var loading = library.BeginScene(LEVEL);
        for (bool isDone = false; !isDone;)
        {
            long start = Stopwatch.GetTimestamp();
            isDone = loading.Build(0);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return longest;
    }

    private static ContentLibrary Open(string folder) => ContentLibrary.Load(folder, Assembly.LoadFrom(Path.Combine(folder, "made.dll")));

    private static void Copy(ContentLibrary library)
    {
        var root = library.Template("Prefabs/Made/Template0").Root;
        for (int i = 0; i < COPIES; i++) Template.CopyTree(root);
    }

    // ---- a made-up game

    private static void WriteClasses(string file)
    {
        // This kind of builder can only save an assembly, not run it, hence the way through a file
        // and Open. Each type must be finished with CreateType before Save.
        var assembly = new PersistedAssemblyBuilder(new("made"), typeof(object).Assembly);
        var module = assembly.DefineDynamicModule("made");
        var mark = new CustomAttributeBuilder(typeof(ContentAttribute).GetConstructors()[0], ["what it is for; seconds"]);
        Type[] kinds = [typeof(float), typeof(int), typeof(string), typeof(Vector3), typeof(Component)];
        for (int i = 0; i < CLASSES; i++)
        {
            // Every fourth class is an asset: Data0, Part1, Part2, Part3, Data4 and so on, 50 of
            // one kind and 150 of the other. WriteContent and Part rely on this pattern.
            bool isAsset = i % 4 == 0;
            var type = module.DefineType($"{(isAsset ? "Data" : "Part")}{i}", TypeAttributes.Public, isAsset ? typeof(Asset) : typeof(Behaviour));
            for (int f = 0; f < FIELDS; f++)
                type.DefineField($"_field{f}", isAsset && f == 4 ? typeof(Asset[]) : kinds[f], FieldAttributes.Private).SetCustomAttribute(mark);
            type.CreateType();
        }
        assembly.Save(file);
    }

    private static void WriteContent(string folder)
    {
        WriteFiles(folder, "templates", TEMPLATES, (text, i) =>
        {
            text.Append($"  \"Prefabs/Made/Template{i}\": {{\n");
            for (int c = 0; c < COMPONENTS; c++) Part(text.Append("    "), i * 7 + c * 3);
            for (int c = 0; c < CHILDREN; c++) Part(text.Append($"    \"/child {c}\": {{ \"at\": [{c}, 0, 1.5], "), i + c, "}, ");
            text.Append("  },\n");
        });
        // i * 4 % 200 is a multiple of 4 and so names an asset class: asset 49 is a Data196, asset
        // 50 a Data0 again. The references run both ways and form circles: asset 299 names 0 and
        // 149, asset 0 names 1 and itself.
        WriteFiles(folder, "data", ASSETS, (text, i) => text.Append(
            $"  \"asset {i}\": {{ \"is\": \"Data{i * 4 % CLASSES}\", \"field0\": 1.5, \"field1\": {i}, \"field2\": \"A_KEY_OF_A_TEXT\", \"field3\": [1, 2, 3], \"field4\": [\"asset {(i + 1) % ASSETS}\", \"asset {i / 2}\"] }},\n"));
    }

    private static void Part(StringBuilder text, int number, string end = "")
    {
        // A number that belongs to an asset class moves on to the next part: 200 wraps to 0 and
        // becomes 1, 196 becomes 197. The numbers in a template's root lie 3 apart, so this shift
        // by one never gives the same key twice.
        number %= CLASSES;
        if (number % 4 == 0) number++;
        text.Append($"\"Part{number}\": {{ \"field0\": 0.25, \"field1\": 12, \"field2\": \"Idle\", \"field3\": [1, 0, 2.5], \"field4\": \"child 1\" }}, {end}\n");
    }

    private static void WriteFiles(string folder, string kind, int count, Action<StringBuilder, int> write)
    {
        Directory.CreateDirectory(Path.Combine(folder, kind));
        for (int first = 0; first < count; first += ENTRIES_IN_A_FILE)
        {
            var text = new StringBuilder("// made for a measurement\n{\n");
            // Fills whole files only, so count must be a multiple of ENTRIES_IN_A_FILE: with 405,
            // the last file would run on to entry 409.
            for (int i = first; i < first + ENTRIES_IN_A_FILE; i++) write(text, i);
            File.WriteAllText(Path.Combine(folder, kind, $"{first:000}.json"), text.Append("}\n").ToString());
        }
    }
}
