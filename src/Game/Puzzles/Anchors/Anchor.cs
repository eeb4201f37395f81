using vorel.Corvane.Characters;

/// <summary>A place that the hook pulls the hero to. While he stands on it its collider is off, so the next cast doesn't catch it again.</summary>
public abstract class Anchor : Behaviour
{
    /// <summary>What the hook makes of it now.</summary>
    public enum HatchAnchorStates { PassThrough, Pull, Damage }

    private Character? mCharacterUsing;
    private bool mHasCharacterArrived;

    static Anchor() => ProcessState.OnReset(() => ArrivedAtAnchor = null);

    /// <summary>At any anchor, also out of a teleport.</summary>
    public static event Action<Anchor, Character>? ArrivedAtAnchor;

    /// <summary>At this one, by the hook.</summary>
    public event Action? EventFishedAnchor;

    public HatchAnchorStates AnchorResult { get; protected set; } = HatchAnchorStates.Pull;
    public Collider Collider { get; private set; } = null!;
    public HookHighlighter? HookHighlighter { get; private set; }

    /// <summary>Marks on the ground where the hook has touched it.</summary>
    public SceneObject? CurrentTravelDestination { get; private set; }

    public Vector3 CenterPosition => Object.Position;

    /// <summary>What the hero rides after his arrival.</summary>
    public virtual MovingPlatform? MovingPlatformParent => MovingPlatformDestiny;

    /// <summary>What carries the anchor.</summary>
    public MovingPlatform? MovingPlatformDestiny => FindAbove<MovingPlatform>();

    public virtual bool GetMoveTravelerToTheCenter() => true;

    /// <summary>How far before the hook the hero stops, if not in the middle; units.</summary>
    public virtual float GetTravelOffset() => 0;

    protected virtual bool DisableColliderWhenArrived() => true;
    protected abstract void OnAnchorUsed(Character character);
    protected abstract void OnCharacterArrivedInAnchor(Character character);
    protected virtual bool CanUpdate() => true;
    protected virtual void InternalUpdate() { }

    protected override void OnAuthored(Action<string> complain)
    {
        if (!Find<Collider>()) complain("an anchor needs a collider on its own object");
    }

    protected override void OnCreated()
    {
        HookHighlighter = this.GetComponentInAllLevels<HookHighlighter>();
        Collider = Find<Collider>()!;
    }

    public HatchAnchorStates TryUse(Character character, Vector3 collisionPoint)
    {
        if (AnchorResult != HatchAnchorStates.Pull) return AnchorResult;
        mCharacterUsing = character;
        if (!CurrentTravelDestination) CurrentTravelDestination = World.NewObject("TravelDestination", Object);
        CurrentTravelDestination.Position = collisionPoint.RemoveY();
        OnAnchorUsed(character);
        return AnchorResult;
    }

    public void OnArrived()
    {
        if (mCharacterUsing.Alive() is not { } character) return;
        Occupy(character);
        OnCharacterArrivedInAnchor(character);
        ArrivedAtAnchor?.Invoke(this, character);
        EventFishedAnchor?.Invoke();
    }

    public void OnArrivedWithoutFishing(Character whoIsUsing)
    {
        Occupy(whoIsUsing);
        ArrivedAtAnchor?.Invoke(this, whoIsUsing);
    }

    private void Occupy(Character character)
    {
        (mCharacterUsing, mHasCharacterArrived) = (character, true);
        if (DisableColliderWhenArrived()) Collider.Enabled = false;
    }

    protected sealed override void OnFrame()
    {
        if (!CanUpdate()) return;
        if (mHasCharacterArrived && !(mCharacterUsing && Collider.Bounds.IntersectsXAndZOnly(mCharacterUsing.Bounds))) Vacate();
        InternalUpdate();
    }

    private void Vacate()
    {
        (mCharacterUsing, mHasCharacterArrived) = (null, false);
        if (DisableColliderWhenArrived()) Collider.Enabled = true;
        CurrentTravelDestination.Alive()?.Destroy();
        CurrentTravelDestination = null;
    }
}

/// <summary>On the combat collider of an enemy too big to be pulled: the hero is pulled to it instead, and stops short of it.</summary>
public sealed class Anchor_Enemy : Anchor
{
    public AbstractEnemy Enemy => FindAbove<AbstractEnemy>()!;

    public override bool GetMoveTravelerToTheCenter() => false;
    public override float GetTravelOffset() => 100;
    protected override bool DisableColliderWhenArrived() => false;
    protected override void OnAnchorUsed(Character character) => Enemy.OnAnchorUsed();
    protected override void OnCharacterArrivedInAnchor(Character character) => Enemy.OnCharacterArrivedInAnchor();
}

/// <summary>Beside a collider of a lever: the hook works the lever when it touches it, and comes back.</summary>
public sealed class LeverSwitchTrigger : Behaviour
{
    public event Action? Evt_LeverHooked;

    public void CollideHookWithLever() => Evt_LeverHooked?.Invoke();
}
