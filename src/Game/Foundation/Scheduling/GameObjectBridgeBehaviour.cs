/*
 * Forwards the engine's callbacks to plain delegates, as GameTimeScheduler does to run its lists.
 * Disabling this component is how that scheduler pauses them all.
 */
namespace vorel.Utils;

/// <summary>Hands the frame's callbacks on to classes that are no components themselves.</summary>
public sealed class GameObjectBridgeBehaviour : Behaviour
{
    private Action<float>? mUpdateHandler, mFixedUpdateHandler, mLateUpdateHandler;
    private Action? mDestroyHandler;

    /// <summary>
    /// Replaces all four handlers together; a null one leaves its callback without effect.
    /// </summary>
    public void Initialize(Action<float>? update, Action<float>? fixedUpdate, Action<float>? lateUpdate, Action? destroy) =>
        (mUpdateHandler, mFixedUpdateHandler, mLateUpdateHandler, mDestroyHandler) = (update, fixedUpdate, lateUpdate, destroy);

    protected override void OnFrame() => mUpdateHandler?.Invoke(Clock.Delta);
    /// <summary>
    /// Passes the constant step, where the other two pass the frame's own delta.
    /// </summary>
    protected override void OnFixedStep() => mFixedUpdateHandler?.Invoke(Clock.FIXED_DELTA);
    protected override void OnLateFrame() => mLateUpdateHandler?.Invoke(Clock.Delta);
    protected override void OnDestroyed() => mDestroyHandler?.Invoke();
}
