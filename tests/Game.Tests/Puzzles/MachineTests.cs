using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using vorel.Corvane.Traps;
using static vorel.Corvane.Traps.AbstractMovingElement;

namespace Corvane.Game.Tests.Puzzles;

public sealed class RouteTests
{
    private readonly List<string> mFaults = [];

    private Route Built(eWrapModes mode, float[] points, params float[] durations)
    {
        var route = new Route(mode, ePlatformMovementAxis.X, [.. points], [.. durations]);
        route.RefreshTargetPositions(default, mFaults.Add);
        return route;
    }

    [Fact]
    public void A_loop_closes_exactly_and_can_be_turned_round_shifted_and_evened_out()
    {
        var route = Built(eWrapModes.Loop, [0, 300, 200, -290], 4, 1, 2, 3);
        Assert.Equal([default, new(300, 0, 0), new(300, 0, 200), new(0, 0, 200)], route.TargetPositions);
        Assert.Equal(-300, route.MovementPoints[3]);
        route.InvertDirection(mFaults.Add);
        Assert.Equal([default, new(0, 0, 200), new(300, 0, 200), new(300, 0, 0)], route.TargetPositions);
        Assert.Equal([1, 4, 3, 2], route.MovementDurations);
        route.ShiftStartingPoint(1, mFaults.Add);
        Assert.Equal([new(0, 0, 200), new(300, 0, 200), new(300, 0, 0), default], route.TargetPositions);
        route.ApplyConstantSpeed(mFaults.Add);
        Assert.Equal([1.41f, 3, 1.41f, 3], route.MovementDurations);
        Assert.Empty(mFaults);
    }

    [Fact]
    public void A_ping_pong_route_of_one_leg_keeps_its_time() =>
        Assert.Equal([0.01f, 5, 0.01f, 5], Built(eWrapModes.PingPong, [0, 300], 5, 5).EffectiveMovementDurations);

    [Fact]
    public void What_cannot_be_run_is_mended_and_named()
    {
        var route = Built(eWrapModes.Loop, [0, 0, 200], 1, -1);
        Assert.Equal(3, mFaults.Count);
        Assert.Equal([0, 500, 200, -500], route.MovementPoints);
        Assert.Equal([1, 1, 1, 1], route.MovementDurations);
    }
}

/// <summary>What goes by the clock in "gallery traps".</summary>
public sealed class MachineTests : IDisposable
{
    private const float NEARLY = 0.1f;                           // seconds

    private readonly PlayedScene mScene = new("gallery traps");

    public void Dispose() => mScene.Dispose();

    /// <summary>The room wakes now.</summary>
    private void Enter(string path, float east = 0, float north = 0) => mScene.Game.World.State.Do($"place {path} {east} {north}");

    /// <summary>Seconds from now at which the value changes.</summary>
    private void AssertChanges<T>(Func<T> value, params float[] expected)
    {
        float time = 0;
        foreach (float at in expected)
        {
            var before = value();
            time += mScene.TimeUntil(() => !Equals(value(), before));
            Assert.Equal(at, time, NEARLY);
        }
    }

    [Fact]
    public void A_loop_is_complete_at_its_last_corner_and_begins_anew_with_its_room()
    {
        var block = mScene.Get<MovingSpikedBlock>("spikes/block");
        var start = block.Object.Position;
        var (rounds, corner) = (0, start);
        block.OnRouteCompleted += () => (rounds, corner) = (rounds + 1, block.Object.Position);
        Enter("spikes/timed", 0, -250);
        AssertChanges(() => rounds, 3, 7);
        Assert.Equal(block.TargetPositions[^1], corner);
        mScene.Game.Run(0.5f);
        Assert.True(Vector3.Distance(start - Vector3.UnitZ * 1.5f * LevelGrid.TILE_DEPTH, block.Object.Position) < 6);
        Enter("rings/start");
        Assert.Equal(start, block.Object.Position);
    }

    [Theory]
    [InlineData("timed", 0, 1, 3)]
    [InlineData("third", 1, 2, 3)]                               // of a train
    [InlineData("glowing", 2.5f, 5.75f, 10.25f)]
    public void Spikes_rise_and_sink_at_their_times(string name, float up, float down, float upAgain)
    {
        var trap = mScene.Get<SpikedTrap>("spikes/" + name);
        Enter("spikes/timed", 0, -250);
        AssertChanges(() => trap.IsSpiked, up, down, upAgain);
    }

