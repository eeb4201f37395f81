using static Corvane.Game.Tests.Rooms.SmallLevel;

namespace Corvane.Game.Tests.Rooms;

public sealed class RoomTests
{
    [Fact]
    public void A_room_is_as_large_as_its_cells()
    {
        using var level = new SmallLevel([Room(0, 0, wide: 2), Room(2, 1)]);
        var wide = level.Manager.SubAreas[0].ThisSubArea!;
        Assert.Equal(new Vector3(3840, 0, 1527.12f), wide.Size);
        Assert.Equal(Corner + new Vector3(1920, 0, 763.56f), wide.Center);
        Assert.Equal(0, Vector3.Distance(Corner + new Vector3(2 * CELL_WIDTH, 0, CELL_DEPTH), level.Manager.SubAreas[1].ThisSubArea!.Bounds.Min), 0.01f);
    }

    [Theory]
    [InlineData(1, 0, 1, 1, Direction.East)]
    [InlineData(-1, 0, 1, 1, Direction.West)]
    [InlineData(0, 1, 1, 1, Direction.North)]
    [InlineData(-2, -1, 3, 1, Direction.South)]
    [InlineData(1, -3, 2, 4, Direction.East)]
    [InlineData(1, 1, 1, 1, null)]                       // only a corner
    [InlineData(2, 0, 1, 1, null)]                       // a gap
    public void Rooms_with_a_border_are_neighbours(int west, int south, int wide, int high, Direction? direction)
    {
        using var level = new SmallLevel([Room(0, 0), Room(west, south, wide, high)]);
        var found = level.Manager.GetNeighborhood(level.Manager.SubAreas[0]);
        Assert.Equal(direction is { } there ? [new Neighbor(there, level.Manager.SubAreas[1].ThisSubArea!)] : [], found);
    }

    [Fact]
    public void What_reaches_over_a_border_belongs_to_both_rooms_and_never_sleeps_between_them()
    {
        using var level = new SmallLevel([Room(0, 0, letters: "A"), Room(1, 0)],
            new(new(CELL_WIDTH - 50, 0, 100), new(CELL_WIDTH, 90, 100)),
            new(new(CELL_WIDTH - 50, 0, 100), new(CELL_WIDTH + 1, 90, 100)));
        AreaObjectLifetimeController touching = level.Things[0], between = level.Things[1];
        var rooms = level.Manager.SubAreas.ConvertAll(area => area.ThisSubArea!.SubAreaObjects);
        Assert.Equal([touching, between], rooms[0]);
        Assert.Equal([between], rooms[1]);

        level.Manager.GetFirstSpawnPoint();
        level.Manager.AwakeObjects(level.Manager.SubAreas[1]);
        level.Manager.CurrentSubArea!.SleepObjects(level.Manager.SubAreas[1].ThisSubArea!);
        level.Manager.SetCurrentSubArea(level.Manager.SubAreas[1], true);
        Assert.Equal((ObjectLifetimeState.Slept, ObjectLifetimeState.Activated), (touching.CurrentState, between.CurrentState));
    }

    [Theory]
    [InlineData('B', false, 2)]
    [InlineData('b', false, 0)]                          // letters are capitals
    [InlineData('Z', false, 0)]
    [InlineData('\0', false, 1)]
    [InlineData('A', true, 3)]                           // out of the whirlpool, whatever the letter
    public void The_hero_enters_where_he_was_sent(char letter, bool throughWaypoint, int room)
    {
        SubAreaIdentification whirlpool = new((3, 4), (0, 1), new SpawnPoint('C', new(30, 40), SpawnPointTypes.Waypoint));
        Bounds[] boxes = Array.ConvertAll([0, 1, 2, 3], cell => new Bounds(new(cell * CELL_WIDTH + 900, 0, 50), new(cell * CELL_WIDTH + 910, 0, 60)));
        using var level = new SmallLevel([Room(0, 0, letters: "D"), Room(1, 0, letters: "A"), Room(2, 0, letters: "B"), whirlpool], boxes);
        GameStateManager.AssignGameState(NewGame());
        int changes = 0;
        level.Manager.EventSubAreaDidChange += (_, _) => changes++;
        (TransitionLevelManager.NextLetter, TransitionLevelManager.IsWaypointing) = (letter, throughWaypoint);

        var entry = level.Manager.GetFirstSpawnPoint();
        var current = level.Manager.SubAreas[room].ThisSubArea!;
        Assert.Same(current, level.Manager.CurrentSubArea);
        Assert.Equal(current.Bounds.Min + (throughWaypoint ? new Vector3(30, 0, 40) : new Vector3(100, 0, 200)), entry.NormalizedPosition(current));
        Assert.Equal((1, false), (changes, GameStateManager.ActiveGameState!.HasChanged));           // saved, after everybody knew
        for (int i = 0; i < 4; i++) Assert.Equal(i == room ? ObjectLifetimeState.Activated : ObjectLifetimeState.Slept, level.Things[i].CurrentState);
    }
}
