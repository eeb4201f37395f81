namespace Corvane.Game.Tests.Foundation;

public sealed class MovementTests : IDisposable
{
    private readonly HeadlessGame mGame = new();
    private readonly SceneObject mBomb;

    public MovementTests() => mBomb = mGame.World.NewObject("bomb");

    public void Dispose() => mGame.Dispose();

    private void Step(int tenths)
    {
        for (; tenths > 0; tenths--) mGame.World.Step(0.1f);
    }

    private void AssertAt(float x, float y, float z) => Assert.Equal(0, Vector3.Distance(new(x, y, z), mBomb.Position), 2);

    [Fact]
    public void A_throw_is_an_arc_that_lands_exactly()
    {
        int landed = 0;
        var ground = new SimulatedMovement_MUinXZ(mBomb, new(300, 0, 400), 250);
        var height = new SimulatedMovement_MUVinY(mBomb, 0, -2000, ground.TargetTime);
        ground.SimulationFinished += () => landed++;
        height.SimulationFinished += () => landed++;
        Assert.Equal((2f, 2000f), (ground.TargetTime, height.CalculateInitialSpeed()));

        GeneralSimulator.Instance.StartSimulation(ground);
        GeneralSimulator.Instance.StartSimulation(height);
        Step(10);
        AssertAt(150, 1000, 200);
        Assert.Equal(0, landed);
        Step(10);
        AssertAt(300, 0, 400);
        Step(5);
        Assert.Equal(2, landed);
    }

    [Fact]
    public void A_throw_onto_its_own_place_ends_at_once()
    {
        int landed = 0;
        var ground = new SimulatedMovement_MUinXZ(mBomb, default, 250);
        var height = new SimulatedMovement_MUVinY(mBomb, 0, -2000, ground.TargetTime);
        ground.SimulationFinished += () => landed++;
        height.SimulationFinished += () => landed++;
        GeneralSimulator.Instance.StartSimulation(ground);
        GeneralSimulator.Instance.StartSimulation(height);
        Step(2);
        Assert.Equal((2, Vector3.Zero), (landed, mBomb.Position));
    }

    [Fact]
    public void Pauses_hold_the_flight_and_a_failing_listener_ends_only_its_own()
    {
        var thrown = new SimulatedMovement_MUinXZ(mBomb, new(100, 0, 0), 100);
        var other = new SimulatedMovement_MUinXZ(mGame.World.NewObject("other"), new(10, 0, 0), 100);
        other.SimulationFinished += () => throw new InvalidOperationException("a listener");
        GeneralSimulator.Instance.StartSimulation(thrown);
        GeneralSimulator.Instance.StartSimulation(other);
        Step(5);
        Assert.Contains("a listener", Assert.Single(mGame.TakeErrors()));
        AssertAt(50, 0, 0);

        GeneralSimulator.Instance.Pause(true);
        Step(5);
        GeneralSimulator.Instance.Pause(false);
        GeneralSimulator.Instance.PauseSimulation(thrown);
        Step(5);
        AssertAt(50, 0, 0);
        GeneralSimulator.Instance.ResumeSimulation(thrown);
        Step(5);
        AssertAt(100, 0, 0);
    }

    [Fact]
    public void A_fuse_ticks_faster_and_faster_and_can_be_lit_again_at_once()
    {
        var log = new List<(int Tenth, char What)>();
        int tenth = 0;
        // The last stretch has ticks below 0.2 s, which shorten to 0.1 s: 0.8 s instead of 1.5.
        var fuse = new SimulatedTimerShift([new(6, 6), new(2.5f, 5), new(2, 8), new(1.5f, 8)]);
        Assert.Equal(11.3f, fuse.TotalDuration, 3);
        fuse.TickUnsafePlayed += () => log.Add((tenth, '+'));
        fuse.TickSafePlayed += () => log.Add((tenth, '-'));
        fuse.SimulationFinished += () => log.Add((tenth, '!'));

        GeneralSimulator.Instance.StartSimulation(fuse);
        GeneralSimulator.Instance.StopSimulation(fuse, false);
        log.Clear();
        GeneralSimulator.Instance.StartSimulation(fuse);
        mGame.World.Step(0.05f);
        for (tenth = 1; tenth <= 115; tenth++) Step(1);
        Assert.Equal([(0, '-'), (0, '+'), (1, '-'), (10, '+'), (11, '-'), (20, '+')], log.Take(6));
        Assert.Equal((113, '!'), log.Last());
    }

    [Fact]
    public void A_curve_runs_from_0_to_1_whatever_its_own_numbers_are()
    {
        var curve = new CustomCurve(Curve.Linear((2, 10), (3, 30), (6, 20)));
        Assert.Equal([0f, 2f, 1f], new[] { 0, 0.25f, 1 }.Select(curve.GetSpace));
        Assert.Equal((false, true), (curve.IsCurveAlwaysAscending(), new CustomCurve().IsCurveAlwaysAscending()));
    }

    [Fact]
    public void Formulas_refuse_times_that_make_no_sense()
    {
        var error = Assert.Throws<ArgumentException>(() => SimulatedPhysicsHelper.CalculateUniformVelocity(10, 0));
        Assert.Equal("time", error.ParamName);
        Assert.StartsWith("Valor inválido de tempo! Tem que ser maior que zero!", error.Message);
        Assert.Throws<ArgumentException>(() => SimulatedPhysicsHelper.CalculateUniformVariatedFinalPosition(0, 1, 1, -0.1f));
        Assert.Equal((1, -10), (SimulatedPhysicsHelper.CalculateUniformFinalPosition(1, 2, 0), SimulatedPhysicsHelper.CalculateStartVelocityTorricelli(0, -10, -5)));
    }

    [Theory]
    [InlineData(true, 100)]
    [InlineData(false, 150)]
    public void A_mover_arrives_once_and_flies_on_only_if_told(bool stops, float end)
    {
        int arrivals = 0;
        var mover = mBomb.Add<SimulatedMovementBehaviour>(m => m.PhysicsMover = new NormalMover(mBomb));
        mover.SimulatedBehaviourArrived += _ => arrivals++;
        Assert.Throws<ArgumentException>(() => mover.MoveTo(new(100, 0, 0), default, 0, stops));
        Step(1);
        AssertAt(0, 0, 0);
        mover.MoveTo(new(100, 0, 0), default, 1, stops);
        Step(15);
        AssertAt(end, 0, 0);
        Assert.Equal(1, arrivals);
    }
}
