using vorel.Corvane.Collisions;
using vorel.Utils.Collisions;

namespace Corvane.Game.Tests.Characters;

public sealed class CollisionTests : IDisposable
{
    private readonly HeadlessGame mGame = new();
    private readonly SubArea mRoom = new(new((0, 1), (0, 1)), default, new(200, 0, 300), []);

    public void Dispose() => mGame.Dispose();

    private BoxCollider Box(string name, Vector3 place, Vector3 size)
    {
        var o = mGame.World.NewObject(name);
        o.Position = place;
        return o.Add<BoxCollider>(box => box.Size = size);
    }

    [Theory]
    [InlineData(1, 0, 150, 100f, 0)]
    [InlineData(-1, 0, 99, null, 0)]                     // stays inside
    [InlineData(1, 1, 400, 100f, 100)]                    // the nearer border counts
    [InlineData(0, -1, 160, 0f, -150)]
    [InlineData(0, 0, 900, null, 0)]
    public void A_way_ends_at_the_border_of_the_room(float x, float z, float distance, float? hitX, float hitZ)
    {
        var test = CollisionTester.TestWithAreaBounds(default, new(x, 0, z), distance, mRoom);
        Assert.Equal(hitX is not null, test.Hit);
        Assert.Equal(new(hitX ?? 0, 0, hitZ), test.Point);
        Assert.Equal(test.Point.Length(), test.Distance, 0.01f);
    }

    [Theory]
    [InlineData(69, null)]                               // he is 30 wide and 50 deep, so he needs 25 for himself
    [InlineData(71, 45f)]
    [InlineData(300, 45f)]
    public void Whoever_is_pushed_stops_at_the_first_thing_in_his_way(float distance, float? hitX)
    {
        Box("wall", new(50, 0, 0), new(10, 100, 100));
        var test = CollisionTester.TestParallelCollisionWithLayer(new(0, 40, 0), new(1, 5, 0), distance, 0, Bounds.Around(default, new(30, 10, 50)), mRoom);
        Assert.Equal(hitX, test.Hit ? test.Point.X : null);
    }

    [Fact]
    public void What_is_raised_is_touched_where_it_is_seen_to_stand()
    {
        var raised = Box("raised", new(7, 40, 10), new(20, 30, 4));
        raised.IsTrigger = true;
        var projection = raised.Object.Add<ColliderProjector>().CreatedCollider;
        mGame.Step();
        Assert.Equal((new(7, 0, 46), false), (projection.Object.Position, raised.Enabled));          // less its own depth
        Assert.Equal((20, 30), (MathF.Round(projection.Bounds.Size.X), MathF.Round(projection.Bounds.Size.Z)));
        raised.Object.Position = new(7, 0, 10);
        mGame.Step();
        Assert.Equal(new(7, 0, 6), projection.Object.Position);
    }

    [Fact]
    public void Whoever_vanishes_in_a_trigger_has_left_it()
    {
        var zone = Box("zone", default, new(100, 100, 100));
        zone.IsTrigger = true;
        var left = new List<string>();
        zone.Object.Add<TriggerExitBroadcaster>().TriggerExit += collider => left.Add(collider.Name);
        var (walker, ghost) = (Box("walker", default, Vector3.One), Box("ghost", new(5, 0, 0), Vector3.One));
        mGame.Run(0.1f);
        walker.Object.Position = new(500, 0, 0);
        ghost.Enabled = false;
        mGame.Run(0.1f);
        Assert.Equivalent(new[] { "walker", "ghost" }, left, strict: true);
    }
}
