/*
 * Checks in which order PositionCheck tries places around the hero, what its random search
 * returns, and how Stamina empties and refills. Each test gets a fresh game that has run for half
 * a second before the hero is fetched from MainCharacter.Instance.
 */
using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Characters;

public sealed class PositionCheckTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery hero");
    private readonly MainCharacter mHero;

    public PositionCheckTests()
    {
        mGame.Run(0.5f);
        mHero = MainCharacter.Instance!;
    }

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_middle_of_the_way_straight_ahead_is_tried_first_and_then_to_both_sides()
    {
        var tried = new List<Vector3>();
        // Refusing each candidate makes the search go through all of them and end in null, while
        // the list keeps their order as offsets from the hero.
        Assert.Null(PositionCheck.GetValidPositionAroundPoint(mHero.Position, 100, 300, mHero, Vector3.UnitX, 40, candidate =>
        {
            tried.Add(candidate - mHero.Position);
            return false;
        }));
        // Straight ahead is +X, so X is the distance itself: 200 is the middle of 100 to 300, and
        // the others lie up to 80 to either side.
        Assert.Equal([200, 280, 120, 180, 220, 260, 140, 240, 160], tried.GetRange(0, 9).ConvertAll(way => (int)MathF.Round(way.X)));
        // Nine distances are tried per direction, so a new angle begins at each ninth entry.
        int[] starts = [0, 9, 18, 27, 36];
        Assert.Equal([0, -15, 15, -30, 30], Array.ConvertAll(starts, i => (int)MathF.Round(MathF.Atan2(tried[i].Z, tried[i].X) * 180 / MathF.PI)));
    }

    [Fact]
    public void Chance_finds_places_in_the_same_distance_or_leaves_the_point_as_it_is()
    {
        var found = PositionCheck.GetValidPositionAroundPoint(mHero.Position, 200, mHero, PathStatus.Complete);
        Assert.Equal(199, Vector3.Distance(mHero.Position, found), 0.1f);
        // Without a path status the search gives back the point it was asked about.
        Assert.Equal(mHero.Position, PositionCheck.GetValidPositionAroundPoint(mHero.Position, 200, mHero));
    }

    [Fact]
    public void A_shield_that_was_used_up_is_whole_again_and_otherwise_recovers_in_peace()
    {
        var told = new List<string>();
        var stamina = new Stamina(timeBeforeRestoring: 0.5f, maxStamina: 3, staminaIncreasePerStep: 1, () => told.Add("used up"), () => told.Add("full"));
        stamina.DecreaseStamina(1);
        stamina.DecreaseStamina(1);
        // 0.45 s is just short of the 0.5 s wait, so 3 - 1 - 1 = 1 is still there. The next
        // decrease reaches 0, which refills to 3 at once, yet "full" is told only later.
        mGame.Run(0.45f);
        Assert.Equal(1, stamina.GetStamina());
        stamina.DecreaseStamina(1);
        Assert.Equal((3f, "used up"), (stamina.GetStamina(), Assert.Single(told)));
        mGame.Run(0.7f);
        Assert.Equal(["used up", "full"], told);
    }
}
