using vorel.Corvane.PushableObject;
using vorel.Corvane.Weapons;

namespace vorel.Corvane.HookPullable;

/// <summary>A box that the hook pulls once, to a place that the level has chosen. There it stays, and is in the hook's way.</summary>
public class ScriptedBox : AbstractPushableObject, IHookPullable
{
    [Content("where it lands, in the world; the height doesn't count")] private Vector3 _intermediatePosition;

    private HookInteractionStates mCurrentHookInteractionState = HookInteractionStates.Attach;
    private Collider mCollider = null!;

    public event EventHandler? BeganPulling;

    public virtual IReadOnlyList<Vector3>? IntermediatePositions => [_intermediatePosition];
    protected override bool ReturnsToStart => false;

    protected override void OnCreated()
    {
        base.OnCreated();
        mCollider = Find<Collider>()!;
    }

    public HookInteractionStates GetCurrentHookInteractionState() => mCurrentHookInteractionState;
    public Collider GetParticleCollider() => mCollider;
    public Bounds GetCameraBounds() => mCollider.Bounds.ConvertYToZ(Object.Position.Z);

    public void OnBeganPulling()
    {
        mCollider.Enabled = false;
        BeganPulling?.Invoke(this, EventArgs.Empty);
    }

    public virtual void ArrivedOnIntermediatePosition(int index)
    {
        mCurrentHookInteractionState = HookInteractionStates.Obstruct;
        Find<HookHighlighter>()?.Destroy();
    }

    public void OnEndedPulling(float stunDuration) => mCollider.Enabled = true;
}

/// <summary>A box that the hook pulls all the way to the hero, as often as he likes, and that he can push.</summary>
public sealed class PushableBox : ScriptedBox
{
    public override IReadOnlyList<Vector3>? IntermediatePositions => null;
    protected override bool ReturnsToStart => true;

    public override void ArrivedOnIntermediatePosition(int index) { }
}
