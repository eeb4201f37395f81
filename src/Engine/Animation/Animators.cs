namespace Corvane.Engine;

/// <summary>Steps all running animators, once a frame.</summary>
public sealed class Animators
{
    private readonly CallbackList mRunning = new();

    internal void Add(Animator animator) => animator.Slot = mRunning.Add(animator);

    internal void Remove(Animator animator)
    {
        if (animator.Slot >= 0) mRunning.Remove(animator.Slot);
        animator.Slot = -1;
    }

    internal void Update()
    {
        mRunning.Tidy(static (component, slot) => ((Animator)component).Slot = slot);
        int at = 0, count = mRunning.Count;
        while (at < count)
        {
            try { while (at < count) ((Animator?)mRunning[at++])?.Step(); }
            catch (Exception e) { World.Failed(mRunning[at - 1], nameof(Animator), e); }
        }
    }
}
