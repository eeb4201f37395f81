namespace Corvane.Pilot;

/// <summary>
/// Plays a script with <see cref="Mishaps"/>. After each he walks back to where the broken step began, and does again the earlier steps that got him
/// over what can't be walked. If a step fails after that, progress was lost: he goes back further and further in the script, and tries again.
/// </summary>
internal sealed class ClumsyPlayer(Crew crew, IReadOnlyList<PlayScript.Step> steps)
{
    private const int MOST_STEPS_BACK = 32, MOST_DEATHS = 8;     // for one step
    private const float WALK_LIMIT = 180, STUCK_AFTER = 20;      // seconds
    private const float AT_A_MARK = 60, STUCK_WITHIN = 150;      // units
    private static readonly string[] sNeverAgain = ["expect ", "tally ", "shot ", "buy ", "new game", "wait scene "];

    /// <summary>Where a step first began, and with what on the rod.</summary>
    private sealed record Mark(string Scene, Vector3 Place, AbstractLure? Lure);

    private readonly Mishaps mMishaps = new(crew);
    private readonly Mark?[] mMarks = new Mark?[steps.Count];
    private bool mHasBeenSetBack;

    public Frames Play() => Enumerable.Range(0, steps.Count).SelectMany(PlayStep);

    private Frames PlayStep(int at)
    {
        if (MainCharacter.Instance.Alive() is { } hero) mMarks[at] = new(World.Current.SceneName, hero.Position, GameStateManager.ActiveGameState?.SelectedLure);
        for (int stepsBack = 1, deaths = 0; ;)
        {
            Frames? mishap = null;
            using var attempt = new Attempt(crew.Run.Begin(steps[at]));
            while (mishap is null && attempt.Advance())
            {
                yield return default;
                if (!steps[at].IsGameStep || mMarks[at] is not { } mark) continue;
                foreach (var frame in mMishaps.FumbleWithMenu()) yield return frame;
                if (mark.Scene == World.Current.SceneName) mishap = mMishaps.Next();
            }
            attempt.Dispose();
            if (mishap is null && attempt.Failure is null) yield break;
            if (mishap is null && Sight.IsHeroDead && ++deaths <= MOST_DEATHS) mishap = mMishaps.AwaitRespawn();
            if (mishap is null && (!mHasBeenSetBack || stepsBack > MOST_STEPS_BACK || stepsBack > 2 * at)) throw attempt.Failure!;
            if (mishap is null) Log.Info($"clumsy: goes {stepsBack} back from line {steps[at].Line}: {attempt.Failure!.Message}");
            foreach (var frame in mishap is null ? RedoFrom(Math.Max(0, at - stepsBack), at) : mishap.Concat(SetClock(at)).Concat(ReturnTo(at))) yield return frame;
            if (mishap is null) stepsBack *= 2;
            mHasBeenSetBack = true;
        }
    }

    /// <summary>A game that was started again has forgotten the script's date.</summary>
    private Frames SetClock(int at) => steps.Take(at).Where(step => step.Text.StartsWith("do clock ")).TakeLast(1).SelectMany(crew.Run.Begin);

    private Frames RedoFrom(int first, int end) => ReturnTo(first).Concat(Enumerable.Range(first, end - first).SelectMany(Redo));

    private Frames ReturnTo(int at)
    {
        if (Sight.IsInChallenge && Array.FindLastIndex(mMarks, at, mark => mark?.Scene != World.Current.SceneName) is var portal && portal < at)
        {
            foreach (var frame in Enumerable.Range(portal + 1, at - portal - 1).SelectMany(Redo)) yield return frame;      // a challenge remembers nothing
            yield break;
        }
        for (int step = LastWithinWalk(at); step >= 0; step = Math.Max(step + 1, LastWithinWalk(at)))
        {
            foreach (var frame in WalkTo(mMarks[step])) yield return frame;
            if (step == at) break;
            foreach (var frame in Redo(step)) yield return frame;
        }
    }

    private int LastWithinWalk(int at) => Array.FindLastIndex(mMarks, at, IsWithinWalk);

    private static bool IsWithinWalk(Mark? mark) => mark?.Scene == World.Current.SceneName && MainCharacter.Instance && Sight.CanWalkTo(mark.Place);

    private Frames WalkTo(Mark? mark)
    {
        if (!IsWithinWalk(mark)) return [];
        var walk = crew.Errands.Approach(() => mark!.Place, AT_A_MARK);
        return Try(crew.Watch(mark!.Lure is { } lure ? walk.Concat(crew.Errands.Take(lure)) : walk, WALK_LIMIT));
    }

    private Frames Redo(int at) => mMarks[at] is null || sNeverAgain.Any(steps[at].Text.StartsWith) ? [] : Try(crew.Run.Begin(steps[at]));

    /// <summary>What he does a second time may be done already: he gives it up when it fails, or gets him nowhere.</summary>
    private Frames Try(Frames frames)
    {
        using var attempt = new Attempt(frames);
        var place = Vector3.Zero;
        for (int still = 0; still < Pad.FramesOf(STUCK_AFTER) && attempt.Advance(); still++)
        {
            yield return default;
            if (MainCharacter.Instance.Alive() is { } hero && (Sight.IsInterrupted || Sight.DistanceTo(place) > STUCK_WITHIN)) (place, still) = (hero.Position, 0);
        }
        foreach (var frame in Sight.IsHeroDead ? mMishaps.AwaitRespawn() : []) yield return frame;
    }
}
