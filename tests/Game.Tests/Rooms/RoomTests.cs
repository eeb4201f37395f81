using vorel.Corvane.Characters;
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
        using var level = new SmallLevel([Room(0, 0, letters: "A"), Room(1, 0), Room(0, 1)],
            new(new(CELL_WIDTH - 400, 0, 100), new(CELL_WIDTH - 350, 90, 100)),      // the camera shows 350 units of the room beside
            new(new(CELL_WIDTH - 400, 0, 100), new(CELL_WIDTH - 349, 90, 100)),
            new(new(100, 0, CELL_DEPTH - 50), new(200, 90, CELL_DEPTH - 50)));       // a roof before the northern room
        AreaObjectLifetimeController touching = level.Things[0], between = level.Things[1], roof = level.Things[2];
        var rooms = level.Manager.SubAreas.ConvertAll(area => area.ThisSubArea!.SubAreaObjects);
        Assert.Equal([touching, between, roof], rooms[0]);
        Assert.Equal([between], rooms[1]);
        Assert.Equal([roof], rooms[2]);

        level.Manager.GetFirstSpawnPoint();
        level.Manager.AwakeObjects(level.Manager.SubAreas[1]);
        level.Manager.CurrentSubArea!.SleepObjects(level.Manager.SubAreas[1].ThisSubArea!);
        level.Manager.SetCurrentSubArea(level.Manager.SubAreas[1], true);
        Assert.Equal((ObjectLifetimeState.Slept, ObjectLifetimeState.Activated), (touching.CurrentState, between.CurrentState));
    }

    [Fact]
    public void What_sleeps_and_wakes_in_the_picture_fades()
    {
        using var level = new SmallLevel([Room(0, 0, letters: "A"), Room(1, 0)], new Bounds(new(CELL_WIDTH / 2, 0, 100), new(CELL_WIDTH / 2 + 50, 90, 100)));
        var thing = level.Things[0];
        var (picture, camera) = (thing.Find<Renderer>()!, level.Game.World.Content.Template("Prefabs/GameCamera").Copy(new(0, 1000, 0)).Find<GameCamera>()!);
        level.Manager.GetFirstSpawnPoint();
        camera.Position = camera.GetFocusedPosition(picture.Bounds.Center, clampCurrentArea: false);
        level.Game.Run(0.1f);
        thing.InvokeOnSleep();
        level.Game.Run(0.2f);
        Assert.True(picture.Enabled);
        Assert.InRange(picture.Presence, 0.3f, 0.7f);
        thing.InvokeOnActivate();                                    // from there, not from the beginning
        Assert.InRange(picture.Presence, 0.3f, 0.7f);
        level.Game.Run(0.5f);
        Assert.Equal(1, picture.Presence);
        thing.InvokeOnSleep();
        level.Game.Run(0.5f);
        Assert.False(picture.Enabled);
    }

    /// <summary>In each of these levels some of them stand right behind a northern border.</summary>
    [Theory]
    [InlineData("1_1")]                                  // a shoal
    [InlineData("1_2")]                                  // a ring
    [InlineData("2_3")]                                  // a lever
    [InlineData("4_1")]                                  // an enemy
    public void What_acts_does_so_only_where_it_stands_and_scenery_is_seen_from_afar(string scene)
    {
        using var game = new HeadlessGame(() => GameHost.Begin(scene: scene));
        int seenFromAfar = 0;
        foreach (var room in SubAreaManager.Instance!.SubAreas)
            foreach (var thing in room.ThisSubArea!.SubAreaObjects)
            {
                if (Touches(thing, room.ThisSubArea.Bounds)) continue;
                bool acts = thing.Find<Character>() is not null || thing.Find<HatchRegular>() is not null || thing.Find<LeverNormal>() is not null || thing.Find<Puzzle_Shoal>() is not null;
                Assert.False(acts, $"{thing.Object.Parent!.Name}/{thing.Name} also acts in {room.Name}");
                seenFromAfar++;
            }
        Assert.NotEqual(0, seenFromAfar);
    }

    private static bool Touches(AreaObjectLifetimeController thing, Bounds room)
    {
        var pictures = new List<Renderer>();
        thing.Object.FindAllBelow(pictures, inactiveToo: true);
        return pictures.Exists(picture => new Bounds(picture.Bounds.Min, picture.Bounds.Max).IntersectsXAndZOnly(room));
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

    /// <param name="seen">How far north of him.</param>
    [Theory]
    [InlineData(0, 1200, 510)]                                       // a room lies there: he sees what he walks towards
    [InlineData(0, 600, 565.6f)]
    [InlineData(1, 1200, 260)]                                       // there is one over half of it, and bare ground beside that
    [InlineData(2, 1300, 931.2f)]                                    // at the southern one: 200 units less than the whole picture
    public void Near_the_northern_border_the_camera_shows_a_little_of_the_next_room(int room, float hero, float seen)
    {
        using var level = new SmallLevel([Room(0, 0), new((1, 3), (0, 1)), Room(0, 1), Room(1, 1)]);
        var camera = level.Game.World.Content.Template("Prefabs/GameCamera").Copy(new(0, 1000, 0)).Find<GameCamera>()!;
        var here = level.Manager.SubAreas[room].ThisSubArea!;
        var place = here.Center with { Z = hero };
        var target = camera.Showing(place, here, camera.GetFocusedPosition(place, here, hero));
        Assert.Equal(seen, camera.ToWorldZ(target.Z) + camera.CameraBehaviour.GetImprovedSize().Y / 2 - hero, 1f);
    }

    /// <summary>The border lies at 1227, and the camera shows 566 units north of its middle.</summary>
    [Theory]
    [InlineData(0, 1100, 794.4f)]
    [InlineData(0, 1300, 921.5f)]                                    // he stands in the next room already
    [InlineData(1, 1300, 921.5f)]                                    // there is none, but the ground goes on
    public void The_camera_shows_a_head_over_the_northern_border(int column, float feet, float cameraZ)
    {
        using var level = new SmallLevel([Room(0, 0), Room(1, 0), Room(0, 1)]);
        var camera = level.Game.World.Content.Template("Prefabs/GameCamera").Copy(new(0, 1000, 0)).Find<GameCamera>()!;
        var room = level.Manager.SubAreas[column].ThisSubArea!;
        Assert.Equal(cameraZ - 1000, camera.GetFocusedPosition(room.Center with { Z = feet }, room, feet).Z, 0.5f);
    }
}
