using vorel.Corvane.Characters;

/// <summary>Flies until it meets something that stops projectiles, leaves its room, or its time is over.</summary>
public abstract class AbstractAttackProjectile : AbstractAttack
{
    [Content("turned about Z into the direction of flight, as seen from above; empty for what looks the same from all sides")] private SceneObject? _rotatableEmpty;

    private ColliderProjector? mColliderProjector;
    private SubAreaManager? mRooms;
    private SubArea? mArea;
    private TrailPayload mTrailPayload;

    public override AttackType AttackType => AttackType.Ranged;

    protected virtual TrailAlias? Trail => null;
    protected virtual SceneObject TrailParent => _rotatableEmpty.Alive() ?? Object;
    /// <summary>False for those of bosses that fly on beyond the room, and through a change of rooms.</summary>
    protected virtual bool EndsWithRoom => true;

    protected virtual void InternalOnAttackConfigure(AttackDataPack dataPack) { }
    protected virtual void InternalOnAttackRemoved() { }

    protected override void OnAwake() => mColliderProjector = FindBelow<ColliderProjector>(inactiveToo: true);

    protected sealed override void OnAttackConfigure(AttackDataPack dataPack)
    {
        mColliderProjector.Alive()?.RefreshLayer(dataPack.AttackLayer);
        InternalOnAttackConfigure(dataPack);
        if (_rotatableEmpty) _rotatableEmpty.LocalEulerAngles = new(0, 0, AttackDirections.Degrees(Direction));
        if (EndsWithRoom) WatchRoom();
        if (Trail is not { } trail) return;
        mTrailPayload = ParticleRetriever.GetTrailPayload(trail);
        mTrailPayload.TrailRenderer.Alive()?.PlayInChildren(TrailParent);
    }

    private void WatchRoom()
    {
        mRooms = SubAreaManager.Instance;
        if (!mRooms) return;
        mArea = mRooms.CurrentSubArea;
        mRooms.EventSubAreaDidChange += OnChangedArea;
    }

    private void OnChangedArea(SubAreaManager rooms, bool _) => Remove(false);

    private void ForgetRoom()
    {
        if (mRooms) mRooms.EventSubAreaDidChange -= OnChangedArea;
        (mRooms, mArea) = (null, null);
    }

    protected override void OnFixedUpdate()
    {
        if (mArea is not null && !mArea.Bounds.IntersectsXAndZOnly(TriggerCollider.Bounds)) Remove(false);
    }

    protected override void InternalOnAttackTriggerEnterWhenNotEvaded(ColliderContainer container, Vector3 collisionPoint)
    {
        if (container.AttackReceiver.Alive() is not { ShouldStopProjectiles: true }) return;
        PlayAudioHit(container, collisionPoint);
        Remove(false);
    }

    protected sealed override void OnAttackRemoved()
    {
        InternalOnAttackRemoved();
        AudioManager.Play(AudioID.TR_FIR_HIT, Object.Position);
    }

    protected override void OnReturnedToPool()
    {
        ForgetRoom();
        mTrailPayload.TrailRenderer.Alive()?.Clear();
        mTrailPayload.PoolElement.Alive()?.OnPoolElementActionFinished();
        mTrailPayload = default;
    }

    protected override void InternalOnDestroy() => ForgetRoom();
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_Projectile_VovOza", 8)]
public sealed class Attack_Projectile_VovOza : AbstractAttackProjectile;

[PoolElementDescriptor("Prefabs/Attacks/Attack_Projectile_ShamanShield", 5, MapRegion.Tropical)]
public sealed class Attack_Projectile_ShamanShield : AbstractAttackProjectile;

[PoolElementDescriptor("Prefabs/Attacks/Attack_Projectile_Spike", 10, MapRegion.Tropical)]
public sealed class Attack_Projectile_Spike : AbstractAttackProjectile
{
    protected override TrailAlias? Trail => TrailAlias.SpikeTrail;
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_Projectile_Knife", 8, MapRegion.DarkForest)]
public sealed class Attack_Knife : AbstractAttackProjectile
{
    private const float SPIN = 3.5f;                     // turns a second

    [Content("the knife")] private Spinner _knife = null!;

    protected override void InternalOnAttackConfigure(AttackDataPack dataPack)
    {
        bool isRightOfHero = MainCharacter.Instance.Alive() is { } hero && Object.Position.X > hero.Position.X;
        _knife.Object.LocalScale = new(1, isRightOfHero ? 1 : -1, 1);
        _knife.TurnsPerSecond = isRightOfHero ? -SPIN : SPIN;
    }
}

/// <summary>Flies at its own speed, whatever its attack info says, and steers towards the hero.</summary>
public abstract class AbstractHomingProjectile : AbstractAttackProjectile
{
    private const float DIRECTION_UPDATE_TIME = 0.2f, SHADOW_FADE_TIME = 0.5f;   // seconds
    private const float AIM_HEIGHT = 55;                 // units above the hero's feet

    private ShadowWithFade mShadow = null!;
    private AbstractCodeAnimation? mShadowFade;

    /// <summary>Units a second.</summary>
    protected abstract float ProjectileSpeed { get; }

    /// <summary>Share of the way from its direction to the hero's, at each update.</summary>
    protected abstract float Steering(Vector3 towardsHero);

    protected override void OnAwake()
    {
        base.OnAwake();
        mShadow = FindBelow<ShadowWithFade>()!;
    }

