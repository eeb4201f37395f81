using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Corvane.Engine.Tests;

/// <summary>Random pairs of shapes, judged by another library that works in another way.</summary>
public sealed class RefereeTests
{
    private const int PAIRS = 4000;
    private const float DOUBTFUL = 0.02f;                // units; so close to touching that rounding decides

    private readonly Random mRandom = new(3);

    private readonly struct Support(Shape shape) : ISupportMappable
    {
        /// <summary>The farthest point in a direction, seen from the shape's centre.</summary>
        public void SupportMap(in JVector direction, out JVector result)
        {
            var way = new Vector3(direction.X, direction.Y, direction.Z);
            var point = shape.Right * MathF.CopySign(shape.Half.X, Vector3.Dot(way, shape.Right))
                + shape.Up * MathF.CopySign(shape.Half.Y, Vector3.Dot(way, shape.Up))
                + shape.Forward * MathF.CopySign(shape.Half.Z, Vector3.Dot(way, shape.Forward));
            if (way.Length() > 1e-12f) point += Vector3.Normalize(way) * shape.Radius;
            result = Of(point);
        }

        public void GetCenter(out JVector point) => point = default;
    }

    private static JVector Of(Vector3 v) => new(v.X, v.Y, v.Z);

    private float Between(float low, float high) => low + mRandom.NextSingle() * (high - low);
    private Vector3 Within(float reach) => new(Between(-reach, reach), Between(-reach, reach), Between(-reach, reach));

    private Shape Any(Vector3 center)
    {
        var rotation = mRandom.Next(2) == 0 ? Angles.ToRotation(new(0, mRandom.Next(8) * 45, 0)) : Angles.ToRotation(Within(180));
        var box = Shape.Box(center, new(Between(4, 120), Between(4, 120), Between(4, 120)), rotation);
        return mRandom.Next(3) switch
        {
            0 => box,
            1 => Shape.Sphere(center, box.Half.X),
            _ => Shape.Capsule(center - box.Up * box.Half.Y, center + box.Up * box.Half.Y, box.Half.X),
        };
    }

    [Fact]
    public void Overlaps_pushes_and_casts_agree_far_from_the_origin()
    {
        int overlaps = 0, casts = 0;
        for (int i = 0; i < PAIRS; i++)
        {
            var center = Within(9000);
            Shape a = Any(center), b = Any(center + Within(80));
            float gap = Shape.Gap(a, b, out _, out _);
            if (MathF.Abs(gap) < DOUBTFUL) continue;
            bool overlap = NarrowPhase.Overlap(new Support(a), new Support(b), JQuaternion.Identity, Of(b.Center - a.Center));
            Assert.True(overlap == gap < 0, $"pair {i}: {a} and {b}");
            if (overlap)
            {
                overlaps++;
                AssertFrees(a, b, keepHeight: i % 2 == 0);
                continue;
            }
            var direction = Vector3.Normalize(Within(1));
            bool meets = Shape.Sweep(a, direction, 200, b, out float way, out _, out _);
            if (!meets)
            {
                for (int at = 10; at < 200; at += 10)
                    Assert.True(Shape.Gap(a with { Center = a.Center + direction * at }, b, out _, out _) > -DOUBTFUL, $"pair {i} passed through");
                continue;
            }
            casts++;
            Assert.True(Shape.Gap(a with { Center = a.Center + direction * way }, b, out _, out _) < 0.1f, $"pair {i} stopped too early");
            Assert.True(way < 0.1f || !NarrowPhase.Overlap(new Support(a), new Support(b), JQuaternion.Identity, Of(b.Center - a.Center - direction * (way - 0.1f))), $"pair {i} went too far");
        }
        Assert.True(overlaps > 1000 && casts > 200, $"only {overlaps} overlaps and {casts} casts: the test says nothing");
    }

    private static void AssertFrees(in Shape a, in Shape b, bool keepHeight)
    {
        Assert.True(Shape.WayOut(a, b, keepHeight, out var wayOut, out float depth));
        var freed = a.Center + wayOut * (depth + 0.1f);
        Assert.False(NarrowPhase.Overlap(new Support(a), new Support(b), JQuaternion.Identity, Of(b.Center - freed)), $"{a} still in {b}");
        if (keepHeight) Assert.Equal(0, wayOut.Y, 0.001f);
    }
}
