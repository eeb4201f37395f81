using vorel.Corvane.Characters;
using vorel.Corvane.Collisions;
using vorel.Corvane.Props;
using static vorel.Corvane.Weapons.HookAimRenderer;

namespace vorel.Corvane.Weapons;

/// <summary>Where a cast would end.</summary>
/// <param name="Position">Of the hook head then.</param>
/// <param name="Collider">Null at the room's border and at the end of the line.</param>
/// <param name="PassesFoe">One whom the head can't catch is on its way: not only flying past, and not beaten.</param>
public readonly record struct HookStop(AimCollisionTestResultType Result, Vector3 Position, Collider? Collider = null, HookHighlighter? Highlighter = null, bool PassesFoe = false);

/// <summary>
/// What lies on the way of a hook head. The aim, the auto-aim and the flying head all ask here, so the aim line can't disagree with the cast.
/// Scenery and shields are met where they stand (the lure's layer mask). Enemy bodies, hatches and items are met where they are seen (its
/// projected mask): along the camera's line of sight through the head.
/// </summary>
public sealed class HookSweep(Character owner)
{
    private const float HEAD_RADIUS = 10;                        // units
    private const float LOWEST = 20, HIGHEST_SEEN = 260;         // units above the ground
    private const float TALLEST = 500;                           // units: an enemy's picture
    private const float STEP = 110, HEELS = 40;                  // units
    private const float POINTER_RADIUS = 14;                     // units
    private const float POST = 90, BESIDE_HIM = 40;              // units: width, also of a chest, and distance from his middle
    private const float BESIDE_MIDDLE = 0.9f;                    // of the way to the rim
    private const float BEFORE_HIM = 0.8f;                       // cosine
    private const LureTypes ATTACKING_LURES = LureTypes.Bomb | LureTypes.Saw;       // a pot that keeps the hook off doesn't keep off these
    private const int MOST_HITS = 64;
    internal const int MOST_TARGETS = 200;
    internal const float NEXT_TO_POINTER = 150;                  // units

    private static readonly Comparison<Hit> sNearestFirst = (a, b) => a.Distance.CompareTo(b.Distance);

    private readonly Hit[] mHits = new Hit[2 * MOST_HITS];
    private readonly Collider[] mPointedAt = new Collider[2 * MOST_HITS];
    private readonly Collider[] mTargets = new Collider[MOST_TARGETS];

    /// <summary>What the mouse points at, in reach or not. Whoever points at something wants nothing beside it, so there is no auto-aim then.</summary>
    public Collider? PointedAt { get; set; }

    /// <summary>The target of the present cast, if it has one. The head passes whatever else it could catch on the way.</summary>
    public HookHighlighter? Wanted { get; set; }

    /// <summary>The ground under the mouse.</summary>
    public Vector3? Pointer { get; set; }

    /// <summary>As seen; units. Infinite without a mouse.</summary>
    public float DistanceToPointer(Vector3 place) => Pointer is { } ground ? Vector3.Distance(place.GetMaskedZPosition(0), ground) : float.PositiveInfinity;

    public bool IsNextToPointer(Vector3 place) => DistanceToPointer(place) < NEXT_TO_POINTER;

