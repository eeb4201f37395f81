namespace Corvane.Pilot;

/// <summary>A beaten fire bat explodes a moment later: he gets away from it.</summary>
internal sealed class FireBatTactic(Crew crew) : Tactic
{
    private const float BLAST_WITHIN = 300;                      // units

    public override Frames? Escape()
    {
        if (Sight.Enemies.FirstOrDefault(enemy => enemy is Enemy_Bat_Fire && enemy.CurrentLife <= 0).Alive() is not { } bat) return null;
        if (Sight.DistanceTo(bat.Position) > BLAST_WITHIN)
        {
            crew.Pad.Stand();
            return [default];
        }
        return crew.Pad.Roll(-Sight.WayTo(bat.Position), thenWait: 0);
    }
}
