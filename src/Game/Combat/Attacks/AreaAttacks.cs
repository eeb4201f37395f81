/// <summary>A wave on the ground: it grows from its first size to its last, fading in and out.</summary>
public abstract class AbstractAreaAttack : AbstractAttack
{
    private const string DEFAULT_AREA_ATTACK_ANIMATION = "ShockwaveGeneric";
    private const float FADE_IN_DURATION = 0.05f, FADE_OUT_DURATION = 0.15f;     // seconds

    private Animator mAnimator = null!;
    private AttackSkinReceiver mSkinReceiver = null!;
    private string mAnimationName = DEFAULT_AREA_ATTACK_ANIMATION;

    public override AttackType AttackType => AttackType.Melee;
    public SpriteRenderer AreaAttackSpriteRenderer => mSkinReceiver.Renderer;

    protected override void OnAwake()
    {
        mAnimator = FindBelow<Animator>()!;
        mSkinReceiver = Find<AttackSkinReceiver>()!;
    }

    protected override void OnAttackConfigure(AttackDataPack dataPack)
    {
        mAnimationName = (dataPack as AttackDataPack_AreaAttack)?.AttackAnimationName ?? DEFAULT_AREA_ATTACK_ANIMATION;
        mSkinReceiver.SetAppearance(dataPack, mAnimationName);
        InternalOnAttackConfigure(dataPack);
    }

    protected virtual void InternalOnAttackConfigure(AttackDataPack dataPack) { }

    protected override void OnAttackRun()
    {
        mAnimator.Play(mAnimationName);
        mSkinReceiver.SetSlashIndex(1);
        SetAlphaColorInAttack(0);
    }

    protected override void OnFixedUpdate()
    {
        if (!IsAttackRunning || Duration == 0) return;
        SetSize(float.Lerp(AttackInfo.AttackInitialSize, AttackInfo.AttackEndSize, CurrentTime / Duration));
        float alpha = CurrentTime < FADE_IN_DURATION ? CurrentTime / FADE_IN_DURATION : (Duration - CurrentTime) / FADE_OUT_DURATION;
        SetAlphaColorInAttack(Math.Clamp(alpha, 0, 1));
    }

    public void SetAlphaColorInAttack(float alpha) => AreaAttackSpriteRenderer.Color = AreaAttackSpriteRenderer.Color.WithAlpha(alpha);
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_SlashArea", 3)]
public sealed class Attack_SlashArea : AbstractAreaAttack;

/// <summary>Only its front hurts: who has rolled through it is safe.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_Shockwave", 3)]
public class Attack_Shockwave : AbstractAreaAttack
{
    private const float PERCENT_OF_SAFE_AREA = 0.8f;     // of the radius

    private AudioID mAudio;

    protected override void InternalOnAttackConfigure(AttackDataPack dataPack) =>
        mAudio = (dataPack as AttackDataPack_Shockwave)?.AttackAudioID ?? AudioID.Attack_ShockwaveImpact_Stronger;

    protected override void OnAttackRun()
    {
        base.OnAttackRun();
        AudioManager.Play(mAudio, Object.Position);
    }

    public override void OnTargetIsVulnerable(ColliderContainer container)
    {
        var target = container.Owner ? container.Owner.Position : container.Object.Position;
        if ((target - Object.Position).RemoveY().Length() > PERCENT_OF_SAFE_AREA * TriggerCollider.Bounds.Extents.X) base.OnTargetIsVulnerable(container);
    }
}

[PoolElementDescriptor("Prefabs/Attacks/Attack_Shockwave_Thunder", 2)]
public sealed class Attack_Shockwave_Thunder : Attack_Shockwave
{
    private const float BOLT_SCALE = 300;                // the usual bolt has 200

    protected override void OnAttackRun()
    {
        base.OnAttackRun();
        if (ParticleRetriever.Emit(ParticleAlias.Thunderbolt, Object.Position) is { } bolt) bolt.Object.LocalScale = new(BOLT_SCALE);
    }
}

/// <summary>Grows during the first half of its life, and shrinks back during the second.</summary>
[PoolElementDescriptor("Prefabs/Attacks/Attack_DiverShockwave", 2, MapRegion.Desert)]
public sealed class Attack_DiverShockwave : AbstractAttack
{
    public override AttackType AttackType => AttackType.Melee;

    protected override void OnAttackRun() => AudioManager.Play(AudioID.Boss_Desert_Diru_AttackTentacles, Object.Position);

    protected override void OnFixedUpdate()
    {
        if (!IsAttackRunning || Duration == 0) return;
        SetSize(float.Lerp(AttackInfo.AttackEndSize, AttackInfo.AttackInitialSize, MathF.Abs(2 * CurrentTime / Duration - 1)));
    }
}
