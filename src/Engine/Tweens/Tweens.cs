namespace Corvane.Engine;

/// <summary>Moves values from here to there over time.</summary>
public sealed class Tweens
{
    internal void Update() { }
}
