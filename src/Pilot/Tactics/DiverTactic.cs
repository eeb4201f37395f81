namespace Corvane.Pilot;

/// <summary>Strikes the hands, the draining one first, and Diver when he comes down. In between he breaks bare urchins and keeps out of the spells.</summary>
internal sealed class DiverTactic(Crew crew) : Tactic
{
    private const float WALL_WITHIN = 190, PEARL_WITHIN = 190, THORNS_WITHIN = 170, SPOT_REACHED = 30, FROM_THE_RING = 240;      // units

    private static Boss_Diver? Diver => Sight.Enemies.OfType<Boss_Diver>().FirstOrDefault();

    public override bool Spares(AbstractEnemy enemy) => enemy switch
    {
        Boss_Diver diver => !diver.IsInArena || diver.StateMachine.IsCurrentStateHitInvulnerable(),
        Boss_BronnsHand hand => !hand.DetectCollisions,
        Boss_BronnsThornedCrystal crystal => crystal.StateMachine.IsCurrentStateHitInvulnerable(),
        _ => enemy is Boss_BronnsSurroundingCrystal or Boss_BronnsCompanionCrystal,
    };

    public override Frames? NextMove()
    {
        if (Diver.Alive() is not { IsDying: false } diver) return null;
        if (crew.Fighter.Escape() is { } escape) return escape;
        if (SpotBetweenFlames() is { } gap) return WaitAt(gap);
        var target = crew.Fighter.Targets.MinBy(enemy => enemy switch { Boss_BronnsHand { IsDraining: true } => 0, Boss_BronnsThornedCrystal => 2, _ => 1 });
        return target ? crew.Fighter.Attack(target.Object) : WaitAt(diver.DiverFreeFightEnterPosition - Vector3.UnitZ * FROM_THE_RING);
    }

    private Frames WaitAt(Vector3 spot)
    {
        var thorns = Sight.InRoom<Attack_ThornedCrystal>().FirstOrDefault(thorns => Sight.DistanceTo(thorns.Object.Position) < THORNS_WITHIN);
        if (thorns) crew.Pad.Steer(Beside(thorns.Object.Position) - Sight.WayTo(thorns.Object.Position));
        else if (Sight.DistanceTo(spot) > SPOT_REACHED) crew.Walker.SteerTowards(spot);
        else crew.Pad.Stand();
        return [default];
    }

    /// <summary>It turns with the ring.</summary>
    private static Vector3? SpotBetweenFlames()
    {
        var burners = Sight.InRoom<RotatoryCrystalMini>().ToArray();
        if (burners.Length == 0 || Sight.InRoom<RotatoryCrystal>().FirstOrDefault().Alive() is not { Object.Position: var middle }) return null;
        return burners.Select(burner => middle + PositionCheck.Turned((burner.Object.Position - middle).NormalizedIgnoringY(), 180f / burners.Length) * FROM_THE_RING).MinBy(Sight.DistanceTo);
    }

    public override Frames? Escape()
    {
        if (Diver.Alive() is not { } diver) return null;
        if (diver.StateMachine.CurrentState is BossDiverState_PreSuperman { HasReachPlayerPosition: true }) return crew.Pad.Roll(Vector3.UnitZ * MathF.Sign(Sight.WayTo(diver.DiverFreeFightEnterPosition).Z + 0.5f));
        if (Sight.Enemies.OfType<Boss_BronnsThornedCrystal>().FirstOrDefault(crystal => crystal.MyWall is not null).Alive() is { MyWall: { } wall } crystal)
        {
            float heading = MathF.Sign(wall.ToZ - wall.FromZ);
            if (-heading * Sight.WayTo(crystal.Position).Z is > 0 and < WALL_WITHIN) return crew.Pad.Roll(-heading * Vector3.UnitZ);
        }
        if (Sight.InRoom<Attack_AbyssalSword>().Any(sword => Sight.DistanceTo(sword.Object.Position) < PEARL_WITHIN)) return crew.Pad.Roll(Beside(diver.DiverFreeFightEnterPosition));
        var missile = Sight.InRoom<AbstractAttackProjectile>().FirstOrDefault(missile => missile.AttackInfo is AttackInfo_Enemy && missile.IsAttackRunning
            && Sight.DistanceTo(missile.Object.Position) < PEARL_WITHIN && Vector3.Dot(missile.Direction, Sight.WayTo(missile.Object.Position)) < 0);
        return missile ? crew.Pad.Roll(Sight.WayTo(missile.Object.Position)) : null;
    }

    /// <summary>The direction in which he circles a place.</summary>
    private static Vector3 Beside(Vector3 place) => PositionCheck.Turned(Sight.WayTo(place), 90);
}
