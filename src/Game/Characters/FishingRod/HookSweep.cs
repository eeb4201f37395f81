using vorel.Corvane.Characters;
using vorel.Corvane.Collisions;
using static vorel.Corvane.Weapons.HookAimRenderer;

namespace vorel.Corvane.Weapons;

/// <summary>Where a cast would end.</summary>
/// <param name="Position">Of the hook head then.</param>
/// <param name="Collider">Null at the room's border and at the end of the line.</param>
public readonly record struct HookStop(AimCollisionTestResultType Result, Vector3 Position, Collider? Collider = null, HookHighlighter? Highlighter = null);

/// <summary>
/// What lies on the way of a hook head. The aim, the auto-aim and the flying head all ask here, so the aim line can't disagree with the cast.
/// Scenery and shields are met where they stand (the lure's layer mask). Enemy bodies, hatches and items are met where they are seen (its
/// projected mask): along the camera's line of sight through the head.
/// </summary>
public sealed class HookSweep(Character owner)
{
    private const float HEAD_RADIUS = 10;                        // units
    private const float LOWEST = 20, HIGHEST_SEEN = 260;         // units above the ground
    private const int MOST_HITS = 64;
    internal const int MOST_TARGETS = 200;

    private static readonly Comparison<Hit> sNearestFirst = (a, b) => a.Distance.CompareTo(b.Distance);

    private readonly Hit[] mHits = new Hit[2 * MOST_HITS];
    private readonly Collider[] mTargets = new Collider[MOST_TARGETS];

    /// <summary>All that the head touches on a straight way, nearest first. Valid until the next question.</summary>
    public ReadOnlySpan<Hit> Touches(Vector3 from, Vector3 direction, float distance, AbstractLure lure)
    {
        var physics = owner.World.Physics;
        var standing = Shape.Capsule(new(from.X, LOWEST, from.Z), from, HEAD_RADIUS);
        var seen = Shape.Capsule(from.GetMaskedZPosition(0), from.GetMaskedZPosition(HIGHEST_SEEN), HEAD_RADIUS);
        int direct = physics.CastAll(standing, direction, distance, mHits.AsSpan(0, MOST_HITS), lure.LURE_LAYER_MASK | 1 << NewConstants.LayerNumbers.SCENARIO_SCENE);
        int all = direct + physics.CastAll(seen, direction, distance, mHits.AsSpan(direct, MOST_HITS), lure.LURE_PROJECTED_LAYER_MASK);
        int kept = 0;
        for (int i = 0; i < all; i++)
            if (!IsOwners(mHits[i].Collider) && (i < direct || !IsBehind(mHits[i], direction))) mHits[kept++] = mHits[i];
        mHits.AsSpan(0, kept).Sort(sNearestFirst);
        return mHits.AsSpan(0, kept);
    }

    /// <summary>The hero's shield, and the hatch under his feet.</summary>
    private bool IsOwners(Collider collider) => collider.Object.Layer switch
    {
        NewConstants.LayerNumbers.HATCH => collider.Bounds.IntersectsXAndZOnly(owner.Bounds),
        NewConstants.LayerNumbers.SHIELD => collider.FindAbove<Character>() == owner,
        _ => false,
    };

    /// <summary>An enemy close behind the hero is seen through him, but isn't in the way.</summary>
    private bool IsBehind(in Hit hit, Vector3 direction) => hit.Distance == 0 && Vector3.Dot((hit.Collider.Bounds.Center - owner.Position).RemoveY(), direction) <= 0;

    /// <summary>The first thing that the head doesn't pass through, or else the border of the room, or else the end of the way.</summary>
    public HookStop FirstStop(Vector3 from, Vector3 direction, float distance, AbstractLure lure)
    {
        var border = TestRoomBorder(from, direction, distance);
        foreach (var hit in Touches(from, direction, border.Hit ? border.Distance : distance, lure))
        {
            var result = Judge(hit.Collider, lure.LureType, out var highlighter);
            if (result != AimCollisionTestResultType.FoundNothing) return new(result, from + direction * hit.Distance, hit.Collider, highlighter);
        }
        return border.Hit ? new(AimCollisionTestResultType.Block, border.Point) : new(AimCollisionTestResultType.FoundNothing, from + direction * distance);
    }

    public static CollisionTestResult TestRoomBorder(Vector3 from, Vector3 direction, float distance) =>
        SubAreaManager.Instance.Alive()?.CurrentSubArea is { } room ? CollisionTester.TestWithAreaBounds(from, direction, distance, room) : default;

    /// <summary>What the head will make of a collider.</summary>
    /// <param name="highlighter">Only of a target.</param>
    public static AimCollisionTestResultType Judge(Collider collider, LureTypes lure, out HookHighlighter? highlighter)
    {
        highlighter = null;
        if (ReactingHighlighter(collider, lure) is not { } found) return collider.IsTrigger ? AimCollisionTestResultType.FoundNothing : AimCollisionTestResultType.Block;
        var state = collider.FindAbove<IHookPullable>()?.GetCurrentHookInteractionState() ?? HookInteractionStates.Attach;
        if (state == HookInteractionStates.Ignore || collider.FindAbove<Anchor>() is { AnchorResult: not Anchor.HatchAnchorStates.Pull }) return AimCollisionTestResultType.FoundNothing;
        if (state != HookInteractionStates.Attach || !found.Enabled || collider.FindAbove<HookEvaluator>()?.AcceptsHookEvaluator() == false) return AimCollisionTestResultType.Block;
        highlighter = found;
        return AimCollisionTestResultType.FoundHighlightableTarget;
    }

    /// <summary>Null for what is mere scenery to this lure. What can be pulled answers the head even while its highlighter is off.</summary>
    public static HookHighlighter? ReactingHighlighter(Collider collider, LureTypes lure)
    {
        if (collider.Find<ColliderContainer>()?.Highlighter.Alive() is not { } highlighter || !highlighter.HasFlag(lure)) return null;
        return highlighter.Enabled || collider.FindAbove<IHookPullable>() is not null ? highlighter : null;
    }

    /// <summary>All in a part of the room that reacts to a lure, whatever stands before it. Valid until the next question.</summary>
    public ReadOnlySpan<Collider> FindTargets(in Bounds area, AbstractLure lure)
    {
        int found = owner.World.Physics.OverlapBounds(area, mTargets, lure.LURE_LAYER_MASK | lure.LURE_PROJECTED_LAYER_MASK | 1 << NewConstants.LayerNumbers.SCENARIO_SCENE), kept = 0;
        foreach (var collider in mTargets.AsSpan(0, found))
            if (ReactingHighlighter(collider, lure.LureType) is not null) mTargets[kept++] = collider;
        return mTargets.AsSpan(0, kept);
    }

    /// <summary>Where a head that flies as high as a place meets the side of a collider that is next to that place.</summary>
    public static Vector3 ClosestPointOf(Collider collider, Vector3 from, AbstractLure lure)
    {
        bool isMetWhereSeen = (lure.LURE_PROJECTED_LAYER_MASK >> collider.Object.Layer & 1) != 0;
        return isMetWhereSeen
            ? collider.ClosestPoint(from.GetMaskedZPosition(collider.Bounds.Center.Y)).GetMaskedZPosition(from.Y)
            : collider.ClosestPoint(from) with { Y = from.Y };
    }
}
