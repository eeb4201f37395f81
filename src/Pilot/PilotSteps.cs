using System.Reflection;

namespace Corvane.Pilot;

/// <summary>The steps of play scripts that look at the world, and then act on it as a player does: with a gamepad. Only "mend" reaches into the game.</summary>
/// <param name="manner">See <see cref="Manner"/>.</param>
public sealed class PilotSteps(string manner = "")
{
    private readonly Manner mManner = Manner.Parse(manner);
    private Crew? mCrew;

    /// <summary>For one script. Longer words come first, so that "go to" and "go to sleep" can both be steps.</summary>
    public GameStep[] Steps =>
    [
        .. from method in typeof(Crew).Assembly.GetTypes().SelectMany(type => type.GetMethods(BindingFlags.Public | BindingFlags.Static))
           let step = method.GetCustomAttribute<StepAttribute>()
           where step is not null
           orderby step.Words.Length descending
           let deed = method.CreateDelegate<Func<Crew, string, Frames>>()
           select new GameStep(step.Words, (run, text) => CrewOf(run).Watch(deed(CrewOf(run), text), step.Limit)),
    ];

    /// <summary>The steps alone, played as they are written.</summary>
    public static GameStep[] Create() => new PilotSteps().Steps;

    /// <inheritdoc cref="PlayRun.Director"/>
    public Frames Direct(PlayRun run, IReadOnlyList<PlayScript.Step> steps) =>
        steps.Any(step => step.IsGameStep) ? new Director(CrewOf(run), steps).Play() : steps.SelectMany(run.Begin);     // without the pilot, a script may mean to lose

    private Crew CrewOf(PlayRun run) => mCrew ??= new(run, mManner);
}
