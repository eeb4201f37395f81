using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Weapons;
using static vorel.Corvane.TinyFlyingFish;

namespace vorel.Corvane;

/// <summary>
/// A highlight point: something that the hero should deal with. When he first walks into its trigger, the companion flies there and shows
/// what to do, until it is done or he leaves the room.
/// </summary>
public abstract class AbstractTinyFishHighlightable : Behaviour
{
    [Content("where the companion hovers, seen from the point; empty for what its kind does")] private Vector3? _offset;

    private bool mIsDisarmed;

    public event EventHandler? HighlightableObjectiveCompleted;

    [Content("carries a trigger with a ColliderBroadcaster; empty for points that scripts show")]
    public SceneObject? HighlightTriggerObject { get; private set; }

    public virtual Vector3 FishPosition => Object.Position + GetFishPositioningOffset();

    protected virtual Vector3 DefaultOffset => new(0, 275, 0);

    public Vector3 GetFishPositioningOffset() => _offset ?? DefaultOffset;
    public virtual eBalloonIconTypes GetBalloonIconType() => eBalloonIconTypes.Sword;

    /// <summary>Also into other rooms.</summary>
    public virtual bool LeadsOn => false;

    /// <summary>The companion has arrived.</summary>
    public virtual void OnTinyFishActivatedHeyListen() { }
    public virtual void OnTinyFishLeft() { }

    /// <summary>False: its trigger waits.</summary>
    protected virtual bool IsDue => true;
    /// <summary>Its trigger stays until the objective is completed.</summary>
    protected virtual bool CallsAgain => false;

    protected virtual bool GetNeedsATrigger() => true;
    protected virtual void OnDidAwake() { }
    protected virtual void OnPlayerEnteredTrigger() { }

    protected override void OnAuthored(Action<string> complain)
    {
        if (GetNeedsATrigger() && !HighlightTriggerObject.Alive()?.FindBelow<ColliderBroadcaster>()) complain("highlightTriggerObject must name an object with a trigger and a ColliderBroadcaster");
    }

    protected sealed override void OnCreated()
    {
        if (GetNeedsATrigger()) HighlightTriggerObject!.FindBelow<ColliderBroadcaster>()!.TriggerStay += HandleTriggerStay;
        OnDidAwake();
    }

    private void HandleTriggerStay(Collider collider)
    {
        if (mIsDisarmed || collider.Hero() is not { IsFree: true } hero || !IsDue) return;
        OnPlayerEnteredTrigger();
        if (!CallsAgain) DestroyHighlightableTriggerObject();
        hero.OnCollidedWithTinyFishHighlightable(this);
    }

    protected void CompleteWhenClear(Warner warner) => warner.ClearStateChanged += (_, isClear) =>
    {
        if (isClear) OnHighlightableObjectiveCompleted();
    };

    protected static void ShowHookTutorial(bool value) => ControllerHUD.Instance.Alive()?.ToggleTutorial(ControllerHUD.HudTutorialIds.Hook, value && !FishingRod.IsMastered);

    /// <summary>It calls the companion no more.</summary>
    public void DestroyHighlightableTriggerObject()
    {
        mIsDisarmed = true;
        if (HighlightTriggerObject && HighlightTriggerObject != Object) HighlightTriggerObject.Destroy();
    }

    /// <summary>What is done before the hero has come near needs no hint any more.</summary>
    public void OnHighlightableObjectiveCompleted()
    {
        DestroyHighlightableTriggerObject();
        LetCompanionGo();
    }

    protected void LetCompanionGo() => HighlightableObjectiveCompleted?.Invoke(this, EventArgs.Empty);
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
    private const float ABOVE = 35;                              // units

    /// <summary>Right over it: any higher, and the companion would hover over what stands behind spikes and rocks.</summary>
    protected override Vector3 DefaultOffset => FindBelow<FigureTree>() is { } drawing ? new(0, DistortedScaleSetter.HeightOf(drawing) + ABOVE, 0) : base.DefaultOffset;

    public void FinishTinyFish() => OnHighlightableObjectiveCompleted();
}

/// <summary>Leads to something that the player can't find: the companion flies ahead of the hero, and hovers over it as soon as he is near.</summary>
public sealed class TinyFishHighlightable_Way : ScriptedTinyFishHighlightable
{
    private const float AHEAD = 400;                             // units

    private Component? mGoal;

    public bool IsShowing => mGoal;
    public override bool LeadsOn => true;

    public override Vector3 FishPosition
    {
        get
        {
            if (!mGoal || MainCharacter.Instance.Alive() is not { } hero) return base.FishPosition;
            var way = mGoal.Object.Position - hero.Position;
            return hero.Position + way * Math.Min(1, AHEAD / way.Length()) + GetFishPositioningOffset();
        }
    }

    protected override Vector3 DefaultOffset => new(0, 200, 0);

    public void ShowTo(Component goal)
    {
        mGoal = goal;
        MainCharacter.Instance!.TinyFlyingFish.OnActivatedHighlitghtable(this);
    }

    public void End()
    {
        mGoal = null;
        OnHighlightableObjectiveCompleted();
    }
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
    [Content("the secret; no longer one when it is open")] private Chest? _chest;

    private MainCharacter? mCurrentlyCollidingChar;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (IsFound || touch.Other.Hero() is not { } hero) return;
        mCurrentlyCollidingChar = hero;
        hero.AddSecretAreaTrigger(this);
    }

    // By bounds, not by the exit notice: there is none when the hook carries the hero out with his colliders off.
    protected override void OnFrame()
    {
        if (mCurrentlyCollidingChar && (IsFound || !Find<Collider>()!.Bounds.IntersectsXAndZOnly(mCurrentlyCollidingChar.Bounds))) LetGo();
    }

    private bool IsFound => _chest && _chest.IsOpen;

    protected override void OnDisabled() => LetGo();

    private void LetGo()
    {
        if (mCurrentlyCollidingChar) mCurrentlyCollidingChar.RemoveSecretAreaTrigger(this);
        mCurrentlyCollidingChar = null;
    }
}

/// <summary>Marks where the hint at the movement keys is no longer needed.</summary>
public sealed class HideMovementTutorialTrigger : Behaviour;
