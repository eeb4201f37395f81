using Corvane.Game.Tests.Levels;

namespace Corvane.Game.Tests.Quests;

public sealed class LessonTests
{
    private static QuestData Quest(string name) => World.Current.Content.Asset<QuestData>(name);
    private static bool IsAsking => TimeScalePauseManager.Instance.IsPaused;

    private static void ReadUntil(PlayedScene scene, Func<bool> isSo)
    {
        for (int presses = 0; presses < 200 && !isSo(); presses++)
        {
            if (DialogManager.IsDialogHappening) DialogManager.DialogView.OnButtonClick();
            scene.Game.Run(0.1f);
        }
        Assert.True(isSo());
    }

    /// <summary>A game that was left in the middle of this quest is continued, and the hero is back in the ring.</summary>
    private static PlayedScene ContinueInRing(string quest)
    {
        var scene = new PlayedScene("Tutorial");
        QuestSystemManager.SkipTo(Quest(quest), isCompleted: false);
        scene.Reload();
        scene.Protect();
        scene.Game.Run(1);
        scene.Place("the slug's ring/ring");
        ReadUntil(scene, () => SpawnerManager.SpawnedEnemies.Count == 1 && !scene.Hero.LockInput && OnScreenController.IsShowing);
        return scene;
    }

    [Fact]
    public void The_HUD_comes_when_the_first_quest_begins_and_not_between_the_steps_before()
    {
        using var game = GameHost.InScene("Tutorial");
        game.Run(0.1f);
        for (int frame = 0; Quest("A1_LastLesson").GetQuestState() != QuestStates.Running; frame++)
        {
            Assert.Equal((false, true), (OnScreenController.IsShowing, frame < 2000));
            if (frame % 20 == 0 && DialogManager.IsDialogHappening) game.Press("TALK");
            game.Step();
        }
    }

    [Fact]
    public void Whoever_leaves_before_the_gate_behind_the_straw_shark_has_opened_finds_it_open()
    {
        using var scene = new PlayedScene("Tutorial");
        QuestSystemManager.SkipTo(Quest("A2_Dummy"), isCompleted: true);
        scene.Reload();
        scene.Game.Run(1);
        Assert.True(scene.Get<AbstractGate>("straw shark/combo gate").IsOpened());
    }

    [Fact]
    public void Only_attacks_that_come_through_the_place_of_a_roll_count()
    {
        using var scene = ContinueInRing("A6_NotThere");
        var (trigger, counter) = (scene.Game.Find<RollTrigger>(), scene.Game.Find<CanvasRollTutorial>());
        trigger.SetTrigger(scene.Hero.Position + new Vector3(0, 0, -400));
        scene.Game.Run(0.6f);
        Assert.Equal(" 0/3", counter.Counter);

        scene.Game.RunUntil(() => scene.Game.World.Find<AttackCollider_Main>() is { } attack && attack.Find<Collider>()!.Enabled, 20);
        trigger.SetTrigger(scene.Game.Find<AttackCollider_Main>().Object.Position);
        scene.Game.Run(0.6f);
        Assert.Equal(" 1/3", counter.Counter);
    }

    [Theory]
    [InlineData(151, 40)]
    [InlineData(150, 1)]
    public void Low_life_or_a_long_wait_offers_a_skip_that_opens_the_ring(int life, float seconds)
    {
        using var scene = ContinueInRing("A6_NotThere");
        scene.Hero.CurrentLife = life;
        Assert.InRange(scene.TimeUntil(() => IsAsking, 45), seconds - 0.5f, seconds + 0.1f);
        scene.Game.Run(1);
        ConfirmationView.Instance.CallConfirm();
        scene.Game.Run(8);
        Assert.Equal(QuestStates.Running, Quest("A8_OwnHook").GetQuestState());
        Assert.True(scene.Get<AbstractGate>("the slug's ring/west gate").IsOpened());
        Assert.DoesNotContain(SpawnerManager.SpawnedEnemies, slug => !slug.IsDead);
    }

