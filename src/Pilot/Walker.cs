namespace Corvane.Pilot;

/// <summary>Steers the hero along the ways that enemies use, too.</summary>
internal sealed class Walker(Pad pad)
{
    private const float CORNER_REACHED = 14, STUCK_WITHIN = 12, SEARCH_STEP = 50;        // units
    private const int STUCK_AFTER = 30, SIDESTEP_FOR = 18, HEMMED_IN_AFTER = 180, GROPE_FOR = 24;    // frames
    private const float GROPE_TURN = 2.4f;                                               // radians; no direction comes twice

    private readonly List<Vector3> mCorners = [];
    private Vector3 mLastPlace, mNook;
    private int mStillFor, mSidestepsFor, mSide = 1, mInNookFor, mGropesFor, mGropes;

    /// <summary>For one frame. Where no way leads, he goes as near as he can; false when he is there.</summary>
    public bool SteerTowards(Vector3 goal)
    {
        if (Gropes(goal)) return true;
        var from = Sight.Hero.Position;
        // A goal in a rock or in the water has no way: the nearest ground on this side of it does.
        while (World.Current.Navigation.Find(from, goal, mCorners) == PathStatus.Invalid && Sight.DistanceTo(goal) > SEARCH_STEP)
            goal -= Vector3.Normalize(Sight.WayTo(goal)) * SEARCH_STEP;
        var way = mCorners.Skip(1).Select(Sight.WayTo).FirstOrDefault(way => way.Length() > CORNER_REACHED);
        pad.Steer(way == default ? way : AgainstSlide(RoundObstacle(way)));
        return way != default;
    }

    /// <summary>For one frame, away from a danger, or along the hedge where that is in the way.</summary>
    /// <param name="turn">Degrees from straight away; 90 steps aside.</param>
    public Frames RunFrom(Vector3 danger, float turn = 30)
    {
        pad.Steer(WayOut(danger, turn));
        return [default];
    }

    public static Vector3 WayOut(Vector3 danger, float turn = 30)
    {
        const float LOOKS_AHEAD = 200;                           // units
        var away = Sight.DistanceTo(danger) < CORNER_REACHED ? Vector3.UnitX : -Sight.WayTo(danger).NormalizedIgnoringY();
        float[] turns = [turn, -turn, 90, -90, 140];
        return turns.Select(degrees => PositionCheck.Turned(away, degrees)).FirstOrDefault(way => Sight.CanWalkTo(Sight.Hero.Position + way * LOOKS_AHEAD), away);
    }

    /// <summary>Where he gets no farther for some seconds, as at a gate that has closed on him, he tries one direction after another.</summary>
    private bool Gropes(Vector3 goal)
    {
        if (mGropesFor > 0)
        {
            mGropesFor--;
            pad.Steer((mGropes * GROPE_TURN).Create3DAngularPosition());
            return true;
        }
        if (Sight.DistanceTo(goal) < SEARCH_STEP || Sight.Hero.IsInMovingPlatform || Sight.DistanceTo(mNook) > SEARCH_STEP) (mNook, mInNookFor) = (Sight.Hero.Position, 0);
        else if (++mInNookFor > HEMMED_IN_AFTER) (mInNookFor, mGropesFor, mGropes) = (0, GROPE_FOR, mGropes + 1);
        return false;
    }

    /// <summary>On mud he turns so slowly that he would circle his goal for ever.</summary>
    private static Vector3 AgainstSlide(Vector3 way) =>
        Sight.Hero.CurrentGroundType == GroundType.Mud ? Vector3.Normalize(way) * Sight.Hero.Runner.MaxVelocity * 2 - Sight.Hero.Velocity : way;

    /// <summary>Ways know nothing of what can move: people, enemies, boxes.</summary>
    private Vector3 RoundObstacle(Vector3 way)
    {
        if (!Sight.IsHeroIdle || Sight.DistanceTo(mLastPlace) > STUCK_WITHIN) (mLastPlace, mStillFor) = (Sight.Hero.Position, 0);
        else if (++mStillFor > STUCK_AFTER) (mStillFor, mSidestepsFor, mSide) = (0, SIDESTEP_FOR, -mSide);
        if (mSidestepsFor == 0) return way;
        mSidestepsFor--;
        return new Vector3(-way.Z, 0, way.X) * mSide;
    }
}
