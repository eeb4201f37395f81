namespace Corvane.Pilot;

/// <summary>The parts of the pilot, which the steps and tactics of one script share.</summary>
internal sealed class Crew
{
    public Crew(PlayRun run, Manner manner)
    {
        (Run, Manner) = (run, manner);
        Pad = new(run.Hands);
        Walker = new(Pad);
        Angler = new(Pad, Walker);
        Fighter = new(this);
        Errands = new(Pad, Walker, Angler, Fighter);
    }

    public PlayRun Run { get; }
    public Manner Manner { get; }
    public Pad Pad { get; }
    public Walker Walker { get; }
    public Angler Angler { get; }
    public Fighter Fighter { get; }
    public Errands Errands { get; }
    public Tally Tally { get; } = new();
}
