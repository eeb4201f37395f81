using static GameStateManager;

namespace Corvane.Game.Tests.Online;

public sealed class CloudSaveTests : ServiceTestBase
{
    private (CloudSaveStatus Status, Dictionary<SaveNames, AbstractGameState?[]>? Result) Fetch()
    {
        Games.Requests.Clear();
        return Await<CloudSaveStatus, Dictionary<SaveNames, AbstractGameState?[]>?>(CloudSaveManager.FetchAllSavedGameData);
    }

    private string[] Changes => [.. Games.Requests.Where(request => request.StartsWith("Commit") || request.StartsWith("Delete"))];
    private int Reads => Games.Requests.Count(request => request.StartsWith("Read"));
    private bool IsMigrated => Game.World.Settings.Has(CloudSaveManager.PLAYER_PREFS_MULTIPLE_FILES);

    private void PutOldDocuments(int money, int age)
    {
        foreach (var (name, state) in SavedGame(1, money, age)) PutDocument(GetCloudSaveMultipleID(name, 1), Serialize(state));
    }

    [Fact]
    public void The_last_save_before_the_end_reaches_the_cloud_and_deleting_the_slot_removes_it()
    {
        Play(1);
        SaveBeforeQuitting();
        string saved = $"{WallClock.LocalNow:yyyy-MM-ddTHH-mm-ss}";
        Restart();
        Assert.Matches(@"^CLOUD_START_SAVE_GAMEPLAY\{.*\}_CLOUD_ENDCLOUD_START_SAVE_CONFIGURATION\{.*\}_CLOUD_ENDCLOUD_START_SAVE_TIME\{.*\}_CLOUD_END$", Document("01_SAVE_CLOUD"));
        Assert.Equal($"01_SAVE_CLOUD_{saved}", Await<SavedGameRequestStatus, SavedGameMetadata?>(answer => GooglePlayGamesManager.OpenFile("01_SAVE_CLOUD", answer)).Result!.Description);
        SaveAll();
        DeleteData(1);
        Game.Run(0.2f);
        Assert.Equal("", Document("01_SAVE_CLOUD"));
    }

    [Theory]
    [InlineData(Fault.Fails)]
    [InlineData(Fault.Throws)]
    [InlineData(Fault.Held)]
    public void Saving_does_not_depend_on_the_cloud(Fault fault)
    {
        Games.Fault = fault;
        Play(1).Money = 7;
        SaveAll();
        FinishWriting();
        Game.Run(16);
        Assert.Equal(7, ((GameState)Load(1)![SaveNames.SAVE_GAMEPLAY]).Money);
    }

    [Fact]
    public void A_longer_game_that_a_new_one_replaces_can_be_brought_back()
    {
        var longer = SavedGame(1, 900);
        ((GameState_Time)longer[SaveNames.SAVE_TIME]).PlayTimeInSeconds = 36000;
        Await<CloudSaveStatus>(answer => CloudSaveManager.SaveData(longer, answer));
        Play(1);
        for (int i = 0; i < 3; i++)
        {
            SaveAll();
            FinishWriting();
            Game.Run(2);
        }
        Assert.Equal(0, MoneyInCloud(1));
        string kept = Assert.Single(Directory.GetFiles(Game.World.Data.In("Cloud/SavedGames"), "*.replaced-*"));
        File.Move(kept, Path.ChangeExtension(kept, null), overwrite: true);
        Assert.Equal(900, MoneyInCloud(1));
    }

    [Fact]
    public void Deleting_a_damaged_slot_leaves_its_cloud_copy()
    {
        PutDocument("01_SAVE_CLOUD", GetCloudSingleJson(SavedGame(1, 10)));
        SafeFile.Write(Path.Combine(SAVE_PATH, "01_SAVE_GAMEPLAY_2024-07-18T16-31-35.sav"), "{\"Money\":"u8);
        DeleteData(1);
        Game.Run(0.2f);
        Assert.Equal((false, 10), (HasFiles(1), MoneyInCloud(1)));
    }

    [Fact]
    public void The_selection_screen_deletes_a_game_and_offers_a_new_one()
    {
        PutDocument("Game_1", "first");
        PutDocument("Game_2", "second");
        SavedGameMetadata? chosen = null;
        GooglePlayGamesManager.ShowSavesUI((_, game) => chosen = game);
        foreach (string command in (string[])["BACK", "LEFT", "COMMIT", "COMMIT"])
        {
            Game.Run(1);
            Game.Press(command);
        }
        Game.Run(1);
        Assert.Equal(("first", "", "Game_3"), (Document("Game_1"), Document("Game_2"), chosen?.Filename));
    }

