using Corvane.Game.Tests.Saves;
using static GameStateManager;
using static SaveSlotContainer;

namespace Corvane.Game.Tests.Online;

public sealed class SlotSyncTests : ServiceTestBase
{
    private static ChooseFileMenu Files => MainMenuManager.Instance.GetMenu<ChooseFileMenu>()!;
    private static BaseMainMenu Menu => MainMenuManager.Instance.CurrentMenu!;
    private static string ConflictHints => Menu.Object.Child("hints")!.Find<UiText>()!.Text.Replace('\u00a0', ' ');
    private static FileStates[] Slots => Files.Slots.Select(slot => slot.FileState).ToArray();

    private static int? MoneyOnDisk(int slot)
    {
        FinishWriting();
        return (Load(slot)?[SaveNames.SAVE_GAMEPLAY] as GameState)?.Money;
    }

    private static void PutLocal(int slot, int money)
    {
        SaveAllLocal(SavedGame(slot, money));
        FinishWriting();
    }

    private void PutCloud(int slot, int money, int age = 0) => PutDocument(GetCloudSaveID(slot), GetCloudSingleJson(SavedGame(slot, money, age)));

    private void OpenSlots()
    {
        Game.World.GoTo("MainMenu");
        Game.Run(1);
        Press("COMMIT", "COMMIT");
        Assert.IsType<ChooseFileMenu>(Menu);
    }

    private void Press(params string[] commands)
    {
        foreach (string command in commands)
        {
            Game.Press(command);
            Game.Run(1);
        }
    }

    [Fact]
    public void What_is_in_one_place_only_is_copied_to_the_other()
    {
        PutCloud(1, 20);
        PutLocal(2, 10);
        OpenSlots();
        Press("CLOUD_SYNC");
        Assert.Equal([FileStates.Loaded, FileStates.Loaded, FileStates.Empty], Slots);
        Assert.Equal((10, 20), (MoneyInCloud(2), MoneyOnDisk(1)));
        Games.Requests.Clear();
        Press("CLOUD_SYNC");
        Assert.Equal([FileStates.Loaded, FileStates.Loaded, FileStates.Empty], Slots);
        Assert.DoesNotContain(Games.Requests, request => request.StartsWith("Commit"));
    }

    [Theory]
    [InlineData("no document")]
    [InlineData("only its time")]
    [InlineData("of the first slot")]
    [InlineData("a broken file")]
    public void A_damaged_or_foreign_document_replaces_nothing(string kind)
    {
        PutLocal(1, 10);
        string good = GetCloudSingleJson(SavedGame(2, 66, age: -60));
        PutDocument("02_SAVE_CLOUD", kind switch
        {
            "only its time" => good[good.IndexOf("CLOUD_START_SAVE_TIME")..],
            "of the first slot" => GetCloudSingleJson(SavedGame(1, 66, age: -60)),
            _ => "<html>",
        });
        if (kind == "a broken file") File.WriteAllText(Game.World.Data.In("Cloud/SavedGames/02_SAVE_CLOUD.json"), "{\"Data\":\"?");
        PutCloud(3, 30);
        OpenSlots();
        Press("CLOUD_SYNC");
        Assert.Equal((10, null, 30), (MoneyOnDisk(1), MoneyOnDisk(2), MoneyOnDisk(3)));
    }

    [Theory]
    [InlineData("LEFT", 10)]
    [InlineData("RIGHT", 20)]
    public void The_version_that_the_player_keeps_replaces_the_other(string side, int money)
    {
        PutLocal(1, 10);
        PutCloud(1, 20, age: 1);
        OpenSlots();
        Press("CLOUD_SYNC", "SETTINGS");
        Assert.Equal(FileStates.Conflict, Slots[0]);
        Press("COMMIT", side, "COMMIT", "BACK");
        Assert.IsType<ConflictingSlots>(Menu);
        Assert.Equal((10, 20), (MoneyOnDisk(1), MoneyInCloud(1)));
        Press("COMMIT", "COMMIT");
        Assert.IsType<ChooseFileMenu>(Menu);
        Assert.Equal((money, money, money), (MoneyOnDisk(1), MoneyInCloud(1), Files.Slots[0].SaveState!.Money));
    }

