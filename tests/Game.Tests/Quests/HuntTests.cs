using System.Globalization;
using Corvane.Game.Tests.Online;
using static BountyManager;

namespace Corvane.Game.Tests.Quests;

public sealed class HuntTests() : QuestFixture("Camp")
{
    private const string BOARD = "the captain's yard/hunt board", CAPTAIN = "the captain's yard/captain";

    private QuestStates HuntState => Quest("C11_Hunt").GetQuestState();

    private bool Offers(string who)
    {
        Scene.Place(who, 0, -70);
        Game.Run(0.5f);
        return Scene.Get<AbstractQuestGiver_Bounty>(who).CanGiveQuest;
    }

    private void TakeHunt()
    {
        Assert.True(Offers(BOARD));
        Game.Press("TALK");
        Game.RunUntil(() => DialogManager.IsDialogHappening, 2);
        ReadAll();
        Assert.Equal(QuestStates.Running, HuntState);
    }

    [Theory]
    [InlineData("2024-07-19", "3_3 745e8034-3a4a-4f9d-92aa-dd1dd0391cda 3 2,4,2,2", 37)]
    [InlineData("2024-07-20", "3_5 07992af2-addf-4c84-85e6-e7a15d57b282 2 2,2,2", 7)]
    [InlineData("2025-01-01", "1_5 cdab11f9-633c-45b7-b57d-1470f1cecf18 0 4,2", 27)]
    public void The_date_draws_the_hunt(string date, string expected, int name)
    {
        foreach (var region in CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION)
            foreach (var (_, ids) in region) Array.ForEach(ids, id => State.UpdateObjectProgression(id, true));
        var hunt = SortAllBountyData(DateTime.Parse(date, CultureInfo.InvariantCulture));
        string minions = string.Join(',', hunt.minionEnemyDatas.ConvertAll(minion => minion.enemyIndex));
        Assert.Equal(expected, $"{hunt.sceneName} {hunt.challengeRoomProgressionId} {hunt.leaderEnemyData.enemyIndex} {minions}");
        Assert.Equal(GameTexts.GetText($"SPECIAL_ENEMY_{name:000}", LocalizationSheets.EnemyNames), hunt.leaderEnemyName);
    }

    [Fact]
    public void Each_day_has_one_hunt_and_every_one_that_runs_out_fails()
    {
        Do("clock 2024-07-18T12:00:00");
        Assert.False(Offers(BOARD));
        Completed("B6_Stain", "B4a_Hum");
        TakeHunt();
        Assert.Matches("\"specialCoinReward\":10},\"_bountyDate\":\"2024-07-19T00:00:00\"", StateDocument.Write(State));
        foreach (string day in (string[])["19", "20"])
        {
            Do($"clock 2024-07-{day}T00:00:01");
            Game.RunUntil(() => HuntState == QuestStates.Failed, 3);
            ReadAll();
            TakeHunt();
        }

        QuestSystemManager.FailQuest(QuestSystemManager.ActiveQuests.First(progress => progress.Data == Quest("C11_Hunt"))!);
        ReadAll();
        Scene.GoTo("Camp");
        Assert.False(Offers(BOARD) || Offers(CAPTAIN));
    }

    [Fact]
    public void A_hunt_that_ran_out_while_the_game_was_closed_fails_after_loading()
    {
        var states = GameStateManager.NewGame(GameStateManager.NO_SLOT);
        var game = (GameState)states[GameStateManager.SaveNames.SAVE_GAMEPLAY];
        game.AddQuest(new(Quest("C11_Hunt")));
        (game.bountyDate, game.bountyInfos) = (new(2024, 7, 19), SortAllBountyData(new(2024, 7, 19)));
        GameStateManager.AssignGameState(states);
        Scene.GoTo("1_1");
        Game.RunUntil(() => HuntState == QuestStates.Failed, 3);
    }

    [Theory]
    [InlineData(CAPTAIN, "B4a_Hum")]
    [InlineData(BOARD, "B17_KeyToWhat")]                 // he has left for the city
    public void The_reward_is_in_the_same_save_as_its_finished_quest(string who, string completed)
    {
        GameStateManager.AssignGameState(GameStateManager.NewGame(1));
        State.bountyInfos = SortAllBountyData(State.bountyDate = WallClock.UtcNow.Date.AddDays(1));
        Completed("B4a_Hum", completed);
        Do("quest C12_HuntReward running");
        Assert.False(Offers(who));
        for (int i = 0; Quest("C12_HuntReward").GetQuestState() != QuestStates.Completed; i++)
        {
            Assert.True(i < 1000);
            if (i % 20 == 0) Game.Press("TALK");
            Game.Step();
        }
        GameStateManager.SaveBeforeQuitting();
        Assert.Equal(10, ((GameState)GameStateManager.Load(1)![GameStateManager.SaveNames.SAVE_GAMEPLAY]).SpecialCoin);
        string shown = ReadAll();
        Assert.Contains("Item_SpecialCoin", shown);
        Assert.DoesNotContain("NPC_BOUNTY_BOARD_DIALOG_1", shown);
        Assert.Equal(10, State.SpecialCoin);
    }

