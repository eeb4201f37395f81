using vorel.Corvane.Props;

namespace vorel.Corvane.Characters;

/// <summary>What a blow of the hero would strike.</summary>
public sealed class BlowTargets(MainCharacter hero)
{
    private const float LEAST_REACH = 280, WIDTH = 170, HEIGHT = 140;        // units: a blow before him, with its lunge
    private const float TOUCHES = 220;                                       // units from middle to middle: large enemies reach as far
    private const float LEAST_COSINE = -0.2f;                                // of the angle that a blow turns: just behind his shoulder
    private const int LAYERS = 1 << NewConstants.LayerNumbers.ENEMY_COMBAT | 1 << NewConstants.LayerNumbers.SCENARIO_SCENE | 1 << NewConstants.LayerNumbers.TRAP_ATTACK_SCENE;

    private readonly Collider[] mStruck = new Collider[32];

    /// <summary>
    /// Keys know eight directions, too few for an enemy who stands half beside the hero. A blow with a key that would strike nothing turns to one
    /// that he could touch; one that is of any use goes where the player sent it. Without a key for a direction, it strikes whoever touches him.
    /// </summary>
    /// <param name="angle">Where the blow would go; radians.</param>
    /// <param name="isSteered">The player says where, or has just done so.</param>
    /// <returns>Whom it should strike instead; null if it is well aimed.</returns>
    public AbstractEnemy? FindFoe(float angle, bool isSteered, AttackInfo_MainCharWeapons blow)
    {
        var ahead = angle.Build3DDirection();
        if (StrikesAnything(angle, isSteered ? ReachOf(blow) : TOUCHES, onlyFoes: !isSteered)) return null;
        (float best, AbstractEnemy? foe) = (isSteered ? LEAST_COSINE : float.MinValue, null);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            var way = (enemy.Position - hero.Position).RemoveY();
            float cosine = Vector3.Dot(way.NormalizedIgnoringY(), ahead);
            if (way.Length() < TOUCHES && cosine > best && CanBeStruck(enemy)) (best, foe) = (cosine, enemy);
        }
        return foe;
    }

    public bool StrikesFoe(float angle, AttackInfo_MainCharWeapons blow) => StrikesAnything(angle, ReachOf(blow), onlyFoes: true);

    private static float ReachOf(AttackInfo_MainCharWeapons blow) => MathF.Max(LEAST_REACH, blow.DistanceOfOwner + blow.RealAttackTranslation + blow.OwnerTranslation);

    private bool StrikesAnything(float angle, float reach, bool onlyFoes)
    {
        var ahead = angle.Build3DDirection();
        var middle = hero.Position + ahead * (reach / 2) + Vector3.UnitY * (HEIGHT / 2);
        var blow = Shape.Box(middle, new(reach, HEIGHT, WIDTH), Quaternion.CreateFromAxisAngle(Vector3.UnitY, -angle));
        int count = hero.World.Physics.Overlap(blow, mStruck, LAYERS);
        for (int i = 0; i < count; i++)
            if (mStruck[i].Find<ColliderContainer>()?.AttackReceiver.Alive() is { } receiver && !(onlyFoes && receiver is BaseGroundProp) && CanBeStruck(receiver)) return true;
        return false;
    }

    private static bool CanBeStruck(IAttackReceiver receiver) => receiver switch
    {
        AbstractEnemy enemy => enemy.IsOpenToHits && !enemy.IsCurrentlyPassive && !enemy.IsIntentionallyHiding,
        BaseGroundProp prop => prop.IsWorthABlow,
        IGate or Gate_Dungeon_Arch => false,
        _ => !receiver.GetIsDestroyed(),
    };
}
