using Corvane.Game.Tests.Levels;

namespace Corvane.Game.Tests.Characters;

public sealed class CornerTests
{
    /// <summary>Places in levels where he could slip to both sides in turn, or out of the scene.</summary>
    [Theory]
    [InlineData("1_3", "the threshold", 1080, 338, 0, -1)]
    [InlineData("4_2", "the tail", 1620, 676, 0, 1)]
    [InlineData("Camp", "the square", 750, 214, 0, -1)]
    public void No_corner_makes_him_tremble_or_leads_him_away(string scene, string room, float east, float north, float wayEast, float wayNorth)
    {
        using var played = new PlayedScene(scene);
        played.WaitForControl();
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        PlayDeeds.Place(SubAreaManager.Instance!.SubAreas.Find(one => one.Name == room)!.ThisSubArea!.Bounds.Min + new Vector3(east, 0, north));
        played.Game.Run(0.1f);
        played.Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, wayEast);
        played.Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Vertical, wayNorth);
        played.Game.Run(1);
        var at = played.Hero.Position;
        played.Game.Run(0.5f);
        Assert.True(played.Hero.IsFree && Vector3.Distance(at, played.Hero.Position) < 3, $"{at} {played.Hero.Position}");
    }

    [Theory]
    [InlineData("1_2", "the top/lever of the hill")]
    [InlineData("1_4_1", "the visitors’ book/hourglass")]
    public void Before_a_lever_he_waits_for_whoever_looks_for_the_button(string scene, string lever)
    {
        using var played = new PlayedScene(scene);
        played.WaitForControl();
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        played.Place(lever, -90, 5);
        float before = played.Hero.Position.Z;
        played.Game.World.Input.SetOnScreenAxis(InputDeviceActions.Move_Horizontal, 1);
        played.Game.Run(0.9f);
        Assert.Equal(before, played.Hero.Position.Z, 1f);
        played.Game.Run(1.2f);
        Assert.True(played.Hero.Position.X > PlayDeeds.FindObject(lever).Position.X);
    }
}
