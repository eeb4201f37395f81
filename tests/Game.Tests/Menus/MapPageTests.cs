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
    [InlineData("D3_ThreeFishers", "Camp 3_1 3_5", "3_5", "Dark Forest")]     // the dream has no waypoint
    [InlineData("B15_Hose", "3_1 1_4 1_1", "1_1", "Tropical Forest")]
    [InlineData("D3_ThreeFishers", "3_2 3_3", "3_3", "Dark Forest")]         // from 3_2 only a back door leads on
    public void The_waypoint_nearest_to_the_followed_quest_is_marked_and_so_is_its_region(string quest, string known, string nearest, string region)
    {
        State.SetTrackedQuest(Asset<QuestData>(quest));
        OpenWaypoints(known, new QuestProgress(Asset<QuestData>(quest)));
        var tab = Waypoints.ActiveTabsList.Find(tab => tab.MarkerHasQuest.Active)!;
        Assert.Equal(region, tab.Region.Name);
        Waypoints.SetNewRegionTab(tab);
        Assert.Equal(nearest, Assert.Single(Waypoints.ListOfLocations, entry => entry.MarkerHasQuest.Active && entry.MarkerHasQuest.Find<UiImage>()!.Sprite!.Name.EndsWith("-on", StringComparison.Ordinal)).DstArea.SceneName);
    }

    [Fact]
    public void A_click_on_a_destination_chooses_it_and_any_other_shows_the_names()
    {
        OpenWaypoints("Camp 1_2 1_4");
        foreach (string area in (string[])["1_2", "1_5", "1_4"])
        {
            var place = Menu.ThisCamera.ToScreen(Map.ElementOf(Asset<AreaData>(area))!.Object.Position);
            Game.Click(place.X + 20, 1080 - place.Y);
            Game.Run(0.1f);
            Assert.Equal((area == "1_4" ? "1_4" : "1_2", area != "1_2"), (Waypoints.SelectedElement!.DstArea.SceneName, Map.AreAreaNamesEnabled));
        }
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

        Press("SETTINGS BACK UP");
        Assert.Equal((true, true, false), (Map.PlayerToken.IsRunning, Map.AreAreaNamesEnabled, Quests.HasEntries));      // in another region, too
    }

    /// <summary>Reading on doesn't change what he follows.</summary>
    [Fact]
    public void The_tracker_turns_to_the_card_that_is_confirmed()
    {
        State.VisitedAreas = [Asset<AreaData>("Tutorial")];
        State.ActiveQuestProgresses = [new(Asset<QuestData>("B1_LowWater")), new(Asset<QuestData>("B15_Hose"))];
        QuestTracker.Instance.TrackQuest(State.ActiveQuestProgresses[0]);
        Press("PAUSE TAB_NEXT DOWN");
        Assert.Equal("B1_LowWater", State.TrackedQuest!.Name);
        Press("TALK");
        Assert.Equal("B15_Hose", State.TrackedQuest.Name);
    }

    [Fact]
    public void A_quest_opens_no_region_where_it_must_wait_and_leaves_no_token_where_all_is_done()
    {
        State.VisitedAreas = [Asset<AreaData>("Tutorial"), Asset<AreaData>("City")];
        State.ActiveQuestProgresses = [new(Asset<QuestData>("H1_FourPies"), [1, 0, 0, 0])];
        Press("PAUSE TAB_NEXT");
        Assert.Equal("Tropical Forest, Swamp", string.Join(", ", Quests.ActiveTabsList.ConvertAll(tab => tab.Region.Name)));
        Assert.False(Map.ElementOf(Asset<AreaData>("1_4"))!.Token);
    }

    [Theory]
    [InlineData(7, "1_1 1_2")]
    [InlineData(8, "Camp")]                                              // all rope is there: Diver waits for it
    public void The_map_marks_where_the_chosen_quest_goes_on(int rope, string marked)
    {
        State.VisitedAreas = [Asset<AreaData>("Tutorial")];
        State.ActiveQuestProgresses = [new(Asset<QuestData>("B15_Hose"), [rope, 0])];
        Press("PAUSE TAB_NEXT");
        Assert.Equal(marked, Marked);
    }

    /// <summary>And only once somebody can do it.</summary>
    [Theory]
    [InlineData(true, "1_1")]
    [InlineData(false, "")]
    public void A_quest_that_lasts_the_whole_game_is_marked_only_while_it_is_chosen(bool isSeaBack, string marked)
    {
        if (isSeaBack) State.CompletedQuests = [Asset<QuestData>("E4_Tomorrow")];
        State.VisitedAreas = [Asset<AreaData>("Tutorial"), Asset<AreaData>("2_1")];
        State.ActiveQuestProgresses = [new(Asset<QuestData>("H0_TheBigOne"))];
        Press("PAUSE TAB_NEXT");
        Assert.Equal(marked, Marked);
        Press("BACK DOWN UP");
        Assert.Equal("", Marked);
    }

    private static string Marked => string.Join(' ', GameConfigurations.Instance.MapAreas.Where(area => Map.ElementOf(area) is { IsGoal: true }));
}
