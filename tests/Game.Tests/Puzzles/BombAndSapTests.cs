using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using vorel.Corvane.Props;

namespace Corvane.Game.Tests.Puzzles;

/// <summary>Bomb flowers, bamboo, sap and its altars, in "gallery traps".</summary>
public sealed class BombAndSapTests : IDisposable
{
    private const float FRAMES = 0.07f;                  // seconds of tolerance

    private readonly PlayedScene mScene = new("gallery traps");

    public void Dispose() => mScene.Dispose();

    private MainCharacter Hero => mScene.Hero;
    private void Run(float seconds) => mScene.Game.Run(seconds);
    private static string? StateOf(BaseGroundProp prop) => prop.StateMachine.CurrentState?.StateKey.StateName;

    /// <summary>Eastwards, from some way west of it.</summary>
    private void CastAt(string path)
    {
        mScene.Place(path, -250);
        Hero.FishingRod.Fish(Vector3.UnitX, null);
        mScene.Game.RunUntil(() => !Hero.FishingRod.IsFishing, 3);
        Run(0.05f);
    }

    // ---- bombs

    /// <summary>From the west.</summary>
    private BombFlower_Bomb Cut(string flower)
    {
        mScene.Place(flower, -100);
        mScene.Strike(flower, Interactors.CutPropInteractor);
        return mScene.Get<Puzzle_BombFlower>(flower).ActiveBomb!;
    }

    [Theory]
    [InlineData(typeof(Difficulty_Hard), 11.8f)]
    [InlineData(typeof(Difficulty_Normal), 12.3f)]
    public void The_fuse_of_a_flowers_second_bomb_is_longer_except_on_Hard(Type difficulty, float secondFuse)
    {
        DifficultyManager.INSTANCE.SetDifficulty(difficulty);
        var flower = mScene.Get<Puzzle_BombFlower>("bombs/flower");
        foreach (float fuse in new[] { 11.8f, secondFuse })
        {
            var bomb = Cut("bombs/flower");
            Run(1);
            Assert.Equal(350, bomb.Object.Position.X - flower.Object.Position.X, 1f);
            Assert.Equal(fuse - 1.03f, mScene.TimeUntil(() => mScene.Game.World.Find<Attack_BombExplosion>()), FRAMES);
            mScene.Game.RunUntil(() => StateOf(flower) == "RIPE", 2);
        }
    }

    [Fact]
    public void A_bomb_that_flies_against_a_rock_breaks_it_where_a_blade_does_not()
    {
        var rock = mScene.Get<Puzzle_BreakableRock>("bombs/rock");
        mScene.Place("bombs/rock", 0, -300);
        mScene.Strike("bombs/rock", Interactors.PropInteractor, Interactors.CutPropInteractor);
        Assert.False(rock.GetIsDestroyed());
        Cut("bombs/flower at the rock");
        Run(0.7f);
        Assert.True(rock.GetIsDestroyed());
    }

    [Fact]
    public void A_bomb_explodes_on_the_wall_of_its_room()
    {
        mScene.Place("bombs/flower", 100);
        mScene.Strike("bombs/flower", Interactors.CutPropInteractor);
        mScene.Game.RunUntil(() => mScene.Game.World.Find<Attack_BombExplosion>(), 0.7f);
    }

    [Theory]
    [InlineData(220)]
    [InlineData(340)]                                    // where it comes down
    public void A_bomb_that_flies_against_an_enemy_bursts_on_him(float distance)
    {
        var flower = mScene.Get<Puzzle_BombFlower>("bombs/flower");
        mScene.Place("bombs/flower", -100);
        var warrior = mScene.Game.World.Content.Template("warrior").Copy(flower.Object.Position + new Vector3(distance, 0, 0)).Find<AbstractEnemy>()!;
        warrior.LifetimeController.InvokeOnActivate();
        Run(0.1f);
        int life = warrior.CurrentLife;
        mScene.Strike("bombs/flower", Interactors.CutPropInteractor);
        Run(0.8f);
        Assert.True(warrior.CurrentLife < life);
    }

