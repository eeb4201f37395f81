using Corvane.Game.Tests.Levels;
using vorel.Corvane.Traps;

namespace Corvane.Game.Tests.Menus;

public sealed class MiniMapTests
{
    [Theory]
    [InlineData("000000FF", "3ab")]
    [InlineData("FF0000", "b2a")]
    [InlineData("00FF00", "aba")]
    public void A_mask_is_written_as_runs_and_read_back(string bytes, string text)
    {
        Assert.Equal(text, MiniMapInfo.CompressRLE(Convert.FromHexString(bytes)));
        Assert.Equal(bytes, Convert.ToHexString(MiniMapInfo.DecompressRLE(text)));
    }

    [Theory]
    [InlineData("3a12", "000000")]
    [InlineData("2c0a1a", "FFFF00")]
    [InlineData("99999999999b", "FF")]
    [InlineData("2000000000b", "")]
    public void Odd_texts_are_read_without_harm(string text, string bytes) => Assert.Equal(bytes, Convert.ToHexString(MiniMapInfo.DecompressRLE(text)));

    [Fact]
    public void What_was_uncovered_is_stored_with_the_progress_and_comes_back_in_its_place()
    {
        using var game = GameHost.InScene("1_1");
        game.RunUntil(() => MiniMap.Instance, 1);
        var record = GameStateManager.ActiveGameState!.TryGetMiniMapInformation(AreaData.CurrentArea())!;
        Assert.Equal("262144a", record.TextureBytesCompressed);
        var level = MiniMap.Instance!.MiniMapMesh.Bounds;
        Vector3 southWest = level.Min + new Vector3(100, 0, 100), northWest = southWest with { Z = level.Max.Z - 100 }, southEast = southWest with { X = level.Max.X - 100 };
        MiniMap.Instance.MiniMapMesh.Uncover(MiniMap.Instance.MiniMapMesh.PixelAt(southWest)!.Value, 200);
        SubAreaManager.Instance!.SaveProgress();

        Assert.Equal((true, false, false), AfterReload());
        record.SetTextureBytes("262143b");
        Assert.Equal((false, false, false), AfterReload());

        (bool, bool, bool) AfterReload()
        {
            game.World.GoTo("1_1");
            game.RunUntil(() => MiniMap.Instance, 1);
            var mesh = MiniMap.Instance!.MiniMapMesh;
            return (mesh.IsUncovered(southWest), mesh.IsUncovered(northWest), mesh.IsUncovered(southEast));
        }
    }

    /// <summary>The way to the market: each mark lies in the next room, or on the gate that must be opened first.</summary>
    [Fact]
    public void Quests_lead_round_a_gate_that_opens_from_behind_and_into_no_dead_end()
    {
        using var scene = new PlayedScene("2_1");
        var exit = scene.Get<TriggerSceneTransition>("the market road/to the market").Object.Position;
        Assert.Equal(
            ["mud with an opinion", "soup of the day", "east gate", "east gate", "planks save", "south gate", "south gate", "to the market"],
            [.. new[]
            {
                "the balcony/ferryman", "mud with an opinion/notice", "soup of the day/ring", "planks save/signpost", "order of precedence/notice", "removals/float", "the barony/his last word", "the market road/arrival",
            }.Select(StopFrom)]);
        scene.Place("the market road/arrival");
        scene.Strike("the market road/lever", Interactors.LeverInteractor);
        scene.Game.RunUntil(() => scene.Get<AbstractPuzzleGate>("the market road/west gate").IsOpened(), 10);
        Assert.Equal("the market road", StopFrom("the balcony/ferryman"));

        string StopFrom(string place)
        {
            var route = MiniMap.Instance!.Route;
            route.Follow(PlayDeeds.FindObject(place).Position);
            var stop = route.NextStop(exit);
            return stop == exit ? "to the market" : GateAt(stop) ?? RoomAt(stop);
        }
    }

    [Fact]
    public void Coral_sends_the_hero_to_whoever_lends_him_an_oar()
    {
        using var scene = new PlayedScene("2_2");
        Assert.Equal(["somebody hides", "east gate", "hermit"], [StopFrom("first tears/arrival"), StopFrom("somebody hides/found you"), StopFrom("Shelby receives/float")]);
        scene.Game.World.State.Do("receive Weapon_Polearm_Tier2 1");
        Assert.Equal(["the great weepers", "the great weepers"], [StopFrom("first tears/arrival"), StopFrom("Shelby receives/float")]);

        string StopFrom(string place)
        {
            var route = MiniMap.Instance!.Route;
            route.Follow(PlayDeeds.FindObject(place).Position);
            var stop = route.NextStop(PlayDeeds.FindObject("the great weepers/brother").Position);
            return stop == PlayDeeds.FindObject("Shelby receives/hermit").Position ? "hermit" : GateAt(stop) ?? RoomAt(stop);
        }
    }

