using vorel.Corvane.Characters;
using static vorel.Corvane.TinyFlyingFish;

namespace vorel.Corvane;

/// <summary>
/// A highlight point: something that the hero should deal with. When he first walks into its trigger, the companion flies there and shows
/// what to do until it is done.
/// </summary>
public abstract class AbstractTinyFishHighlightable : Behaviour
{
    [Content("where the companion hovers, seen from the point; empty for what its kind does")] private Vector3? _offset;

    // A destroyed trigger can still be entered until the frame ends, by a hero whom the hook carries into it.
    private bool mHasServed;

    public event EventHandler? HighlightableObjectiveCompleted;

    [Content("carries a trigger with a ColliderBroadcaster; empty for points that scripts show")]
    public SceneObject? HighlightTriggerObject { get; private set; }

    protected virtual Vector3 DefaultOffset => new(0, 275, 0);

    public Vector3 GetFishPositioningOffset() => _offset ?? DefaultOffset;
    public virtual eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Sword;

    /// <summary>The companion has arrived.</summary>
    public virtual void OnTinyFishActivatedHeyListen() { }

    protected virtual bool GetNeedsATrigger() => true;
    protected virtual void OnDidAwake() { }

    protected override void OnAuthored(Action<string> complain)
    {
        if (GetNeedsATrigger() && !HighlightTriggerObject.Alive()?.FindBelow<ColliderBroadcaster>()) complain("highlightTriggerObject must name an object with a trigger and a ColliderBroadcaster");
    }

    protected sealed override void OnCreated()
    {
        if (GetNeedsATrigger()) HighlightTriggerObject!.FindBelow<ColliderBroadcaster>()!.TriggerEnter += HandleTriggerEnter;
        OnDidAwake();
    }

    private void HandleTriggerEnter(Collider collider)
    {
        if (mHasServed || collider.Hero() is not { } hero) return;
        DestroyHighlightableTriggerObject();
        hero.OnCollidedWithTinyFishHighlightable(this);
    }

    public void DestroyHighlightableTriggerObject()
    {
        mHasServed = true;
        HighlightTriggerObject.Alive()?.Destroy();
    }

    /// <summary>Also before the hero has come near. The trigger then goes, too, or the companion would wait there for what has already been done.</summary>
    public void OnHighlightableObjectiveCompleted()
    {
        DestroyHighlightableTriggerObject();
        HighlightableObjectiveCompleted?.Invoke(this, EventArgs.Empty);
    }
}

/// <summary>A point without a trigger, whose icon a script chooses.</summary>
public abstract class ScriptedTinyFishHighlightable : AbstractTinyFishHighlightable
{
    [Content("what the balloon shows")] public eBalloonIconTypes Icon { get; set; }

    public override eBalloonIconTypes GetBalloonIconType() => Icon;
    protected override bool GetNeedsATrigger() => false;
}

public sealed class TinyFishHighlightable_Dummy : ScriptedTinyFishHighlightable
{
    public void DummyWasBeaten() => OnHighlightableObjectiveCompleted();
}

public sealed class TinyFishHighlightable_Empty : ScriptedTinyFishHighlightable
{
    public void FinishTinyFish() => OnHighlightableObjectiveCompleted();
}

/// <summary>Over the hero's own head.</summary>
public sealed class TinyFishHighlightable_VudOver : ScriptedTinyFishHighlightable
{
    protected override Vector3 DefaultOffset => new(0, 220, 0);

    public void SetBalloonType(eBalloonIconTypes type) => Icon = type;
    public void CompleteBalloon() => OnHighlightableObjectiveCompleted();
}

/// <summary>While the hero stands in it, the companion is restless and shows a chest.</summary>
public sealed class SecretAreaTrigger : Behaviour
{
    private MainCharacter? mCurrentlyCollidingChar;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.Hero() is not { } hero) return;
        mCurrentlyCollidingChar = hero;
        hero.AddSecretAreaTrigger(this);
    }

    protected override void OnTriggerLeft(Touch touch)
    {
        if (touch.Other.Hero()) LetGo();
    }

    protected override void OnDisabled() => LetGo();

    private void LetGo()
    {
        if (mCurrentlyCollidingChar) mCurrentlyCollidingChar.RemoveSecretAreaTrigger(this);
        mCurrentlyCollidingChar = null;
    }
}
