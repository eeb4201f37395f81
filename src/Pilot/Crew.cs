namespace Corvane.Pilot;

/// <summary>The parts of the pilot, which the steps and tactics of one script share.</summary>
internal sealed class Crew
{
    public Crew(PlayRun run, Manner manner)
    {
        (Run, Manner) = (run, manner);
        Pad = manner.HasThumbs ? new Thumbs(run) : new Pad(run);
        Walker = new(Pad);
        Angler = new(Pad, Walker);
        Wayfinder = new(this);
        Fighter = new(this);
        Errands = new(Pad, Walker, Angler, Wayfinder, Fighter);
    }

    public PlayRun Run { get; }
    public Manner Manner { get; }
    public Pad Pad { get; }
    public Walker Walker { get; }
    public Angler Angler { get; }
    public Wayfinder Wayfinder { get; }
    public Fighter Fighter { get; }
    public Errands Errands { get; }
    public Tally Tally { get; } = new();

    /// <summary>Fails when the step takes too long or the hero dies, and mends him on the way.</summary>
    /// <param name="limit">Seconds.</param>
    public Frames Watch(Frames step, float limit)
    {
        int left = Pad.FramesOf(limit);
        Sight.LookAgain();
        try
        {
            foreach (var frame in step)
            {
                if (--left < 0) throw new PlayFailure($"not done after {limit} seconds: {Sight.Describe()}");
                if (Sight.IsHeroDead) throw new PlayFailure($"the hero is dead: {Sight.Describe()}");
                Tally.Watch();
                yield return frame;
            }
        }
        finally { Pad.LetGo(); }
    }
}
