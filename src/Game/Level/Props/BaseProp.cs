namespace vorel.Corvane.Props;

/// <summary>A thing in a room that is no character.</summary>
public abstract class BaseProp : BehaviourWithLifetime, IDropOwner
{
    protected override void OnActivate() { }
    protected override void OnSleep() { }
    protected override void InternalUpdate() { }
}

/// <summary>A prop with clips. Its animators are off while its room sleeps.</summary>
public abstract class BaseAnimatorProp : BaseProp
{
    private Animator[] mAnimators = [];

    /// <summary>On its object and below; a balloon keeps its own.</summary>
    public IReadOnlyList<Animator> Animators => mAnimators;

    /// <summary>It moves from its creation on, without being told to.</summary>
    protected virtual bool ShouldAnimatorStartEnabled => false;

    protected override Snapshot InternalAwake()
    {
        mAnimators = Array.FindAll(AllBelow<Animator>(), animator => !animator.FindAbove<Balloon>());
        var enabledByContent = Array.FindAll(mAnimators, animator => animator.Enabled);
        if (!ShouldAnimatorStartEnabled) EnableAnimators(false);

        // The lifetime controller records them only after this, and would never switch them on again.
        LifetimeController.OnSubAreaAwake += () => Array.ForEach(enabledByContent, animator => animator.Enabled = true);
        return base.InternalAwake();
    }

    protected override void OnSleep() => EnableAnimators(false);

    protected void EnableAnimators(bool areEnabled)
    {
        foreach (var animator in mAnimators) animator.Enabled = areEnabled;
    }

    /// <summary>On its object and on the active ones below.</summary>
    protected T[] AllBelow<T>() where T : class => AllBelow<T>(Object);

    protected static T[] AllBelow<T>(SceneObject root) where T : class
    {
        var found = new List<T>();
        root.FindAllBelow(found);
        return [.. found];
    }
}

// Drawings say by themselves which parts are "whole" and which "broken". These mark further parts of a template.

/// <summary>Shown once its prop is destroyed.</summary>
public sealed class PropCut : Behaviour;

/// <summary>Shown until its prop is destroyed.</summary>
public sealed class PropUncut : Behaviour;

/// <summary>Grows narrower when its prop is destroyed.</summary>
public sealed class PropShadow : Behaviour;
