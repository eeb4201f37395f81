namespace vorel.Utils;

/// <summary>Steps all running code animations once a frame. It knows no pause: owners pause and resume their own.</summary>
public sealed class CodeAnimationManager : Behaviour
{
    private readonly List<AbstractCodeAnimation> mActiveAnimationsList = [], mPausedAnimationsList = [], mFinished = [];

    static CodeAnimationManager() => ProcessState.OnReset(() => Instance = null!);

    /// <summary>None before the start-up, and while the program ends.</summary>
    public static CodeAnimationManager Instance { get; private set; } = null!;

    public static void Initialize()
    {
        if (Instance) return;
        var holder = World.Current.NewObject("NewCodeAnimation");
        holder.KeptAcrossScenes = true;
        Instance = holder.Add<CodeAnimationManager>();
    }

    /// <summary>An animation that is running already goes on as it is.</summary>
    public void ActivateAnimation(AbstractCodeAnimation anim, object[] objs, bool ignoreIfBeingUsed = false, float speed = 1)
    {
        if (mActiveAnimationsList.Contains(anim)) return;
        anim.ActivateAnimation(objs, speed);
        mActiveAnimationsList.Add(anim);
    }

    public void PauseAnimation(AbstractCodeAnimation anim)
    {
        if (mActiveAnimationsList.Remove(anim)) mPausedAnimationsList.Add(anim);
    }

    public void ResumeAnimation(AbstractCodeAnimation anim)
    {
        // It may have been started anew while paused; listed twice it would run at double speed.
        if (mPausedAnimationsList.Remove(anim) && !mActiveAnimationsList.Contains(anim)) mActiveAnimationsList.Add(anim);
    }

    public void StopAndRemoveAnimation(AbstractCodeAnimation anim)
    {
        if (!mActiveAnimationsList.Remove(anim)) mPausedAnimationsList.Remove(anim);
        anim.OnAnimationStoppedEarly();
    }

    public void StopAndRemoveAllAnimations()
    {
        foreach (var anim in mActiveAnimationsList.Concat(mPausedAnimationsList).ToArray()) StopAndRemoveAnimation(anim);
    }

    public bool IsPlaying(AbstractCodeAnimation anim, bool includePaused) =>
        mActiveAnimationsList.Contains(anim) || includePaused && mPausedAnimationsList.Contains(anim);

    protected override void OnFrame()
    {
        for (int i = 0; i < mActiveAnimationsList.Count; i++)         // handlers may start more, which take their first step now
        {
            var anim = mActiveAnimationsList[i];
            try
            {
                if (anim.Update(Clock.UnscaledDelta)) mFinished.Add(anim);
            }
            catch (Exception e)
            {
                Log.Error($"{anim.GetType().Name} (it ends here)", e);
                mFinished.Add(anim);
            }
        }
        foreach (var anim in mFinished) mActiveAnimationsList.Remove(anim);
        mFinished.Clear();
    }
}
