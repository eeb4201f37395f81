namespace Corvane.Game.Tests.Saves;

public sealed class PresetTests
{
    [Fact]
    public void A_preset_of_the_running_game_gives_the_same_game_and_shares_nothing_with_it()
    {
        using var game = GameHost.InScene("1_1");
        game.Run(0.1f);
        var played = GameStateManager.ActiveGameState!;
        played.Money = 77;
        played.AddQuest(new(GameConfigurations.Instance.AllQuests.Last(quest => quest.Tasks.Length > 0)!));
        played.ActiveQuestProgresses[^1].ProgressPerTask[0] = 1;
        var preset = new GameStateData { StateVersion = [1.9f, 0, 5, 31] };
        preset.GetCurrent();
        played.ActiveQuestProgresses[^1].ProgressPerTask[0] = 0;

        var made = new GameState(preset);
        Assert.Equal((77, 1, played.SelectedWeapon, "1.0.5.31"), (made.Money, made.ActiveQuestProgresses[^1].ProgressPerTask[0], made.SelectedWeapon, made.SerializedStateVersion));
        Assert.Equal(played.PlayerInventory.Select(entry => entry.Item), made.PlayerInventory.Select(entry => entry.Item));
        Assert.NotSame(played.PlayerInventory[0], made.PlayerInventory[0]);
    }

    [Fact]
    public void A_download_that_fails_leaves_the_texture()
    {
        using var game = new HeadlessGame();
        var texture = new Texture(2, 2);
        var task = game.World.Tasks.Start(texture.LoadFromUrl("no address"));
        while (task.IsRunning) game.Step();
        Assert.Equal(2, texture.Width);
    }
}
