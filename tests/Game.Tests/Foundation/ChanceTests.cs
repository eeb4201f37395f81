namespace Corvane.Game.Tests.Foundation;

public sealed class ChanceTests
{
    [Fact]
    public void A_bag_gives_each_id_its_count_in_every_round()
    {
        var bag = new ControlledRandomizer<string>(new Dictionary<string, int> { ["A"] = 3, ["B"] = 0, ["C"] = 1 });
        for (int round = 0; round < 20; round++)
        {
            string[] drawn = [bag.Draw(), bag.Draw(), bag.Draw(), bag.Draw()];
            Assert.Equal((3, 1), (drawn.Count("A"), drawn.Count("C")));
        }
    }

    [Fact]
    public void A_chance_of_a_quarter_that_builds_up_hits_once_in_every_four()
    {
        var drops = new FloatRandomizer<string>(new Dictionary<string, float> { ["orb"] = 0.25f });
        for (int block = 0; block < 50; block++)
            Assert.Equal(1, IEnumerableExtensions.Range(0, 4).Sum(_ => drops.DrawGroup().Count));
    }
}
