namespace Corvane.Pilot;

/// <summary>
/// Takes a script through its setbacks. A lost challenge is played again from its first step; who was driven out of a scene goes back. After one of the
/// clumsy player's <see cref="Mishaps"/> he walks back to where the broken step began, and repeats the earlier steps that got him over what can't be
/// walked. If a step fails after that, progress was lost: he goes back further and further in the script, and tries again.
/// </summary>
internal sealed class Director(Crew crew, IReadOnlyList<PlayScript.Step> steps)
{
    private const int MOST_LOST_CHALLENGES = 8;                  // in one script
    private const float LATER_EACH_TIME = 0.7f;                  // seconds: a try that is the same to the frame meets the same spikes
    private const int STEPS_BACK_BEFORE_PASSING = 4, MOST_STEPS_BACK = 32, MOST_DEATHS = 8;     // for one step
    private const float WALK_LIMIT = 180, STUCK_AFTER = 20;      // seconds
    private const float AT_A_MARK = 60, STUCK_WITHIN = 150;      // units
    private static readonly string[] sNeverAgain = ["expect ", "tally ", "shot ", "buy ", "new game", "wait scene "];

    /// <summary>Where a step first began, and with what on the rod.</summary>
    private sealed record Mark(string Scene, Vector3 Place, AbstractLure? Lure, bool IsInMenu);

    private readonly Mishaps mMishaps = new(crew);
    private readonly Mark?[] mMarks = new Mark?[steps.Count];
    private int mAt, mStepsBack = 1, mDeaths, mLostChallenges;
    private int? mLastBroken;                                    // the step of the latest mishap
    private int? mStrayedBefore;                                 // the step that he then couldn't do

    public Frames Play()
    {
        while (mAt < steps.Count)
        {
            if (MainCharacter.Instance.Alive() is { } hero) mMarks[mAt] ??= new(World.Current.SceneName, hero.Position, GameStateManager.ActiveGameState?.SelectedLure, Sight.IsMenuOpen);
            Frames? setback = null;
            using var attempt = new Attempt(crew.Run.Begin(steps[mAt]));
            while (setback is null && attempt.Advance())
            {
                yield return default;
                foreach (var frame in IsClumsyNow ? mMishaps.FumbleWithMenu() : []) yield return frame;
                setback = Sight.IsChallengeLost ? RetryChallenge() : DueMishap();
            }
            attempt.Dispose();
            if (attempt.Failure is { } failure) setback = RecoverFrom(failure);
            if (setback is null) (mAt, mStepsBack, mDeaths) = (mAt + 1, 1, 0);
            foreach (var frame in setback ?? []) yield return frame;
        }
    }

    /// <summary>Only the pilot's own steps and plain waits can be begun again at any moment.</summary>
    private bool IsClumsyNow => crew.Manner.IsClumsy && mMarks[mAt] is not null && (steps[mAt].IsGameStep || steps[mAt].Text.Split(' ') is ["wait", _]);

    private Frames? DueMishap() => IsClumsyNow && mMarks[mAt]!.Scene == World.Current.SceneName && mMishaps.Next() is { } mishap ? GoOnAfter(mishap) : null;

    /// <summary>Null passes the step over: it may have been done just before its mishap, and the steps after it will tell.</summary>
    private Frames? RecoverFrom(PlayFailure failure)
    {
        if (Sight.IsInChallenge && (Sight.IsHeroDead || Sight.IsChallengeLost)) return RetryChallenge();
        if (Sight.IsHeroDead) return crew.Manner.IsClumsy && ++mDeaths <= MOST_DEATHS ? GoOnAfter([]) : throw failure;
        if (mLastBroken is null && steps[mAt].IsGameStep && mStrayedBefore != mAt && HasStrayed) return GoBackInside();
        if (mLastBroken == mAt && mStepsBack > STEPS_BACK_BEFORE_PASSING && mAt + 1 < steps.Count) return null;
        if (mLastBroken is null || mStepsBack > Math.Min(MOST_STEPS_BACK, 2 * mAt)) throw failure;
        Log.Info($"clumsy: goes {mStepsBack} back from line {steps[mAt].Line}: {failure.Message}");
        int first = Math.Max(0, mAt - mStepsBack);
        mStepsBack *= 2;
        return ReturnTo(first).Concat(Enumerable.Range(first, mAt - first).SelectMany(Redo));
    }

    /// <summary>The step before ended in another scene: perhaps a fight drove him through an exit.</summary>
    private bool HasStrayed => mAt > 0 && mMarks[mAt - 1] is { } before && before.Scene != World.Current.SceneName && ExitTo(before.Scene);

    private Frames GoBackInside()
    {
        Log.Info($"pilot: has left {mMarks[mAt - 1]!.Scene} before line {steps[mAt].Line}, and goes back");
        (mStrayedBefore, mMarks[mAt]) = (mAt, null);
        return ReturnTo(mAt - 1).Concat(Redo(mAt - 1));
    }

    private Frames GoOnAfter(Frames mishap)
    {
        mLastBroken = mAt;
        foreach (var frame in mishap) yield return frame;
        var wayBack = Sight.IsInChallenge && Sight.IsHeroDead ? RetryChallenge() : mMishaps.AwaitRespawn().Concat(SetClock(mAt)).Concat(ReturnTo(mAt));
        foreach (var frame in wayBack) yield return frame;
    }

    private Frames RetryChallenge()
    {
        if (++mLostChallenges > MOST_LOST_CHALLENGES) throw new PlayFailure($"the challenge was lost {mLostChallenges} times: {Sight.Describe()}");
        Log.Info($"pilot: loses the challenge in line {steps[mAt].Line}");
        mAt = Array.FindLastIndex(mMarks, mAt, mark => mark is not null && mark.Scene != World.Current.SceneName) + 1;
        return mMishaps.RetryChallenge().Concat(Pad.Wait(mLostChallenges * LATER_EACH_TIME));
    }

    /// <summary>A game that was started again has forgotten the script's date.</summary>
    private Frames SetClock(int at) => steps.Take(at).Where(step => step.Text.StartsWith("do clock ")).TakeLast(1).SelectMany(crew.Run.Begin);

    private Frames ReturnTo(int at)
    {
        foreach (var frame in LastWithinWalk(at) < 0 ? LeaveFor(mMarks[at]?.Scene) : []) yield return frame;
        for (int step = LastWithinWalk(at); step >= 0; step = Math.Max(step + 1, LastWithinWalk(at)))
        {
            foreach (var frame in WalkTo(mMarks[step])) yield return frame;
            if (step == at) break;
            foreach (var frame in Redo(step)) yield return frame;
        }
    }

    /// <summary>Out of a scene that the script doesn't know.</summary>
    private Frames LeaveFor(string? scene) =>
        ExitTo(scene).Alive()?.Object.Position is { } place
            ? Try(crew.Watch(crew.Errands.Approach(() => place, 0).Concat(crew.Pad.Read()), WALK_LIMIT)) : [];

    private static TriggerSceneTransition? ExitTo(string? scene) => Sight.All<TriggerSceneTransition>().Find(exit => exit.Area.SceneName == scene);

    private int LastWithinWalk(int at) => Array.FindLastIndex(mMarks, at, IsWithinWalk);

    private static bool IsWithinWalk(Mark? mark) => mark is { IsInMenu: false } && mark.Scene == World.Current.SceneName && MainCharacter.Instance && Sight.CanWalkTo(mark.Place);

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
        if (attempt.Failure is { } failure) Log.Info($"pilot: gives up on the way back: {failure.Message}");
        foreach (var frame in mMishaps.AwaitRespawn()) yield return frame;
    }
}