    [Fact]
    public void A_blast_sets_off_the_next_flower_of_a_row()
    {
        mScene.Place("bombs/first of the row", -400);
        AbstractAttack.Create<Attack_ImmovableInvisible>(new(new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.None, Interactors.BombInteractor) { AttackDuration = 0.05f },
            new(350, 0, 0), default, Hero.Object, NewConstants.LayerNumbers.PLAYER_ATTACK));
        Run(0.3f);
        Assert.Equal("GROWING", StateOf(mScene.Get<Puzzle_BombFlower>("bombs/second of the row")));
    }

    [Fact]
    public void A_bomb_drowns_without_a_blast_and_its_flower_grows_the_next()
    {
        var bomb = Cut("bombs/flower at the pond");
        mScene.Game.RunUntil(() => StateOf(bomb) == "DROWNED", 1);
        mScene.Game.RunUntil(() => StateOf(mScene.Get<Puzzle_BombFlower>("bombs/flower at the pond")) == "RIPE", 2);
        Assert.Null(mScene.Game.World.Find<Attack_BombExplosion>());
    }

    [Fact]
    public void The_hook_fetches_the_bomb_and_leaves_the_flower()
    {
        var flower = mScene.Get<Puzzle_BombFlower>("bombs/flower at the pond");
        CastAt("bombs/flower at the pond");
        Assert.Equal("ON_THE_GROUND", StateOf(flower.ActiveBomb!));
        Assert.InRange(Vector3.Distance(flower.ActiveBomb!.Object.Position, Hero.Position), 45, 200);
    }

    [Fact]
    public void Bamboo_loses_a_stalk_at_each_of_three_cuts()
    {
        mScene.Place("bombs/bamboo", 150);
        foreach (string state in new[] { "ONE_HIT", "TWO_HIT", "CUTTED" })
        {
            mScene.Strike("bombs/bamboo", Interactors.CutBambooInteractor, Interactors.PropInteractor);
            Run(0.1f);
            Assert.Equal(state, StateOf(mScene.Get<Puzzle_Bamboo>("bombs/bamboo")));
        }
    }

    // ---- sap

    private Puzzle_MagicSap FetchSap()
    {
        mScene.Place("sap/birth", -250);
        Run(2.2f);
        CastAt("sap/birth");
        return Hero.MagicSap!;
    }

    [Theory]
    [InlineData(1.7f, false)]
    [InlineData(1.9f, true)]
    public void Only_a_hook_that_is_thrown_when_the_drop_has_fallen_takes_the_sap(float thrownAt, bool takes)
    {
        var altar = mScene.Get<Puzzle_MagicSap_Altar_Birth>("sap/birth");
        mScene.Place("sap/birth", -250);
        Hero.FishingRod.Fish(-Vector3.UnitZ, null);
        float swing = mScene.TimeUntil(() => Hero.FishingRod.CurrentWorkingHook);
        mScene.Game.RunUntil(() => altar.StateMachine.CurrentState!.Elapsed >= thrownAt - swing, 2);
        Hero.Position -= Vector3.UnitX * 30;
        Hero.FishingRod.Fish(Vector3.UnitX, null);
        Run(2);
        Assert.Equal(takes, (bool)Hero.MagicSap);
    }

    [Theory]
    [InlineData("swing")]
    [InlineData("cast at a wall")]
    [InlineData("swap")]
    public void Sap_bursts_at_a(string cause)
    {
        InventoryManager.SetItemOnInventory(new(mScene.Game.World.Content.Asset<AbstractItem>("Lure_Bomb"), 1));
        var sap = FetchSap();
        int bursts = 0;
        Puzzle_MagicSap.EventSapExploded += _ => bursts++;
        if (cause == "cast at a wall") Hero.FishingRod.Fish(Vector3.UnitZ, null);
        else mScene.Game.Press(cause == "swing" ? "ATTACK" : "SETTINGS");
        Run(1.5f);
        Assert.Equal((1, false, false), (bursts, (bool)Hero.MagicSap, sap.Object.Active));
    }

    [Fact]
    public void Sap_that_was_carried_out_of_its_scene_hears_of_no_lure_any_more()
    {
        Assert.True(FetchSap());
        mScene.Reload();
        int bursts = 0;
        Puzzle_MagicSap.EventSapExploded += _ => bursts++;
        InventoryManager.SetItemOnInventory(new(mScene.Game.World.Content.Asset<AbstractItem>("Lure_Bomb"), 1));
        Run(0.1f);
        mScene.Game.Press("SETTINGS");
        Run(0.5f);
        Assert.Equal((0, true), (bursts, InventoryManager.SelectedLure is Lure_Bomb));
    }

    [Fact]
    public void Sap_waits_in_a_relay_through_a_fight_and_then_opens_the_gate_of_its_target()
    {
        FetchSap();
        CastAt("sap/relay");
        Assert.False(Hero.MagicSap);
        mScene.Game.Press("ATTACK");
        Run(1);
        CastAt("sap/relay");
        Assert.True(Hero.MagicSap);
        CastAt("sap/target");
        mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is not VudOverState_Idle, 2);
        mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is VudOverState_Idle && Clock.Scale == 1, 10);
        Assert.True(mScene.Get<IGate>("sap/gate").IsOpened() && GameCamera.Instance!.IsAttached);
    }
}

