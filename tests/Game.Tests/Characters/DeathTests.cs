using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Characters;

public sealed class DeathTests
{
    [Fact]
    public void Who_dies_four_times_at_the_same_place_is_asked_for_a_calmer_sea()
    {
        using var game = GameHost.InScene("Tutorial");
        QuestSystemManager.SkipTo(game.World.Content.Asset<QuestData>("A1_LastLesson"), isCompleted: false);        // or the master speaks first
        var state = GameStateManager.ActiveGameState!;
        for (int deaths = 1; deaths <= 3; deaths++)
        {
            var hero = Die(game);
            game.RunUntil(() => MainCharacter.Instance is { } next && next != hero, 10);
            Assert.Equal((deaths - 1, "Tutorial"), (state.deathsOnTheSameCheckpoint, game.World.SceneName));
        }
        Die(game);
        game.RunUntil(() => PhysicsPauseManager.Instance.IsPaused, 10);
        for (int i = 0; i < 2; i++)                              // strikes that went on after the end of the fight answer nothing
        {
            game.Press("pad.South");
            game.Run(0.2f);
        }
        Assert.True(LayerManager.Instance.IsLayerAdded(ConfirmationView.Instance.Object));
        Assert.Equal(typeof(Difficulty_Normal), DifficultyManager.DifficultyAt(GameStateManager.ActiveGameStateConfig!.DifficultyLevel));
        for (int i = 0; i < 2; i++)                              // the first press marks an answer
        {
            game.Run(0.3f);
            game.Press("pad.South");
        }
        game.RunUntil(() => MainCharacter.Instance is { CurrentLife: 500 }, 10);
        Assert.Equal((0, typeof(Difficulty_Easy)), (state.deathsOnTheSameCheckpoint, DifficultyManager.DifficultyAt(GameStateManager.ActiveGameStateConfig!.DifficultyLevel)));
    }

    [Fact]
    public void Who_has_broken_his_only_checkpoint_begins_again_in_the_first_level()
    {
        using var game = GameHost.InScene("1_1");
        game.RunUntil(() => GameStateManager.ActiveGameState!.LastSpawnLetter == 'Q', 15);       // he has arrived
        (GameStateManager.ActiveGameState!.LastSpawnArea, GameStateManager.ActiveGameState.LastSpawnLetter) = (null, 'C');
        Die(game);
        game.RunUntil(() => game.World.SceneName == "Tutorial", 10);
        Assert.Equal('C', TransitionLevelManager.NextLetter);
    }

    [Fact]
    public void The_prize_for_his_last_blow_waits_for_him_where_he_begins_again()
    {
        using var game = GameHost.InScene("1_1");
        var hero = Die(game);
        QuestSystemManager.EnqueueItem(new(game.World.Content.Asset<AbstractItem>("Material_Rope"), 1), null);
        QuestSystemManager.RunQuestUpdatedSequence();
        game.RunUntil(() =>
        {
            Assert.Equal(0, LayerManager.Instance.LayerCount);
            return MainCharacter.Instance is { } next && next != hero;
        }, 10);
        game.RunUntil(() => LayerManager.Instance.IsLayerAdded(ControllerHUD.Instance.ItemPopup.NewItem.Object), 15);
    }

    private static MainCharacter Die(HeadlessGame game)
    {
        game.RunUntil(() => MainCharacter.Instance is { IsWithoutControl: false, StateMachine.CurrentState: VudOverState_Idle }, 15);
        var hero = MainCharacter.Instance!;
        hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 2000 });
        Assert.Equal(typeof(VudOverState_Dead), hero.StateMachine.CurrentStateType);
        return hero;
    }

    [Fact]
    public void Whoever_has_fallen_opens_no_menu_and_comes_back_with_his_life_and_no_energy()
    {
        using var game = GameHost.InScene("1_1");
        InventoryManager.SetItemOnInventory(new(game.World.Content.Asset<AbstractItem>("Item_Upgrade_Energy"), 3));
        var hero = Die(game);
        ControllerHUD.Instance.OnClickMenu();
        ControllerHUD.Instance.OpenQuestMenu();
        Assert.False(MenuView.Instance.IsOpen);
        game.RunUntil(() => MainCharacter.Instance is { } next && next != hero, 10);
        game.Run(1);
        Assert.Equal((true, 0f), (MainCharacter.Instance!.LifeHeartController.HasFullLife(), MainCharacter.Instance.EnergyBarController.CurrentEnergyBarValueFilled));
    }
}
