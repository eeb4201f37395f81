/*
 * Follows the sprite of a blind bat's lantern through two changes of state, in a game run by Ring.
 * The lit sprite comes with a delay after BatBlindState_Flash is entered, but the dark one is back
 * within 0.05 s of leaving it.
 */
using Corvane.Game.Tests.Enemies;

namespace Corvane.Game.Tests.Characters;

public sealed class SpriteChangerTests
{
    [Fact]
    public void A_blind_bat_lights_its_lantern_only_to_flash()
    {
        using var ring = new Ring();
        var bat = ring.Place<Enemy_Bat_Blind>(400);
        // Looks the sprite up anew on each call, so each check sees what is shown at that moment.
        string Lantern() => bat.FindBelow<FigureTree>()!.Part("load")!.Find<SpriteRenderer>()!.Sprite!.Name;

        bat.StateMachine.SetState(typeof(BatBlindState_WaitAndDecide), null);
        ring.Game.Run(0.1f);
        Assert.Equal("bat-blind-dark/load", Lantern());
        bat.StateMachine.SetState(typeof(BatBlindState_Flash), null);
        ring.Game.Run(0.05f);                                    // the clips still fade into each other
        Assert.Equal("bat-blind-dark/load", Lantern());
        ring.Game.Run(0.1f);
        Assert.Equal("bat-blind/load", Lantern());
        bat.StateMachine.SetState(typeof(BatBlindState_WaitAndDecide), null);
        ring.Game.Run(0.05f);
        Assert.Equal("bat-blind-dark/load", Lantern());
    }
}
