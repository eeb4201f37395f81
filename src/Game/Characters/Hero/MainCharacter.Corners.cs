using vorel.Corvane.PushableObject;

namespace vorel.Corvane.Characters;

// A corner that catches little more of him than a tile doesn't stop him, like the post of a gate: he steps aside and goes on. Before things he waits
// a moment: maybe the player wants to strike or use them.
public sealed partial class MainCharacter
{
    private const float WALKS_STRAIGHT_INTO = -0.9f;             // cosine between his way and that out of the wall; otherwise he slides along it
    private const float WALKS_TOWARDS = 0.7f;                    // cosine between his way and that to a thing
    private const float WALKS_ON_THERE = 0.8f;                   // cosine between his way and the one on which the corner stood
    private const float LOOKS_PAST_CORNER = 24;                  // units ahead; once he has gone those, he is past it
    private const float GOES_ON = 100, DETOUR = 40;              // units ahead, or else it is a niche; and so much further aside for a way on
    private const float TOUCHES = 2;                             // units
    private const float TREMBLES = 5;                            // units by which the push out of a corner moves him to and fro
    private const float LEANS = 0.15f;                           // cosine between his way and a wall: he slides along it that way
    private const float ONE_TILE = 68;                           // units aside
    private const int STANDS_AFTER = 8;                          // physics steps, in which somebody who isn't stopped would have begun to slide
    private const int WAITS_BEFORE_THINGS = 15;                  // physics steps
    private const int WAITS_TO_USE = 40;                         // physics steps: somebody may look for the button
    private const float BEFORE_HIM = 9, BEFORE_HIM_RADIUS = 15;  // units: a little more than his feet reach, but nothing that he walks along
    private const float CLEAR_OF_TRAPS = 68;                     // units around the place past the corner, and on his way from there
    private const float FIRST_STEP = 20, NEXT_STEP = 8, LAST_STEP = 108;       // units aside; his feet need 22, the rest is what a corner may catch of him

    private readonly Collider[] mBesideCorner = new Collider[16];
    private Vector3 mStoodAt, mGone;                             // in the step before, and since then
    private (Vector3 At, int Steps) mStands;                     // where something has stopped him, and for how many physics steps
    private Slip? mSlip;                                         // until he has passed the corner, turns or stands still

    /// <param name="Aside">Of length 1; zero once both sides were dead ends.</param>
    /// <param name="Length">Units to the place past the corner.</param>
    /// <param name="Gone">Units that he should have gone by now: something round may push him back.</param>
    private readonly record struct Slip(Vector3 From, Vector3 Way, Vector3 Aside, float Length, float Gone = 0, bool IsSecondTry = false);

    private void SlipRoundCorner()
    {
        (mGone, mStoodAt) = (Position - mStoodAt, Position);
        bool hasGoneOn = Runner.CurrentState != RunnerState.Accelerating || Vector3.Distance(Position, mStands.At) > TREMBLES;
        mStands = hasGoneOn ? (Position, 0) : (mStands.At, mStands.Steps + 1);
        if (Runner.CurrentState != RunnerState.Accelerating) mSlip = null;
        else if (Body.HeldBy != default && FindWayIntoWall() is { } way) SlipOn(way);
    }

    /// <summary>Null if he slides along it. No thumb walks exactly along a shore: he may be held by that, and stand before a step in it.</summary>
    private Vector3? FindWayIntoWall()
    {
        var way = Velocity.NormalizedIgnoringY();
        if (Vector3.Dot(way, Body.HeldBy) <= WALKS_STRAIGHT_INTO) return MainAxisOf(-Body.HeldBy);
        var straight = MainAxisOf(way);
        return Vector3.Dot(way, straight) < WALKS_INTO_FACE || Vector3.Dot(mGone, straight) > TOUCHES ? null : straight;
    }

    private void SlipOn(Vector3 way)
    {
        if (mSlip is { } before && (Vector3.Dot(way, before.Way) < WALKS_ON_THERE || Vector3.Dot(Position - before.From, before.Way) > LOOKS_PAST_CORNER)) mSlip = null;
        if ((mSlip ??= FindSlip(way)) is not { } slip || slip.Aside == default) return;
        float gone = Vector3.Dot(Position - slip.From, slip.Aside), step = Runner.CurrentAbsoluteVelocity * slip.Aside.GetDistortionScale() * Clock.FIXED_DELTA;
        float goesAnyway = Vector3.Dot(Velocity, slip.Aside) * Clock.FIXED_DELTA;
        if (gone < slip.Gone - step / 2 || gone > slip.Length + TOUCHES)
        {
            mSlip = (slip.IsSecondTry ? null : FindSlip(way, -slip.Aside)) is { } other ? other with { IsSecondTry = true } : slip with { Aside = default };
            return;
        }
        mSlip = slip with { Gone = gone + step };
        MoveRigidbodyPosition(Position + slip.Aside * (step - goesAnyway));
    }