    private const string NEWER = "9.0.0.001";

    private static string Signed(string document, string kind) => kind == "newer" ? OtherBuild.Rewrite(document, NEWER) : document.Replace("\"Money\":", "\"Money\":?");

    /// <summary>Fills the first slot and its copy, null with nothing. Answers the copy's document.</summary>
    private string Put(string? local, string? cloud)
    {
        if (local is not null) PutLocal(1, 10);
        if (local is "newer" or "damaged")
            foreach (string file in Directory.GetFiles(SAVE_PATH)) File.WriteAllText(file, Signed(File.ReadAllText(file), local));
        if (cloud is null) return "";
        string copy = GetCloudSingleJson(SavedGame(1, 20, age: 1));
        PutDocument("01_SAVE_CLOUD", cloud == "sound" ? copy : copy = Signed(copy, cloud));
        if (cloud != "a broken file") return copy;
        File.WriteAllText(Game.World.Data.In("Cloud/SavedGames/01_SAVE_CLOUD.json"), "{\"Data\":\"?");
        return Document("01_SAVE_CLOUD")!;
    }

    [Theory]
    [InlineData(null, "newer", FileStates.Newer)]
    [InlineData(null, "damaged", FileStates.Corrupted)]
    [InlineData("sound", "newer", FileStates.Conflict)]
    [InlineData("sound", "damaged", FileStates.Conflict)]
    [InlineData("sound", "a broken file", FileStates.Conflict)]
    [InlineData("damaged", "sound", FileStates.Conflict)]
    [InlineData("newer", "sound", FileStates.Conflict)]
    [InlineData("newer", null, FileStates.Newer)]
    [InlineData("newer", "damaged", FileStates.Newer)]
    [InlineData("newer", "newer", FileStates.Newer)]
    [InlineData("damaged", "newer", FileStates.Newer)]
    public void What_cannot_be_read_is_no_empty_slot_and_is_not_replaced_unasked(string? local, string? cloud, FileStates card)
    {
        string copy = Put(local, cloud);
        string[] files = local is null ? [] : Directory.GetFiles(SAVE_PATH);
        OpenSlots();
        Press("CLOUD_SYNC");
        Assert.Equal(card, Slots[0]);
        if (card == FileStates.Conflict)
        {
            Press("COMMIT", cloud == "sound" ? "RIGHT" : "LEFT");
            Assert.Contains(GameTexts.UI("BUTTON_KEEP"), ConflictHints);
            Press(cloud == "sound" ? "LEFT" : "RIGHT", "COMMIT");
            Assert.DoesNotContain(GameTexts.UI("BUTTON_KEEP"), ConflictHints);
            Assert.Equal((typeof(ConflictingSlots), 0), (Menu.GetType(), LayerManager.Instance.LayerCount));       // what can't be read can't be kept
            Press("BACK");
            Assert.Equal(cloud == "newer" ? FileStates.Loaded : local == "newer" ? FileStates.Newer : FileStates.Conflict, Slots[0]);
        }
        Assert.Equal((copy, local is null ? 0 : files.Length), (Document("01_SAVE_CLOUD"), local is null ? 0 : Directory.GetFiles(SAVE_PATH).Length));
    }

    [Theory]
    [InlineData("sound", "sound", false)]
    [InlineData("sound", "newer", true)]
    [InlineData("damaged", "sound", true)]
    [InlineData("newer", "sound", false)]
    public void A_deleted_game_takes_its_copy_along_unless_that_can_do_more(string local, string cloud, bool isKept)
    {
        string copy = Put(local, cloud);
        OpenSlots();
        Press("SETTINGS", "COMMIT");
        Assert.Equal((FileStates.Empty, isKept ? copy : ""), (Slots[0], Document("01_SAVE_CLOUD")));
    }

