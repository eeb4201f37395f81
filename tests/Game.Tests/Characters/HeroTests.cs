using Corvane.Game.Tests.Rooms;
using vorel.Corvane.Characters;
using static Corvane.Game.Tests.Rooms.SmallLevel;

namespace Corvane.Game.Tests.Characters;

/// <summary>The hero in two rooms, under the player's hands.</summary>
public sealed class HeroTests : IDisposable
{
    private readonly SmallLevel mLevel = new([Room(0, 0, letters: "A"), Room(1, 0)]);
    private readonly MainCharacter mHero;

    public HeroTests()
    {
        GameStateManager.AssignGameState(NewGame());
        mLevel.Manager.GetFirstSpawnPoint();
        mHero = PlaceHero(Corner + new Vector3(600, 0, 700));
    }

    private MainCharacter PlaceHero(Vector3 position)
    {
        var hero = mLevel.Game.World.Content.Template("Prefabs/MainCharacter").Copy().Find<MainCharacter>()!;
        hero.Position = position;
        mLevel.Game.Step();
        hero.StateMachine.InterpretMessage(eStateMachineMessage.InitializationFinished);
        return hero;
    }

    public void Dispose() => mLevel.Dispose();

    /// <param name="each">Before each frame: the player, who asks for nothing, brakes the hero in all of them.</param>
    private void FixedStep(Action each)
    {
        int before = Steps;
        while (Steps == before)
        {
            each();
            mLevel.Game.Step();
        }
    }

    private static int Steps => (int)Math.Round(Clock.Now / Clock.FIXED_DELTA - 0.5);

    // ---- legs

    [Fact]
    public void Legs_bring_him_up_to_speed_in_three_steps_and_stop_him_in_three()
    {
        var runner = mHero.Runner;
        Assert.Equal([120, 240, 300, 300], SpeedsOf(4, () => runner.Run(Vector3.UnitX)));
        mHero.StopRunner();
        runner.SetNonDistortedVelocity(DirectionExtensions.NORTHEAST_DIRECTION_VECTOR);
        runner.Run(DirectionExtensions.NORTHEAST_DIRECTION_VECTOR);
        runner.BeginBreaking();
        Assert.Equal([180, 60, 0], SpeedsOf(3, () => { }));
        Assert.Equal(RunnerState.Stopped, runner.CurrentState);
    }

    [Fact]
    public void Mud_can_be_a_force_that_fades()
    {
        var (runner, configuration) = (mHero.Runner, mHero.MainCharacterConfiguration);
        var mud = mHero.Object.Add<MudAccelerator>();
        mHero.SetAbsoluteVelocity(200, Vector3.UnitX);
        mud.SteppedOnMud(runner, configuration, null);
        Assert.Equal((600, 300 * Clock.FIXED_DELTA), (runner.MaxVelocity, mud.CurrentAcceleration.X));
        mud.OverrideStartingVelocity(Vector3.UnitX * 3);
        mud.SteppedOnMud(runner, configuration, null);
        mud.AddVelocity(Vector3.UnitX * 10);
        FixedStep(() => { });
        Assert.Equal(3.8f, mud.CurrentAcceleration.X, 0.001f);
        mud.LeftMud();
        FixedStep(() => { });
        Assert.Equal((300, 3.8f), (runner.MaxVelocity, MathF.Round(mud.CurrentAcceleration.X, 3)));
    }

    private int[] SpeedsOf(int steps, Action each)
    {
        var speeds = new int[steps];
        for (int i = 0; i < steps; i++)
        {
            FixedStep(each);
            speeds[i] = (int)MathF.Round(mHero.Runner.CurrentAbsoluteVelocity);
        }
        return speeds;
    }

    [Theory]
    [InlineData(-10, true)]
    [InlineData(10, false)]
    public void He_slides_past_a_corner_that_catches_less_than_half_of_him(float caught, bool passes)
    {
        var from = mHero.Position;
        var wall = new SceneObject("wall") { Layer = NewConstants.LayerNumbers.SCENARIO_SCENE };
        wall.Add<BoxCollider>(box => box.Size = new(64, 200, 400));
        wall.Position = from + new Vector3(100, 0, caught - 200);
        mLevel.Game.World.Insert(wall);
        SpeedsOf(50, () => mHero.Runner.Run(Vector3.UnitX));
        Assert.Equal(passes, mHero.Position.X > from.X + 150);
    }

    [Fact]
    public void On_mud_he_is_faster_and_slides()
    {
        mHero.TryApplyMudBuff();
        Assert.Equal(450, mHero.Runner.MaxVelocity);
        int[] speeds = SpeedsOf(20, () => mHero.Runner.Run(Vector3.UnitX));
        Assert.Equal((225, 450), (speeds[9], speeds[19]));
        mHero.Runner.BeginBreaking();
        var sliding = SpeedsOf(51, () => { });
        Assert.Equal((225, true), (sliding[24], sliding[45] > 0));
        Assert.Equal(0, sliding[50]);
        mHero.TryRemoveMudBuff();
        Assert.Equal(300, mHero.Runner.MaxVelocity);
    }

