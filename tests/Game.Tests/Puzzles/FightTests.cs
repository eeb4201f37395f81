using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Puzzles;

public sealed class FightTests : IDisposable
{
    private const float ABOUT = 0.06f;                   // seconds: each timer may end a frame late

    private readonly PlayedScene mScene = new("gallery fights");

    public FightTests() => mScene.Protect();

    private HeadlessGame Game => mScene.Game;

    public void Dispose() => mScene.Dispose();

    private bool Stands(string enemy) => PlayDeeds.FindObject(enemy).ActiveInHierarchy;
    private bool Opens(string gate) => mScene.Get<AbstractGate>(gate).IsOpenOrOpening;

    private void Kill(string path)
    {
        var enemy = mScene.Get<AbstractEnemy>(path);
        bool isDead = false;
        enemy.OnCharacterDidDie += _ => isDead = true;
        enemy.Kill();
        Game.RunUntil(() => isDead, 5);
    }

    private void WinAllWaves()
    {
        for (int wave = 0; Fight.IsLockedIn; wave++)
        {
            Assert.True(wave < 5);
            Game.World.State.Do("win");
            Game.Run(3);
        }
    }

    private void Enter(string fight)
    {
        mScene.Place(fight, -600);
        mScene.Place(fight);
    }

    [Fact]
    public void A_won_fight_shows_the_gate_that_leads_on_if_it_is_out_of_sight()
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
        scene.Game.RunUntil(() => GameCamera.Instance!.Sees(scene.Get<Puzzle_Gate>("darts across the water/north gate").Object.Position), 3);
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
        Kill("waves/slug 2");
        Assert.Equal(1.6f, mScene.TimeUntil(() => Stands("waves/warrior")), ABOUT);
        Kill("waves/warrior");
        Assert.Equal(0.3f, mScene.TimeUntil(() => Opens("waves/east gate")), ABOUT);
        Assert.True(Opens("waves/west gate") && Clock.Scale == 1);

