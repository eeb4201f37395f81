using vorel.Corvane.Props;
using static BalloonStatesData;

namespace Corvane.Game.Tests.Quests;

public sealed class PeopleTests() : QuestFixture("Camp")
{
    private void Enter(string scene)
    {
        Game.World.GoTo(scene);
        Do("peace");
        Game.Run(1.5f);
        ReadAll();
        Game.RunUntil(() => OnScreenController.IsShowing, 10);
    }

    private string TalkTo(string who)
    {
        Scene.Place(who, 0, -70);
        Game.Run(1.3f);
        Game.Press("TALK");
        return ReadAll();
    }

    private StateNames BalloonOf(string who) => PlayDeeds.FindObject(who).FindBelow<Balloon>()!.ShownState;

    [Fact]
    public void The_hero_faces_whom_he_talks_with_wherever_the_mouse_was_left()
    {
        Scene.Place("the square/smith", -130, -30);
        Game.Run(1.3f);
        Game.Hands.Point(100, 540);
        Game.Run(0.5f);
        Assert.True(Scene.Hero.CurrentLookingDirection.HasFlag(Direction.West));
        Game.Press("TALK");
        Game.RunUntil(() => DialogManager.IsDialogHappening, 2);
        Game.Hands.Point(100, 300);
        Game.Run(1);
        Assert.True(Scene.Hero.CurrentLookingDirection.HasFlag(Direction.East));
    }

    [Theory]
    [InlineData(110, 120, true)]
    [InlineData(120, 110, false)]
    public void Of_a_person_and_a_poster_the_nearer_one_is_meant(float toPerson, float toPoster, bool isPerson)
    {
        Scene.Place("the square/poster of the diver", 0, -70);
        var (girl, poster) = (Game.Find("girl"), Game.Find("poster of the diver"));
        (girl.Position, poster.Position) = (Scene.Hero.Position + new Vector3(toPerson, 0, 0), Scene.Hero.Position - new Vector3(toPoster, 0, 0));
        Game.Run(1.3f);
        Assert.Equal((isPerson, !isPerson), (girl.Find<InteractableHighlighter>()!.IsApplied, poster.Find<InteractableHighlighter>()!.IsApplied));
    }

    [Fact]
    public void A_task_comes_before_the_next_quest_which_follows_by_itself_and_small_talk_comes_last()
    {
        Do("quest B2b_ShowEmber running");
        Assert.Equal(StateNames.CompleteQuest, BalloonOf("the square/smith"));
        string seen = TalkTo("the square/smith");
        Assert.StartsWith("Q_B_2_1_SHOW_EMBER_TALK_TASK_1", seen);
        Assert.Matches("Item_Coin_1, Q_B_3_0_SWORDFISH_TALK_GIVE_1, Q_B_3_0_SWORDFISH_TALK_GIVE_2, .*card$", seen);
        Game.Run(1.3f);
        Game.Press("TALK");
        Game.Run(0.3f);
        Assert.Equal("Q_B_3_0_SWORDFISH_TALK_RUNN", Ask("dialog.line"));
    }

    [Fact]
    public void What_is_destroyed_before_anybody_asks_for_it_counts_on_the_same_visit()
    {
        Completed("B5_Soap");
        Enter("1_3");
        Scene.Place("the stump with a tenant/note about worms", 0, -70);
        Scene.Strike("the stump with a tenant/rock that came back", Interactors.BrokenRockInteractor);
        Assert.EndsWith("card, Item_Coin_1, Quest complete!", TalkTo("the stump with a tenant/note about worms"));
        Assert.Equal(QuestStates.Completed, Quest("B7_Note").GetQuestState());

        Enter("1_4");
        Scene.Place("the upper fall/east ring");
        for (int cut = 0; cut < 3; cut++) Scene.Strike("the upper fall/bamboo-quest 1", Interactors.CutBambooInteractor);
        Scene.Place("the cage/float", 0, -90);
        Game.Run(2);
        QuestSystemManager.StartQuest(Quest("B10_Bamboo"));
        Assert.Equal("2", Ask("quests.all[B10_Bamboo].progress[0]"));                // its neighbour falls, too
    }

    [Fact]
    public void Who_brought_Puff_home_without_a_saw_finds_the_portal_that_he_is_sent_to()
    {
        Completed("B9b_PuffHome", "G1_OneMinutePlease");
        Assert.Contains("Lure_Saw", TalkTo("the square/task master"));
        Enter("1_4");
        Game.RunUntil(() => PlayDeeds.FindObject("the bamboo bank/pot with teeth").Active, 10);
    }

