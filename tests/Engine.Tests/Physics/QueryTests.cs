namespace Corvane.Engine.Tests;

public sealed class QueryTests : PhysicsFixture
{
    private const int WALLS = 1 << 8;

    private readonly Hit[] mHits = new Hit[8];
    private readonly Collider[] mFound = new Collider[8];

    private void BuildRow()
    {
        Ball(new(50, 0, 0), 10, "trigger", isTrigger: true).Object.Layer = 10;
        Box(new(100, 0, 0), new(20, 100, 100), "wall").Object.Layer = 8;
        At(new(0, 0, 200), "post").Add<CapsuleCollider>(c => (c.Radius, c.Height) = (10, 60)).Object.Layer = 15;
    }

    public static TheoryData<string, Shape, Vector3, int, bool, string, float> Casts => new()
    {
        { "ray, nearest", Shape.Sphere(default, 0), new(3, 0, 0), LayerTable.ALL, true, "trigger", 40 },
        { "ray, without triggers", Shape.Sphere(default, 0), Vector3.UnitX, LayerTable.ALL, false, "wall", 90 },
        { "ray, by layer", Shape.Sphere(default, 0), Vector3.UnitX, WALLS, true, "wall", 90 },
        { "ray on a capsule", Shape.Sphere(new(3, 15, 0), 0), Vector3.UnitZ, LayerTable.ALL, true, "post", 200 - 9.539f },
        { "sphere", Shape.Sphere(default, 5), Vector3.UnitX, WALLS, true, "wall", 85 },
        { "box turned by 45 degrees", Shape.Box(default, new(20), Angles.ToRotation(new(0, 45, 0))), Vector3.UnitX, WALLS, true, "wall", 90 - 14.142f },
        { "capsule on a capsule", Shape.Capsule(default, new(0, 40, 0), 5), Vector3.UnitZ, LayerTable.ALL, true, "post", 185 },
        { "a start inside is not in the way", Shape.Sphere(new(50, 0, 0), 0), Vector3.UnitX, LayerTable.ALL, true, "wall", 40 },
        { "touching and going in", Shape.Sphere(new(85, 0, 0), 5), Vector3.UnitX, WALLS, true, "wall", 0 },
        { "touching and sliding along", Shape.Sphere(new(85, 0, 0), 5), Vector3.UnitY, WALLS, true, "", 0 },
        { "too short", Shape.Sphere(default, 0), -Vector3.UnitX, LayerTable.ALL, true, "", 0 },
        { "nowhere", Shape.Sphere(default, 0), default, LayerTable.ALL, true, "", 0 },
    };

    [Theory]
    [MemberData(nameof(Casts))]
    public void A_cast_finds_the_nearest_thing_in_its_way(string _, Shape shape, Vector3 direction, int layers, bool triggersToo, string name, float distance)
    {
        BuildRow();
        bool found = Physics.Cast(shape, direction, float.PositiveInfinity, out var hit, layers, triggersToo);
        Assert.Equal(name, found ? hit.Object.Name : "");
        Assert.Equal(distance, hit.Distance, 0.05f);
    }

    [Fact]
    public void Casting_for_all_gives_the_nearest_first_and_no_more_than_fits()
    {
        BuildRow();
        Assert.Equal(2, Physics.CastAll(Shape.Sphere(new(50, 0, 0), 3), Vector3.UnitX, 500, mHits));
        Assert.Equal(("trigger", 0f, "wall"), (mHits[0].Object.Name, mHits[0].Distance, mHits[1].Object.Name));
        AssertNear(new(90, 0, 0), mHits[1].Point);
        AssertNear(-Vector3.UnitX, mHits[1].Normal);
        Assert.Equal(1, Physics.CastAll(Shape.Sphere(new(50, 0, 0), 3), Vector3.UnitX, 500, mHits.AsSpan(0, 1)));
    }

    [Fact]
    public void Overlaps_are_exact_for_each_pair_of_shapes()
    {
        var box = Box(default, new(20, 20, 20), turned: 45);
        var post = At(new(100, 0, 0), "post").Add<CapsuleCollider>(c => (c.Radius, c.Height) = (10, 60));
        (Shape Shape, int Count)[] cases =
        [
            (Shape.Sphere(new(18, 0, 0), 4), 1),
            (Shape.Sphere(new(14, 0, 14), 4), 0),
            (Shape.Capsule(new(100, 35, -50), new(100, 35, 50), 6), 1),
            (Shape.Box(new(113, 0, 0), new(8), Quaternion.Identity), 1),
            (Shape.Box(new(113, 0, 13), new(8), Quaternion.Identity), 0),
            (Shape.Box(default, new(1000), Quaternion.Identity), 2),
        ];
        foreach (var (shape, count) in cases) Assert.Equal(count, Physics.Overlap(shape, mFound));
        Assert.Equal(1, Physics.Overlap(cases[^1].Shape, mFound.AsSpan(0, 1)));
        AssertNear(new(14.142f, 3, 0), box.ClosestPoint(new(50, 3, 0)));
        AssertNear(new(100, 30, 0), post.ClosestPoint(new(100, 100, 0)));
        AssertNear(new(1, 2, 3), box.ClosestPoint(new(1, 2, 3)));
    }

    [Fact]
    public void Far_screens_and_flat_things_are_found_too()
    {
        var button = Box(new(100, 3_283_440, 50), new(80, 40, 10));
        Assert.True(Physics.Ray(new(120, 3_283_450, -500), Vector3.UnitZ, float.PositiveInfinity, out var hit) && hit.Collider == button);
        Assert.Equal(545, hit.Distance, 0.5f);
        var flat = Box(default, new(100, 10, 100));
        flat.Object.LocalScale = new(1, 0, 1);
        Assert.True(Physics.Cast(Shape.Sphere(new(45, 50, 45), 1), -Vector3.UnitY, 100, out hit));
        Assert.Equal(49, hit.Distance, 0.1f);
    }
}