    [Fact]
    public void Only_the_first_fetch_looks_for_old_documents()
    {
        var (status, states) = Fetch();
        Assert.Equal((CloudSaveStatus.Success, 12, 0, true), (status, Reads, Changes.Length, IsMigrated));
        Assert.Equal(9, states!.Values.Sum(slots => slots.Count(state => state is null)));
        Fetch();
        Assert.Equal(3, Reads);
    }

    [Theory]
    [InlineData(0, false, false, 10)]
    [InlineData(-1, false, true, 20)]
    [InlineData(-1, true, true, 10)]
    public void Old_documents_replace_the_current_one_only_when_newer_and_only_with_what_they_have(int age, bool isGameplayDamaged, bool uploads, int money)
    {
        PutDocument("01_SAVE_CLOUD", GetCloudSingleJson(SavedGame(1, 10)));
        PutOldDocuments(20, age);
        if (isGameplayDamaged) PutDocument("01_SAVE_GAMEPLAY", "{\"Money\":");
        Assert.Equal(money, ((GameState)Fetch().Result![SaveNames.SAVE_GAMEPLAY][0]!).Money);
        Assert.Equal(money, MoneyInCloud(1));
        string[] deletions = ["Delete 01_SAVE_GAMEPLAY", "Delete 01_SAVE_CONFIGURATION", "Delete 01_SAVE_TIME"];
        Assert.Equal(uploads ? ["Commit 01_SAVE_CLOUD", .. deletions] : deletions, Changes);
    }

    [Theory]
    [InlineData("SignIn", Fault.Fails, CloudSaveStatus.AuthenticationError)]
    [InlineData("Open 02", Fault.Throws, CloudSaveStatus.InternalError)]
    [InlineData("Read 01_SAVE_TIME", Fault.Held, CloudSaveStatus.TimeoutError)]
    [InlineData("Commit", Fault.Fails, CloudSaveStatus.InternalError)]
    public void A_fetch_that_goes_wrong_says_so_and_deletes_nothing(string request, Fault fault, CloudSaveStatus expected)
    {
        PutOldDocuments(20, age: 0);
        Restart();
        (Games.Request, Games.Fault) = (request, fault);
        Assert.Equal((expected, null), Fetch());
        Assert.False(IsMigrated);
        Games.Release();
        Assert.Equal(20, ((GameState)Fetch().Result![SaveNames.SAVE_GAMEPLAY][0]!).Money);
    }

    [Fact]
    public void A_stopped_fetch_stays_stopped_when_another_begins()
    {
        CloudSaveManager.FetchAllSavedGameData((_, _) => Assert.Fail("it was stopped"));
        CloudSaveManager.StopFetchAllSavedGameData();
        Assert.Equal(CloudSaveStatus.Success, Fetch().Status);
    }

    [Fact]
    public void A_folder_that_cannot_be_had_fails_the_sign_in()
    {
        SafeFile.Write(Game.World.Data.In("a file"), []);
        OnlineServices.Games = new DiskGamesService(new(Game.World.Data.In("a file/shared"), isChosenByPlayer: true));
        Assert.Equal(CloudSaveStatus.InternalError, Await<CloudSaveStatus>(CloudSaveManager.Authenticate));
    }

    [Fact]
    public void A_players_frames_do_not_wait_for_a_slow_folder()
    {
        Game.World.Input.Source = null;
        using var disk = new ManualResetEventSlim();
        var (worker, answers) = (new DiskWorker(), new List<bool>());
        worker.Run(() => disk.Wait(TimeSpan.FromSeconds(3)), answers.Add, null);
        worker.Run(() => false, answers.Add, null);
        Game.Run(0.2f);
        Assert.Empty(answers);
        disk.Set();
        SpinWait.SpinUntil(() =>
        {
            Game.Step();
            return answers.Count == 2;
        }, TimeSpan.FromSeconds(30));
        Assert.Equal([true, false], answers);
    }

    [Fact]
    public void No_name_leads_out_of_the_folder()
    {
        PutDocument("../../outside", "text");
        Assert.Equal("text", Document("../../outside"));
        Assert.Single(Directory.GetFiles(Game.World.Data.In("Cloud/SavedGames")));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("https://example.org/rate", true)]
    public void A_review_opens_the_page_of_the_setting(string address, bool opens)
    {
        var (pages, lines) = (new List<Uri>(), new List<string>());
        Game.World.Browser = pages.Add;
        Game.World.Settings.Set(OnlineServices.REVIEW_ADDRESS_SETTING, address);
        Log.Written += Note;
        GooglePlayGamesManager.AskForReview();
        Game.Run(0.1f);
        Log.Written -= Note;
        Assert.Equal(opens ? [new(address)] : [], pages);
        Assert.EndsWith($"success: </b></color>{opens}", Assert.Single(lines));

        void Note(LogLine line) => lines.Add(line.Text);
    }
}
