namespace Corvane.Engine;

// Bodies move as they like, then get out of what they moved into.
public sealed partial class Physics
{
    private const int MOST_PASSES = 4;                   // one body pushes the next
    private const int MOST_PUSHES = 6;                   // out of a corner, or along a wall of many boxes
    private const float SHALLOW = 0.001f;                // units; not worth a push
    private const float LONGEST_SHOVE = 10;              // units, of one body by another; less than the feet of any

    private readonly List<Body> mBodies = [];
    private readonly List<Collider> mBeside = new(CROWD);

    internal void Add(Body body)
    {
        body.MayOverlap = true;
        mBodies.Add(body);
    }

    internal void Remove(Body body) => mBodies.Remove(body);

    private void MoveBodies(float seconds)
    {
        foreach (var body in mBodies) body.Advance(seconds);
    }

    private void PushOutOfSolids()
    {
        Refresh();
        foreach (var body in mBodies) body.HeldBy = default;
        foreach (var collider in mChanged) AskToLook(collider);
        for (int pass = 0; pass < MOST_PASSES; pass++)
        {
            bool hasPushed = false;
            foreach (var body in mBodies)
            {
                if (!body.MayOverlap) continue;
                body.MayOverlap = false;
                if (body.IsFree) hasPushed |= PushOutOfSolids(body);
            }
            if (!hasPushed) return;
        }
    }

    /// <summary>A solid that has changed may stand in a wall, or in a body.</summary>
    private void AskToLook(Collider collider)
    {
        if (!collider.State.IsInGrid || collider.IsTrigger) return;
        if (collider.State.Body is { IsFree: true } own)
        {
            own.MayOverlap = true;
            return;
        }
        foreach (var other in Beside(collider))
            if (!other.IsTrigger && other.State.Body is { } body) body.MayOverlap = true;
    }

    private List<Collider> Beside(Collider collider)
    {
        mBeside.Clear();
        mGrid.Find(collider.MeasuredBounds, mBeside);
        return mBeside;
    }

    /// <summary>
    /// The deepest overlap first, again and again: a body that slides along a wall of many boxes doesn't catch on their seams. Walls come
    /// first, and bodies shove each other a little at a time: from deep in a wall, the shortest way out may lead further in.
    /// </summary>
    private bool PushOutOfSolids(Body body)
    {
        bool hasPushed = PushOutOfWalls(body, out var overlap);
        if (overlap.Other?.State.Body is not { IsFree: true } other) return hasPushed;
        Share(body, other, overlap with { Depth = MathF.Min(overlap.Depth, LONGEST_SHOVE) });
        PushOutOfWalls(body, out _);
        PushOutOfWalls(other, out _);
        body.MayOverlap = true;
        return true;
    }

    /// <param name="left">What it is in then: another body, or nothing.</param>
    private bool PushOutOfWalls(Body body, out Intrusion left)
    {
        left = default;
        for (int i = 0; i < MOST_PUSHES; i++)
        {
            Refresh();
            left = Deepest(body);
            if (!left.IsWall) return i > 0;
            StopMovingInto(body, left.WayOut);
            body.Push(left.WayOut * left.Depth);
            if (!body.IsHeldAgainst(-left.WayOut)) body.HeldBy += left.WayOut;           // both walls of a corner
        }
        return true;
    }

    private readonly record struct Intrusion(Collider? Other, bool IsWall, Vector3 WayOut, float Depth);

    private Intrusion Deepest(Body body)
    {
        var deepest = new Intrusion(null, false, default, SHALLOW);
        foreach (var own in body.Colliders)
        {
            if (own.IsTrigger) continue;
            foreach (var other in Beside(own))
            {
                if (other.IsTrigger || ReferenceEquals(own, other) || !Meet(own, other)) continue;
                var shape = other.State.Body is null ? own.MeasuredShape.NoWiderThan(body.WallRadius) : own.MeasuredShape;
                if (!Shape.WayOut(shape, other.MeasuredShape, body.KeepsHeight, out var wayOut, out float depth)) continue;
                bool isWall = other.State.Body is not { IsFree: true };
                if (depth <= SHALLOW || deepest.IsWall && !isWall) continue;
                if (isWall && !deepest.IsWall || depth > deepest.Depth || depth == deepest.Depth && other.Number < deepest.Other?.Number)
                    deepest = new(other, isWall, wayOut, depth);
            }
        }
        return deepest;
    }

    /// <summary>
    /// Both give way, the lighter one more, and go on together as far as one pushes the other. But one that stands against a wall is as
    /// firm as the wall, or a heavier one would push it through.
    /// </summary>
    private static void Share(Body body, Body other, in Intrusion overlap)
    {
        bool isHeld = body.IsHeldAgainst(overlap.WayOut), isOtherHeld = other.IsHeldAgainst(-overlap.WayOut);
        float total = body.Mass + other.Mass, share = isHeld == isOtherHeld ? other.Mass / total : isHeld ? 0 : 1;
        if (isOtherHeld && !isHeld) body.HeldBy = overlap.WayOut;
        if (isHeld && !isOtherHeld) other.HeldBy = -overlap.WayOut;
        body.Push(overlap.WayOut * overlap.Depth * share);
        other.Push(overlap.WayOut * -overlap.Depth * (1 - share));
        other.MayOverlap = true;

        float speed = Vector3.Dot(body.Velocity, overlap.WayOut), otherSpeed = Vector3.Dot(other.Velocity, overlap.WayOut);
        if (speed >= otherSpeed) return;
        float common = (speed * body.Mass + otherSpeed * other.Mass) / total;
        body.Velocity += overlap.WayOut * (common - speed);
        other.Velocity += overlap.WayOut * (common - otherSpeed);
    }

    private static void StopMovingInto(Body body, Vector3 wayOut)
    {
        float speed = Vector3.Dot(body.Velocity, wayOut);
        if (speed < 0) body.Velocity -= wayOut * speed;
    }
}
