using vorel.Corvane.Props;

namespace vorel.Corvane.Characters;

/// <summary>What a blow of the hero would strike.</summary>
public sealed class BlowTargets(MainCharacter hero)
{
    private const float LEAST_REACH = 280, WIDTH = 170, HEIGHT = 140;        // units: a blow before him, with its lunge
    private const float SLASH = 70, RING = 280;                              // units that they reach from their middle
    private const float RIGHT_AHEAD = 40;                                    // units across: his feet
    private const float BEGINS_AHEAD = 40;                                   // units: whoever stands half behind him isn't struck
    public const float TOUCHES = 220;                                        // units from middle to middle: large enemies reach as far
    private const float TURNS_ROUND = 70;                                    // units by which somebody behind him must be nearer
    private const float AT_FEET = 110;                                       // units from his middle to the edge of a thing
    private const float HUNTS_WITHIN = 520;                                  // units
    private const float TOWARDS_PLACE = 0.94f;                                   // cosine
    private const float TALLEST = 500, BESIDE = 20;                          // units: height of a picture, and how far beside it one may point
    private const int LAYERS = 1 << NewConstants.LayerNumbers.ENEMY_COMBAT | 1 << NewConstants.LayerNumbers.SCENARIO_SCENE | 1 << NewConstants.LayerNumbers.TRAP_ATTACK_SCENE;

    private readonly Collider[] mStruck = new Collider[32];

    private enum Kind { Foe, Thing, Solid }

    /// <summary>Somebody, or something that a blow is of use for.</summary>
    /// <param name="angle">Where the blow would go; radians.</param>
    public bool Strikes(float angle, AttackInfo_MainCharWeapons blow, bool onlyFoes = false) =>
        StrikesAny(Kind.Foe, angle, ReachOf(blow)) || !onlyFoes && StrikesAny(Kind.Thing, angle, ReachOf(blow));

    /// <summary>A lever, a switch, a bomb: what a blow is of use for.</summary>
    /// <inheritdoc cref="Strikes"/>
    public bool StrikesThingAtFeet(float angle) => StrikesAny(Kind.Thing, angle, AT_FEET);

    /// <summary>Also a post or a gate, which only gives sparks.</summary>
    /// <param name="isRightAhead">Not if he stands beside it.</param>
    /// <inheritdoc cref="Strikes"/>
    public bool MeetsAnything(float angle, bool isRightAhead) => StrikesAny(Kind.Solid, angle, AT_FEET, isRightAhead ? RIGHT_AHEAD : WIDTH);

