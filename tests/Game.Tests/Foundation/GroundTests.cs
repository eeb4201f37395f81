using vorel.Utils.Collisions;

namespace Corvane.Game.Tests.Foundation;

public sealed class GroundTests
{
    private const float DEGREE = MathF.PI / 180;

    [Theory]
    [InlineData(359, Direction.East, Direction.East, Direction.South)]
    [InlineData(1, Direction.East, Direction.East, Direction.South)]
    [InlineData(2.01f, Direction.North | Direction.East, Direction.East, Direction.South)]
    [InlineData(31, Direction.North | Direction.East, Direction.East, Direction.North)]
    [InlineData(88.01f, Direction.North, Direction.East, Direction.North)]
    [InlineData(-225, Direction.North | Direction.West, Direction.West, Direction.North)]
    [InlineData(180, Direction.West, Direction.West, Direction.South)]
    [InlineData(300, Direction.South | Direction.East, Direction.East, Direction.South)]
    public void Angles_become_directions(float degrees, Direction ofFour, Direction ofTwo, Direction northOrSouth)
    {
        float angle = degrees * DEGREE;
        Assert.Equal((ofFour, ofTwo, northOrSouth),
            (angle.GetDirectionFromAngleFor4Directions(), angle.GetDirectionFromAngleFor2Directions(), angle.GetNorthOrSouthDirection()));
    }

    [Theory]
    [InlineData(Direction.North | Direction.West, 135, Direction.West)]
    [InlineData(Direction.North | Direction.South, 90, Direction.South)]
    [InlineData(Direction.South | Direction.East | Direction.West, 225, Direction.West)]
    [InlineData(Direction.East, 0, Direction.East)]
    public void Directions_become_angles_vectors_and_sides(Direction direction, float degrees, Direction side)
    {
        Assert.Equal(degrees * DEGREE, direction.GetAngleInRadians(), 5);
        Assert.Equal(0, Vector3.Distance((degrees * DEGREE).Build3DDirection(), direction.GetNormalizedOffset()), 5);
        Assert.Equal(side, direction.GetDirectionToFace());
    }

    [Theory]
    [InlineData(Direction.None)]
    [InlineData(Direction.West | Direction.East)]
    public void No_direction_has_no_angle(Direction direction) =>
        Assert.Equal((-1f, Vector3.Zero), (direction.GetAngleInRadians(), direction.GetNormalizedOffset()));

    [Theory]
    [InlineData(45, 35.3f)]
    [InlineData(135, 144.7f)]
    [InlineData(270, 270)]
    public void The_pitched_camera_flattens_angles(float degrees, float seen) =>
        Assert.Equal(seen, (degrees * DEGREE).CompensateOrtographicAngle() / DEGREE, 1);

    [Fact]
    public void Numbers_compare_with_a_precision()
    {
        Assert.Equal([0, -1, 1, -1], new[] { 1f.Compare(1.0005f, 0.001f), 1f.Compare(1.002f, 0.001f), 2f.Compare(1, 0.5f), 1f.Compare(1.5f, 0.5f) });
        Assert.Equal((true, false), (5f.Between(10, 0), 10f.Between(0, 10)));
        Assert.Equal((0f, 270f), (720f.NormalizeAngleInDegrees(), (-90f).NormalizeAngleInDegrees()));
        Assert.True(new Vector3(0.5f, 1.5f, 2.5f).ApproximatelyInt(new(0, 2, 2)));
        Assert.Equal((true, false), (new Vector2(1e6f, 0).Approximately(new(1e6f + 0.5f, 0)), new Vector2(1, 0).Approximately(new(1.00001f, 0))));
    }

    [Fact]
    public void Vectors_on_the_ground_forget_their_height()
    {
        Assert.Equal(new(0.6f, 0, 0.8f), new Vector3(3, 100, 4).NormalizedIgnoringY());
        Assert.Equal(Vector3.Zero, new Vector3(0, 100, 0).NormalizedIgnoringY());
        Assert.Equal(new(1, 20, 80), new Vector3(1, 50, 50).GetMaskedZPosition(20));
        Assert.Equal((1f, 1.414f), (Vector3.UnitX.GetDistortionScale(), Vector3.UnitZ.GetDistortionScale()));
        Assert.Equal(Vector2.Zero, new Vector2(0.1f, 0.1f).ClampDeadzone(0.0225f));
    }

    [Fact]
    public void Boxes_on_the_ground()
    {
        var room = Bounds.Around(default, new(100, 10, 100));
        Assert.Equal(Bounds.Around(new(0, 0, 40), new(10, 20, 20)), Bounds.Around(default, new(10, 20, 2)).ConvertYToZ(50));
        Assert.Equal((true, false), (room.ContainsXAndZOnly(new Vector3(50, 999, 50)), room.ContainsXAndZOnly(new Vector3(50.1f, 0, 0))));
        Assert.Equal((true, false), (room.ContainsXAndZOnly(Bounds.Around(new(20, 0, 0), new(50))), room.ContainsXAndZOnly(Bounds.Around(new(30, 0, 0), new(50)))));
        Assert.Equal((false, true), (room.IntersectsXAndZOnly(Bounds.Around(new(100, 0, 0), new(100))), room.IntersectsXAndZOnly(Bounds.Around(new(99, 0, 0), new(100)))));
    }

    [Fact]
    public void Colliders_that_are_off_still_ask_what_lies_in_their_place()
    {
        using var game = new HeadlessGame();
        game.World.NewObject("wall").Add<BoxCollider>(c => c.Size = new(100));
        var asking = game.World.NewObject("asking");
        asking.Active = false;
        asking.Position = new(60, 0, 0);
        var collider = asking.Add<BoxCollider>(c => (c.Size, c.Enabled) = (new(30), false));
        var found = new Collider[4];
        Assert.Equal((1, 1, 1), (collider.OverlapBoxNonAlloc(found), collider.OverlapSphereNonAlloc(found), collider.OverlapCapsuleNonAlloc(found)));
        Assert.Equal((0, new Vector3(45, 0, 0)), (collider.OverlapBoxNonAlloc(found, 2), collider.GetCollisionPoint(found[0])));
        Assert.Equal((false, false), (collider.Enabled, asking.Active));

        game.World.Physics.Layers.SetMeets(3, 4, false);
        int mask = CollisionMaskRetriever.GetCollidingMask(3);
        Assert.Equal(~(1 << 4), mask);
    }
}
