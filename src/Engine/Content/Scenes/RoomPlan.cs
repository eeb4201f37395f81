namespace Corvane.Engine;

/// <summary>
/// Stands on the object of each room of a level, which is called like the room, lies at its south-west corner and has its things below it.
/// </summary>
public sealed class RoomPlan : Behaviour
{
    [Content("where it begins on the room grid, in cells from the south-west")] private Vector2 _cell;
    [Content("its size in cells")] private Vector2 _cells = Vector2.One;

    public int Column => (int)_cell.X;
    public int Row => (int)_cell.Y;
    public int CellsWide => (int)_cells.X;
    public int CellsHigh => (int)_cells.Y;

    /// <summary>Its ground in the world.</summary>
    public Bounds Bounds => new(Object.Position, Object.Position + new Vector3(CellsWide * LevelGrid.CELL_WIDTH, 0, CellsHigh * LevelGrid.CELL_DEPTH));

    internal void Set(RoomFile room) => (_cell, _cells) = (new(room.Column, room.Row), new(room.CellsWide, room.CellsHigh));
}
