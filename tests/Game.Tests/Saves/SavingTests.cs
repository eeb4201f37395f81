using static GameStateManager;
using static GameStateManager.SaveNames;

namespace Corvane.Game.Tests.Saves;

public sealed class SavingTests : IDisposable
{
    private readonly HeadlessGame mGame = new(() => GameHost.Begin(scene: "Camp"));

    public void Dispose() => mGame.Dispose();

    private static Dictionary<SaveNames, AbstractGameState> NewGame(int slot, int difficulty = 0) => new()
    {
        [SAVE_GAMEPLAY] = new GameState(slot),
        [SAVE_CONFIGURATION] = new GameState_Config(slot, difficulty),
        [SAVE_TIME] = new GameState_Time(slot),
    };

    private static string[] Files(string pattern = "*") => Directory.Exists(SAVE_PATH) ? Directory.GetFiles(SAVE_PATH, pattern).NewOrderBy(file => file) : [];

    private void WaitForSaves()
    {
        while (!IsEverythingSaved) mGame.Step();
    }

    [Fact]
    public void A_new_game_makes_three_files()
    {
        AssignGameState(NewGame(3, difficulty: 2));
        SaveAll();
        WaitForSaves();
        Assert.Matches(@"03_SAVE_CONFIGURATION_\d{4}-\d\d-\d\dT\d\d-\d\d-\d\d\.sav$", Assert.Single(Files("*CONFIGURATION*")));
        string version = AbstractGameState.CurrentStateVersion;
        Assert.Equal("\uFEFF{\"DifficultyLevel\":2,\"_settingsMiniMapVisibility\":true,\"_settingsMiniMapOpacity\":70,\"_settingsTrackerVisibility\":true,"
            + $"\"_settingsTrackerAutoUpdate\":true,\"SaveSlot\":3,\"_serializedStateVersion\":\"{version}\"}}",
            System.Text.Encoding.UTF8.GetString(File.ReadAllBytes(Files("*CONFIGURATION*")[0])));
        string gameplay = File.ReadAllText(Files("03_SAVE_GAMEPLAY_*")[0]);
        Assert.DoesNotContain("TrackedQuest", gameplay);
        Assert.DoesNotContain("bountyInfos", gameplay);
        Assert.Single(Files("03_SAVE_TIME_*"));
    }

    [Fact]
    public void However_slow_the_disk_is_scripts_and_tests_see_the_same_frames()
    {
        AssignGameState(NewGame(1));
        mGame.Run(1);                            // the camp begins a quest, and saves
        for (int money = 1; money <= 20; money++)
        {
            ActiveGameState!.SetMoney(money);
            SaveAll();
            mGame.Run(0.05f);                    // a frame for each file
            Assert.True(IsEverythingSaved);
        }
    }

