namespace Corvane.Pilot;

/// <summary>The Dark Hooks roll away from most blows: the pilot keeps out of their attacks, and strikes the one that rests.</summary>
internal sealed class DarkHookTactic(Crew crew) : Tactic
{
    private const float SAFE_FROM_BLOWS = 520, SAW_IS_NEAR = 200, ROLLS_WITHIN = 380;       // units
    private const float ROLL_TIME = 0.25f;                       // seconds

    private static IReadOnlyList<Boss_DarkHook> Bosses => Boss_DarkHookSword.Instance.Alive() is { IsBeaten: false } leader ? leader.Bosses : [];

    public override bool Spares(AbstractEnemy enemy) => enemy is Boss_DarkHook && !IsResting(enemy);

    public override Frames? NextMove()
    {
        if (Bosses is not [var leader, ..] || !leader.Object.ActiveInHierarchy || leader.StateMachine.CurrentState is null) return null;
        if (Escape() is { } escape) return escape;
        if (Bosses.Where(IsResting).MinBy(boss => Sight.DistanceTo(boss.Position)).Alive() is { } resting) return crew.Fighter.Attack(resting.Object);
        crew.Walker.SteerTowards(leader.FindAbove<Puzzle_ChallengeRoom_Boss>()!.Object.Position);
        return [default];
    }

    public override Frames? Escape()
    {
        if (Bosses.SelectMany(boss => boss.AttacksInScene).FirstOrDefault(IsNearSaw).Alive() is { } saw) return Roll(new(-saw.Direction.Z, 0, saw.Direction.X));
        if (Bosses.Where(IsAttacking).MinBy(boss => Sight.DistanceTo(boss.Position)).Alive() is not { } attacker) return null;
        var way = Sight.WayTo(attacker.Position);
        if (way.Length() > SAFE_FROM_BLOWS) return null;
        bool isBlowDue = !attacker.IsShowingAttackWarning && way.Length() < ROLLS_WITHIN;
        return isBlowDue ? Roll(WayOut(way)) : Run(WayOut(way));
    }

    private static bool IsNearSaw(AbstractAttack attack) =>
        attack.Alive() is Attack_DarkHookSaw { IsAttackRunning: true } && Sight.WayTo(attack.Object.Position) is var way && way.Length() < SAW_IS_NEAR && Vector3.Dot(way, attack.Direction) < 0;

    private static bool IsResting(AbstractEnemy boss) => boss.StateMachine.CurrentState is BossDarkHookState_Tired or BossDarkHookState_TiredRising or BossDarkHookState_ComboTired;
    private static bool IsAttacking(Boss_DarkHook boss) => boss.StateMachine.CurrentState is AbstractEnemyState_AttackStage;

    /// <summary>Away from the attacker, or along the hedge where that is in the way.</summary>
    private static Vector3 WayOut(Vector3 toAttacker)
    {
        const float LOOKS_AHEAD = 200;                           // units
        var away = -toAttacker.NormalizedIgnoringY();
        float[] turns = [30, -30, 90, -90, 140];                 // degrees
        return turns.Select(degrees => PositionCheck.Turned(away, degrees)).FirstOrDefault(way => Sight.CanWalkTo(Sight.Hero.Position + way * LOOKS_AHEAD), away);
    }

    private Frames Run(Vector3 direction)
    {
        crew.Pad.Steer(direction);
        return [default];
    }

    private Frames Roll(Vector3 direction)
    {
        crew.Pad.Steer(direction);
        return crew.Pad.Press(Commands.ROLL, ROLL_TIME);
    }
}
