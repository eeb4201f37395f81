using Corvane.Content;
using Corvane.Content.Art;
using Corvane.Content.Sound;
using Mistakes = Corvane.Content.Mistakes;

const string HELP = """
    Builds and checks what people write and draw for the game. Run it in the root of the checkout.

        build [SOURCE OUTPUT]     content/ into artifacts/content/, which the game loads; building the game does this, too
        check [SOURCE]            names every mistake in content/ with file and line
        show FIGURE [CLIP [FRAME ...]] [PART=DRAWING ...] [TO.png]
                                  draws the clips of a figure side by side, as the game shows them:
                                  show hero SwordAttack01 0 6 12 weapon=weapon-sword
        show TEMPLATE [TO.png]    plays an effect of particles, or all whose names begin like this: show Particles/StoneHit
        show SHEET [on=GROUND] [TO.png]
                                  all pictures of a sheet: show gloom-bits on=gloom
        waves FOLDER [PART]       writes the sounds whose names have this part as wave files, and measures them
        music [PART]              reads and measures the pieces whose names have this part, and names what may sound wrong
        heard RECORDING PART ...  how clearly the sounds with these parts in their names are heard in a recorded play
        alike SOUND SOUND ...     how different sounds are, in decibels
        fields [PART OF A NAME]   lists the components and data classes that content can use, with their fields
    """;

switch (args.FirstOrDefault() ?? "help")
{
    case "build": return Work((source, output, mistakes) => ContentBuild.Run(source, output, mistakes));
    case "check": return Work(ContentCheck.Run);
    case "show" when args.Length > 1: return Show();
    case "waves" when args.Length > 1: return Listen(library => SoundBuild.SaveWaves(library, args[1], args.ElementAtOrDefault(2) ?? ""));
    case "music": return Listen(library => SoundReview.TellMusic(library, args.ElementAtOrDefault(1) ?? ""));
    case "heard" when args.Length > 2: return Listen(library => SoundReview.TellHeard(library, args[1], args[2..]));
    case "alike" when args.Length > 2: return Listen(library => SoundReview.TellAlike(library, args[1..]));
    case "fields": FieldList.Write(Console.Out, args.ElementAtOrDefault(1) ?? ""); return 0;
    case "help" or "--help": Console.WriteLine(HELP); return 0;
    default: Console.Error.WriteLine(HELP); return 2;
}

int Work(Action<string, string, Mistakes> work)
{
    string source = Path.GetFullPath(args.ElementAtOrDefault(1) ?? "content"), output = Path.GetFullPath(args.ElementAtOrDefault(2) ?? "artifacts/content");
    if (!Directory.Exists(source))
    {
        Console.Error.WriteLine($"there is no folder {source}: run this in the root of the checkout, or name the folder");
        return 2;
    }
    return Report(mistakes => work(source, output, mistakes));
}

int Report(Action<Mistakes> work)
{
    Mistakes mistakes = new();
    work(mistakes);
    mistakes.Write(Console.Error);
    if (args[0] == "check") Console.WriteLine(mistakes.Count switch { 0 => "no mistakes", 1 => "1 mistake", int count => $"{count} mistakes" });
    return mistakes.Count == 0 ? 0 : 1;
}

int Listen(Action<SoundLibrary> action)
{
    try
    {
        return Report(mistakes =>
        {
            if (SoundBuild.Read("content", mistakes) is { } library) action(library);
        });
    }
    catch (Exception e) when (e is FormatException or IOException)
    {
        Console.Error.WriteLine(e.Message);
        return 1;
    }
}

int Show()
{
    string[] words = [.. args.Skip(2).Where(a => !a.Contains('=') && !a.EndsWith(".png"))];
    string file = Path.GetFullPath(args.FirstOrDefault(a => a.EndsWith(".png")) ?? $"artifacts/{args[1].Replace('/', '-')}.png");
    var held = args.Skip(2).Where(a => a.Contains('=')).Select(a => a.Split('=', 2)).ToDictionary(a => a[0], a => a[1]);
    try
    {
        var content = ContentLibrary.Load(ContentLibrary.FindFolder(), TextCheck.Game);
        if (!EffectSheet.TrySave(content, args[1], file) && !PictureSheet.TrySave(content, args[1], held.GetValueOrDefault("on", "grass"), file)) PoseSheet.Save(content, args[1], words.FirstOrDefault(), [.. words.Skip(1).Select(int.Parse)], held, file);
    }
    catch (Exception e) when (e is ArgumentException or FormatException or DirectoryNotFoundException)
    {
        Console.Error.WriteLine(e.Message);
        return 1;
    }
    Console.WriteLine(file);
    return 0;
}
