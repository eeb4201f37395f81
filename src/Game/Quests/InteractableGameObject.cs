using vorel.Corvane.Characters;

/// <summary>Something that the hero can use or talk to when he stands near it. It tells him when he comes near, and when he goes.</summary>
public abstract class InteractableGameObject : Behaviour, IHasInteractSubtitle
{
    public abstract string InteractSubtitle { get; }

    /// <summary>The player is told what he can do here.</summary>
    public virtual bool ShowMessage() => true;

    /// <summary>It doesn't wait until the player asks for it.</summary>
    public virtual bool ForceInteraction => false;

    /// <summary>False if there is nothing to do now.</summary>
    public abstract bool TryBeginInteraction();

    /// <summary>It is the nearest now: the one that is meant when the player asks.</summary>
    public virtual void FocusIn() { }
    public virtual void FocusOut() { }

    /// <summary>On the ground; units.</summary>
    public float GetSquaredDistanceFromMainCharacter() =>
        MainCharacter.Instance.Alive() is { } hero ? (hero.Position - Object.Position).RemoveY().LengthSquared() : float.PositiveInfinity;
}
