using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.VelocityProviders;

namespace Corvane.Game.Tests.Puzzles;

/// <summary>Traps that hold the hero or hurt his feet, in "gallery traps".</summary>
public sealed class SnareTests : IDisposable
{
    private const float FRAMES = 0.06f;                  // seconds of tolerance

    private readonly PlayedScene mScene = new("gallery traps");

    public SnareTests() => mScene.Place("snares/thrower", 300);

    public void Dispose() => mScene.Dispose();

    private MainCharacter Hero => mScene.Hero;
    private void Run(float seconds) => mScene.Game.Run(seconds);
    private static string? StateOf(BaseGroundProp prop) => prop.StateMachine.CurrentState?.StateKey.StateName;

    private T Fire<T>(string name) where T : BaseGroundProp
    {
        mScene.Game.Find<AttackGallery>().Fire(name);
        mScene.Game.RunUntil(() => mScene.Game.World.Find<T>(), 3);
        return mScene.Game.Find<T>();
    }

    private void Struggle(int times)
    {
        for (int i = 0; i < times; i++)
        {
            mScene.Game.Press("ROLL");
            Run(0.05f);
        }
    }

    // ---- net and crystal

    [Theory]
    [InlineData(300, 1)]
    [InlineData(1000, 2)]
    public void A_net_that_misses_lands_after_its_time_and_goes(float distance, float seconds)
    {
        var net = SpawnerManager.SpawnProp<Trap_Net>(Hero.Position + Vector3.UnitX * distance)!;
        net.InitializeNet();
        Hero.Position += Vector3.UnitZ * 300;
        Assert.Equal(seconds, mScene.TimeUntil(() => StateOf(net) == "FAIL"), FRAMES);
        Run(1);
        Assert.False(net.Object.Active);
    }

    [Fact]
    public void Attempts_count_while_the_net_is_still_closing_and_anew_for_each_net()
    {
        for (int i = 0; i < 6; i++)                      // the pool holds five
        {
            mScene.Place("snares/thrower", 300);
            var net = Fire<Trap_Net>("Trap_Net");
            mScene.Game.RunUntil(() => Hero.IsImmobilized, 2);
            Struggle(2);
            Assert.Equal("CAPTURE", StateOf(net));
            Run(1);
            Assert.True(Hero.IsImmobilized);
            Struggle(1);
            Assert.Equal((false, "BREAKING"), (Hero.IsImmobilized, StateOf(net)));
            Run(1);
        }
    }

