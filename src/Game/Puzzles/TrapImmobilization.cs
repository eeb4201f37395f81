using vorel.Corvane.Props;

/// <summary>Something in the level that is dangerous.</summary>
public abstract class Trap : BaseGroundProp;

/// <summary>A trap that holds whom it catches.</summary>
public abstract class TrapImmobilization : Trap, IWaitVulnerableMoment
{
    public abstract void OnTargetIsVulnerable(ColliderContainer container);
}
