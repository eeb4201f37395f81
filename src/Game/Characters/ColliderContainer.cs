using vorel.Corvane.Characters;

/// <summary>Stands beside a collider and knows whose it is.</summary>
public sealed class ColliderContainer : Behaviour
{
    /// <summary>Null for colliders of things.</summary>
    public MainCharacter? Owner => FindAbove<MainCharacter>();
}
