using Corvane.Game.Tests.Levels;
using static QuestStatus;

namespace Corvane.Game.Tests.Quests;

/// <summary>A real scene with a player who reads all that is shown, and notes it.</summary>
public abstract class QuestFixture : IDisposable
{
    protected QuestFixture(string scene)
    {
        Scene = new(scene);
        Do("peace");
    }

    protected PlayedScene Scene { get; }
    protected HeadlessGame Game => Scene.Game;
    protected static GameState State => GameStateManager.ActiveGameState!;

    public void Dispose()
    {
        Scene.Dispose();
        GC.SuppressFinalize(this);
    }

    protected QuestData Quest(string name) => Game.World.Content.Asset<QuestData>(name);
    protected AbstractItem Item(string name) => Game.World.Content.Asset<AbstractItem>(name);
    protected string Ask(string path) => Game.World.State.Find(path)?.ToString() ?? "";
    protected void Do(string deed) => Game.World.State.Do(deed);

    protected void Completed(params string[] quests)
    {
        foreach (string quest in quests) Do($"quest {quest} completed");
    }

    /// <summary>All that can be told up to now is told, and what begins by itself has begun.</summary>
    protected void Settle()
    {
        QuestSystemManager.RunQuestUpdatedSequence();
        ReadAll();
    }

    /// <summary>Dialog lines, cards, item windows and statuses in the order in which they came.</summary>
    protected string ReadAll()
    {
        var seen = new List<string>();
        var window = ControllerHUD.Instance.ItemPopup.NewItem;
        for (int frame = 0; QuestSystemManager.IsSequenceRunning || IsShowing || DialogManager.IsDialogHappening; frame++)
        {
            Assert.True(frame < 6000, $"stuck after: {string.Join(", ", seen)}");
            string shown = Ask("layers[0].name") switch
            {
                "NewQuestView" => "card",
                "NewItemView" => window.Item.Name,
                "DialogView" => Ask("dialog.paused") == "true" ? "" : Ask("dialog.line"),
                _ => Ask("texts[quest-status].text"),
            };
            if (shown != "" && (seen.Count == 0 || seen[^1] != shown)) seen.Add(shown);
            if (frame % 10 == 9 && LayerManager.Instance.LayerCount > 0) Game.Press("F");
            else Game.Step();
        }
        return string.Join(", ", seen);
    }
}

public sealed class QuestSystemTests() : QuestFixture("1_1")
{
    private const string PAID = "Item_SpecialCoin, Quest complete!, card";       // the next quest begins by itself

    [Fact]
    public void A_quest_that_is_satisfied_at_its_start_shows_card_reward_and_banner_and_ends_once()
    {
        Completed("E1_DryFeet");
        Do("give Key_Desert 1");
        QuestSystemManager.StartQuest(Quest("E2_FourthKey"));
        Assert.Equal($"card, {PAID}", ReadAll());
        Assert.Equal((6, 1), (State.SpecialCoin, State.CompletedQuests.FindAll(quest => quest.Name == "E2_FourthKey").Count));
    }

    [Fact]
    public void A_satisfied_quest_ends_also_when_the_game_was_left_before_its_card()
    {
        Completed("E1_DryFeet");
        Do("give Key_Desert 1");
        QuestSystemManager.StartQuest(Quest("E2_FourthKey"));
        var names = Enum.GetValues<GameStateManager.SaveNames>();
        GameStateManager.AssignGameState(names.ToDictionary(name => name, name => GameStateManager.GetSaveSate<AbstractGameState>(name)!));
        Game.World.GoTo("1_1");
        Assert.Equal((PAID, 6), (ReadAll(), State.SpecialCoin));
    }

    [Fact]
    public void A_quest_that_is_finished_while_its_card_waits_is_rewarded_once()
    {
        Completed("E1_DryFeet");
        QuestStatus.Instance.AddNewStatus(new(Quest("B3_Swordfish")), QuestStatusTypes.QUEST_UPDATED);
        QuestSystemManager.StartQuest(Quest("E2_FourthKey"));
        Game.Run(0.5f);
        Do("receive Key_Desert 1");
        Assert.EndsWith($"card, {PAID}", ReadAll());
        Assert.Equal(6, State.SpecialCoin);
    }

