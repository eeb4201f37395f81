namespace Corvane.Game.Tests.Rooms;

public sealed class AreaTests : IDisposable
{
    private readonly SmallContent mContent = new("""
        {
          "is": "AreaData",
          "Swamp": { "is": "RegionData", "regionCode": 2 },
          "2_1": { "region": "Swamp", "areaCode": 1, "text": "the first" },
          "a twin": { "region": "Swamp", "areaCode": 1, "text": "the second" },
          "2_1_4": { "areaType": "Dungeon", "region": "Swamp", "areaCode": 1, "dungeonCode": 4 },
          "2_1_C3": { "areaType": "Challenge", "challengeOf": "2_1", "challengeCode": 3 },
          "_C3": { "areaType": "Challenge", "challengeCode": 3 },
          "Camp": { "areaType": "Camp", "region": "Swamp" },
          "?": { "areaCode": 1 },
          "GameConfigurations": { "is": "GameConfigurations" },
        }
        """);

    public void Dispose() => mContent.Dispose();

    [Theory]
    [InlineData("2_1")]
    [InlineData("2_1_4")]
    [InlineData("2_1_C3")]
    [InlineData("_C3")]
    [InlineData("Camp")]
    [InlineData("?")]
    public void Type_and_codes_make_the_name_of_the_scene(string name) => Assert.Equal(name, mContent.Get<AreaData>(name).SceneName);

    [Fact]
    public void The_first_of_two_counts_and_unknown_scenes_are_the_first_area()
    {
        Assert.Equal("the first", AreaData.FindAreaBySceneName("2_1")?.AreaNameID);
        Assert.Null(AreaData.FindAreaBySceneName("camp"));
        Assert.Equal("the first", AreaData.CurrentArea().AreaNameID);
        World.Current.OpenScene("Camp", []);
        Assert.Equal("Camp", AreaData.CurrentArea().SceneName);
    }
}
