namespace Corvane.Engine.Tests;

public sealed class NavigationTests : PhysicsFixture
{
    private static readonly Bounds sGround = new(default, new(1000, 0, 1000));

    private readonly List<Vector3> mCorners = [];

    private Navigation Ways => World.Navigation;

    private PathStatus Find(Vector3 from, Vector3 to)
    {
        var status = Ways.Find(from, to, mCorners);
        Assert.Equal(status, Ways.Status(from, to));
        return status;
    }

    private float Length()
    {
        float length = 0;
        for (int i = 1; i < mCorners.Count; i++) length += Vector3.Distance(mCorners[i - 1], mCorners[i]);
        return length;
    }

    /// <summary>Where somebody gets who asks for the way at each step.</summary>
    private Vector3 Walk(Vector3 from, Vector3 to)
    {
        for (int step = 0; step < 400 && from != to; step++)
        {
            Find(from, to);
            var way = mCorners[1] - from;
            from = mCorners.Count == 2 && way.Length() < 5 ? to : from + way / way.Length() * 5;
        }
        return from;
    }

    private NavObstacle Obstacle(Vector3 middle, Vector3 size) => At(middle, "obstacle").Add<NavObstacle>(o => o.Size = size);

    [Fact]
    public void Without_ground_nothing_leads_anywhere_and_nothing_breaks()
    {
        Obstacle(default, new(100));
        Box(default, new(100));
        Assert.Equal(PathStatus.Invalid, Find(default, new(10, 0, 0)));
        Assert.Empty(mCorners);
        Assert.Throws<ArgumentException>(() => Ways.SetGround(Bounds.Around(default, new(1e6f))));
        Ways.SetGround(sGround);
        Assert.Equal(PathStatus.Complete, Find(new(200, 0, 200), new(800, 0, 800)));
        World.OpenScene("next", []);
        Assert.Equal(PathStatus.Invalid, Find(new(200, 0, 200), new(800, 0, 800)));
    }

    public static TheoryData<string, Action<NavObstacle>, Action<NavObstacle>> WaysToGiveWay => new()
    {
        { "switched", o => o.Enabled = false, o => o.Enabled = true },
        { "object switched", o => o.Object.Active = false, o => o.Object.Active = true },
        { "moved", o => o.Object.Position += new Vector3(0, 0, 600), o => o.Object.Position -= new Vector3(0, 0, 600) },
        { "resized", o => o.Size = new(80, 100, 400), o => o.Size = new(80, 100, 1200) },
        { "shifted", o => o.Center = new(0, 0, 600), o => o.Center = default },
    };

    [Theory]
    [MemberData(nameof(WaysToGiveWay))]
    public void An_obstacle_counts_from_the_next_question_on(string _, Action<NavObstacle> open, Action<NavObstacle> close)
    {
        Ways.SetGround(sGround);
        var wall = Obstacle(new(500, 0, 500), new(80, 100, 1200));
        for (int i = 0; i < 2; i++)
        {
            Assert.Equal(PathStatus.Partial, Find(new(200, 5, 200), new(800, 5, 300)));
            AssertNear(new(435, 5, 300), mCorners[^1], 25);              // as near as one gets
            open(wall);
            Assert.Equal(PathStatus.Complete, Find(new(200, 5, 200), new(800, 5, 300)));
            Assert.Equal((new(200, 5, 200), new(800, 5, 300)), (mCorners[0], mCorners[^1]));
            close(wall);
        }
        wall.Destroy();
        Step();
        Assert.Equal(PathStatus.Complete, Find(new(200, 0, 200), new(800, 0, 300)));
        Assert.Equal(2, mCorners.Count);
    }

    public static TheoryData<string, bool, Action<BoxCollider>> Scenery => new()
    {
        { "a solid", true, _ => { } },
        { "a trigger", false, wall => wall.IsTrigger = true },
        { "what has a body", false, wall => wall.Object.Add<Body>() },
        { "an arch above all heads", false, wall => wall.Object.Position = new(500, 200, 500) },
        { "switched off", false, wall => wall.Enabled = false },
    };

    [Theory]
    [MemberData(nameof(Scenery))]
    public void Solid_scenery_blocks_the_way(string _, bool blocks, Action<BoxCollider> change)
    {
        Ways.SetGround(sGround);
        var wall = Box(new(500, 50, 500), new(80, 100, 1200));
        Assert.Equal(PathStatus.Partial, Find(new(200, 0, 200), new(800, 0, 300)));
        change(wall);
        Assert.Equal(blocks ? PathStatus.Partial : PathStatus.Complete, Find(new(200, 0, 200), new(800, 0, 300)));
    }

