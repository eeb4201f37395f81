/// <summary>A barrier that a boss raises and drops: the colliders and the looping effect on and below its object. No hit harms it.</summary>
public class Boss_Shield : Behaviour, IAttackReceiver
{
    private const float FADE_POLL_INTERVAL = 0.01f;              // seconds

    private readonly List<ParticleEmitter> mShieldParticle = []; // the first is the root of the effect
    private readonly List<Collider> mColliders = [];
    private SchedulePayload? mShieldDeactivatePayload;

    /// <summary>Already false while its effect fades.</summary>
    public bool IsShieldActivated { get; set; }

    public virtual bool ShouldStopProjectiles => true;
    public virtual AudioID? GetAudioID_AttackReceiveHit => AudioID.MagicShield_Hit;
    public virtual bool GetIsDestroyed() => false;

    protected virtual void InternalAwake() { }
    protected virtual void InternalActivateShield() { }
    /// <summary>At once, while its particles may still fly.</summary>
    protected virtual void InternalDeactivateShield() { }
    /// <summary>Also once at its creation.</summary>
    protected virtual void InternalShieldParticlesStopped() { }

    protected override void OnCreated()
    {
        InternalAwake();
        Object.FindAllBelow(mColliders);
        Object.FindAllBelow(mShieldParticle);
        DeactivateShield(forceStop: true);
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (FindBelow<ParticleEmitter>() is null) complain("a shield needs a ParticleEmitter on or below its object");
    }

    public void ActivateShield()
    {
        Switch(isOn: true);
        mShieldParticle[0].Play();
        InternalActivateShield();
    }

    /// <param name="forceStop">Clears the effect at once, instead of letting it die out.</param>
    public void DeactivateShield(bool forceStop)
    {
        Switch(isOn: false);
        if (forceStop) StopParticles();
        else mShieldDeactivatePayload = this.Every(FADE_POLL_INTERVAL, StopParticlesOnceFaded, GameTimeScheduler.ScheduleType.LateUpdate);
        InternalDeactivateShield();
    }

    public void SetLoopParticle(bool isLoop)
    {
        foreach (var emitter in mShieldParticle) emitter.Loops = isLoop;
    }

    public virtual bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = new(Killed: false, this, HasStagger: false);
        if (!attackInfo.HasFlag(Interactors.PropInteractor)) return false;
        PropParticleEffectMaker.Emit(PropEffectType.Stone, hitPoint, -Vector3.UnitZ, flipParticle: false);
        return true;
    }

    private void Switch(bool isOn)
    {
        IsShieldActivated = isOn;
        mShieldDeactivatePayload?.Stop();
        foreach (var collider in mColliders) collider.Enabled = isOn;
        SetLoopParticle(isOn);
    }

    private void StopParticlesOnceFaded()
    {
        if (mShieldParticle.Exists(static emitter => emitter.IsAlive)) return;
        mShieldDeactivatePayload?.Stop();
        StopParticles();
    }

    private void StopParticles()
    {
        mShieldParticle[0].Clear();
        mShieldParticle[0].Stop();
        InternalShieldParticlesStopped();
    }
}
