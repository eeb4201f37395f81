using Corvane.Game.Tests.Levels;

namespace Corvane.Game.Tests.Puzzles;

public sealed class FightTests : IDisposable
{
    private const float ABOUT = 0.06f;                   // seconds: each timer may end a frame late

    private readonly PlayedScene mScene = new("gallery fights");

    public FightTests() => mScene.Protect();

    private HeadlessGame Game => mScene.Game;

    public void Dispose() => mScene.Dispose();

    private bool Stands(string enemy) => PlayDeeds.FindObject(enemy).ActiveInHierarchy;
    private bool Opens(string gate) => mScene.Get<AbstractGate>(gate).IsOpen;

    private void Kill(string path)
    {
        var enemy = mScene.Get<AbstractEnemy>(path);
        bool isDead = false;
        enemy.OnCharacterDidDie += _ => isDead = true;
        enemy.Kill();
        Game.RunUntil(() => isDead, 5);
    }

    private void Enter(string fight)
    {
        mScene.Place(fight, -600);
        mScene.Place(fight);
    }

    [Fact]
    public void A_won_fight_shows_the_gate_that_leads_on()
    {
        using var scene = new PlayedScene("1_2");
        scene.Protect();
        scene.Place("darts across the water/laughter", 0, -200);
        for (int wave = 1; wave <= 2; wave++)
        {
            scene.Game.RunUntil(() => scene.Get<Puzzle_ChallengeRoom>("darts across the water/laughter").CurrentWave == wave, 12);
            scene.Game.Run(2.5f);
            scene.Game.World.State.Do("win");
        }
        scene.Game.RunUntil(() => GateShowcase.IsRunning, 5);
        scene.Game.RunUntil(() => scene.Get<Puzzle_Gate>("darts across the water/north gate").FindBelow<SpriteRenderer>()!.IsSeen, 3);
        scene.Game.RunUntil(() => !GateShowcase.IsRunning, 5);
        scene.Game.RunUntil(scene.Get<Puzzle_Gate>("darts across the water/west gate").IsOpened, 2);
    }

    [Fact]
    public void Waves_follow_each_other_and_a_won_room_has_its_first_wave_back_without_a_lock()
    {
        mScene.Place("waves/fight", -600);
        Assert.False(Stands("waves/slug 1"));
        Game.World.State.Do("place waves/fight 0 0");
        Assert.Equal(0.1f, mScene.TimeUntil(() => Stands("waves/slug 1")), ABOUT);
        Assert.False(Opens("waves/west gate"));

        Kill("waves/slug 1");
        Game.Run(2);
        var place = PlayDeeds.FindObject("waves/warrior").Position;
        mScene.Place("waves/warrior", 20);
        Kill("waves/slug 2");
        Assert.Equal(1.6f, mScene.TimeUntil(() => Stands("waves/warrior")), ABOUT);
        Assert.Equal(0, Vector3.Distance(place, PlayDeeds.FindObject("waves/warrior").Position), 20f);
        Kill("waves/warrior");
        Assert.Equal(0.3f, mScene.TimeUntil(() => Opens("waves/east gate")), ABOUT);
        Assert.True(Opens("waves/west gate") && Clock.Scale == 1);

        mScene.Reload();
        Enter("waves/fight");
        Game.Run(1);
        Assert.True(Opens("waves/west gate") && Opens("waves/east gate") && Stands("waves/slug 1") && !Stands("waves/warrior"));
    }

    [Fact]
    public void A_showcase_that_ends_while_the_hero_travels_through_a_hatch_doesnt_show_him()
    {
        mScene.Place("hall/button");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        mScene.Hero.StateMachine.InterpretMessage(eStateMachineMessage.StartHatchTeleport);
        ShowGate();
        mScene.WatchShowcase();
        Game.Run(0.15f);
        Assert.DoesNotContain(mScene.Hero.Sprites, static sprite => sprite.Enabled);
    }

    private void ShowGate()
    {
        var showcase = new GateShowcase(mScene.Get<Gate_Dungeon>("hall/mouth"), new());
        showcase.Show(showcase.Return);
    }

    [Fact]
    public void A_gate_is_shown_in_a_fight_too()
    {
        Enter("waves/fight");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        Warner.Of(PlayDeeds.FindObject("hall/sentry")).ChangeClearState(true);
        mScene.WatchShowcase();
        Assert.Equal((1, true), (mScene.Get<Gate_Dungeon>("hall/mouth").LitRows, Fight.IsHeroHunted));
    }

