using static FishGraduation;

namespace Corvane.Game.Tests.Fishing;

public sealed class TournamentShoalTests : ShoalFixture
{
    private readonly ShoalData mRecord = CreateRecord();

    public TournamentShoalTests() : base("the foot of the hill/tournament shoal", -330, 0)
    {
        (State.tournamentStage, State.tournamentEndDate) = (1, new(2024, 6, 1));
        State.tournamentShoals = new() { ["T_1_2_0"] = mRecord, ["T_1_2_1"] = CreateRecord(), ["T_1_3_0"] = CreateRecord(), ["T_2_1_0"] = CreateRecord() };
        ShoalsController.Instance!.EnableTournamentShoals();
        Game.Run(0.5f);
    }

    private static ShoalData CreateRecord() => new()
    {
        shoalType = ShoalType.TournamentNormal, fishesAmount = 3,
        fishData = [new() { fishGraduation = DMinus }, new() { fishGraduation = DMinus, isRare = true }, new() { fishGraduation = DMinus }],
    };

    private string CatchAll()
    {
        while (Shoal.IsAlive)
        {
            Hook();
            Reel(well: true);
        }
        var fish = InventoryManager.PlayerInventory!.FindAll(entry => entry.Item is Item_FishTournament).ConvertAll(entry => $"{entry.Amount} {entry.Item.Name}");
        fish.Sort();
        return string.Join(", ", fish);
    }

    // Well played, so each is one grade better than it swam. The first was in the water before the chum.
    [Theory]
    [InlineData("Chum_Cup_Dummy", "1 Fish_Cup_BMinus, 2 Fish_Cup_D")]
    [InlineData("Chum_Cup_Quality", "1 Fish_Cup_BMinus, 1 Fish_Cup_CMinus, 1 Fish_Cup_D")]
    [InlineData("Chum_Cup_Abundance", "1 Fish_Cup_BMinus, 4 Fish_Cup_D")]
    public void Chum_changes_all_fish_but_the_rare_one(string chum, string caught)
    {
        Do($"receive {chum} 1");
        Shoal.OnChooseChum(Item(chum));
        Assert.Equal(caught, CatchAll());
        Assert.Equal(1, State.tournamentUsedShoalsAmount);
        Assert.DoesNotContain("T_1_2_0", State.tournamentShoals!.Keys);
    }

    [Fact]
    public void The_fourth_shoal_that_is_used_sends_the_unused_ones_of_its_region_away()
    {
        State.tournamentUsedShoalsAmount = 3;
        Hook();
        Assert.Equal(["T_1_2_0", "T_2_1_0"], State.tournamentShoals!.Keys);
        Assert.Equal([Shoal], ShoalsController.Instance!.Shoals.Where(shoal => shoal.IsAlive));
    }

    [Fact]
    public void A_tournament_may_end_under_the_open_dial()
    {
        Hook();
        ShoalsController.Instance!.DisableTournamentShoals();
        Game.Run(3);
        Assert.Equal(("player", false, false, false), (Ask("control"), IsFishing, Scene.Hero.FishingRod.IsFishing, Shoal.Object.Active));
    }

    [Theory]
    [InlineData(B, false, false, "Fish_Cup_A"), InlineData(B, false, true, "Fish_Cup_APlus"), InlineData(B, true, false, "Fish_Cup_SS"), InlineData(B, true, true, "Fish_Cup_SSS")]
    public void The_region_sets_the_letter_of_a_catch(FishGraduation grade, bool isRare, bool wellPlayed, string item) =>
        Assert.Equal(item, Game.World.Content.Asset<FishItemsData>("fish items").ItemOf(grade, isRare, MapRegion.Desert, wellPlayed).Name);
}
