/// <summary>Heads of the hook, as sets: what an object reacts to.</summary>
[Flags]
public enum LureTypes
{
    None = 1,
    Hook = 2,
    Bomb = 4,
    Saw = 8,
    Sap = 16,
}
