namespace Corvane.Engine.Tests;

public sealed class TouchTests : PhysicsFixture
{
    [Fact]
    public void Two_triggers_without_any_body_tell_entry_stay_and_exit_to_both_sides()
    {
        var zone = Box(default, new(100, 100, 100), "zone", isTrigger: true);
        var blow = Ball(new(500, 0, 0), 10, "blow", isTrigger: true);
        Listen(zone);
        Listen(blow);
        Step();
        Assert.Equal("", TakeHeard());
        blow.Object.Position = default;
        Step();
        Assert.Equal("zone entered blow, blow entered zone", TakeHeard());
        Step();
        Assert.Equal("zone inside blow, blow inside zone", TakeHeard());
        blow.Object.Position = new(500, 0, 0);
        Step();
        Assert.Equal("zone left blow, blow left zone", TakeHeard());
        Step();
        Assert.Equal("", TakeHeard());
    }

    public static TheoryData<string, Action<BoxCollider>, Action<BoxCollider>> WaysOntoSomething => new()
    {
        { "switched on", c => c.Enabled = false, c => c.Enabled = true },
        { "object switched on", c => c.Object.Active = false, c => c.Object.Active = true },
        { "scaled", c => c.Object.LocalScale = new(0.1f), c => c.Object.LocalScale = Vector3.One },
        { "resized", c => c.Size = Vector3.One, c => c.Size = new(100) },
        { "moved", c => c.Center = new(500), c => c.Center = default },
        { "layer changed", c => c.Object.Layer = 3, c => c.Object.Layer = 4 },
    };

    [Theory]
    [MemberData(nameof(WaysOntoSomething))]
    public void Entry_comes_however_a_trigger_gets_onto_something(string _, Action<BoxCollider> away, Action<BoxCollider> onto)
    {
        Physics.Layers.SetMeets(3, 0, false);
        var zone = Box(default, new(100, 100, 100), "zone", isTrigger: true);
        away(zone);
        Listen(zone);
        Box(new(40, 0, 0), new(10, 10, 10));
        Step();
        Assert.Equal("", TakeHeard());
        onto(zone);
        Step();
        Assert.Equal("zone entered box", TakeHeard());
    }

    [Fact]
    public void Switching_off_is_an_exit_and_coming_back_a_new_entry_even_within_one_step()
    {
        var zone = Box(default, new(100, 100, 100), "zone", isTrigger: true);
        var item = Box(default, new(10, 10, 10), "item");
        Listen(zone);
        Step();
        item.Enabled = false;
        Step();
        item.Enabled = true;
        Step();
        Assert.Equal("zone entered item, zone left item, zone entered item", TakeHeard());
        item.Object.Active = false;
        item.Object.Active = true;
        Step();
        Assert.Equal("zone left item, zone entered item", TakeHeard());
        item.Object.Destroy();
        Step(2);
        Assert.Equal("zone inside item, zone left item", TakeHeard());           // it lived to the end of that frame
    }

    [Fact]
    public void Whoever_switches_off_in_a_notice_hears_nothing_more_of_that_step()
    {
        var bolt = Ball(default, 10, "bolt", isTrigger: true);
        Listen(bolt);
        var ear = bolt.Find<Ear>()!;
        ear.OnEntry = _ =>
        {
            bolt.Object.Active = false;          // back to its pool, and taken out again at once
            bolt.Object.Position = new(500, 0, 0);
            bolt.Object.Active = true;
        };
        Listen(Box(default, new(9, 9, 9), "first"));
        Listen(Box(new(5, 0, 0), new(9, 9, 9), "second"));
        Step(3);
        Assert.Equal("bolt entered first, first entered bolt, first left bolt", TakeHeard());
    }

    [Fact]
    public void An_error_ends_one_notice_only_and_disabled_behaviours_still_hear()
    {
        var zone = Box(default, new(100, 100, 100), "zone", isTrigger: true);
        Listen(zone);
        zone.Find<Ear>()!.OnEntry = _ => throw new InvalidOperationException("planned");
        Listen(zone);
        foreach (var component in zone.Object.Components)
            if (component is Ear) component.Enabled = false;
        Listen(Box(default, new(10, 10, 10), "item"));
        Step();
        Assert.Equal("zone entered item, zone entered item, item entered zone", TakeHeard());
        Assert.Contains("Ear.OnTriggerEntered on \"zone\"", Assert.Single(Log.TakeErrors()));
    }

