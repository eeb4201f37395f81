using vorel.Corvane.Props;
using vorel.Corvane.Water;
using static Interactors;
using static PropStateMachine.eStateMachineMessage;

namespace Corvane.Game.Tests.Levels;

public sealed class PropTests : IDisposable
{
    private readonly PlayedScene mScene = new("gallery things");

    private HeadlessGame Game => mScene.Game;

    public void Dispose() => mScene.Dispose();

    private void Strike(string path, params Interactors[] interactors)
    {
        mScene.Strike(path, interactors);
        Game.Run(0.05f);
    }

    private int Playing(ParticleAlias effect) => PoolManager.Instance.FindPool(ParticleRetriever.GetPath(effect))?.HandedOutCount ?? 0;

    private int CountDrops()
    {
        var drops = new List<ItemBehaviour_Base>();
        Game.World.FindAll(drops);
        return drops.Count;
    }

    [Theory]
    [InlineData("RIGHT", typeof(VudOverState_Rolling), -150, 0)]
    [InlineData("UP", typeof(VudOverState_Rolling), 0, -150)]
    [InlineData("DOWN", typeof(VudOverState_Rolling), 0, 150)]
    [InlineData("LEFT", typeof(VudOverState_Rolling_SpikedArmor), 150, 0)]
    [InlineData("DOWN", typeof(VudOverState_Rolling_SpikedArmor), 0, 150)]
    public void A_roll_breaks_a_barrel_from_all_sides(string way, Type roll, float east, float north)
    {
        mScene.Hero.AddEquipableStates([new(roll)]);
        mScene.Place("breakables/barrel", east, north);
        Game.Hands.Hold(way);
        Game.Hands.Hold("ROLL");
        Game.RunUntil(() => mScene.Get<Barrel>("breakables/barrel").GetIsDestroyed(), 0.6f);
    }

    [Fact]
    public void A_rock_breaks_once_under_the_right_blows_and_stays_broken()
    {
        var rock = mScene.Get<Rock>("breakables/rock");
        rock.ReceiveDamage(rock.PropLife - 3);             // a life of 3
        int destroyed = 0, paths = 0;
        rock.PropDestroyed += _ => destroyed++;
        BaseGroundProp.NavMeshRefreshed += () => paths++;

        Strike("breakables/rock", PropInteractor);
        Assert.Equal((3, 1), (rock.PropLife, Playing(ParticleAlias.StoneHit)));
        for (int life = 2; life > 0; life--)
        {
            Game.RunUntil(() => Playing(ParticleAlias.StoneHit) == 0, 5);
            Strike("breakables/rock", BrokenRockInteractor, PropInteractor);
            Assert.Equal((life, 1), (rock.PropLife, Playing(ParticleAlias.StoneHit)));
        }
        Game.RunUntil(() => Playing(ParticleAlias.StoneHit) == 0, 5);
        Strike("breakables/rock", BrokenRockInteractor, PropInteractor);
        Assert.Equal((0, 1), (Playing(ParticleAlias.StoneHit), Playing(ParticleAlias.RockExplosion)));
        Assert.True(AudioManager.IsPlaying(AudioID.BigRock_Break));
        Strike("breakables/rock", BrokenRockInteractor);
        Assert.Equal((1, 1), (destroyed, paths));

        mScene.Reload();
        rock = mScene.Get<Rock>("breakables/rock");
        Assert.True(rock.GetIsDestroyed() && !rock.Find<Collider>()!.Enabled && rock.Object.Descendant("broken")!.Active);
        Assert.Equal((0, 0), (CountDrops(), Playing(ParticleAlias.RockExplosion)));
    }

