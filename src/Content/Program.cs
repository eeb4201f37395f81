using Corvane.Content;
using Corvane.Content.Sound;
using Mistakes = Corvane.Content.Mistakes;

const string HELP = """
    Builds and checks what people write and draw for the game.

        build [SOURCE OUTPUT]     content/ into artifacts/content/, which the game loads; building the game does this, too
        check [SOURCE]            names every mistake in content/ with file and line
        waves FOLDER [PART]       writes the sounds whose names have this part as wave files, to listen and to measure
        fields [PART OF A NAME]   lists the components and data classes that content can use, with their fields
    """;

Mistakes mistakes = new();
if (args is ["waves", var folder, .. var part])
{
    SoundBuild.SaveWaves("content", folder, mistakes, part.FirstOrDefault() ?? "");
    mistakes.Write(Console.Error);
    return mistakes.Count == 0 ? 0 : 1;
}

if (args is ["fields", .. var name])
{
    FieldList.Write(Console.Out, name.FirstOrDefault() ?? "");
    return 0;
}

string source = Path.GetFullPath(args.ElementAtOrDefault(1) ?? "content"), output = Path.GetFullPath(args.ElementAtOrDefault(2) ?? "artifacts/content");
string verb = args.FirstOrDefault() ?? "";
if (verb is not ("build" or "check"))
{
    Console.WriteLine(HELP);
    return verb is "" or "help" or "--help" ? 0 : 2;
}
if (!Directory.Exists(source))
{
    Console.Error.WriteLine($"there is no folder {source}: run this in the root of the checkout, or name the folder");
    return 2;
}

if (verb == "build") ContentBuild.Run(source, output, mistakes);
else ContentCheck.Run(source, output, mistakes);
mistakes.Write(Console.Error);
if (verb == "check") Console.WriteLine(mistakes.Count == 0 ? "no mistakes" : $"{mistakes.Count} mistakes");
return mistakes.Count == 0 ? 0 : 1;
