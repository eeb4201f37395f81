namespace Corvane.Pilot;

internal static class SwampSteps
{
    private const float PASSED_WITHIN = 40, POPS_WITHIN = 170, CUTS_WITHIN = 230;      // units
    private const float BUBBLES_LIMIT = 400;                     // seconds

    /// <summary>Against a clock or under fire: he neither fights nor comes to rest.</summary>
    [Step("run to")]
    public static Frames RunTo(Crew crew, string name)
    {
        var place = Sight.FindPlace(name);
        while (Sight.DistanceTo(place) > PASSED_WITHIN)
        {
            if (Sight.IsHeroIdle) crew.Walker.SteerTowards(place);
            var move = Sight.IsInterrupted ? crew.Pad.ReadOn() : Sight.Hero.IsImmobilized ? crew.Fighter.Escape() : Sight.IsHeroIdle ? ClearTheWay(crew, place) : null;
            foreach (var frame in move ?? [default]) yield return frame;
        }
    }

    /// <summary>One blow for coral; a roll through a bubble, unless it would end in coral.</summary>
    private static Frames? ClearTheWay(Crew crew, Vector3 place)
    {
        if (!Sight.CanWalkTo(place) && Ahead<Puzzle_UnbreakableSpikes>(CUTS_WITHIN).Alive() is { } coral) return crew.Fighter.Blow(coral.Object.Position);
        if (Ahead<Puzzle_TrappingBubble>(POPS_WITHIN).Alive() is not { } bubble) return null;
        return Ahead<Puzzle_UnbreakableSpikes>(2 * CUTS_WITHIN) ? crew.Fighter.Blow(bubble.Object.Position) : crew.Pad.Press(Commands.ROLL);

        T? Ahead<T>(float reach) where T : Trap => Sight.InRoom<T>().FirstOrDefault(trap =>
            !trap.GetIsDestroyed() && Sight.DistanceTo(trap.Object.Position) < reach && Vector3.Dot(Sight.WayTo(trap.Object.Position), Sight.WayTo(place)) > 0);
    }

    /// <summary>All that the room has placed, bank by bank.</summary>
    [Step("pop bubbles", BUBBLES_LIMIT)]
    public static Frames PopBubbles(Crew crew, string _)
    {
        var bubbles = Sight.InRoom<Puzzle_TrappingBubble>().Where(bubble => !bubble.ShouldResetStatus()).ToList();      // not those of the toads
        while (bubbles.Where(bubble => !bubble.GetIsDestroyed()).MinBy(bubble => Effort(bubble)).Alive() is { } next)
        {
            if (Puzzle_ChallengePortalManager.Instance.Alive() is { IsResultFound: true }) throw new PlayFailure($"the time is up, with {bubbles.Count(bubble => !bubble.GetIsDestroyed())} left");
            bool isNear = !Sight.Hero.IsImmobilized && Sight.DistanceTo(next.Object.Position) < POPS_WITHIN;
            foreach (var frame in isNear ? crew.Fighter.Blow(next.Object.Position) : crew.Fighter.Attack(next.Object)) yield return frame;
        }

        // What is left behind in the west would cost the way back.
        static float Effort(Puzzle_TrappingBubble bubble) => Sight.DistanceTo(bubble.Object.Position) + Sight.WayTo(bubble.Object.Position).X * 0.6f;
    }
}
