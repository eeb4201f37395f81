namespace Corvane.Pilot;

/// <summary>Casts the lure that is on the rod, and works the reel.</summary>
internal sealed class Angler(Pad pad, Walker walker)
{
    private const float SEARCH_STEP = MathF.PI / 120;            // radians
    private const int SEARCH_STEPS = 16;                         // to each side
    private const float AIM_TIME = 0.1f, CAST_TIME = 0.3f;       // seconds

    /// <summary>The middle of the angles at which the aim line ends on the target; null when there is none.</summary>
    public static float? AngleTo(SceneObject target)
    {
        var (rod, way) = (Sight.Hero.FishingRod, Sight.WayTo(target.Position));
        if (GameStateManager.ActiveGameState!.SelectedLure is not { } lure || way.Length() > 2 * rod.HookDistance) return null;
        var hits = Enumerable.Range(-SEARCH_STEPS, 2 * SEARCH_STEPS + 1).Select(step => MathF.Atan2(way.Z, way.X) + step * SEARCH_STEP)
            .Where(angle => rod.FindStop(angle, lure) is var stop && stop.Highlighter && IsPartOf(stop.Collider!.Object, target)).ToArray();
        return hits.Length > 0 ? hits[hits.Length / 2] : null;
    }

    /// <summary>Who stands in front of the target, and would be hooked in its place.</summary>
    public static AbstractEnemy? EnemyBefore(SceneObject target)
    {
        var way = Sight.WayTo(target.Position);
        var stop = Sight.Hero.FishingRod.FindStop(MathF.Atan2(way.Z, way.X), GameStateManager.ActiveGameState!.SelectedLure!);
        return stop.Highlighter ? stop.Collider!.FindAbove<AbstractEnemy>() : null;
    }

    private static bool IsPartOf(SceneObject? part, SceneObject whole) => part && (part == whole || IsPartOf(part.Parent, whole));

    /// <summary>Casts if the line is free, and else goes one frame's way towards the target.</summary>
    public Frames CastOrApproach(SceneObject target, Action? onCast = null)
    {
        if (Sight.IsHeroIdle && AngleTo(target) is { } angle) return Cast(target, angle, onCast);
        if (Sight.Hero.IsInMovingPlatform) pad.Stand();
        else walker.SteerTowards(target.Position);
        return [default];
    }

    public Frames Cast(SceneObject target, float angle, Action? onCast = null)
    {
        pad.Aim(angle);
        foreach (var frame in Pad.Wait(AIM_TIME)) yield return frame;
        pad.Aim((target ? AngleTo(target) : null) ?? angle);     // both may have moved
        foreach (var frame in pad.Press(Commands.AIM_COMMAND)) yield return frame;
        pad.Stand();
        if (Sight.Hero.FishingRod.IsFishing || Sight.Hero.StateMachine.CurrentState is VudOverState_Fishing) onCast?.Invoke();
        foreach (var frame in Pad.Wait(CAST_TIME)) yield return frame;
        while (!Sight.IsInterrupted && !IsReeling && !Sight.IsHeroIdle && (Sight.Hero.FishingRod.IsFishing || !Sight.Hero.CanUpdateInternally)) yield return default;
    }

    public static bool IsReeling => MinigameFishingUI.Instance.IsFishing;

    public Frames Reel()
    {
        while (IsReeling)
        {
            pad.Set(Commands.ATTACK_COMMAND, Sight.Fact("reel.isOverGrey") == "true");
            foreach (var frame in Sight.Fact("reel.teaches") == "true" ? pad.Press(Commands.COMMIT_COMMAND, CAST_TIME) : [default]) yield return frame;
        }
        pad.LetGo();
    }
}
