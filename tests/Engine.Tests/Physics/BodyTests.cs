namespace Corvane.Engine.Tests;

public sealed class BodyTests : PhysicsFixture
{
    private static void Walk(Body body, Vector3 way) => body.Object.Position += way;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_body_put_into_a_wall_is_out_after_one_step_and_has_lost_its_way_into_it(bool isBox)
    {
        Box(new(100, 60, 0), new(100, 120, 400));
        var body = Walker(new(45, 0, 0), isBox);
        body.Velocity = new(300, 0, 100);
        Step();
        Assert.Equal(25, body.Object.Position.X, 0.1f);
        AssertNear(new(0, 0, 100), body.Velocity, 1);
    }

    [Theory]
    [InlineData("tall wall", 60, 120, false)]
    [InlineData("tall wall", 60, 120, true)]
    [InlineData("wall of 15 units, lower than its shortest way out", 5, 20, false)]
    [InlineData("wall of 15 units, lower than its shortest way out", 5, 20, true)]
    public void Walking_into_a_wall_stops_there_without_trembling(string _, float middle, float height, bool isBox)
    {
        Box(new(100, middle, 0), new(100, height, 400));
        var body = Walker(default, isBox);
        float nearest = float.MaxValue, farthest = 0;
        for (int i = 0; i < 200; i++)
        {
            Walk(body, new(6, 0, 1));
            Step();
            if (i < 50) continue;
            nearest = MathF.Min(nearest, body.Object.Position.X);
            farthest = MathF.Max(farthest, body.Object.Position.X);
        }
        Assert.InRange(farthest, 24, 32);
        Assert.InRange(farthest - nearest, 0, 0.5f);
        Assert.Equal(0, body.Object.Position.Y);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sliding_along_a_wall_of_many_boxes_does_not_catch_on_the_seams(bool isBox)
    {
        for (int i = 0; i < 40; i++) Box(new(i * 50, 60, 100), new(50, 120, 100));
        var body = Walker(new(0, 0, 20), isBox);
        for (int i = 0; i < 250; i++)
        {
            float before = body.Object.Position.X;
            Walk(body, new(4, 0, 5.66f));
            Step();
            Assert.Equal(4, body.Object.Position.X - before, 0.1f);
        }
        Assert.Equal(25, body.Object.Position.Z, 0.1f);
    }

    [Fact]
    public void Corners_hold_and_slanting_boxes_lead_around()
    {
        Box(new(100, 60, 0), new(100, 120, 400));
        Box(new(0, 60, 100), new(400, 120, 100));
        var cornered = Walker(default);
        Box(new(2000, 60, 0), new(100, 120, 100), turned: 45);
        var passing = Walker(new(1870, 0, 10));
        for (int i = 0; i < 200; i++)
        {
            Walk(cornered, new(8, 0, 8));
            Walk(passing, new(5, 0, 0));
            Step();
        }
        AssertNear(new(25, 0, 25), cornered.Object.Position, 0.2f);
        Assert.True(passing.Object.Position.X > 2200);
    }

    [Fact]
    public void A_dash_of_1400_units_a_second_is_held_by_a_wall_20_thick()
    {
        Box(new(100, 60, 0), new(20, 120, 400));
        var body = Walker(default);
        for (int i = 0; i < 50; i++)
        {
            Walk(body, new(28, 0, 0));
            Step();
        }
        Assert.Equal(65, body.Object.Position.X, 0.1f);
    }

    [Fact]
    public void A_small_wall_radius_takes_a_wide_body_through_a_gap_but_not_into_another_body()
    {
        foreach (int side in new[] { -1, 1 }) Box(new(150, 60, side * 130), new(40, 120, 200));          // 60 units are free between them
        var wide = Walker(default);
        (wide.WallRadius, wide.Object.Find<CapsuleCollider>()!.Radius) = (WALKER_RADIUS, 44);
        Walker(new(400, 0, 0)).Mass = 1e6f;
        for (int i = 0; i < 60; i++)
        {
            Walk(wide, new(7, 0, 0));
            Step();
        }
        Assert.Equal(400 - WALKER_RADIUS - 44, wide.Object.Position.X, 1f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whoever_stands_against_a_thin_wall_is_not_pushed_through_it_by_a_heavier_one(int standing)
    {
        Box(new(100, 60, 0), new(20, 120, 400));
        var pushing = Walker(new(65 - standing * 50, 0, 0));
        Body[] light = [.. Enumerable.Range(0, standing).Select(place => Walker(new(65 - place * 50, 0, 0)))];
        foreach (var body in light) body.Mass = 0.05f;
        for (int i = 0; i < 50; i++)
        {
            Walk(pushing, new(7, 0, 0));
            Step();
        }
        Assert.All(light, body => Assert.InRange(body.Object.Position.X, 0, 66));
        Assert.Equal(65 - standing * 50, pushing.Object.Position.X, 1f);
    }

    [Fact]
    public void A_kinematic_body_stays_in_a_wall_until_it_is_free_again()
    {
        Box(new(100, 60, 0), new(100, 120, 400));
        var body = Walker(new(45, 0, 0));
        body.IsKinematic = true;
        body.Velocity = new(0, 0, 50);
        Step(5);
        AssertNear(new(45, 0, 0), body.Object.Position);
        body.IsKinematic = false;
        Step();
        AssertNear(new(25, 0, 1), body.Object.Position);
    }

    [Fact]
    public void A_solid_that_moves_or_turns_solid_pushes_who_stands_there()
    {
        var body = Walker(default);
        var wall = Box(new(200, 60, 0), new(100, 120, 400));
        Step();
        wall.Object.Position = new(60, 60, 0);
        Step();
        Assert.Equal(-15, body.Object.Position.X, 0.1f);
        wall.IsTrigger = true;
        body.Object.Position = default;
        Step();
        Assert.Equal(0, body.Object.Position.X);
        wall.IsTrigger = false;
        Step();
        Assert.Equal(-15, body.Object.Position.X, 0.1f);
    }

    [Fact]
    public void Velocity_force_drag_and_locks_move_a_body_as_they_say()
    {
        var flying = At(default).Add<Body>();
        flying.Velocity = new(350, 0, 0);
        var pushed = At(default).Add<Body>(body => body.Mass = 2);
        var braked = At(default).Add<Body>(body => body.Drag = 1);
        braked.Velocity = new(100, 0, 0);
        var held = At(default).Add<Body>(body => body.Locks = BodyLocks.MoveY | BodyLocks.TurnY);
        (held.Velocity, held.AngularVelocity) = (new(0, -350, 0), new(0, 90, 0));
        var turning = At(default).Add<Body>();
        turning.AngularVelocity = new(0, 90, 0);
        for (int i = 0; i < 50; i++)
        {
            pushed.AddForce(new(0, 0, 20));
            Step();
        }
        AssertNear(new(350, 0, 0), flying.Object.Position);
        AssertNear(new(0, 0, 10), pushed.Velocity);
        AssertNear(new(100 / MathF.E, 0, 0), braked.Velocity, 1);
        Assert.Equal((default, default), (held.Object.Position, held.Object.EulerAngles));
        Assert.Equal(90, turning.Object.EulerAngles.Y, 0.1f);
    }

    [Fact]
    public void Move_to_waits_for_the_next_step()
    {
        var body = Walker(default);
        body.IsKinematic = true;
        body.MoveTo(new(10, 3, 0));
        Assert.Equal(default, body.Object.Position);
        Step();
        Assert.Equal(new(10, 3, 0), body.Object.Position);
    }

    private sealed class Pushable : Behaviour
    {
        protected internal override void OnContactHeld(Touch touch)
        {
            var away = Object.Position - touch.Point;
            away.Y = 0;
            if (touch.OtherObject.Name == "walker") Find<Body>()!.AddForce(Vector3.Normalize(away) * 40_000);
        }
    }

    [Fact]
    public void A_statue_is_pushed_by_force_until_a_wall_stops_it_and_holds_back_who_pushes()
    {
        Box(new(300, 60, 0), new(100, 120, 400));
        var statue = At(new(60, 0, 0), "statue").Add<Body>(body => (body.Locks, body.Mass, body.Drag) = ((BodyLocks)116, 10, 5));
        statue.Object.Add<BoxCollider>(box => (box.Size, box.Center) = (new(60, 60, 60), new(0, 30, 0)));
        statue.Object.Add<Pushable>();
        var walker = Walker(default);
        for (int i = 0; i < 100; i++)
        {
            Walk(walker, new(2, 0, 0));
            Step();
        }
        Assert.Equal(220, statue.Object.Position.X, 1f);
        Assert.Equal(165, walker.Object.Position.X, 2f);
    }

    [Fact]
    public void The_same_inputs_give_the_same_game_to_the_last_bit() => Assert.Equal(PlayCrowd(), PlayCrowd());

    private Vector3[] PlayCrowd()
    {
        var random = new Random(9);
        for (int i = 0; i < 60; i++) Box(new(random.Next(1000), 60, random.Next(1000)), new(random.Next(30, 90), 120, 50), turned: random.Next(90));
        var bodies = Enumerable.Range(0, 40).Select(_ => Walker(new(random.Next(1000), 0, random.Next(1000)), random.Next(2) == 0)).ToArray();
        for (int step = 0; step < 200; step++)
        {
            foreach (var body in bodies) Walk(body, new(random.Next(-5, 6), 0, random.Next(-5, 6)));
            Step();
        }
        Vector3[] places = [.. bodies.Select(body => body.Object.Position)];
        World.OpenScene("next", []);
        return places;
    }
}
