using Corvane.Game.Tests.Quests;

namespace Corvane.Game.Tests.Fishing;

public sealed class TournamentRuleTests() : QuestFixture("City")
{
    private static string Text(List<ItemAmount> items) => string.Join(", ", items.ConvertAll(entry => $"{entry.Amount} {entry.Item.Name}"));

    [Fact]
    public void Every_day_has_six_shoals_in_three_areas_of_each_region()
    {
        for (var day = new DateTime(2024, 1, 1); day.Month < 3; day = day.AddDays(1))
        {
            var table = TournamentManager.GetAllTournamentShoalsData(day, out var rival, out var rare);
            Assert.Equal(24, table.Count);
            Assert.Equal(12, table.Keys.Select(id => id[..5]).Distinct().Count());
            Assert.Equal(rival.Count == 0 ? 72 : 64, table.Values.Sum(shoal => shoal.fishesAmount));
            Assert.True((rival.Count, rare.Count) is (4, 4) or (4, 0) or (0, 4));
            foreach (var (id, shoal) in table)
            {
                var grade = (shoal.shoalType == ShoalType.TournamentNormal ? FishGraduation.DMinus : FishGraduation.DPlus) + 3 * (id[2] - '1');
                Assert.All(shoal.fishData!, fish => Assert.Equal(grade, fish.fishGraduation));
            }
        }
    }

    // Players on other machines and builds must get the same day. R: the rival; *: the place of the rare fish.
    [Fact]
    public void The_draws_of_a_day_are_fixed()
    {
        var table = TournamentManager.GetAllTournamentShoalsData(new(2024, 6, 3), out var rival, out var rare);
        Assert.Equal(
            "1_1_0 1_1_1 1_3_1R 1_3_0*1 1_2_0 1_2_1 2_3_2 2_3_1 2_1_2 2_1_0*1 2_2_1 2_2_2R 3_2_1*0 3_2_0 3_4_0 3_4_1R 3_1_2 3_1_1 4_1_0 4_1_1R*0 4_4_1 4_4_0 4_3_0 4_3_1",
            string.Join(' ', table.Select(shoal => shoal.Key[2..] + (shoal.Value.hasDaved ? "R" : "") + (shoal.Value.fishData!.FindIndex(fish => fish.isRare) is >= 0 and var at ? $"*{at}" : ""))));
        Assert.Equal("1_3 2_2 3_4 4_1, 1_3 2_1 3_2 4_1", $"{string.Join(' ', rival)}, {string.Join(' ', rare)}");

        AbstractItem[] chums = [Item("Chum_Cup_Abundance"), Item("Chum_Cup_Quality"), Item("Chum_Cup_Dummy")];
        Assert.Equal([chums[1], chums[1], chums[0]], new[] { 3, 2, 1 }.Select(count => TournamentManager.DrawChum(new(2024, 6, 1), chums[..count])));
    }

    [Fact]
    public void A_cup_leads_to_the_areas_where_its_shoals_are_left()
    {
        string Areas() => string.Join(' ', Quest("F1a_Cup").Tasks[0].TaskAreas.ConvertAll(area => area.SceneName));
        TournamentManager.Enter(TournamentTier.Tier1, new(2024, 6, 3));
        Assert.Equal("1_1 1_2 1_3", Areas());
        State.tournamentShoals!.Remove("T_1_1_0");
        Assert.Equal("1_1 1_2 1_3", Areas());
        State.tournamentShoals.Remove("T_1_1_1");
        Assert.Equal("1_2 1_3", Areas());
    }

