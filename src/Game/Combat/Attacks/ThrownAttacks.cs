using vorel.Utils.Animations;

/// <summary>Flies in an arc to a marked spot, harmless on its way, and explodes there. The flight begins when it is configured.</summary>
public abstract class AbstractThrowableAttack : AbstractAttack
{
    private const float GRAVITY = 2000;                  // units a second, each second
    private const float SPIN = 2;                        // turns a second
    private const float EXPLOSION_DURATION = 0.25f;      // seconds

    [Content("what flies, with the trigger below it")] private SceneObject _projectile = null!;
    [Content("its picture")] private Spinner _potion = null!;
    [Content("its shadow")] private SceneObject _shadow = null!;

    private Vector3 mProjectileInitialLocalPosition;
    private ArcFlight? mFlight;

    public override AttackType AttackType => AttackType.Ranged;
    public SceneObject Projectile => _projectile;
    protected AttackDatapack_SimulatedMovementAttack Pack { get; private set; } = null!;

    /// <summary>Units a second.</summary>
    protected virtual float XZ_SPEED => 500;
    /// <summary>Seconds that even the shortest throw takes, so that one can get away.</summary>
    protected virtual float MIN_TIME_MUinXZ => 1;
    protected abstract AudioID GetAudioID_Explosion();

    protected override void OnAwake() => mProjectileInitialLocalPosition = _projectile.LocalPosition;

    public void ResetToInitialState()
    {
        TriggerCollider.Enabled = false;
        _potion.Object.Active = _shadow.Active = true;
        _potion.TurnsPerSecond = 0;
        _projectile.LocalPosition = mProjectileInitialLocalPosition;
    }

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        Aim(dataPack);
        Throw();
    }

    protected void Aim(AttackDataPack dataPack)
    {
        Pack = dataPack.As<AttackDatapack_SimulatedMovementAttack>(this);
        ResetToInitialState();
        mFlight = new(_projectile, _projectile, Pack.EndPositionAttack, XZ_SPEED, MIN_TIME_MUinXZ, GRAVITY);
        mFlight.ShowMarker(AttackInfo.AttackInitialSize);
    }

    protected void Throw()
    {
        mFlight!.Start(Land);
        _potion.TurnsPerSecond = Object.Position.X > Pack.EndPositionAttack.X ? SPIN : -SPIN;
    }

    private void Land()
    {
        AudioManager.Play(GetAudioID_Explosion(), _projectile.Position);
        HandleMovementInXZFinished();
    }

    /// <summary>It has landed.</summary>
    protected virtual void HandleMovementInXZFinished()
    {
        TriggerCollider.Enabled = true;
        _potion.Object.Active = _shadow.Active = false;
        Attack_BombExplosion.ShowBlastOnGround(_projectile.Position, AttackInfo.AttackInitialSize);
        Timers.After(EXPLOSION_DURATION, () => Remove(true));
    }

    protected override void OnReturnedToPool()
    {
        mFlight?.Cancel();
        Pack = null!;
    }

    protected override void InternalOnDestroy() => mFlight?.Cancel();
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_ExplosivePotion", 5, MapRegion.Tropical)]
public sealed class Attack_ExplosivePotion : AbstractThrowableAttack
{
    protected override AudioID GetAudioID_Explosion() => AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_PotionExplosion;
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_ExplosivePotionShark", 5, MapRegion.DarkForest)]
public sealed class Attack_ExplosivePotionShark : AbstractThrowableAttack
{
    protected override AudioID GetAudioID_Explosion() => AudioID.Attack_Explosion;
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_ExplosiveZombieRanged", 5, MapRegion.Swamp)]
public sealed class Attack_ExplosiveZombieRanged : AbstractThrowableAttack
{
    protected override AudioID GetAudioID_Explosion() => AudioID.Attack_Explosion;
}

/// <summary>Is conjured up first, and flies only when it is run.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_DarkHookExplosivePotion", 6, MapRegion.DarkForest)]
public sealed class Attack_DarkHookExplosivePotion : AbstractThrowableAttack
{
    private readonly GameobjectAbsoluteScaleAnimation mAppearing = new([0.3f, 0.5f], [new Vector3(2), Vector3.One], new Vector3(0.5f), loop: false);

    protected override AudioID GetAudioID_Explosion() => AudioID.Attack_Explosion;

    public void SetInitialPositionAndAnimate(Vector3 position)
    {
        ResetToInitialState();
        Object.Position = position;
        CodeAnimationManager.Instance.ActivateAnimation(mAppearing, [Object]);
    }

    public void ConfigureAndRun(AttackDatapack_SimulatedMovementAttack dataPack)
    {
        Configure(dataPack);
        Run();
    }

    protected override void OnAttackConfigure(AttackDataPack dataPack) => Aim(dataPack);

    protected override void OnAttackRun() => Throw();
}

/// <summary>Doesn't explode: it leaves a cloud of poison where it lands.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_ExplosiveMushroomPoison", 3, MapRegion.DarkForest)]
public class Attack_ExplosiveMushroomPoison : AbstractThrowableAttack
{
    protected virtual Type CloudType => typeof(Attack_MushroomPoison);

    protected override AudioID GetAudioID_Explosion() => AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_PotionExplosion;

    protected override void HandleMovementInXZFinished()
    {
        var pack = Pack.As<AttackDatapack_SimulatedMovementMushroomPoison>(this);
        var cloud = new AttackDatapack_MushroomPoison(AttackInfo, pack.EndPositionAttack, default, Owner, NewConstants.LayerNumbers.TRAP_ATTACK, pack.RadiusCurve, pack.MaxRadius)
        {
            Duration = Attack_MushroomPoison.NaturalDuration,
        };
        Remove(true);
        Create(cloud, CloudType);
    }
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_DavedPoisonBomb", 3)]
public sealed class Attack_DavedPoisonBomb : Attack_ExplosiveMushroomPoison
{
    protected override Type CloudType => typeof(Attack_DavedPoison);
    protected override float XZ_SPEED => (Pack as AttackDatapack_SimulatedMovementDaved)?.Speed ?? base.XZ_SPEED;
    protected override float MIN_TIME_MUinXZ => (Pack as AttackDatapack_SimulatedMovementDaved)?.MinTime ?? base.MIN_TIME_MUinXZ;
}

/// <summary>Doesn't explode: it plants a totem where it lands.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_DavedCapsule", 10)]
public sealed class Attack_DavedCapsule : AbstractThrowableAttack
{
    protected override AudioID GetAudioID_Explosion() => AudioID.Enemies_TropicalForest_VovOza_ShamanSummoner_PotionExplosion;

    protected override void HandleMovementInXZFinished()
    {
        var (owner, place) = (OwnerAsCharacter.Alive() as ITotemOwner, Pack.EndPositionAttack);
        Remove(true);
        if (SpawnerManager.SpawnProp<Puzzle_DavedTotem>(place) is not { } totem) return;
        totem.RefreshAttackInfoTier(AttackInfo.TierType);
        owner?.OnTotemSummoned(totem);
        ParticleRetriever.Emit(ParticleAlias.DavedTotemSpawnSmoke, place);
    }
}