    [Fact]
    public void A_new_game_asks_before_it_takes_the_place_of_an_older_copy_which_is_kept()
    {
        var old = SavedGame(1, 20);
        ((GameState_Time)old[SaveNames.SAVE_TIME]).PlayTimeInSeconds = 9000;
        CloudSaveManager.SaveData(old, null);
        Game.Run(1);
        OpenSlots();
        Press("RIGHT", "COMMIT");
        Assert.Equal(Question("PROMPT_NEWGAME"), Shown);
        Press("BACK", "LEFT", "COMMIT");
        Assert.Equal(Question("PROMPT_NEWGAME_COPY"), Shown);
        Press("COMMIT", "COMMIT");
        Assert.Equal(ActiveGameState!.Money, MoneyInCloud(1));
        Assert.Single(Directory.GetFiles(Game.World.Data.In("Cloud/SavedGames"), "01_SAVE_CLOUD.json.replaced-*"));
    }

    private static string Shown => Menu.Object.Child("content")!.Child("message")!.Find<UiText>()!.Text;

    private static string Question(string key)
    {
        string title = GameTexts.Format($"@blue {((SlotPrompt)Menu).Slot!.Title}@");
        return GameTexts.UI(key).Replace("{0}", title).Replace("{1}", GameTexts.UI("BUTTON_CLOUD_SYNC_HERE"));
    }

    [Fact]
    public void A_newer_copy_outlives_the_saves_and_the_deletion_of_an_older_game_until_the_player_has_chosen()
    {
        string copy = OtherBuild.Rewrite(GetCloudSingleJson(SavedGame(1, 20)), NEWER);
        PutDocument("01_SAVE_CLOUD", copy);
        Play(1).Money = 10;
        SaveAll();
        FinishWriting();
        Game.Run(1);
        Assert.Equal(copy, Document("01_SAVE_CLOUD"));
        OpenSlots();
        Press("CLOUD_SYNC", "COMMIT", "LEFT", "COMMIT", "COMMIT");
        Assert.Equal(10, MoneyInCloud(1));
        PutDocument("01_SAVE_CLOUD", copy);
        Assert.True(DeleteData(1));
        Game.Run(1);
        Assert.Equal(copy, Document("01_SAVE_CLOUD"));
    }