    [Fact]
    public void Collect_tasks_count_the_bag_and_a_chain_ends_without_a_banner_and_goes_on_by_itself()
    {
        Completed("A8_OwnHook");
        Do("give Material_Driftwood 1");
        QuestSystemManager.StartQuest(Quest("B2a_Pointed"));
        ReadAll();
        Do("receive Material_Driftwood 1");
        Assert.Equal(("", "2"), (ReadAll(), Ask("quests.all[B2a_Pointed].progress[0]")));
        Do("receive Material_Driftwood 5");
        Assert.Equal(("Getting there!", "3"), (ReadAll(), Ask("quests.all[B2a_Pointed].progress[0]")));
        Do("receive Material_Rope 2");
        Assert.Equal(("Getting there!", "Running", "B2b_ShowEmber"), (ReadAll(), Ask("quests.all[B2b_ShowEmber].state"), Ask("quests.tracked")));
    }

    [Fact]
    public void What_one_quest_takes_another_no_longer_has()
    {
        Completed("A8_OwnHook");
        Do("give Material_Rope 8");
        QuestSystemManager.StartQuest(Quest("B2a_Pointed"));
        Assert.Equal("2", Ask("quests.all[B2a_Pointed].progress[1]"));
        State.AddQuest(new(Quest("B15_Hose"), [8, 0]));
        QuestSystemManager.IncrementTask(State.ActiveQuestProgresses[^1], Quest("B15_Hose").Tasks[1]);
        Assert.Equal((QuestStates.Completed, "0"), (Quest("B15_Hose").GetQuestState(), Ask("quests.all[B2a_Pointed].progress[1]")));
    }

    [Fact]
    public void What_was_handed_over_is_neither_asked_for_again_nor_given_back()
    {
        var (boots, shells) = (Quest("C10_Boots"), Item("Material_CrabShell"));
        Do("give Material_CrabShell 5");
        State.AddQuest(new(boots, [4, 0, 0]));
        QuestSystemManager.IncrementTask(State.ActiveQuestProgresses[^1], boots.Tasks[2]);
        InventoryManager.LoseItem(shells, 1);
        Scene.Reload();
        Assert.Equal((0, "4"), (InventoryManager.AmountOfItem(shells), Ask("quests.all[C10_Boots].progress[0]")));
    }

    [Fact]
    public void A_failed_quest_takes_its_gifts_back_and_can_start_again()
    {
        Completed("B3_Swordfish", "B4a_Hum");
        QuestSystemManager.StartQuest(Quest("B5_Soap"));
        QuestSystemManager.FailQuest(State.ActiveQuestProgresses[0]);
        Assert.Equal((QuestStates.Failed, 0), (Quest("B5_Soap").GetQuestState(), InventoryManager.AmountOfItem(Item("Quest_Soap"))));
        QuestSystemManager.StartQuest(Quest("B5_Soap"));
        Assert.Equal(QuestStates.Running, Quest("B5_Soap").GetQuestState());
    }

    [Fact]
    public void Stronger_gems_take_the_place_of_weaker_ones()
    {
        Completed("B8_GemsWithFins", "C1_Crossing");
        Assert.Equal([2, 2, 2, 2, 2], State.EnchantmentStore.FindAll(offer => offer.Amount > 0).ConvertAll(offer => ((Item_Enchantment)offer.Item).Level));
    }

    [Fact]
    public void An_automatic_quest_asks_once_and_a_scene_load_loses_neither_it_nor_a_reward()
    {
        Completed("B3_Swordfish");
        QuestSystemManager.BeginAutomaticQuests();
        QuestSystemManager.EnqueueItem(new(Item("Material_Rope"), 1), null);
        QuestSystemManager.EnqueueItem(new(Item("Quest_Soap"), 1), null);
        QuestSystemManager.RunQuestUpdatedSequence();
        Game.Run(0.5f);
        LoadingManager.LoadAnotherScene("1_2");
        Game.RunUntil(() => !LoadingManager.IsBusy, 5);
        string seen = ReadAll();
        Assert.Equal((1, 1, 1, 0), (Count("Quest_Soap"), Count("Q_B_4_1_HUM_TALK_GIVE_1"), Count("card"), Count("Material_Rope")));
        Assert.False(PhysicsPauseManager.Instance.IsPaused);

        int Count(string what) => seen.Split(what).Length - 1;
    }

