using Corvane.Game.Tests.Enemies;
using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using vorel.Corvane.HookPullable;
using vorel.Corvane.Props;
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
        BeginCast(HookSweep.MiddleOf(collider, Rod.Object.Position.Y, InventoryManager.SelectedLure!));
        WaitForTheEnd();
    }

    private void WaitForTheEnd() => mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is VudOverState_Idle, 3);

    private void TakeUpFingers()
    {
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        mScene.Game.Run(0.5f);
    }

    private void Hit() => Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 1 });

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

    /// <summary>Else bombs would be refused without a word, for each takes a second to come back.</summary>
    [Fact]
    public void A_cast_that_is_asked_for_while_the_empty_hook_returns_comes_right_after()
    {
        BeginCast(Hero.Position + new Vector3(0, 0, 300));
        mScene.Game.RunUntil(() => Rod.CanBeAimed, 3);
        mScene.Game.Press("mouse.Right");
        mScene.Game.RunUntil(() => mHeads == 2, 2);
        WaitForTheEnd();
        Assert.Equal(2, mHeads);
    }

    [Theory]
    [InlineData("CANCEL_CAST", "Idle")]
    [InlineData("ROLL", "Idle Rolling Idle")]
    [InlineData("hit", "Idle Damaged Idle")]
    public void Nothing_follows_a_cast_that_is_called_off(string by, string states)
    {
        BeginCast(Hero.Position + new Vector3(0, 0, 300));
        mScene.Game.RunUntil(() => Rod.CanBeAimed, 3);
        mScene.Game.Press("mouse.Right");
        mScene.Game.Run(0.05f);
        var seen = new List<string>();
        Hero.StateMachine.OnStateDidChange += (machine, _) => seen.Add(machine.CurrentStateType!.Name.Split('_')[1]);
        if (by == "hit") Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = 10 }, hitFeedback: true, forceDamage: true);
        else mScene.Game.Press(by);
        mScene.Game.Run(2);
        Assert.Equal((states, 1), (string.Join(" ", seen), mHeads));
    }

    [Fact]
    public void A_pushed_stick_asks_for_one_cast_a_press()
    {
        mScene.Game.Hands.Hold("pad.RightStickUp");
        mScene.Game.Run(0.4f);
        mScene.Game.Press("pad.R2");
        mScene.Game.RunUntil(() => Rod.CanBeAimed && mHeads == 1, 3);
        mScene.Game.Run(0.05f);
        mScene.Game.Press("pad.R2");
        mScene.Game.RunUntil(() => mHeads == 2, 2);
        Assert.False(Rod.IsAiming);
        mScene.Game.Press("pad.R2");
        mScene.Game.Run(3);
        Assert.Equal(2, mHeads);
    }

    [Theory]
    [InlineData(0, MathF.PI / 2)]
    [InlineData(-300, MathF.PI)]
    public void Without_a_stick_a_gamepad_throws_at_the_nearest_enemy_or_where_he_looks(float foe, float angle)
    {
        mScene.Game.Hold("pad.LeftStickUp", 0.1f);
        if (foe != 0) mScene.Get<AbstractEnemy>("the pond/warrior").Position = Hero.Position + new Vector3(foe, 0, 0);
        mScene.Game.Run(0.3f);
        mScene.Game.Press("pad.R2");
        mScene.Game.RunUntil(() => mHeads == 1, 1);
        Assert.Equal(angle, MathF.Abs(Hero.LookingAngleInRadians), 0.3f);
    }

    [Fact]
    public void Without_a_stick_a_gamepad_throws_at_the_ring_half_beside_him()
    {
        mScene.Game.Hold("pad.LeftStickLeft", 0.1f);
        mScene.Game.Hold("pad.LeftStickUp", 0.1f);
        mScene.Get<Anchor>("the pond/near ring").Object.Position = Hero.Position + new Vector3(-280, 0, 200);
        mScene.Game.Run(0.3f);
        mScene.Game.Press("pad.R2");
        mScene.Game.RunUntil(() => mEnds.Count > 0, 3);
        Assert.True(Vector3.Distance(Hero.Position, mScene.Get<Anchor>("the pond/near ring").CenterPosition) < 40);
    }

    [Theory]
    [InlineData(true, -1)]
    [InlineData(false, 0)]                           // nobody else is there
    public void Without_a_stick_a_gamepad_throws_past_a_foe_who_fends_the_hook_off(bool hasOther, float way)
    {
        using var ring = new Ring();
        ring.Game.Hold("pad.LeftStickRight", 0.1f);
        ring.Game.Run(0.3f);
        ring.Place<Enemy_Lobster_Melee_Regular>(0, 250);
        if (hasOther) ring.Place<Enemy_Slug_Regular>(-330);
        ring.Game.Run(0.1f);
        ring.Game.Press("pad.R2");
        ring.Game.RunUntil(() => ring.Hero.FishingRod.IsFishing, 1);
        Assert.Equal(way, ring.Hero.LookingAngleInRadians.Build3DDirection().X, 0.2f);
    }

    [Fact]
    public void A_blow_that_is_asked_for_while_the_hook_returns_comes_right_after()
    {
        bool returns = false;
        Rod.OnFishingReturning += (_, _) => returns = true;
        BeginCast(Hero.Position + new Vector3(0, 0, 300));
        mScene.Game.RunUntil(() => returns, 2);
        mScene.Game.Press("ATTACK");
        mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is not VudOverState_Fishing, 2);
        Assert.IsAssignableFrom<AbstractVudOverState_Attacking>(Hero.StateMachine.CurrentState);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_aims_at_a_foe_that_no_hook_holds_is_not_pulled_to_something_else(bool aimsAtFoe)
    {
        mScene.Place("the pond/near ring", -150, 400);
        var ring = mScene.Get<Anchor>("the pond/near ring");
        float angle = Rod.Object.Position.AngleBetweenInRadians(HookSweep.MiddleOf(ring.Collider, Rod.Object.Position.Y, InventoryManager.SelectedLure!)) + float.DegreesToRadians(22);
        var foe = mScene.Game.World.Content.Template("Prefabs/BossDiver/Boss_BronnsCompanionCrystal").Copy();
        foe.Position = Hero.Position + angle.Build3DDirection() * (aimsAtFoe ? 150 : -150);
        Rod.StartAiming();
        Hero.LookingAngleInRadians = angle;
        mScene.Game.Step();
        Assert.Equal(aimsAtFoe ? null : ring.HookHighlighter, Rod.HookAimRenderer.Highlighted);
    }

    [Theory]
    [InlineData(24, true)]
    [InlineData(27, false)]
    public void The_auto_aim_looks_25_degrees_aside(float degrees, bool finds)
    {
        mScene.Place("the pond/near ring", -150, 400);
        var lure = InventoryManager.SelectedLure!;
        var ring = mScene.Get<Anchor>("the pond/near ring");
        float straight = Rod.Object.Position.AngleBetweenInRadians(HookSweep.MiddleOf(ring.Collider, Rod.Object.Position.Y, lure));
        Rod.StartAiming();
        Assert.Equal(finds, Rod.HookAimRenderer.AutoAimRenderer.UpdateAutoAimRenderer(Rod, straight + float.DegreesToRadians(degrees), lure) == ring.HookHighlighter);
    }

    /// <summary>A stick means the ring that lies nearest to its direction, but who points at the ground far from it with the mouse means that ground.</summary>
    [Theory]
    [InlineData(120, true)]
    [InlineData(260, false)]
    public void The_mouse_finds_a_ring_only_near_itself(float beside, bool finds)
    {
        mScene.Place("the pond/near ring", -150, 400);
        var ground = mScene.Get<Anchor>("the pond/near ring").Object.Position + new Vector3(beside, 0, 0);
        Rod.StartAiming();
        float angle = Rod.AngleToPointer(ground);
        Rod.HookAimRenderer.UpdateTrajectory(Rod, angle, InventoryManager.SelectedLure!);
        Assert.Equal(finds, Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
        Rod.Sweep.ForgetPointer();
        Rod.HookAimRenderer.UpdateTrajectory(Rod, angle, InventoryManager.SelectedLure!);
        Assert.True(Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
    }

    [Theory]
    [InlineData(300, 12, 430, 8)]                    // degrees beside it; the far one lies nearer to the line
    [InlineData(430, 12, 300, 20)]
    public void Of_two_rings_the_mouse_means_the_one_next_to_it(float nextAt, float nextAside, float otherAt, float otherAside)
    {
        Vector3 At(float distance, float degrees) => Hero.Position + new Vector3(0, 0, Rod.FishingCasterYPosition) + (MathF.PI / 2 + float.DegreesToRadians(degrees)).Build3DDirection() * distance;
        Anchor next = mScene.Get<Anchor>("the pond/near ring"), other = mScene.Get<Anchor>("the pond/far ring");
        (next.Object.Position, other.Object.Position) = (At(nextAt, nextAside), At(otherAt, -otherAside));
        mScene.Game.Step();
        Rod.StartAiming();
        Rod.HookAimRenderer.UpdateTrajectory(Rod, Rod.AngleToPointer(At(nextAt, 0)), InventoryManager.SelectedLure!);
        Assert.Equal(next.HookHighlighter, Rod.HookAimRenderer.Highlighted);
    }

    [Theory]
    [InlineData(-200, 10)]                           // the wall reaches a little past the middle of the ring, from the south
    [InlineData(-10, 200)]                           // or from the north
    [InlineData(-200, 200, false)]
    public void The_mouse_finds_a_ring_whose_middle_is_behind_a_corner(float south, float north, bool finds = true)
    {
        mScene.Place("the pond/near ring", 400);
        var ring = mScene.Get<Anchor>("the pond/near ring");
        float line = HookSweep.MiddleOf(ring.Collider, Rod.Object.Position.Y, InventoryManager.SelectedLure!).Z - Hero.Position.Z;
        Wall(NewConstants.LayerNumbers.SCENARIO_SCENE, new(-350, 0, line + south), new(-330, 0, line + north));
        Rod.StartAiming();
        Rod.HookAimRenderer.UpdateTrajectory(Rod, Rod.AngleToPointer(ring.CenterPosition), InventoryManager.SelectedLure!);
        Assert.Equal(finds ? ring.HookHighlighter : null, Rod.HookAimRenderer.Highlighted);
    }

    [Fact]
    public void Whoever_points_at_a_foe_out_of_reach_is_not_carried_to_a_ring_before_him()
    {
        var ring = mScene.Get<Anchor>("the pond/near ring");
        var foe = mScene.Get<AbstractEnemy>("the pond/warrior");
        ring.Object.Position = Hero.Position + new Vector3(300, 0, 0);
        foe.Position = Hero.Position + new Vector3(Rod.HookDistance + 200, 0, 0);
        mScene.Game.Step();
        Rod.StartAiming();
        Rod.HookAimRenderer.UpdateTrajectory(Rod, Rod.AngleToPointer(foe.Position), InventoryManager.SelectedLure!);
        Assert.Null(Rod.HookAimRenderer.Highlighted);
        mScene.Game.Run(0.35f);
        Rod.HookAimRenderer.UpdateTrajectory(Rod, Rod.AngleToPointer(ring.Object.Position), InventoryManager.SelectedLure!);
        Assert.Equal(ring.HookHighlighter, Rod.HookAimRenderer.Highlighted);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(20, true)]
    public void Who_aims_right_at_a_ring_behind_a_post_gets_no_ring_far_off_his_line(float degrees, bool findsOther)
    {
        mScene.Place("the pond/near ring", 224, 445);
        Wall(NewConstants.LayerNumbers.SCENARIO_SCENE, new(-142, 0, -252), new(-82, 0, -192));
        var lure = InventoryManager.SelectedLure!;
        float straight = Rod.Object.Position.AngleBetweenInRadians(HookSweep.MiddleOf(mScene.Get<Anchor>("the pond/near ring").Collider, Rod.Object.Position.Y, lure));
        Rod.StartAiming();
        var found = Rod.HookAimRenderer.AutoAimRenderer.UpdateAutoAimRenderer(Rod, straight + float.DegreesToRadians(degrees), lure);
        Assert.Equal(findsOther ? mScene.Get<Anchor>("the pond/far ring").HookHighlighter : null, found);
    }

    [Fact]
    public void A_finger_that_slips_as_it_lifts_still_casts_at_what_was_lit_up()
    {
        mScene.Place("the pond/near ring", -150, 400);
        var returned = new List<HookReturnType>();
        Rod.OnFishingReturning += (_, type) => returned.Add(type);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        float aside = Rod.Object.Position.AngleBetweenInRadians(mScene.Get<Anchor>("the pond/near ring").Object.Position) + 0.3f;
        Push(aside.Build3DDirection(), 0.2f);
        Assert.True(Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
        Push(-aside.Build3DDirection(), 0.02f);
        Assert.False(Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
        Push(default, 0.5f);
        Assert.Equal([HookReturnType.Travelling], returned);

        void Push(Vector3 way, float seconds)
        {
            mScene.Game.World.Input.SetOnScreenAxis(InputDeviceActions.Fishing_Aim_Horizontal, way.X);
            mScene.Game.World.Input.SetOnScreenAxis(InputDeviceActions.Fishing_Aim_Vertical, way.Z / vorel.Corvane.VectorExtensions.VIEW_STRETCH);
            mScene.Game.Run(seconds);
        }
    }

    [Theory]
    [InlineData(80, 1)]
    [InlineData(20, 0)]                                                  // back in the middle, as far as a thumb can tell
    public void A_thumb_casts_when_it_lifts_beside_the_middle_of_the_stick_and_not_when_it_crosses_that(float liftsAt, int heads)
    {
        TakeUpFingers();
        foreach (float north in (float[])[0, -80, 5, liftsAt])
        {
            TouchStick(north);
            mScene.Game.Run(0.1f);
            Assert.Equal(MathF.Abs(north) > 50, Rod.IsAiming);
        }
        mScene.Game.Hands.LiftFinger();
        mScene.Game.Run(0.3f);
        Assert.Equal((false, heads), (Rod.IsAiming, mHeads));
    }

    [Theory]
    [InlineData(0.1f, 1)]
    [InlineData(0.6f, 0)]
    public void A_tap_on_the_stick_throws_ahead(float seconds, int heads)
    {
        TakeUpFingers();
        TouchStick(0);
        mScene.Game.Run(seconds);
        mScene.Game.Hands.LiftFinger();
        mScene.Game.Run(0.4f);
        Assert.Equal((false, heads), (Rod.IsAiming, mHeads));
    }

    [Theory]
    [InlineData("mouse.Right")]
    [InlineData("mouse.Right", null, true)]
    [InlineData("pad.R2")]
    [InlineData("pad.R2", "pad.RightStickUp")]
    public void A_cast_that_is_asked_for_while_a_hit_throws_him_comes_right_after(string button, string? stick = null, bool isAimedBefore = false)
    {
        mScene.Game.Press(button);                                       // the first press takes up the device
        mScene.Game.Run(2);
        mHeads = 0;
        if (stick is not null) mScene.Game.Hands.Hold(stick);
        if (isAimedBefore) mScene.Game.Hands.Hold(button);
        mScene.Game.Run(0.1f);
        Hit();
        mScene.Game.Run(0.1f);
        if (isAimedBefore) mScene.Game.Hands.Release(button);
        else mScene.Game.Press(button);
        mScene.Game.Step();
        Assert.IsType<VudOverState_Damaged>(Hero.StateMachine.CurrentState);
        mScene.Game.RunUntil(() => mHeads == 1, 2);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_roll_that_is_asked_for_while_a_hit_throws_him_comes_instead_of_the_cast_that_he_aimed(bool isThumb)
    {
        if (isThumb)
        {
            TakeUpFingers();
            TouchStick(0);
            mScene.Game.Run(0.05f);
            TouchStick(-80);
        }
        else mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Run(0.1f);
        Hit();
        mScene.Game.Run(0.1f);
        if (isThumb) TouchButton_Roll.Instance.IsPressed = true;         // with another finger
        else mScene.Game.Press("ROLL");
        mScene.Game.Run(0.05f);
        if (isThumb) mScene.Game.Hands.LiftFinger();
        else mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.RunUntil(() => Hero.StateMachine.CurrentState is VudOverState_Rolling, 1);
        mScene.Game.Run(1);
        Assert.Equal(0, mHeads);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 80)]                                              // a finger that lifts drags the stick aside
    [InlineData(true, 0)]                                                // first a blow, then the hit
    public void A_thumb_that_lifts_while_something_else_moves_him_has_still_said_where(bool isInBlow, float slips)
    {
        TakeUpFingers();
        if (isInBlow) Hero.StateMachine.InterpretMessage(eStateMachineMessage.InputAttack);
        mScene.Game.Run(0.12f);
        TouchStick(0);
        mScene.Game.Run(0.03f);
        TouchStick(80);
        mScene.Game.Run(0.06f);
        if (!isInBlow) Hit();
        mScene.Game.Run(0.03f);
        if (slips > 0) TouchStick(20, slips);
        mScene.Game.Run(0.02f);
        mScene.Game.Hands.LiftFinger();
        mScene.Game.Run(0.04f);
        mScene.Get<AbstractEnemy>("the pond/warrior").Position = Hero.Position + new Vector3(-300, 0, 0);
        if (isInBlow) Hit();
        mScene.Game.RunUntil(() => mHeads == 1, 2);
        mScene.Game.Run(0.04f);
        Assert.True(WayOfHook.Z > 0.9f, $"{WayOfHook}");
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
    public void A_throw_without_a_direction_goes_at_a_foe_whom_no_hook_holds_just_now_and_not_to_a_ring_beside_him()
    {
        mScene.Game.Hold("pad.LeftStickUp", 0.1f);
        var ring = mScene.Get<Anchor>("the pond/near ring");
        ring.Object.Position = Hero.Position + new Vector3(-280, 0, 200);
        var template = mScene.Game.World.Content.TemplatesWith<AbstractEnemy>().Find(one => one.Root.Find<AbstractEnemy>() is AbstractEnemy_Parasited_Eel)!;
        var eel = (AbstractEnemy_Parasited_Eel)template.Copy(Hero.Position + new Vector3(0, 0, 260)).Find<AbstractEnemy>()!;
        eel.LifetimeController.InvokeOnActivate();
        Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, true);
        for (int frame = 0; frame < 60 || eel.ShockState != AbstractEnemy_Parasited_Eel.eEletricStates.Active; frame++)
        {
            Assert.True(frame < 1800);
            eel.Position = Hero.Position + new Vector3(0, 0, 260);
            mScene.Game.Step();
        }
        mScene.Game.Press("pad.R2");
        mScene.Game.RunUntil(() => mHeads == 1, 1);
        mScene.Game.Run(0.04f);
        Assert.True(WayOfHook.Z > 0.9f, $"{WayOfHook}");
    }

    [Fact]
    public void The_hook_hits_a_thing_that_the_mouse_points_at_instead_of_a_ring_beside_it()
    {
        mScene.Place("the pond/rock", -250, -120);
        var rock = mScene.Get<Rock>("the pond/rock");
        float beside = Hero.Position.AngleBetweenInRadians(rock.Object.Position) - float.DegreesToRadians(12);
        mScene.Get<Anchor>("the pond/near ring").Object.Position = Hero.Position + beside.Build3DDirection() * 350;
        mScene.Game.Step();
        Rod.StartAiming();
        float angle = Rod.AngleToPointer(rock.Object.Position + Vector3.UnitZ * 60);
        Rod.HookAimRenderer.UpdateTrajectory(Rod, angle, InventoryManager.SelectedLure!);
        Assert.Equal((rock, false), (Rod.HookAimRenderer.Stop.Collider!.FindAbove<Rock>(), Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming()));
        Rod.Sweep.ForgetPointer();
        Rod.HookAimRenderer.UpdateTrajectory(Rod, angle, InventoryManager.SelectedLure!);
        Assert.True(Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
        Assert.Null(Rod.Sweep.FindAt(rock.Object.Position + Vector3.UnitZ * 190, InventoryManager.SelectedLure!));          // the ground behind it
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
    public void Who_is_stuck_in_quickmud_in_a_fight_can_hook_the_ring_beside_it()
    {
        using var scene = new PlayedScene("2_3");
        scene.Game.World.State.Do("equip Hook");
        scene.Place("the lock-up/quickmud 5");
        scene.Game.Run(0.8f);
        Fight.BeginIn(scene.Hero.Object);
        var ring = scene.Get<Collider>("the lock-up/ring 2");
        var (rod, hook) = (scene.Hero.FishingRod, InventoryManager.SelectedLure!);
        Assert.Equal(ring, rod.FindStop(scene.Hero.Position.AngleBetweenInRadians(ring.Bounds.Center), hook).Collider);

        // A stick that points at a foe means the ring beside him: no foe gets one out.
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        var way = (ring.Bounds.Center - scene.Hero.Position).RemoveY();
        var slug = scene.Game.World.Content.Template("slug").Copy(scene.Hero.Position + Vector3.Transform(way, Quaternion.CreateFromYawPitchRoll(0.35f, 0, 0))).Find<AbstractEnemy>()!;
        slug.LifetimeController.InvokeOnActivate();
        scene.Game.Run(0.5f);
        float angle = rod.Caster.AngleTowards(HookSweep.MiddleOf(slug.CombatColliderContainer.Collider, rod.Object.Position.Y, hook));
        Assert.True(HookSweep.IsFoe(rod.FindStop(angle, hook).Highlighter));
        rod.StartAiming();
        rod.HookAimRenderer.UpdateTrajectory(rod, angle, hook);
        Assert.Equal(ring.Find<ColliderContainer>()!.Highlighter, rod.HookAimRenderer.Highlighted);

        rod.EndAiming();
        scene.Protect();
        scene.WaitForControl();                                  // the gates shut
        slug.Position = scene.Hero.Position - way;
        scene.Hero.LookingAngleInRadians = angle + MathF.PI;
        scene.Game.Press("pad.R2");                              // without a direction
        scene.Game.RunUntil(() => !rod.Sweep.IsStuck, 2);
    }

    [Fact]
    public void The_hook_passes_over_a_ring_one_step_away_to_the_one_beyond_it()
    {
        mScene.Place("the pond/near ring", -70);
        CastAt("far ring");
        Assert.Equal(mScene.Get<Anchor>("the pond/far ring").CenterPosition, Hero.Position);
    }

    [Fact]
    public void The_mouse_takes_what_it_points_at_and_not_what_stands_before_it()
    {
        mScene.Place("the pond/near ring", -20);
        mScene.Get<AbstractEnemy>("the pond/warrior").Position = Hero.Position + Vector3.UnitX * 250;
        mScene.Game.World.State.Do("aim the pond/far ring");
        mScene.Game.Run(0.1f);
        mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Step();
        mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.RunUntil(() => mEnds.Count > 0, 3);
        Assert.Equal(mScene.Get<Anchor>("the pond/far ring").CenterPosition, Hero.Position);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(300, false)]                         // the mouse has left him
    [InlineData(0, true, true)]
    public void A_foe_who_walks_out_from_under_the_mouse_as_it_is_let_go_is_still_meant(float moves, bool takes, bool isRingBehindHim = false)
    {
        var foe = mScene.Get<AbstractEnemy>("the pond/warrior");
        foe.Position = Hero.Position + new Vector3(-300, 0, 0);
        if (isRingBehindHim) mScene.Get<Anchor>("the pond/near ring").Object.Position = foe.Position + new Vector3(0, 0, 30);
        mScene.Game.Run(0.1f);
        var pointer = GameCamera.Instance!.WorldToScreenPoint(foe.Position + new Vector3(0, 0, 40));
        mScene.Game.Hands.Point(pointer.X, 1080 - pointer.Y);
        mScene.Game.Run(0.1f);
        mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Run(0.1f);
        foe.Position += new Vector3(0, 0, 170);
        mScene.Game.Hands.Point(pointer.X - moves, 1080 - pointer.Y);
        mScene.Game.Step();
        mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.RunUntil(() => mEnds.Count > 0, 3);
        Assert.Equal(takes, mEnds[0].Pulled is not null || Vector3.Distance(Hero.Position, foe.Position) < 150);
    }

    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    public void A_mouse_that_was_left_elsewhere_throws_at_the_foe_unless_it_points_at_a_ring(bool isAtRing, bool runsAtFoe, bool takesFoe)
    {
        mScene.Game.Hands.Point(1500, 540);
        mScene.Game.Run(0.2f);
        mScene.Game.Hold("LEFT", 0.4f);
        var foe = mScene.Get<AbstractEnemy>("the pond/warrior");
        foe.Position = Hero.Position + new Vector3(-30, 0, -300);
        mScene.Game.RunUntil(() => Fight.IsHeroHunted, 2);
        foe.Position = Hero.Position + new Vector3(-30, 0, -300);
        mScene.Get<Anchor>("the pond/near ring").Object.Position = GameCamera.Instance!.ScreenToWorldPoint(new(1500, isAtRing ? 540 : 800));
        mScene.Game.Run(0.1f);
        if (runsAtFoe) mScene.Game.Hands.Hold("DOWN");
        mScene.Game.Run(0.05f);
        mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Run(0.05f);
        if (!runsAtFoe) mScene.Game.Hold("UP", 0.05f);               // a step aside isn't another aim
        mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.RunUntil(() => mHeads == 1, 1);
        mScene.Game.Run(0.1f);
        var way = WayOfHook;
        Assert.True(takesFoe ? way.Z < -0.9f : way.X > 0.9f, $"{way}");
    }

    [Fact]
    public void In_peace_a_click_hits_the_rock_under_the_mouse_though_he_has_walked_on()
    {
        mScene.Place("the pond/rock", -250, -120);
        mScene.Game.Run(0.5f);
        var rock = mScene.Get<Component>("the pond/rock").Object;
        var pointer = GameCamera.Instance!.WorldToScreenPoint(rock.Position + new Vector3(0, 0, 30));
        mScene.Game.Hands.Point(pointer.X, 1080 - pointer.Y);
        mScene.Game.Run(0.1f);
        mScene.Game.Hold("DOWN", 0.05f);
        mScene.Game.Run(0.6f);
        mScene.Game.Press("mouse.Right");
        mScene.Game.RunUntil(() => mHeads == 1, 2);
        mScene.Game.Run(0.05f);
        var way = WayOfHook;
        Assert.True(Vector3.Dot(way, (rock.Position - Hero.Position).NormalizedIgnoringY()) > 0.9f);
    }

    /// <summary>The camera looks ahead of whoever walks, and comes to rest later than he.</summary>
    [Fact]
    public void A_ring_that_the_camera_takes_from_under_the_mouse_is_still_meant()
    {
        var ring = mScene.Get<Anchor>("the pond/near ring");
        ring.Object.Position = Hero.Position + new Vector3(-350, 0, 0);
        mScene.Game.Run(0.1f);
        var pointer = GameCamera.Instance!.WorldToScreenPoint(ring.CenterPosition);
        mScene.Game.Hands.Point(pointer.X, 1080 - pointer.Y);
        mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Run(0.2f);
        ring.Object.Position += new Vector3(0, 0, 120);              // as seen from the picture
        mScene.Game.Run(0.5f);
        mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.RunUntil(() => mEnds.Count > 0, 3);
        Assert.True(Vector3.Distance(Hero.Position, ring.CenterPosition) < 40);
    }

    [Fact]
    public void A_cast_at_something_out_of_reach_takes_no_ring_elsewhere()
    {
        var stood = Hero.Position;
        mScene.Game.World.State.Do("aim the pond/warrior");
        mScene.Game.Run(0.1f);
        mScene.Game.Hands.Hold("mouse.Right");
        mScene.Game.Run(0.1f);
        mScene.Game.Hands.Release("mouse.Right");
        mScene.Game.RunUntil(() => mEnds.Count > 0, 3);
        Assert.Equal(stood, Hero.Position);
    }

    [Fact]
    public void A_hit_in_mid_flight_hurts_but_does_not_leave_the_hero_in_the_water()
    {
        var ring = mScene.Get<Anchor>("the pond/near ring");
        int life = Hero.CurrentLife;
        BeginCast(HookSweep.MiddleOf(ring.Collider, Rod.Object.Position.Y, InventoryManager.SelectedLure!));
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
        BeginCast(HookSweep.MiddleOf(enemy.CombatColliderContainer.Collider, Rod.Object.Position.Y, InventoryManager.SelectedLure!));
        mScene.Game.RunUntil(() => mScene.Game.World.Navigation.Status(enemy.Position, enemy.Position) == PathStatus.Invalid, 2);
        Hero.OnHitTook(Vector3.UnitX, new AttackInfo_Trap(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 20 });
        mScene.Game.Run(0.5f);
        Assert.Equal(caughtAt, enemy.Position);
    }

    [Theory]
    [InlineData(96, true)]
    [InlineData(45, false)]
    public void On_a_small_island_a_catch_lands_close_to_the_hero_if_there_is_room_at_all(float shore, bool hasRoom)
    {
        mScene.Place("the pond/warrior", -180, 480);
        var enemy = mScene.Get<AbstractEnemy>("the pond/warrior");
        for (int side = -1; side <= 1; side += 2)
        {
            Wall(NewConstants.LayerNumbers.TILE_MAP, new(side * shore, 0, -300), new(side * 300, 0, 300));
            Wall(NewConstants.LayerNumbers.TILE_MAP, new(-300, 0, side * shore), new(300, 0, side * 300));
        }
        CastAt("warrior");
        Assert.Equal(hasRoom, Vector3.Distance(enemy.Position, Hero.Position) < 100);
    }

    [Fact]
    public void The_mouse_finds_an_enemy_up_to_the_top_of_his_picture()
    {
        var enemy = mScene.Get<AbstractEnemy>("the pond/warrior");
        float height = DistortedScaleSetter.HeightOf(enemy.FindBelow<FigureTree>()!);
        Collider? At(float north) => Rod.Sweep.FindAt(enemy.Position + Vector3.UnitZ * north, InventoryManager.SelectedLure!);
        Assert.Equal((enemy.CombatColliderContainer.Collider, null), (At(height - 5), At(height + 20)));
    }

    [Fact]
    public void Past_a_corner_the_hook_takes_the_side_of_a_large_thing()
    {
        mScene.Game.World.State.Do("give Lure_Bomb 1");
        mScene.Game.World.State.Do("equip Lure_Bomb");
        mScene.Place("the pond/rock", -30, -220);
        var rock = mScene.Get<Collider>("the pond/rock");
        Wall(NewConstants.LayerNumbers.SCENARIO_SCENE, new(12, 0, 150), new(100, 0, 170));
        float toMiddle = Rod.Caster.AngleTowards(HookSweep.MiddleOf(rock, Rod.Object.Position.Y, InventoryManager.SelectedLure!));
        Assert.NotEqual(rock, Rod.FindStop(toMiddle, InventoryManager.SelectedLure!).Collider);
        Rod.StartAiming();
        Assert.Equal(rock, Rod.FindStop(Rod.AngleToPointer(rock.Object.Position), InventoryManager.SelectedLure!).Collider);
        Rod.Sweep.ForgetPointer();
        Rod.HookAimRenderer.UpdateTrajectory(Rod, toMiddle, InventoryManager.SelectedLure!);
        Assert.True(Rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming());
    }

    /// <summary>A crab in its pot. The hook doesn't fly to a ring far beside it instead, and a bomb not to another enemy.</summary>
    [Theory]
    [InlineData("Hook", HookAimRenderer.AimCollisionTestResultType.Block)]
    [InlineData("Lure_Bomb", HookAimRenderer.AimCollisionTestResultType.FoundHighlightableTarget)]
    public void An_enemy_who_fends_off_the_hook_can_be_aimed_at(string lure, HookAimRenderer.AimCollisionTestResultType result)
    {
        using var scene = new PlayedScene("2_1");
        scene.Game.World.State.Do("give Lure_Bomb 1");
        scene.Game.World.State.Do($"equip {lure}");
        scene.Protect();
        scene.Place("planks save/toll crab", -200, -20);
        var (rod, crab) = (scene.Hero.FishingRod, scene.Get<AbstractEnemy>("planks save/toll crab"));
        rod.StartAiming();
        float angle = rod.Caster.AngleTowards(HookSweep.MiddleOf(crab.CombatColliderContainer.Collider, rod.Object.Position.Y, InventoryManager.SelectedLure!));
        rod.HookAimRenderer.UpdateTrajectory(rod, angle, InventoryManager.SelectedLure!);
        Assert.Equal((result, crab.CombatColliderContainer.Collider, false), (rod.HookAimRenderer.Stop.Result, rod.HookAimRenderer.Stop.Collider, rod.HookAimRenderer.AutoAimRenderer.IsAutoAiming()));
    }

    [Theory]
    [InlineData("signpost", 45)]
    [InlineData("behind the mud", 66)]               // a chest
    public void A_bomb_is_thrown_past_what_the_hero_touches(string thing, float east)
    {
        using var scene = new PlayedScene("2_1");
        scene.Game.World.State.Do("give Lure_Bomb 1");
        scene.Game.World.State.Do("equip Lure_Bomb");
        scene.Place("planks save/" + thing, east);
        Assert.NotEqual(scene.Get<Collider>("planks save/" + thing), scene.Hero.FishingRod.FindStop(MathF.PI, InventoryManager.SelectedLure!).Collider);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-50, false)]
    public void The_hook_takes_a_lever_at_his_elbow_only_if_he_aims_at_it(float degrees, bool takes)
    {
        using var scene = new PlayedScene("2_2");
        scene.Game.World.State.Do("equip Hook");
        scene.Place("five seconds/hourglass", -52);
        var stop = scene.Hero.FishingRod.FindStop(float.DegreesToRadians(degrees), InventoryManager.SelectedLure!);
        Assert.Equal(takes, stop.Collider == scene.Get<Collider>("five seconds/hourglass"));
    }

    [Theory]
    [InlineData(180, 0, true)]
    [InlineData(180, 75, false)]
    [InlineData(-90, 0, true)]                       // his picture reaches up over the hero
    public void A_bomb_takes_a_foe_in_touch_only_if_that_is_meant(float side, float degrees, bool takes)
    {
        mScene.Game.World.State.Do("give Lure_Bomb 1");
        mScene.Game.World.State.Do("equip Lure_Bomb");
        var foe = mScene.Get<AbstractEnemy>("the pond/warrior");
        foe.Position = Hero.Position + float.DegreesToRadians(side).Build3DDirection() * 50;
        mScene.Game.Step();
        var stop = Rod.FindStop(float.DegreesToRadians(side + degrees), InventoryManager.SelectedLure!);
        Assert.Equal(takes, stop.Collider == foe.CombatColliderContainer.Collider);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]                                                   // then the hook takes whom it meets
    public void The_hook_passes_a_foe_who_steps_before_the_one_that_was_lit_up_unless_that_one_dies(bool dies)
    {
        using var ring = new Ring();
        ring.Game.Hold("pad.LeftStickRight", 0.1f);
        ring.Game.Run(0.3f);
        var (slug, other) = (ring.Place<Enemy_Slug_Regular>(400), ring.Place<Enemy_VovOza_Melee_Big>(0, 500));
        ring.Game.Run(0.1f);
        ring.Game.Press("pad.R2");
        if (dies) ring.Hit(slug, 100000);
        AbstractEnemy? caught = null;
        for (int i = 0; i < 60 && !caught; i++)
        {
            other.Position = ring.Hero.Position + new Vector3(220, 0, 0);
            ring.Game.Step();
            caught = ring.Hero.FishingRod.CurrentWorkingHook.Alive() is { } hook ? hook.PulledElement as AbstractEnemy ?? hook.HeavyCatch : null;
        }
        Assert.Equal(dies ? other : slug, caught);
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
        rod.UpdateAim();
        Assert.Equal(crab, rod.HookAimRenderer.Highlighted!.FindAbove<AbstractEnemy>());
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

    [Theory]
    [InlineData(20, -10, 150, 170)]                  // a thumb
    [InlineData(0, 30, 150, 170)]                    // with less than half of his feet beside it
    [InlineData(45, 0, 0, 10)]                       // two keys lead past it
    [InlineData(0, 40, 0, 10)]                       // and so does a way beside it
    public void Whoever_walks_roughly_into_the_face_of_a_block_pushes_it(float degrees, float aside, float least, float most)
    {
        var block = mScene.Get<PushableStatue>("the pond/block");
        var from = block.Object.Position;
        mScene.Place("the pond/block", -90, aside);
        float angle = degrees * MathF.PI / 180;
        mScene.Game.Hands.Tilt(new(MathF.Cos(angle), MathF.Sin(angle)), default);
        mScene.Game.Run(1.2f);
        Assert.InRange(block.Object.Position.X - from.X, least, most);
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
