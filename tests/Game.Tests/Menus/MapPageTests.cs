namespace Corvane.Game.Tests.Menus;

public sealed class MapPageTests : MenuTestBase
{
    private static WaypointModule Waypoints => Menu.GetModule<WaypointModule>();
    private static QuestModule Quests => Menu.GetModule<QuestModule>();
    private static MapModule Map => Menu.GetModule<MapModule>();

    private void OpenWaypoints(string known, params List<QuestProgress> quests)
    {
        State.ActiveQuestProgresses = quests;
        State.KnownWaypoints = [.. Array.ConvertAll(known.Split(' '), Asset<AreaData>)];
        ControllerHUD.Instance.OpenWaypointMenu(null);
        Game.Run(0.1f);
    }

    [Fact]
    public void Every_area_but_the_challenge_rooms_has_a_place_on_the_map_of_its_region()
    {
        var maps = Game.World.Content.Assets<RegionMapData>();
        Assert.All(GameConfigurations.Instance.MapAreas, area =>
            Assert.True(area.IsSceneAChallenge() || maps.Any(map => map.Region == area.Region && map.PlaceOf(area) is not null), $"{area} is missing in data/maps.json"));
    }

    [Theory]
    [InlineData("1_4_1 1_2 Camp 1_4", "Camp 1_2 1_4 1_4_1", "Camp")]     // one region: the hub is chosen at once
    [InlineData("Camp 1_2 2_1 City", "City Camp 1_2", null)]
    public void The_hub_heads_the_waypoints_then_come_names_then_numbers(string known, string listed, string? chosen)
    {
        OpenWaypoints(known);
        Assert.Equal(listed, string.Join(' ', Waypoints.ListOfLocations.ConvertAll(entry => entry.DstArea.SceneName)));
        Assert.Equal(chosen, Waypoints.SelectedElement.Alive()?.DstArea.SceneName);
        Press("BACK");
        Assert.False(Menu.IsOpen);
    }

    [Theory]
    [InlineData("B1_LowWater", 1, "1_2 1_4")]
    [InlineData("B15_Hose", 7, "Camp 1_1 1_2")]
    [InlineData("B15_Hose", 8, "Camp")]                                  // Diver waits for it; his task names no area
    public void A_waypoint_is_marked_while_a_task_waits_in_its_area(string quest, int done, string marked)
    {
        OpenWaypoints("Camp 1_1 1_2 1_4", new QuestProgress(Asset<QuestData>(quest), [done]));
        Assert.Equal(marked, string.Join(' ', Waypoints.ListOfLocations.FindAll(entry => entry.Marker_HasQuest.Active).ConvertAll(entry => entry.DstArea.SceneName)));
    }

    [Fact]
    public void Travelling_to_where_the_hero_is_only_warns()
    {
        OpenWaypoints("Camp Tutorial");                                  // galleries count as the first area
        Press("DOWN TALK");
        Assert.Equal(nameof(ConfirmationView), TopLayer);
        Press("COMMIT");
        Game.Run(0.5f);
        Assert.Equal(("PlayerMenuView", false), (TopLayer, LoadingManager.IsBusy));
    }

    [Fact]
    public void The_log_opens_where_the_quests_are_and_the_map_names_only_what_is_known()
    {
        var quest = Asset<QuestData>("D3_ThreeFishers");
        (State.ActiveQuestProgresses, State.VisitedAreas) = ([new(quest)], [Asset<AreaData>("Tutorial")]);
        Press("PAUSE TAB_NEXT");
        Assert.Equal((quest.GetRegion(), quest, 2), (Map.SelectedRegion, Quests.SelectedNode!.QProgress.Data, Quests.ActiveTabsList.Count));

        var first = Map.ElementOf(quest.Tasks[0].TaskAreas[0])!;
        Assert.Equal(1, first.Token!.MainQuests + first.Token.SideQuests);
        Assert.Equal(first.Area.Name, first.Label.Find<UiText>()!.Text);
        Assert.Equal("???", Map.ElementOf(Asset<AreaData>("3_3_1"))!.Label.Find<UiText>()!.Text);
        Assert.False(Map.PlayerToken.IsRunning);

        Press("SETTINGS");
        Assert.True(Map.AreAreaNamesEnabled);
        Press("BACK UP");
        Assert.Equal((true, false, false), (Map.PlayerToken.IsRunning, Map.AreAreaNamesEnabled, Quests.HasEntries));     // another region begins without them
    }

    [Fact]
    public void Another_game_doesnt_begin_with_the_region_that_was_looked_at_in_this_one()
    {
        OpenWaypoints("Camp");
        Press("BACK");
        Assert.NotNull(Map.LastSelectedRegion);
        GameStateManager.BeginUnsavedGame();
        Assert.Null(Map.LastSelectedRegion);
    }
}
