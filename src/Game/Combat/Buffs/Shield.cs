using vorel.Corvane.Characters;

/// <summary>The magic shield that a shaman puts on another enemy. It protects from the first moment, and shows itself half a second later.</summary>
public sealed class Buff_Shield : AbstractBuff_Invulnerability
{
    private Shield? mShield;

    protected override float GetDefaultTime() => 10;

    protected override void OnBuffApplied(Character character) => mShield = Shield.Create(character.Object);

    protected override void HitTaken() => mShield.Alive()?.PlayAnimation(Shield.ShieldStates.TakeHit, null);

    protected override void LifeOfBuffReachedZero(AbstractAttackInfo attackInfo) => EndWith(Shield.ShieldStates.Broken);

    protected override void OnBuffDurationFinished()
    {
        if (CurrentLifeShield >= 1) EndWith(Shield.ShieldStates.TimeFinished);
    }

    private void EndWith(Shield.ShieldStates state)
    {
        if (mShield) mShield.PlayAnimation(state, RemoveBuff);
        else RemoveBuff();
    }

    protected override void OnBuffRemoved()
    {
        mShield.Alive()?.Hide();
        mShield = null;
    }
}

/// <summary>The picture of <see cref="Buff_Shield"/>.</summary>
[PoolElementDescriptor("Prefabs/Buffs/Shield", 3, MapRegion.Tropical)]
public sealed class Shield : Behaviour
{
    public enum ShieldStates { Begin, Idle, TakeHit, Broken, TimeFinished }

    public const float EFFECT_HIT_TIME = 0.07f;          // seconds

    private const string SHIELD_BEGIN_FRAME_ANIM_NAME = "Shield_Begin";
    private const string SHIELD_IDLE_FRAME_ANIM_NAME = "Shield_Idle";
    private const string SHIELD_TAKEHIT_FRAME_ANIM_NAME = "Shield_TakeHit";
    private const string SHIELD_BROKEN_FRAME_ANIM_NAME = "Shield_Broken";
    private const string SHIELD_FINISH_FRAME_ANIM_NAME = "Shield_Finish";

    private Animator mAnimator = null!;
    private PoolElement mPoolElement = null!;
    private ShaderEffectCentral mShaderEffectCentral = null!;
    private SceneObject? mWhoFollow;
    private ParticleEmitter? mParticleShield;
    private SchedulePayload? mNextStep;
    private Action? mHandlerRemoveBuff;
    private bool mShieldBeingFinished;
    private float mCurrentShieldFinishingNormalizedTime;

    /// <summary>Null while a scene loads.</summary>
    public static Shield? Create(SceneObject follow)
    {
        var shield = PoolManager.Instance.PopWithoutPoolElement<Shield>();
        if (shield) shield.Configure(follow);
        return shield;
    }

    protected override void OnCreated()
    {
        mAnimator = FindBelow<Animator>()!;
        mShaderEffectCentral = FindBelow<ShaderEffectCentral>() ?? Object.Add<ShaderEffectCentral>();
        mPoolElement = Find<PoolElement>()!;
        mPoolElement.PoolElementActionFinished += _ => Forget();
    }

    private void Configure(SceneObject follow)
    {
        (mWhoFollow, mShieldBeingFinished, mCurrentShieldFinishingNormalizedTime) = (follow, false, 0);
        Object.Position = follow.Position;
        Object.SetParent(follow);
        PlayAnimation(ShieldStates.Begin, null);
    }

    public void Hide() => mPoolElement.OnPoolElementActionFinished();

    private void Forget()
    {
        Interrupt();
        LetParticlesEnd();
        (mParticleShield, mWhoFollow, mHandlerRemoveBuff) = (null, null, null);
    }

    /// <param name="removeBuff">Called at the end of a last animation.</param>
    public void PlayAnimation(ShieldStates state, Action? removeBuff)
    {
        Interrupt();
        switch (state)
        {
            case ShieldStates.Begin: Begin(); break;
            case ShieldStates.Idle: mAnimator.Play(SHIELD_IDLE_FRAME_ANIM_NAME); break;
            case ShieldStates.TakeHit: TakeHit(); break;
            case ShieldStates.Broken: Break(removeBuff); break;
            case ShieldStates.TimeFinished: Fade(removeBuff); break;
        }
    }

    private void Interrupt()
    {
        mNextStep?.Stop();
        mShaderEffectCentral.Dequeue<HitTintApplyEffect>();
    }

    private void Begin()
    {
        mParticleShield = EmitOnCharacter(ParticleAlias.ShieldParticle);
        if (mParticleShield) mParticleShield.Loops = true;
        Play(SHIELD_BEGIN_FRAME_ANIM_NAME, GoOn);
    }

    private void TakeHit()
    {
        if (mAnimator.CurrentState == SHIELD_FINISH_FRAME_ANIM_NAME) mCurrentShieldFinishingNormalizedTime = mAnimator.NormalizedTime;
        AudioManager.Play(AudioID.MagicShield_Hit, Object.Position);
        mShaderEffectCentral.Enqueue(new HitTintApplyEffect(Color.White));
        mNextStep = this.After(EFFECT_HIT_TIME, () =>
        {
            mShaderEffectCentral.Dequeue<HitTintApplyEffect>();
            Play(SHIELD_TAKEHIT_FRAME_ANIM_NAME, GoOn);
        });
    }

    private void GoOn() => PlayAnimation(mShieldBeingFinished ? ShieldStates.TimeFinished : ShieldStates.Idle, mHandlerRemoveBuff);

    private void Break(Action? removeBuff)
    {
        OwnParticles.Alive()?.Find<PoolElement>()!.OnPoolElementActionFinished();
        EmitOnCharacter(ParticleAlias.BrokenShield);
        AudioManager.Play(AudioID.Enemies_TropicalForest_VovOza_ShamanShield_DestroyShield, Object.Position);
        Play(SHIELD_BROKEN_FRAME_ANIM_NAME, removeBuff);
    }

    private void Fade(Action? removeBuff)
    {
        (mShieldBeingFinished, mHandlerRemoveBuff) = (true, removeBuff);
        LetParticlesEnd();
        Play(SHIELD_FINISH_FRAME_ANIM_NAME, removeBuff, mCurrentShieldFinishingNormalizedTime);
    }

    private void Play(string clip, Action? then, float from = 0)
    {
        mAnimator.Play(clip, from);
        if (then is not null) mNextStep = this.After(mAnimator.ClipLength(clip) * (1 - from), then);
    }

    // ---- particles

    /// <summary>Null once they have died out and gone back to their pool.</summary>
    private ParticleEmitter? OwnParticles => mParticleShield && mParticleShield.Object.Parent == mWhoFollow ? mParticleShield : null;

    private void LetParticlesEnd() => OwnParticles.Alive()?.Stop();

    private ParticleEmitter? EmitOnCharacter(ParticleAlias alias)
    {
        var particles = ParticleRetriever.Emit(alias, mAnimator.Object.Position);
        if (particles) particles.Object.SetParent(mWhoFollow);
        return particles;
    }
}

/// <summary>The mirror that floats before the illusionist lobster.</summary>
public sealed class LobsterShield : Behaviour
{
    public enum LobsterShieldAnimationType { Desactive, Desactivating, Active, Activating, Hit }

    public void PlayAnimation(LobsterShieldAnimationType type)
    {
        if (Enum.GetName(type) is { } state) Find<Animator>()!.Play(state);
    }
}
