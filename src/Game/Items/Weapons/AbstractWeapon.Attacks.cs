using static AbstractAttackInfo;

// The three kinds of attack that the weapons' tables are made of. Lengths are units, durations seconds, sizes times that of the template.
public abstract partial class AbstractWeapon
{
    private const float SHOCKWAVE_DISTANCE_TO_PLAYER = 86;       // units
    private const float RING_DURATION = 0.25f;                   // seconds
    protected const string SHOCKWAVE_ANIMATION_NAME = "ShockwaveVudOver", SLASH_AREA_ANIMATION_NAME = "SlashAreaVudOver";

    /// <summary>How an attack sounds when it hits, and how many hits it counts for against props.</summary>
    protected readonly record struct Impact(AudioID Sound, int PropDamage)
    {
        /// <summary>Seconds that the whole game stands still when a character is hit.</summary>
        public float HitStop { get; init; }
    }

    protected static readonly Impact sLight = new(AudioID.Attack_Slash_Light_Weapon_Hit, 1), sMedium = new(AudioID.Attack_Slash_Medium_Weapon_Hit, 2),
        sHeavy = new(AudioID.Attack_Slash_Heavy_Weapon_Hit, 3), sHeavyFinish = sHeavy with { HitStop = 0.07f };

    protected static Impact Special(Impact impact, int propDamage = 5) => impact with { PropDamage = propDamage };

    /// <param name="push">The hero lunges this far, and whoever is hit is pushed as far.</param>
    private AttackInfo_MainCharWeapons Info(DazeTypes daze, int damage, float travel, float duration, float push, (float From, float To) size, Impact impact) => new(daze, GetInteractors())
    {
        BaseDamage = damage, BaseAttackTranslation = travel, AttackDuration = duration, OwnerTranslation = push,
        AttackInitialSize = size.From, AttackEndSize = size.To, AudioHit = impact.Sound, PropDamage = impact.PropDamage, HitStopDuration = impact.HitStop,
    };

    /// <summary>A wave that begins at a distance from the hero and travels on.</summary>
    protected (Type, AttackConfigurationMainCharacter) Slash<TState>(DazeTypes daze, int damage, float travel, float distance, float push, float size, Impact impact, float duration = 0.2f)
    {
        var info = Info(daze, damage, travel, duration, push, (size, 1), impact);
        info.DistanceOfOwner = distance;
        return (typeof(TState), new(typeof(Attack_Slash), info));
    }

    /// <summary>A ring on the ground, where the weapon comes down: left or right of the hero.</summary>
    protected (Type, AttackConfigurationMainCharacter) Shockwave<TState, TAttack>(int damage, float push, (float From, float To) size, Impact impact) where TAttack : AbstractAttack =>
        (typeof(TState), new(typeof(TAttack), Info(DazeTypes.Knockdown, damage, 0, RING_DURATION, push, size, impact), SetShockwavePosition, GetShockwaveAttackDatapack));

    private static Vector3 SetShockwavePosition(Vector3 position, Vector3 direction, SceneObject owner) =>
        owner.Position + Vector3.UnitX * (direction.X >= 0 ? SHOCKWAVE_DISTANCE_TO_PLAYER : -SHOCKWAVE_DISTANCE_TO_PLAYER);

    private AttackDataPack GetShockwaveAttackDatapack(AttackInfo_MainCharWeapons info, Vector3 position, Vector3 direction, SceneObject owner, int layer) =>
        new AttackDataPack_Shockwave(info, position, direction, owner, layer, null, SpriteColor, GreenChannel, BlueChannel, SHOCKWAVE_ANIMATION_NAME, AudioID.Attack_ShockwaveImpact);

    /// <summary>A ring around the hero, at the height of the weapon.</summary>
    protected (Type, AttackConfigurationMainCharacter) Area<TState>(DazeTypes daze, int damage, float travel, float push, (float From, float To) size, Impact impact, string clip,
        float duration = RING_DURATION) =>
        (typeof(TState), new(typeof(Attack_SlashArea), Info(daze, damage, travel, duration, push, size, impact), SetSlashAreaPosition,
            (info, position, direction, owner, layer) => new AttackDataPack_AreaAttack(info, position, direction, owner, layer, null, SpriteColor, GreenChannel, BlueChannel, clip)));

    private static Vector3 SetSlashAreaPosition(Vector3 exit, Vector3 direction, SceneObject owner) => new(owner.Position.X, exit.Y, owner.Position.Z + exit.Y + 1);
}
