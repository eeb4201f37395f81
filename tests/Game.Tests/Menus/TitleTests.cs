using static SaveSlotContainer;

namespace Corvane.Game.Tests.Menus;

public sealed class TitleTests : IDisposable
{
    private readonly HeadlessGame mGame = new(() =>
    {
        var data = DataFolder.Temporary();
        data.Settings.Set(MainMenuManager.AUTOSAVE_NOTICE_SEEN, 1);
        Directory.CreateDirectory(data.In("Saves"));
        File.WriteAllText(data.In("Saves/01_SAVE_GAMEPLAY_2024-07-18T16-31-35.sav"), "{\"Money\":");
        return GameHost.Begin(data, "MainMenu");
    });

    public void Dispose() => mGame.Dispose();

    private static BaseMainMenu Menu => MainMenuManager.Instance.CurrentMenu!;
    private static FileStates[] Slots => MainMenuManager.Instance.GetMenu<ChooseFileMenu>()!.Slots.Select(slot => slot.FileState).ToArray();

    private void Press(params string[] commands)
    {
        foreach (string command in commands)
        {
            mGame.Press(command);
            mGame.Run(0.6f);
        }
    }

    [Fact]
    public void A_damaged_game_can_only_be_thrown_away_and_nothing_else_is()
    {
        mGame.Run(1);
        Press("COMMIT", "COMMIT");
        Assert.Equal([FileStates.Corrupted, FileStates.Empty, FileStates.Empty], Slots);
        Press("COMMIT");
        Assert.IsType<ChooseFileMenu>(Menu);
        Press("SETTINGS", "BACK");
        Assert.IsType<ChooseFileMenu>(Menu);
        Assert.True(GameStateManager.HasFiles(1));
        Press("SETTINGS", "COMMIT");
        Assert.Equal((FileStates.Empty, false), (Slots[0], GameStateManager.HasFiles(1)));
    }

    [Fact]
    public void A_card_has_room_for_as_many_hearts_as_the_HUD()
    {
        mGame.Step();
        var card = MainMenuManager.Instance.GetMenu<ChooseFileMenu>()!.Slots[0].Object;
        Assert.Equal(mGame.World.Content.Template("hud hearts").Root.ChildCount, card.Child("story/hearts")!.ChildCount);
    }

    [Fact]
    public void A_new_game_is_on_the_disk_before_it_begins_five_seconds_later()
    {
        mGame.Run(1);
        Press("COMMIT", "COMMIT", "RIGHT", "COMMIT", "COMMIT");
        Assert.IsType<SetDifficultyMenu>(Menu);
        mGame.Press("COMMIT");
        mGame.Run(0.9f);
        Assert.False(AudioManager.IsPlaying(AudioID.Interface_Start_Game));
        mGame.Run(0.2f);
        Assert.True(AudioManager.IsPlaying(AudioID.Interface_Start_Game));
        GameStateManager.FinishWriting();
        Assert.Equal(3, Directory.GetFiles(GameStateManager.SAVE_PATH, "02_*").Length);
        Assert.Contains("{\"DifficultyLevel\":1,", File.ReadAllText(Directory.GetFiles(GameStateManager.SAVE_PATH, "02_SAVE_CONFIGURATION*")[0]));
        mGame.Run(3.8f);
        Assert.False(LoadingManager.IsBusy);
        mGame.Run(0.2f);
        Assert.True(LoadingManager.IsBusy);
    }

    [Fact]
    public void A_click_that_deletes_a_game_does_not_choose_the_card_behind_the_button()
    {
        mGame.Run(1);
        Press("COMMIT", "COMMIT", "SETTINGS");
        Assert.IsType<DeleteGameMenu>(Menu);
        Assert.Null(SelectableAbstract.Selected!.FindAbove<DeleteGameMenu>());          // no answer is marked
        mGame.Click(1150, 676);
        mGame.Run(1);
        Assert.Equal((FileStates.Empty, null), (Slots[0], SelectableAbstract.Selected));
    }

    [Fact]
    public void A_question_that_is_still_leaving_is_not_asked_again_unseen()
    {
        mGame.Run(1);
        Press("COMMIT", "COMMIT", "RIGHT", "COMMIT");
        Assert.IsType<PromptNewGameMenu>(Menu);
        mGame.Press("BACK");
        mGame.Run(0.05f);
        mGame.Press("COMMIT");
        mGame.Run(0.6f);
        Assert.IsType<ChooseFileMenu>(Menu);
        Press("COMMIT");
        Assert.Equal(1, Assert.IsType<PromptNewGameMenu>(Menu).Find<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void Enter_takes_the_first_answer_though_the_mouse_has_marked_nothing()
    {
        mGame.Run(1);
        Press("COMMIT", "COMMIT");
        mGame.Click(960, 500);
        mGame.Run(0.6f);
        Assert.IsType<PromptNewGameMenu>(Menu);
        Press("COMMIT");
        Assert.IsType<SetDifficultyMenu>(Menu);
    }

    [Fact]
    public void Escape_leaves_the_question_before_a_game_is_deleted_and_the_next_Backspace_is_heard()
    {
        mGame.Run(1);
        Press("COMMIT", "COMMIT", "SETTINGS");
        Assert.IsType<DeleteGameMenu>(Menu);
        Press("PAUSE");
        Assert.Equal((typeof(ChooseFileMenu), null), (Menu.GetType(), SelectableAbstract.Selected));
        Press("BACK");
        Assert.IsType<SaveSlotContainer>(SelectableAbstract.Selected);
        Press("BACK");
        Assert.IsType<FirstMenu>(Menu);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void What_the_loading_cover_hides_hears_nothing(bool isTapped)
    {
        mGame.Run(1);
        Press("COMMIT", "DOWN", "COMMIT");
        Assert.IsType<SettingsMenu>(Menu);
        var language = Localization.CurrentLanguage;
        Menu.Find<SettingsMenu>()!.OnClickCredits();
        mGame.Run(0.2f);
        if (isTapped) mGame.Click(1453, 285);                    // the arrow beside the language
        else Press("RIGHT", "RIGHT");
        Assert.Equal((true, language), (LoadingManager.IsLoading, Localization.CurrentLanguage));
    }
}