    [Theory]
    [InlineData("B6_Stain", true)]
    [InlineData("B16_OnlyCloud", false)]
    [InlineData("C1_Crossing", true)]
    [InlineData("C9_KingOfMud", false)]
    public void The_captain_gives_hunts_when_the_story_lets_him(string completed, bool offers)
    {
        var captain = Scene.Get<QuestGiver_SoldierCaptain>(CAPTAIN);
        Completed("B6_Stain", completed);
        Game.Run(3);
        Assert.Equal((offers, true), (captain.CanGiveQuest, Scene.Get<QuestGiver_BountyBoard>(BOARD).CanGiveQuest));
    }

    [Fact]
    public void The_hunt_begins_after_the_first_line_of_the_captain()
    {
        Do("clock 2024-07-18T12:00:00");
        Completed("B6_Stain", "B4a_Hum");
        ReadAll();
        Assert.True(Offers(CAPTAIN));
        Game.Press("TALK");
        Game.RunUntil(() => DialogManager.IsDialogHappening, 2);
        Assert.Matches("^Q_C_9_0_BOUNTY_TALK_HELLO, .+, card, .+", ReadAll());
    }

    /// <summary>A scene for each list of species that can be drawn.</summary>
    public static TheoryData<int, int, string> Places => new()
    {
        { 0, 0, "1_1" }, { 0, 1, "1_4_2" }, { 1, 0, "2_1" }, { 2, 0, "3_1" }, { 2, 1, "3_2" }, { 3, 0, "4_3" },
    };

    [Theory]
    [MemberData(nameof(Places))]
    public void Every_species_can_lead_a_hunt_and_goes_back_to_its_pool_as_it_was(int region, int area, string scene)
    {
        string id = CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION[region].First(entry => entry.Scene == scene).RoomIds[0];
        State.UpdateObjectProgression(id, true);
        for (int kind = 0; kind < BOUNTY_ENEMIES[region][area].Length; kind++)
        {
            var place = new EnemyBountyIndexes { mapRegionIndex = region, areaIndex = area, enemyIndex = kind };
            State.bountyInfos = new() { sceneName = scene, challengeRoomProgressionId = id, leaderEnemyData = place, minionEnemyDatas = [place, place, place, place, place] };
            State.bountyDate = new(2099, 1, 1 + kind);
            Game.World.Content.Asset<BountyData>("daily hunt").ForgetLastHunt();
            State.AddQuest(new(Quest("C11_Hunt")));
            Assert.Equal(scene, Quest("C11_Hunt").Tasks[0].TaskAreas[0].SceneName);
            Scene.GoTo(scene);
            Fight(Game.FindAll<Puzzle_ChallengeRoom>().Find(BountyController.Instance!.HasBountyEnemy)!);
        }
    }

    public static TheoryData<string> Scenes()
    {
        var scenes = new TheoryData<string>();
        foreach (var region in CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION)
            foreach (var (scene, _) in region) scenes.Add(scene);
        return scenes;
    }

    [Theory]
    [MemberData(nameof(Scenes))]
    public void Every_room_holds_a_hunt_whose_enemies_stand_on_its_floor(string scene)
    {
        var place = new EnemyBountyIndexes();
        State.AddQuest(new(Quest("C11_Hunt")));
        State.bountyDate = new(2099, 1, 1);
        foreach (string id in CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION[scene[0] - '1'].First(entry => entry.Scene == scene).RoomIds)
        {
            State.UpdateObjectProgression(id, true);
            State.bountyInfos = new() { sceneName = scene, challengeRoomProgressionId = id, leaderEnemyData = place, minionEnemyDatas = [place, place, place, place, place, place] };
            Scene.GoTo(scene);
            Scene.Protect();
            var room = Game.FindAll<Puzzle_ChallengeRoom>().Find(BountyController.Instance!.HasBountyEnemy)!;
            if (!room.IsSolved) continue;                        // no quest is done here: its enemies drop a key or light a dungeon's gate
            Scene.Place($"{room.FindAbove<RoomPlan>()!.Name}/{room.Name}");      // its middle, which in two rooms is water
            Game.RunUntil(() =>
            {
                if (LayerManager.Instance.LayerCount > 0 && Clock.Frame % 20 == 0) Game.Press("F");
                return Ask("hunt.enemies") == "7";
            }, 25);
            foreach (var enemy in SpawnerManager.SpawnedEnemies.Where(enemy => enemy is Enemy_VovOza_Melee_Small))
                Assert.True(enemy.VerifyPathIsValid(enemy.Position) == PathStatus.Complete, $"{room.Name}: nobody can stand at {enemy.Position}");
            Scene.WaitForControl();
        }
    }

