using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Enemies;

/// <summary>Several enemies around a hero who stands as still as a rock: everybody gets a turn.</summary>
public sealed class TurnTests
{
    private static readonly Type[] sSpecies =
    [
        typeof(Enemy_Slug_Regular), typeof(Enemy_VovOza_Melee_Small), typeof(Enemy_VovOza_Ranged_Regular), typeof(Enemy_VovOza_Melee_Big), typeof(Enemy_VovOza_Shaman_Summon),
        typeof(Enemy_Bat_Regular), typeof(Enemy_Bat_Blind), typeof(Enemy_Crab_Small), typeof(Enemy_Shark_Anchor), typeof(Enemy_Zombie_Melee_Shield), typeof(Enemy_Zombie_Ranged_BombFlower),
        typeof(Enemy_Zombie_Mage_Desert),
    ];

    /// <summary>How often each of them attacks, with whom it has summoned: they share its turns.</summary>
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
            foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
                if (enemy.Summoner.Alive() is { } summoner && !counted.Contains(enemy)) Count(enemy, placed.IndexOf(summoner));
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

    [Fact]
    public void Nobody_starves_beside_another_species()
    {
        const int SECONDS = 150;
        int[] alone = Array.ConvertAll(sSpecies, one => CountAttacks(SECONDS, one)[0]);
        List<string> starved = [];
        for (int i = 0; i < sSpecies.Length; i++)
            for (int j = i + 1; j < sSpecies.Length; j++)
                if (CountAttacks(SECONDS, sSpecies[i], sSpecies[j]) is var both && (both[0] * 3 < alone[i] || both[1] * 3 < alone[j]))
                    starved.Add($"{sSpecies[i].Name} {both[0]} (alone {alone[i]}), {sSpecies[j].Name} {both[1]} (alone {alone[j]})");
        Assert.Empty(starved);
    }

    [Fact]
    public void In_a_crowd_each_small_one_attacks_about_as_often_as_the_others()
    {
        int[] attacks = CountAttacks(60, typeof(Enemy_Slug_Regular), typeof(Enemy_VovOza_Melee_Small), typeof(Enemy_VovOza_Ranged_Regular), typeof(Enemy_Slug_Regular));
        Array.Sort(attacks);
        Assert.InRange(attacks[^1] - attacks[0], 0, 3);
        Assert.InRange(attacks[0], 2, 5);                        // the pause after each blow holds for all of them
    }

    [Fact]
    public void A_mixed_crowd_wastes_no_turn()
    {
        int[] attacks = CountAttacks(120, typeof(Enemy_VovOza_Melee_Small), typeof(Enemy_VovOza_Melee_Small), typeof(Enemy_Slug_Regular), typeof(Enemy_VovOza_Ranged_Regular));
        Assert.InRange(attacks.Sum(one => one), 27, 40);         // 23 when the next in line still circles the hero
    }

    [Fact]
    public void One_alone_takes_its_time() => Assert.InRange(CountAttacks(150, typeof(Enemy_Zombie_Melee_Shield))[0], 15, 25);         // 30 when it is called for its turn

    [Fact]
    public void Who_waits_for_its_turn_off_screen_stays_in_the_fight()
    {
        using var ring = new Ring();
        var holder = ring.Place<Enemy_VovOza_Melee_Small>(400);
        var next = ring.Place<Enemy_VovOza_Melee_Small>(450, 100);
        ring.RunUntil<GenericEnemyState_Aggressive>(holder);
        ring.RunUntil<GenericEnemyState_Surrounding>(next);
        GameCamera.Instance!.Detach();
        GameCamera.Instance.Position += new Vector3(5000, 0, 0);
        bool hasGivenUp = false;
        next.StateMachine.OnStateDidChange += (machine, _) => hasGivenUp |= machine.CurrentState is GenericEnemyState_Idle;
        ring.Game.Run(5);
        Assert.False(hasGivenUp);
    }
}
