using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

namespace Corvane.Game.Tests.Bosses;

/// <summary>In his real arena on Normal, from the moment that the hero has control.</summary>
public sealed class DiverTests : IDisposable
{
    private const string ROOM = "the lowest hall/";
    private const int LIFE = 7880;

    private static readonly Type[] sMainAttacksOfFirstLife = [typeof(BossDiverState_PreHandsOfDoom), typeof(BossDiverState_RotatoryCrystals), typeof(BossDiverState_IndianaJonesCrystals)];

    private readonly PlayedScene mScene = new("4_4_1");
    private readonly Boss_Diver mDiver;

    public DiverTests()
    {
        mDiver = mScene.Get<Boss_Diver>(ROOM + "diver");
        mScene.Place(ROOM + "the first dive", -400);
        ReadUntil(() => State is BossDiverState_Idle);
    }

    private HeadlessGame Game => mScene.Game;
    private AbstractCharacterState? State => mDiver.StateMachine?.CurrentState;

    public void Dispose() => mScene.Dispose();

    private static bool Hit(AbstractEnemy enemy, int damage) => enemy.OnHitTook(Vector3.UnitX, new AttackInfo_MainCharWeapons(DazeTypes.Daze) { BaseDamage = damage });

    /// <summary>The hero stands there, never dies, and ends each drain by a harmless hit.</summary>
    private void ReadUntil(Func<bool> isSo, float seconds = 200) => Game.RunUntil(() =>
    {
        if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) Game.Press("TALK");
        MainCharacter.Instance.Alive()?.LifeHeartController.RefillLife();
        if (SpawnerManager.SpawnedEnemies.First(enemy => enemy is Boss_BronnsHand { IsDraining: true }) is { } hand) Hit(hand, 0);
        return isSo();
    }, seconds);

    [Fact]
    public void A_blow_that_does_nothing_to_him_on_his_throne_shows_it()
    {
        int ready = Ready();
        mScene.Place(ROOM + "diver", 0, -90);
        Game.Press("ATTACK");
        Game.RunUntil(() => Ready() < ready, 1);

        static int Ready() => PoolManager.Instance.FindPool(ParticleRetriever.GetPath(ParticleAlias.HitGlancedOff))!.ReadyCount;
    }

    private List<Type> NextCasts(int count)
    {
        List<Type> casts = [];
        void Note(CharacterStateMachine machine, AbstractCharacterStateDataPack? _)
        {
            if (machine.CurrentState is AbstractBossDiverState_Crystals or BossDiverState_PreHandsOfDoom) casts.Add(machine.CurrentStateType!);
        }
        mDiver.StateMachine.OnStateDidChange += Note;
        ReadUntil(() => casts.Count >= count, 600);
        mDiver.StateMachine.OnStateDidChange -= Note;
        return casts;
    }

    private Boss_BronnsHand AwaitHand()
    {
        ReadUntil(() => State is BossDiverState_HandsOfDoom && Game.Find<Boss_BronnsHand>().DetectCollisions);
        return Game.Find<Boss_BronnsHand>();
    }

    private void BeginSecondLife()
    {
        Hit(AwaitHand(), LIFE);
        ReadUntil(() => mDiver.CurrentLife == LIFE);
    }

    [Fact]
    public void No_main_attack_comes_twice_running_and_crystals_come_first_only_when_he_is_hurt()
    {
        mDiver.CurrentLife = 4729;
        var healthy = NextCasts(7);
        Assert.Equal(new HashSet<Type>(sMainAttacksOfFirstLife), new HashSet<Type>(healthy));
        for (int i = 1; i < healthy.Count; i++) Assert.NotEqual(healthy[i - 1], healthy[i]);

        mDiver.CurrentLife = 4728;
        List<Type> hurt = [];
        while (hurt.Count < 80 && !(hurt.Contains(typeof(BossDiverState_IndianaJonesCrystals)) && hurt.Contains(typeof(BossDiverState_ThornedCrystals))))
        {
            foreach (var crystal in mDiver.ThornedCrystals.ToArray()) SpawnerManager.RemoveEnemy(crystal);
            hurt.AddRange(NextCasts(1));
        }
        Assert.Contains(typeof(BossDiverState_ThornedCrystals), hurt);
        Assert.Equal(typeof(BossDiverState_SurroundingCrystals), hurt[hurt.IndexOf(typeof(BossDiverState_IndianaJonesCrystals)) - 1]);
        Assert.Equal(mDiver.DiverTopPosition, mDiver.Position);
        Assert.False(Hit(mDiver, 100));
    }

    [Fact]
    public void The_wall_comes_from_the_far_side_and_hurts_where_it_is()
    {
        ReadUntil(() => State is BossDiverState_IndianaJonesCrystals);
        mScene.Hero.Position = mDiver.DiverFreeFightEnterPosition + new Vector3(400, 0, 150);
        int life = mScene.Hero.CurrentLife;
        Game.RunUntil(() => mScene.Hero.CurrentLife < life, 6);

        var wall = Game.FindAll<Boss_BronnsThornedCrystal>();
        Assert.Equal(10, wall.Count);
        Assert.Equal(mDiver.DiverFreeFightEnterPosition.X, wall.Sum(crystal => crystal.Position.X) / wall.Count, 10f);
        Assert.All(wall, crystal => Assert.InRange(mScene.Hero.Position.Z - crystal.Position.Z, 100, 160));
        ReadUntil(() => Game.FindAll<Boss_BronnsThornedCrystal>().Count == 0);
        Assert.Empty(Game.FindAll<Attack_ThornedCrystal>());
    }

    [Fact]
    public void The_wall_reaches_the_doorway()
    {
        ReadUntil(() => State is BossDiverState_IndianaJonesCrystals);
        mScene.Place(ROOM + "last gate", 0, 45);
        int life = mScene.Hero.CurrentLife;
        Game.RunUntil(() => mScene.Hero.CurrentLife < life, 8);
    }

    /// <summary>A dash has taken the hero through it, and the mouse still rests there.</summary>
    [Fact]
    public void The_next_blow_turns_back_to_a_hand_that_he_still_touches()
    {
        var hand = AwaitHand();
        mScene.Hero.Position = hand.Position + new Vector3(150, 0, 0);
        Game.Run(0.05f);
        var point = GameCamera.Instance!.WorldToScreenPoint(hand.Position + new Vector3(0, 0, 60));
        Game.Click(point.X, 1080 - point.Y);
        Game.Run(0.15f);
        mScene.Hero.Position = hand.Position - new Vector3(60, 0, 0);
        Game.Run(0.2f);
        Game.Click(point.X, 1080 - point.Y);
        Game.Run(0.3f);
        Assert.True(mScene.Hero.LookingAngleInRadians.Build3DDirection().X > 0);
    }

    [Fact]
    public void A_draining_hand_keeps_all_four_until_it_is_hit()
    {
        AwaitHand();
        Game.RunUntil(() =>
        {
            mScene.Hero.LifeHeartController.RefillLife();
            return Game.FindAll<Boss_BronnsHand>().Count(hand => hand.StateMachine.CurrentState is BossBronnsHandState_WaitingToLeave) == 3;
        }, 40);
        var drainer = Assert.Single(Game.FindAll<Boss_BronnsHand>(), hand => hand.IsDraining);
        Hit(drainer, 100);
        Assert.Equal(LIFE - 100, mDiver.CurrentLife);
        ReadUntil(() => Game.FindAll<Boss_BronnsHand>().Count == 0, 5);
        Assert.IsNotType<BossDiverState_HandsOfDoom>(State);
    }

    [Fact]
    public void The_end_of_his_first_life_clears_the_arena_drops_hearts_and_refills_him()
    {
        ReadUntil(() => State is BossDiverState_PreHandsOfDoom);
        mDiver.SendStateMessage(SurroundingCrystalsChoosed, new StateDataPack_Enemy_NextState(typeof(BossDiverState_PreHandsOfDoom), default, default, null));
        mDiver.CurrentLife = 100;
        var hand = AwaitHand();
        SpawnerManager.SpawnEnemy<Boss_BronnsThornedCrystal>(mDiver.DiverFreeFightEnterPosition)!.Configure(mDiver);
        Assert.Equal(2, mDiver.GetSurroundingAndThornedCrystalCount());

        Hit(hand, 100);
        Hit(hand, 100);
        Assert.Equal((0, typeof(BossDiverState_Tired)), (mDiver.CurrentLife, State!.GetType()));
        Assert.Equal((0, 0), (mDiver.GetSurroundingAndThornedCrystalCount(), Game.FindAll<Attack_ThornedCrystal>().Count + Game.FindAll<Boss_BronnsSurroundingCrystalParent>().Count));
        Assert.Equal(2, Game.FindAll<ItemBehaviour_Base>().Count);

        ReadUntil(() => mDiver.CurrentLife == LIFE);
        double begun = Clock.Now;
        ReadUntil(() => State is not BossDiverState_WaitingCinematics);
        Assert.InRange(Clock.Now - begun, 0.95, 1.05);
    }

    /// <summary>They aren't among his registered states, so nothing else would notice when they break.</summary>
    [Theory]
    [InlineData(typeof(BossDiverState_WearingMask), typeof(BossDiverState_LiftOff), typeof(BossDiverState_Idle))]
    [InlineData(typeof(BossDiverState_Combo1), typeof(BossDiverState_Combo2), typeof(BossDiverState_Combo3))]
    [InlineData(typeof(BossDiverState_PreAbyssalSword), typeof(BossDiverState_AbyssalSword), typeof(BossDiverState_WaitAndDecide))]
    [InlineData(typeof(BossDiverState_PreEnergyExplosion), typeof(BossDiverState_EnergyExplosion), typeof(BossDiverState_WaitAndDecide))]
    [InlineData(typeof(BossDiverState_TEST))]
    public void States_that_he_does_without_lead_on_to_his_own(Type first, params Type[] next)
    {
        Type[] states = [first, .. next];
        foreach (var state in states)
        {
            if (!mDiver.StateMachine.ContainsState(state)) mDiver.StateMachine.AddState(state, mDiver);
            ((AbstractEnemyState)mDiver.StateMachine.GetStateByType(state)).CheckClips(Assert.Fail);
        }
        ReadUntil(() => State is AbstractBossDiverState_Casting);                            // cut short, it chooses no next attack
        mDiver.OnArrivedInArena();
        mDiver.StateMachine.SetState(first, null);
        Assert.IsType(first, State);
        foreach (var state in next) ReadUntil(() => State!.GetType() == state, 10);
        if (next.Length > 0) return;
        mDiver.SendStateMessage(FreeFightChoosed);
        Assert.IsType(first, State);
    }

    [Fact]
    public void Whoever_falls_to_his_second_life_has_both_before_him_again()
    {
        BeginSecondLife();
        ReadUntil(() => State is not BossDiverState_WaitingCinematics);
        MainCharacter.Instance!.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(DazeTypes.None) { BaseDamage = 9999 }, hitFeedback: false, forceDamage: true);
        Game.RunUntil(() => !mDiver && !LoadingManager.IsBusy && OnScreenController.IsShowing, 30);
        var diver = mScene.Get<Boss_Diver>(ROOM + "diver");
        mScene.Place(ROOM + "the first dive", -400);
        ReadUntil(() => diver.StateMachine!.CurrentState is BossDiverState_IntroAnimation2, 40);
        ReadUntil(() => diver.StateMachine!.CurrentState is AbstractBossDiverState_Casting, 40);
        Assert.Equal((false, LIFE, true), (diver.IsOnSecondPhase, diver.CurrentLife, OnScreenController.IsShowing));
    }

    [Fact]
    public void Half_of_his_second_life_brings_the_swords_next_and_all_of_it_the_ending()
    {
        BeginSecondLife();
        ReadUntil(() => mDiver.IsInArena);
        Hit(mDiver, LIFE / 2 - 1);
        Assert.Equal(2, mDiver.GetIAttackerStatesPrioritiesList().Count);
        Hit(mDiver, 1);
        Assert.Equal(3, mDiver.GetIAttackerStatesPrioritiesList().Count);
        Assert.False(Hit(Game.Find<Boss_BronnsCompanionCrystal>(), 100));

        ReadUntil(() => mDiver.CurrentAttack != Boss_Diver.MainAttack.FreeFight);
        Assert.Equal(Boss_Diver.MainAttack.AbyssalSword, mDiver.CurrentAttack);
        Assert.Empty(Game.FindAll<Boss_BronnsCompanionCrystal>());

        ReadUntil(() => mDiver.IsInArena);
        Assert.True(Hit(mDiver, LIFE));
        Assert.False(Hit(mDiver, LIFE));
        Assert.Empty(mDiver.ThornedCrystals);
        ReadUntil(() => Game.World.SceneName == Constants.SceneNames.END, 20);
    }

    [Fact]
    public void After_his_end_the_game_resumes_in_the_city_and_his_solved_arena_stays_open()
    {
        BeginSecondLife();
        ReadUntil(() => mDiver.IsInArena);
        Hit(mDiver, LIFE);
        ReadUntil(() => State is BossDiverState_PreDeath, 20);
        GameStateManager.SaveAll();
        Assert.True(GameStateManager.ActiveGameState!.HasChanged);                          // who quits now fights him again, and sees his end
        ReadUntil(() => Game.World.SceneName == Constants.SceneNames.END, 20);
        Assert.Equal("City>B", Game.World.State.Find("respawn")?.ToString());
        Assert.False(GameStateManager.ActiveGameState!.HasChanged);                         // the credits save nothing any more

        mScene.GoTo("4_4_1");
        mScene.Place(ROOM + "the first dive");
        Game.Run(5);
        Assert.True(OnScreenController.IsShowing && mScene.Get<Puzzle_Gate>(ROOM + "last gate").IsOpened());
        Assert.IsType<BossDiverState_WaitingPlayer>(Game.Find<Boss_Diver>().StateMachine.CurrentState);
    }

    [Fact]
    public void Whoever_holds_a_charge_when_he_falls_sees_his_end_too()
    {
        QuestSystemManager.SkipTo(Game.World.Content.Asset<QuestData>("E4_Tomorrow"), isCompleted: false);
        InventoryManager.SetItemOnInventory(new(mScene.Hero.EnergyBarController.ItemUpgradeEnergy!, 3));
        Game.Run(1);
        InventoryManager.EquipItem(Game.World.Content.Asset<AbstractWeapon>("Weapon_Sword_4_Tier4"));
        BeginSecondLife();
        ReadUntil(() => mDiver.IsInArena && mScene.Hero.IsFree && mScene.Hero.StateMachine.CurrentState is VudOverState_Idle);
        mScene.Protect();
        mScene.Hero.EnergyBarController.CompleteFillSpecialAttackBar();
        Game.Hands.Hold("ATTACK");
        ReadUntil(() => mScene.Hero.IsSpecialAttackTriggered, 5);
        Assert.True(Hit(mDiver, LIFE));
        Game.RunUntil(() =>
        {
            if (Clock.Frame % 10 == 0) Game.Press("TALK");
            return Game.World.SceneName == Constants.SceneNames.END;
        }, 40);
    }

    [Fact]
    public void Once_his_quest_is_won_no_fight_begins_without_him()
    {
        GameStateManager.ActiveGameState!.CompletedQuests.Add(Game.World.Content.Asset<QuestData>("E4_Tomorrow"));
        mScene.GoTo("4_4_1");
        mScene.Place(ROOM + "the first dive");
        Game.Run(5);
        Assert.True(OnScreenController.IsShowing);
    }

    [Fact]
    public void His_fish_traps_the_hero_who_sees_his_end_all_the_same()
    {
        QuestSystemManager.SkipTo(Game.World.Content.Asset<QuestData>("E4_Tomorrow"), isCompleted: false);
        BeginSecondLife();
        ReadUntil(() => mDiver.IsInArena && mScene.Hero.StateMachine.CurrentState is VudOverState_ImmobilizedCrystal, 600);
        Assert.True(Hit(mDiver, LIFE));
        Game.RunUntil(() =>
        {
            if (LayerManager.Instance.LayerCount > 0 && Clock.Frame % 30 == 0) Game.Press("COMMIT");       // the reward of a quest
            return Game.World.SceneName == Constants.SceneNames.END;
        }, 40);
    }

    [Fact]
    public void He_flies_there_and_back_on_the_line_of_the_hero_and_shatters_his_own_thorns()
    {
        BeginSecondLife();
        ReadUntil(() => State is BossDiverState_Superman);
        Assert.Equal(mDiver.SupermanRightPosition.X, mDiver.Position.X, 61f);
        var crystal = SpawnerManager.SpawnEnemy<Boss_BronnsThornedCrystal>(mDiver.Position - new Vector3(500, 0, 0))!;
        crystal.Configure(mDiver);
        crystal.SendStateMessage(WaitTimeFinished);
        Assert.False(Hit(crystal, 100));

        ReadUntil(() => State is BossDiverState_LeaveSuperman);
        Assert.Equal((2, true), (mDiver.SupermanAttackCount, mDiver.SupermanStartingOnRight));
        Assert.Equal(mDiver.SupermanRightPosition.X, mDiver.Position.X, 1f);
        Assert.DoesNotContain(crystal, mDiver.ThornedCrystals);
    }
}