    [Fact]
    public void Solids_meet_once_with_a_point_on_the_wall_and_part_when_the_body_leaves()
    {
        Box(new(100, 60, 0), new(100, 120, 400), "wall");
        var body = Walker(new(0, 0, 30));
        Listen(body);
        for (int i = 0; i < 8; i++)
        {
            body.Object.Position += new Vector3(4, 0, 0);
            Step();
        }
        Assert.Equal("walker met wall, walker held wall", TakeHeard());
        AssertNear(new(50, 61, 30), body.Find<Ear>()!.LastPoint, 61);
        Assert.Equal(50, body.Find<Ear>()!.LastPoint.X, 0.6f);
        body.Object.Position = new(0, 0, 30);
        Step();
        Assert.Equal("walker parted from wall", TakeHeard());
    }

    [Fact]
    public void A_gate_that_turns_into_a_trigger_ends_the_contact_and_lets_pass()
    {
        var gate = Box(new(100, 60, 0), new(100, 120, 100), "gate");
        var body = Walker(new(25, 0, 0));
        Listen(body);
        Step();
        gate.IsTrigger = true;
        body.Object.Position = new(60, 0, 0);
        Step();
        Assert.Equal("walker met gate, walker parted from gate, walker entered gate", TakeHeard());
        Assert.Equal(60, body.Object.Position.X);
    }

    [Fact]
    public void Layers_bodies_and_single_pairs_decide_who_notices_whom()
    {
        Physics.Layers.SetMeets(19, 9, false);
        Assert.Equal((false, ~(1 << 19)), (Physics.Layers.Meets(9, 19), Physics.Layers.MaskOf(9)));
        var gate = Box(new(0, 60, 0), new(100, 120, 100), "gate");
        gate.Object.Layer = 19;
        var body = Walker(default);
        body.Object.Layer = 9;
        Listen(body);
        var arm = World.NewObject("arm", body.Object);
        arm.Add<SphereCollider>(ball => (ball.Radius, ball.IsTrigger) = (10, true));     // same body: no notice
        Physics.Ignore(arm.Find<Collider>()!, gate);
        Step();
        Assert.Equal("", TakeHeard());
        Assert.Equal(default, body.Object.Position);
        Physics.Layers.SetMeets(19, 9, true);
        body.Object.Position = new(60, 0, 0);
        Step();
        Assert.Equal("walker met gate", TakeHeard());
        Assert.Equal(75, body.Object.Position.X, 0.1f);
        Physics.Ignore(body.Find<Collider>()!, gate);
        Step();
        Assert.Equal("walker parted from gate", TakeHeard());
    }

    [Theory]
    [InlineData(28, 5)]
    [InlineData(400, 1)]
    public void A_swept_head_misses_nothing_on_its_way_and_meets_the_nearest_first(float unitsEachStep, float thickness)
    {
        Box(new(340, 10, 0), new(thickness, 20, 100), "wall");
        Box(new(333, 10, 0), new(thickness, 20, 100), "veil", isTrigger: true);
        var head = Ball(new(0, 10, 0), 4, "head");
        head.IsSwept = true;
        head.Object.Add<Body>(body => body.IsKinematic = true);
        Listen(head);
        Step();
        for (int i = 0; i < 40; i++)
        {
            head.Object.Position += new Vector3(unitsEachStep, 0, 0);
            Step();
        }
        Assert.Equal(["head entered veil", "head met wall"], Heard.Where(line => line.Contains("entered") || line.Contains("met")));
    }

    [Fact]
    public void What_leaves_its_pool_and_is_moved_touches_nothing_on_the_way()
    {
        Listen(Box(default, new(50, 50, 50), "at the pool", isTrigger: true));
        Listen(Box(new(500, 0, 0), new(50, 50, 50), "on the way", isTrigger: true));
        var bolt = Ball(default, 5, "bolt");
        bolt.IsSwept = true;
        bolt.Object.Position = new(-500, 0, 0);
        Step();
        bolt.Object.Active = false;
        bolt.Object.Active = true;
        Physics.Ray(new(0, 99, 0), -Vector3.UnitY, 200, out _);
        bolt.Object.Position = new(1000, 0, 0);
        Step();
        Assert.Equal("", TakeHeard());
    }
}
