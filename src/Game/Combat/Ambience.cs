/// <summary>Marks the air of a level: leaves, sparks, mist. Its particles count as something to be seen.</summary>
public sealed class Ambience : Behaviour;
