using vorel.Corvane.CameraManagement;
using vorel.Corvane.Characters;

/// <summary>What the picture shows while the camera follows the hero. A fight or an arena hands its own to the camera, and takes it back.</summary>
public abstract class Framing
{
    protected const float MARGIN_WEST = 350, MARGIN_EAST = 250;          // units from fighters to the edge; the HUD lies in the west
    protected const float MARGIN_NORTH = 330, MARGIN_SOUTH = 150;        // in the north with their heads, and the HUD, too
    protected const float HERO_ROOM = 100;                               // units more on each side of him: he sees where he goes
    protected const float FOES_NORTH = 300;                              // units from the hero; so near, foes are never above the picture
    public const float THUMB_EAST = 400, THUMB_SOUTH = 260;              // units from the edge to what the right thumb leaves free, on its buttons

    /// <summary>While it isn't, the camera shows what it does on a walk.</summary>
    public virtual bool IsInForce => true;

    /// <param name="ahead">The hero's place, moved to where he looks.</param>
    /// <param name="shown">The middle of the picture until now.</param>
    /// <param name="half">Half of the ground that the camera shows, from west to east and from south to north; units.</param>
    /// <returns>The place to show, and the Z of the northernmost feet whose head must be seen, too.</returns>
    public abstract (Vector3 Place, float North) Find(ICameraFollowable hero, Vector3 ahead, Vector3 shown, Vector2 half);

    /// <summary>In the east and the south.</summary>
    protected static (float East, float South) MarginsOfThumb => LastInputOrigin.IsTouch() ? (THUMB_EAST, THUMB_SOUTH) : (MARGIN_EAST, MARGIN_SOUTH);

    /// <summary>Where the feet of somebody of the usual height would be, if his head were seen where that of this enemy is; Z.</summary>
    protected static float NorthOf(AbstractEnemy enemy, Vector3 place) => place.Z + MathF.Max(0, enemy.Height - GameCamera.HEADROOM);

    /// <summary>The middle if they leave no room between them.</summary>
    protected static float Between(float least, float most, float value) => least < most ? Math.Clamp(value, least, most) : (least + most) / 2;
}

/// <summary>
/// He is in the middle, and so is the way before him; what the companion points at is clear of the HUD. Who is hunted looks at his foes instead, also while he
/// runs from them, and those beside him are seen even if they stand north of the picture.
/// </summary>
public sealed class WalkFraming : Framing
{
    private const float NEAR = 550, FAR = 750;           // units from the hero; in between, foes count less and less, or the picture would jump
    private const float LEANS = 0.5f, LEANS_AT_MOST = 180;               // share of the way to them; units
    private static readonly Vector3 sUnderThumb = new(80, 0, -70);       // units: who plays with fingers sees so much more of where the right one lies
    private const float HINT_ROOM = 60;                  // units more on each side
    private const float BESIDE_HINT = 180, NORTH_OF_HINT = 260;          // units that this leaves from him to the edge
    private const float TURNS_WITHIN = 0.8f, AIMS_WITHIN = 0.2f;               // seconds

    // All this stays as it is while he aims with the mouse, or the aim would leave the pointer.
    private float mFoeInNorth, mFight, mHint;            // units from the hero; from 0 on a walk to 1 in a fight, and while the companion points at something
    private Vector3 mTowardsFoes, mTowardsHint;

    public override (Vector3 Place, float North) Find(ICameraFollowable hero, Vector3 ahead, Vector3 shown, Vector2 half)
    {
        var aside = LastInputOrigin.IsTouch() ? sUnderThumb : default;
        if (!hero.IsAimingWithPointer)
        {
            mFoeInNorth = FindFoeInNorth(hero.Position);
            LookAtFoes(hero.Position, hero.IsAiming || DialogManager.IsDialogHappening);
            LookAtHint(hero, ahead + aside, half);
        }
        var place = Vector3.Lerp(ahead + mTowardsHint * mHint, hero.Position + mTowardsFoes, mFight) + aside;
        float north = MathF.Max(place.Z, ahead.Z);       // whoever flees north sees where he runs
        if (MainCharacter.Instance.Alive()?.PersonBeside is { } person) north = MathF.Max(north, person.Object.Position.Z);
        return (place, MathF.Max(north, hero.Position.Z + mFoeInNorth));
    }

    /// <summary>Another framing was in force.</summary>
    public void Forget() => mFoeInNorth = mFight = mHint = 0;

