using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.VelocityProviders;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>A prop that is dangerous.</summary>
public abstract class Trap : BaseGroundProp
{
    public override bool ShouldStopProjectiles => false;
}

/// <summary>
/// Holds the hero when he touches the trigger on its object. His held state decides how he gets free, and calls the trap back however it
/// ends. A trap that sleeps or is destroyed lets go by itself.
/// </summary>
public abstract class TrapImmobilization : Trap, IWaitVulnerableMoment
{
    public bool ImmobilizationApplied { get; private set; }
    public Character? CharImmobilized { get; private set; }

    /// <summary>Drags the held character to the trap; null leaves him where he is.</summary>
    public virtual FixedFollowerVelocityProvider? FixedFollowerVelocityProviderToCharImmobilized => null;

    /// <summary>Chooses the hero's held state.</summary>
    protected abstract eStateMachineMessage ImmobilizationCharacterMessage();

    /// <summary>For every collider, after the hero was caught.</summary>
    protected virtual void InternalOnTriggerEnter(Collider collider) { }
    protected virtual void OnImmobilizationRelease() { }
    /// <summary>True if this attempt frees him.</summary>
    protected virtual bool InternalTryForceRelease() => false;

    public override bool ShouldResetStatus() => true;

    protected sealed override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.Hero() is { } hero) ApplyImmobilization(hero);
        InternalOnTriggerEnter(touch.Other);
    }

    /// <summary>The hero touches the trap at the end of a roll, which protected him until then.</summary>
    public virtual void OnTargetIsVulnerable(ColliderContainer container)
    {
        if (container.Owner is MainCharacter hero) ApplyImmobilization(hero);
    }

    public virtual void ApplyImmobilization(Character character)
    {
        if (ImmobilizationApplied || !StateMachine.IsInitialized) return;
        CharImmobilized = character;                     // his held state asks for the way to the trap at once
        if (!character.TryApplyImmobilization(this, ImmobilizationCharacterMessage(), ImmobilizationRelease))
        {
            CharImmobilized = null;
            return;
        }
        StateMachine.InterpretMessage(PropMessage.ImmobilizationApplied);
        ImmobilizationApplied = true;
    }

    public void ImmobilizationRelease()
    {
        if (!ImmobilizationApplied) return;
        StateMachine.InterpretMessage(PropMessage.ImmobilizationReleased);
        ImmobilizationApplied = false;
        OnImmobilizationRelease();
        CharImmobilized = null;
    }

    /// <summary>One attempt of the held hero to get out.</summary>
    public bool TryForceRelease()
    {
        StateMachine.InterpretMessage(PropMessage.ImmobilizationTryRelease);
        return InternalTryForceRelease();
    }

    /// <summary>The hold goes on without the trap, which hears no more of it.</summary>
    protected void ForgetHold() => (ImmobilizationApplied, CharImmobilized) = (false, null);

    protected override void OnSleep()
    {
        LetGo();
        base.OnSleep();
    }

    protected override void OnDestroyed()
    {
        var held = CharImmobilized;
        ForgetHold();
        if (held) held.StateMachine.InterpretMessage(eStateMachineMessage.ReleaseImmobilization);
        base.OnDestroyed();
    }

    private void LetGo()
    {
        if (CharImmobilized) CharImmobilized.StateMachine.InterpretMessage(eStateMachineMessage.ReleaseImmobilization);
        ImmobilizationRelease();                         // his machine may be busy, and would tell a trap that is in its pool by then
    }
}
