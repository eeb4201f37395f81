namespace Corvane.Pilot;

/// <summary>The pilot walks out of clouds of poison.</summary>
internal sealed class PoisonTactic(Crew crew) : Tactic
{
    public override Frames? Escape() => Sight.InRoom<Attack_MushroomPoison>().Where(HoldsHero).Select(cloud => crew.Walker.RunFrom(cloud.Object.Position)).FirstOrDefault();

    private static bool HoldsHero(Attack_MushroomPoison cloud) => cloud.IsAttackRunning && cloud.TriggerCollider.Bounds.ContainsXAndZOnly(Sight.Hero.Position);
}