    protected override void InternalOnAttackConfigure(AttackDataPack dataPack) => mShadow.SetAlpha(0);

    protected override void OnAttackRun()
    {
        Timers.Every(DIRECTION_UPDATE_TIME, Steer);
        mShadowFade = mShadow.Fade(AbstractFadeView.Mode.FadeIn, SHADOW_FADE_TIME);
    }

    private void Steer()
    {
        if (MainCharacter.Instance.Alive() is not { } hero) return;
        var way = hero.Position + new Vector3(0, AIM_HEIGHT, 0) - Object.Position;
        var towardsHero = way.NormalizedIgnoringY();
        Direction = Vector3.Lerp(Direction, towardsHero, Steering(towardsHero)) with { Y = way == default ? 0 : Vector3.Normalize(way).Y };
    }

    protected override void Travel()
    {
        Object.Position += Direction * (ProjectileSpeed * Clock.FIXED_DELTA);
        AdvanceClock();
    }

    protected override void OnReturnedToPool()
    {
        base.OnReturnedToPool();
        mShadow.StopFade(mShadowFade);
        mShadowFade = null;
    }
}

/// <summary>The pearl of Diver's hand. Once it has passed the hero it flies straight on.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_Projectile_BossBronnsHand", 4, MapRegion.Desert)]
public sealed class Attack_Projectile_Boss_BronnsHand : AbstractHomingProjectile
{
    protected override float ProjectileSpeed => 600;
    protected override bool EndsWithRoom => false;

    protected override float Steering(Vector3 towardsHero) => Direction == default || towardsHero == default || Vector3.Dot(Direction, towardsHero) > 0 ? 0.3f : 0;
}

/// <summary>Explodes however it ends, as long as its caster lives.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_Projectile_LobsterMage", 4, MapRegion.Desert)]
public sealed class Attack_Projectile_LobsterMage : AbstractHomingProjectile
{
    private SoundHandle mAudioSpellTravel;

    protected override float ProjectileSpeed => 250;

    protected override float Steering(Vector3 towardsHero) => 0.5f;

    protected override void OnAttackRun()
    {
        base.OnAttackRun();
        mAudioSpellTravel = AudioManager.Play(AudioID.Enemies_Desert_Lobster_Mage_SpellCastLoop, Object);
    }

    protected override void InternalOnAttackRemoved()
    {
        if (!IsAttackRunning || !OwnerAsCharacter || OwnerAsCharacter.IsDead) return;
        var blast = new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackDuration = 0.3f };
        AudioManager.Play(AudioID.Attack_Magic_Explosion, Object.Position);
        Create<Attack_BombExplosion>(
            new AttackDataPack_Bomb(blast, Object.Position, default, Owner, NewConstants.LayerNumbers.ENEMY_ATTACK, CustomCameraShake.Properties.EXPLOSION_SHAKE));
    }

    protected override void OnReturnedToPool()
    {
        base.OnReturnedToPool();
        mAudioSpellTravel.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
    }
}

/// <summary>Deals no damage: it shuts the hero into a crystal.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_Projectile_CompanionCrystal", 6, MapRegion.Desert)]
public sealed class Attack_Projectile_CompanionCrystal : AbstractAttackProjectile
{
    private const float TIME_TO_REACH_TARGET_Y = 1;      // seconds
    private const float TARGET_Y = 55;                   // units

    private static readonly Vector3 sInFront = new(0, 0, -5);

    private float mElapsedTime, mInitialY;

    protected override bool EndsWithRoom => false;

    protected override void InternalOnAttackConfigure(AttackDataPack dataPack) => (mElapsedTime, mInitialY) = (0, Object.Position.Y);

    protected override void OnFixedUpdate()
    {
        mElapsedTime += Clock.FIXED_DELTA;
        Object.Position = Object.Position with { Y = float.Lerp(mInitialY, TARGET_Y, MathF.Min(1, mElapsedTime / TIME_TO_REACH_TARGET_Y)) };
    }

    public override void OnAttackTriggerEnter(Collider other)
    {
        if (other.Find<ColliderContainer>() is not { Owner: MainCharacter { IsImmobilized: false, IsInvulnerable: false } hero } container) return;
        SpawnerManager.SpawnProp<Puzzle_TrappingCrystal>(hero.Position + sInFront)?.Initialize(container);
        Remove(false);
    }
}

/// <summary>Turns a picture about its Z axis, against the clock.</summary>
public sealed class Spinner : PausableBehaviour
{
    private Quaternion mRest;
    private float mTurns;

    [Content("negative turns with the clock")] public float TurnsPerSecond { get; set; }

    protected override void OnCreated() => mRest = Object.LocalRotation;

    // Late, so that it wins over a clip that poses the same part; at rest it leaves the part to the clip.
    protected override void OnLateFrame()
    {
        if (IsPaused || TurnsPerSecond == 0 && mTurns == 0) return;
        mTurns = TurnsPerSecond == 0 ? 0 : (mTurns + TurnsPerSecond * Clock.Delta) % 1;
        Object.LocalRotation = mRest * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, mTurns * MathF.Tau);
    }
}

/// <summary>Keeps the shadow of something that flies on the ground below it.</summary>
public sealed class ShadowOnGround : Behaviour
{
    protected override void OnLateFrame() => Object.Position = Object.Position.RemoveY();
}
