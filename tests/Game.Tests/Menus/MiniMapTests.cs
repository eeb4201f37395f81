using Corvane.Game.Tests.Levels;
using vorel.Corvane.Traps;

namespace Corvane.Game.Tests.Menus;

public sealed class MiniMapTests
{
    [Theory]
    [InlineData("000000FF", "3ab")]
    [InlineData("FF0000", "b2a")]
    [InlineData("00FF00", "aba")]
    public void A_mask_is_written_as_runs_and_read_back(string bytes, string text)
    {
        Assert.Equal(text, MiniMapInfo.CompressRLE(Convert.FromHexString(bytes)));
        Assert.Equal(bytes, Convert.ToHexString(MiniMapInfo.DecompressRLE(text)));
    }

    [Theory]
    [InlineData("3a12", "000000")]
    [InlineData("2c0a1a", "FFFF00")]
    [InlineData("99999999999b", "FF")]
    [InlineData("2000000000b", "")]
    public void Odd_texts_are_read_without_harm(string text, string bytes) => Assert.Equal(bytes, Convert.ToHexString(MiniMapInfo.DecompressRLE(text)));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_uncovered_is_stored_with_the_progress_or_on_leaving_and_comes_back_in_its_place(bool leaves)
    {
        using var game = GameHost.InScene("1_1");
        game.RunUntil(() => MiniMap.Instance, 1);
        var record = GameStateManager.ActiveGameState!.TryGetMiniMapInformation(AreaData.CurrentArea())!;
        Assert.Equal("262144a", record.TextureBytesCompressed);
        var level = MiniMap.Instance!.MiniMapMesh.Bounds;
        Vector3 southWest = level.Min + new Vector3(100, 0, 100), northWest = southWest with { Z = level.Max.Z - 100 }, southEast = southWest with { X = level.Max.X - 100 };
        MiniMap.Instance.MiniMapMesh.DrawTexture(MiniMap.Instance.MiniMapMesh.PixelAt(southWest)!.Value, 200);
        if (leaves) GameStateManager.SaveBeforeQuitting();
        else SubAreaManager.Instance!.SaveProgress();

        Assert.Equal((true, false, false), AfterReload());
        record.SetTextureBytes("262143b");
        Assert.Equal((false, false, false), AfterReload());

        (bool, bool, bool) AfterReload()
        {
            game.World.GoTo("1_1");
            game.RunUntil(() => MiniMap.Instance, 1);
            var mesh = MiniMap.Instance!.MiniMapMesh;
            return (mesh.IsUncovered(southWest), mesh.IsUncovered(northWest), mesh.IsUncovered(southEast));
        }
    }

    /// <summary>Each is stored, so it holds in the next level, too.</summary>
    [Fact]
    public void Presses_lead_through_the_three_sizes()
    {
        using var game = GameHost.InScene("1_2");
        game.RunUntil(() => MiniMap.Instance && OnScreenController.IsShowing, 10);
        var seen = new List<MapViewsMode>();
        for (int i = 0; i < 3; i++)
        {
            game.Press("SELECT");
            game.Run(0.1f);
            seen.Add(GameStateManager.ActiveGameState!._currentMapViewMode);
        }
        Assert.Equal([MapViewsMode.Expanded, MapViewsMode.Minimized, MapViewsMode.Rectracted], seen);
    }

    [Theory]
    [InlineData("1_1", "B15_Hose", "1_2")]                               // not the camp, though Diver is there: that task names no area
    [InlineData("2_1", "C10_Boots", "City")]
    public void Marks_stand_on_their_objects_and_on_every_exit_to_an_area_that_a_task_names(string where, string name, string marked)
    {
        using var scene = new PlayedScene(where);
        var quest = GameConfigurations.Instance.AllQuests.First(quest => quest.Name == name)!;
        QuestSystemManager.SkipTo(quest, isCompleted: false);
        scene.Game.RunUntil(() => MiniMap.Instance, 5);
        MiniMap.Instance!.MiniMapIconsController.SetMiniMapQuestIcons();
        var marks = MiniMap.Instance.MiniMapIconsController.QuestIcons;
        var exits = MiniMap_Icons_Controller.All<TriggerSceneTransition>().FindAll(exit => marks.Any(mark => mark.Target == exit.Object && mark.CurrentQuestsData.Contains(quest)));
        Assert.Equal(marked, string.Join(' ', exits.ConvertAll(exit => exit.Area.SceneName)));
        Assert.All(marks, mark => Assert.Equal(mark.Target.Position, mark.Place));
    }

    [Fact]
    public void Who_has_the_goods_as_their_quest_begins_is_not_led_to_more()
    {
        using var scene = new PlayedScene("1_5");
        scene.Game.RunUntil(() => MiniMap.Instance, 5);
        scene.Game.World.State.Do("give Material_MaskShard 3");
        QuestSystemManager.SkipTo(GameConfigurations.Instance.AllQuests.First(quest => quest.Name == "B14a_Mm")!, isCompleted: true);
        QuestSystemManager.BeginAutomaticQuests();
        var marks = MiniMap.Instance!.MiniMapIconsController.QuestIcons.Where(mark => mark.CurrentQuestsData.Any(quest => quest.Name == "B14b_Artie"));
        Assert.Equal(["onion without a mouth", "from the falls"], marks.Select(mark => mark.Target.Name));
    }

    /// <summary>There, only the first wave comes back.</summary>
    [Fact]
    public void A_room_that_was_won_has_no_marks_for_its_later_waves()
    {
        using var scene = new PlayedScene("3_2");
        var fight = scene.Get<Puzzle_ChallengeRoom>("lights out/lights out");
        fight.ObjectProgression.CompleteProgress();
        QuestSystemManager.SkipTo(GameConfigurations.Instance.AllQuests.First(quest => quest.Name == "D7_Chick")!, isCompleted: false);
        scene.Reload();
        scene.Game.RunUntil(() => MiniMap.Instance, 5);
        scene.Game.Run(0.2f);
        Assert.DoesNotContain(MiniMap.Instance!.MiniMapIconsController.QuestIcons, mark => mark.IsPresent && mark.Target.Name == "parasite 1 of wave 2");
    }

    [Theory]
    [InlineData("ABCCBA", false, "AB BC")]
    [InlineData("ABC", true, "AB BC CA")]
    [InlineData("ABCA", true, "AB BC CA")]
    [InlineData("AB", true, "AB")]
    public void A_route_is_drawn_once(string points, bool loops, string segments) =>
        Assert.Equal(segments, string.Join(' ', MiniMap_Icon_MovingPlatform
            .Segments(points.Select(letter => new Vector3(letter * 10, 0, 0)).ToArray(), loops ? AbstractMovingElement.eWrapModes.Loop : AbstractMovingElement.eWrapModes.PingPong)
            .Select(line => $"{(char)(line.From.X / 10)}{(char)(line.To.X / 10)}")));
}