    [Fact]
    public void A_merchant_tells_of_new_recipes()
    {
        const string SMITH = "the square/smith";
        Completed("B3_Swordfish", "B4a_Hum");
        var (knife, smith) = (Item("Weapon_ShortSword_Tier2"), Scene.Get<NPC_SwordMerchant>(SMITH));
        StateNames Shown()
        {
            smith.UpdateBalloon();
            return BalloonOf(SMITH);
        }

        State.WeaponStore.Clear();
        var before = Shown();
        State.AddToShop(new(knife, 1), smith.StoreType);
        var brandNew = Shown();
        State.MarkAsSeenInShop(knife, smith.StoreType);
        var known = Shown();
        State.RemoveFromShop(knife, 1, smith.StoreType);
        Assert.Equal([StateNames.StoreNormal, StateNames.StoreWithUpdates, StateNames.StoreNormal, StateNames.StoreNormal], [before, brandNew, known, Shown()]);
    }

    [Fact]
    public void The_enchanter_has_a_store_and_its_balloon_once_her_quest_is_done()
    {
        const string ENCHANTER = "the market on stilts/lady with the jellyfish";
        (bool HasBalloon, bool Sells) Visit()
        {
            bool hasBalloon = BalloonOf(ENCHANTER) is StateNames.StoreNormal or StateNames.StoreWithUpdates;
            TalkTo(ENCHANTER);
            Game.Run(0.5f);
            return (hasBalloon, MenuView.Instance.IsOpen);
        }

        Enter("City");
        var before = Visit();
        Completed("B8_GemsWithFins");
        Game.Run(0.1f);
        Assert.Equal([(false, false), (true, true)], [before, Visit()]);
    }

    [Fact]
    public void What_is_collected_for_somebody_is_paid_when_he_gets_it()
    {
        const string DIVER = "the square/diver";
        Completed("B3_Swordfish", "B4a_Hum");
        Do("quest B15_Hose running");
        Assert.Equal("Q_B_15_0_HOSE_TALK_RUNN", TalkTo(DIVER));
        Do("receive Material_Rope 9");
        Assert.Equal("Getting there!", ReadAll());
        Assert.Equal((0, StateNames.CompleteQuest), (State.Money, BalloonOf(DIVER)));
        InventoryManager.LoseItem(Item("Material_Rope"), 9);     // sold again
        Assert.NotEqual(StateNames.CompleteQuest, BalloonOf(DIVER));
        Assert.Equal("0", Ask("quests.all[B15_Hose].progress[0]"));
        Assert.Equal((0, "Q_B_15_0_HOSE_TALK_RUNN"), (State.Money, TalkTo(DIVER)));
        Do("receive Material_Rope 9");
        ReadAll();
        Assert.Equal("Q_B_15_0_HOSE_TALK_TASK_1, Item_Coin_1, Quest complete!", TalkTo(DIVER));
        Assert.Equal((110, 1), (State.Money, InventoryManager.AmountOfItem(Item("Material_Rope"))));
    }

    [Fact]
    public void Conversations_of_running_quests_take_turns_and_later_lines_replace_the_own_ones()
    {
        Assert.StartsWith("NPC_MASTER_IDLE_1, NPC_MASTER_IDLE_2", TalkTo("the square/master"));
        Do("quest B1_LowWater running");
        Do("quest B12a_Boot running");
        const string FIRST = "Q_B_1_0_LOW_WATER_TALK_RUNN", SECOND = "Q_B_12_0_BOOT_TALK_RUNN";
        Assert.Equal([FIRST, SECOND, FIRST], [TalkTo("the square/master"), TalkTo("the square/master"), TalkTo("the square/master")]);
        Completed("B12a_Boot", "C1_Crossing");
        Assert.Equal("NPC_MASTER_AFTER_1", TalkTo("the square/master"));
    }

    [Fact]
    public void The_minimap_marks_whom_a_quest_names_in_rooms_that_sleep_but_not_where_he_has_left()
    {
        Do("quest C1_Crossing running");
        Enter("City");
        Assert.Equal("quest-main-on", Ask("minimap.icons[captain].mark"));
        Enter("Camp");
        Assert.Equal("", Ask("minimap.icons[captain].mark"));
    }

