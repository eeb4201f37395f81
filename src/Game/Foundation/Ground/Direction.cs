/// <summary>Directions on the ground: North is +Z, East is +X. Diagonals are two of them together.</summary>
[Flags]
public enum Direction
{
    None = 0,
    North = 1,
    South = 2,
    West = 4,
    East = 8,
}