    [Fact]
    public void A_saved_hunt_with_an_unknown_enemy_lets_the_hero_out_again()
    {
        string id = CHALLENGE_ROOMS_IDS_PER_AREA_PER_REGION[0][0].RoomIds[0];
        State.UpdateObjectProgression(id, true);
        State.AddQuest(new(Quest("C11_Hunt")));
        State.bountyDate = new(2099, 1, 1);
        State.bountyInfos = new() { sceneName = "1_1", challengeRoomProgressionId = id, minionEnemyDatas = [new() { enemyIndex = 99 }] };
        Scene.GoTo("1_1");
        var room = Game.FindAll<Puzzle_ChallengeRoom>().Find(BountyController.Instance!.HasBountyEnemy)!;
        Scene.Place($"{room.FindAbove<RoomPlan>()!.Name}/{room.Name}");
        Game.Run(5);
        Assert.Single(Game.TakeErrors());
        Assert.Equal("player", Ask("control"));
        Assert.All(room.Gates, gate => Assert.True(gate.IsOpened()));
    }

    private void Fight(Puzzle_ChallengeRoom room)
    {
        Scene.Protect();
        Scene.Place($"{room.FindAbove<RoomPlan>()!.Name}/{room.Name}");
        Game.RunUntil(() => Ask("hunt.enemies") == "6", 15);
        Scene.WaitForControl();
        var leader = Game.Find<BountyModificator>().Find<AbstractEnemy>()!;
        var parts = leader.Find<vorel.Corvane.Effects.ShaderEffectCentral>()!.Renderers;
        Assert.Contains(parts, part => part.Values.Green is not null);
        BountyManager.Instance.ShowEndHuntMessage();             // its day ends in the middle of the fight
        Game.Run(2);
        Defeat(() => leader.BountyModificator ? [leader] : []);
        Assert.Equal(QuestStates.Failed, HuntState);
        Assert.All(parts, part => Assert.Equal(default, part.Values));
        Assert.DoesNotContain(room.Gates, gate => gate.IsOpen);
        Defeat(() => [.. SpawnerManager.SpawnedEnemies.Where(enemy => enemy.GetType() == leader.GetType())]);
        Assert.All(room.Gates, gate => Assert.True(gate.IsOpen));
        ReadAll();
        State.ActiveQuestProgresses.Clear();
    }

    /// <summary>Shields take a blow each, and the leader's death brings banners.</summary>
    private void Defeat(Func<AbstractEnemy[]> left) => Game.RunUntil(() =>
    {
        if (LayerManager.Instance.LayerCount > 0) Game.Press("F");
        else if (Clock.Frame % 10 == 0) Array.ForEach(left(), enemy => enemy.Kill());
        return left().Length == 0;
    }, 40);
}

public sealed class HuntWithoutBackendTests() : ServiceTestBase("Camp")
{
    [Theory]
    [InlineData(Fault.Fails, false)]
    [InlineData(Fault.Held, false)]
    [InlineData(Fault.Held, true)]
    public void Without_the_date_no_hunt_is_given_and_play_goes_on(Fault fault, bool answersInNextScene)
    {
        var board = Game.Find<QuestGiver_BountyBoard>();
        foreach (string quest in (string[])["B6_Stain", "B4a_Hum"]) Game.World.State.Do($"quest {quest} completed");
        Game.RunUntil(() => board.CanGiveQuest && OnScreenController.IsShowing, 10);
        Game.Run(1);
        Backend.Fault = fault;
        Assert.True(board.TryPlayerInteracted());
        if (answersInNextScene)
        {
            Game.World.GoTo("1_1");
            Backend.Release();
        }
        Game.Run(ServiceRequest.TIMEOUT + 1);
        Assert.False(BountyManager.IsPlayerOnHunt || board && board.CanGiveQuest);
        Assert.Equal(("player", null), (Game.World.State.Find("control")?.ToString(), GameStateManager.ActiveGameState!.bountyInfos));
    }
}