    [Theory]
    [InlineData("bush", CutBushInteractor, true)]
    [InlineData("bush", CutPropInteractor | PropInteractor, false)]
    [InlineData("grass-tall", CutBushInteractor | PropInteractor, true)]
    [InlineData("bush-big", CutBushInteractor | PropInteractor, false)]
    [InlineData("barrel", RollInteractor, true)]
    [InlineData("barrel", PropInteractor, false)]
    [InlineData("fruit-bag", PropInteractor, true)]
    [InlineData("fruit-bag", CutPropInteractor, false)]
    [InlineData("fish-skull", RollInteractor, false)]
    public void What_is_cut_stays_cut_when_its_room_wakes_again(string name, Interactors attack, bool breaks)
    {
        var prop = mScene.Get<BaseGroundProp>($"breakables/{name}");
        Strike($"breakables/{name}", attack);
        mScene.Place("finds/signpost", 0, 300);
        mScene.Place("breakables/start");

        var seen = new List<SpriteRenderer>();
        prop.Object.FindAllBelow(seen);
        Assert.Equal((breaks, !breaks), (prop.GetIsDestroyed(), prop.Find<Collider>()!.Enabled));
        Assert.All(seen, picture => Assert.True(picture.Enabled));
    }

    /// <summary>It shows left and up right; its boards look left as they are drawn.</summary>
    [Fact]
    public void A_signpost_has_a_board_for_each_way_and_the_one_that_points_up_hangs_highest()
    {
        var post = PlayDeeds.FindObject("finds/signpost").FindBelow<FigureTree>()!;
        Assert.Equal([(true, -1, 30), (true, 1, 0), (false, 1, 0)],
            new[] { "board-1", "board-2", "board-3" }.Select(name => post.Part(name)!).Select(board => (board.Active, board.LocalScale.X, MathF.Round(board.LocalEulerAngles.Z))));
    }

    [Theory]
    [InlineData("bush")]
    [InlineData("grass-tall")]
    [InlineData("bush-big")]
    public void Plants_shake_when_the_hero_walks_into_them_and_then_rest_their_animator(string name)
    {
        var plant = mScene.Get<Bush>($"breakables/{name}");
        mScene.Place($"breakables/{name}", 0, name == "bush-big" ? 110 : -90);
        Game.Hands.Hold(name == "bush-big" ? "DOWN" : "UP");
        Game.RunUntil(() => plant.Animators[0].IsPlaying, 1);
        Game.Hands.Release(name == "bush-big" ? "DOWN" : "UP");
        Game.RunUntil(() => !plant.Animators[0].Enabled, 2);
        Assert.Equal(1, plant.Animators[0].NormalizedTime, 0.001f);
    }

    [Fact]
    public void The_coin_rock_pays_four_draws_for_a_crack_and_seven_for_the_last()
    {
        int coins = 0;
        ItemDroppable.EvtDroppedItem += drop => coins += drop.ItemBehaviour.Item is Item_Coin ? 1 : 0;
        Strike("breakables/coin-rock", BrokenRockInteractor);
        Assert.InRange(coins, 4 * 2, 4 * 3);
        coins = 0;
        Strike("breakables/coin-rock", BrokenRockInteractor);    // it still shakes
        Assert.Equal(0, coins);
        Strike("breakables/coin-rock", BrokenRockInteractor);
        Assert.InRange(coins, 7 * 2, 7 * 3);
    }

    [Theory]
    [InlineData(Dummy.DeathTypes.Knockdown, AbstractAttackInfo.DazeTypes.Knockdown, false, 1)]
    [InlineData(Dummy.DeathTypes.Knockdown, AbstractAttackInfo.DazeTypes.Daze, true, 0)]
    [InlineData(Dummy.DeathTypes.SpecialAttack, AbstractAttackInfo.DazeTypes.Knockdown, false, 0)]
    [InlineData(Dummy.DeathTypes.SpecialAttack, AbstractAttackInfo.DazeTypes.Daze, true, 1)]
    public void The_dummy_falls_once_and_only_to_the_attack_it_waits_for(Dummy.DeathTypes diesWith, AbstractAttackInfo.DazeTypes daze, bool isSpecial, int falls)
    {
        var dummy = mScene.Get<Dummy>("breakables/dummy");
        int fallen = 0;
        (dummy.DiesWith, var hero) = (diesWith, mScene.Hero.Object);
        dummy.EventReceivedLastSlash += () => fallen++;
        for (int i = 0; i < 2; i++)
        {
            var info = new AttackInfo_MainCharWeapons(daze) { IsSpecial = isSpecial, AttackDuration = 0.05f };
            AbstractAttack.Create<Attack_ImmovableInvisible>(new AttackDataPack(info, dummy.Object.Position - hero.Position, default, hero, NewConstants.LayerNumbers.PLAYER_ATTACK));
            Game.Run(0.05f);
            if (i == 0) Assert.False(dummy.DummyAnimator.Enabled);
            Game.Run(0.2f);
        }
        Assert.Equal((falls, true), (fallen, dummy.DummyAnimator.Enabled));
        Assert.Null(dummy.Find<ShaderEffectCentral>()!.CurrentShaderEffect);
    }