    /// <summary>A gate in the court waits for somebody in either wing; before one of them burns a wall of fire.</summary>
    [Theory]
    [InlineData(null, "the changing of the guard/west gate", "the changing of the guard/the captain")]
    [InlineData("the boiler room/the stoker", "the changing of the guard/west gate", "the changing of the guard/the captain")]
    [InlineData("the changing of the guard/the captain", "the boiler room/pole of the hall", "the boiler room/wall of fire")]
    public void Whoever_is_where_a_far_gate_is_opened_is_led_to_what_opens_it(string? beaten, string from, string to)
    {
        using var scene = new PlayedScene("4_4_1");
        if (beaten is not null) Warner.Of(PlayDeeds.FindObject(beaten)).ChangeClearState(true);
        var route = MiniMap.Instance!.Route;
        route.Follow(PlayDeeds.FindObject(from).Position);
        Assert.Equal(PlayDeeds.FindObject(to).Position, route.NextStop(PlayDeeds.FindObject("the admiral/south gate").Position));
    }

    [Fact]
    public void No_way_leads_between_a_gate_and_its_arch_nor_into_the_heat_of_a_fire()
    {
        using var scene = new PlayedScene("1_4_2");
        Assert.Equal("mouth", Stop("the drowned stairs/lamps", 0, "the lamp room"));
        scene.GoTo("4_1");
        Assert.Equal("the powder store", Stop("the harbour light/wall of fire", 75, "the powder store"));

        string Stop(string from, float east, string room)
        {
            var route = MiniMap.Instance!.Route;
            route.Follow(PlayDeeds.FindObject(from).Position + new Vector3(east, 0, 0));
            var stop = route.NextStop(MiniMap_Icons_Controller.All<RoomPlan>().First(one => one.Name == room)!.Bounds.Center.RemoveY());
            return GateAt(stop) ?? RoomAt(stop);
        }
    }

    [Fact]
    public void The_way_to_the_king_begins_at_his_ferryman()
    {
        using var scene = new PlayedScene("2_3");
        QuestSystemManager.SkipTo(GameConfigurations.Instance.AllQuests.First(quest => quest.Name == "C9_KingOfMud")!, isCompleted: false);
        Assert.Contains("\"ferryman\"", System.Text.Json.JsonSerializer.Serialize(MiniMap.Instance!.MiniMapIconsController.Describe()));
    }

    private static string? GateAt(Vector3 place) => MiniMap_Icons_Controller.All<IGate>().Find(gate => gate.Object.Position == place) is { } gate ? gate.Object.Name : null;

    private static string RoomAt(Vector3 place) => MiniMap_Icons_Controller.All<RoomPlan>().First(room => room.Bounds.ContainsXAndZOnly(place))!.Name;

    /// <summary>From each way in to each way out, by somebody who works all that he finds in a room, and opens each gate that a mark stands on, which is never a short cut.</summary>
    [Fact]
    public void Marks_lead_through_every_level()
    {
        var lost = new List<string>();
        using var game = GameHost.InScene("1_1");
        game.World.State.Do("receive Weapon_Polearm_Tier2 1");
        foreach (var area in GameConfigurations.Instance.MapAreas)
        {
            if (area.IsSceneAChallenge()) continue;
            game.World.GoTo(area.SceneName);
            game.RunUntil(() => MiniMap.Instance.Alive()?.World.SceneName == area.SceneName, 5);
            var exits = MiniMap_Icons_Controller.All<TriggerSceneTransition>();
            var gates = MiniMap_Icons_Controller.All<IGate>().ConvertAll(gate => (Gate: gate, IsOpen: gate.IsOpened()));
            foreach (var from in exits)
                foreach (var to in exits)
                {
                    foreach (var (gate, _) in gates)
                        foreach (var element in gate.Object.Find<Warnable>()?.ElementsNeededToClear ?? []) Warner.Of(element).ChangeClearState(false);
                    foreach (var (gate, isOpen) in gates) VolumeOf(gate).IsTrigger = isOpen;
                    if (from != to && WayOf(from.Object.Position, to.Object.Position) is { } way) lost.Add($"{area.SceneName}, from {from.Name} to {to.Name}: {way}");
                }
        }
        Assert.True(lost.Count == 0, string.Join('\n', lost));
    }

