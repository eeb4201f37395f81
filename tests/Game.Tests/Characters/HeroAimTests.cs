using Corvane.Game.Tests.Enemies;
using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Characters;

/// <summary>Where the hero looks, and so where he strikes.</summary>
public sealed class HeroAimTests : IDisposable
{
    private readonly Ring mRing = new();

    public void Dispose() => mRing.Dispose();

    private HeadlessGame Game => mRing.Game;
    private MainCharacter Hero => mRing.Hero;

    /// <param name="pointer">Where the mouse lies, from left to right; null for a player who leaves it alone.</param>
    [Theory]
    [InlineData("pad.LeftStickRight", "pad.West", null, 1)]
    [InlineData("RIGHT", "ATTACK", null, 1)]
    [InlineData("RIGHT", "mouse.Left", 300f, -1)]
    [InlineData("LEFT", "mouse.Left", 1500f, 1)]
    public void A_blow_and_its_step_go_where_he_looks_whoever_stands_elsewhere(string walk, string strike, float? pointer, float way)
    {
        if (pointer is { } x) Game.Hands.Point(x, 540);
        Game.Hold(walk, 0.1f);
        Game.Run(0.5f);
        var slug = mRing.Place<Enemy_Slug_Regular>(-130 * way, 30);
        var (life, from) = (slug.CurrentLife, Hero.Position.X);
        Game.Press(strike);
        Game.Run(0.25f);
        Assert.Equal(way, Hero.LookingAngleInRadians.Build3DDirection().X, 0.1f);
        Assert.Equal(life, slug.CurrentLife);
        Assert.InRange((Hero.Position.X - from) * way, 15, 60);
    }

    [Fact]
    public void A_roll_without_a_direction_goes_where_he_last_walked()
    {
        Game.Hold("LEFT", 0.1f);
        Game.Hands.Point(1500, 540);
        Game.Run(0.3f);
        float from = Hero.Position.X;
        Game.Press("ROLL");
        Game.Run(0.3f);
        Assert.True(Hero.Position.X < from - 50);
    }
}
