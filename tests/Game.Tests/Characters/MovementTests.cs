/*
 * Moves a TestCharacter by set velocity, by a goal, by a blow and by a hook, and checks where he
 * ends; one more test looks at a velocity provider alone. xUnit builds the class anew for each
 * test, so each has its own game, which Dispose ends. Wall and Way both count from his starting
 * point at X 10,000, so the numbers in the tests are distances from there.
 */
using vorel.Corvane.VelocityProviders;

namespace Corvane.Game.Tests.Characters;

public sealed class MovementTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");
    private readonly TestCharacter mCharacter;

    public MovementTests()
    {
        mCharacter = TestCharacter.Place(mGame.World, new(10_000, 0, 0));
        mGame.Step();
    }

    public void Dispose() => mGame.Dispose();

    private Vector3 Way => mCharacter.Position - new Vector3(10_000, 0, 0);

    /// <summary>
    /// Takes a place relative to the start. The depth of 400 reaches 200 to either side, so he
    /// still meets the wall after walking 141.4 along Z.
    /// </summary>
    private void Wall(Vector3 place)
    {
        var wall = new SceneObject("wall") { Layer = NewConstants.LayerNumbers.SCENARIO_SCENE };
        wall.Add<BoxCollider>(box => box.Size = new(10, 200, 400));
        wall.LocalPosition = place + new Vector3(10_000, 0, 0);
        mGame.World.Insert(wall);
    }

    [Fact]
    public void He_walks_as_fast_as_it_looks_and_walls_stop_him()
    {
        Wall(new(60, 0, 0));
        mCharacter.SetAbsoluteVelocity(100, Vector3.UnitZ);
        mGame.Run(1);
        // 100 × √2 is 141.4: speed along Z is stretched by that factor.
        Assert.Equal(141.4f, Way.Z, 0.5f);
        mCharacter.SetAbsoluteVelocity(100, Vector3.UnitX);
        mGame.Run(1);
        Assert.Equal(45, Way.X, 0.1f);                       // half of the wall and half of him
    }

    [Theory]
    [InlineData(0.4f, 0.3f, 1)]                              // as good as there
    [InlineData(30, 0, 16)]                                  // 2 units in each step, and one more to see that he is there
    public void He_arrives_exactly_where_he_is_sent(float x, float z, int steps)
    {
        var to = mCharacter.Position + new Vector3(x, 0, z);
        int arrivedAfter = 0, taken = 0;
        mCharacter.MoveToPosition(new FollowerWithoutEnd(to), () => arrivedAfter = taken, false, true);
        while (taken < 30)
        {
            // Counted before the step, so the callback notes the number of the step that calls it.
            // Going on to 30 also shows that he stays where he arrived.
            taken++;
            mGame.World.Step(Clock.FIXED_DELTA);
        }
        Assert.Equal((to, steps, false), (mCharacter.Position, arrivedAfter, mCharacter.IsMovingToPosition));
    }

    /// <summary>
    /// Goal and speed are fixed and Update does nothing, so noticing the arrival is left to the
    /// character.
    /// </summary>
    private sealed class FollowerWithoutEnd(Vector3 to) : IMoveToProvider, IVelocityProvider
    {
        public Vector3 DestinationPosition => to;
        public float AbsoluteVelocity => 100;
        public void Update(float time) { }
    }

    [Fact]
    public void A_blow_pushes_him_no_farther_than_to_the_wall_and_stuns_him()
    {
        Wall(new(60, 0, 0));
        bool isOver = false;
        // Unhindered he would fly 200, but the wall holds him at 45. Push and stun last 0.3 + 0.4
        // = 0.7 s together: not over at 0.65 s, over at 0.75 s.
        var info = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Daze) { AttackReceiverTranslation = 200, AttackReceiverTranslationDuration = 0.3f, PosTranslationStunningDuration = 0.4f };
        mCharacter.ReceiveKnockback(Vector3.UnitX, () => isOver = true, info);
        mGame.Run(0.2f);
        Assert.Equal((true, false), (mCharacter.DazeReceiver!.IsTaking, mCharacter.CanUpdateInternally));
        mGame.Run(0.45f);
        Assert.Equal((45, false), (MathF.Round(Way.X), isOver));
        mGame.Run(0.1f);
        Assert.Equal((true, true, false), (isOver, mCharacter.CanUpdateInternally, mCharacter.DazeReceiver.IsTaking));
    }

    [Fact]
    public void The_hook_carries_him_over_walls()
    {
        Wall(new(60, 0, 0));
        var to = mCharacter.Position + new Vector3(200, 0, 0);
        // 200 units at 400 take 0.5 s, so he is on his way at 0.3 s and there at 0.6 s.
        mCharacter.HookTravel(new FixedFollowerVelocityProvider(400, mCharacter.Position, to), null);
        mGame.Run(0.3f);
        Assert.True(mCharacter.IsTravellingWithHook);
        mGame.Run(0.3f);
        Assert.Equal((to, false, true), (mCharacter.Position, mCharacter.IsTravellingWithHook, mCharacter.DetectCollisions));
        Assert.Equal([(eStateMachineMessage.FinishedHookTravel, null)], mCharacter.Messages);
    }

    [Fact]
    public void Whoever_runs_away_from_a_hook_sees_it_fly_on()
    {
        var hook = mGame.World.NewObject("hook");
        var target = mGame.World.NewObject("target");
        target.Position = new(200, 0, 0);
        var way = new AnimationCurveDistanceBasedFollowerVelocityProvider(Curve.Linear((0, 1), (1, 2)), hook, target, 100, true,
            AnimationCurveDistanceBasedFollowerVelocityProvider.INVALID_MAX_DISTANCE_TO_TRAVEL_AFTER_MODE_SWITCH);
        Assert.Equal(100, way.AbsoluteVelocity);
        target.Position = new(0, 0, 150);
        hook.Position = new(0, 0, 147);
        way.Update(0);
        // The last update saw the hook 3 short of the target. After that this jump is ignored, and
        // the goal lies 200 out along Z.
        target.Position = new(-500, 0, 0);
        way.Update(0);
        Assert.Equal(new(0, 0, 200), way.DestinationPosition);
    }
}