    [Fact]
    public void What_was_saved_comes_back_and_what_the_game_no_longer_knows_is_left_out()
    {
        var state = new GameState(1) { CurrentEnergyBarValueFilled = 12.5f, tournamentEndDate = new(2024, 7, 18, 16, 31, 35) };
        var quest = GameConfigurations.Instance.AllQuests.First(q => q.Tasks.Length > 0)!;
        state.ActiveQuestProgresses.Add(new(quest));
        state.Checkpoints.Add(new() { Id = "1_1>B", AreaData = AreaData.FindAreaBySceneName("1_1"), PointLetter = 'B' });
        state.AchievementsInProgress.Add(new AchievementSerializableWithData(Achievements.Achievement05, 2, ["1_5>B"]));
        state.tournamentPrizeData.Add(new() { name = "\"_CLOUD_END\\" });
        state.localShoals["a"] = new() { chums = [ChumType.Quality], fishData = [new() { fishGraduation = FishGraduation.SSS }] };
        string text = Serialize(state);
        Assert.Contains("\"CheckpointIDs\":[\"1_5>B\"],\"GameID\":\"Achievement05\",\"Progress\":2", text);
        string item = state.PlayerInventory[0].Item.Name;
        text = text.Replace($"{{\"_item\":\"{item}\"", "{\"_item\":\"Item of an older build\"").Replace("{\"Money\"", "{\"Unknown\":[1,{}],\"Money\"");
        var read = (GameState)Deserialize(SAVE_GAMEPLAY, text)!;
        Assert.Equal(state.PlayerInventory.Count - 1, read.PlayerInventory.Count);
        Assert.Equal((12.5f, state.tournamentEndDate, "\"_CLOUD_END\\"), (read.CurrentEnergyBarValueFilled, read.tournamentEndDate, read.tournamentPrizeData[0].name));
        Assert.Equal((quest, 'B', FishGraduation.SSS), (read.ActiveQuestProgresses[0].Data, read.Checkpoints[0].PointLetter, read.localShoals["a"].fishData![0].fishGraduation));
        Assert.IsType<AchievementSerializableWithData>(read.AchievementsInProgress[0]);

        var cloud = NewGame(1);
        cloud[SAVE_GAMEPLAY] = state;
        Assert.True(DeserializeCloudSingleJson(GetCloudSingleJson(cloud)).Values.NotNullForAll());
    }

    [Theory]
    [InlineData("{\"Checkpoints\":[{\"State\":\"Active\",\"Extra\":1}]}")]
    [InlineData("{\"Money\":99999999999}")]
    [InlineData("{\"CurrentEnergyBarValueFilled\":1e999}")]
    [InlineData("{\"Money\":\"12\"}")]
    [InlineData("{\"PlayerInventory\":{}}")]
    [InlineData("{\"_currentMapViewMode\":\"7\"}")]
    [InlineData("{\"_serializedStateVersion\":\"1.x\"}")]
    [InlineData("{\"Money\":1")]
    [InlineData("[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[")]
    [InlineData("")]
    public void A_damaged_document_is_no_state(string text) => Assert.Null(Deserialize(SAVE_GAMEPLAY, text));

    [Fact]
    public void Four_files_are_kept_and_a_damaged_one_gives_way_to_the_one_before()
    {
        var files = new SaveFiles(SAVE_PATH);
        var states = NewGame(1);
        var start = new DateTime(2024, 7, 18, 16, 31, 35);
        for (int i = 0; i < 6; i++)
        {
            ((GameState)states[SAVE_GAMEPLAY]).Money = i;
            // The last two are written after the clock went back by an hour.
            files.Write(SAVE_GAMEPLAY, 1, Serialize(states[SAVE_GAMEPLAY]), i < 4 ? start.AddSeconds(i) : start.AddHours(-1));
        }
        files.Write(SAVE_CONFIGURATION, 1, Serialize(states[SAVE_CONFIGURATION]), start);
        Assert.Equal(4, Files().Length - 1);
        files.Write(SAVE_TIME, 1, Serialize(states[SAVE_TIME]), start);
        Assert.Equal(5, ((GameState)Load(1)![SAVE_GAMEPLAY]).Money);
        string newest = files.GetAllSaveFiles(SAVE_GAMEPLAY, 1)[^1];
        File.WriteAllText(newest, File.ReadAllText(newest)[..200]);
        Assert.Equal(4, ((GameState)Load(1)![SAVE_GAMEPLAY]).Money);
        Assert.True(File.Exists(newest));
    }

