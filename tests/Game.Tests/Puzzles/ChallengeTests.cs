using Corvane.Game.Tests.Levels;
using System.Linq;
using vorel.Corvane.Characters;
using vorel.Corvane.Props;

namespace Corvane.Game.Tests.Puzzles;

public sealed class ChallengeTests : IDisposable
{
    private readonly PlayedScene mScene = new("Camp");

    private HeadlessGame Game => mScene.Game;
    private static Puzzle_ChallengePortalManager Manager => Puzzle_ChallengePortalManager.Instance!;

    public void Dispose() => mScene.Dispose();

    private T Item<T>(string name) where T : Asset => Game.World.Content.Asset<T>(name);
    private bool IsOpen(string view) => Game.World.State.Find("layers")!.ToString().Contains(view);

    private void Begin(string scene)
    {
        Game.World.GoTo(scene);
        ReadRules();
    }

    private void ReadRules()
    {
        Game.RunUntil(() => IsOpen(nameof(ChallengePortalView)), 20);
        Game.Run(1);
        Game.Press("COMMIT");
        Game.RunUntil(() => ChallengePortalTracker.IsTracking && OnScreenController.IsShowing, 10);
    }

    private void TakePrizeUntil(Func<bool> isTaken) => Game.RunUntil(() =>
    {
        if (Clock.Frame % 30 == 0) Game.Press(LayerManager.Instance.LayerCount > 0 ? "COMMIT" : "TALK");
        return isTaken();
    }, 60);

    private void AnswerWhenLost(string key)
    {
        Game.RunUntil(() => IsOpen(nameof(ConfirmationView)), 70);
        Game.Run(0.5f);
        Game.Press(key);
    }

    [Fact]
    public void A_retry_brings_back_what_the_attempt_has_used_up()
    {
        var bomb = Item<AbstractItem>("Lure_Bomb");
        InventoryManager.SetItemOnInventory(new(bomb, 5));
        Begin("2_3_C1");
        InventoryManager.LoseItem(bomb, 3);
        Game.World.State.Do("fall");
        AnswerWhenLost("COMMIT");
        Game.Run(2);
        ReadRules();
        Assert.Equal(5, InventoryManager.AmountOfItem(bomb));
        Assert.True(mScene.Hero.LifeHeartController.HasFullLife() && GameStateManager.IsChallengePortalScene);
    }

    [Fact]
    public void A_click_on_the_tackle_is_a_blow_in_a_challenge()
    {
        Game.World.State.Do("equip Hook");
        InventoryManager.SetItemOnInventory(new(Item<AbstractItem>("Lure_Bomb"), 5));
        Begin("1_2_C1");
        Game.Run(0.5f);
        Game.Click(70, 200);
        Game.Run(0.1f);
        Assert.IsAssignableFrom<AbstractVudOverState_Attacking>(mScene.Hero.StateMachine.CurrentState);
    }

