using Corvane.Game.Tests.Enemies;
using static AbstractAttackInfo;

namespace Corvane.Game.Tests.Bosses;

public sealed class BossShieldTests
{
    private sealed class CountingShield : Boss_Shield
    {
        public int Stops { get; private set; }
        protected override void InternalShieldParticlesStopped() => Stops++;
    }

    [Fact]
    public void It_answers_only_what_hits_props_and_fades_once_unless_it_is_raised_again()
    {
        using var ring = new Ring();
        var holder = ring.Game.World.NewObject("shield");
        var collider = holder.Add<BoxCollider>();
        var effect = holder.Add<ParticleEmitter>();
        effect.PerSecond = 20;
        var shield = holder.Add<CountingShield>();
        Assert.Equal((1, false), (shield.Stops, collider.Enabled));

        shield.ActivateShield();
        Assert.True(shield.OnHitByAttack(null!, new AttackInfo_MainCharWeapons(DazeTypes.Daze, Interactors.PropInteractor), default, out _));
        Assert.False(shield.OnHitByAttack(null!, new AttackInfo_Enemy(DazeTypes.Daze), default, out _));
        shield.DeactivateShield(forceStop: false);
        shield.ActivateShield();
        ring.Game.Run(3);
        Assert.Equal((1, true, true), (shield.Stops, collider.Enabled, effect.IsAlive));

        shield.DeactivateShield(forceStop: false);
        shield.DeactivateShield(forceStop: false);
        ring.Game.Run(0.1f);
        Assert.Equal((1, false), (shield.Stops, collider.Enabled));
        ring.Game.Run(3);
        Assert.Equal(2, shield.Stops);
    }
}
