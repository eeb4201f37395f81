namespace Corvane.Game.Tests.Fishing;

public sealed class ReelTests
{
    private readonly ReelGame mGame = new([new(0, 45, 135), new(0, 225, 315)], MapRegion.Tropical, skill: 0);

    private void TurnTo(float angle, bool isReeling)
    {
        while (mGame.TotalAngle < angle && mGame.Outcome == ReelGame.Outcomes.Open) mGame.Turn(0.25f, isReeling);
    }

    [Theory, InlineData(0, "72 81 76 55 20"), InlineData(1, "24 11 46 77 65")]
    public void A_seed_gives_the_same_numbers_everywhere(int seed, string numbers)
    {
        var random = new SeededRandom(seed);
        Assert.Equal(numbers, string.Join(' ', new int[5].Select(_ => random.Next(100))));
    }

    [Fact]
    public void A_seed_gives_the_same_order_everywhere()
    {
        List<int> list = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9];
        list.Shuffle(0);
        Assert.Equal([0, 4, 5, 8, 2, 1, 3, 6, 9, 7], list);
    }

    [Fact]
    public void Reeling_all_the_time_breaks_the_line()
    {
        TurnTo(45, true);
        Assert.Equal(230, mGame.LineBarWidth, 0.1);
        TurnTo(135, true);
        Assert.Equal(297.7, mGame.FishBarWidth, 0.1);
        TurnTo(360, true);
        Assert.Equal(ReelGame.Outcomes.Lost, mGame.Outcome);
        Assert.InRange(mGame.TotalAngle, 180, 180.5);
    }

    [Fact]
    public void Reeling_over_grey_only_is_well_played()
    {
        TurnTo(45, false);
        TurnTo(135, true);
        TurnTo(225, false);
        TurnTo(360, true);
        Assert.InRange(mGame.TotalAngle, 261, 261.5);
        Assert.Equal((ReelGame.Outcomes.Landed, 72f, "100", "00", true), (mGame.Outcome, mGame.LineBarWidth, $"{mGame.GreyPercentage:00}", $"{mGame.RedPercentage:00}", mGame.IsWellPlayed));
    }

    [Fact]
    public void A_fish_that_nobody_reels_is_gone_after_the_last_lap()
    {
        TurnTo(400, false);
        Assert.Equal((ReelGame.Outcomes.Lost, 360f), (mGame.Outcome, mGame.TotalAngle));
    }

    [Theory, InlineData(60, 15.25), InlineData(120, 60.5)]
    public void The_arrow_gains_speed_in_every_frame(int frames, double angle)
    {
        for (int i = 0; i < frames; i++) mGame.Turn(mGame.Accelerate(140, 1f / 60), isReeling: false);
        Assert.Equal(angle, mGame.TotalAngle, 0.01);
    }
}