    /// <summary>The enemy within a reach, in units, whom a blow would have to turn least for.</summary>
    /// <param name="leastCosine">Of the angle that it may turn.</param>
    /// <inheritdoc cref="Strikes"/>
    public AbstractEnemy? FindBeside(float angle, float leastCosine, float reach)
    {
        var ahead = angle.Build3DDirection();
        (float best, AbstractEnemy? foe) = (leastCosine, null);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            var way = (enemy.Position - hero.Position).RemoveY();
            float cosine = Vector3.Dot(way.NormalizedIgnoringY(), ahead);
            if (DistanceOf(way) < reach && cosine > best && CanBeStruck(enemy)) (best, foe) = (cosine, enemy);
        }
        return foe;
    }

    /// <summary>On a line from him through the place, and not far off.</summary>
    public bool IsHunterTowards(Vector3 place)
    {
        var way = (place - hero.Position).NormalizedIgnoringY();
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            var away = (enemy.Position - hero.Position).RemoveY();
            if (away.Length() < HUNTS_WITHIN && Vector3.Dot(away.NormalizedIgnoringY(), way) > TOWARDS_PLACE && Fight.IsHunting(enemy)) return true;
        }
        return false;
    }

    /// <summary>The nearest enemy within a reach, in units. Nobody turns round for a few of them.</summary>
    /// <inheritdoc cref="Strikes"/>
    public AbstractEnemy? FindNearest(float angle, float reach)
    {
        (float best, AbstractEnemy? foe) = (float.MaxValue, null);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            var way = (enemy.Position - hero.Position).RemoveY();
            float distance = DistanceOf(way), counts = distance + (Vector3.Dot(way, angle.Build3DDirection()) < 0 ? TURNS_ROUND : 0);
            if (distance < reach && counts < best && CanBeStruck(enemy)) (best, foe) = (counts, enemy);
        }
        return foe;
    }

    /// <summary>
    /// Where to strike what the mouse points at; null if nothing is there or in reach. Pictures stand upright: a head is seen far north of that place.
    /// Bushes, totems and whoever can't be hurt now only count if the blow would strike no enemy.
    /// </summary>
    /// <param name="ground">Under the pointer.</param>
    /// <param name="angle">Where the blow would go; radians.</param>
    public Vector3? FindPointedAt(Vector3 ground, float angle, AttackInfo_MainCharWeapons blow)
    {
        bool strikesFoe = Strikes(angle, blow, onlyFoes: true);
        var below = Shape.Box(ground + new Vector3(0, HEIGHT / 2, -TALLEST / 2), new(2 * BESIDE, HEIGHT, TALLEST), Quaternion.Identity);
        int count = hero.World.Physics.Overlap(below, mStruck, LAYERS);
        (float nearest, Vector3? best) = (float.MaxValue, null);
        foreach (var collider in mStruck.AsSpan(0, count))
        {
            if (collider.Find<ColliderContainer>()?.AttackReceiver.Alive() is not { } receiver || collider.FindAbove<FigureTree>().Alive() is not { } drawing) continue;
            bool isWorthABlow = CanBeStruck(receiver);
            if (!isWorthABlow && (strikesFoe || receiver is not (BaseGroundProp or AbstractEnemy { IsIntentionallyHiding: false }) || receiver.GetIsDestroyed())) continue;
            var (min, middle, max) = (collider.Bounds.Min, collider.Bounds.Center, collider.Bounds.Max);
            float height = DistortedScaleSetter.HeightOf(drawing), north = ground.Z - drawing.Object.Position.Z;
            if (north > height + BESIDE || (Vector3.Clamp(hero.Position, min, max) - hero.Position).RemoveY().Length() > ReachOf(blow)) continue;
            float distance = MathF.Abs(ground.X - middle.X) + MathF.Abs(north - height / 2) + (isWorthABlow ? 0 : TALLEST);
            if (distance < nearest) (nearest, best) = (distance, middle);
        }
        return best;
    }

    /// <summary>For a blow, which reaches further south.</summary>
    private static float DistanceOf(Vector3 way) => way.Length() - Attack_Slash.HEADS * MathF.Max(0, -way.NormalizedIgnoringY().Z);

    /// <summary>Of the blow, or else of the next one.</summary>
    public float ReachOf(AttackInfo_MainCharWeapons blow)
    {
        float travels = blow.DistanceOfOwner + blow.RealAttackTranslation(hero);
        if (!blow.IsSpecial) return MathF.Max(LEAST_REACH, travels + blow.OwnerTranslation);
        return blow.DistanceOfOwner > 0 ? travels + SLASH : blow.OwnerTranslation + blow.AttackEndSize * RING;       // a slash is over before the long dash, a ring begins after it
    }

    private bool StrikesAny(Kind wanted, float angle, float reach, float width = WIDTH)
    {
        var ahead = angle.Build3DDirection();
        if (wanted == Kind.Foe) reach += Attack_Slash.HEADS * MathF.Max(0, -ahead.Z);
        var middle = hero.Position + ahead * ((BEGINS_AHEAD + reach) / 2) + Vector3.UnitY * (HEIGHT / 2);
        var blow = Shape.Box(middle, new(reach - BEGINS_AHEAD, HEIGHT, width), Quaternion.CreateFromAxisAngle(Vector3.UnitY, -angle));
        int count = hero.World.Physics.Overlap(blow, mStruck, LAYERS);
        for (int i = 0; i < count; i++)
        {
            if (mStruck[i].Find<ColliderContainer>()?.AttackReceiver.Alive() is not { } receiver) continue;
            bool isFoe = receiver is Character or Boss_Shield;
            if (wanted switch { Kind.Solid => receiver is not Character, Kind.Foe => isFoe && CanBeStruck(receiver), _ => !isFoe && CanBeStruck(receiver) }) return true;
        }
        return false;
    }

    private bool CanBeStruck(IAttackReceiver receiver) => receiver switch
    {
        AbstractEnemy enemy => enemy.IsWorthABlow && !AbstractAttack.IsLockedAway(hero, hero.Position, enemy),
        BaseGroundProp prop => prop.IsWorthABlow,
        IGate or Gate_Dungeon_Arch => false,
        _ => !receiver.GetIsDestroyed(),
    };
}