    [Theory]
    [InlineData("\"SaveSlot\":1", "\"SaveSlot\":3", 2)]                            // a slot copied by renaming
    [InlineData("\"CompletedQuests\":[]", "\"CompletedQuests\":null", 1)]
    [InlineData("\"VisitedAreas\":[]", "\"VisitedAreas\":null", 1)]
    [InlineData("\"localShoals\":{}", "\"localShoals\":null", 1)]
    [InlineData("\"tournamentShoals\":{}", "\"tournamentShoals\":null", 2)]        // may be missing
    public void A_sound_gameplay_file_is_a_game_whatever_became_of_the_others(string written, string changed, int money)
    {
        var files = new SaveFiles(SAVE_PATH);
        var start = new DateTime(2024, 7, 18, 16, 31, 35);
        string newest = Serialize(new GameState(1) { Money = 2 });
        Assert.Contains(written, newest);
        files.Write(SAVE_CONFIGURATION, 1, Serialize(new GameState_Config(1, 0)), start);
        Assert.Equal((GameCondition.Absent, null), (Read(1).Condition, Load(1)));
        files.Write(SAVE_GAMEPLAY, 1, Serialize(new GameState(1) { Money = 1 }), start);
        files.Write(SAVE_GAMEPLAY, 1, newest.Replace(written, changed), start.AddSeconds(1));
        files.Write(SAVE_CONFIGURATION, 1, "{\"Diffic", start);
        var states = Load(1)!;
        Assert.Equal(money, ((GameState)states[SAVE_GAMEPLAY]).Money);
        Assert.Equal([1, 1, 1], states.Values.Select(state => state.SaveSlot));
    }

    [Theory]
    [InlineData("backup")]
    [InlineData("2024-07-18T16-31-35 before the shaman")]
    public void A_copy_that_the_player_has_named_himself_is_left_alone(string ending)
    {
        string copy = Path.Combine(SAVE_PATH, $"01_SAVE_GAMEPLAY_{ending}.sav");
        SafeFile.Write(copy, System.Text.Encoding.UTF8.GetBytes(Serialize(new GameState(1) { Money = 1 })));
        Assert.False(HasFiles(1));
        for (int money = 2; money < 8; money++)
        {
            AssignGameState(NewGame(1));
            ActiveGameState!.Money = money;
            SaveAll();
            Assert.Equal(money, ((GameState)Load(1)![SAVE_GAMEPLAY]).Money);
        }
        DeleteData(1);
        Assert.Equal([copy], Files());
    }

    [Fact]
    public void Who_saved_while_his_clock_ran_ahead_keeps_that_game_and_all_later_saves()
    {
        var files = new SaveFiles(SAVE_PATH);
        foreach (var (money, year) in ((int, int)[])[(1, 9998), (2, 2024), (3, 2024)])
        {
            files.Write(SAVE_GAMEPLAY, 1, Serialize(new GameState(1) { Money = money }), new(year, 12, 31, 23, 59, 59));
            Assert.Equal(money, ((GameState)Load(1)![SAVE_GAMEPLAY]).Money);
        }
    }

    [Theory]
    [InlineData(SAVE_GAMEPLAY, SAVE_CONFIGURATION, SAVE_TIME)]
    [InlineData(SAVE_GAMEPLAY, SAVE_TIME)]
    public void A_game_of_a_newer_build_is_neither_taken_nor_passed_over(params SaveNames[] newer)
    {
        AssignGameState(NewGame(1));
        SaveAll();
        FinishWriting();
        var files = new SaveFiles(SAVE_PATH);
        foreach (var name in newer)
        {
            string document = "{\"NewLessons\":[\"Juggling\"]," + Serialize(GetSaveSate<AbstractGameState>(name)!)[1..];
            files.Write(name, 1, OtherBuild.Rewrite(document, "1.0.1.000"), WallClock.LocalNow.AddMinutes(1));
        }
        string[] before = Files();
        Assert.Equal((GameCondition.Newer, null), (Read(1).Condition, Load(1)));
        Assert.Equal(before, Files());
    }

    [Theory]
    [InlineData(-500)]
    [InlineData(int.MaxValue)]
    public void An_absurd_saved_life_becomes_a_full_one(int life)
    {
        ActiveGameState!.CurrentLifeValue = life;
        mGame.World.GoTo("1_1");
        mGame.Run(0.1f);
        var hero = vorel.Corvane.Characters.MainCharacter.Instance!;
        Assert.Equal(hero.LifeHeartController.CurrentMaximumLife, hero.CurrentLife);
    }