    [Fact]
    public void A_click_in_a_fight_is_a_blow_also_over_the_quest()
    {
        Game.World.State.Do("quest C3a_Letters running");
        QuestTracker.Instance.SetLock(lockSwitch: false, lockToggle: false);
        Enter("waves/fight");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        ClickTab();
        Assert.True(QuestTracker.Instance.IsVisible);

        mScene.Place("hall/start");
        Game.RunUntil(() => !Fight.IsOnOrJustOver, 10);
        ClickTab();
        Assert.False(QuestTracker.Instance.IsVisible);

        void ClickTab()
        {
            var tab = ScreenBox.Of(QuestTracker.Instance.ButtonObj.Find<UiRect>()!);
            Game.Hands.Point((tab.LowerLeft.X + tab.UpperRight.X) / 2, Constants.GAME_HEIGHT - (tab.LowerLeft.Y + tab.UpperRight.Y) / 2);
            Game.Run(0.1f);
            Game.Press("mouse.Left");
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void A_question_in_a_fight_takes_no_roll_for_an_answer()
    {
        Enter("waves/fight");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        bool isAnswered = false;
        ConfirmationView.Instance.OpenView("Skip?", "", "No", () => isAnswered = true, "Yes", null, 0, true, 0);
        Game.Run(0.3f);
        Game.Press("pad.East");
        Game.Run(0.5f);
        Assert.False(isAnswered);
        Game.Press("pad.East");
        Game.RunUntil(() => isAnswered, 0.5f);
    }

    [Fact]
    public void No_wave_comes_before_a_dying_hero()
    {
        Enter("waves/fight");
        Game.Run(0.5f);
        Kill("waves/slug 1");
        Kill("waves/slug 2");
        mScene.KillHero();
        Game.Run(2);
        Assert.Equal((true, false), (mScene.Hero.IsDead, Stands("waves/warrior")));
    }

    [Fact]
    public void A_fight_that_was_left_by_death_begins_anew()
    {
        Enter("waves/fight");
        Game.Run(0.5f);
        Kill("waves/slug 1");
        mScene.Reload();
        Assert.True(Opens("waves/west gate") && !Opens("waves/east gate"));
        Enter("waves/fight");
        Game.RunUntil(() => Stands("waves/slug 1"), 0.5f);
    }

    [Fact]
    public void The_gates_wait_until_the_quest_item_is_picked_up()
    {
        Enter("key/fight");
        mScene.WatchShowcase();
        Game.RunUntil(() => Stands("key/keeper"), 5);
        Game.Run(3);
        mScene.Place("key/fight", -550, 450);
        Kill("key/keeper");
        Game.Run(0.6f);
        Assert.False(Opens("key/east gate"));
        InventoryManager.ReceiveItem(Key, 1);
        Game.RunUntil(() => mScene.Get<Puzzle_ChallengeRoom>("key/fight").IsSolved, 0.1f);
    }

    private AbstractItem Key => Game.World.Content.Asset<AbstractItem>("Key_Weather");

    [Fact]
    public void A_quest_item_falls_until_the_hero_has_had_it_unless_a_quest_asks_for_it()
    {
        var (keeper, drops) = (mScene.Get<AbstractEnemy>("key/keeper"), DropItemManager.Instance);
        int keys = 0;
        ItemDroppable.EvtDroppedItem += drop => keys += drop.ItemBehaviour.Item == Key ? 1 : 0;
        void Expect(int awaited, int fallen)
        {
            drops.TryDropItems(keeper, keeper.Object, new Tier1());
            PoolManager.Instance.PushAllElements();
            Assert.Equal((awaited, fallen), (drops.GetQuestItemAmount(keeper), keys));
        }
        Expect(1, 1);
        InventoryManager.SetItemOnInventory(new(Key, 0));
        Expect(0, 1);
        GameStateManager.ActiveGameState!.AddQuest(new(Game.World.Content.Asset<QuestData>("B16_OnlyCloud")));
        Expect(0, 2);
    }

    [Fact]
    public void A_special_enemy_makes_its_entrance_and_its_death_lights_the_dungeon_gate_for_good()
    {
        Enter("the leader/fight");
        mScene.WatchShowcase();
        Assert.False(Stands("the leader/leader"));
        Game.RunUntil(() => Stands("the leader/leader"), 5);
        Assert.True(LogicalPauseManager.Instance.IsPaused);
        Assert.Equal(AudioID.BGM_Mini_Boss, AudioManager.CurrentMusicID);
        Game.RunUntil(() => !LogicalPauseManager.Instance.IsPaused, 4);

        Kill("the leader/leader");
        mScene.WatchShowcase();
        Assert.Equal(1, mScene.Get<Gate_Dungeon>("hall/mouth").LitRows);
        Kill("the leader/slug");
        Game.RunUntil(() => Opens("the leader/west gate"), 5);

        mScene.Reload();
        mScene.Protect();
        Assert.Equal(1, mScene.Get<Gate_Dungeon>("hall/mouth").LitRows);
        Assert.True(Opens("the leader/west gate") && mScene.Get<Puzzle_ChallengeRoom>("the leader/fight").IsSolved);
        Kill("hall/sentry");
        mScene.WatchShowcase();
        Assert.True(mScene.Get<Gate_Dungeon>("hall/mouth") is { LitRows: 2 } mouth && mouth.IsOpened());
    }

    [Fact]
    public void A_special_enemy_leaves_silence_where_it_was_silent()
    {
        AudioManager.PlayMusic(AudioID.Theme_Corvane_2);
        AudioManager.StopMusic(0);
        Enter("the leader/fight");
        mScene.WatchShowcase();
        Game.RunUntil(() => Stands("the leader/leader"), 5);
        Game.RunUntil(() => !LogicalPauseManager.Instance.IsPaused, 4);
        Assert.True(Game.World.Sound.Music.IsPlaying);

        Kill("the leader/leader");
        mScene.WatchShowcase();
        Kill("the leader/slug");
        Game.RunUntil(() => Opens("the leader/west gate"), 5);
        Game.Run(1);
        Assert.False(Game.World.Sound.Music.IsPlaying);
    }

    [Fact]
    public void A_fight_that_a_quest_has_made_needless_counts_as_won()
    {
        Game.World.State.Do("quest B5_Soap completed");
        mScene.GoTo("gallery fights");
        Game.RunUntil(() => Opens("waves/east gate"), 1);
        Assert.True(mScene.Get<Puzzle_ChallengeRoom>("waves/fight").IsSolved);
        Assert.False(mScene.Get<Puzzle_ChallengeRoom>("key/fight").IsSolved);
    }

    [Fact]
    public void A_scene_that_ends_during_an_entrance_leaves_no_pause_behind_and_the_next_try_shows_it_all_again()
    {
        float whole = TimeOfEntrance();
        mScene.Reload();
        Assert.False(LogicalPauseManager.Instance.IsPaused);
        Assert.Equal(whole, TimeOfEntrance(), ABOUT);

        float TimeOfEntrance()
        {
            Enter("the leader/fight");
            mScene.WatchShowcase();
            Game.RunUntil(() => LogicalPauseManager.Instance.IsPaused, 1);
            return mScene.TimeUntil(() => Stands("the leader/leader"));
        }
    }

    [Fact]
    public void A_button_calls_its_enemy_who_is_there_from_then_on()
    {
        Assert.False(Stands("hall/slug"));
        mScene.Place("hall/button");
        Game.RunUntil(() => Stands("hall/slug"), 0.3f);
        mScene.Reload();
        Assert.True(Stands("hall/slug"));
    }
}

public sealed class QuestSpawnTests
{
    [Fact]
    public void The_sailor_comes_with_his_quest_and_with_the_scene_until_his_letter_is_had()
    {
        using var scene = new PlayedScene("2_3");
        bool Stands()
        {
            scene.Protect();
            scene.Place("the royal landing/last post", 400, 200);
            scene.Game.Run(0.5f);
            return PlayDeeds.FindObject("the royal landing/sailor with a letter").ActiveInHierarchy;
        }
        Assert.False(Stands());
        scene.Game.World.State.Do("quest C3a_Letters running");
        scene.GoTo("2_3");
        Assert.True(Stands());
        scene.GoTo("2_3");
        Assert.True(Stands());
        scene.Get<AbstractEnemy>("the royal landing/sailor with a letter").Kill();
        scene.Game.RunUntil(() => scene.Game.World.State.Find("drops.count")!.ToString() != "0", 5);
    }
}
