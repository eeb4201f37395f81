namespace Corvane.Pilot;

internal static class SwampSteps
{
    private const float PASSED_WITHIN = 40, POPS_WITHIN = 170;   // units
    private const float BUBBLES_LIMIT = 400;                     // seconds

    /// <summary>Against a clock or under fire: he neither fights nor comes to rest.</summary>
    [Step("run to")]
    public static Frames RunTo(Crew crew, string name)
    {
        var place = Sight.FindPlace(name);
        while (Sight.DistanceTo(place) > PASSED_WITHIN)
        {
            var move = Sight.IsInterrupted ? crew.Pad.ReadOn() : Sight.Hero.IsImmobilized ? crew.Fighter.Escape() : null;
            if (move is null) crew.Walker.SteerTowards(place);
            foreach (var frame in move ?? [default]) yield return frame;
        }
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
