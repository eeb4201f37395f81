namespace Corvane.Pilot;

internal static class DesertSteps
{
    private const float PASSED_WITHIN = 50, ON_A_RING_WITHIN = 130;            // units
    private const float FIRE_LIMIT = 240, GATE_TIME = 0.6f;                    // seconds

    /// <summary>"FIRE by A, B, C": hooks the poles and rings, runs to the places, and then into the wall. When it burns again before he is through, he starts over.</summary>
    [Step("outrun", FIRE_LIMIT)]
    public static Frames Outrun(Crew crew, string text)
    {
        if (text.Split(" by ") is not [var name, var way]) throw new PlayFailure("write: outrun FIRE by POLE, RING, PLACE");
        var fire = Sight.Find(name).Find<Puzzle_Gate_Firewall>().Alive() ?? throw new PlayFailure("that is no wall of fire");
        var pole = fire.Warnable.ElementsNeededToClear[0].FindBelow<Puzzle_Firewall_Switch>()!;
        while (!pole.IsPuzzleSolved)
        {
            var legs = way.Split(", ").SelectMany(leg => Leg(crew, leg)).Concat(RunInto(crew, fire));
            foreach (var frame in legs.TakeWhile(_ => !pole.IsPuzzleSolved)) yield return frame;
        }
    }

    private static Frames Leg(Crew crew, string name)
    {
        var place = Sight.FindPlace(name);
        var target = char.IsDigit(name[^1]) ? null : Sight.Find(name);
        if (target && target.FindBelow<HatchRegular>().Alive() is { } ring) return HookUntil(crew, target, () => Sight.DistanceTo(Sight.LandingOf(ring)) < ON_A_RING_WITHIN);
        if (target && target.FindBelow<Puzzle_Firewall_Switch>().Alive() is { } pole) return PutOut(crew, pole);
        return Hurry(crew, () => crew.Wayfinder.MoveTowards(place), () => Sight.DistanceTo(place) < PASSED_WITHIN);
    }

    private static Frames PutOut(Crew crew, Puzzle_Firewall_Switch pole)
    {
        bool hasDropped = false;
        pole.EventTriggered += () => hasDropped = true;
        return HookUntil(crew, pole.Object, () => hasDropped);
    }

    private static Frames HookUntil(Crew crew, SceneObject target, Func<bool> isDone) => Hurry(crew, () =>
        (Angler.AngleTo(target) is null && !Sight.CanWalkTo(target.Position) ? crew.Wayfinder.CrossTowards(target.Position) : null) ?? crew.Angler.CastOrApproach(target), isDone);

    /// <summary>An iterator, so that the wall's time to open counts from the last leg.</summary>
    private static Frames RunInto(Crew crew, Puzzle_Gate_Firewall fire)
    {
        double opensBy = Clock.Now + GATE_TIME;
        foreach (var frame in Hurry(crew, () => crew.Wayfinder.MoveTowards(fire.Object.Position), () => Clock.Now > opensBy && !fire.IsOpened())) yield return frame;
    }

    private static Frames Hurry(Crew crew, Func<Frames> move, Func<bool> isDone)
    {
        while (!isDone())
            foreach (var frame in Sight.IsInterrupted ? crew.Pad.ReadOn() : move()) yield return frame;
    }
}