    [Fact]
    public void The_poison_mushroom_warns_then_hurts_and_comes_again_for_a_hero_who_stays()
    {
        var mushroom = mScene.Get<MushroomPoison>("finds/poison");
        string State() => mushroom.StateMachine.CurrentState!.StateKey.StateName;
        int life = mScene.Hero.CurrentLife;
        mScene.Place("finds/poison", -110);
        Game.RunUntil(() => State() == "SHAKE", 1);
        Assert.Equal(1.25f, mScene.TimeUntil(() => State() == "RELEASE"), 0.05f);
        Assert.Equal(life, mScene.Hero.CurrentLife);
        Game.RunUntil(() => State() == "IDLE", 1);
        Assert.True(mScene.Hero.CurrentLife < life);

        mScene.Place("finds/poison", -205);
        Assert.Equal(2.95f, mScene.TimeUntil(() => State() == "PRE_SHAKE"), 0.1f);
        Game.RunUntil(() => State() == "SHAKE", 1);
        mScene.Place("breakables/start");
        Game.Run(0.2f);
        Assert.False(AudioManager.IsPlaying(AudioID.Puzzle_MushroomPoison_PreparingAttack) || mushroom.StateMachine.IsInitialized);
    }

    [Fact]
    public void The_machine_handles_messages_in_turn_and_survives_an_error()
    {
        var prop = mScene.Get<BaseGroundProp>("breakables/bush");
        var machine = prop.StateMachine;
        PropStateKey first = new("first"), second = new("second"), third = new("third");
        var heard = new List<string>();
        machine.AddStates(
        [
            new PropState(prop, first).Lasting(0.1f).AtFrame(9, () => heard.Add("behind its end")).On(Open, () => throw new InvalidOperationException()).On(WaitTimeFinished, second),
            new PropState(prop, second).OnEnter(() => machine.InterpretMessage(Reset)).OnEnter(() => heard.Add("second")).On(Reset, third),
            new PropState(prop, third, "Shake").Looping().AtFrame(20, () => heard.Add("frame")).On(Reset, third).On(WaitTimeFinished, () =>
            {
                heard.Add("over");
                return null;
            }),
        ]);
        machine.SetState(first);
        Assert.Throws<InvalidOperationException>(() => machine.InterpretMessage(Open));
        Game.Run(2);
        machine.InterpretMessage(Reset);
        Game.Run(2);

        Assert.Equal(["second", "frame", "over", "frame", "over"], heard);
        Assert.Same(second, machine.PreviousDifferentState!.StateKey);
    }

    [Fact]
    public void Waves_go_on_for_ever_and_out_of_step()
    {
        mScene.Place("water/swimmer", 0, -250);
        SceneObject fish = mScene.Get<SwimmingFish>("water/swimmer").Object, pondFish = mScene.Get<SwimmingFish>("water/pond fish").Object;
        Vector3 start = fish.Position, pondStart = pondFish.Position;
        Game.Run(8);
        var animators = Array.ConvertAll(["wave", "wave-calm", "wave-slow", "wave-strip", "wave-strip-calm", "water-decal", "coast", "decal of a map", "wave of a map"], name => mScene.Get<Animator>($"water/{name}"));
        Assert.All(animators, animator => Assert.True(animator.Enabled && animator.IsPlaying, animator.Name));
        Assert.Equal(0, Vector3.Distance(start + new Vector3(320, 0, 0), fish.Position), 2f);
        Assert.Equal(0, Vector3.Distance(pondStart + new Vector3(320 - 3 * LevelGrid.TILE_WIDTH, 0, 0), pondFish.Position), 2f);      // it began again
    }