    [Fact]
    public void The_button_under_the_rules_is_marked_while_the_player_uses_a_gamepad()
    {
        Game.World.GoTo("1_2_C1");
        Game.RunUntil(() => IsOpen(nameof(ChallengePortalView)), 20);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Gamepad);
        Assert.NotNull(SelectableAbstract.Selected);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        Assert.Null(SelectableAbstract.Selected);
    }

    [Fact]
    public void Whoever_rolls_through_the_last_bubble_is_not_caught_in_it()
    {
        Begin("2_1_C1");
        var bubbles = Game.FindAll<Puzzle_TrappingBubble>();
        for (int i = 1; i < bubbles.Count; i++) bubbles[i].TryReceiveDamage(default, default, 1);
        Game.Run(1);
        mScene.Hero.Position = bubbles[0].Object.Position - 150 * Vector3.UnitX;
        Game.Hands.Hold("RIGHT");
        Game.Run(0.05f);
        Game.Press("ROLL");
        Game.RunUntil(() => Manager.IsResultFound, 2);
        Game.Run(0.3f);
        Assert.IsType<VudOverState_WaitingCinematics>(mScene.Hero.StateMachine.CurrentState);
    }

    private bool IsHurt() => mScene.Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 10 });

    [Fact]
    public void No_trap_hurts_the_winner_while_he_has_to_watch_his_chest()
    {
        Begin("2_3_C1");
        mScene.Place("starch/spotless", 0, 0);
        Game.RunUntil(() => Manager.IsResultFound, 15);
        Game.Run(1);
        Assert.False(IsHurt());
        mScene.WaitForControl();
        Game.RunUntil(IsHurt, 3);
    }

    [Fact]
    public void The_clock_fails_the_race_and_quitting_leads_back()
    {
        GameStateManager.ActiveGameState!.AddQuest(new(Item<QuestData>("B2a_Pointed"), [0, 0]));
        Begin("1_2_C1");
        mScene.Protect();
        Assert.False(QuestTracker.Instance.Object.Active);
        AnswerWhenLost("PAUSE");
        Game.RunUntil(() => Game.World.SceneName == "1_2", 15);
        Assert.False(GameStateManager.IsChallengePortalScene);
        Game.Run(5);                                     // the level's intro
        Assert.Equal("true", Game.World.State.Find("tracker.inSight")!.ToString(), ignoreCase: true);
    }

    [Fact]
    public void Whoever_quits_in_a_challenge_keeps_what_he_found_on_his_way_there()
    {
        GameStateManager.AssignGameState(GameStateManager.NewGame(1));
        GameStateManager.SaveAll();
        Game.World.GoTo("1_2");
        Game.Step();
        var portal = Game.Find<ChallengePortal>();
        PlayDeeds.Place(portal.Object.Position);
        Game.Run(0.5f);
        InventoryManager.CoinAmount = 500;
        portal.StartTravel();
        Game.RunUntil(() => GameStateManager.IsChallengePortalScene, 15);
        GameStateManager.SaveBeforeQuitting();
        Assert.Equal(500, ((GameState)GameStateManager.Load(1)![GameStateManager.SaveNames.SAVE_GAMEPLAY]).Money);
    }

    [Fact]
    public void A_bamboo_falls_at_the_third_cut()
    {
        Begin("1_4_C1");
        var bamboo = mScene.Get<Puzzle_BambooChallenge>("one saw/bamboo 1");
        foreach (string state in new[] { "ONE_HIT", "TWO_HIT", "CUTTED" })
        {
            mScene.Strike("one saw/bamboo 1", Interactors.CutBambooInteractor);
            Game.Run(0.5f);
            Assert.Equal(state, bamboo.StateMachine.CurrentState!.StateKey.StateName);
        }
    }

    [Fact]
    public void Bamboo_that_the_button_has_brought_back_must_fall_again()
    {
        void Fell(Puzzle_BambooChallenge bamboo) => bamboo.TryReceiveDamage(bamboo.Object.Position, Vector3.UnitZ, 3);
        Begin("1_4_C1");
        var last = mScene.Get<Puzzle_BambooChallenge>("three saws/bamboo 6");
        Fell(last);
        last.Regrow();
        foreach (var bamboo in Game.FindAll<Puzzle_BambooChallenge>())
            if (bamboo != last) Fell(bamboo);
        Assert.False(Manager.IsResultFound);
        Fell(last);
        Assert.True(Manager.IsResultFound);
    }

    [Fact]
    public void A_saw_breaks_on_the_rock_that_guards_a_row_of_bamboo()
    {
        Begin("1_4_C1");
        mScene.Place("two saws/again", 0, 100);
        Game.Run(1);
        var from = PlayDeeds.FindObject("two saws/bamboo 4").Position + new Vector3(0, 50, 0);
        var info = new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.Daze) { BaseAttackTranslation = 4000, AttackDuration = 8 };
        var saw = AbstractAttack.Create<Attack_Saw>(new(info, from, -Vector3.UnitX, null, NewConstants.LayerNumbers.PLAYER_ATTACK))!;
        Assert.InRange(mScene.TimeUntil(() => !saw.Object.Active), 0.01f, 0.3f);
    }

    [Fact]
    public void A_reward_adds_to_what_the_hero_had_and_completes_the_quest()
    {
        var seed = Item<AbstractItem>("Material_Seed");
        InventoryManager.SetItemOnInventory(new(seed, 2));
        Begin("1_2_C1");
        mScene.Place("the last second/in time");
        Assert.True(Manager.IsResultFound);
        Game.Run(4);
        mScene.Place("the last second/prize", 0, -70);
        TakePrizeUntil(() => Item<QuestData>("G1_OneMinutePlease").GetQuestState() == QuestStates.Completed);
        Game.Run(1);
        Assert.False(IsHurt());                          // he can only wait until he is led out
        Game.RunUntil(() => Game.World.SceneName == "1_2", 15);
        Assert.Equal(4, InventoryManager.AmountOfItem(seed));
    }

    [Fact]
    public void A_harmless_weapon_hurts_again_after_the_scene()
    {
        int Damage() => InventoryManager.SelectedWeapon!.AttackInfoDic.GetAt(0).Value.AttackInfo.BaseDamage;
        int before = Damage();
        Begin("3_2_C1");
        Assert.Equal(0, Damage());
        Game.World.GoTo("Camp");
        Game.Step();
        Assert.Equal(before, Damage());
        Assert.False(InventoryManager.IsEquipItemBlocked);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_hero_gets_his_own_weapon_back_when_he_wins_and_when_he_gives_up(bool wins)
    {
        var own = InventoryManager.SelectedWeapon!;
        Begin("2_3_C1");
        Assert.True(InventoryManager.SelectedWeapon != own && InventoryManager.IsEquipItemBlocked);
        if (wins)
        {
            mScene.Place("starch/spotless", 0, 0);
            Game.RunUntil(() => Manager.IsResultFound, 15);
            Game.Run(4);
            mScene.Place("starch/prize", 0, -70);
            TakePrizeUntil(() => !InventoryManager.IsEquipItemBlocked);
            Assert.True(GameStateManager.IsChallengePortalScene, "it must be his before the game is saved");
        }
        else
        {
            Game.World.State.Do("fall");
            AnswerWhenLost("PAUSE");
        }
        Assert.Equal((own, false), (InventoryManager.SelectedWeapon, InventoryManager.IsEquipItemBlocked));
    }

    private string RulesOutside() => string.Join(' ', Game.World.Content.Assets<AbstractWeapon>().SelectMany(weapon => weapon.AttackInfoDic.Values, (_, attack) => $"{attack.AttackInfo.BaseDamage}{attack.AttackInfo.DazeType}")
        .Append($"{InventoryManager.SelectedWeapon?.Name} {InventoryManager.SelectedArmor?.Name} {InventoryManager.SelectedLure?.Name} {Item<AbstractLure>("Lure_Bomb").IsInfinite}")
        .Append($"{InventoryManager.IsEquipItemBlocked} {DropItemManager.IsHeartForbidden} {MainCharacter.Instance.Alive()?.LockAttackInput is true}")
        .Append($"{QuestSystemManager.StartAutomaticQuestsBlocked} {GameStateManager.IsChallengePortalScene}"));

    [Theory]
    [InlineData("1_2")]
    [InlineData("1_4")]
    [InlineData("2_1")]
    [InlineData("2_3")]
    [InlineData("3_2")]
    [InlineData("3_4")]
    [InlineData("4_1")]
    [InlineData("4_3")]
    public void Nothing_of_a_challenge_stays_whichever_way_it_ends(string scene)
    {
        Game.World.State.Do("equip Hook");
        string before = RulesOutside();
        var ends = new (string Scene, Action End)[]
        {
            (scene, Win),
            (scene, () =>
            {
                Game.World.State.Do("fall");
                AnswerWhenLost("PAUSE");
            }),
            (Constants.SceneNames.MAIN_MENU, () => LoadingManager.LoadAnotherScene(Constants.SceneNames.MAIN_MENU)),
        };
        foreach (var (next, end) in ends)
        {
            Begin($"{scene}_C1");
            Assert.NotEqual(before, RulesOutside());
            end();
            Game.RunUntil(() => Game.World.SceneName == next, 20);
            Game.Step();
            Assert.Equal(before, RulesOutside());
        }
    }

    private void Win()
    {
        Game.World.State.Do("peace");
        mScene.Protect();
        var chest = Manager.ChallengeChest;
        chest.SpawnChest();
        Game.Run(2);
        PlayDeeds.Place(chest.Object.Position - new Vector3(0, 70, 0));
        TakePrizeUntil(() => !Game.World.SceneName.EndsWith("_C1", StringComparison.Ordinal));
    }

    [Fact]
    public void A_challenge_that_nobody_has_asked_for_yet_counts_as_a_feat_all_the_same()
    {
        AchievementManager.Initialize();
        Begin("4_3_C1");
        Win();
        Assert.Equal(1, GameStateManager.ActiveGameState!.GetAchievementProgress(Achievements.Achievement20)?.Progress);
    }

    [Fact]
    public void The_ferry_sets_out_with_the_hero_and_wins_at_the_far_shore()
    {
        Game.World.State.Do("equip Hook");
        Begin("3_4_C1");
        Game.World.State.Do("peace");
        mScene.Protect();
        mScene.Place("the crossing/ride");
        Game.World.State.Do("aim the crossing/ring of ferry");
        Game.Hold("mouse.Right", 0.5f);
        Game.RunUntil(() => Manager.ChallengeChest.Object.Active, 120);
    }

    [Fact]
    public void Bombs_never_run_out_on_the_ferry_and_a_sailor_who_is_left_standing_loses_the_ride()
    {
        Game.World.State.Do("equip Hook");
        Begin("3_4_C1");
        mScene.Protect();
        mScene.Place("the crossing/ride");
        Game.World.State.Do("aim the crossing/ring of ferry");
        Game.Hold("mouse.Right", 0.5f);
        Game.RunUntil(() => InventoryManager.SelectedLure is Lure_Bomb, 3);
        for (int i = 0; i < 3; i++)
        {
            Game.Run(1.5f);
            Game.Hold("mouse.Right", 0.3f);
            Game.RunUntil(() => mScene.Hero.FishingRod.CurrentWorkingHook is vorel.Corvane.Weapons.LureBehaviour_Bomb, 1);
        }
        Game.RunUntil(() => Manager.IsResultFound, 40);
        Assert.Equal(PlayDeeds.FindObject("the crossing/stop 1").Position.X, mScene.Hero.Position.X, 100f);
        AnswerWhenLost("PAUSE");
        Game.RunUntil(() => Game.World.SceneName == "3_4", 15);
        Assert.True(InventoryManager.SelectedLure is not Lure_Bomb && !Item<AbstractLure>("Lure_Bomb").IsInfinite);
    }

    [Theory]
    [InlineData("Hook", "Lure_Bomb")]
    [InlineData("Hook", "Lure_Saw")]                                     // the bombs have run out
    [InlineData("Lure_Bomb", "Hook")]                                    // took bombs before the fight, and his hook after it
    public void An_unarmed_hero_gets_bombs_when_the_gates_fall_and_has_his_own_lure_again_outside(string before, string after)
    {
        var bomb = Item<AbstractLure>("Lure_Bomb");
        InventoryManager.SetItemOnInventory(new(bomb, 1));
        Game.World.State.Do($"equip {before}");
        Begin("4_1_C1");
        mScene.Place("the first sitting/first course");
        Assert.True(InventoryManager.AmountOfItem(bomb) > 1 && InventoryManager.SelectedLure == bomb && mScene.Hero.LockAttackInput);
        InventoryManager.EquipItem(Item<AbstractLure>(after));
        Game.Run(2);
        Game.World.State.Do("fall");
        AnswerWhenLost("PAUSE");
        Game.RunUntil(() => Game.World.SceneName == "4_1", 15);
        Assert.Equal((Item<AbstractLure>("Hook"), 1), (InventoryManager.SelectedLure, InventoryManager.AmountOfItem(bomb)));
    }

    [Fact]
    public void On_the_stairs_everybody_falls_at_one_touch()
    {
        Begin("4_3_C1");
        foreach (string path in new[] { "the first twenty/zombie-small-desert 1", "the second twenty/zombie-big-desert 1" })
        {
            mScene.Protect();
            mScene.Place(path, 200);
            Game.Run(0.3f);
            var attack = InventoryManager.SelectedWeapon!.AttackInfoDic.GetAt(0).Value.AttackInfo;
            var enemy = mScene.Get<AbstractEnemy>(path);
            enemy.OnHitTook(Vector3.UnitX, attack);
            Assert.True(enemy.CurrentLife <= 0);
        }
        mScene.Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None) { BaseDamage = 1 }, false, true);
        Game.RunUntil(() => IsOpen(nameof(ConfirmationView)), 1);
    }

    [Fact]
    public void A_hero_who_dies_beside_the_open_chest_has_won_all_the_same()
    {
        Begin("1_2_C1");
        mScene.Place("the last second/in time");
        Game.Run(4);
        Manager.ChallengeChest.TryPlayerInteracted();
        Game.World.State.Do("fall");
        Game.RunUntil(() => Game.World.SceneName == "1_2", 20);
        Game.RunUntil(() => OnScreenController.IsShowing && mScene.Hero.CurrentLife > 0, 15);
    }

    [Fact]
    public void The_last_bubble_wins()
    {
        Begin("2_1_C1");
        foreach (var bubble in Game.FindAll<Puzzle_TrappingBubble>())
        {
            Assert.False(Manager.IsResultFound);
            bubble.TryReceiveDamage(bubble.Object.Position, Vector3.UnitZ, 1);
        }
        Game.RunUntil(() => Manager.ChallengeChest.Object.Active, 5);
    }
}
