namespace Corvane.Pilot;

/// <summary>Finds the way from bank to bank over rings that lie still, teleports too. Rafts are left to the scripts.</summary>
internal sealed class Wayfinder(Crew crew)
{
    private const int DIRECTIONS = 24, PLANS_EVERY = 45;         // the latter in frames
    private const float AT_THE_STAND = 30;                       // units
    private static readonly float[] sCastLengths = [0.6f, 0.8f, 0.95f], sTeleportCastLengths = [0.3f, .. sCastLengths];     // of the line

    private sealed record Crossing(HatchRegular Ring, Vector3 Stand);

    private Crossing? mNext;
    private int mPlannedIn = -PLANS_EVERY;

    private static Navigation Ways => World.Current.Navigation;

    /// <summary>One move: a frame's walk, or a cast. No ring is used for a goal that he can get within reach of on foot.</summary>
    public Frames MoveTowards(Vector3 goal, float reach = 0)
    {
        var nearSide = goal - Vector3.Normalize(Sight.WayTo(goal) + Vector3.UnitY) * reach;
        if (!Sight.CanWalkTo(goal) && !Sight.CanWalkTo(nearSide) && CrossTowards(goal) is { } move) return move;
        crew.Walker.SteerTowards(goal);
        return [default];
    }

    /// <summary>One move towards the next ring; null where no rings lead there, or the hook isn't on the rod.</summary>
    /// <param name="isElusive">The goal flies, and may stay over water: then the bank nearest to it is good enough.</param>
    public Frames? CrossTowards(Vector3 goal, bool isElusive = false)
    {
        if (Sight.Hero.IsInMovingPlatform || GameStateManager.ActiveGameState!.SelectedLure is not Lure_Hook hook) return null;
        if (Math.Abs(Clock.Frame - mPlannedIn) >= PLANS_EVERY) (mNext, mPlannedIn) = (FirstCrossing(goal, hook, isElusive), Clock.Frame);
        if (mNext is not { } next || !next.Ring || Sight.CanWalkTo(Sight.LandingOf(next.Ring))) return null;
        if (Angler.AngleTo(next.Ring.Object) is not null) return crew.Angler.CastOrApproach(next.Ring.Object);
        if (Sight.DistanceTo(next.Stand) < AT_THE_STAND) return crew.Angler.CastOrApproach(Angler.EnemyBefore(next.Ring.Object).Alive()?.Object ?? next.Ring.Object);
        crew.Walker.SteerTowards(next.Stand);
        return [default];
    }

    /// <summary>Of the way with the fewest casts.</summary>
    private static Crossing? FirstCrossing(Vector3 goal, AbstractLure hook, bool isElusive)
    {
        var (nearest, distance) = ((Crossing?)null, Sight.DistanceTo(goal));
        isElusive &= distance > Sight.Hero.FishingRod.HookDistance;
        var unused = Sight.All<HatchRegular>().Where(IsPlain).OrderBy(ring => Sight.DistanceTo(ring.CenterPosition)).ToDictionary(ring => ring, ring => StandsFor(ring, hook));
        var banks = new Queue<(Vector3 Place, Crossing? First)>([(Sight.Hero.Position, null)]);
        while (banks.TryDequeue(out var bank))
        {
            if (IsWalk(bank.Place, goal)) return bank.First;
            if (isElusive && Vector3.Distance(bank.Place, goal) < distance) (nearest, distance) = (bank.First, Vector3.Distance(bank.Place, goal));
            foreach (var (ring, stands) in unused.ToArray())
            {
                if (IsWalk(bank.Place, Sight.LandingOf(ring)) || stands.Where(stand => IsWalk(bank.Place, stand)).ToArray() is not [_, ..] near) continue;
                unused.Remove(ring);
                banks.Enqueue((Sight.LandingOf(ring), bank.First ?? new(ring, near.MinBy(stand => Vector3.Distance(stand, ring.CenterPosition) + Sight.DistanceTo(stand) / 2))));
            }
        }
        return nearest;
    }

    private static bool IsWalk(Vector3 from, Vector3 to) => Ways.Status(from, to) == PathStatus.Complete;

    private static bool IsPlain(HatchRegular ring) => ring.Object.ActiveInHierarchy && !ring.MovingPlatformDestiny && !ring.MovingPlatformParent && ring.Find<HatchFog>().Alive() is not { IsHidden: true };

    /// <summary>A ring of his own bank is not in the way: he walks past it before he casts.</summary>
    private static bool LeadsElsewhere(Collider collider, HatchRegular ring, Vector3 stand) =>
        collider.Find<HatchRegular>().Alive() is { } met && met != ring && !IsWalk(stand, Sight.LandingOf(met));

    /// <summary>The places on the ground from which the line is free to a ring.</summary>
    private static List<Vector3> StandsFor(HatchRegular ring, AbstractLure hook)
    {
        var (rod, stands) = (Sight.Hero.FishingRod, new List<Vector3>());
        var room = SubAreaManager.Instance!.GetSubAreaOfRespectivePosition(ring.Object);
        for (int direction = 0; direction < DIRECTIONS; direction++)
            foreach (float length in ring is Puzzle_Hatch_Teleport ? sTeleportCastLengths : sCastLengths)
            {
                var cast = (MathF.Tau * direction / DIRECTIONS).Create3DAngularPosition() * rod.HookDistance * length;
                var stand = (ring.CenterPosition - cast) with { Y = 0 };
                if (room?.Bounds.ContainsXAndZOnly(stand) != true || !IsWalk(stand, stand) || Ways.NearestGround(stand) != stand) continue;
                var origin = stand + rod.Caster.SweepOriginAt(MathF.Atan2(cast.Z, cast.X)) - Sight.Hero.Position;
                var stop = rod.Sweep.FirstStop(origin, Vector3.Normalize(cast), Vector3.Distance(origin with { Y = 0 }, ring.CenterPosition), hook);
                if (!stop.Collider || stop.Highlighter && !LeadsElsewhere(stop.Collider, ring, stand)) stands.Add(stand);
            }
        return stands;
    }
}