    // ---- the player's hands

    [Theory]
    [InlineData(1800, 540, Direction.East)]
    [InlineData(100, 540, Direction.West)]
    public void He_looks_at_the_pointer_also_when_he_does_not_aim(float x, float y, Direction side)
    {
        PlaceCamera();
        mLevel.Game.Hands.Point(x, y);
        mLevel.Game.Run(0.1f);
        Assert.True(mHero.CurrentLookingDirection.HasFlag(side), $"he looks {mHero.CurrentLookingDirection}");
    }

    private void PlaceCamera() => mLevel.Game.World.Content.Template("Prefabs/GameCamera").Copy().Find<GameCamera>()!.Attach(mHero, attachInstantly: true);

    [Fact]
    public void A_blow_does_not_turn_his_aim_to_where_he_walks()
    {
        PlaceCamera();
        InventoryManager.EquipItem(mLevel.Game.World.Content.Assets<Lure_Hook>().First()!);
        mLevel.Game.Hands.Point(1800, 500);
        mLevel.Game.Run(0.1f);
        mLevel.Game.Hands.Hold("mouse.Right");
        mLevel.Game.Hands.Hold("LEFT");
        mLevel.Game.Run(0.1f);
        mHero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 1 });
        mLevel.Game.Run(0.1f);
        Assert.True(mHero.FishingRod.IsAiming && mHero.StateMachine.CurrentState is VudOverState_Damaged);
        Assert.Equal(0, mHero.LookingAngleInRadians, 0.2f);
    }

    [Fact]
    public void The_cast_leaves_before_aiming_ends()
    {
        InventoryManager.EquipItem(mLevel.Game.World.Content.Assets<Lure_Hook>().First()!);
        var order = new List<string>();
        mHero.FishingRod.AimingEnded += _ => order.Add("aiming ended");
        mHero.StateMachine.OnStateDidChange += (machine, _) => order.Add(machine.CurrentStateType!.Name);
        mLevel.Game.Hold("AIM", 0.2f);
        mLevel.Game.Run(0.1f);
        Assert.Equal([nameof(VudOverState_Fishing), "aiming ended"], order);
    }

    [Fact]
    public void Who_rolls_does_not_strike_in_the_same_frame()
    {
        mLevel.Game.Hands.Hold("ATTACK");
        mLevel.Game.Hands.Hold("ROLL");
        mLevel.Game.Step();
        Assert.Equal(typeof(VudOverState_Rolling), mHero.StateMachine.CurrentStateType);
        mLevel.Game.Hands.Release("ATTACK");
        mLevel.Game.Hands.Release("ROLL");
        float from = mHero.Position.X;
        mLevel.Game.Run(0.8f);
        Assert.Equal(from + 250, mHero.Position.X, 8f);              // a step more or less
        Assert.Equal(typeof(VudOverState_Idle), mHero.StateMachine.CurrentStateType);
    }

    private sealed class Pad : IDeviceSource
    {
        public Vector2 Left { get; set; }
        public Vector2 Right { get; set; }
        public bool IsAimPressed { get; set; }

        public void Read(DeviceState devices)
        {
            var pad = devices.Gamepad(0);
            (pad.IsConnected, pad.LeftStick, pad.RightStick) = (true, Left, Right);
            pad.Set(PadButton.R2, IsAimPressed);
        }
    }

    [Fact]
    public void A_gamepad_runs_and_aims_with_its_sticks_and_casts_with_a_button()
    {
        InventoryManager.EquipItem(mLevel.Game.World.Content.Assets<Lure_Hook>().First()!);
        int casts = 0;
        mHero.FishingRod.HookCreated += _ => casts++;
        mLevel.Game.Hands.Point(900, 200);                                               // the mouse chose something in the menu
        mLevel.Game.Run(0.1f);
        mLevel.Game.Hands.Point(900, 300);
        mLevel.Game.Run(0.1f);
        var pad = new Pad();
        mLevel.Game.World.Input.Source = pad;

        Assert.Equal((0, false, 0), After(new(0.1f, 0), default));
        Assert.Equal((300, false, 0), After(new(-0.3f, 0), default));                  // a little is as good as all the way
        Assert.True(mHero.CurrentLookingDirection.HasFlag(Direction.West));
        Assert.Equal((150, true, 0), After(new(-1, 0), new(0, 1)));                      // he slows down
        Assert.Equal(1, mHero.NormalizedOffset.Z, 0.001f);                               // the camera looks ahead
        Assert.Equal((300, false, 0), After(new(-1, 0), default));
        pad.Right = new(1, 0);
        mLevel.Game.Run(0.1f);
        pad.IsAimPressed = true;
        mLevel.Game.Run(0.2f);
        Assert.Equal(1, casts);

        (int Speed, bool Aims, int Casts) After(Vector2 left, Vector2 right)
        {
            (pad.Left, pad.Right) = (left, right);
            mLevel.Game.Run(0.2f);
            return ((int)MathF.Round(mHero.Runner.CurrentAbsoluteVelocity), mHero.FishingRod.IsAiming, casts);
        }
    }

    // ---- from room to room

    private void WalkOverBorder()
    {
        PlaceCamera();
        mHero.Position = new(Corner.X + CELL_WIDTH - mHero.Bounds.Extents.X - 20, 0, Corner.Z + 700);
        mLevel.Game.Hands.Hold("RIGHT");
        mLevel.Game.RunUntil(() => mHero.StateMachine.CurrentStateType == typeof(VudOverState_AreaTransition), 1);
    }

    [Fact]
    public void Crossing_a_border_takes_him_along_and_nothing_hurts_him_meanwhile()
    {
        float border = Corner.X + CELL_WIDTH, halfWidth = mHero.Bounds.Extents.X;
        WalkOverBorder();
        mLevel.Game.Hands.Release("RIGHT");
        mLevel.Game.Run(0.32f);
        Assert.Equal(border + halfWidth + 80, mHero.Position.X, 0.01f);
        Assert.False(mHero.OnHitTook(Vector3.UnitX, Blow(25)));
        Assert.Same(mLevel.Manager.SubAreas[0].ThisSubArea, mLevel.Manager.CurrentSubArea);

        mLevel.Game.Run(0.32f);
        Assert.Same(mLevel.Manager.SubAreas[1].ThisSubArea, mLevel.Manager.CurrentSubArea);
        Assert.Equal(typeof(VudOverState_Idle), mHero.StateMachine.CurrentStateType);
        Assert.True(mHero.OnHitTook(Vector3.UnitX, Blow(25)));
    }

    [Fact]
    public void A_drain_that_reaches_him_on_the_border_hurts_but_does_not_stop_him()
    {
        WalkOverBorder();
        mLevel.Game.Run(0.26f);                                     // his way ends soon
        int life = mHero.CurrentLife;
        mHero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 25 }, hitFeedback: true, forceDamage: true);
        mLevel.Game.Run(2);
        var place = mHero.Position;
        mLevel.Game.Run(0.5f);
        Assert.True(mHero.CurrentLife < life && mHero.Position.X > place.X + 100);
        Assert.Same(mLevel.Manager.SubAreas[1].ThisSubArea, mLevel.Manager.CurrentSubArea);
    }

    [Fact]
    public void A_hit_does_not_throw_him_out_of_his_room()
    {
        PlaceCamera();
        mHero.Position = new(Corner.X + CELL_WIDTH - mHero.Bounds.Extents.X - 20, 0, Corner.Z + 700);
        mHero.OnHitTook(Vector3.UnitX, new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown) { BaseDamage = 25 });
        mLevel.Game.Run(2);
        Assert.Same(mLevel.Manager.SubAreas[0].ThisSubArea, mLevel.Manager.CurrentSubArea);
    }

    [Fact]
    public void Foes_never_leave_their_room()
    {
        var room = mLevel.Manager.CurrentSubArea!.Bounds;
        var foe = TestCharacter.Place(mLevel.Game.World, new(room.Max.X - 50, 0, room.Max.Z - 50));
        foe.SetAbsoluteVelocity(300, DirectionExtensions.NORTHEAST_DIRECTION_VECTOR);
        mLevel.Game.Run(1);
        Assert.Equal(room.Max - new Vector3(10, 0, 10), foe.Position);           // he is 20 wide
    }

    // ---- blows, and life

    private static AttackInfo_Enemy Blow(int damage) => new(AbstractAttackInfo.DazeTypes.Daze) { BaseDamage = damage };

    [Theory]
    [InlineData(typeof(Difficulty_Easy), 12)]            // 12.5
    [InlineData(typeof(Difficulty_Normal), 25)]
    [InlineData(typeof(Difficulty_Hard), 31)]            // 31.25
    public void A_blow_costs_what_the_difficulty_makes_of_it(Type difficulty, int loss)
    {
        DifficultyManager.INSTANCE.SetDifficulty(difficulty);
        Assert.True(mHero.OnHitTook(-Vector3.UnitX, Blow(25)));
        Assert.Equal(500 - loss, mHero.CurrentLife);
    }

    [Fact]
    public void A_blow_throws_him_back_and_then_he_has_a_moment_of_peace()
    {
        var from = mHero.Position;
        Assert.True(mHero.OnHitTook(Vector3.UnitX, Blow(100)));
        Assert.Equal(typeof(VudOverState_Damaged), mHero.StateMachine.CurrentStateType);
        Assert.False(mHero.OnHitTook(Vector3.UnitX, Blow(100)));
        mLevel.Game.Run(0.5f);
        Assert.Equal(from.X + 100, mHero.Position.X, 1f);
        Assert.Equal(typeof(VudOverState_Idle), mHero.StateMachine.CurrentStateType);
        mLevel.Game.Run(1.1f);
        Assert.All(mHero.Sprites, sprite => Assert.True(sprite.Enabled));
        Assert.True(mHero.OnHitTook(Vector3.UnitX, Blow(400)));
        Assert.True(mHero.IsDead);
    }

    [Fact]
    public void His_life_goes_with_him_into_the_next_level()
    {
        mHero.OnHitTook(Vector3.UnitX, Blow(120));
        mHero.Object.Destroy();
        mLevel.Game.Step();
        Assert.Equal(380, PlaceHero(Corner + new Vector3(600, 0, 700)).CurrentLife);
        GameStateManager.ActiveGameState!.SetCurrentLife(0);
        MainCharacter.Instance!.Object.Destroy();
        mLevel.Game.Step();
        Assert.Equal(500, PlaceHero(Corner + new Vector3(600, 0, 700)).CurrentLife);
    }

    [Fact]
    public void Each_heart_that_he_owns_holds_a_hundred_points()
    {
        var life = mHero.LifeHeartController;
        InventoryManager.SetItemOnInventory(new(life.ItemUpgradeLife!, 2));
        Assert.Equal((700, 7), (life.CurrentMaximumLife, life.CurrentHearts));
        mHero.CurrentLife = 650;
        mHero.OnHeartCollected();
        Assert.Equal(700, mHero.CurrentLife);
    }

    [Theory]
    [InlineData(3, 3)]                                   // refused
    [InlineData(2, 1)]
    public void Nobody_deals_him_the_last_blow_from_the_grave(int damage, int lifeLeft)
    {
        PoolManager.Instance.CreatePool("gallery blow", 1, false);
        mHero.CurrentLife = 3;
        var foe = TestCharacter.Place(mLevel.Game.World, mHero.Position + new Vector3(200, 0, 0));
        var blow = PoolManager.Instance.Pop("gallery blow")!.Find<GalleryBlow>()!;
        var info = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.None) { BaseDamage = damage };
        blow.Configure(new(info, foe.Position, default, foe.Object, NewConstants.LayerNumbers.ENEMY_ATTACK));
        blow.Run();
        foe.OnDeath();
        blow.Object.Position = mHero.Position;
        mLevel.Game.Run(0.1f);
        Assert.Equal((lifeLeft, false), (mHero.CurrentLife, mHero.IsDead));
    }

    // ---- what he wears and holds

    [Theory]
    [InlineData(0.1f, typeof(VudOverState_Idle))]             // too early
    [InlineData(0.2f, typeof(VudOverState_Rolling))]
    public void A_roll_that_is_asked_for_in_a_roll_follows_it(float after, Type next)
    {
        mHero.StateMachine.InterpretMessage(eStateMachineMessage.InputRoll);
        mLevel.Game.Run(after);
        mHero.StateMachine.InterpretMessage(eStateMachineMessage.InputRoll);
        mLevel.Game.Run(0.75f - after);
        Assert.Equal(next, mHero.StateMachine.CurrentStateType);
    }

    public sealed class HeavyRoll(Character character) : VudOverState_Rolling(character);

    [Fact]
    public void An_armour_rolls_in_its_own_way_as_long_as_he_wears_it()
    {
        ClassReference[] heavy = [new(typeof(HeavyRoll))];
        mHero.AddEquipableStates(heavy);
        Assert.Equal(typeof(HeavyRoll), mHero.GetStateTypeOfType<VudOverState_Rolling>());
        mHero.RemoveEquipableStates(heavy);
        Assert.Equal(typeof(VudOverState_Rolling), mHero.GetStateTypeOfType<VudOverState_Rolling>());
    }

    [Fact]
    public void A_weapon_swap_does_not_end_a_roll()
    {
        var content = mLevel.Game.World.Content;
        InventoryManager.EquipItem(content.Assets<Item_Armor>().First(armor => armor.StatesToAdd.Length > 0));
        mHero.StateMachine.InterpretMessage(eStateMachineMessage.InputRoll);
        mLevel.Game.Run(0.1f);
        var roll = mHero.StateMachine.CurrentState;
        Assert.True(roll is VudOverState_Rolling && roll.GetType() != typeof(VudOverState_Rolling));
        InventoryManager.EquipItem(content.Assets<AbstractWeapon>().First(weapon => weapon != InventoryManager.SelectedWeapon));
        Assert.Same(roll, mHero.StateMachine.CurrentState);
    }
}
