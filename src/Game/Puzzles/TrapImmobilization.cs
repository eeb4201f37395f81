using vorel.Corvane.Props;

/// <summary>Something in the level that is dangerous.</summary>
public abstract class Trap : BaseGroundProp;

/// <summary>A trap that holds whom it catches.</summary>
public abstract class TrapImmobilization : Trap, IWaitVulnerableMoment
{
    /// <summary>Drags the held character to the trap; null leaves him where he is.</summary>
    public virtual vorel.Corvane.VelocityProviders.FixedFollowerVelocityProvider? FixedFollowerVelocityProviderToCharImmobilized => null;

    // STUB: the traps' own answer to an escape attempt is to come.
    public bool TryForceRelease() => true;

    public abstract void OnTargetIsVulnerable(ColliderContainer container);
}