    [Theory]
    [InlineData(2, MapRegion.Swamp, "1 Chum_Cup_Quality, 2 Fish_Cup_CMinus")]
    [InlineData(4, MapRegion.Tropical, "3 Fish_Cup_DMinus")]
    [InlineData(5, MapRegion.Tropical, "1 Chum_Cup_Abundance, 1 Fish_Cup_CPlus")]
    [InlineData(5, MapRegion.Desert, "1 Chum_Cup_Abundance, 1 Fish_Cup_SS")]
    [InlineData(6, MapRegion.Desert, "1 Chum_Cup_Quality")]
    public void The_rivals_drop_follows_from_day_and_region(int day, MapRegion region, string drop) =>
        Assert.Equal(drop, Text(TournamentManager.GetDavedDropList(new(2024, 6, day), region)));

    [Fact]
    public void Each_grade_scores_twice_the_one_below()
    {
        Assert.Equal(15, TournamentManager.GetOverallScore([new(Item("Fish_Cup_DMinus"), 3), new(Item("Fish_Cup_DPlus"), 3)]));
        Assert.Equal(32768, TournamentManager.GetOverallScore([new(Item("Fish_Cup_SSS"), 2)]));
        Assert.Equal(0, TournamentManager.GetOverallScore([new(new Item_FishTournament(), 1)]));
    }

    [Theory]
    [InlineData("<b>{1}", 2, 7, "First: b{1}, with 40 points|You: 7 points. Place: 2°.")]
    [InlineData("Ana", 1, 40, "You: 40 points. Place: 1°.")]
    [InlineData("Ana", 0, 0, "First: Ana, with 40 points|There is a free line")]
    [InlineData("Ana of the High Tide and the Low One", 0, 0, "First: Ana of the High Tide and the Low One, with 40 points|There is a free line")]
    [InlineData("", int.MinValue, int.MinValue, "")]
    public void The_sign_tells_what_is_known_and_takes_names_as_plain_text(string winner, int place, int score, string beginnings)
    {
        var texts = LeaderboardSign.TextsOf(new(1) { FirstPlacePosition = 1, FirstPlaceName = winner, FirstPlaceScore = 40, PlayerPosition = place, PlayerScore = score });
        string[] expected = beginnings.Split('|', StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal(expected.Length, texts.Count);
        for (int i = 0; i < expected.Length; i++) Assert.StartsWith(expected[i], texts[i]);
    }

    [Fact]
    public void Keys_stop_before_a_locked_stage_and_a_passed_end_shows_no_time_left()
    {
        Completed("C1_Crossing", "E1_DryFeet");
        State.CompletedQuests.Remove(Quest("D1_NobodyNaps"));
        List<TournamentTier> chosen = [];
        TournamentCategoryAndPrizeView.Instance.OpenView(WallClock.UtcNow.AddMinutes(-5), null, chosen.Add);
        Game.Run(0.3f);
        Assert.Equal("Ends in 00h 00m 00s", Ask("texts[ends].text"));
        foreach (string key in (string[])["RIGHT", "RIGHT", "RIGHT", "COMMIT", "COMMIT"]) Game.Hold(key, 0.05f);
        Game.Run(0.6f);
        Assert.Equal([TournamentTier.Tier2], chosen);
        Assert.False(PhysicsPauseManager.Instance.IsPaused);
    }

    [Fact]
    public void The_views_that_no_flow_opens_answer_too()
    {
        List<string> answers = [];
        TournamentRankingPreviewView.Instance.OpenView(new(), WallClock.UtcNow.AddHours(1), () => answers.Add("ok"));
        Game.Run(0.3f);
        Assert.Equal("--º", Ask("texts[rank].text"));
        Game.Press("COMMIT");
        Game.Run(0.6f);
        TournamentTradeFishesView.Instance.OpenView("", "", "", () => answers.Add("leave"), "", () => answers.Add("best"), "", () => answers.Add("worst"));
        Game.Run(0.3f);
        foreach (string key in (string[])["LEFT", "LEFT", "RIGHT", "RIGHT", "COMMIT"]) Game.Hold(key, 0.05f);
        Game.Run(0.6f);
        Assert.Equal(["ok", "worst"], answers);
    }
}