    public void ForgetPointer() => (PointedAt, Wanted, Pointer) = (null, null, null);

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
        {
            var collider = mHits[i].Collider;
            bool isPassed = IsNotMeant(collider, direction) || IsBesideWanted(collider, lure) || (i < direct ? IsBesideHim(collider, direction, lure) : IsBehind(mHits[i], direction));
            if (!isPassed) mHits[kept++] = mHits[i];
        }
        mHits.AsSpan(0, kept).Sort(sNearestFirst);
        return mHits.AsSpan(0, kept);
    }

    /// <summary>The hero's shield, what he could pick up with a step, the hatch where he stands, and those that would only carry him away from what he means.</summary>
    /// <param name="direction">Null while he aims at nothing.</param>
    private bool IsNotMeant(Collider collider, Vector3? direction = null) => collider.Object.Layer switch
    {
        NewConstants.LayerNumbers.HATCH => IsUnderHim(collider, direction) || (IsOneStepAway(collider) || IsFoePointedAt) && !IsWanted(collider),
        NewConstants.LayerNumbers.SHIELD => collider.FindAbove<Character>() == owner,
        NewConstants.LayerNumbers.COLLECTABLE_ITEM => WayTo(collider) is var way && way.Length() < STEP && !IsWanted(collider) && !IsBarred(way),
        _ => false,
    };

    /// <summary>But whoever only has his heels on one that carries him off, and aims at it, means it, if there is nobody to fight.</summary>
    private bool IsUnderHim(Collider hatch, Vector3? direction)
    {
        if (!hatch.Bounds.IntersectsXAndZOnly(owner.Bounds)) return false;
        if (direction is not { } aim || Fight.IsHeroHunted || hatch.FindAbove<Puzzle_Hatch_Teleport>() is null) return true;
        var way = (hatch.Bounds.Center - owner.Position).RemoveY();
        var towards = way.NormalizedIgnoringY();
        return way.Length() < HEELS * towards.GetDistortionScale() || Vector3.Dot(towards, aim) < BEFORE_HIM;
    }

    /// <summary>Nobody casts for a hatch that he could step on, or run to in a fight: he means what lies beyond it.</summary>
    private bool IsOneStepAway(Collider hatch)
    {
        if (IsStuck) return false;
        var way = (hatch.Bounds.Center - owner.Position).RemoveY();
        return way.Length() < (Fight.IsOn ? 2 * STEP : STEP) * way.NormalizedIgnoringY().GetDistortionScale()
            && hatch.FindAbove<Anchor>() is { MovingPlatformDestiny: null } and not Puzzle_Hatch_Teleport && !IsBarred(way);
    }

    /// <summary>By water, by a trap for his feet or by anything else that he can't walk over. A way round it may be long.</summary>
    private bool IsBarred(Vector3 way)
    {
        var feet = owner.SceneColliderContainer.Collider.Bounds;
        var narrow = Shape.Sphere(feet.Center, feet.Extents.X / 2);
        return owner.World.Physics.Cast(narrow, way, way.Length(), out _, MainCharacter.StandingObstacles(owner.World), triggersToo: false)
            || owner.World.Physics.Cast(narrow, way, way.Length(), out _, 1 << NewConstants.LayerNumbers.TRAP_ATTACK_SCENE);
    }

    /// <summary>In reach or not.</summary>
    public bool IsFoePointedAt => IsFoe(PointedAt);

    /// <summary>The hook pulls him there: to rings, and to heavy foes.</summary>
    public static bool IsAnchor(Component target) => target.FindAbove<Anchor>() is not null || target.FindAbove<AbstractEnemy>()?.FindBelow<Anchor>() is not null;

    public static bool IsFoe(Component? target) => target.Alive()?.FindAbove<AbstractEnemy>() is not null;

    /// <summary>In quickmud: only an anchor gets him out.</summary>
    public bool IsStuck => owner.StateMachine.CurrentState is VudOverState_ImmobilizedQuickmud or VudOverState_FishingQuickmud;

    private bool IsWanted(Collider collider) => Wanted && collider.Find<ColliderContainer>()?.Highlighter == Wanted;

    /// <summary>Boxes and rocks are in the way all the same, and so is an enemy who fends the hook off.</summary>
    private bool IsBesideWanted(Collider collider, AbstractLure lure) =>
        Wanted && !IsBeyondHook(Wanted)
        && (collider.IsTrigger || IsMetWhereSeen(collider, lure))
        && Judge(collider, lure.LureType, out var highlighter) == AimCollisionTestResultType.FoundHighlightableTarget && highlighter != Wanted;

    /// <summary>Beaten, under the ground or in the air since the hook was thrown at him.</summary>
    private static bool IsBeyondHook(HookHighlighter target) =>
        target.FindAbove<AbstractEnemy>() is { } enemy && (enemy.IsDying || enemy.GetCurrentHookInteractionState() == HookInteractionStates.Ignore);

    /// <summary>He reaches round small things that he stands at, like signposts and chests, and past a lever at his elbow.</summary>
    private bool IsBesideHim(Collider collider, Vector3 direction, AbstractLure lure)
    {
        var way = WayTo(collider);
        if (way.Length() > BESIDE_HIM) return false;
        if (ReactingHighlighter(collider, lure.LureType) is not null) return Vector3.Dot(way.NormalizedIgnoringY(), direction) < BEFORE_HIM;
        return collider.Bounds.Size is { X: < POST, Z: < POST } && collider.FindAbove<TileMap>() is null;
    }

    private Vector3 WayTo(Collider collider) => (Vector3.Clamp(owner.Position, collider.Bounds.Min, collider.Bounds.Max) - owner.Position).RemoveY();

    /// <summary>An enemy close behind or beside the hero is seen through him, but isn't in the way.</summary>
    private bool IsBehind(in Hit hit, Vector3 direction) =>
        Vector3.Dot((hit.Collider.Bounds.Center - owner.Position).NormalizedIgnoringY(), direction) <= BEFORE_HIM / 2
        && (hit.Distance == 0 || WayTo(hit.Collider).Length() < BESIDE_HIM);

    /// <summary>The first thing that the head doesn't pass through, or else the border of the room, or else the end of the way.</summary>
    public HookStop FirstStop(Vector3 from, Vector3 direction, float distance, AbstractLure lure)
    {
        var border = TestRoomBorder(from, direction, distance);
        bool passesFoe = false;
        foreach (var hit in Touches(from, direction, border.Hit ? border.Distance : distance, lure))
        {
            var result = Judge(hit.Collider, lure.LureType, out var highlighter);
            if (result != AimCollisionTestResultType.FoundNothing) return new(result, from + direction * hit.Distance, hit.Collider, highlighter, passesFoe);
            passesFoe |= hit.Collider.FindAbove<AbstractEnemy>() is { IsIntentionallyHiding: false, IsDying: false, SceneColliderContainer.Collider.Enabled: true };
        }
        return border.Hit ? new(AimCollisionTestResultType.Block, border.Point, PassesFoe: passesFoe)
            : new(AimCollisionTestResultType.FoundNothing, from + direction * distance, PassesFoe: passesFoe);
    }

    /// <summary>
    /// What the hook can hit and is seen at the pointer, also an enemy who fends it off; an enemy up to the top of his hat, which
    /// stands out far above his body. Of several, the one whose middle is nearest; an item only if there is nothing else that reacts to the hook,
    /// and a totem or a barrel only if there is no item either.
    /// </summary>
    /// <param name="ground">Under the pointer.</param>
    public Collider? FindAt(Vector3 ground, AbstractLure lure)
    {
        var physics = owner.World.Physics;
        var seen = Shape.Capsule(ground, ground.GetMaskedZPosition(HIGHEST_SEEN), POINTER_RADIUS);
        int direct = physics.Overlap(seen, mPointedAt.AsSpan(0, MOST_HITS), lure.LURE_LAYER_MASK | lure.LURE_PROJECTED_LAYER_MASK | 1 << NewConstants.LayerNumbers.SCENARIO_SCENE);
        var below = Shape.Box(ground + new Vector3(0, LOWEST, -TALLEST / 2), new(2 * POINTER_RADIUS, LOWEST, TALLEST), Quaternion.Identity);
        int found = direct + physics.Overlap(below, mPointedAt.AsSpan(direct, MOST_HITS), 1 << NewConstants.LayerNumbers.ENEMY_COMBAT);
        Collider? best = null;
        float nearest = float.MaxValue;
        for (int i = 0; i < found; i++)
        {
            var collider = mPointedAt[i];
            float distance = Vector3.Distance(collider.Bounds.Center.GetMaskedZPosition(0), ground);
            bool reacts = ReactingHighlighter(collider, lure.LureType);
            if (!reacts) distance += 2 * HIGHEST_SEEN;
            else if (collider.Object.Layer == NewConstants.LayerNumbers.COLLECTABLE_ITEM) distance += HIGHEST_SEEN;
            if (distance >= nearest || (!reacts || i >= direct) && !IsThingSeenAt(ground, collider)) continue;
            if (Judge(collider, lure.LureType, out _) == AimCollisionTestResultType.FoundNothing) continue;
            (best, nearest) = (collider, distance);
        }
        return best;
    }

    /// <summary>The box around a barrel is much higher than the barrel. Whoever points over that means what lies behind.</summary>
    private static bool IsThingSeenAt(Vector3 ground, Collider collider) =>
        collider.FindAbove<IAttackReceiver>() is not null && collider.FindAbove<FigureTree>() is { } drawing
        && ground.Z - drawing.Object.Position.Z < DistortedScaleSetter.HeightOf(drawing);

    public static CollisionTestResult TestRoomBorder(Vector3 from, Vector3 direction, float distance) =>
        SubAreaManager.Instance.Alive()?.CurrentSubArea is { } room ? CollisionTester.TestWithAreaBounds(from, direction, distance, room) : default;

    /// <summary>What the head will make of a collider.</summary>
    /// <param name="highlighter">Only of a target.</param>
    public static AimCollisionTestResultType Judge(Collider collider, LureTypes lure, out HookHighlighter? highlighter)
    {
        highlighter = null;
        if (ReactingHighlighter(collider, lure) is not { } found) return FliesOver(collider) ? AimCollisionTestResultType.FoundNothing : AimCollisionTestResultType.Block;
        var state = collider.FindAbove<IHookPullable>()?.GetCurrentHookInteractionState() ?? HookInteractionStates.Attach;
        if (state == HookInteractionStates.Ignore || collider.FindAbove<Anchor>() is { AnchorResult: not Anchor.HatchAnchorStates.Pull }) return AimCollisionTestResultType.FoundNothing;
        bool isFendedOff = (lure & ATTACKING_LURES) == 0 ? state != HookInteractionStates.Attach : IsProofAgainstHits(collider);
        if (isFendedOff || !found.Enabled || collider.FindAbove<HookEvaluator>()?.AcceptsHookEvaluator() == false) return AimCollisionTestResultType.Block;
        highlighter = found;
        return AimCollisionTestResultType.FoundHighlightableTarget;
    }

    /// <summary>Bombs and sawfish would be wasted on him.</summary>
    public static bool IsProofAgainstHits(Collider target) => target.FindAbove<AbstractBoss>() is { IsProofAgainstHits: true };

    /// <summary>Of mere scenery.</summary>
    public static bool FliesOver(Collider scenery) => scenery.IsTrigger || scenery.FindAbove<BaseGroundProp>() is { IsLow: true };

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
        {
            if (ReactingHighlighter(collider, lure.LureType) is null || IsNotMeant(collider)) continue;
            if (collider.Find<LeverNormal>() is { IsOfUse: false }) continue;      // thrown back, it would shut its gate: only who aims right at it wants that
            mTargets[kept++] = collider;
        }
        return mTargets.AsSpan(0, kept);
    }

    /// <summary>Where a head that flies at this height meets the middle of a collider.</summary>
    public static Vector3 MiddleOf(Collider collider, float height, AbstractLure lure)
    {
        var middle = collider.Bounds.Center;
        return IsMetWhereSeen(collider, lure) ? middle.GetMaskedZPosition(height) : middle with { Y = height };
    }

    /// <summary>A hatch lies flat: the head takes it by its rim.</summary>
    public static bool EndsAtHatch(in HookStop stop) => stop.Highlighter && stop.Collider!.Object.Layer == NewConstants.LayerNumbers.HATCH;

    /// <summary>Where the aim line ends: in the middle of a hatch.</summary>
    public static Vector3 SeenEnd(in HookStop stop, AbstractLure lure) => EndsAtHatch(stop) ? MiddleOf(stop.Collider!, stop.Position.Y, lure) : stop.Position;

    /// <summary>Its point next to a flying head; of what is met where it is seen, one beside its middle.</summary>
    public static Vector3 SideOf(Collider collider, Vector3 from, AbstractLure lure)
    {
        if (!IsMetWhereSeen(collider, lure)) return Vector3.Clamp(from, collider.Bounds.Min, collider.Bounds.Max) with { Y = from.Y };
        var middle = MiddleOf(collider, from.Y, lure);
        var way = (middle - from).NormalizedIgnoringY();
        var aside = new Vector3(-way.Z, 0, way.X);
        return middle + aside * (Vector3.Dot(Vector3.Abs(aside), collider.Bounds.Extents) * BESIDE_MIDDLE);
    }

    private static bool IsMetWhereSeen(Collider collider, AbstractLure lure) => (lure.LURE_PROJECTED_LAYER_MASK >> collider.Object.Layer & 1) != 0;
}
