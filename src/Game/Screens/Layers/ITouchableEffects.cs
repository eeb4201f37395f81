namespace vorel.Utils;

/// <summary>Gives a button on or above its object another look while it is pressed.</summary>
public abstract class ITouchableEffects : Behaviour
{
    public abstract void OnTouchBegan();
    public abstract void OnTouchEnded();

    /// <summary>Whether it also answers to the pointer being over the button.</summary>
    public virtual bool GetMouseOverSensitive() => false;
}
