// Attacks that strike at one spot, from the sky or out of the ground, and hurt for a moment.

[PoolElementDescriptor("Prefabs/Attacks/Attack_BombExplosion", 2)]
public sealed class Attack_BombExplosion : AbstractAttack
{
    private const float PARTICLE_Y_OFFSET = 22;          // units

    private CustomCameraShake.Properties mShake = null!;

    public override AttackType AttackType => AttackType.Ranged;

    protected override void OnAttackConfigure(AttackDataPack dataPack) => mShake = dataPack.As<AttackDataPack_Bomb>(this).CameraShake;

    protected override void OnAttackRun()
    {
        GameCamera.Instance.Alive()?.CameraShake.StartShake(mShake);
        ShowBlast(Object.Position, AttackInfo.AttackInitialSize);
    }

    /// <summary>The picture of an explosion just above the ground, for all attacks that end in one.</summary>
    public static void ShowBlastOnGround(Vector3 position, float size) => ShowBlast(position with { Y = PARTICLE_Y_OFFSET }, size);

    private static void ShowBlast(Vector3 position, float size)
    {
        if (ParticleRetriever.Emit(ParticleAlias.ExplosivePotionExplosion, position) is { } blast) blast.Object.LocalScale = new(size);
    }
}

/// <summary>Marks its spot, and strikes when the timer of its data pack has run out, whatever duration its attack info has.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_LightningStorm", 5, MapRegion.Tropical)]
public sealed class Attack_LightningStorm : AbstractAttack
{
    private const float BOLT_DURATION = 0.1f;            // seconds

    private AttackAim? mAttackAim;
    private ParticleEmitter? mPreTinyThunderParticle;

    public override AttackType AttackType => AttackType.Ranged;

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        float timer = dataPack.As<AttackDataPack_Timer>(this).Timer;
        Duration = 0;
        TriggerCollider.Enabled = false;
        mAttackAim = AttackAim.Show(Object.Position, timer, AttackInfo.AttackInitialSize);
        mPreTinyThunderParticle = ParticleRetriever.Emit(ParticleAlias.PreTinyThunder, Object.Position);
        Timers.After(timer, ActiveAttack);
    }

    private void ActiveAttack()
    {
        RemoveWarnings();
        AudioManager.Play(AudioID.Boss_Tropical_Shaman_AttackLightningStorm, Object.Position);
        TriggerCollider.Enabled = true;
        ParticleRetriever.Emit(ParticleAlias.Thunderbolt, Object.Position);
        Timers.After(BOLT_DURATION, () => Remove(true));
    }

    protected override void OnReturnedToPool() => RemoveWarnings();

    private void RemoveWarnings()
    {
        mAttackAim.Alive()?.Remove();
        mPreTinyThunderParticle.Alive()?.Stop();
        mPreTinyThunderParticle.Alive()?.Clear();
        (mAttackAim, mPreTinyThunderParticle) = (null, null);
    }
}

/// <summary>Thorns out of the ground. It lasts as long as its clip.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_ReleaseGround", 48, MapRegion.Swamp)]
public sealed class Attack_ReleaseGround : AbstractAttack
{
    public const float TIME_TO_ACTIVATE_DAMAGE_COLLIDER = 5 / 60f;               // seconds
    private const float TIME_TO_DEACTIVATE_DAMAGE_COLLIDER = 22 / 60f;
    private const string ATTACK_ANIMATION_NAME = "ReleaseGroundAttack";
    private const float MAX_ROTATE = 5;                  // degrees

    [Content("leans a little, by chance")] private SceneObject _rotatableObject = null!;

    private Animator mAnimator = null!;

    public override AttackType AttackType => AttackType.Ranged;

    protected override void OnAwake() => mAnimator = FindBelow<Animator>()!;

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        ParticleRetriever.Emit(ParticleAlias.ReleaseGroundAttack, dataPack.Position);
        Duration = mAnimator.ClipLength(ATTACK_ANIMATION_NAME);
        _rotatableObject.LocalEulerAngles = new(0, 0, RandomSource.Range(-MAX_ROTATE, MAX_ROTATE));
        TriggerCollider.Enabled = false;
    }

    protected override void OnAttackRun()
    {
        AudioManager.Play(AudioID.Attack_ReleaseGroundSequence, Object.Position);
        mAnimator.Play(ATTACK_ANIMATION_NAME);
        Timers.After(TIME_TO_ACTIVATE_DAMAGE_COLLIDER, () => TriggerCollider.Enabled = true);
        Timers.After(TIME_TO_DEACTIVATE_DAMAGE_COLLIDER, () => TriggerCollider.Enabled = false);
    }
}