    [Theory]
    [InlineData("B3_Swordfish", "Camp: diver; City: pump of the diver")]
    [InlineData("C1_Crossing", "City: diver")]
    [InlineData("C9_KingOfMud", "City: pump of the diver; 3_1: diver")]
    [InlineData("D4_Goldfish", "City: pump of the diver; 4_1: diver")]
    [InlineData("E2_FourthKey", "City: pump of the diver")]              // he is before his door, and then behind it
    [InlineData("E4_Tomorrow", "Camp: diver, wet; City: pump of the diver")]
    public void Diver_is_in_one_place_at_a_time_and_answers_where_an_errand_for_him_is_marked(string told, string place)
    {
        Completed("B4a_Hum", told);
        Do("quest B15_Hose running");
        string[] places = ["Camp: diver", "Camp: diver, wet", "City: diver", "City: pump of the diver", "3_1: diver", "3_1: pump of the diver", "4_1: diver", "4_1: pump of the diver"];
        Assert.Equal(place, string.Join("; ", places.Where(candidate =>
        {
            Enter(candidate.Split(": ")[0]);
            return Ask($"minimap.icons[{candidate.Split(": ")[1]}].mark").StartsWith("quest-side", StringComparison.Ordinal);
        })));
    }

    [Theory]
    [InlineData("0 0 1 0")]
    [InlineData("1 1 1 0")]
    public void The_minimap_marks_the_exit_to_a_task_whether_it_is_done_or_not(string read)
    {
        Do("quest B1_LowWater running");
        State.ActiveQuestProgresses.Find(progress => progress.Data == Quest("B1_LowWater"))!.ProgressPerTask = Array.ConvertAll(read.Split(' '), int.Parse);
        Game.World.GoTo("1_3");
        Game.Run(3);
        Assert.Matches("from the hill[^}]+quest-main", Ask("minimap.icons"));
    }

    [Fact]
    public void The_minimap_marks_enemies_whose_class_drops_what_a_quest_wants()
    {
        Do("quest C10_Boots running");
        Game.World.GoTo("2_2");
        Game.Run(3);
        Assert.StartsWith("quest-", Ask("minimap.icons[deck hand].mark"));
    }

    [Fact]
    public void People_come_at_once_and_go_when_their_room_wakes_again()
    {
        string Present() => string.Join(" ", ((string[])["fisherman", "diver", "ferry"]).Where(who => PlayDeeds.FindObject($"the square/{who}").Active));
        Assert.Equal("diver", Present());
        Completed("B5_Soap", "C1_Crossing");
        Assert.Equal("fisherman diver ferry", Present());
        Assert.StartsWith("NPC_FISHERMAN_IDLE_1", TalkTo("the square/fisherman"));
        Enter("Camp");
        Assert.Equal("fisherman ferry", Present());
    }

    [Theory]
    [InlineData("A8_OwnHook", false)]
    [InlineData("B18_SuitsYou", true)]
    public void A_store_opens_after_the_dialog_once_its_quest_is_done(string completed, bool opens)
    {
        Completed(completed);
        TalkTo("the square/armourer");
        Assert.Equal(opens, MenuView.Instance.IsOpen);
    }

    [Fact]
    public void The_task_master_introduces_herself_once_and_names_the_area_of_the_portal()
    {
        Completed("B6_Stain", "B4a_Hum");
        Assert.Equal("Q_G_0_0_INTRO_1, Q_G_0_0_INTRO_2, Q_G_0_0_PRE_QUEST, Q_G_1_0_ONE_MINUTE_PLEASE_TALK_GIVE_1, Q_G_0_0_POST_QUEST, card", TalkTo("the square/task master"));
        Game.Run(1.3f);
        Game.Press("TALK");
        Game.Run(0.3f);
        Assert.Contains("Hook Hill", Ask("texts[speech].text"));
        ReadAll();
        Completed("G1_OneMinutePlease");
        Assert.Equal("Q_G_0_0_BLOCKED", TalkTo("the square/task master"));
    }

    [Fact]
    public void Who_is_to_speak_first_does_so_once_while_his_quest_runs_and_its_end_can_change_the_scene()
    {
        bool IsSpokenTo()
        {
            Scene.Place("water/whirlpool", 0, -300);
            Game.Run(1.5f);
            Scene.Place("water/sentry", 0, -70);
            Game.Run(1.5f);
            return ReadAll().Contains("NPC_SOLDIER_");
        }

        Enter("gallery things");
        Assert.False(IsSpokenTo());
        Do("quest B1_LowWater running");
        Assert.Equal((true, false), (IsSpokenTo(), IsSpokenTo()));
        Completed("B1_LowWater");
        Game.RunUntil(() => Game.World.SceneName == "1_1", 10);
    }

