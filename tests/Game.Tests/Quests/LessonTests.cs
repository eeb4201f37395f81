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
            scene.Place("the end of the jetty/ring at the creek", 0, -100);
            var (beach, ring) = (scene.Hero.Position, PlayDeeds.FindObject("the end of the jetty/ring for the way back").Position);
            scene.Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish, new StateDataPack_VudOver_BufferedFishing(ring, null));
            scene.Game.Run(3);
            return scene.Hero.Position.Z > beach.Z + 300;
        }
    }

    [Fact]
    public void A_thumb_opens_the_chest_with_the_hook_whose_stick_comes_then_and_stays()
    {
        using var scene = new PlayedScene("Tutorial");
        QuestSystemManager.SkipTo(Quest("A8_OwnHook"), isCompleted: false);
        GameStateManager.ActiveGameState!.SetSelectedLure(null);
        scene.Reload();
        scene.Place("the missing bridge/the last chest", -90, -30);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        scene.Game.Run(1);
        var stick = ControllerHUD.Instance.MobileHookStick;
        Assert.False(stick.Active);
        scene.Game.Hands.Touch(1460, 774);
        scene.Game.Run(0.1f);
        scene.Game.Hands.LiftFinger();
        scene.Game.RunUntil(() => stick.Active, 5);
        scene.GoTo("1_2");                               // whose river has the lesson for it
        Assert.True(stick.Active);
    }

    /// <summary>Two switches and two toggles have really happened by then; the quest that he has taken is tracked, and the hero is free.</summary>
    [Fact]
    public void Five_presses_lead_through_the_lesson_of_the_quest_log()
    {
        using var scene = new PlayedScene("Camp");
        foreach (string quest in (string[])["H0_TheBigOne", "B1_LowWater"]) QuestSystemManager.SkipTo(Quest(quest), isCompleted: false);
        scene.Reload();
        var (game, tracker) = (scene.Game, QuestTracker.Instance);
        int switched = 0, toggled = 0;
        tracker.EventSwitched += () => switched++;
        tracker.EventToggled += () => toggled++;
        game.RunUntil(() => ControllerHUD.Instance.Focus.TextMeshes[0].Text != "", 10);
        game.Press("PAUSE");
        game.Run(7);
        for (int presses = 0; presses < 3; presses++)
        {
            game.Press("COMMIT");
            game.Run(3);
        }
        Assert.Equal((2, 2, Quest("B1_LowWater")), (switched, toggled, GameStateManager.ActiveGameState!.TrackedQuest));
        Assert.Equal(ConfirmationView.Instance.Object, LayerManager.Instance.GetCurrentTopLayer());
        game.Press("COMMIT");
        game.RunUntil(() => scene.Hero.IsFree && GameStateManager.ActiveGameState.HasSeenTutorial(GameState.TutorialIDs.Quest), 2);
    }

    [Theory]
    [InlineData(0.1f), InlineData(0.35f), InlineData(0.8f), InlineData(1.3f)]
    public void Whoever_clicks_on_at_the_tracker_still_follows_the_quest_that_he_has_taken(float every)
    {
        using var scene = new PlayedScene("Camp");
        foreach (string quest in (string[])["H0_TheBigOne", "B1_LowWater", "B2a_Pointed"]) QuestSystemManager.SkipTo(Quest(quest), isCompleted: false);
        scene.Reload();
        var (game, tracker) = (scene.Game, QuestTracker.Instance);
        game.RunUntil(() => ControllerHUD.Instance.Focus.TextMeshes[0].Text != "", 10);
        game.Press("PAUSE");
        game.Run(7);
        game.Press("COMMIT");
        for (float seconds = 0; seconds < 30 && LayerManager.Instance.GetCurrentTopLayer() != ConfirmationView.Instance.Object; seconds += 2 * every)
            foreach (var button in (SceneObject[])[tracker.ButtonNextQuestObj, tracker.ButtonObj])
            {
                var box = ScreenBox.Of(button.Find<UiRect>()!);
                game.Click((box.LowerLeft.X + box.UpperRight.X) / 2, Constants.GAME_HEIGHT - (box.LowerLeft.Y + box.UpperRight.Y) / 2);
                game.Run(every);
            }
        game.Run(1);
        Assert.Equal((ConfirmationView.Instance.Object, Quest("B1_LowWater"), true), (LayerManager.Instance.GetCurrentTopLayer(), GameStateManager.ActiveGameState!.TrackedQuest, tracker.IsVisible));
    }

    /// <summary>He brings the last rope and presses on: the store opens before the banners of the quests are through, and must not wait for them.</summary>
    [Fact]
    public void Whoever_hurries_to_his_first_sword_gets_out_of_the_store_again()
    {
        using var scene = new PlayedScene("Camp");
        foreach (string quest in (string[])["H0_TheBigOne", "B2a_Pointed"]) QuestSystemManager.SkipTo(Quest(quest), isCompleted: false);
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

    /// <summary>In both languages, also while boxes and words move.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("pt")]
    public void No_words_of_a_lesson_cover_what_its_frames_show(string language)
    {
        using var scene = new PlayedScene("Camp");
        Localization.CurrentLanguage = Localization.Parse(language);
        foreach (string quest in (string[])["H0_TheBigOne", "B1_LowWater"]) QuestSystemManager.SkipTo(Quest(quest), isCompleted: false);
        scene.Reload();
        Watch(ControllerHUD.Instance.Focus, 5);
        scene.Game.Press("PAUSE");
        Watch(MenuView.Instance.TutorialOverlay, 7);
        for (int presses = 0; presses < 3; presses++)
        {
            scene.Game.Press("COMMIT");
            Watch(ControllerHUD.Instance.Focus, 4);
        }
        Assert.Equal(ConfirmationView.Instance.Object, LayerManager.Instance.GetCurrentTopLayer());
        scene.Game.Press("COMMIT");
        scene.WaitForControl();

        foreach (string deed in (string[])["give Material_Driftwood 3", "give Material_Rope 2", "receive Item_Coin_1 100"]) scene.Game.World.State.Do(deed);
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
                    if (words is { Text: not "", VisibleCharacters: > 0, Color.A: > 0.2f } && words.Object.ActiveInHierarchy)
                        Assert.DoesNotContain(overlay.Focuses, box => box.Object.Active && Overlap(words, box));
        }

        static bool Overlap(UiText words, UiRect box)
        {
            Vector4 edges = words.Rect!.EdgesIn(box), own = box.Edges;
            float middle = (edges.Y + edges.W) / 2, half = words.TextSize.Y / 2;
            return edges.X < own.Z && own.X < edges.Z && middle - half < own.W && own.Y < middle + half;
        }
    }

    [Fact]
    public void A_lesson_that_shows_a_gate_waits_for_the_end_of_a_fight()
    {
        using var scene = new PlayedScene("1_4_2");
        scene.WaitForControl();
        scene.Protect();
        scene.Place("the drowned stairs/sentry", -200);
        scene.Game.RunUntil(() => Fight.IsHeroHunted, 5);
        scene.Place("the drowned stairs/lamps");
        scene.Game.Run(3);
        Assert.True(OnScreenController.IsShowing && Fight.IsHeroHunted);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies.ToArray()) enemy.Object.Destroy();
        scene.Game.RunUntil(() => DialogManager.IsDialogHappening, 10);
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
