using vorel.Corvane.Characters;

/// <summary>Where one attack begins, whose it is, and how it looks. Families of attacks add what else they must know.</summary>
/// <param name="direction">On the ground, of length 1.</param>
/// <param name="attackLayer">Decides whom it can hit: one of <see cref="NewConstants.LayerNumbers"/>.</param>
public class AttackDataPack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer)
{
    /// <summary>In the colours of a weapon.</summary>
    public AttackDataPack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
        IReadOnlyList<Sprite>? spriteList, Color spriteColor, Color greenChannel, Color blueChannel) : this(atkInfo, position, direction, attackOwner, attackLayer) =>
        (SpriteList, SpriteColor, GreenChannel, BlueChannel) = (spriteList, spriteColor, greenChannel, blueChannel);

    public AbstractAttackInfo AtkInfo { get; } = atkInfo;
    public Vector3 Position { get; } = position;
    public Vector3 Direction { get; } = direction;
    public SceneObject? AttackOwner { get; } = attackOwner;
    public int AttackLayer { get; } = attackLayer;
    /// <summary>Seconds; as long as its info says, unless this attack has a duration of its own.</summary>
    public float Duration { get; init; } = atkInfo.AttackDuration;

    public IReadOnlyList<Sprite>? SpriteList { get; }

    // Those that are all zero leave the template's own.
    public Color SpriteColor { get; }
    public Color GreenChannel { get; }
    public Color BlueChannel { get; }

    /// <summary>For attacks that can't work with any other kind of pack.</summary>
    public T As<T>(AbstractAttack reader) where T : AttackDataPack =>
        this as T ?? throw new ArgumentException($"{reader.GetType().Name} was given an {GetType().Name}: create it with an {typeof(T).Name}");
}

// ---- waves

/// <param name="attackAnimationName">Clip of the wave, which also chooses its pictures when the pack has none.</param>
public class AttackDataPack_AreaAttack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    IReadOnlyList<Sprite>? spriteList, Color spriteColor, Color greenChannel, Color blueChannel, string attackAnimationName)
    : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer, spriteList, spriteColor, greenChannel, blueChannel)
{
    public AttackDataPack_AreaAttack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer, string attackAnimationName)
        : this(atkInfo, position, direction, attackOwner, attackLayer, null, default, default, default, attackAnimationName) { }

    public string AttackAnimationName { get; } = attackAnimationName;
}

public sealed class AttackDataPack_Shockwave(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    IReadOnlyList<Sprite>? spriteList, Color spriteColor, Color greenChannel, Color blueChannel, string attackAnimationName, AudioID attackAudioID)
    : AttackDataPack_AreaAttack(atkInfo, position, direction, attackOwner, attackLayer, spriteList, spriteColor, greenChannel, blueChannel, attackAnimationName)
{
    public AttackDataPack_Shockwave(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
        string attackAnimationName, AudioID attackAudioID)
        : this(atkInfo, position, direction, attackOwner, attackLayer, null, default, default, default, attackAnimationName, attackAudioID) { }

    public AudioID AttackAudioID { get; } = attackAudioID;
}

// ---- attacks that stay where they are

public sealed class AttackDataPack_Bomb(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    CustomCameraShake.Properties cameraShake) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public CustomCameraShake.Properties CameraShake { get; } = cameraShake;
}

/// <param name="multiplier">Scales center and size, axis by axis.</param>
public sealed class AttackDataPack_BoxCollider(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    Vector3 center, Vector3 size, Vector3 multiplier) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public Vector3 Center { get; } = center;
    public Vector3 Size { get; } = size;
    public Vector3 Multiplier { get; } = multiplier;
}

/// <param name="radiusCurve">Share of the largest radius over the cloud's life, both 0 to 1.</param>
/// <param name="maxRadius">Units.</param>
public sealed class AttackDatapack_MushroomPoison(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    Curve radiusCurve, float maxRadius) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public Curve RadiusCurve { get; } = radiusCurve;
    public float MaxRadius { get; } = maxRadius;
}

/// <param name="timer">Seconds until it strikes.</param>
public sealed class AttackDataPack_Timer(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer, float timer)
    : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public float Timer { get; } = timer;
}

/// <param name="distanceBetweenAttacks">Units.</param>
/// <param name="timeBetweenAttacks">Seconds.</param>
/// <param name="whoFollow">The row bends towards this character.</param>
public sealed class AttackDataPack_SequenceAttack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    float distanceBetweenAttacks, uint numberOfAttacks, float timeBetweenAttacks, Character? whoFollow) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public float DistanceBetweenAttacks { get; } = distanceBetweenAttacks;
    public uint NumberOfAttacks { get; } = numberOfAttacks;
    public float TimeBetweenAttacks { get; } = timeBetweenAttacks;
    public Character? WhoFollow { get; } = whoFollow;
}

// ---- turrets

public sealed class AttackDataPack_TurretBlowpipeDmg(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    Attack_Projectile_Spike? correspondentProjectileAttack) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public Attack_Projectile_Spike? CorrespondentProjectileAttack { get; } = correspondentProjectileAttack;
}

/// <param name="playAudioShot">Only one flame of a volley is heard.</param>
public sealed class AttackDataPack_TurretShot(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer, bool playAudioShot)
    : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public bool PlayAudioShot { get; } = playAudioShot;
}

// ---- throws

/// <param name="endPositionAttack">Where it lands.</param>
public class AttackDatapack_SimulatedMovementAttack(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    Vector3 endPositionAttack) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public Vector3 EndPositionAttack { get; } = endPositionAttack;
}

public class AttackDatapack_SimulatedMovementMushroomPoison(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    Vector3 endPositionAttack, Curve radiusCurve, float maxRadius) : AttackDatapack_SimulatedMovementAttack(atkInfo, position, direction, attackOwner, attackLayer, endPositionAttack)
{
    public Curve RadiusCurve { get; } = radiusCurve;
    public float MaxRadius { get; } = maxRadius;
}

/// <param name="speed">Units a second.</param>
/// <param name="minTime">Seconds that even the shortest throw takes.</param>
public sealed class AttackDatapack_SimulatedMovementDaved(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    Vector3 endPositionAttack, Curve radiusCurve, float maxRadius, float speed, float minTime)
    : AttackDatapack_SimulatedMovementMushroomPoison(atkInfo, position, direction, attackOwner, attackLayer, endPositionAttack, radiusCurve, maxRadius)
{
    public float Speed { get; } = speed;
    public float MinTime { get; } = minTime;
}

// ---- Diver

/// <param name="index">Which of a volley it is, from 0; the first comes more slowly.</param>
public sealed class AttackDataPack_AbyssalSword(AbstractAttackInfo atkInfo, Vector3 position, Vector3 direction, SceneObject? attackOwner, int attackLayer,
    IAbyssalSwordSummoner? abyssalSwordState, int index) : AttackDataPack(atkInfo, position, direction, attackOwner, attackLayer)
{
    public IAbyssalSwordSummoner? AbyssalSwordState { get; } = abyssalSwordState;
    public int Index { get; } = index;
}