/// <summary>The King Crab's claw, which hurts only while it rises.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_ClawAttack", 8, MapRegion.Swamp)]
public sealed class Attack_ClawAttack : AbstractAttack
{
    private const string CLAW_ATTACK_ANIMATION_NAME = "ClawAttack_Quorvanti";
    private const float TIME_TO_DEACTIVATE_COLLISION = 23 / 60f;                 // seconds

    public override AttackType AttackType => AttackType.Ranged;

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        TriggerCollider.Enabled = true;
        Timers.After(TIME_TO_DEACTIVATE_COLLISION, () => TriggerCollider.Enabled = false);
    }

    protected override void OnAttackRun()
    {
        AudioManager.Play(AudioID.Boss_Swamp_Crab_RiseClawAttack, Object.Position);
        FindBelow<Animator>()!.Play(CLAW_ATTACK_ANIMATION_NAME);
    }
}

/// <summary>The boss state that waits for its swords.</summary>
public interface IAbyssalSwordSummoner
{
    void OnAbyssalSwordRemoved(Attack_AbyssalSword sword);
}

/// <summary>Falls onto a marked spot and explodes. It runs as soon as it is configured, and its clip says when it hurts.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_AbyssalSword", 4, MapRegion.Desert)]
public sealed class Attack_AbyssalSword : AbstractAttack
{
    private const string SUMMON_ANIMATION_NAME = "Summon";
    private const float ATTACK_SIZE_MULTIPLIER = 2;
    private const float AIM_DURATION = 1.03f, EXPLOSION_DURATION = 0.1f;         // seconds
    private const float SPEED_OF_FIRST = 0.85f;

    private Animator mAnimator = null!;
    private AttackAim? mAttackAim;
    private IAbyssalSwordSummoner? mAbyssalSwordState;
    private bool mIsSummoned;

    public override AttackType AttackType => AttackType.Ranged;

    private float Size => ATTACK_SIZE_MULTIPLIER * AttackInfo.AttackInitialSize;

    protected override void OnAwake() => mAnimator = FindBelow<Animator>()!;

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        var pack = dataPack.As<AttackDataPack_AbyssalSword>(this);
        mAbyssalSwordState = pack.AbyssalSwordState;
        TriggerCollider.Enabled = false;
        mAnimator.Speed = pack.Index == 0 ? SPEED_OF_FIRST : 1;
        mAttackAim = AttackAim.Show(Object.Position, AIM_DURATION / mAnimator.Speed, Size);
        SetSize(Size);
        Run();
    }

    protected override void OnAttackRun()
    {
        if (mIsSummoned) return;                         // its creator may run it once more
        mIsSummoned = true;
        AudioManager.Play(AudioID.Boss_Desert_Diru_AbyssalSword_Summon, Object.Position);
        mAnimator.Play(SUMMON_ANIMATION_NAME);
    }

    public void OnReachStartAttackAnimationFrame() => TriggerCollider.Enabled = true;

    public void OnReachEndAttackAnimationFrame()
    {
        AudioManager.Play(AudioID.Boss_Desert_Diru_AbyssalSword_Explosion, Object.Position);
        Attack_BombExplosion.ShowBlastOnGround(Object.Position, Size);
        RemoveAim();
        Timers.After(EXPLOSION_DURATION, () => Remove(false));
    }

    public void RemoveAttack() => Remove(true);

    protected override void OnAttackRemoved() => mAbyssalSwordState?.OnAbyssalSwordRemoved(this);

    protected override void OnReturnedToPool()
    {
        (mIsSummoned, mAbyssalSwordState) = (false, null);
        RemoveAim();
    }

    private void RemoveAim()
    {
        mAttackAim.Alive()?.Remove();
        mAttackAim = null;
    }
}
