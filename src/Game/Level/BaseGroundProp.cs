/*
 * Gathers a prop's animators once on awake for subclasses to drive, supplies empty lifetime hooks
 * that they override where needed, and lets them announce their own destruction through an event
 * that passes the prop itself.
 */
namespace vorel.Corvane.Props;

/// <summary>A thing that stands about and can be struck.</summary>
public abstract class BaseGroundProp : BehaviourWithLifetime
{
    public event Action<BaseGroundProp>? PropDidDestroyed;

    public IReadOnlyList<Animator> Animators { get; private set; } = [];

    protected override Snapshot InternalAwake()
    {
        var animators = new List<Animator>();
        Object.FindAllBelow(animators);
        Animators = animators;
        return new();
    }

    protected override void OnActivate() { }
    protected override void OnSleep() { }
    protected override void InternalUpdate() { }

    protected void DestroyProp() => PropDidDestroyed?.Invoke(this);
}
