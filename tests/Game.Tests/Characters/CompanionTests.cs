using Corvane.Game.Tests.Levels;
using static vorel.Corvane.TinyFlyingFish;

namespace Corvane.Game.Tests.Characters;

public sealed class CompanionTests
{
    private const string BOX_ROOM = "the box that wanted to be a key";

    [Fact]
    public void A_hint_is_shown_once_and_not_beyond_its_room()
    {
        using var scene = new PlayedScene("1_2");
        var fish = scene.Hero.TinyFlyingFish;
        scene.Game.World.State.Do("peace");
        scene.Place(BOX_ROOM + "/boxes push");
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.BoxPush, 10);
        Assert.Equal(scene.Get<Component>(BOX_ROOM + "/idle box").Object.Position.X, fish.Object.Position.X, 20f);
        scene.Place("stepping rings/ring back");
        Assert.Null(fish.BalloonIcon);
        scene.Place(BOX_ROOM + "/boxes push");
        scene.Game.Run(5);
        Assert.Null(fish.BalloonIcon);
    }

    [Fact]
    public void It_pales_over_the_face_of_the_hero()
    {
        using var scene = new PlayedScene("1_2");
        var fish = scene.Hero.TinyFlyingFish;
        var picture = fish.FindBelow<Renderer>()!;
        scene.Game.World.State.Do("peace");
        scene.Place(BOX_ROOM + "/boxes push");
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.BoxPush, 10);
        scene.Game.Run(1);
        Assert.Equal(1, picture.Presence);
        var place = fish.Object.Position;
        scene.Hero.Position = new(place.X, 0, place.Y + place.Z - 95);
        scene.Game.Run(0.2f);
        Assert.Equal(0.5f, picture.Presence, 0.1f);
    }

    [Fact]
    public void Its_balloon_stays_in_the_picture_over_tall_things_at_the_edge()
    {
        using var scene = new PlayedScene("3_3_1");
        scene.Place("the foot of the stairs/sap rides");
        scene.Game.RunUntil(() => scene.Hero.TinyFlyingFish.BalloonIcon is not null, 10);
        scene.Game.Run(1);
        Assert.InRange(GameCamera.Instance!.WorldToScreenPoint(scene.Hero.TinyFlyingFish.BalloonPlace!.Value).Y, 540, 1040);
    }

    [Theory]
    [InlineData(-120)]
    [InlineData(120)]
    public void It_keeps_away_from_the_face_of_whom_the_hero_stands_with(float east)
    {
        using var scene = new PlayedScene("Camp");
        scene.Place("the square/girl", east);
        scene.Game.Run(4);
        for (int i = 0; i < 10; i++)
        {
            scene.Game.Run(1);
            float fromHero = scene.Hero.TinyFlyingFish.Object.Position.X - scene.Hero.Position.X;
            Assert.True(fromHero * east > 0, $"it is {fromHero} units east of him");
        }
    }

    [Fact]
    public void In_the_first_fights_it_shows_the_roll_from_a_warning_until_he_rolls_or_the_wave_is_beaten()
    {
        using var scene = new PlayedScene("1_1");
        scene.Protect();
        var fish = scene.Hero.TinyFlyingFish;
        scene.Place("the toll/toll", -600);
        scene.Place("the toll/toll");
        Assert.Null(fish.BalloonIcon);
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.Roll, 20);
        PlayDeeds.DefeatEnemies();
        scene.Game.RunUntil(() => fish.BalloonIcon is null, 1);
        scene.Game.RunUntil(() => fish.BalloonIcon == eBalloonIconTypes.Roll, 20);
        scene.Game.RunUntil(() => scene.Hero.IsFree, 5);
        scene.Game.Press("ROLL");
        scene.Game.RunUntil(() => fish.BalloonIcon is null, 1);
        scene.Game.Run(8);                                       // others have warned since
        Assert.Null(fish.BalloonIcon);
    }

    [Fact]
    public void In_a_secret_area_it_shows_a_chest_unless_it_has_something_else_to_show()
    {
        using var scene = new PlayedScene("gallery traps");
        var fish = scene.Hero.TinyFlyingFish;
        scene.Place("rings/secret");
        Assert.Equal(eBalloonIconTypes.Chest, fish.BalloonIcon);
        scene.Hero.CallCompanionOnHead(eBalloonIconTypes.Roll);
        Assert.Equal(eBalloonIconTypes.Roll, fish.BalloonIcon);
        scene.Hero.CancelCompanionOnHead();
        Assert.Equal(eBalloonIconTypes.Chest, fish.BalloonIcon);
        scene.Hero.DetectCollisions = false;                     // as on the hook
        scene.Place("rings/start");
        Assert.Null(fish.BalloonIcon);
    }
}
