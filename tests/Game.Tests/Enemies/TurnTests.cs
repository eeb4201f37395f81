using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Enemies;

/// <summary>Several enemies around a hero who stands as still as a rock: everybody gets a turn.</summary>
public sealed class TurnTests
{
    /// <summary>A single attack of his may last for ever.</summary>
    private static readonly Type sDrainer = typeof(Enemy_Zombie_Mage_Desert);

    private static readonly Type[] sSpecies =
    [
        typeof(Enemy_Slug_Regular), typeof(Enemy_VovOza_Melee_Small), typeof(Enemy_VovOza_Ranged_Regular), typeof(Enemy_VovOza_Melee_Big), typeof(Enemy_VovOza_Shaman_Summon),
        typeof(Enemy_Bat_Regular), typeof(Enemy_Bat_Blind), typeof(Enemy_Crab_Small), typeof(Enemy_Shark_Anchor), typeof(Enemy_Zombie_Melee_Shield), typeof(Enemy_Zombie_Ranged_BombFlower),
        sDrainer,
    ];

    /// <summary>How often each of them attacks, with whom it has summoned: their turns are its own.</summary>
    private static int[] CountAttacks(int seconds, params Type[] species)
    {
        using var ring = new Ring();
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        int[] attacks = new int[species.Length];
        List<AbstractEnemy> placed = [], counted = [];
        for (int i = 0; i < species.Length; i++)
        {
            placed.Add(ring.Place(species[i], i % 2 == 0 ? 400 : -400, i / 2 * 150));
            placed[i].SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);      // to the bombs of the others
            Count(placed[i], i);
        }
        var home = ring.Hero.Position;
        for (int second = 0; second < seconds; second++)
        {
            ring.Game.Run(1);
            for (int i = 0; i < placed.Count; i++)
                foreach (var minion in (placed[i] as ISummonerEnemy)?.CurrentlySummonedEnemies ?? [])
                    if (!counted.Contains(minion)) Count(minion, i);
            ring.Hero.LifeHeartController.RefillLife();           // the drain of a mage finds him all the same
            ring.Hero.Position = home;                           // whoever lunges at him shoves him, in the end against a wall
        }
        return attacks;

        void Count(AbstractEnemy enemy, int own)
        {
            counted.Add(enemy);
            enemy.StateMachine.OnStateDidChange += (machine, _) => attacks[own] += machine.CurrentState is IAttackStarterState ? 1 : 0;
        }
    }

    private static Type[] Herd(int slugs)
    {
        var herd = new Type[slugs];
        Array.Fill(herd, typeof(Enemy_Slug_Regular));
        return herd;
    }

    /// <summary>A slug lunges again every second.</summary>
    [Fact]
    public void Nobody_starves_beside_a_slug()
    {
        const int SECONDS = 150, LEAST = 3;
        List<string> starved = [];
        foreach (var species in sSpecies)
            if (CountAttacks(SECONDS, typeof(Enemy_Slug_Regular), species) is var both && (both[0] < LEAST || both[1] < LEAST && species != sDrainer)) starved.Add($"slug {both[0]}, {species.Name} {both[1]}");
        Assert.Empty(starved);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void Nobody_starves_in_a_crowd_with_slugs(int slugs)
    {
        Type[] crowd = [typeof(Enemy_VovOza_Melee_Small), typeof(Enemy_VovOza_Ranged_Regular), typeof(Enemy_VovOza_Melee_Big), .. Herd(slugs)];
        Assert.All(CountAttacks(120, crowd), attacks => Assert.InRange(attacks, 3, 20));
    }

    [Theory]
    [InlineData(1, 45, 50)]
    [InlineData(3, 65, 75)]
    public void Slugs_lunge_as_fast_as_they_can(int slugs, int least, int most)
    {
        int[] attacks = CountAttacks(120, Herd(slugs));
        Array.Sort(attacks);
        Assert.InRange(attacks.Sum(count => count), least, most);
        Assert.InRange(attacks[^1] - attacks[0], 0, 3);
    }
}