    [Fact]
    public void A_pointer_that_has_crossed_a_card_leaves_the_keys_working()
    {
        PutLocal(1, 10);
        PutCloud(1, 20, age: 1);
        OpenSlots();
        Press("CLOUD_SYNC", "COMMIT");
        foreach (int x in (int[])[1450, 1850])
        {
            Game.Hands.Point(x, 520);
            Game.Run(0.2f);
        }
        Press("COMMIT", "BACK");
        Assert.Equal((Files, 0), (Menu, LayerManager.Instance.LayerCount));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_slot_deleted_after_cancelling_stays_deleted(bool answersBeforeDeletion)
    {
        PutLocal(1, 10);
        PutCloud(1, 10);
        PutCloud(2, 20);
        Game.World.Settings.Set(CloudSaveManager.PLAYER_PREFS_MULTIPLE_FILES, 1);
        OpenSlots();
        (Games.Request, Games.Fault) = ("Read 03", Fault.Held);
        Press("CLOUD_SYNC", "BACK");
        Assert.Equal("(8)", Game.Find("seconds").Find<UiText>()!.Text);
        Game.Run(8.1f);
        Press("BACK");
        Assert.False(Files.IsSyncShown);
        if (answersBeforeDeletion) Games.Release();
        Press("SETTINGS", "RIGHT", "COMMIT");
        Games.Release();
        Game.Run(0.2f);
        Games.Requests.Clear();
        Press("CLOUD_SYNC");
        Assert.Equal([FileStates.Empty, FileStates.Loaded, FileStates.Empty], Slots);
        Assert.Empty(Games.Requests);
        Assert.False(HasFiles(1));
    }

    [Theory]
    [InlineData("", Fault.Fails)]
    [InlineData("", Fault.Held)]
    [InlineData("Commit", Fault.Fails)]
    public void A_failure_is_told_and_leaves_the_local_games(string request, Fault fault)
    {
        PutLocal(1, 10);
        OpenSlots();
        (Games.Request, Games.Fault) = (request, fault);
        Press("CLOUD_SYNC");
        Game.Run(15);
        Assert.Equal((false, 1), (Files.IsSyncShown, LayerManager.Instance.LayerCount));
        Press("COMMIT", "COMMIT", "COMMIT");
        Assert.True(Menu is PromptLoadGameMenu);
    }

    [Fact]
    public void A_finished_game_that_is_deleted_after_the_credits_stays_deleted()
    {
        PutLocal(1, 10);
        AssignGameState(Load(1)!);
        Game.World.GoTo("Credits");
        Game.Run(1);
        Press("COMMIT", "COMMIT");
        Game.RunUntil(() => Game.World.SceneName == "MainMenu", 10);
        Assert.True(DeleteData(1));
        Game.Run(1);
        SaveBeforeQuitting();
        Assert.Equal("", Document("01_SAVE_CLOUD"));
    }

    [Fact]
    public void A_folder_that_breaks_after_the_sign_in_is_no_empty_cloud()
    {
        OpenSlots();
        File.WriteAllText(Game.World.Data.In("Cloud"), "");
        Press("CLOUD_SYNC");
        Assert.Equal((false, 1), (Files.IsSyncShown, LayerManager.Instance.LayerCount));
    }

    [Fact]
    public void Without_a_sign_in_the_title_says_so_and_offers_no_sync()
    {
        Games.Fault = Fault.Fails;
        Game.World.GoTo("MainMenu");
        Game.Run(1);
        Assert.Equal((false, 1), (Files.CanSync, LayerManager.Instance.LayerCount));
    }

    [Theory]
    [InlineData("SignIn")]
    [InlineData("Read")]
    public void An_answer_after_the_title_has_gone_disturbs_nobody(string request)
    {
        (Games.Request, Games.Fault) = (request, Fault.Held);
        OpenSlots();
        Press("CLOUD_SYNC");
        Game.World.GoTo("gallery layers");
        Game.Run(16);
        Games.Release();
        Game.Run(1);
        Assert.Equal(0, LayerManager.Instance.LayerCount);
    }
}

public sealed class TwoMachinesTests
{
    private const string NEWER_BUILD = "900";

    /// <summary>
    /// Plays the scripts of a folder in their order. The last word of a script's name says whose data folder it runs on; "newer" before it,
    /// that this machine has got a later build meanwhile.
    /// </summary>
    [Theory]
    [InlineData("one-build")]
    [InlineData("two-builds")]
    public void A_game_goes_to_another_machine_and_comes_back(string story)
    {
        using var root = DataFolder.Temporary();
        string[] scripts = Directory.GetFiles(Path.Combine(PlayTests.Folder, "../two-machines", story), "*.play");
        Array.Sort(scripts, StringComparer.Ordinal);
        Assert.NotEmpty(scripts);
        foreach (string script in scripts)
        {
            string[] words = Path.GetFileNameWithoutExtension(script).Split('-');
            var data = new DataFolder(root.In(words[^1]));
            data.Settings.Set(OnlineServices.FOLDER_SETTING, "../shared");
            PlayTests.Play(PlayScript.Load(script), data: data, build: words.Contains("newer") ? NEWER_BUILD : null);
        }
    }