    [Theory]
    [InlineData("hit")]
    [InlineData("room change")]
    [InlineData("destruction")]
    public void A_held_hero_is_free_at_once_after_a(string cause)
    {
        var net = Fire<Trap_Net>("Trap_Net");
        mScene.Game.RunUntil(() => Hero.IsImmobilized, 2);
        if (cause == "hit") Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 10 });
        else if (cause == "room change") SpawnerManager.DeactivateAll();
        else net.Object.Destroy();
        mScene.Game.Step();
        Assert.False(Hero.IsImmobilized || net.ImmobilizationApplied);
        mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is VudOverState_Idle, 2);
    }

    [Fact]
    public void No_enemy_pushes_a_held_hero_out_of_his_net()
    {
        var net = Fire<Trap_Net>("Trap_Net");
        mScene.Game.RunUntil(() => StateOf(net) == "IDLE_CAPTURE", 3);
        Push();
        Assert.Equal(0, Vector3.Distance(new(0, 0, -8), net.Object.Position - Hero.Position), 1f);
    }

    [Fact]
    public void No_enemy_pushes_the_hero_while_he_reads()
    {
        var place = Hero.Position;
        DialogManager.StartDialog(DialogProperties.GetPropertiesFromLines(null, ["NPC_COMPANION"]), LocalizationSheets.Quest);
        Push();
        Assert.Equal(0, Vector3.Distance(place, Hero.Position), 1f);
        DialogManager.Abort();
        Push();
        Assert.True(Vector3.Distance(place, Hero.Position) > 20);
    }

    private void Push()
    {
        var enemy = mScene.Game.World.NewObject("enemy");
        (enemy.Layer, enemy.Position) = (NewConstants.LayerNumbers.ENEMY_SCENE, Hero.Position - Vector3.UnitX * 150);
        enemy.Add<SphereCollider>(collider => collider.Radius = 40);
        enemy.Add<Body>(body => (body.Mass, body.Velocity) = (30, Vector3.UnitX * 200));
        Run(1);
    }

    [Fact]
    public void A_crystal_cracks_at_each_attempt_and_breaks_at_the_fourth()
    {
        var crystal = Fire<Puzzle_TrappingCrystal>("Attack_Projectile_CompanionCrystal");
        Run(0.6f);
        foreach (string clip in new[] { "FrozenCrystalIdleB1", "FrozenCrystalIdleB2", "FrozenCrystalIdleB3" })
        {
            Struggle(1);
            Run(0.3f);
            Assert.Equal((true, clip), (Hero.IsImmobilized, crystal.Animators[0].CurrentClip));
        }
        Struggle(1);
        Run(1);
        Assert.False(Hero.IsImmobilized || crystal.Object.Active);
    }

    [Theory]
    [InlineData(0, -12)]
    [InlineData(30, -12)]
    [InlineData(210, 12)]
    [InlineData(270, 0)]
    public void A_crystal_stands_towards_his_back_also_when_he_looks_diagonally(float degrees, float east)
    {
        Hero.LookingAngleInRadians = float.DegreesToRadians(degrees);
        var crystal = Fire<Puzzle_TrappingCrystal>("Attack_Projectile_CompanionCrystal");
        Assert.Equal(east, crystal.Object.Position.X - Hero.Position.X, 0.1f);
    }

    // ---- vines and bubbles

    [Fact]
    public void Vines_pull_him_in_let_go_at_a_roll_and_catch_him_again_when_they_have_grown_back()
    {
        var vines = mScene.Get<Puzzle_EntanglingVines>("snares/vines");
        mScene.Place("snares/vines", 50);
        Run(0.5f);
        Assert.True(Hero.IsImmobilized && Vector3.Distance(Hero.Position, vines.Object.Position) < 3);
        Struggle(1);
        Assert.False(Hero.IsImmobilized);
        Run(0.95f);
        Hero.Position = vines.Object.Position;
        Assert.Equal(vines.ClipLength("Releasing") + 4 + vines.ClipLength("Recover") - 1, mScene.TimeUntil(() => Hero.IsImmobilized), 0.1f);
    }

    [Fact]
    public void Vines_let_him_through_when_he_is_sent_on_foot_and_hold_him_later()
    {
        var vines = mScene.Get<Puzzle_EntanglingVines>("snares/vines").Object.Position;
        mScene.Place("snares/vines", -200);
        Hero.StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(vines + new Vector3(200, 0, 0)));
        mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is VudOverState_Idle, 3);
        Assert.Equal((vines.X + 200, false), (Hero.Position.X, Hero.IsImmobilized));
        mScene.Place("snares/vines", 30);
        Run(0.3f);
        Assert.True(Hero.IsImmobilized);
    }

    [Fact]
    public void A_placed_bubble_pops_at_the_third_attempt_and_stays_gone()
    {
        var bubble = mScene.Get<Puzzle_TrappingBubble>("snares/bubble");
        mScene.Place("snares/bubble", 30);
        Struggle(2);
        Assert.True(Hero.IsImmobilized);
        Struggle(1);
        Run(1);
        mScene.Place("toad/toad", -600, -600);
        mScene.Place("snares/bubble");
        Run(0.2f);
        Assert.Equal((false, "DESTROYED"), (Hero.IsImmobilized, StateOf(bubble)));
    }

    [Fact]
    public void Whoever_has_just_kicked_a_bubble_open_bursts_the_next_and_only_one_that_comes_later_holds_him()
    {
        mScene.Place("snares/bubble", 30);
        Assert.Equal("ACTIVATE", StateOf(Spit()));               // it can't hold him, too
        Struggle(3);
        Assert.Equal("EXPLODING", StateOf(Spit()));
        Run(2);
        Spit();
        Assert.True(Hero.IsImmobilized);

        Puzzle_TrappingBubble Spit()
        {
            var bubble = SpawnerManager.SpawnProp<Puzzle_TrappingBubble>(Hero.Position)!;
            bubble.InitializeBubbleToAttack(Hero.Position, 600);
            Run(0.1f);
            return bubble;
        }
    }

    [Theory]
    [InlineData("hit")]
    [InlineData("struggle")]
    public void The_way_out_of_a_bubble_is_known_after_a(string end)
    {
        mScene.Place("snares/bubble", 30);
        Run(0.5f);
        if (end == "struggle") Struggle(3);
        else Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 10 });
        Run(0.1f);
        Assert.Equal((false, true), (Hero.IsImmobilized, GameStateManager.ActiveGameState!.HasSeenTutorial(GameState.TutorialIDs.Bubble)));
    }

    [Fact]
    public void A_toad_keeps_six_bubbles_out_and_forgets_those_that_went_with_the_room()
    {
        var toad = mScene.Get<Puzzle_SpawnerBubble>("toad/toad");
        mScene.Protect();
        mScene.Place("toad/toad", 0, -250);
        Assert.Equal(1.5f + 40 / 60f - 0.05f, mScene.TimeUntil(() => toad.BubbleCount == 1), FRAMES);
        Assert.Equal(3 + toad.ClipLength("Spawn"), mScene.TimeUntil(() => toad.BubbleCount == 2), FRAMES);
        Assert.Equal((Hero.Position, "IDLE"), (SpawnerManager.SpawnedProps[0].Object.Position, StateOf(SpawnerManager.SpawnedProps[0])));
        Run(30);
        Assert.Equal(6, toad.BubbleCount);
        mScene.Place("snares/thrower", 300);
        Assert.Equal(0, toad.BubbleCount);
    }

    /// <summary>The roll pushes him on, to where it would have ended.</summary>
    [Theory]
    [InlineData(180)]
    [InlineData(200)]
    public void A_roll_does_not_end_in_the_foe_whom_it_pushes_on(float ahead)
    {
        mScene.Place("snares/thrower", -ahead);
        Run(1);
        Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputRoll);
        Run(2);
        Assert.True(Vector3.Distance(Hero.Position, mScene.Get<Character>("snares/thrower").Position) > 43);
    }

    // ---- spikes

    [Fact]
    public void Ground_spikes_hurt_38_frames_after_a_step_and_can_only_be_cut_from_then_on()
    {
        var spikes = mScene.Get<Trap_SpikeGround>("snares/spikes");
        int life = Hero.CurrentLife;
        mScene.Place("snares/spikes");
        mScene.Strike("snares/spikes", Interactors.PropInteractor);
        Assert.Equal(38 / 60f - 0.1f, mScene.TimeUntil(() => Hero.CurrentLife < life), FRAMES);
        mScene.Place("snares/spikes", 0, -200);
        Run(0.5f);
        Assert.False(spikes.Find<Collider>()!.IsTrigger);
        mScene.Strike("snares/spikes", Interactors.PropInteractor);
        Run(2);
        life = Hero.CurrentLife;
        mScene.Place("snares/spikes");
        Run(1);
        Assert.Equal((life, "BROKEN"), (Hero.CurrentLife, StateOf(spikes)));
    }

    [Theory]
    [InlineData("snares/risen spikes")]
    [InlineData("snares/coral")]
    public void Risen_spikes_hurt_whoever_walks_into_them_also_on_a_second_visit(string spikes)
    {
        mScene.Place("toad/toad", -600, -600);
        mScene.Place(spikes, 0, -170);
        int life = Hero.CurrentLife;
        mScene.Game.Hold("UP", 0.6f);
        Assert.True(Hero.CurrentLife < life);
    }

    [Fact]
    public void Coral_yields_to_long_blades_only_and_grows_back()
    {
        var coral = mScene.Get<Puzzle_UnbreakableSpikes>("snares/coral");
        mScene.Strike("snares/coral", Interactors.PropInteractor, Interactors.CutPropInteractor);
        Assert.Equal("RISEN", StateOf(coral));
        mScene.Strike("snares/coral", Interactors.PropInteractor, Interactors.CutSpikeUnbreakable);
        mScene.Game.RunUntil(() => StateOf(coral) == "BROKEN", 1);
        Assert.Equal((false, false), (coral.Find<Collider>()!.Enabled, coral.Find<NavObstacle>()!.Enabled));
        coral.LeftSensor();
        Assert.True(coral.Find<NavObstacle>()!.Enabled);         // enemies keep off where it will grow
        Assert.Equal(5.5f + 10 / 60f, mScene.TimeUntil(() => coral.Find<Collider>()!.Enabled), FRAMES);
    }

    // ---- the rival's

    [Fact]
    public void The_rivals_hook_drags_him_to_the_launcher_and_its_chains_outlast_it()
    {
        var hook = Fire<Trap_DavedHook>("Trap_DavedHook");
        var launcher = mScene.Game.Find<Trap_DavedHookSpawner>().Object.Position;
        mScene.Game.RunUntil(() => !hook.Object.Active, 1);
        Assert.True(Vector3.Distance(Hero.Position, launcher) < 25);
        Struggle(1);
        Assert.True(Hero.IsImmobilized);
        Run(0.7f);
        Struggle(1);
        Assert.False(Hero.IsImmobilized);
    }

    [Fact]
    public void A_hook_that_catches_nothing_comes_home()
    {
        mScene.Protect();
        var hook = Fire<Trap_DavedHook>("Trap_DavedHook");
        Assert.Equal(0.75f + 0.35f, mScene.TimeUntil(() => !hook.Object.Active), FRAMES);
    }

    private sealed class Poisoner : Behaviour, IPoisonOwner
    {
        public Curve DamageRadius { get; } = Curve.Linear((0, 1), (1, 1));
        public float MaxDamageRadius => 150;
    }

    [Fact]
    public void A_poison_bomb_rides_home_on_the_heros_hook_and_bursts_there()
    {
        Hero.FishingRod.Fish(Vector3.UnitX, null);
        mScene.Game.RunUntil(() => Hero.FishingRod.CurrentWorkingHook, 1);
        var bomb = SpawnerManager.SpawnProp<Trap_DavedPoisonBomb>(Hero.FishingRod.CurrentWorkingHook!.Object.Position)!;
        bomb.Initialize(mScene.Game.World.NewObject("rival").Add<Poisoner>(), new(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 10 });
        int life = Hero.CurrentLife;
        mScene.Game.RunUntil(() => Hero.CurrentLife < life, 4);
        Assert.False(bomb.Object.Active);
    }

    [Fact]
    public void A_totem_throws_after_its_three_waits_and_takes_a_waiting_shuriken_with_it()
    {
        var totem = Fire<Puzzle_DavedTotem>("Attack_DavedCapsule");
        mScene.Game.RunUntil(() => StateOf(totem) == "IDLE_ON", 2);
        Assert.Equal(3 + 2.5f + 0.6f + 0.5f, mScene.TimeUntil(() => mScene.Game.World.Find<Attack_DavedShuriken>() is { IsAttackRunning: true }), FRAMES);
        int life = Hero.CurrentLife;
        mScene.Game.RunUntil(() => Hero.CurrentLife < life, 1);
        mScene.Game.RunUntil(() => StateOf(totem) == "PRE_ATTACK", 5);
        var waiting = totem.FindBelow<Attack_DavedShuriken>()!;
        totem.TryReceiveDamage(default, default, 3);
        Run(1);
        Assert.False(waiting.Object.Active || totem.Object.Active);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_totem_rests_when_the_hero_has_gone_also_by_hook(bool byHook)
    {
        var totem = Fire<Puzzle_DavedTotem>("Attack_DavedCapsule");
        mScene.Game.RunUntil(() => StateOf(totem) == "IDLE_ON", 2);
        var away = totem.Object.Position + new Vector3(1500, 0, 0);
        if (byHook) Hero.HookTravel(new FixedFollowerVelocityProvider(4000, Hero.Position, away), null);
        else Hero.Position = away;
        Run(1);
        Assert.NotEqual("IDLE_ON", StateOf(totem));
    }

    [Fact]
    public void Coral_that_grows_back_round_the_hero_lets_him_out()
    {
        mScene.GoTo("2_2");
        mScene.Place("Shelby receives/oars break coral");
        foreach (string name in new[] { "coral 1", "coral 2" }) mScene.Strike($"Shelby receives/{name}", Interactors.PropInteractor, Interactors.CutSpikeUnbreakable);
        Run(4);
        mScene.Place("Shelby receives/coral 1", -70);
        int life = Hero.CurrentLife;
        Run(8);
        Assert.True(life - Hero.CurrentLife is > 0 and < 200, $"{life - Hero.CurrentLife} lost");
    }

    [Fact]
    public void A_bush_that_stands_again_round_the_hero_lets_him_go()
    {
        mScene.GoTo("1_3");
        var bush = mScene.Get<Bush>("the nursery of spikes/bush 1");
        mScene.Place("the nursery of spikes/bush 1", 60);
        bush.TryReceiveDamage(default, default, 1);
        mScene.Place("the nursery of spikes/bush 1");
        Run(0.5f);
        Assert.True(bush.Find<Collider>()!.Bounds.IntersectsXAndZOnly(Hero.Bounds));
        bush.ResetStatus();
        Run(0.5f);
        Assert.False(bush.Find<Collider>()!.Bounds.IntersectsXAndZOnly(Hero.Bounds));
    }
}