    /// <summary>
    /// Null if he stays. That he does before what he can push or fight, before what he can use on a wall, and before wide things; and no corner leads him
    /// to a trap, or out of the room. Nobody is led back who slides along the wall, and nobody far back who has slid to its end.
    /// </summary>
    private Slip? FindSlip(Vector3 way, Vector3? only = null)
    {
        if (IsAny(sPushableOrFoe, way * BEFORE_HIM, BEFORE_HIM_RADIUS)) return null;
        bool isThing = !IsAny(sWallOfMap, way * TOUCHES) || IsAny(sThing, way * BEFORE_HIM, BEFORE_HIM_RADIUS);
        bool isUseful = WalksTo(mNearestInteractableObject, way) || mAim.HasThingAtFeet(way);
        if (isThing ? only is null && mStands.Steps < (isUseful ? WAITS_TO_USE : WAITS_BEFORE_THINGS) : isUseful) return null;
        var left = new Vector3(-way.Z, 0, way.X);
        Slip? niche = null;
        for (float step = FIRST_STEP; step <= LAST_STEP; step += NEXT_STEP)
            foreach (var aside in (ReadOnlySpan<Vector3>)[left, -left])
            {
                var behind = aside * step + way * LOOKS_PAST_CORNER;
                bool isBack = Vector3.Dot(Velocity.NormalizedIgnoringY(), aside) < -LEANS;
                if (only is { } side && side != aside || isBack && (mStands.Steps < STANDS_AFTER || step > ONE_TILE) || IsAny(sSolid, behind)) continue;
                bool isTrap = IsAny(sDangerous, behind, CLEAR_OF_TRAPS) || IsAny(sDangerous, behind + way * CLEAR_OF_TRAPS);
                if (isThing && step > ONE_TILE || isTrap || LeadsAway(aside, step, way) || step > niche?.Length + DETOUR) return niche;
                var slip = new Slip(Position, way, aside, step);
                if (!IsAny(sSolid, aside * step + way * GOES_ON)) return slip;
                niche ??= slip;
            }
        return niche;
    }

    /// <summary>Who walks into the post of a way out means that; further aside nobody does.</summary>
    private bool LeadsAway(Vector3 side, float step, Vector3 way)
    {
        var aside = Position + side * step;
        if (IsAny(sExit, side * step) || step > ONE_TILE && IsAny(sExit, side * step + way * GOES_ON, GOES_ON)) return true;
        return SubAreaManager.Instance.Alive()?.CurrentSubArea is { } room && Vector3.Dot(KeepOffBorders(aside, room) - aside, side) < 0;
    }

    private bool WalksTo(InteractableGameObject? thing, Vector3 way) =>
        thing && Vector3.Dot(way, (thing.Position - Position).NormalizedIgnoringY()) > WALKS_TOWARDS;

    private static readonly Predicate<Collider> sSolid = collider => !collider.IsTrigger;
    private static readonly Predicate<Collider> sExit = collider => collider.Find<TriggerSceneTransition>() is not null;
    private static readonly Predicate<Collider> sWallOfMap = collider => collider.FindAbove<TileMap>() is not null;
    private static readonly Predicate<Collider> sThing = collider => !collider.IsTrigger && !sWallOfMap(collider);
    private static readonly Predicate<Collider> sPushableOrFoe = collider =>
        !collider.IsTrigger && (collider.Find<AbstractPushableObject>() is not null || collider.FindAbove<AbstractEnemy>() is not null);
    private static readonly Predicate<Collider> sDangerous = collider => collider.Object.Layer
        is NewConstants.LayerNumbers.TRAP_ATTACK or NewConstants.LayerNumbers.TRAP_ATTACK_SCENE or NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE
        || collider.Find<Trap>() is not null || collider.Find<SlimyGround>() is not null;

    private bool IsAny(Predicate<Collider> kind, Vector3 offset, float? radius = null) => FindAny(kind, offset, radius) is not null;

    /// <summary>Such a thing there, within the radius of his feet or another.</summary>
    private Collider? FindAny(Predicate<Collider> kind, Vector3 offset, float? radius = null)
    {
        var feet = SceneColliderContainer.Collider.Bounds;
        int others = World.Physics.Layers.MaskOf(NewConstants.LayerNumbers.PLAYER_SCENE) & ~(1 << NewConstants.LayerNumbers.PLAYER_SCENE);
        int count = World.Physics.Overlap(Shape.Sphere(feet.Center + offset, radius ?? feet.Extents.X), mBesideCorner, others);
        foreach (var collider in mBesideCorner.AsSpan(0, count))
            if (kind(collider)) return collider;
        return null;
    }
}