    [Theory]
    [InlineData("~/Sync", "home/Sync", true)]
    [InlineData("../Sync/", "Sync", true)]
    [InlineData("~/not mounted/Sync", "home/not mounted", false)]
    [InlineData("../Snyc/Corvane", "Snyc", false)]
    public void Of_a_chosen_folder_only_the_last_part_is_made(string chosen, string made, bool works)
    {
        using var root = DataFolder.Temporary();
        string? home = Environment.GetEnvironmentVariable("HOME");
        Directory.CreateDirectory(root.In("home"));
        Environment.SetEnvironmentVariable("HOME", root.In("home"));
        try
        {
            var data = new DataFolder(root.In("data"));
            data.Settings.Set(OnlineServices.FOLDER_SETTING, chosen);
            using var game = new HeadlessGame(() => GameHost.Begin(data, "gallery layers"));
            CloudSaveStatus? status = null;
            CloudSaveManager.Authenticate(answer => status = answer);
            game.RunUntil(() => status is not null, 20);
            Assert.Equal((works, works), (status == CloudSaveStatus.Success, Directory.Exists(root.In(made))));
            Assert.False(Directory.Exists(data.In("~")));
        }
        finally { Environment.SetEnvironmentVariable("HOME", home); }
    }

    /// <summary>The home machine has got a new version of the game, the laptop not yet. Each keeps its own story, and the cloud the newer one.</summary>
    [Theory]
    [InlineData("laptop home laptop home", false)]
    [InlineData("laptop home laptop home", true)]
    [InlineData("home laptop laptop home", true)]
    [InlineData("home home laptop", false)]
    [InlineData("laptop laptop home laptop", true)]
    public void A_late_game_of_two_builds_loses_nothing_in_whatever_order_it_is_played(string order, bool asksCloud)
    {
        using var root = DataFolder.Temporary();
        int money = 1000;
        PlayOn(root, "home", isNewer: false, asksCloud, money);
        int inCloud = money;
        bool isCloudNewer = false;
        foreach (string machine in order.Split(' '))
        {
            bool isNewer = machine == "home";
            PlayOn(root, machine, isNewer, asksCloud, ++money);
            if (isNewer || !isCloudNewer) (inCloud, isCloudNewer) = (money, isNewer);
            Assert.Equal(inCloud, MoneyInCloud(root));
        }
    }

    private static void PlayOn(DataFolder root, string machine, bool isNewer, bool asksCloud, int money)
    {
        var data = new DataFolder(root.In(machine));
        data.Settings.Set(OnlineServices.FOLDER_SETTING, "../shared");
        data.Settings.Set(MainMenuManager.AUTOSAVE_NOTICE_SEEN, 1);
        using var game = new HeadlessGame(() => GameHost.Begin(data, "MainMenu"));
        if (isNewer) OtherBuild.TakeOver(NEWER_BUILD);
        string[] presses = asksCloud ? ["", "COMMIT", "COMMIT", "CLOUD_SYNC"] : [""];
        foreach (string command in presses)
        {
            if (command != "") game.Press(command);
            game.Run(1);
        }
        string mark = root.In(machine + ".last");
        if (File.Exists(mark)) Assert.Equal(File.ReadAllText(mark), StoryHere());
        bool isNew = StoryHere() == "";
        AssignGameState(Load(1) ?? NewGame(1));
        if (isNew) Ordeal.FillInventory();
        ActiveGameState!.SetMoney(money);
        SaveAll();
        game.Run(1);
        Assert.StartsWith($"{{\"Money\":{money},", StoryHere());
        File.WriteAllText(mark, StoryHere());
    }

    /// <summary>All that the first slot has saved but slot and build.</summary>
    private static string StoryHere() => Load(1) is { } states ? Serialize(states[SaveNames.SAVE_GAMEPLAY]).Split(",\"SaveSlot\"")[0] : "";

    private static int MoneyInCloud(DataFolder root)
    {
        var record = System.Text.Json.Nodes.JsonNode.Parse(File.ReadAllText(root.In("shared/SavedGames/01_SAVE_CLOUD.json")))!;
        string copy = System.Text.Encoding.UTF8.GetString(Convert.FromBase64String((string)record["Data"]!));
        return int.Parse(System.Text.RegularExpressions.Regex.Match(copy, "\"Money\":(\\d+)").Groups[1].Value);
    }
}