    [Fact]
    public void The_ferryman_leaves_after_his_task_without_asking()
    {
        Completed("B6_Stain", "B4a_Hum");
        Do("quest C3b_Letters running");
        Enter("2_3");
        string room = Game.World.Find<NPC_Ferryman_BossTransport>()!.Object.Parent!.Name;
        Assert.Contains("Item_Upgrade_Piece_Life", TalkTo($"{room}/ferryman"));
        Game.RunUntil(() => Game.World.SceneName == "2_3_1", 10);
        Game.RunUntil(() => Ask("control") == "player", 10);
    }

    [Fact]
    public void A_mark_is_read_once_and_a_place_counts_only_while_its_quest_runs()
    {
        Completed("B6_Stain", "B4a_Hum");
        Do("quest B1_LowWater running");
        Enter("1_4");
        string mark = $"{Game.Find("tide mark").Parent!.Name}/tide mark", place = $"{Game.Find("across to Puff").Parent!.Name}/across to Puff";
        Assert.StartsWith("Q_B_1_0_LOW_WATER_TALK_TASK_4_1", TalkTo(mark));
        Assert.Equal(("", false), (TalkTo(mark), PlayDeeds.FindObject(mark).Child("shine")!.Active));
        Scene.Place(place);
        Assert.Equal(QuestStates.Available, Quest("B9a_Puff").GetQuestState());
        Do("quest B9a_Puff running");
        Scene.Place(mark);
        Scene.Place(place);
        Game.Run(0.1f);
        Assert.Equal(QuestStates.Completed, Quest("B9a_Puff").GetQuestState());
    }

    [Fact]
    public void A_thing_that_a_quest_is_about_says_only_that()
    {
        Completed("B6_Stain", "B12a_Boot");
        Do("give Quest_Boot 1");
        Enter("1_2");
        Do("quest B12b_Foot running");
        string told = TalkTo("the lady with the jellyfish/foot in the sand");
        Assert.StartsWith("Q_B_12_1_FOOT_TALK_TASK_1", told);
        Assert.DoesNotContain("SCENE_FOOT", told);
    }

    [Theory]
    [InlineData(LastInputOrigin.eInputOrigin.Touch)]
    [InlineData(LastInputOrigin.eInputOrigin.Mouse)]
    public void Fingers_talk_with_the_button_of_the_prompt_and_a_click_on_its_text_is_a_blow(LastInputOrigin.eInputOrigin device)
    {
        bool isTouch = device == LastInputOrigin.eInputOrigin.Touch;
        LastInputOrigin.Instance.SetLastInput(device);
        Scene.Place("the square/smith", -130, -60);
        Game.Run(1.3f);
        if (isTouch) Game.Hands.Touch(1505, 774);
        else Game.Click(960, 968);
        Game.Run(0.1f);
        Assert.Equal(!isTouch, Scene.Hero.StateMachine.CurrentState is AbstractVudOverState_Attacking);
        Game.Hands.LiftFinger();
        Game.Run(0.5f);
        Assert.Equal(isTouch, DialogManager.IsDialogHappening);
    }

    [Fact]
    public void What_can_no_longer_be_used_leaves_the_prompt_to_its_neighbour()
    {
        Scene.Place("the square/poster of the diver", 0, -70);
        var poster = Game.Find("poster of the diver");
        Game.Find("girl").Position = Scene.Hero.Position + new Vector3(100, 0, 0);
        Game.Run(1.3f);
        var prompt = ControllerHUD.Instance.Subtitles.Holder;
        float shown = prompt.AnchoredPosition.Y;
        poster.Find<InteractableGameObject>()!.RemoveInteraction();
        Game.Run(0.5f);
        Assert.Equal(shown, prompt.AnchoredPosition.Y);
        Game.Find("girl").FindBelow<InteractableGameObject>()!.RemoveInteraction();
        Assert.True(prompt.AnchoredPosition.Y < shown);
    }

    [Fact]
    public void A_rude_sign_stands_from_the_beginning_of_its_quest_and_is_silent_once_it_is_cut()
    {
        Completed("C1_Crossing", "B4a_Hum");
        Enter("2_1");
        string room = Game.World.Find<NPC_Ferryman>()!.Object.Parent!.Name, sign = $"{room}/rude sign";
        TalkTo($"{room}/ferryman");
        Assert.Equal("NPC_SIGN1_IDLE_1", TalkTo(sign));
        for (int i = 0; i < 3; i++) Scene.Strike(sign, Interactors.CutPropInteractor);
        Game.RunUntil(() => !QuestSystemManager.IsShowing, 5);
        Assert.Equal(("1", ""), (Ask("quests.all[C2a_ThreeSigns].progress[0]"), TalkTo(sign)));
        Scene.Reload();
        Assert.True(Scene.Get<BaseGroundProp>(sign).GetIsDestroyed());       // though the quest goes on
    }
}
