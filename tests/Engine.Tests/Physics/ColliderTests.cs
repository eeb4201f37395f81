namespace Corvane.Engine.Tests;

public sealed class ColliderTests : PhysicsFixture
{
    [Fact]
    public void Shapes_follow_scaled_turned_and_mirrored_parents()
    {
        var root = At(new(100, 0, 0), turned: 90);
        root.LocalScale = new(-2, 1, 3);
        var child = World.NewObject("child", root);
        child.LocalPosition = new(10, 5, 0);
        child.LocalEulerAngles = new(90, 0, 0);
        var bounds = child.Add<BoxCollider>(box => box.Size = new(10, 20, 4)).Bounds;
        AssertNear(new(60, 4, 20), bounds.Size);
        AssertNear(new(100, 5, 20), bounds.Center);
    }

    [Theory]
    [InlineData(Axis.X, 50, 30, 30)]
    [InlineData(Axis.Y, 30, 100, 30)]
    [InlineData(Axis.Z, 20, 20, 150)]
    public void A_capsule_lies_along_its_axis_and_stays_round(Axis axis, float x, float y, float z)
    {
        var o = At(default);
        o.LocalScale = new(1, 2, 3);
        var capsule = o.Add<CapsuleCollider>(c => (c.Radius, c.Height, c.Axis) = (10, 100, axis));
        AssertNear(new(x, y, z), capsule.Bounds.Max);
    }

    [Fact]
    public void Bounds_and_answers_are_right_at_once_and_bounds_also_while_off()
    {
        var ball = Ball(default, 10);
        ball.Object.Position = new(300, 0, 0);
        Assert.True(Physics.Ray(new(300, 0, -200), Vector3.UnitZ, 500, out var hit) && hit.Collider == ball);
        Assert.False(Physics.Ray(new(0, 0, -200), Vector3.UnitZ, 500, out _));
        ball.Object.Active = false;
        ball.Object.Position = new(7, 0, 0);
        ball.Radius = 5;
        AssertNear(new(12, 5, 5), ball.Bounds.Max);
        Assert.False(Physics.Ray(new(7, 0, -200), Vector3.UnitZ, 500, out _));
        ball.Object.Active = true;
        ball.Destroy();
        Step();
        Assert.False(Physics.Ray(new(7, 0, -200), Vector3.UnitZ, 500, out _));
        At(new(7, 0, 0)).Add<BoxCollider>();                     // with nothing set
        Assert.True(Physics.Ray(new(7, 0, -200), Vector3.UnitZ, 500, out _));
    }

    private sealed class Lookout : Behaviour
    {
        public bool SawWall { get; private set; }

        protected internal override void OnCreated() => SawWall = World.Physics.Ray(Object.Position, Vector3.UnitX, 500, out _);
    }

    [Fact]
    public void All_colliders_of_a_scene_stand_before_its_first_creation_callback()
    {
        SceneObject lookout = new("lookout"), wall = new("wall");
        lookout.Add<Lookout>();
        wall.Position = new(100, 0, 0);
        wall.Add<BoxCollider>().Size = new(10, 100, 100);
        World.OpenScene("scene", [lookout, wall]);
        Assert.True(lookout.Find<Lookout>()!.SawWall);
    }

    [Fact]
    public void A_copy_takes_over_the_shape_and_belongs_to_its_own_body()
    {
        SceneObject root = new("root"), arm = new("arm");
        arm.SetParent(root);
        arm.Add<SphereCollider>(ball => (ball.Radius, ball.IsTrigger, ball.Center) = (8, true, new(0, 2, 0)));
        root.Add<Body>().Mass = 7;
        var copy = new Template("t", root).Copy(new(50, 0, 0));
        var ball = copy.FindBelow<SphereCollider>()!;
        AssertNear(new(58, 10, 8), ball.Bounds.Max);
        Assert.Equal((true, 7f), (ball.IsTrigger, ball.Body!.Mass));
    }
}
