namespace Corvane.Engine;

/// <summary>Lays what needs a long stretch of water: coasts along shores that run from west to east, and fish that swim straight on.</summary>
internal sealed class LongWater(CoverPlanter cover, RoomBuilder room)
{
    // Tiles. A shore is drawn from the middle of one tile to that of the next, so it is a tile shorter than its water.
    private const int COAST_PIECE = 3, SHORTEST_SHORE = 2 * COAST_PIECE + 1, SHORTEST_WAY = 9, FISH_APART = 5;
    private const float FISH_IN_ROW = 0.5f;              // chance

    private const float WEST = 180, UPSIDE_DOWN = 180;   // degrees

    private int mFishRow = -FISH_APART;

    public void Lay()
    {
        for (int row = 0; row < room.File.Rows; row++)
        {
            foreach (var (west, length) in Runs(row, IsBelowShore)) LayCoast(west, row, length, turn: 0);
            foreach (var (west, length) in Runs(row, IsAboveShore)) LayCoast(west, row, length, UPSIDE_DOWN);
            foreach (var (west, length) in Runs(row, IsOpen)) LetFishSwim(west, row, length);
        }
    }

    private IEnumerable<(int West, int Length)> Runs(int row, Func<int, int, bool> belongs)
    {
        int west = 0;
        for (int column = 0; column <= room.File.Columns; column++)
        {
            if (column < room.File.Columns && belongs(column, row)) continue;
            if (column > west) yield return (west, column - west);
            west = column + 1;
        }
    }

    private bool IsBelowShore(int column, int row) => cover.IsOpenWater(column, row) && cover.IsLand(column, row - 1);

    private bool IsAboveShore(int column, int row) => cover.IsOpenWater(column, row) && cover.IsLand(column, row + 1);

    private bool IsOpen(int column, int row) => cover.IsOpenWater(column, row - 1) && cover.IsOpenWater(column, row) && cover.IsOpenWater(column, row + 1);

    private void LayCoast(int west, int row, int length, float turn)
    {
        if (length < SHORTEST_SHORE || cover.CoverAt(west, row)?.Coast is not { } coast) return;
        int pieces = (length - 1) / COAST_PIECE;
        float first = west + (length - 1 - (pieces - 1) * COAST_PIECE) / 2f;
        for (int i = 0; i < pieces; i++) room.Place(coast.Name, new(first + i * COAST_PIECE, row), ("turn", [0, 0, turn]));
    }

    private void LetFishSwim(int west, int row, int length)
    {
        if (length < SHORTEST_WAY || row < mFishRow + FISH_APART || cover.Chance(west, row, 60) > FISH_IN_ROW || cover.CoverAt(west, row)?.Fish is not { } fish) return;
        mFishRow = row;
        bool isGoingWest = cover.Chance(west, row, 61) < 0.5f;
        room.Place(fish.Name, new(isGoingWest ? west + length - 1 : west, row), ("angle", [isGoingWest ? WEST : 0]), ("long", [length - 1]));
    }
}
