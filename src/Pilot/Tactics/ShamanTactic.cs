namespace Corvane.Pilot;

/// <summary>Drizzle's shield shocks whoever strikes it: its totems must fall first.</summary>
internal sealed class ShamanTactic(Crew crew) : Tactic
{
    private static Boss_ShamanTotem? NearestTotem =>
        Sight.InRoom<Boss_ShamanTotem>().Where(totem => !totem.GetIsDestroyed()).OrderBy(totem => !Sight.CanWalkTo(totem.Object.Position))
            .ThenBy(totem => Sight.DistanceTo(totem.Object.Position)).FirstOrDefault();

    public override bool Spares(AbstractEnemy enemy) => enemy.Find<Boss_Shaman>().Alive() is { IsShieldShockActivated: true };

    public override Frames? NextMove() => NearestTotem.Alive() is { } totem && !crew.Fighter.EnemyInTheWay ? crew.Fighter.Attack(totem.Object) : null;
}
