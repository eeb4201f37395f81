using Corvane.Game.Tests.Enemies;
using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using vorel.Corvane.HookPullable;
using vorel.Corvane.PushableObject;
using vorel.Corvane.Weapons;
using static vorel.Corvane.Weapons.HookAimRenderer;

namespace Corvane.Game.Tests.Characters;

/// <summary>Casts in the pond of the arsenal.</summary>
public sealed class HookTests : IDisposable
{
    private readonly PlayedScene mScene = new("gallery arsenal");
    private readonly List<(bool Canceled, IHookPullable? Pulled)> mEnds = [];
    private int mHeads;

    public HookTests()
    {
        mScene.Game.World.State.Do("equip Hook");
        mScene.Place("the pond/bank");
        Rod.HookCreated += _ => mHeads++;
        Rod.OnFishingFinished += (_, canceled, _, pulled) => mEnds.Add((canceled, pulled));
    }

    private MainCharacter Hero => mScene.Hero;
    private FishingRod Rod => Hero.FishingRod;

    public void Dispose() => mScene.Dispose();

    private void BeginCast(Vector3 point) => Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish, new StateDataPack_VudOver_BufferedFishing(point, null));

    private void CastAt(string name)
    {
        var collider = mScene.Get<Component>("the pond/" + name).Find<Character>()?.CombatColliderContainer.Collider ?? mScene.Get<Collider>("the pond/" + name);
        BeginCast(HookSweep.ClosestPointOf(collider, Rod.Object.Position, InventoryManager.SelectedLure!));
        WaitForTheEnd();
    }

    private void WaitForTheEnd() => mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is VudOverState_Idle, 3);

    private void TakeUpFingers()
    {
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        mScene.Game.Run(0.5f);
    }

    private Vector3 WayOfHook => (Rod.CurrentWorkingHook!.Object.Position - Hero.Position).NormalizedIgnoringY();

    /// <summary>The one that throws, so far from its middle.</summary>
    private void TouchStick(float north, float east = 0)
    {
        var stick = ControllerHUD.Instance.MobileHookStick;
        var middle = stick.GetParentCamera(includeInactive: true)!.ToScreen(stick.Position);
        mScene.Game.Hands.Touch(middle.X + east, 1080 - middle.Y - north);
    }

    /// <summary>Around a place beside the hero.</summary>
    private void Wall(int layer, Vector3 from, Vector3 to)
    {
        var wall = mScene.Game.World.NewObject("wall");
        (wall.Layer, wall.Position) = (layer, Hero.Position + (from + to) / 2);
        wall.Add<BoxCollider>(box => box.Size = (to - from) with { Y = 200 });
    }

    [Theory]
    [InlineData("bank", 0, 0)]
    [InlineData("near ring", -430, -330)]            // the ring is barely in reach
    [InlineData("rock", -70, -60)]                   // close to things, and to the hedge
    [InlineData("box", -100, 130)]                   // the border of the room is in reach
    public void The_head_catches_what_the_aim_has_lit_up_or_stops_where_its_line_ends(string place, float east, float north)
    {
        (Vector3 At, HookReturnType Type)? stopped = null;
        Rod.OnFishingReturning += (rod, type) => stopped = (rod.CurrentWorkingHook!.Object.Position, type);
        for (float angle = 0; angle < MathF.Tau; angle += 0.13f)
        {
            mScene.Place("the pond/" + place, east, north);
            stopped = null;
            Rod.StartAiming();
            Hero.LookingAngleInRadians = angle;
            mScene.Game.Step();
            var (promised, isLit) = (Rod.HookAimRenderer.Stop, Rod.HookAimRenderer.GetIsHighlithingSomething());
            Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
            Rod.EndAiming();
            WaitForTheEnd();
            if (isLit) Assert.NotEqual(HookReturnType.Empty, stopped!.Value.Type);
            else if (stopped is { } head) Assert.True(head.Type == HookReturnType.Empty && Vector3.Distance(head.At, promised.Position) < 2, $"at {angle}: {head}, not {promised}");
            else Assert.Equal((AimCollisionTestResultType.Block, true), (promised.Result, mEnds[^1].Canceled));      // the rod itself has struck it
        }
    }

    [Fact]
    public void A_gamepad_aims_with_the_stick_throws_with_the_button_and_calls_the_hook_back_with_it()
    {
        mScene.Game.Press("pad.R2");                                     // without the stick it throws nothing
        mScene.Game.Run(0.3f);
        mScene.Game.Hands.Hold("pad.RightStickUp");
        mScene.Game.Run(0.1f);
        Assert.Equal((0, true), (mHeads, Rod.IsAiming));
        mScene.Game.Hands.Release("pad.RightStickUp");
        mScene.Game.Run(0.3f);
        Assert.Equal((0, false), (mHeads, Rod.IsAiming));
        mScene.Game.Hands.Hold("pad.RightStickUp");
        mScene.Game.Run(0.1f);
        mScene.Game.Press("pad.R2");
        mScene.Game.RunUntil(() => mHeads == 1, 1);
        Assert.True(WayOfHook.Z > 0.9f);
        mScene.Game.Press("pad.R2");
        mScene.Game.Run(0.05f);
        Assert.Equal([(true, null)], mEnds);
        Assert.IsType<VudOverState_Idle>(Hero.StateMachine.CurrentState);
    }

    /// <summary>A finger that lifts drags the stick aside.</summary>
    [Theory]
    [InlineData(0.02f, true)]
    [InlineData(0.1f, false)]
    public void A_thumb_throws_where_it_pointed_a_moment_before_it_let_go(float seconds, bool isNorth)
    {
        TakeUpFingers();
        TouchStick(0);
        mScene.Game.Step();
        TouchStick(80);
        mScene.Game.Run(0.2f);
        TouchStick(0, -80);
        mScene.Game.Run(seconds);
        mScene.Game.Hands.LiftFinger();
        mScene.Game.RunUntil(() => mHeads == 1, 1);
        mScene.Game.Run(0.04f);
        Assert.Equal(isNorth, WayOfHook.Z > 0.9f);
    }

    [Fact]
    public void The_hook_acts_on_the_first_thing_that_reacts_to_it()
    {
        var ring = mScene.Get<Anchor>("the pond/near ring");
        ring.Object.Position = Hero.Position + new Vector3(-100, 0, 0);
        mScene.Get<AbstractEnemy>("the pond/warrior").Position = Hero.Position + new Vector3(-300, 0, 0);
        mScene.Game.Step();
        BeginCast(Hero.Position + new Vector3(-300, Rod.FishingCasterYPosition, 0));
        WaitForTheEnd();
        Assert.Equal(ring.CenterPosition, Hero.Position);
    }

    [Theory]
    [InlineData(66, true)]
    [InlineData(69, false)]
    public void The_auto_aim_looks_67_degrees_aside(float degrees, bool finds)
    {
        mScene.Place("the pond/near ring", -150, 400);
        var lure = InventoryManager.SelectedLure!;
        var ring = mScene.Get<Anchor>("the pond/near ring");
        float straight = Rod.Object.Position.AngleBetweenInRadians(HookSweep.ClosestPointOf(ring.Collider, Rod.Object.Position, lure));
        Rod.StartAiming();
        Assert.Equal(finds, Rod.HookAimRenderer.AutoAimRenderer.UpdateAutoAimRenderer(Rod, straight - float.DegreesToRadians(degrees), lure) == ring.HookHighlighter);
    }

    [Fact]
    public void A_thumb_that_lifts_while_a_key_is_down_has_thrown()
    {
        TakeUpFingers();
        TouchStick(0);
        mScene.Game.Step();
        TouchStick(0, 80);
        mScene.Game.Run(0.3f);
        mScene.Game.Hands.Hold("UP");
        mScene.Game.Run(0.2f);
        mScene.Game.Hands.LiftFinger();
        mScene.Game.Run(0.5f);
        Assert.Equal((1, false), (mHeads, Hero.FishingRod.IsAiming));
    }

    [Fact]
    public void A_roll_during_the_swing_throws_no_head_goes_where_the_stick_points_and_reports_no_old_catch()
    {
        CastAt("box");
        Assert.IsType<PushableBox>(mEnds[0].Pulled);
        var from = Hero.Position;
        BeginCast(from + Vector3.UnitX * 300);
        mScene.Game.Hands.Hold("DOWN");
        mScene.Game.Run(0.1f);
        mScene.Game.Hands.Hold("ROLL");
        mScene.Game.Run(0.4f);
        Assert.IsType<VudOverState_Rolling>(Hero.StateMachine.CurrentState);
        Assert.Equal((1, null), (mHeads, mEnds[1].Pulled));
        Assert.True(Hero.Position.Z < from.Z - 100 && MathF.Abs(Hero.Position.X - from.X) < 1);
    }

    [Fact]
    public void A_cast_without_a_lure_ends_as_canceled()
    {
        InventoryManager.SelectedLure = null;
        BeginCast(Hero.Position + Vector3.UnitX * 300);
        WaitForTheEnd();
        Assert.Equal([(true, null)], mEnds);
    }

    [Fact]
    public void A_cast_asked_for_in_a_roll_goes_where_it_was_aimed()
    {
        mScene.Game.Hands.Hold("DOWN");
        mScene.Game.Hands.Hold("ROLL");
        mScene.Game.Step();
        mScene.Game.World.State.Do("aim the pond/near ring");
        mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Run(0.15f);
        mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.Hands.Release("DOWN");
        mScene.Game.RunUntil(() => mEnds.Count > 0, 3);
        Assert.Equal(mScene.Get<Anchor>("the pond/near ring").CenterPosition, Hero.Position);
    }

    [Fact]
    public void A_scripted_box_is_pulled_to_its_place_once()
    {
        var box = mScene.Get<ScriptedBox>("the pond/box once");
        var place = box.IntermediatePositions![0];
        for (int cast = 0; cast < 2; cast++)
        {
            CastAt("box once");
            Assert.True(Vector3.Distance(place, box.Object.Position) < 0.01f);
        }
        Assert.Equal([(false, box), (false, null)], mEnds);
    }

    [Fact]
    public void An_anchor_is_off_until_the_hero_steps_off_it()
    {
        var ring = mScene.Get<Anchor>("the pond/near ring");
        CastAt("near ring");
        Assert.Equal((ring.CenterPosition, false, true), (Hero.Position, ring.Collider.Enabled, Hero.DetectCollisions));
        mScene.Place("the pond/near ring", -70);
        Assert.True(ring.Collider.Enabled);
    }

    [Fact]
    public void A_hit_in_mid_flight_hurts_but_does_not_leave_the_hero_in_the_water()
    {
        var ring = mScene.Get<Anchor>("the pond/near ring");
        int life = Hero.CurrentLife;
        BeginCast(HookSweep.ClosestPointOf(ring.Collider, Rod.Object.Position, InventoryManager.SelectedLure!));
        mScene.Game.RunUntil(() => Hero.IsTravellingWithHook, 2);
        mScene.Game.Run(0.05f);
        Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 20 });
        WaitForTheEnd();
        Assert.Equal((ring.CenterPosition, true), (Hero.Position, Hero.CurrentLife < life));
    }

    [Fact]
    public void A_small_enemy_comes_to_the_hero_and_the_hero_to_a_big_one()
    {
        var (small, big) = (mScene.Get<AbstractEnemy>("the pond/warrior"), mScene.Get<AbstractEnemy>("the pond/big one"));
        mScene.Place("the pond/warrior", -180, 480);
        var (stood, home) = (Hero.Position, small.Parent);
        CastAt("warrior");
        Assert.Equal((stood, home, true), (Hero.Position, small.Parent, small.DetectCollisions));
        Assert.InRange(Vector3.Distance(small.Position, stood), 100, 190);

        mScene.Place("the pond/big one", -250, -400);
        CastAt("big one");
        Assert.InRange(Vector3.Distance(big.Position, Hero.Position), 90, 220);
    }

    [Fact]
    public void A_hit_that_ends_a_pull_leaves_nobody_on_the_water()
    {
        mScene.Place("the pond/warrior", -600);
        var enemy = mScene.Get<AbstractEnemy>("the pond/warrior");
        var caughtAt = enemy.Position;
        BeginCast(HookSweep.ClosestPointOf(enemy.CombatColliderContainer.Collider, Rod.Object.Position, InventoryManager.SelectedLure!));
        mScene.Game.RunUntil(() => mScene.Game.World.Navigation.Status(enemy.Position, enemy.Position) == PathStatus.Invalid, 2);
        Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 20 });
        mScene.Game.Run(0.5f);
        Assert.Equal(caughtAt, enemy.Position);
    }

    [Fact]
    public void The_auto_aim_goes_for_the_nearest_side_of_a_large_thing()
    {
        mScene.Game.World.State.Do("give Lure_Bomb 1");
        mScene.Game.World.State.Do("equip Lure_Bomb");
        mScene.Place("the pond/rock", -30, -220);
        var rock = mScene.Get<Collider>("the pond/rock");
        Wall(NewConstants.LayerNumbers.SCENARIO_SCENE, new(12, 0, 150), new(100, 0, 170));
        float toMiddle = Rod.Caster.CalculateAngleMainCharShouldFace(rock.Bounds.Center);
        Assert.NotEqual(rock, Rod.FindStop(toMiddle, InventoryManager.SelectedLure!).Collider);
        Rod.StartAiming();
        Rod.HookAimRenderer.UpdateTrajectory(Rod, toMiddle, InventoryManager.SelectedLure!);
        Assert.True(Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
        rock.Object.Destroy();
        Rod.Enabled = false;                                 // until it looks again
        mScene.Game.Step();
        Assert.False(Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
    }

    /// <summary>It meets him where he is seen, which is north of where he stands.</summary>
    [Fact]
    public void A_sawfish_hits_the_foe_who_was_lit_up()
    {
        using var ring = new Ring();
        ring.Game.World.State.Do("give Lure_Saw 1");
        ring.Game.World.State.Do("equip Lure_Saw");
        var (crab, rod) = (ring.Place<Enemy_Crab_Big>(420), ring.Hero.FishingRod);
        ring.Game.Run(0.5f);
        rod.StartAiming();
        ring.Hero.LookingAngleInRadians = float.DegreesToRadians(-12);
        ring.Game.Step();
        Assert.Equal(crab, rod.HookAimRenderer.Stop.Highlighter!.FindAbove<AbstractEnemy>());
        int life = crab.CurrentLife;
        ring.Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
        ring.Game.RunUntil(() => crab.CurrentLife < life, 1);
    }

    /// <summary>He comes to meet it, and falls before it is there.</summary>
    [Fact]
    public void A_bomb_for_a_foe_whom_nothing_can_hit_any_more_flies_on_where_it_was_thrown()
    {
        mScene.Game.World.State.Do("give Lure_Bomb 1");
        mScene.Game.World.State.Do("equip Lure_Bomb");
        var foe = mScene.Get<AbstractEnemy>("the pond/warrior");
        var from = Hero.Position;
        foe.Position = from + new Vector3(140, 0, 0);
        mScene.Game.Step();
        Rod.StartAiming();
        Hero.LookingAngleInRadians = 0;
        mScene.Game.Step();
        Assert.True(Rod.HookAimRenderer.GetIsHighlithingSomething());
        Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputFish);
        Rod.EndAiming();
        foe.OnHitTook(-Vector3.UnitX, new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 1 });
        foe.Position = from + new Vector3(60, 0, 0);
        Vector3? end = null;
        Rod.OnFishingReturning += (rod, _) => end = rod.CurrentWorkingHook!.Object.Position;
        mScene.Game.RunUntil(() => end is not null, 3);
        Assert.True(end!.Value.X > from.X + 400, $"{end - from}");
    }

    [Fact]
    public void A_bomb_is_used_up_only_by_what_it_can_harm()
    {
        mScene.Game.World.State.Do("give Lure_Bomb 2");
        mScene.Game.World.State.Do("equip Lure_Bomb");
        var bomb = InventoryManager.SelectedLure!;
        CastAt("block");
        Assert.Equal(2, InventoryManager.AmountOfItem(bomb));
        CastAt("rock");
        Assert.Equal((1, true), (InventoryManager.AmountOfItem(bomb), mScene.Get<IAttackReceiver>("the pond/rock").GetIsDestroyed()));
    }

    [Fact]
    public void A_block_says_once_that_it_is_pushed_and_once_that_it_stands()
    {
        var block = mScene.Get<PushableStatue>("the pond/block");
        var heard = new List<string>();
        block.StartedPushing += (_, _) => heard.Add("started");
        block.StoppedPushing += (_, _) => heard.Add("stopped");
        var from = block.Object.Position;
        mScene.Place("the pond/block", -80);
        mScene.Game.Hands.Hold("RIGHT");
        mScene.Game.Run(1);
        mScene.Game.Hands.Release("RIGHT");
        mScene.Game.Run(0.5f);
        Assert.Equal(["started", "stopped"], heard);
        Assert.InRange(block.Object.Position.X - from.X, 100, 180);
        Assert.Equal((from.Y, from.Z), (block.Object.Position.Y, block.Object.Position.Z));
    }

    [Fact]
    public void The_energy_of_a_hit_reaches_the_bar_through_the_companion()
    {
        mScene.Game.World.State.Do("equip Weapon_Sword_2_Tier1_5");
        mScene.Place("the pond/big one", -130);
        Hero.LookingAngleInRadians = 0;
        Hero.EnergyBarController.CurrentEnergyBarValueFilled = 0;
        Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputAttack);
        mScene.Game.RunUntil(() => Hero.EnergyBarController.CurrentEnergyBarValueFilled > 0, 4);
    }
}