    /// <param name="looksElsewhere">He aims with a stick or a thumb, and looks where he throws; or the player reads.</param>
    private void LookAtFoes(Vector3 hero, bool looksElsewhere)
    {
        var (sum, count) = (Vector3.Zero, 0f);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            if (!Fight.IsHunting(enemy)) continue;
            var away = (enemy.Position - hero).RemoveY();
            float counts = Math.Clamp((FAR - away.Length()) / (FAR - NEAR), 0, 1);
            (sum, count) = (sum + away * counts, count + counts);
        }
        if (count > 0) mTowardsFoes = sum / MathF.Max(1, count) * LEANS;
        if (mTowardsFoes.Length() > LEANS_AT_MOST) mTowardsFoes *= LEANS_AT_MOST / mTowardsFoes.Length();
        float step = Clock.FIXED_DELTA / (looksElsewhere ? AIMS_WITHIN : TURNS_WITHIN);
        mFight = Math.Clamp(looksElsewhere ? 0 : MathF.Min(1, count), mFight - step, mFight + step);
    }

    private void LookAtHint(ICameraFollowable hero, Vector3 ahead, Vector2 half)
    {
        var hint = MainCharacter.Instance.Alive()?.TinyFlyingFish.Alive()?.PointsAt;
        if (hint is { X: var x, Z: var z })
        {
            var (east, south) = MarginsOfThumb;
            float map = 2 * half.X * GameCamera.ShareUnderMap;
            float aside = Between(x + HINT_ROOM + east + map - half.X, x - HINT_ROOM - MARGIN_WEST + half.X, ahead.X) - ahead.X;
            float north = Between(z + MARGIN_NORTH - half.Y, z - south + half.Y, ahead.Z) - ahead.Z;
            float beside = LastInputOrigin.IsTouch() ? THUMB_EAST : BESIDE_HINT;
            mTowardsHint = new(Lean(aside, half.X - beside, hero.Position.X - ahead.X), 0, Lean(north, half.Y - NORTH_OF_HINT, hero.Position.Z - ahead.Z));
        }
        float step = Clock.FIXED_DELTA / (hero.IsAiming ? AIMS_WITHIN : TURNS_WITHIN);
        mHint = Math.Clamp(hint is null || hero.IsAiming ? 0 : 1, mHint - step, mHint + step);
    }

    /// <summary>Who needs more has gone on, and sees less and less of it.</summary>
    /// <param name="most">With the hero in the middle of the picture.</param>
    /// <param name="hero">From the middle; he looks ahead of himself.</param>
    private static float Lean(float way, float most, float hero)
    {
        most += MathF.Sign(way) * hero;
        return MathF.CopySign(MathF.Min(MathF.Abs(way), MathF.Max(0, 2 * most - MathF.Abs(way))), way);
    }

    /// <summary>Less and less for one who goes away, or the picture would jump.</summary>
    private static float FindFoeInNorth(Vector3 hero)
    {
        float north = 0;
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            if (!Fight.IsHunting(enemy)) continue;
            var away = enemy.Position - hero;
            north = MathF.Max(north, away.Z - 2 * MathF.Max(0, MathF.Max(MathF.Abs(away.X), away.Z) - FOES_NORTH));
        }
        return north;
    }
}

/// <summary>Of a locked fight: the picture rests, and moves only as far as it must to keep the hero and all foes clear of its edges and of the HUD there. Who is too far away must wait.</summary>
public sealed class FightFraming : Framing
{
    private const float LEAST_MARGINS = 400;                             // units: of both sides together, when hero and foes stand far apart

    /// <summary>He may have got out of the room, over a gate for instance.</summary>
    public override bool IsInForce => Fight.IsLockedIn;

    public override (Vector3 Place, float North) Find(ICameraFollowable hero, Vector3 ahead, Vector3 shown, Vector2 half)
    {
        var (southWest, northEast) = FindFighters(hero, half);
        var (east, south) = MarginsOfThumb;
        float x = Between(northEast.X + east - half.X, southWest.X - MARGIN_WEST + half.X, shown.X);
        if (LastInputOrigin.IsTouch()) x = MathF.Max(x, hero.Position.X + HERO_ROOM + east - half.X);          // rather a foe at the far edge than the hero under the thumb that strikes
        float z = Between(northEast.Z + MARGIN_NORTH - half.Y, southWest.Z - south + half.Y, shown.Z);
        float north = Math.Clamp(z + half.Y - GameCamera.HEADROOM, northEast.Z, northEast.Z + MARGIN_NORTH - GameCamera.HEADROOM);       // with foes far in the north, the hero keeps his margin, too
        if (hero.IsAimingWithPointer) north = MathF.Max(north, MathF.Min(shown.Z, hero.Position.Z - MARGIN_SOUTH + half.Y) + half.Y - GameCamera.HEADROOM);       // until he walks out of it in the south
        return (new(x, 0, z), north);
    }

    /// <summary>The corners of the ground on which they stand. The foes don't count while he aims with the mouse.</summary>
    private static (Vector3 SouthWest, Vector3 NorthEast) FindFighters(ICameraFollowable hero, Vector2 half)
    {
        Vector3 here = hero.Position, heroRoom = new(HERO_ROOM, 0, HERO_ROOM);
        var reach = new Vector3(2 * half.X - LEAST_MARGINS, 0, 2 * half.Y - LEAST_MARGINS);
        var (southWest, northEast) = (here - heroRoom, here + heroRoom);
        if (hero.IsAimingWithPointer) return (southWest, northEast);
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
        {
            if (!Fight.IsHunting(enemy)) continue;
            var near = Vector3.Clamp(enemy.Position, here - reach, here + reach);
            (southWest, northEast) = (Vector3.Min(southWest, near), Vector3.Max(northEast, near with { Z = NorthOf(enemy, near) }));
        }
        return (southWest, northEast);
    }
}

/// <summary>The picture goes with the hero, and shows a boss beside him as far as both fit into it.</summary>
public sealed class BossFraming(SceneObject boss) : Framing
{
    private const float BOSS_ROOM = 150;                                 // units more on each side: bosses are broad
    private const float BOSS_NORTH = 600;                                // units from the hero: any further, and he would leave the picture

    public override (Vector3 Place, float North) Find(ICameraFollowable hero, Vector3 ahead, Vector3 shown, Vector2 half)
    {
        float x = boss ? Showing(boss.Position.X, half.X - BOSS_ROOM, ahead.X) : ahead.X;
        float north = boss.Alive()?.Find<AbstractEnemy>() is { } enemy ? MathF.Min(NorthOf(enemy, enemy.Position), hero.Position.Z + BOSS_NORTH) : ahead.Z;
        return (ahead with { X = Showing(hero.Position.X, half.X - HERO_ROOM, x) }, MathF.Max(MathF.Max(ahead.Z, north), hero.Position.Z + FOES_NORTH));
    }

    private static float Showing(float fighter, float half, float x) => MathF.Min(MathF.Max(x, fighter + MARGIN_EAST - half), fighter - MARGIN_WEST + half);
}