    [Fact]
    public void Play_time_is_kept_at_quitting()
    {
        AssignGameState(NewGame(1));
        SaveAll();
        mGame.Run(3.5f);
        SaveBeforeQuitting();
        Assert.Equal(3, ((GameState_Time)Load(1)![SAVE_TIME]).PlayTimeInSeconds);
    }

    [Theory]
    [InlineData("Camp")]
    [InlineData("Tutorial")]
    public void Whoever_quits_in_a_level_keeps_what_he_found_since_the_last_save(string scene)
    {
        AssignGameState(NewGame(1));
        mGame.World.GoTo(scene);
        mGame.Step();
        SaveAll();
        ActiveGameState!.Money = 309;
        ActiveGameState.HasChanged = true;
        ActiveGameStateConfig!.SetMiniMapOpacity(30);                               // on a page that is still open
        SaveBeforeQuitting();
        var found = Load(1)!;
        Assert.Equal((309, 30), (((GameState)found[SAVE_GAMEPLAY]).Money, ((GameState_Config)found[SAVE_CONFIGURATION]).SettingsMiniMapOpacity));
    }

    [Fact]
    public void Of_many_requests_the_newest_is_written_and_quitting_waits_for_it()
    {
        var states = NewGame(2);
        AssignGameState(states);
        var game = (GameState)states[SAVE_GAMEPLAY];
        for (int money = 1; money <= 50; money++)
        {
            game.Money = money;
            game.HasChanged = true;
            Save(SAVE_GAMEPLAY);
        }
        isOnNoSaveArea = true;
        game.Money = 0;
        game.HasChanged = true;
        Save(SAVE_GAMEPLAY);
        Assert.True(game.HasChanged);                                               // waits until the hero has left
        FinishWriting();
        Assert.Equal("50", System.Text.RegularExpressions.Regex.Match(File.ReadAllText(Files("02_SAVE_GAMEPLAY*")[^1]), @"""Money"":(\d+)").Groups[1].Value);
        DeleteData(2);
        Assert.False(HasFiles(2));
    }

    [Fact]
    public void A_slot_that_is_read_while_it_is_being_written_has_the_whole_save()
    {
        var states = NewGame(1);
        AssignGameState(states);
        SaveAll();
        Assert.Equal(GetCloudSingleJson(states), GetCloudSingleJson(Load(1)!));
    }

    [Fact]
    public void A_save_that_fails_is_tried_again_by_the_next()
    {
        var states = NewGame(1);
        AssignGameState(states);
        Directory.CreateDirectory(Path.GetDirectoryName(SAVE_PATH)!);
        File.WriteAllText(SAVE_PATH, "a file where the folder should be");
        SaveAll();
        WaitForSaves();
        Assert.NotEmpty(Log.TakeErrors());
        Assert.True(states[SAVE_GAMEPLAY].HasChanged && IsSaveMissing);
        mGame.RunUntil(() => LayerManager.Instance.IsLayerAdded(ErrorMessageView.Instance.Object), 10);
        File.Delete(SAVE_PATH);
        SaveAll();
        WaitForSaves();
        Assert.False(IsSaveMissing);
        Assert.NotNull(Load(1));
    }

    [Fact]
    public void A_crash_in_the_middle_of_writing_leaves_a_whole_save()
    {
        // CORVANE_CRASHES=300 tries harder; the moment of the crash is another one each time.
        int crashes = int.TryParse(Environment.GetEnvironmentVariable("CORVANE_CRASHES"), out int many) ? many : 4;
        for (int i = 0, next = 0; i < crashes; i++)
        {
            int newest = CrashWriter.KilledAfter(SAVE_PATH, next, TimeSpan.FromMilliseconds(Random.Shared.NextDouble() * 20));
            Assert.True(newest >= next);
            next = newest + 1;
        }
    }
}
