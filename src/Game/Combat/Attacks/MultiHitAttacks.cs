using vorel.Corvane.Characters;

/// <summary>A projectile that flies through what it hits, and hurts it up to three times while they touch.</summary>
public abstract class AbstractMultiHitAttack : AbstractAttackProjectile
{
    private const float DAMAGE_INTERVAL = 0.1f, TIME_BETWEEN_SLASH_AUDIO = 0.5f; // seconds
    private const int NUMBER_MAX_OF_HITS = 3;

    private readonly Dictionary<IAttackReceiver, SchedulePayload> mAttackReceiverTakingDamage = [];

    protected override void OnAttackRun() => Timers.Every(TIME_BETWEEN_SLASH_AUDIO, () => AudioManager.Play(AudioID.Attack_Slash_Light_Weapon, Object.Position));

    protected override void InternalOnAttackTriggerEnterWhenNotEvaded(ColliderContainer container, Vector3 collisionPoint)
    {
        if (container.AttackReceiver.Alive() is not { } receiver || mAttackReceiverTakingDamage.ContainsKey(receiver)) return;
        int hits = 1;
        mAttackReceiverTakingDamage[receiver] = Timers.Every(DAMAGE_INTERVAL, () =>
        {
            if (hits++ < NUMBER_MAX_OF_HITS && Touches(receiver, container)) HitAgain(container, collisionPoint);
            else RemoveTakingDamage(receiver);
        });
    }

    private bool Touches(IAttackReceiver receiver, ColliderContainer container) =>
        container && receiver.Alive() is not null && !receiver.GetIsDestroyed() && TriggerCollider.Bounds.Intersects(container.Collider.Bounds);

    private void HitAgain(ColliderContainer container, Vector3 firstPoint)
    {
        VerifyDamage(container);
        PlayAudioHit(container, firstPoint);
    }

    private void RemoveTakingDamage(IAttackReceiver receiver)
    {
        if (mAttackReceiverTakingDamage.Remove(receiver, out var repetition)) repetition.Stop();
    }

    protected override void OnReturnedToPool()
    {
        base.OnReturnedToPool();
        mAttackReceiverTakingDamage.Clear();
    }
}

/// <summary>Saws break on this object and on all below it.</summary>
public sealed class LureSawDestroyer : Behaviour;

[PoolElementDescriptor("Prefabs/Attacks/Attack_Saw", 3)]
public class Attack_Saw : AbstractMultiHitAttack
{
    public override void OnAttackTriggerEnter(Collider other)
    {
        if (other.FindAbove<LureSawDestroyer>() is null)
        {
            base.OnAttackTriggerEnter(other);
            return;
        }
        ParticleRetriever.Emit(ParticleAlias.StoneHit, other.Object.Position);
        ParticleRetriever.Emit(ParticleAlias.VaseDestroy, Object.Position);
        Remove(false);
    }
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_DarkHookSaw", 8, MapRegion.DarkForest)]
public sealed class Attack_DarkHookSaw : Attack_Saw
{
    protected override bool EndsWithRoom => false;
}

/// <summary>Grows on a totem, harmless, until it is thrown. It breaks on props that stop projectiles.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_DavedShuriken", 10)]
public sealed class Attack_DavedShuriken : AbstractMultiHitAttack
{
    private const string SPAWN_ANIMATION_NAME = "Spawn_Small", ATTACK_GROWTH_ANIMATION_NAME = "Growth", ATTACK_RUN_ANIMATION_NAME = "Spin";

    private Animator mAnimator = null!;

    /// <summary>Seconds.</summary>
    public float AnimationGrowthLength => mAnimator.ClipLength(ATTACK_GROWTH_ANIMATION_NAME);

    protected override void OnAwake()
    {
        base.OnAwake();
        mAnimator = FindBelow<Animator>(inactiveToo: true)!;
    }

    protected override void OnEnabled() => mAnimator.Play(SPAWN_ANIMATION_NAME);

    protected override void InternalOnAttackConfigure(AttackDataPack dataPack) => TriggerCollider.Enabled = false;

    public void GrowthShuriken() => mAnimator.Play(ATTACK_GROWTH_ANIMATION_NAME);

    /// <summary>The rival, although a totem throws it.</summary>
    protected override Character? HitOwner => World.Find<AbstractEnemy_Daved>();

    public void ConfigureAndRun(AttackDataPack dataPack)
    {
        Configure(dataPack);
        Run();
    }

    protected override void OnAttackRun()
    {
        base.OnAttackRun();
        mAnimator.Play(ATTACK_RUN_ANIMATION_NAME);
        TriggerCollider.Enabled = true;
    }

    protected override void InternalOnAttackTriggerEnterWhenNotEvaded(ColliderContainer container, Vector3 collisionPoint)
    {
        base.InternalOnAttackTriggerEnterWhenNotEvaded(container, collisionPoint);
        if (container.Owner || container.AttackReceiver.Alive() is not { ShouldStopProjectiles: true }) return;
        ParticleRetriever.Emit(ParticleAlias.DavedShurikenDestroyed, Object.Position);
        Remove(false);
    }
}