    [Theory]
    [InlineData("1_1", "", 1)]
    [InlineData("Tutorial", "", 0)]
    [InlineData("1_1", "B2a_Pointed", 1)]                                // a quest begins at the end of the first sequence: only its own saves
    public void A_sequence_saves_once_at_its_end(string scene, string completed, int saves)
    {
        GameStateManager.AssignGameState(GameStateManager.NewGame(1));
        Game.World.GoTo(scene);
        Game.Run(4);
        ReadAll();
        if (completed != "") Completed(completed);
        int files = 0;
        GameStateManager.EvtBeganSave += () => files++;
        State.HasChanged = true;
        Settle();
        Game.Run(0.1f);
        Assert.Equal((2 * saves, completed == "" ? 0 : 1), (files, State.ActiveQuestProgresses.Count));          // each save writes the game and its time
    }

    [Fact]
    public void The_card_pauses_the_game_and_leaves_a_moment_after_its_button_is_pressed()
    {
        Completed("A8_OwnHook");
        QuestSystemManager.StartQuest(Quest("B1_LowWater"));
        Game.Run(0.2f);
        Game.Press("COMMIT");                                            // too early
        Game.Run(1);
        Assert.True(PhysicsPauseManager.Instance.IsPaused);
        Game.Press("COMMIT");
        Assert.InRange(Scene.TimeUntil(() => !NewQuestView.Instance.IsOpen), 0.2f, 0.28f);
        Assert.False(PhysicsPauseManager.Instance.IsPaused);
    }

    [Fact]
    public void News_close_the_menu_and_come_at_once_in_a_locked_fight_too()
    {
        Completed("A8_OwnHook");
        Game.Press("PAUSE");
        Game.Run(0.5f);
        QuestSystemManager.StartQuest(Quest("B1_LowWater"));
        Game.RunUntil(() => NewQuestView.Instance.IsOpen, 1);
        Assert.False(MenuView.Instance.IsOpen);
        ReadAll();

        var arena = Game.World.NewObject("arena");
        arena.Position = Scene.Hero.Position;
        Fight.BeginIn(arena);
        QuestSystemManager.EnqueueItem(new(Item("Material_Rope"), 1), progress: null);
        QuestSystemManager.RunQuestUpdatedSequence();
        Game.RunUntil(() => Ask("layers[0].name") == "NewItemView", 0.2f);
    }

    [Fact]
    public void A_card_that_waits_for_a_banner_leaves_the_travel_page_to_the_player()
    {
        Scene.MakeCardWaitForBanner();
        Game.Run(0.5f);
        ControllerHUD.Instance.OpenWaypointMenu(null);
        Game.Run(3);
        Assert.Equal((true, false), (MenuView.Instance.IsOpen, NewQuestView.Instance.IsOpen));
        MenuView.Instance.CloseMenu(false);
        Game.RunUntil(() => NewQuestView.Instance.IsOpen, 3);
    }

