namespace vorel.Corvane.Weapons;

public enum HookMode { Going, ReturningWithSomething, ReturningEmpty, Stopped }

/// <summary>How a cast comes back: with a catch, with the hero flying to an anchor, or with nothing.</summary>
public enum HookReturnType { Pulling, Travelling, Empty }

/// <summary>
/// A component that the hook can catch: an enemy, a shield, an item, a box. It stands on or above a collider whose
/// <see cref="ColliderContainer"/> finds a <see cref="HookHighlighter"/>; <see cref="HookSweep"/> says on which layers.
/// </summary>
public interface IHookPullable : IEngineObject
{
    HookInteractionStates GetCurrentHookInteractionState();

    /// <summary>Where the catch effect is shown.</summary>
    Collider GetParticleCollider();

    /// <summary>Its footprint, which must fit into the room where it is put down.</summary>
    Bounds GetCameraBounds();

    /// <summary>Too heavy to be pulled: the hook uses its anchor instead, if it has one.</summary>
    bool IsFake() => false;

    /// <inheritdoc cref="IsFake"/>
    bool GetIsFake() => IsFake();

    /// <summary>What is really pulled: the enemy behind a shield.</summary>
    IHookPullable? GetPulledElement() => this;

    SceneObject GetHookPullableTransform() => ((Component)this).Object;
    SceneObject? GetHookPullableParent() => GetHookPullableTransform().Parent;
    void SetHookPullableParent(SceneObject? parent) => GetHookPullableTransform().SetParent(parent);

    /// <summary>A collider that says how much room it needs where it is put down; false for the usual.</summary>
    bool TryGetPullTestCollider(out Collider? collider)
    {
        collider = null;
        return false;
    }

    /// <summary>Places on the way back. It is put down at the first.</summary>
    IReadOnlyList<Vector3>? IntermediatePositions => null;

    // ---- what it is told, in this order

    /// <summary>Instead of all the others, while it is in <see cref="HookInteractionStates.Ignore"/>.</summary>
    void OnHookIgnored() { }
    void OnCollidedWithHook() { }
    void OnBeganPulling() { }
    /// <summary>Instead of the pull: there is no room for it beside the hero.</summary>
    void OnCouldNotPull(float stunDuration) { }
    void OnDidHitByHook(Vector3 collisionPoint) { }
    void ArrivedOnIntermediatePosition(int index) { }
    void OnEndedPulling(float stunDuration) { }
}

/// <summary>Lets an object refuse to be a target of the aim.</summary>
public sealed class HookEvaluator : Behaviour
{
    public Func<bool> AcceptsHookEvaluator { get; set; } = static () => true;
}