/// <summary>The same things where the levels have them.</summary>
public sealed class PuzzlesInLevelsTests
{
    [Fact]
    public void One_blast_runs_through_the_whole_row_of_flowers()
    {
        using var scene = new PlayedScene("3_2");
        scene.Game.World.State.Do("peace");
        scene.Protect();
        scene.Place("pass it on/bomb-flower 1", -150);
        scene.Strike("pass it on/bomb-flower 1", Interactors.BombInteractor);
        scene.Game.RunUntil(() => scene.Get<Puzzle_BombFlower>("pass it on/bomb-flower 5").StateMachine.CurrentState!.StateKey.StateName == "GROWING", 6);        // the camera shows the gate behind it
    }

    [Fact]
    public void A_woken_altar_and_its_gate_are_so_again_when_their_scene_loads()
    {
        using var scene = new PlayedScene("3_3_1");
        var altar = scene.Get<Puzzle_MagicSap_Altar_Target>("the foot of the stairs/thirsty shell");
        scene.Game.World.State.Do("peace");
        scene.Place("the foot of the stairs/thirsty shell", 0, -150);
        altar.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.ReceiveMagicSap);
        scene.Game.RunUntil(() => scene.Get<IGate>("the foot of the stairs/north gate").IsOpened(), 8);
        scene.Game.RunUntil(() => scene.Hero.StateMachine.CurrentState is VudOverState_Idle, 5);
        scene.Reload();
        scene.Place("the foot of the stairs/thirsty shell", 0, -150);
        scene.Game.Run(0.5f);
        Assert.Equal("ENERGIZED", scene.Get<Puzzle_MagicSap_Altar_Target>("the foot of the stairs/thirsty shell").StateMachine.CurrentState!.StateKey.StateName);
        Assert.True(scene.Get<IGate>("the foot of the stairs/north gate").IsOpened() && scene.Hero.StateMachine.CurrentState is VudOverState_Idle && GameCamera.Instance!.IsAttached);
    }

    [Fact]
    public void Nobody_bites_the_hero_while_the_camera_shows_what_his_sap_has_woken()
    {
        using var scene = new PlayedScene("3_3_1");
        scene.Game.World.State.Do("peace");
        scene.Place("the churn/thirsty shell", 0, -150);
        int life = scene.Hero.CurrentLife;
        scene.Get<Puzzle_MagicSap_Altar_Target>("the churn/thirsty shell").StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.ReceiveMagicSap);
        scene.Game.RunUntil(() => !GameCamera.Instance!.IsAttached, 1);
        SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(scene.Hero.Position + new Vector3(0, -100, 0));
        scene.Game.RunUntil(() => GameCamera.Instance!.IsAttached, 12);
        Assert.Equal(life, scene.Hero.CurrentLife);
        scene.Game.RunUntil(() => scene.Hero.CurrentLife < life, 10);
    }

    [Fact]
    public void Cut_bamboo_is_down_and_out_of_the_way_when_its_scene_loads_again()
    {
        using var scene = new PlayedScene("1_1");
        scene.Get<Puzzle_Bamboo>("the humming chest/bamboo 1").TryReceiveDamage(default, default, 3);
        scene.Reload();
        scene.Game.World.State.Do("peace");
        scene.Place("the humming chest/bamboo 1");
        scene.Game.Run(1);
        var bamboo = scene.Get<Puzzle_Bamboo>("the humming chest/bamboo 1");
        Assert.Equal((false, "CuttingBamboo03"), (bamboo.Find<Collider>()!.Enabled, bamboo.Animators[0].CurrentClip));
    }

    [Fact]
    public void The_solved_levers_summon_the_enemies_of_their_room()
    {
        using var scene = new PlayedScene("1_4_1");
        scene.Protect();
        scene.Place("well oiled/the noise");
        var enemy = PlayDeeds.FindObject("well oiled/warrior-corrupted 1 of wave 1");
        scene.Game.Run(1);
        Assert.False(enemy.Active);
        scene.Get<Warner>("well oiled/all five").ChangeClearState(true);
        scene.Game.RunUntil(() => enemy.Active, 6);
    }
}
