using Corvane.Desktop;
using Corvane.Engine.Window;

const int WRONG_USE = 2;

Terminal.Join();
var options = StartOptions.Parse(args, out string complaint);
if (options is null) return Complain(complaint, isPlayed: false);
if (options.WantsHelp)
{
    Console.WriteLine("Corvane, an action adventure with a fishing rod.\n\n" + StartOptions.Help);
    return 0;
}
bool isPlayed = options.Play is null;
try
{
    using var data = options.Data is null ? DataFolder.OfUser("Corvane") : new DataFolder(options.Data);
    data.Claim();
    ContentManifest.Verify(ContentLibrary.FindFolder());
    using var log = new LogFile(data, hasDetails: options.HasDetails || !isPlayed);
    try { return new Play(options, data).Run(); }
    catch (Exception e) when (e is not (NoScreenException or ContentException or PlayFailure))
    {
        Log.Error("the game broke off", e);
        return Complain($"Corvane had to stop: {e.Message} The log says more: {log.Path}", isPlayed);
    }
}
catch (Exception e) when (e is NoScreenException or ContentException or PlayFailure or IOException or UnauthorizedAccessException)
{
    return Complain(e.Message, isPlayed);
}

static int Complain(string sentence, bool isPlayed)
{
    Terminal.Complain(sentence, isPlayed);
    return WRONG_USE;
}
