using System.Globalization;

namespace Corvane.Engine;

/// <summary>What a play script expected and didn't find, or a line that can't be read.</summary>
public sealed class PlayFailure(string message) : Exception(message);

/// <summary>A step that a game adds to those of play scripts. Any of them may be followed by "until PATH == VALUE SECONDS", which repeats it.</summary>
/// <param name="Words">What its lines begin with.</param>
/// <param name="Do">Is handed the rest of the line; each element that it yields lets one frame pass.</param>
public sealed record GameStep(string Words, Func<PlayRun, string, IEnumerable<PlayRun.Frame>> Do);

/// <summary>
/// A game played from a text file: one step a line, # for comments. <see cref="PlayRun"/> does the steps.
/// </summary>
public sealed class PlayScript
{
    /// <summary>Does its work in the pauses between frames; each element it yields lets one frame pass.</summary>
    public delegate IEnumerable<PlayRun.Frame> Deed(PlayRun run);

    public readonly record struct Step(int Line, string Text, Deed Do, bool IsGameStep);

    private readonly record struct Verb(string Usage, Func<string, Deed?> Read);

    private static readonly Dictionary<string, Verb> sVerbs = new()
    {
        ["wait"] = new("wait SECONDS, wait scene NAME SECONDS, or wait until PATH == VALUE SECONDS", ReadWait),
        ["press"] = new("press NAME", name => run => run.Press(name)),
        ["hold"] = new("hold NAME, or hold NAME SECONDS", ReadHold),
        ["release"] = new("release NAME", name => run => run.Release(name)),
        ["point"] = new("point X Y; or a button's name, here and in the next three, also with a place beside its middle: point touch/walk 80 0", text => ScriptPlace.Parse(text) is { } place ? run => run.Point(place) : null),
        ["click"] = new("click X Y", text => ScriptPlace.Parse(text) is { } place ? run => run.Click(place) : null),
        ["tap"] = new("tap X Y", text => ScriptPlace.Parse(text) is { } place ? run => run.Tap(place) : null),
        ["finger"] = new("finger N X Y: puts finger N down, or moves it there", ReadFinger),
        ["lift"] = new("lift N", text => ReadNumber(text) is { } finger ? run => run.LiftFinger((int)finger) : null),
        ["cancel"] = new("cancel N: the system takes finger N away", text => ReadNumber(text) is { } finger ? run => run.CancelFinger((int)finger) : null),
        ["tilt"] = new("tilt X Y X Y: both sticks of a gamepad, -1 to 1, up is 1; they stay so", text => ReadNumbers(text) is [var x, var y, var rightX, var rightY] ? run => run.Tilt(new(x, y), new(rightX, rightY)) : null),
        ["unplug"] = new("unplug gamepad", text => text == "gamepad" ? run => run.UnplugGamepad() : null),
        ["wheel"] = new("wheel NOTCHES", text => ReadNumber(text) is { } notches ? run => run.TurnWheel(notches) : null),
        ["resize"] = new("resize WIDTH HEIGHT: the window; without one, the screen takes its shape", text => ReadNumbers(text) is [var width, var height] ? run => run.Resize((int)width, (int)height) : null),
        ["monkey"] = new("monkey SECONDS", text => ReadNumber(text) is { } seconds ? run => run.LetMonkeyPlay(seconds) : null),
        ["try"] = new("try NAME NAME ... until PATH == VALUE SECONDS", ReadTry),
        ["scene"] = new("scene NAME", name => run => run.OpenScene(name)),
        ["do"] = new("do WORD TEXT: a short cut that the game offers, as place ROOM/OBJECT EAST NORTH", line => run => run.Do(line)),
        ["expect"] = new("expect PATH == VALUE (or !=, <, <=, >, >=, contains), or expect error TEXT", ReadExpect),
        ["shot"] = new("shot FILE.png", file => run => run.TakePicture(file)),
        ["state"] = new("state FILE.json", file => run => run.WriteState(file)),
    };

    public static string Help => string.Join('\n', sVerbs.Values.Select(v => "  " + v.Usage));

    private readonly IReadOnlyList<GameStep> mGameSteps;

    public string Name { get; }
    internal List<Step> Steps { get; } = [];

