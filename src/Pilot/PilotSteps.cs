using System.Reflection;

namespace Corvane.Pilot;

/// <summary>The steps of play scripts that look at the world, and then act on it as a player does: with a gamepad. Only "mend" reaches into the game.</summary>
public static class PilotSteps
{
    /// <summary>For one script: they share one pilot. Longer words come first, so that "go to" and "go to sleep" can both be steps.</summary>
    /// <param name="manner">See <see cref="Manner"/>.</param>
    public static GameStep[] Create(string manner = "")
    {
        Crew? crew = null;
        var parsed = Manner.Parse(manner);
        return
        [
            .. from method in typeof(Crew).Assembly.GetTypes().SelectMany(type => type.GetMethods(BindingFlags.Public | BindingFlags.Static))
               let step = method.GetCustomAttribute<StepAttribute>()
               where step is not null
               orderby step.Words.Length descending
               let deed = method.CreateDelegate<Func<Crew, string, Frames>>()
               select new GameStep(step.Words, (run, text) => Watch(crew ??= new(run, parsed), deed(crew, text), step.Limit)),
        ];
    }

    private static Frames Watch(Crew crew, Frames step, float limit)
    {
        int left = Pad.FramesOf(limit);
        try
        {
            foreach (var frame in step)
            {
                if (--left < 0) throw new PlayFailure($"not done after {limit} seconds: {Sight.Describe()}");
                if (MainCharacter.Instance.Alive() is { IsDead: true }) throw new PlayFailure($"the hero is dead: {Sight.Describe()}");
                crew.Tally.Watch();
                yield return frame;
            }
        }
        finally { crew.Pad.LetGo(); }
    }
}
