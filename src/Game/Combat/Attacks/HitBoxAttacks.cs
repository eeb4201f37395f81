using vorel.Corvane.Characters;

// Attacks without a picture of their own: what hurts is their owner.

/// <summary>Carried by its owner. The position in its data pack counts from there.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_ImmovableInvisible", 5)]
public class Attack_ImmovableInvisible : AbstractAttack
{
    public override AttackType AttackType => AttackType.Melee;

    protected sealed override void OnAttackConfigure(AttackDataPack dataPack)
    {
        Object.SetParent(dataPack.AttackOwner);
        Object.LocalPosition = dataPack.Position;
        InternalOnAttackConfigure(dataPack);
    }

    protected virtual void InternalOnAttackConfigure(AttackDataPack dataPack) { }
}

/// <summary>Reaches beyond the hero's feet on all sides, though it isn't centred on him: barrels must break before they stop him.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_Roll", 1)]
public sealed class Attack_Roll : Attack_ImmovableInvisible;

[PoolElementDescriptor("Prefabs/Attacks/Attack_BatCharge", 5)]
public sealed class Attack_BatCharge : Attack_ImmovableInvisible
{
    protected override void InternalOnAttackConfigure(AttackDataPack dataPack) => Object.Rotation = Quaternion.Identity;

    protected override void OnFixedUpdate() => Object.LocalPosition = default;
}

/// <summary>Hurts whoever stands right at the mouth of a blowpipe, behind the place where its dart begins.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_ImmovableInvisible_TurretBlowpipeDmg", 5, MapRegion.Tropical)]
public sealed class Attack_ImmovableInvisible_TurretBlowpipeDmg : Attack_ImmovableInvisible
{
    public Attack_Projectile_Spike? CorrespondentProjectileAttack { get; private set; }

    protected override void InternalOnAttackConfigure(AttackDataPack dataPack) =>
        CorrespondentProjectileAttack = (dataPack as AttackDataPack_TurretBlowpipeDmg)?.CorrespondentProjectileAttack;
}

/// <summary>An electric field, which also runs up the line of a hook that touches it.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_Shock", 5, MapRegion.DarkForest)]
public class Attack_Shock : Attack_ImmovableInvisible, IAttack_DamageToHook
{
    private SoundHandle mAudioShock;

    protected override void OnAttackRun() => mAudioShock = AudioManager.Play(AudioID.Attack_Shock, Object);

    protected override void OnReturnedToPool() => mAudioShock.Stop(AudioManager.STOP_FADE_OUT_LENGHT);

    public void OnHitByAttackThroughHook(Character damaged)
    {
        if (!Owner || PoolManager.Instance.PopWithoutPoolElement<FishingEletricDamage>() is not { } line) return;
        float height = Owner.FindAbove<Character>() is { } character ? character.Bounds.Center.Y : 0;
        var from = damaged.Find<MainCharacter>() is { } hero ? hero.FishingRod.Caster.ExitPoint : damaged.Object;
        line.StartLineEffect(from, Owner, extraPositionToDestiny: new(0, height, 0));
    }
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_LargeShock", 1, MapRegion.DarkForest)]
public sealed class Attack_LargeShock : Attack_Shock;

[PoolElementDescriptor("Prefabs/Attacks/Attack_ShieldShock", 2, MapRegion.Tropical)]
public sealed class Attack_ShieldShock : Attack_Shock
{
    protected override void OnAttackRun() { }            // silent
}

/// <summary>A box as large as its data pack says; with a plain pack, as its template does.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_BoxCollider", 8)]
public class Attack_BoxCollider : AbstractAttack
{
    private Vector3 mOwnCenter, mOwnSize;

    public override AttackType AttackType => AttackType.Melee;

    protected override void OnAwake()
    {
        if (TriggerCollider is BoxCollider box) (mOwnCenter, mOwnSize) = (box.Center, box.Size);
    }

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        if (TriggerCollider is not BoxCollider box) return;
        (box.Center, box.Size) = dataPack is AttackDataPack_BoxCollider pack ? (pack.Center * pack.Multiplier, pack.Size * pack.Multiplier) : (mOwnCenter, mOwnSize);
    }
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_Superman", 2, MapRegion.Desert)]
public sealed class Attack_Superman : Attack_BoxCollider
{
    protected override void OnAttackConfigure(AttackDataPack dataPack) { }       // always the template's box
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_ThornedCrystal", 8, MapRegion.Desert)]
public sealed class Attack_ThornedCrystal : Attack_BoxCollider
{
    private bool mFollowOwner;

    public void SetFollowOwner(bool value) => mFollowOwner = value;

    protected override void OnFixedUpdate()
    {
        if (mFollowOwner && Owner) Object.Position = Owner.Position;
    }

    protected override void OnReturnedToPool() => mFollowOwner = false;
}

/// <summary>The whole box hurts; the bolts in it only show that.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_ThunderStrike", 8, MapRegion.Tropical)]
public sealed class Attack_ThunderStrike : Attack_BoxCollider
{
    private const float TIME_BETWEEN_BOLTS = 0.2f;       // seconds
    private const int NUMBER_OF_BOLTS = 3, MAX_ATTEMPTS_FIND_VALID_POSITION = 5;

    private float mElapsedTime;                          // seconds since the last bolts

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        mElapsedTime = TIME_BETWEEN_BOLTS;
        base.OnAttackConfigure(dataPack);
    }

    protected override void OnAttackRun() => AudioManager.Play(AudioID.Boss_Tropical_Shaman_AttackThunderStrike, Object.Position);

    protected override void OnFixedUpdate()
    {
        mElapsedTime += Clock.FIXED_DELTA;
        if (mElapsedTime < TIME_BETWEEN_BOLTS) return;
        mElapsedTime = 0;
        for (int i = 0; i < NUMBER_OF_BOLTS; i++)
            if (FindBoltPosition() is { } position) ParticleRetriever.Emit(ParticleAlias.Thunderbolt, position);
    }

    /// <summary>On ground that one can walk on.</summary>
    private Vector3? FindBoltPosition()
    {
        var reach = TriggerCollider.Bounds.Extents;
        for (int i = 0; i < MAX_ATTEMPTS_FIND_VALID_POSITION; i++)
        {
            var position = Object.Position + new Vector3(RandomSource.Range(-reach.X, reach.X), 0, RandomSource.Range(-reach.Z, reach.Z));
            if (!OwnerAsCharacter || !OwnerAsCharacter.NavigationAgent || OwnerAsCharacter.VerifyPathIsValid(position) != PathStatus.Invalid) return position;
        }
        return null;
    }
}