        mScene.Reload();
        Enter("waves/fight");
        Game.Run(1);
        Assert.True(Opens("waves/west gate") && Opens("waves/east gate") && Stands("waves/slug 1") && !Stands("waves/warrior"));
    }

    [Fact]
    public void The_camera_shows_a_foe_in_the_north_as_a_whole_but_stands_still_for_the_mouse_until_the_hero_walks_out_of_the_picture()
    {
        Enter("waves/fight");
        Game.RunUntil(() => Stands("waves/slug 1"), 1);
        var foe = mScene.Get<AbstractEnemy>("waves/slug 1");
        KeepFoe(north: 450, seconds: 2);
        Assert.InRange(GameCamera.Instance!.WorldToScreenPoint(foe.Position + Vector3.UnitZ * GameCamera.HEADROOM).Y, 0, Constants.GAME_HEIGHT);

        InventoryManager.EquipItem(Game.World.Content.Assets<Lure_Hook>().First()!);
        var place = GameCamera.Instance.Position;
        Game.Hands.Point(900, 200);
        Game.Hands.Hold("mouse.Right");
        KeepFoe(north: 450, seconds: 0.1f);
        KeepFoe(north: 200, seconds: 0.5f);
        Assert.True(mScene.Hero.FishingRod.IsAiming);
        Assert.Equal(0, Vector3.Distance(place, GameCamera.Instance.Position), 1f);          // or the aim would leave the pointer

        Game.Hands.Hold("DOWN");
        KeepFoe(north: 450, seconds: 3.3f);
        Assert.True(mScene.Hero.FishingRod.IsAiming);
        Assert.InRange(GameCamera.Instance.WorldToScreenPoint(mScene.Hero.Position).Y, 50, Constants.GAME_HEIGHT);

        void KeepFoe(float north, float seconds)
        {
            for (; seconds > 0; seconds -= Clock.FIXED_DELTA)
            {
                foe.Object.Position = mScene.Hero.Position + Vector3.UnitZ * north;
                Game.Step();
            }
        }
    }

    [Fact]
    public void A_showcase_in_the_middle_of_a_fight_leaves_the_hero_a_moment()
    {
        bool isHurt = false;
        mScene.Place("hall/button");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        OnScreenController.VisibilityChanged += StrikeAsTimeStops;
        ShowGate();
        mScene.WatchShowcase();
        Game.Run(0.2f);
        Assert.Equal((true, false), (mScene.Hero.GetInvulnerabilityValueForSource(CharacterDamageInvulnerabilitySources.DamageBlink), isHurt));

        void StrikeAsTimeStops(bool isHudShown)
        {
            mScene.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, false);
            OnScreenController.VisibilityChanged -= StrikeAsTimeStops;
            mScene.Hero.DamageTook += _ => isHurt = true;
            AbstractAttack.Create<Attack_BoxCollider>(new AttackDataPack_BoxCollider(new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 10, AttackDuration = 0.1f },
                mScene.Hero.Position, Vector3.UnitX, null, NewConstants.LayerNumbers.ENEMY_ATTACK, default, new(300), Vector3.One));
        }
    }

    [Fact]
    public void A_running_hero_stops_before_a_showcase_stops_time()
    {
        mScene.Place("hall/button");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        Game.Hands.Hold("LEFT");
        Game.Run(0.2f);
        ShowGate();
        var from = mScene.Hero.Position;
        Game.RunUntil(() => Clock.Scale == 0, 2);
        Assert.InRange(Vector3.Distance(from, mScene.Hero.Position), 0, 30);
    }

    [Theory]
    [InlineData(0.1f), InlineData(0.2f), InlineData(0.3f), InlineData(0.4f)]
    public void No_blow_hangs_in_the_air_while_a_showcase_stops_time(float sinceBlow)
    {
        mScene.Place("hall/button");
        Game.Press("ATTACK");
        Game.Run(sinceBlow);
        ShowGate();
        Game.RunUntil(() => Clock.Scale == 0, 2);
        Assert.Empty(mScene.Hero.AttacksInScene);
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

    [Theory]
    [InlineData("hall/button", 1)]                       // sees the gate
    [InlineData("waves/fight", 0)]
    public void A_lamp_takes_the_camera_from_nobody_who_fights(string place, int litRowsDuringFight)
    {
        var mouth = mScene.Get<Gate_Dungeon>("hall/mouth");
        Enter(place);
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        Warner.Of(PlayDeeds.FindObject("hall/sentry")).ChangeClearState(true);
        for (float seconds = 0; seconds < 2; seconds += Clock.FIXED_DELTA)
        {
            Game.Step();
            Assert.Equal(1, Clock.Scale);
        }
        Assert.Equal(litRowsDuringFight, mouth.LitRows);
        if (litRowsDuringFight > 0) return;
        foreach (string enemy in new[] { "slug 1", "slug 2", "warrior" })
        {
            Game.RunUntil(() => Stands($"waves/{enemy}"), 5);
            Kill($"waves/{enemy}");
        }
        mScene.WatchShowcase();
        Assert.Equal(1, mouth.LitRows);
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
    public void Wisps_show_where_the_next_wave_will_stand()
    {
        Enter("waves/fight");
        Game.Run(0.5f);
        Kill("waves/slug 1");
        Kill("waves/slug 2");
        Game.Run(1);
        var wisps = new List<ParticleEmitter>();
        Game.World.FindAll(wisps);
        var wisp = Assert.Single(wisps, one => one.Name.StartsWith(nameof(ParticleAlias.PreSpecialEnemySummon)));
        Assert.False(Stands("waves/warrior"));
        MainCharacter.Instance!.Position = wisp.Object.Position + new Vector3(100, 0, 0);          // nobody who runs there is cheated
        Game.RunUntil(() => Stands("waves/warrior"), 1);
        Assert.InRange(Vector3.Distance(wisp.Object.Position, PlayDeeds.FindObject("waves/warrior").Position), 0, 10);
    }

    [Fact]
    public void Whoever_would_rise_beside_the_hero_rises_a_few_steps_away()
    {
        Enter("waves/fight");
        Game.Run(0.5f);
        Kill("waves/slug 1");
        Kill("waves/slug 2");
        mScene.Place("waves/warrior", 20);
        Game.RunUntil(() => Stands("waves/warrior"), 3);
        Assert.InRange(Vector3.Distance(mScene.Hero.Position, PlayDeeds.FindObject("waves/warrior").Position), 290, 460);
    }

    [Fact]
    public void A_reward_and_a_failed_save_of_a_locked_fight_are_shown_after_it()
    {
        Enter("waves/fight");
        Game.Run(0.5f);
        QuestSystemManager.EnqueueItem(new(Game.World.Content.Asset<AbstractItem>("Material_Rope"), 1), null);
        QuestSystemManager.RunQuestUpdatedSequence();
        ErrorMessageManager.ShowSaveFailure();
        Game.Run(2);
        Kill("waves/slug 1");
        Game.Run(2);
        Kill("waves/slug 2");
        Game.Run(2);
        Assert.Equal(0, LayerManager.Instance.LayerCount);
        Kill("waves/warrior");
        Game.RunUntil(() => LayerManager.Instance.LayerCount == 1, 5);
    }

    [Theory]
    [InlineData("falls", 3)]
    [InlineData("leaves", 3)]
    [InlineData("wins", 2)]
    public void Whoever_loses_a_locked_fight_gets_back_what_he_has_thrown_in_it(string end, int left)
    {
        var bombs = Game.World.Content.Asset<AbstractLure>("Lure_Bomb");
        InventoryManager.SetItemOnInventory(new(bombs, 3));
        InventoryManager.EquipLure(bombs);
        Enter("waves/fight");
        Game.Run(0.5f);
        mScene.Hero.StateMachine.InterpretMessage(CharacterStateMachine.eStateMachineMessage.InputFish,
            new StateDataPack_VudOver_BufferedFishing(PlayDeeds.FindObject("waves/slug 1").Position, null));
        Game.RunUntil(() => InventoryManager.AmountOfItem(bombs) == 2, 3);
        if (end == "leaves") GameStateManager.SaveBeforeQuitting();
        if (end == "wins") WinAllWaves();
        var hero = mScene.Hero;
        mScene.KillHero();
        Game.RunUntil(() => MainCharacter.Instance is { } next && next != hero, 10);
        Assert.Equal(left, InventoryManager.AmountOfItem(bombs));
    }

    [Fact]
    public void Nobody_begins_to_talk_of_the_next_quest_before_the_fight_is_over()
    {
        Game.World.State.Do("quest H0_TheBigOne completed");
        Game.World.State.Do("quest B3_Swordfish completed");
        Enter("waves/fight");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        QuestSystemManager.RunQuestUpdatedSequence();
        Game.Run(2);
        Assert.False(DialogManager.IsDialogHappening);
        WinAllWaves();
        Game.RunUntil(() => DialogManager.IsDialogHappening, 5);
    }

    [Fact]
    public void A_card_and_a_first_find_come_when_nobody_hunts_the_hero_any_more()
    {
        Enter("waves/fight");
        Game.Run(0.5f);
        Kill("waves/slug 1");
        Game.Run(2);
        Kill("waves/slug 2");
        Game.Run(2);
        Kill("waves/warrior");
        Game.Run(2);
        mScene.Reload();
        Enter("waves/fight");                            // the first wave roams without a lock now
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        Drop("Material_Rope");
        Game.Run(4);
        QuestSystemManager.StartQuest(Game.World.Content.Asset<QuestData>("B10_Bamboo"));
        Game.Run(2);
        Assert.Equal(0, LayerManager.Instance.LayerCount);
        Kill("waves/slug 1");
        Kill("waves/slug 2");
        Game.RunUntil(() => LayerManager.Instance.LayerCount == 1, 5);
    }

    private void Drop(string item) =>
        DropItemManager.Instance.TryDropItems([new(Game.World.Content.Asset<AbstractItem>(item), 1)], mScene.Hero.Object, callDropItemEvent: false);

    [Fact]
    public void A_first_find_of_a_hunted_hero_who_leaves_is_held_up_where_he_arrives()
    {
        Enter("waves/fight");
        Game.RunUntil(() => Fight.IsHeroHunted, 5);
        Drop("Lure_Bomb");
        Game.Run(4);
        TransitionLevelManager.ChangeScene(AreaData.FindAreaBySceneName("1_1")!, 'A');
        Game.RunUntil(() => Game.World.SceneName == "1_1", 10);
        Game.RunUntil(() => LayerManager.Instance.IsLayerAdded(ControllerHUD.Instance.ItemPopup.NewItem.Object), 15);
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
    public void A_parasite_whose_host_dies_last_loses_with_it()
    {
        Enter("waves/fight");
        Game.RunUntil(() => Stands("waves/slug 1"), 2);
        var parasite = SpawnerManager.SpawnEnemy<Enemy_Parasite_Regular>(mScene.Hero.Position + new Vector3(200, 0, 0))!;
        Kill("waves/slug 1");
        Kill("waves/slug 2");
        Game.RunUntil(() => Stands("waves/warrior"), 3);
        Assert.False(parasite.IsDying);
        Kill("waves/warrior");
        Game.RunUntil(() => parasite.IsDead, 1);
    }

    [Fact]
    public void The_gates_wait_until_the_quest_item_is_picked_up()
    {
        Enter("letter/fight");
        Game.Run(0.5f);
        mScene.Place("letter/fight", -550, 450);
        Kill("letter/postman");
        Game.Run(0.6f);
        Assert.False(Opens("letter/east gate"));
        InventoryManager.ReceiveItem(Game.World.Content.Asset<AbstractItem>("Quest_Letter"), 1);
        Game.RunUntil(() => mScene.Get<Puzzle_ChallengeRoom>("letter/fight").IsSolved, 0.1f);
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
        Kill("the leader/slug");
        mScene.WatchShowcase();
        Assert.Equal(1, mScene.Get<Gate_Dungeon>("hall/mouth").LitRows);

        mScene.Reload();
        mScene.Protect();
        Assert.Equal(1, mScene.Get<Gate_Dungeon>("hall/mouth").LitRows);
        Assert.True(Opens("the leader/west gate") && mScene.Get<Puzzle_ChallengeRoom>("the leader/fight").IsSolved);
        Kill("hall/sentry");
        mScene.WatchShowcase();
        Assert.True(mScene.Get<Gate_Dungeon>("hall/mouth") is { LitRows: 2 } mouth && mouth.IsOpened());
    }

    [Fact]
    public void A_fight_that_a_quest_has_made_needless_counts_as_won()
    {
        Game.World.State.Do("quest B5_Soap completed");
        mScene.GoTo("gallery fights");
        Game.RunUntil(() => Opens("waves/east gate"), 1);
        Assert.True(mScene.Get<Puzzle_ChallengeRoom>("waves/fight").IsSolved);
        Assert.False(mScene.Get<Puzzle_ChallengeRoom>("letter/fight").IsSolved);
    }

    [Fact]
    public void A_scene_that_ends_during_an_entrance_leaves_no_pause_behind()
    {
        Enter("the leader/fight");
        Game.RunUntil(() => LogicalPauseManager.Instance.IsPaused, 5);
        mScene.Reload();
        Assert.False(LogicalPauseManager.Instance.IsPaused);
    }

    [Fact]
    public void Whoever_tries_a_fight_again_sees_its_gate_close_during_the_entrance()
    {
        Enter("the leader/fight");
        Game.RunUntil(() => LogicalPauseManager.Instance.IsPaused, 5);                        // he has seen him
        mScene.Reload();
        Enter("the leader/fight");
        var bar = mScene.Get<Puzzle_Gate>("the leader/west gate").FindBelow<GateAnimationBridge>()!.Find<Animator>()!;
        Game.RunUntil(() => bar.CurrentState == "GateClose", 1);
        Assert.True(LogicalPauseManager.Instance.IsPaused);
    }

    [Fact]
    public void Whoever_has_left_before_the_leader_came_sees_his_whole_entrance()
    {
        using var scene = new PlayedScene("2_1");
        float TimeOfEntrance(bool leaves)
        {
            scene.Reload();
            scene.Protect();
            scene.Place("the barony/audience");
            var fight = scene.Get<Puzzle_ChallengeRoom>("the barony/audience");
            scene.Game.RunUntil(() => fight.CurrentWave == 1, 10);
            if (leaves) return 0;
            scene.Game.RunUntil(() =>
            {
                if (Clock.Frame % 60 == 0) scene.Game.World.State.Do("win");
                return fight.CurrentWave == 2;
            }, 20);
            scene.Game.RunUntil(() => LogicalPauseManager.Instance.IsPaused, 10);
            return scene.TimeUntil(() => !LogicalPauseManager.Instance.IsPaused);
        }
        TimeOfEntrance(leaves: true);
        float whole = TimeOfEntrance(leaves: false);
        Assert.True(TimeOfEntrance(leaves: false) < 0.6f * whole);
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

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_locked_in_a_cell_cant_be_struck_through_its_gate(bool isOpen)
    {
        using var scene = new PlayedScene("2_3");
        var game = scene.Game;
        game.World.State.Do("quest C3a_Letters running");
        scene.Protect();
        scene.Place("Elbow Hall/cellar gate", -150);
        game.Run(2);
        InventoryManager.EquipItem(game.World.Content.Asset<AbstractWeapon>("Weapon_Hammer_Tier2_5"));
        var (gate, sailor) = (scene.Get<Puzzle_Gate>("Elbow Hall/cellar gate"), scene.Get<AbstractEnemy>("Elbow Hall/sailor with a letter 1"));
        gate.SetOpenedState(isOpen, instant: true);
        int life = sailor.CurrentLife;
        for (int i = 0; i < 6; i++)
        {
            sailor.Position = gate.Object.Position + new Vector3(130, 0, 0);
            scene.Place("Elbow Hall/cellar gate", -120);
            game.Hold("RIGHT", 0.05f);
            game.Press("ATTACK");
            game.Run(1.2f);
        }
        Assert.Equal(isOpen, sailor.CurrentLife < life);
    }

    [Fact]
    public void The_sailors_in_the_cellar_outlive_the_fight_before_their_gate()
    {
        using var scene = new PlayedScene("2_3");
        var game = scene.Game;
        game.World.State.Do("quest C3a_Letters running");
        scene.Protect();
        scene.Place("Elbow Hall/levee");
        game.RunUntil(() => Fight.IsLockedIn, 5);
        game.Run(3);
        InventoryManager.EquipItem(game.World.Content.Asset<AbstractWeapon>("Weapon_Hammer_Tier2_5"));
        AbstractEnemy[] sailors = [scene.Get<AbstractEnemy>("Elbow Hall/sailor with a letter 1"), scene.Get<AbstractEnemy>("Elbow Hall/sailor with a letter 2")];
        int[] lives = Array.ConvertAll(sailors, sailor => sailor.CurrentLife);
        for (int i = 0; i < 25; i++)
        {
            scene.Place("Elbow Hall/cellar gate", -110, i % 5 * 60 - 120);
            game.Hold("RIGHT", 0.05f);
            game.Press("ATTACK");
            game.Run(0.9f);
        }
        Assert.Equal(lives, Array.ConvertAll(sailors, sailor => sailor.CurrentLife));
    }

    /// <summary>The card of the next quest holds him as long as the banner of the last one shows.</summary>
    [Theory]
    [InlineData(130)]                                                    // units before the fight, rolling
    [InlineData(35)]                                                     // walking
    public void Whoever_slides_into_a_fight_while_a_card_holds_him_gets_the_control_back(float before)
    {
        mScene.Protect();
        mScene.Place("waves/fight", -600);
        Game.Run(1);
        float west = mScene.Get<Puzzle_ChallengeRoom>("waves/fight").Find<Collider>()!.Bounds.Min.X;
        mScene.Hero.Position = mScene.Hero.Position with { X = west - before - 150 };
        Game.Run(0.3f);
        Game.Hands.Hold("RIGHT");
        Game.RunUntil(() => mScene.Hero.Position.X > west - before, 2);
        if (before > 100) Game.Press("ROLL");
        mScene.MakeCardWaitForBanner();
        Game.Run(5);
        Assert.Equal((true, true), (Fight.IsLockedIn, OnScreenController.IsShowing));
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