    [Fact]
    public void Statuses_follow_each_other_while_the_tracker_stands_aside_and_a_menu_stops_their_clock()
    {
        Do("quest B1_LowWater running");
        Do("quest B10_Bamboo running");
        var ended = State.ActiveQuestProgresses[0];
        State.CompleteQuest(ended);
        for (int i = 0; i < 3; i++) QuestStatus.Instance.AddNewStatus(ended, QuestStatusTypes.QUEST_FINISHED);
        CanvasGroup name = Game.Find("quest-name").Parent!.Find<CanvasGroup>()!, status = Game.Find("quest-ribbon").Find<CanvasGroup>()!;
        Assert.InRange(Scene.TimeUntil(() => name.Alpha > 0), 0.3f, 0.35f);
        Assert.InRange(Scene.TimeUntil(() => status.Alpha > 0), 0.48f, 0.52f);
        Game.Press("PAUSE");
        Game.Run(3);
        Assert.False(QuestStatus.Instance.Find<Camera>()!.Enabled);
        MenuView.Instance.CloseMenu(false);
        Assert.InRange(Scene.TimeUntil(() => Ask("tracker.inSight") == "true"), 5.4f, 5.9f);
        Assert.Equal((false, "B10_Bamboo"), (IsShowing, Ask("quests.tracked")));
    }

    [Fact]
    public void The_tracker_comes_back_with_the_last_who_needed_its_place()
    {
        foreach (string quest in (string[])["B1_LowWater", "B2a_Pointed"]) Do($"quest {quest} running");
        var tracker = QuestTracker.Instance;
        Game.RunUntil(() => Ask("tracker.inSight") == "true", 1);
        SceneObject card = Game.World.NewObject("card"), lesson = Game.World.NewObject("lesson");
        tracker.HideFor(card);
        tracker.HideFor(lesson);
        Game.Press("PAUSE");
        Game.Run(1);
        MenuView.Instance.CloseMenu(false);                              // the HUD comes back, and another quest is tracked
        tracker.TrackQuest(State.ActiveQuestProgresses[1]);
        tracker.ShowFor(lesson);
        Game.Run(1);
        Assert.Equal("false", Ask("tracker.inSight"));
        card.Destroy();
        Game.RunUntil(() => Ask("tracker.inSight") == "true", 0.1f);
    }

    [Theory]
    [InlineData("B10_Bamboo", false, true, "B10_Bamboo")]
    [InlineData("B10_Bamboo", false, false, "B1_LowWater")]              // the player has switched that off
    [InlineData("B10_Bamboo", true, true, "B2a_Pointed")]               // after an end, the oldest
    [InlineData("B1_LowWater", true, false, "B2a_Pointed")]
    public void The_tracker_turns_to_what_has_changed(string changed, bool hasEnded, bool updatesItself, string tracked)
    {
        foreach (string quest in (string[])["B2a_Pointed", "B1_LowWater", "B10_Bamboo"]) Do($"quest {quest} running");
        GameStateManager.ActiveGameStateConfig!.SetTrackerAutoUpdate(updatesItself);
        QuestTracker.Instance.TrackQuest(State.ActiveQuestProgresses[1]);
        var progress = State.ActiveQuestProgresses.Find(progress => progress.Data == Quest(changed))!;
        if (hasEnded) State.CompleteQuest(progress);
        QuestStatus.Instance.AddNewStatus(progress, hasEnded ? QuestStatusTypes.QUEST_FINISHED : QuestStatusTypes.QUEST_UPDATED);
        Game.Run(3);
        Assert.Equal(tracked, Ask("quests.tracked"));
    }

    [Fact]
    public void The_tracker_leafs_through_the_quests_and_stays_away_when_the_player_has_put_it_away()
    {
        foreach (string quest in (string[])["B1_LowWater", "B1b_KindWord", "B10_Bamboo"]) Do($"quest {quest} running");
        string After(string key)
        {
            Game.Press(key);
            Game.Run(0.5f);
            return $"{Ask("quests.tracked")} {Ask("tracker.inSight")}";
        }
        Assert.Equal("B1_LowWater true", After("ARROW_LEFT"));           // locked until its lesson
        QuestTracker.Instance.SetLock(false, false);
        Assert.Equal(["B10_Bamboo true", "B1_LowWater true", "B1_LowWater false"], [After("ARROW_UP"), After("ARROW_DOWN"), After("ARROW_LEFT")]);
        QuestTracker.Instance.SetLock(true, true);                       // by a lesson that the change of scenes cuts off
        Scene.Reload();
        Assert.Equal(("false", "B1_LowWater true"), (Ask("tracker.inSight"), After("ARROW_RIGHT")));
    }
}