    [Theory]
    [InlineData("A6_NotThere", QuestStates.Running)]
    [InlineData("A7_YourTurn", QuestStates.Completed)]
    public void A_slug_killed_too_early_is_replaced(string quest, QuestStates expected)
    {
        using var scene = ContinueInRing(quest);
        SpawnerManager.SpawnedEnemies[0].Kill();
        scene.Game.Run(5);
        ReadUntil(scene, () => !scene.Hero.LockInput && OnScreenController.IsShowing);
        Assert.Equal(expected, Quest(quest).GetQuestState());
        Assert.Equal(expected == QuestStates.Running, SpawnerManager.SpawnedEnemies is [.., { IsDead: false }]);
    }

    [Fact]
    public void A_ring_leads_back_from_the_first_beach_but_not_past_the_lesson_of_the_hook()
    {
        using var scene = new PlayedScene("Tutorial");
        QuestSystemManager.SkipTo(Quest("A8_OwnHook"), isCompleted: false);
        scene.Reload();
        scene.Game.World.State.Do("equip Hook");
        Assert.False(GetsOverThePond());
        QuestSystemManager.SkipTo(Quest("A8_OwnHook"), isCompleted: true);
        Assert.True(GetsOverThePond());

        bool GetsOverThePond()
        {
            scene.Place("the end of the jetty/ring at the creek");
            var (beach, ring) = (scene.Hero.Position, PlayDeeds.FindObject("the end of the jetty/ring for the way back").Position);
            scene.Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish, new StateDataPack_VudOver_BufferedFishing(ring, null));
            scene.Game.Run(3);
            return scene.Hero.Position.Z > beach.Z + 300;
        }
    }

    [Fact]
    public void The_chest_with_the_first_foam_shuts_the_hero_in_with_the_dummy()
    {
        using var scene = new PlayedScene("1_1");
        scene.Place("the humming chest/energy chest", 0, -80);
        scene.Game.Run(1);
        scene.Game.Press("TALK");
        scene.Game.RunUntil(() => PlayDeeds.FindObject("the humming chest/until it has charged").Active, 5);
        Assert.Equal(0, scene.Hero.EnergyBarController.CurrentTotalEnergyBarValue);              // it still lies on the ground
    }

    [Theory]
    [InlineData("Weapon_FishingPole_Tier1")]                             // has no big blow
    [InlineData("Weapon_Polearm_Tier2")]                                 // needs more foam than the first
    public void The_first_big_wave_can_be_made_whatever_the_hero_had_in_hand(string weapon)
    {
        using var scene = new PlayedScene("1_1");
        foreach (string item in (string[])["Weapon_Sword_2_Tier1_5", weapon]) scene.Game.World.State.Do($"equip {item}");
        scene.Game.World.State.Do("give Item_Upgrade_Energy 1");
        QuestSystemManager.SkipTo(Quest("B4_HoldIt"), isCompleted: false);
        scene.Reload();
        scene.Place("the humming chest/before the bamboo");
        scene.Game.RunUntil(() => ControllerHUD.Instance.ChargeTutorial.Active, 10);
        scene.Game.Run(1);
        Assert.Equal(weapon, InventoryManager.SelectedWeapon!.Name);     // nothing holds him there
        scene.Place("the humming chest/straw shark", 110);
        scene.Game.Run(2.5f);
        scene.Game.Press("LEFT");
        scene.Game.Hold("ATTACK", 2);
        scene.Game.RunUntil(() => Quest("B4_HoldIt").GetQuestState() == QuestStates.Completed, 5);
    }

    [Fact]
    public void Nobody_comes_to_the_stream_without_the_hook()
    {
        using var scene = new PlayedScene("Tutorial");
        QuestSystemManager.SkipTo(Quest("A8_OwnHook"), isCompleted: false);
        scene.Reload();
        scene.Place("the missing bridge/after the ring");
        float wall = PlayDeeds.FindObject("the missing bridge/not without a hook").Position.X;
        scene.Game.Hands.Hold("LEFT");
        scene.Game.RunUntil(() => DialogManager.IsDialogHappening, 5);
        ReadUntil(scene, () => scene.Hero.StateMachine.CurrentState is VudOverState_AutoWalking);
        Assert.True(scene.Hero.Position.X > wall);
        scene.Game.World.State.Do("receive Hook 1");
        scene.Game.Run(2.5f);
        scene.Game.Press("COMMIT");
        scene.Game.RunUntil(() => scene.Hero.Position.X < wall, 5);
    }

    [Fact]
    public void The_hint_at_a_slug_for_the_hook_lasts_as_long_as_the_hero_is_near_and_leaves_the_stick_alone()
    {
        using var scene = new PlayedScene("1_1");
        var (hint, stick) = (ControllerHUD.Instance.HookTutorial, ControllerHUD.Instance.MobileHookStick);
        scene.Protect();
        scene.Place("driftwood/hooked slugs fly");
        Assert.Equal((true, Vector3.One), (hint.Active, stick.LocalScale));
        scene.Place("driftwood/washed up", 0, -80);
        Assert.False(hint.Active);
    }

    [Fact]
    public void The_stick_for_the_hook_comes_with_its_lesson_and_stays()
    {
        using var scene = new PlayedScene("Tutorial");
        QuestSystemManager.SkipTo(Quest("A8_OwnHook"), isCompleted: false);
        scene.Reload();
        var stick = ControllerHUD.Instance.MobileHookStick;
        Assert.False(stick.Active);
        scene.Place("the missing bridge/over the stream");
        scene.Game.RunUntil(() => stick.Active, 1);
        scene.GoTo("1_2");
        Assert.True(stick.Active);
    }

    [Fact]
    public void The_lesson_of_the_quest_log_ends_after_two_switches_and_two_toggles()
    {
        using var scene = new PlayedScene("Camp");
        foreach (string quest in (string[])["B1_LowWater", "B1b_KindWord"]) QuestSystemManager.SkipTo(Quest(quest), isCompleted: false);
        scene.Reload();
        scene.Game.RunUntil(() => ControllerHUD.Instance.Focus.TextMeshes[0].Text != "", 10);
        Assert.Equal(GameTexts.UI("TUTORIAL_QUEST_OPENMENU_MOUSE"), ControllerHUD.Instance.Focus.TextMeshes[0].Text);         // keys and mouse are one device
        scene.Game.Press("PAUSE");
        scene.Game.Run(7);
        foreach (string key in (string[])["COMMIT", "PAUSE", "ARROW_DOWN", "ARROW_UP", "ARROW_LEFT"])
        {
            scene.Game.Press(key);
            scene.Game.Run(3);
            Assert.True(scene.Hero.LockInput);
        }
        scene.Game.Press("ARROW_RIGHT");
        scene.Game.Run(3);
        Assert.Equal((false, true), (scene.Hero.LockInput, GameStateManager.ActiveGameState!.HasSeenTutorial(GameState.TutorialIDs.Quest)));
        Assert.Equal(ConfirmationView.Instance.Object, LayerManager.Instance.GetCurrentTopLayer());
    }

    /// <summary>He brings the last rope and presses on: the store opens before the banners of the quests are through, and must not wait for them.</summary>
    [Fact]
    public void Whoever_hurries_to_his_first_sword_gets_out_of_the_store_again()
    {
        using var scene = new PlayedScene("Camp");
        QuestSystemManager.SkipTo(Quest("B2a_Pointed"), isCompleted: false);
        scene.Reload();
        scene.Place("the square/smith", -130, -60);
        foreach (string deed in (string[])["receive Item_Coin_1 100", "receive Material_Driftwood 3", "receive Material_Rope 2"]) scene.Game.World.State.Do(deed);
        scene.Game.Run(0.4f);
        for (int presses = 0; presses < 40 && Quest("B3_Swordfish").GetQuestState() != QuestStates.Completed; presses++) HurryOn();
        for (int presses = 0; presses < 10 && !scene.Hero.IsFree; presses++) HurryOn();
        Assert.True(scene.Hero.IsFree);

        void HurryOn()
        {
            scene.Game.Press("TALK");
            scene.Game.Run(0.55f);
        }
    }

    /// <summary>In both languages, also while boxes and words move. Only words that fade sink back into their box.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("pt")]
    public void No_words_of_a_lesson_cover_what_its_frames_show(string language)
    {
        using var scene = new PlayedScene("Camp");
        Localization.CurrentLanguage = Localization.Parse(language);
        foreach (string quest in (string[])["B1_LowWater", "B1b_KindWord"]) QuestSystemManager.SkipTo(Quest(quest), isCompleted: false);
        scene.Reload();
        Watch(ControllerHUD.Instance.Focus, 5);
        scene.Game.Press("PAUSE");
        Watch(MenuView.Instance.TutorialOverlay, 7);
        foreach (string key in (string[])["COMMIT", "PAUSE", "ARROW_DOWN", "ARROW_UP", "ARROW_LEFT", "ARROW_RIGHT"])
        {
            scene.Game.Press(key);
            Watch(ControllerHUD.Instance.Focus, 4);
        }
        Assert.Equal(ConfirmationView.Instance.Object, LayerManager.Instance.GetCurrentTopLayer());
        scene.Game.Press("COMMIT");
        scene.Game.RunUntil(() => OnScreenController.IsShowing, 2);

        foreach (string deed in (string[])["give Material_Driftwood 3", "give Material_Rope 2", "receive Item_Coin_1 100"]) scene.Game.World.State.Do(deed);
        QuestSystemManager.SkipTo(Quest("B1b_KindWord"), isCompleted: true);
        QuestSystemManager.SkipTo(Quest("B3_Swordfish"), isCompleted: false);
        scene.Place("the square/smith", -130, -60);
        scene.Game.Press("TALK");
        ReadUntil(scene, () => MenuView.Instance.IsOpen);
        Watch(MenuView.Instance.TutorialOverlay, 7);
        scene.Game.Press("COMMIT");
        Watch(MenuView.Instance.TutorialOverlay, 2);
        Assert.Equal(4, MenuView.Instance.TutorialOverlay.Focuses.Count(box => box.Object.Active));

        void Watch(AbstractFocus overlay, float seconds)
        {
            UiText[] texts = overlay is Focus_HUD hud ? [.. overlay.TextMeshes, hud.BigText] : overlay.TextMeshes;
            for (double end = Clock.Now + seconds; Clock.Now < end; scene.Game.Step())
                foreach (var words in texts)
                    if (words is { Text: not "", VisibleCharacters: > 0, Color.A: 1 } && words.Object.ActiveInHierarchy)
                        Assert.DoesNotContain(overlay.Focuses, box => box.Object.Active && Overlap(words, box));
        }

        static bool Overlap(UiText words, UiRect box)
        {
            Vector4 edges = words.Rect!.EdgesIn(box), own = box.Edges;
            Vector2 middle = new Vector2(edges.X + edges.Z, edges.Y + edges.W) / 2, half = words.TextSize / 2 - Vector2.One;       // they slide out from its edge
            return middle.X - half.X < own.Z && own.X < middle.X + half.X && middle.Y - half.Y < own.W && own.Y < middle.Y + half.Y;
        }
    }

    [Fact]
    public void A_film_is_left_by_a_second_press_while_the_prompt_shows_and_only_once()
    {
        using var game = GameHost.InScene("End");
        game.Run(0.5f);
        var film = game.Find<CinematicController>();
        int loads = 0;
        LoadingManager.OnBeginLoadingLevel += _ => loads++;
        film.OnPressToQuitCutscene();
        game.Run(2.9f);
        Assert.True(film.IsShowingSkipText);
        game.Run(0.2f);
        film.OnPressToQuitCutscene();
        game.Run(2);
        Assert.Equal(0, loads);

        film.OnPressToQuitCutscene();
        film.OnCutsceneEnded();
        game.RunUntil(() => game.World.SceneName == "Credits", 10);
        Assert.Equal(1, loads);
    }
}