    /// <returns>Null if it leads there.</returns>
    private static string? WayOf(Vector3 from, Vector3 to)
    {
        var (route, rooms) = (MiniMap.Instance!.Route, new List<string>());
        for (int steps = 0; steps < 40; steps++)
        {
            foreach (var gate in MiniMap_Icons_Controller.All<IGate>())
            {
                if (gate.Object.Find<Warnable>() is not { } needs || needs.GetClearState()) continue;
                foreach (var element in needs.ElementsNeededToClear.Where(element => element && RoomAt(element.Position) == RoomAt(from))) Warner.Of(element).ChangeClearState(true);
                if (needs.GetClearState()) VolumeOf(gate).IsTrigger = true;
            }
            route.Follow(from);
            if (route.IsHere(to)) return null;
            var stop = route.NextStop(to);
            if (stop == to) break;
            rooms.Add(GateAt(stop) ?? RoomAt(stop));
            if (rooms[^1] == "short cut") break;
            if (MiniMap_Icons_Controller.All<IGate>().Find(gate => gate.Object.Position == stop) is { } shut) VolumeOf(shut).IsTrigger = true;
            else from = stop;
        }
        return string.Join(", ", rooms);
    }

    private static Collider VolumeOf(IGate gate) => (gate.Object.FindBelow<ColliderContainer>()?.Collider ?? gate.Object.FindBelow<Collider>())!;

    [Fact]
    public void The_hero_is_seen_beside_the_large_map_also_in_the_far_east_but_no_aim_leaves_the_mouse_for_it()
    {
        using var scene = new PlayedScene("1_2");
        var game = scene.Game;
        InventoryManager.EquipItem(game.World.Content.Assets<Lure_Hook>().First()!);
        scene.Place("stepping rings/ring of the chest", 0, 60);
        game.Run(2);
        float Look(Action move)
        {
            move();
            game.Run(2);
            return GameCamera.Instance!.Position.X;
        }

        float usual = GameCamera.Instance!.Position.X, beside = Look(() => game.Press("SELECT"));
        Assert.False(MustBeSeen.Below(ControllerHUD.Instance.MiniMapImage.LargeWindow!).IsHero);
        Look(() => game.Hands.Hold("mouse.Right"));
        Assert.Equal(beside, Look(() => game.Press("SELECT")), 1f);
        Assert.Equal(usual, Look(() => game.Hands.Release("mouse.Right")), 1f);
    }

    [Fact]
    public void What_was_uncovered_in_a_room_is_stored_when_the_hero_leaves_it_and_when_the_player_does()
    {
        using var game = GameHost.InScene("1_1");
        game.RunUntil(() => MiniMap.Instance, 1);
        game.Run(0.5f);
        Assert.Equal("262144a", Stored());
        SubAreaManager.Instance!.SetCurrentSubArea(SubAreaManager.Instance.SubAreas[1], activateObjects: false);
        string? first = Stored();
        Assert.NotEqual("262144a", first);

        MiniMap.Instance!.MiniMapMesh.Uncover((400, 400), 20);
        GameStateManager.EndPlaySession();
        Assert.NotEqual(first, Stored());

        static string? Stored() => GameStateManager.ActiveGameState!.TryGetMiniMapInformation(AreaData.CurrentArea())!.TextureBytesCompressed;
    }

    [Theory]
    [InlineData("ABCCBA", false, "AB BC")]
    [InlineData("ABC", true, "AB BC CA")]
    [InlineData("ABCA", true, "AB BC CA")]
    [InlineData("AB", true, "AB")]
    public void A_route_is_drawn_once(string points, bool loops, string segments) =>
        Assert.Equal(segments, string.Join(' ', MiniMap_Icon_MovingPlatform
            .Segments(points.Select(letter => new Vector3(letter * 10, 0, 0)).ToArray(), loops ? AbstractMovingElement.eWrapModes.Loop : AbstractMovingElement.eWrapModes.PingPong)
            .Select(line => $"{(char)(line.From.X / 10)}{(char)(line.To.X / 10)}")));
}