    [Fact]
    public void Ways_lead_round_solids_and_recover_from_places_just_off_the_ground()
    {
        Ways.SetGround(sGround);
        Box(new(800, 50, 700), new(300, 100, 200));
        Assert.Equal(PathStatus.Complete, Find(new(700, 0, 560), new(700, 0, 840)));
        Assert.InRange(mCorners.Count, 4, 8);
        Assert.InRange(Length(), 380, 460);
        Assert.Equal(PathStatus.Invalid, Find(new(700, 0, 200), new(800, 0, 700)));      // deep in the solid
        Assert.Equal(PathStatus.Complete, Find(new(700, 0, 595), new(700, 0, 200)));     // leaning on it
        Assert.Equal(PathStatus.Complete, Find(new(-20, 0, 500), new(300, 0, 500)));     // over the edge
        Assert.Equal(PathStatus.Invalid, Find(new(-100, 0, 500), new(300, 0, 500)));
    }

    /// <summary>Feet of the hero's size get through a gap of 45 units, in which no cell is free.</summary>
    [Theory]
    [InlineData(580, 385)]                               // room for a few cells behind the chest
    [InlineData(555, 385)]                               // none
    public void A_way_leads_into_a_nook_that_only_feet_fit_into_and_out_of_it(float eastWall, float north)
    {
        Ways.SetGround(sGround);
        Box(new(eastWall + 100, 50, 500), new(200, 100, 400));
        Box(new(450, 50, 290), new(500, 100, 20));                     // to the south
        Box(new(450, 50, 480), new(500, 100, 20));                     // to the north, 45 units from the chest
        var chest = Box(new(450, 50, 362.5f), new(80, 100, 125));
        Vector3 nook = new(eastWall - 23, 0, north), outside = new(100, 0, 100);
        Find(outside, nook + new Vector3(6, 0, 0));                    // nobody fits there
        foreach (var (from, to) in new[] { (nook, outside), (outside, nook) })
        {
            Assert.Equal(PathStatus.Complete, Find(from, to));
            Assert.Equal((from, to), (mCorners[0], mCorners[^1]));
            Assert.True(mCorners.TrueForAll(corner => !chest.Bounds.Contains(corner)));
            Assert.Equal(to, Walk(from, to));
        }
        chest.Size = new(80, 100, 145);                                // 35 units: the nook is closed
        Assert.NotEqual(PathStatus.Complete, Find(nook, outside));
        Assert.NotEqual(PathStatus.Complete, Find(outside, nook));
    }

    [Fact]
    public void An_agent_finds_ways_only_while_it_is_on()
    {
        Ways.SetGround(sGround);
        var agent = At(new(200, 0, 200)).Add<NavAgent>();
        Assert.True(agent.TryFindPath(new(800, 0, 800), mCorners, out var status));
        Assert.Equal((PathStatus.Complete, 2), (status, mCorners.Count));
        agent.Enabled = false;
        agent.Object.Position = new(-5000, 0, 0);
        Assert.False(agent.TryFindPath(new(800, 0, 800), mCorners, out status));
        Assert.Equal((PathStatus.Invalid, 0), (status, mCorners.Count));
        agent.Enabled = true;
        Assert.False(agent.TryFindPath(new(800, 0, 800), mCorners, out _));
        agent.Object.Position = new(300, 0, 200);
        Assert.Equal(PathStatus.Complete, agent.StatusTo(new(800, 0, 800)));
        Assert.Equal(new(300, 0, 200), agent.Position);
    }

    /// <summary>As the game's enemies do it: each fixed step a new way, and straight towards its second corner.</summary>
    [Fact]
    public void Walkers_arrive_through_a_thicket_of_solids()
    {
        var random = new Random(4);
        Ways.SetGround(new(default, new(2000, 0, 1600)));
        for (int i = 0; i < 60; i++)
            Box(new(random.Next(100, 1900), 60, random.Next(100, 1500)), new(random.Next(30, 120), 120, random.Next(30, 120)), turned: random.Next(4) * 22.5f);
        var walker = Walker(default);
        int walks = 0;
        while (walks < 25)
        {
            Vector3 from = new(random.Next(60, 1940), 0, random.Next(60, 1540)), to = new(random.Next(60, 1940), 0, random.Next(60, 1540));
            if (Find(from, to) != PathStatus.Complete || mCorners[^1] != to || !HasRoom(to)) continue;
            walks++;
            walker.Object.Position = from;
            for (int step = 0; Vector3.Distance(walker.Object.Position, to) > 4; step++)
            {
                Assert.True(step < 1500, $"from {from} to {to} stuck at {walker.Object.Position}");
                Ways.Find(walker.Object.Position, to, mCorners);
                var way = mCorners[1] - mCorners[0];
                walker.Object.Position += way * MathF.Min(1, 3 / way.Length());
                Physics.Step(Clock.FIXED_DELTA);
            }
        }
    }

    private bool HasRoom(Vector3 place) =>
        Physics.Overlap(Shape.Capsule(place + new Vector3(0, 25, 0), place + new Vector3(0, 97, 0), 24.9f), new Collider[2], triggersToo: false) == 0;
}
