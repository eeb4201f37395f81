namespace Corvane.Pilot;

/// <summary>Fights as a beginner does: goes for the nearest enemy, strikes, and rolls aside when one warns.</summary>
internal sealed class Fighter(Crew crew)
{
    public const float STRIKE_REACH = 150;                       // units
    private const float DANGER_WITHIN = 330, IN_THE_WAY_WITHIN = 300;    // units
    private const float BLOW_TIME = 0.12f, REACTION_TIME = 0.3f;        // seconds

    private double? mWarnedAt;

    private Tactic[] Tactics => field ??= Tactic.CreateAll(crew);

    /// <summary>Nearest first.</summary>
    public IEnumerable<AbstractEnemy> Targets => Sight.Enemies.Where(enemy => !Tactics.Any(tactic => tactic.Spares(enemy)));

    private Frames? AskTactics(Func<Tactic, Frames?> question) => Tactics.Select(question).FirstOrDefault(move => move is not null);

    public AbstractEnemy? EnemyInTheWay =>
        Targets.FirstOrDefault(enemy => Sight.DistanceTo(enemy.Position) < IN_THE_WAY_WITHIN && Sight.CanWalkTo(enemy.Position));

    /// <summary>Until the room's locked fight is won and its last enemy is dead.</summary>
    public Frames ClearRoom()
    {
        while (NextMove() is { } move)
            foreach (var frame in move) yield return frame;
    }

    private Frames? NextMove()
    {
        if (Sight.IsInterrupted) return crew.Pad.ReadOn();
        if (AskTactics(tactic => tactic.NextMove()) is { } move) return move;
        if (ChooseEnemy().Alive() is { } enemy) return Attack(enemy.Object);
        if (Sight.InRoom<Puzzle_ChallengeRoom>().FirstOrDefault(fight => fight is not Puzzle_ChallengeRoom_Tutorial && !fight.IsSolved).Alive() is not { } locked) return null;
        return crew.Wayfinder.MoveTowards(locked.Object.Position);
    }

    /// <summary>Shamans first: they shield the others, or call new ones.</summary>
    private AbstractEnemy? ChooseEnemy() =>
        Targets.OrderBy(enemy => !Sight.CanWalkTo(enemy.Position)).ThenBy(enemy => enemy is AbstractBoss || !enemy.GetType().Name.Contains("Shaman")).FirstOrDefault();

    /// <summary>One move: a roll, a blow, a cast or a frame's walk.</summary>
    public Frames Attack(SceneObject target)
    {
        if ((Escape() ?? AskTactics(tactic => tactic.Attack(target))) is { } move) return move;
        if (Sight.DistanceTo(target.Position) < STRIKE_REACH) return Blow(target.Position);
        if (!Sight.CanWalkTo(target.Position)) return crew.Wayfinder.CrossTowards(target.Position, isElusive: true) ?? crew.Angler.CastOrApproach(target);
        crew.Walker.SteerTowards(target.Position);
        return [default];
    }

    public Frames Blow(Vector3 place)
    {
        crew.Pad.Steer(Sight.WayTo(place));
        return crew.Pad.Press(Commands.ATTACK_COMMAND, BLOW_TIME);
    }

    /// <summary>One roll, when the next attack comes.</summary>
    public Frames Dodge()
    {
        Frames? roll;
        while (Sight.IsInterrupted || (roll = Escape()) is null)
            foreach (var frame in crew.Pad.ReadOn()) yield return frame;
        foreach (var frame in roll) yield return frame;
    }

    /// <summary>A roll out of a trap or away from an attack; null when there is no need.</summary>
    public Frames? Escape()
    {
        if (Sight.Hero.StateMachine.CurrentState is VudOverState_ImmobilizedBase and not VudOverState_ImmobilizedQuickmud) return crew.Pad.Press(Commands.ROLL, BLOW_TIME);
        if (AskTactics(tactic => tactic.Escape()) is { } move) return move;
        var attacker = Sight.Enemies.FirstOrDefault(enemy => enemy.IsShowingAttackWarning && Sight.DistanceTo(enemy.Position) < DANGER_WITHIN);
        mWarnedAt = attacker ? mWarnedAt ?? Clock.Now : null;
        if (!attacker || Clock.Now - mWarnedAt < REACTION_TIME) return null;
        mWarnedAt = null;
        var way = Sight.WayTo(attacker.Position);
        return crew.Pad.Roll(new(-way.Z, 0, way.X));
    }
}