    [Fact]
    public void A_loose_block_slides_while_the_hero_leans_on_it_and_stops_when_he_leaves()
    {
        var block = mScene.Get<Body>("water/loose block").Object;
        float from = block.Position.X;
        mScene.Place("water/loose block", -80);
        Game.Run(1.5f);
        Game.Hands.Hold("RIGHT");
        Game.Run(0.5f);
        Game.Hands.Release("RIGHT");
        Game.Run(0.5f);
        float left = block.Position.X;
        Game.Run(0.5f);
        Assert.InRange(left - from, 30, 280);
        Assert.Equal(left, block.Position.X);
    }
}

/// <summary>Templates are found from content, so that a new prop is tried without anybody thinking of it.</summary>
public sealed class PropTemplateTests
{
    /// <summary>Those that rooms place. Pooled ones need their creator, whose tests try them.</summary>
    public static TheoryData<string> Templates
    {
        get
        {
            using var game = GameHost.InScene("gallery foundation");
            return [.. game.World.Content.Templates.Where(template => template.Root.Find<BaseGroundProp>() && !template.Root.Find<PoolElement>()).Select(template => template.Name)];
        }
    }

    [Theory]
    [MemberData(nameof(Templates))]
    public void A_prop_has_its_clips_takes_every_attack_and_sleeps_and_wakes(string template)
    {
        using var scene = new PlayedScene("gallery things");
        var game = scene.Game;
        var root = Template.CopyTree(game.World.Content.Template(template).Root);
        root.LocalPosition = scene.Hero.Position + new Vector3(600, 0, 0);
        if (!root.Find<BaseObjectLifetimeController>()) root.Add<AreaObjectLifetimeController>();
        if (root.FindBelow<Collider>() is null) root.Add<BoxCollider>(feet => feet.Size = new(50, 200, 50));
        game.World.Insert(root);
        var prop = root.Find<BaseGroundProp>()!;
        prop.LifetimeController.InvokeOnActivate();

        foreach (var state in prop.StateMachine.States)
        {
            var clip = state.AnimationName == "" ? null : prop.Animators[0].FindClip(state.AnimationName);
            Assert.True(state.AnimationName == "" || clip is not null, $"{state.StateKey} plays {state.AnimationName}, which its drawing lacks");
            float frames = state.OverrideStateDuration * Clock.FRAMES_PER_SECOND ?? clip?.Length ?? 1;
            if (!state.IgnoresDuration && state.DictionaryMessageState.ContainsKey(WaitTimeFinished))
                Assert.All(state.FrameStampedActions, action => Assert.True(action.TargetFrame < frames, $"{state.StateKey} ends before its action at frame {action.TargetFrame}"));
        }

        foreach (var interactor in Enum.GetValues<Interactors>())
        {
            var info = new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.None, interactor) { AttackDuration = 0.05f };
            AbstractAttack.Create<Attack_ImmovableInvisible>(new AttackDataPack(info, new(600, 0, 0), default, scene.Hero.Object, NewConstants.LayerNumbers.PLAYER_ATTACK));
            game.Run(0.1f);
        }
        int life = prop.PropLife;
        prop.LifetimeController.InvokeOnSleep();
        game.Run(0.1f);
        prop.LifetimeController.InvokeOnActivate();
        game.Run(1);
        Assert.True(prop.StateMachine.IsInitialized);
        Assert.Equal(prop.ShouldResetStatus() ? prop.LifeInitialized : life, prop.PropLife);
    }
}