    [Theory]
    [InlineData("spikes/glowing", 0, 0)]
    [InlineData("spikes/rods", 0, 130)]
    [InlineData("spikes/solid rods", 0, 110)]
    [InlineData("spikes/block", 200, 0)]
    [InlineData("rings/electric", 0, 0)]
    [InlineData("turrets/darts", 0, -300)]
    [InlineData("turrets/fire", -300, 86)]
    public void It_hurts_whoever_waits_in_its_way(string path, float east, float north)
    {
        Enter(path, east, north);
        int life = mScene.Hero.CurrentLife;
        mScene.Game.RunUntil(() => mScene.Hero.CurrentLife < life, 8);
    }

    [Fact]
    public void Rods_that_a_lever_has_stopped_hurt_nobody()
    {
        mScene.GoTo("3_3_1");
        foreach (string eel in new[] { "dairy eel", "eel 1" }) PlayDeeds.FindObject($"the churn/{eel}").Destroy();
        mScene.Place("the churn/lever", 0, -90);
        mScene.Strike("the churn/lever");
        mScene.Game.Run(1);
        float turn = mScene.Get<RotatoryTrap>("the churn/trap-rotating 1").Turn;
        int life = mScene.Hero.CurrentLife;
        var pole = PlayDeeds.FindObject("the churn/trap-rotating 1").Position;
        for (int degrees = 0; degrees < 360; degrees += 15)
        {
            mScene.Hero.Position = pole + Vector3.Transform(Vector3.UnitX * 120, Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180));
            mScene.Game.Run(0.05f);
        }
        Assert.Equal((turn, life), (mScene.Get<RotatoryTrap>("the churn/trap-rotating 1").Turn, mScene.Hero.CurrentLife));
    }

    [Fact]
    public void Volleys_come_from_opposite_pipes_that_turn_clockwise()
    {
        var pipes = new List<Blowpipe>();
        mScene.Get<Puzzle_RotatoryTurret>("turrets/darts").Object.FindAllBelow(pipes);
        Enter("turrets/darts", -400, 200);
        mScene.Game.Run(0.9f);
        foreach (string expected in (string[])["", "South North", "Southwest Northeast", "West East"])
        {
            Assert.Equal(expected, string.Join(' ', pipes.Where(pipe => pipe.CurrentState != Blowpipe.eBlowpipeState.Disabled).Select(pipe => pipe.Facing)));
            mScene.Game.Run(expected == "" ? 0.3f : 2);
        }
    }

    [Theory]
    [InlineData("timed", Anchor.HatchAnchorStates.PassThrough)]
    [InlineData("electric", Anchor.HatchAnchorStates.Damage)]
    public void A_cycling_hatch_is_of_no_use_for_two_seconds_in_seven_and_a_cast_in_time_puts_that_off(string name, Anchor.HatchAnchorStates closed)
    {
        var hatch = mScene.Get<Anchor>("rings/" + name);
        mScene.Game.RunUntil(() => hatch.AnchorResult == Anchor.HatchAnchorStates.Pull, 3);
        mScene.Game.RunUntil(() => hatch.AnchorResult == closed, 8);
        AssertChanges(() => hatch.AnchorResult, 2, 7, 9);
        mScene.Game.Run(4.3f);
        Assert.Equal(Anchor.HatchAnchorStates.Pull, hatch.TryUse(mScene.Hero, default));
        Assert.InRange(mScene.TimeUntil(() => hatch.AnchorResult == closed), 4.8f, 5.3f);
    }

    [Theory]
    [InlineData(0, 40, false)]                           // he stands on it
    [InlineData(0, 75, true)]
    [InlineData(75, 0, true)]
    public void A_hatch_at_his_feet_carries_off_whoever_aims_at_it(float east, float north, bool isMeant)
    {
        var hero = mScene.Hero;
        mScene.Place("rings/in", east, north);
        hero.LookingAngleInRadians = MathF.Atan2(-north, -east);
        mScene.Game.Hands.Hold("pad.RightStick" + (north > 0 ? "Down" : "Left"));
        mScene.Game.Run(0.3f);
        mScene.Game.Press("pad.R2");
        bool isCarried = false;
        for (int i = 0; i < 90; i++, mScene.Game.Step()) isCarried |= hero.IsTeleportingByHatch;
        Assert.Equal(isMeant, isCarried);
    }

    public enum Interruption { Showcase, Dialog, Scene, Lesson }

    [Theory]
    [InlineData(typeof(VudOverState_Fishing), Interruption.Showcase)]
    [InlineData(typeof(VudOverState_HatchTeleporting), Interruption.Showcase)]
    [InlineData(typeof(VudOverState_Fishing), Interruption.Dialog)]
    [InlineData(typeof(VudOverState_HatchTeleporting), Interruption.Dialog)]
    [InlineData(typeof(VudOverState_Fishing), Interruption.Scene)]
    [InlineData(typeof(VudOverState_HatchTeleporting), Interruption.Scene)]
    [InlineData(typeof(VudOverState_Fishing), Interruption.Lesson)]
    [InlineData(typeof(VudOverState_HatchTeleporting), Interruption.Lesson)]
    public void The_way_through_a_hatch_goes_on_whatever_takes_the_controls(Type state, Interruption interruption)
    {
        var hero = mScene.Hero;
        mScene.Game.World.State.Do("aim rings/in");
        mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Run(0.4f);
        mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.RunUntil(() => !hero.CanUpdateInternally && hero.StateMachine.CurrentStateType == state, 2);
        switch (interruption)
        {
            case Interruption.Showcase:
                var showcase = new GateShowcase(mScene.Get<Anchor>("rings/shore"), new());
                showcase.Show(showcase.Return);
                mScene.WatchShowcase();
                Assert.Equal((state, false), (hero.StateMachine.CurrentStateType, hero.CanUpdateInternally));
                break;
            case Interruption.Dialog:
                DialogManager.StartDialog([new("LESSON_WAYPOINT_1", typeof(NPC_Companion))], LocalizationSheets.Other);
                mScene.Game.Hold("RIGHT", 2);                    // he has arrived, but listens
                mScene.WaitForControl();
                break;
            case Interruption.Scene:
                hero.RemovePlayerControl();
                mScene.Game.Hold("RIGHT", 2);
                Assert.IsType<VudOverState_WaitingCinematics>(hero.StateMachine.CurrentState);
                hero.ReturnPlayerControl();
                break;
            case Interruption.Lesson:
                hero.StopRunner();
                break;
        }
        mScene.Game.RunUntil(() => hero.CanUpdateInternally, 4);
        Assert.Equal((mScene.Get<Anchor>("rings/out").CenterPosition, true), (hero.Position, hero.DetectCollisions));
    }

    [Fact]
    public void A_scene_also_takes_a_hero_who_casts_out_of_quickmud()
    {
        var hero = mScene.Hero;
        mScene.Place("spikes/quickmud");
        hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
        Assert.IsType<VudOverState_FishingQuickmud>(hero.StateMachine.CurrentState);
        hero.RemovePlayerControl();
        mScene.Game.Run(2);
        Assert.Equal((typeof(VudOverState_WaitingCinematics), false), (hero.StateMachine.CurrentStateType, hero.IsImmobilized));
        Assert.Null(hero.TinyFlyingFish.BalloonIcon);
        hero.ReturnPlayerControl();
        Assert.IsType<VudOverState_Idle>(hero.StateMachine.CurrentState);
    }

    [Fact]
    public void Mud_does_not_take_a_hero_who_can_be_hurt_again_while_he_flies_over_it()
    {
        var hero = mScene.Hero;
        mScene.Protect();
        mScene.Place("spikes/quickmud");
        mScene.Game.World.State.Do("aim spikes/way out");
        mScene.Game.Run(0.1f);
        mScene.Game.Hold("mouse.Right", 0.1f);
        mScene.Game.RunUntil(() => hero.IsTravellingWithHook, 2);
        hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, false);
        Assert.True(hero.IsTravellingWithHook);
        mScene.Game.RunUntil(() => !hero.IsTravellingWithHook, 2);
        Assert.False(mScene.Get<TrapImmobilization>("spikes/quickmud").CharImmobilized);
    }

    [Fact]
    public void Slime_poisons_until_the_last_puddle_is_left()
    {
        mScene.Place("spikes/slime", 55);
        mScene.Place("spikes/more slime", 20);
        Assert.True(mScene.Hero.IsInSlimyGround);
        mScene.Place("spikes/more slime", 150);
        Assert.False(mScene.Hero.IsInSlimyGround);
    }
}
