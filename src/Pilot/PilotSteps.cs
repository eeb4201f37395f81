namespace Corvane.Pilot;

/// <summary>The steps of play scripts that look at the world, and then act on it as a player does: with a gamepad. Only "mend" reaches into the game.</summary>
public sealed class PilotSteps
{
    private const float STEP_LIMIT = 90, FIGHT_LIMIT = 400;      // seconds

    private readonly Pad mPad;
    private readonly Tally mTally = new();
    private readonly Walker mWalker;
    private readonly Fighter mFighter;
    private readonly Errands mErrands;

    private PilotSteps(PlayRun run)
    {
        mPad = new(run.Hands);
        mWalker = new(mPad);
        var angler = new Angler(mPad, mWalker);
        mFighter = new(mPad, mWalker, angler);
        mErrands = new(mPad, mWalker, angler, mFighter);
    }

    /// <summary>For one script: they share one pilot.</summary>
    public static GameStep[] Create()
    {
        PilotSteps? pilot = null;
        return
        [
            Step("go to", (p, name) => p.mErrands.GoTo(name)),
            Step("stand at", (p, name) => p.mErrands.StandAt(name)),
            Step("talk to", (p, name) => p.mErrands.TalkTo(Sight.Find(name))),
            Step("open", (p, name) => p.mErrands.Open(Sight.Find(name))),
            Step("strike", (p, name) => p.mErrands.Strike(Sight.Find(name))),
            Step("charge at", (p, name) => p.mErrands.ChargeAt(Sight.Find(name))),
            Step("push", (p, text) => p.mErrands.Push(text)),
            Step("hook", (p, name) => p.mErrands.Hook(Sight.Find(name))),
            Step("fish", (p, name) => p.mErrands.Fish(Sight.Find(name))),
            Step("buy", (p, item) => p.mErrands.Buy(World.Current.Content.Asset<AbstractItem>(item))),
            Step("travel to", (p, scene) => p.mErrands.TravelTo(scene)),
            Step("take", (p, lure) => p.mErrands.Take(World.Current.Content.Asset<AbstractLure>(lure))),
            Step("read", (p, _) => p.mPad.Read()),
            Step("dodge", (p, _) => p.mFighter.Dodge()),
            Step("fight", (p, _) => p.mErrands.Fight(), FIGHT_LIMIT),
            Step("mend", (p, text) => p.mTally.Mend(text)),
            new("tally", (run, name) => (pilot ??= new(run)).mTally.Write(name, run.OutputPath("road.tsv"))),
        ];

        GameStep Step(string words, Func<PilotSteps, string, Frames> step, float limit = STEP_LIMIT) =>
            new(words, (run, text) => (pilot ??= new(run)).Watch(step(pilot, text), limit));
    }

    private Frames Watch(Frames step, float limit)
    {
        int left = Pad.FramesOf(limit);
        try
        {
            foreach (var frame in step)
            {
                if (--left < 0) throw new PlayFailure($"not done after {limit} seconds: {Sight.Describe()}");
                if (MainCharacter.Instance.Alive() is { IsDead: true }) throw new PlayFailure($"the hero is dead: {Sight.Describe()}");
                mTally.Watch();
                yield return frame;
            }
        }
        finally { mPad.LetGo(); }
    }
}