    public PlayScript(string name, string text, IReadOnlyList<GameStep>? gameSteps = null)
    {
        (Name, mGameSteps) = (name, gameSteps ?? []);
        var lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            string line = (" " + lines[i]).Split(" #")[0].Trim();
            if (line.Length > 0) Steps.Add(new(i + 1, line, Read(line, i + 1), GameStepOf(line) is not null));
        }
    }

    public static PlayScript Load(string file, IReadOnlyList<GameStep>? gameSteps = null)
    {
        try { return new(file, File.ReadAllText(file), gameSteps); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { throw new PlayFailure($"the play script can't be read: {e.Message}"); }
    }

    private GameStep? GameStepOf(string line) => mGameSteps.FirstOrDefault(step => $"{line} ".StartsWith($"{step.Words} "));

    private Deed Read(string line, int number)
    {
        if (GameStepOf(line) is { } gameStep)
            return ReadRepeated(line[gameStep.Words.Length..], rest => run => gameStep.Do(run, rest)) ?? throw new PlayFailure($"{Name}:{number}: write until PATH == VALUE SECONDS, not \"{line}\"");
        string verb = line.Split(' ')[0], rest = line[verb.Length..].Trim();
        if (!sVerbs.TryGetValue(verb, out var known))
            throw new PlayFailure($"{Name}:{number}: nothing is known of \"{verb}\"; steps begin with {string.Join(", ", sVerbs.Keys.Concat(mGameSteps.Select(step => step.Words)))}");
        return (rest.Length == 0 ? null : verb is "wait" or "try" ? known.Read(rest) : ReadRepeated(rest, known.Read)) ?? throw new PlayFailure($"{Name}:{number}: write {known.Usage}, not \"{line}\"");
    }

    /// <summary>Any step but those that wait anyway may end with "until PATH == VALUE SECONDS".</summary>
    private static Deed? ReadRepeated(string text, Func<string, Deed?> read)
    {
        if (text.Split(" until ") is not [var once, var goal]) return read(text.Trim());
        return read(once.Trim()) is { } deed && SplitLast(goal) is var (what, limit) && Expectation.Parse(what) is { } expectation
            ? run => run.RepeatUntil(() => deed(run), expectation, limit) : null;
    }

    private static Deed? ReadWait(string text)
    {
        if (ReadNumber(text) is { } seconds) return run => run.Wait(seconds);
        if (SplitLast(text) is not var (what, limit)) return null;
        if (what.StartsWith("scene ")) return run => run.WaitUntil(new("scene", "==", what[6..].Trim()), limit);
        if (what.StartsWith("until ") && Expectation.Parse(what[6..]) is { } expectation) return run => run.WaitUntil(expectation, limit);
        return null;
    }

    private static Deed? ReadTry(string text) =>
        text.Split(" until ") is [var names, var goal] && SplitLast(goal) is var (what, limit) && Expectation.Parse(what) is { } expectation
            ? run => run.TryUntil(names.Split(' ', StringSplitOptions.RemoveEmptyEntries), expectation, limit) : null;

    private static Deed ReadHold(string text) =>
        SplitLast(text) is var (name, seconds) ? run => run.Hold(name, seconds) : run => run.Hold(text);

    private static Deed? ReadExpect(string text)
    {
        if (text.StartsWith("error ")) return run => run.ExpectError(text[6..].Trim());
        return Expectation.Parse(text) is { } expectation ? run => run.Expect(expectation) : null;
    }

    private static Deed? ReadFinger(string text)
    {
        string number = text.Split(' ')[0];
        return ReadNumber(number) is { } finger && ScriptPlace.Parse(text[number.Length..]) is { } place ? run => run.PutFinger((int)finger, place) : null;
    }

    private static float[]? ReadNumbers(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' ', StringSplitOptions.RemoveEmptyEntries), ReadNumber);
        return Array.TrueForAll(numbers, number => number is not null) ? Array.ConvertAll(numbers, number => number!.Value) : null;
    }

    /// <summary>Names may have spaces, so a number of seconds stands at the end.</summary>
    private static (string Text, float Number)? SplitLast(string text)
    {
        int at = text.LastIndexOf(' ');
        return at > 0 && ReadNumber(text[at..]) is { } number ? (text[..at].Trim(), number) : null;
    }

    internal static float? ReadNumber(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number : null;
}
