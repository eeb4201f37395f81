namespace Corvane.Pilot;

/// <summary>Where the weapon is harmless, the bombs of the flowers are struck at the enemy, but not at one so near that the blast would reach the pilot.</summary>
internal sealed class BombTactic(Crew crew) : Tactic
{
    private const float BEHIND_THE_BOMB = 105, LINED_UP = 22, ROUND_THE_BOMB = 170, CLEAR_OF_THE_BLAST = 220;      // units

    public override Frames? Attack(SceneObject target)
    {
        if (!Sight.IsInChallenge || Sight.All<Challenge_WeaponWithoutDamage>() is []) return null;
        var bombs = Sight.InRoom<BombFlower_Bomb>().Where(bomb => !bomb.IsFake()).Select(bomb => bomb.Object)
            .Concat(Sight.InRoom<Puzzle_BombFlower>().Where(flower => !flower.IsFake()).Select(flower => flower.Object));
        var nearest = bombs.Where(bomb => Vector3.Distance(bomb.Position, target.Position) > CLEAR_OF_THE_BLAST)
            .MinBy(bomb => Sight.DistanceTo(bomb.Position) + Vector3.Distance(bomb.Position, target.Position));
        return nearest ? Serve(crew, nearest, target.Position) : crew.Walker.RunFrom(target.Position);
    }

    /// <summary>One move. A bomb flies straight away from the hero; one that he can't get behind, he hooks.</summary>
    public static Frames Serve(Crew crew, SceneObject bomb, Vector3 target)
    {
        var ahead = (target - bomb.Position).NormalizedIgnoringY();
        var stand = bomb.Position - ahead * BEHIND_THE_BOMB;
        if (Sight.DistanceTo(stand) < LINED_UP) return crew.Fighter.Blow(bomb.Position);
        if (!Sight.CanWalkTo(stand)) return crew.Angler.CastOrApproach(bomb);

        var way = Sight.WayTo(bomb.Position);
        bool isInTheWay = way.Length() < ROUND_THE_BOMB && Vector3.Dot(way, ahead) < 0;
        var aside = new Vector3(-ahead.Z, 0, ahead.X);
        bool walks = crew.Walker.SteerTowards(isInTheWay ? stand + aside * MathF.CopySign(ROUND_THE_BOMB, -Vector3.Dot(way, aside)) : stand);
        return walks ? [default] : crew.Fighter.Blow(bomb.Position);     // as near as he gets
    }
}
