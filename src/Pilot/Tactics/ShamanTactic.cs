namespace Corvane.Pilot;

/// <summary>Drizzle's shield shocks whoever strikes it: its totems must fall first. The pilot leaves ground that crackles, walks out from under the bolts, and rolls through the beam.</summary>
internal sealed class ShamanTactic(Crew crew) : Tactic
{
    private const float CLEAR_OF_A_BOLT = 150, CLEAR_OF_THE_STRIKE = 60, CLEAR_OF_THE_BEAM = 110, SEARCH_STEP = 80;       // units
    private const float ROLL_TIME = 0.4f;                        // seconds
    private const int SEARCH_STEPS = 8, DIRECTIONS = 16;

    private ThunderStrikeShapes? mCrackling;

    private static Boss_ShamanTotem? NearestTotem =>
        Sight.InRoom<Boss_ShamanTotem>().Where(totem => !totem.GetIsDestroyed()).OrderBy(totem => !Sight.CanWalkTo(totem.Object.Position))
            .ThenBy(totem => Sight.DistanceTo(totem.Object.Position)).FirstOrDefault();

    public override bool Spares(AbstractEnemy enemy) => enemy.Find<Boss_Shaman>().Alive() is { IsShieldShockActivated: true };

    public override Frames? NextMove() =>
        RollThroughTheBeam() ?? LeaveTheLightning() ?? (NearestTotem.Alive() is { } totem && !crew.Fighter.EnemyInTheWay ? crew.Fighter.Attack(totem.Object) : null);

    private Frames? LeaveTheLightning()
    {
        if (Sight.Enemies.OfType<Boss_Shaman>().FirstOrDefault().Alive() is not { } shaman) return null;
        var struck = shaman.StateMachine.CurrentState is BossShamanState_ThunderStrike_CreateShield ? shaman.Position : Sight.Hero.Position;
        if (shaman.StateMachine.CurrentState is BossShamanState_ThunderStrike) mCrackling ??= shaman.ThunderStrikeShapes.Find(shape => Holds(shape, struck));
        else if (!Sight.InRoom<Attack_ThunderStrike>().Any()) mCrackling = null;         // the strike outlasts the spell
        var bolts = Sight.InRoom<Attack_LightningStorm>().Select(bolt => bolt.Object.Position).ToArray();
        bool IsSafe(Vector3 place) => !IsCrackling(place) && bolts.All(bolt => Vector3.Distance(bolt, place) > CLEAR_OF_A_BOLT);

        if (IsSafe(Sight.Hero.Position)) return mCrackling is null ? null : Wait();
        if (PlacesAround().Where(place => IsSafe(place) && IsGround(place)).Take(1).ToArray() is not [var refuge]) return mCrackling is null ? null : LeaveTheIsland(shaman);
        crew.Walker.SteerTowards(refuge);
        return [default];
    }

    /// <summary>Towards the totems, if any stand.</summary>
    private Frames? LeaveTheIsland(Boss_Shaman shaman)
    {
        var goal = NearestTotem.Alive()?.Object.Position ?? Sight.Hero.Position;
        return crew.Wayfinder.CrossTowards(shaman.ThunderStrikeShapes.Select(shape => shape.Center).Where(place => !Sight.CanWalkTo(place)).MinBy(place => Vector3.Distance(place, goal)));
    }

    /// <summary>The beam is too long to walk round: he rolls through it when it is about to touch him.</summary>
    private Frames? RollThroughTheBeam()
    {
        if (Sight.InRoom<Attack_ElectricTurret>().FirstOrDefault().Alive() is not { } beam) return null;
        var along = (beam.Aim * MathF.PI / 180).Build3DDirection();
        var fromBeam = (Sight.Hero.Position - beam.Object.Position).RemoveY();
        float reach = Vector3.Dot(fromBeam, along);
        var toBeam = along * reach - fromBeam;
        if (reach < 0 || toBeam.Length() > CLEAR_OF_THE_BEAM) return null;
        return crew.Pad.Roll(toBeam, ROLL_TIME);
    }

    private Frames Wait() => crew.Fighter.EnemyInTheWay.Alive() is { } enemy && !IsCrackling(enemy.Position) ? crew.Fighter.Attack(enemy.Object) : crew.Pad.ReadOn();

    private static bool Holds(ThunderStrikeShapes shape, Vector3 place) => shape.IsInsideStrikeArea(place) && World.Current.Navigation.Status(place, shape.Center) == PathStatus.Complete;

    private bool IsCrackling(Vector3 place) =>
        mCrackling is { } shape && Vector3.Abs(place - shape.Center) - shape.Size / 2 is { X: < CLEAR_OF_THE_STRIKE, Z: < CLEAR_OF_THE_STRIKE };

    private static bool IsGround(Vector3 place) => Sight.CanWalkTo(place) && World.Current.Navigation.NearestGround(place) == place;

    /// <summary>Nearest first.</summary>
    private static IEnumerable<Vector3> PlacesAround() =>
        from step in Enumerable.Range(1, SEARCH_STEPS)
        from direction in Enumerable.Range(0, DIRECTIONS)
        select Sight.Hero.Position + (MathF.Tau * direction / DIRECTIONS).Build3DDirection() * step * SEARCH_STEP;
}
