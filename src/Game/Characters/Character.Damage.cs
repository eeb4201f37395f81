namespace vorel.Corvane.Characters;

/// <summary>Why somebody can't be hurt now; several may hold at once.</summary>
public enum CharacterDamageInvulnerabilitySources { Roll, DamageBlink, CastingSpecialAttack, Buff, Teleporting, TransitionSubArea, Cinematic }

// His life: hits that he gets, hits that he gives, and his end.
public abstract partial class Character
{
    // Seconds that a blow holds him who struck it.
    private const float HIT_PAUSE = 0.07f, HIT_PAUSE_OF_KNOCKDOWN = 0.14f, HIT_PAUSE_OF_KILL = 0.18f;

    private const int MOST_COLLIDERS = 20;

    private readonly Collider[] mCollidersInOverlap = new Collider[MOST_COLLIDERS];
    private readonly HashSet<CharacterDamageInvulnerabilitySources> mInvulnerabilityValues = [];
    private IReadOnlyList<int>? mCombatCollisionLayers, mSceneCollisionLayers;
    private SchedulePayload? mHitPauseSchedulePayload;
    private bool mAlreadyHitPausedForCurrentAttack;
    private int mCurrentLife;

    public int CurrentLife
    {
        get => mCurrentLife;
        set
        {
            mCurrentLife = value;
            LifeChanged?.Invoke(this);
        }
    }

    public bool IsDead { get; protected set; }
    /// <summary>Or about to be: his last blows must not kill the hero.</summary>
    public virtual bool IsDying => IsDead;

    /// <summary>This character's attacks that still last.</summary>
    public List<AbstractAttack> AttacksInScene { get; } = [];

    // ---- hits that he gets

    public virtual bool ShouldStopProjectiles => true;
    public virtual AudioID? GetAudioID_AttackReceiveHit => null;
    public virtual bool GetIsDestroyed() => CurrentLife < 1;
    public virtual bool HasStagger() => true;

    /// <summary>What a hit does to this kind of character; false when it had no effect.</summary>
    public abstract bool OnHitTook(Vector3 normalizedDirection, AttackHit hit);
    /// <summary>How far it pushes him; units.</summary>
    protected abstract float GetAttackReceiverTranslation(AbstractAttackInfo atkInfo);
    /// <summary>Seconds that he is stunned after the push.</summary>
    protected abstract float GetStunDurationPosAttackReceiverTranslation(AbstractAttackInfo atkInfo);

    public virtual bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        bool tookEffect = OnHitTook((Object.Position - SourceOf(attackObject)).NormalizedIgnoringY(), attackObject.Hit with { Info = attackInfo });
        if (tookEffect) CombatHitMaker.Create(hitPoint);
        attackResult = new(CurrentLife < 1, this, HasStagger());
        return tookEffect;
    }

    /// <summary>Missiles push away from where they are, blows away from whoever strikes.</summary>
    private static Vector3 SourceOf(AbstractAttack attack) =>
        attack.AttackType != AttackType.Ranged && attack.Owner ? attack.Owner.Position : attack.TriggerCollider.Bounds.Center.RemoveY();

    /// <summary>Takes what his defence lets through. True while he lives.</summary>
    public bool ReceiveDamage(int damage, AbstractAttackInfo? attackInfo)
    {
        if (!IsSparedByDevelopers) CurrentLife -= Math.Max(0, damage - (int)(DefenseAgainst(attackInfo) * damage));
        DamageTook?.Invoke(this);
        return CurrentLife > 0;
    }

    private float DefenseAgainst(AbstractAttackInfo? attackInfo) =>
        attackInfo is AttackInfo_Trap ? BuffController.DefensePercentage + BuffController.DefenseTrapPercentage : BuffController.DefensePercentage;

    /// <summary>For makers who want to look around in peace.</summary>
    protected virtual bool IsSparedByDevelopers => false;

    /// <summary>Flashes white, until it is taken back.</summary>
    public void SetHitEffectShaderApplication(bool value)
    {
        if (value) ShaderEffectCentral.Enqueue(new HitTintApplyEffect(Color.White));
        else ShaderEffectCentral.Dequeue<HitTintApplyEffect>();
    }

    /// <summary>Flashes white while the whole game stands still: the hit-stop of a heavy blow.</summary>
    /// <param name="timeStopDuration">Real seconds.</param>
    public void ApplyHitEffect(float timeStopDuration)
    {
        SetHitEffectShaderApplication(true);
        SlowDownManager.Apply(() => SetHitEffectShaderApplication(false), timeStopDuration);
    }

    // ---- hits that he gives

    public void OnICreatedAnAttack(AbstractAttack attack) => mAlreadyHitPausedForCurrentAttack = false;

    /// <summary>The blow holds him for a moment, once for each attack.</summary>
    public void OnMySlashHitSomeone(AttackResult attackResult, AbstractAttackInfo attackInfo)
    {
        if (PausableBehaviour.IsPaused || mAlreadyHitPausedForCurrentAttack) return;
        mAlreadyHitPausedForCurrentAttack = true;
        bool isKnockdown = attackInfo.DazeType == AbstractAttackInfo.DazeTypes.Knockdown && attackResult.HasStagger;
        SetHitPause(true);
        mHitPauseSchedulePayload?.Stop();
        mHitPauseSchedulePayload = After(attackResult.Killed ? HIT_PAUSE_OF_KILL : isKnockdown ? HIT_PAUSE_OF_KNOCKDOWN : HIT_PAUSE, EndHitPause);
    }

    /// <summary>When its time is up, or earlier for whoever can't wait.</summary>
    protected void EndHitPause()
    {
        mHitPauseSchedulePayload?.Stop();
        SetHitPause(false);
    }

    public bool IsHitPaused { get; private set; }

    public void SetHitPause(bool value)
    {
        IsHitPaused = value;
        if (CharacterAnimator) CharacterAnimator.Enabled = !value;
    }

    // ---- when he can't be hurt

    /// <summary>While any of the reasons holds. Each kind of character decides what that means for a hit.</summary>
    public bool IsInvulnerable => mInvulnerabilityValues.Count > 0;

    public bool GetInvulnerabilityValueForSource(CharacterDamageInvulnerabilitySources source) => mInvulnerabilityValues.Contains(source);

    public void SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources source, bool value)
    {
        if (value) mInvulnerabilityValues.Add(source);
        else if (mInvulnerabilityValues.Remove(source) && !IsInvulnerable) OnVulnerable();
    }

    /// <summary>Layers of what may have waited beside his body.</summary>
    protected abstract IReadOnlyList<int> GetCombatLayersCollision();
    /// <summary>And at his feet.</summary>
    protected abstract IReadOnlyList<int> GetSceneLayersCollision();

    public IReadOnlyList<int> CombatCollisionLayers => mCombatCollisionLayers ??= GetCombatLayersCollision();
    public IReadOnlyList<int> SceneCollisionLayers => mSceneCollisionLayers ??= GetSceneLayersCollision();

    /// <summary>
    /// Attacks and traps that already touch him get their chance now: they won't touch him anew. With his colliders off, as in a flight, nothing does,
    /// nor behind an open menu, where a blow that stands still would strike again and again.
    /// </summary>
    public void OnVulnerable()
    {
        if (!DetectCollisions || PhysicsPauseManager.Instance.IsPaused) return;
        TellWhoWaits(CombatColliderContainer.Collider.OverlapBoxNonAlloc(mCollidersInOverlap, MaskOf(CombatCollisionLayers)));
        TellWhoWaits(SceneColliderContainer.Collider.OverlapCapsuleNonAlloc(mCollidersInOverlap, MaskOf(SceneCollisionLayers)));
    }

    private void TellWhoWaits(int count)
    {
        for (int i = 0; i < count && !IsInvulnerable; i++) mCollidersInOverlap[i].FindAbove<IWaitVulnerableMoment>()?.OnTargetIsVulnerable(CombatColliderContainer);
    }

    /// <summary>The default layer always counts.</summary>
    private static int MaskOf(IReadOnlyList<int> layers)
    {
        int mask = 1 << NewConstants.LayerNumbers.DEFAULT_LAYER;
        for (int i = 0; i < layers.Count; i++) mask |= 1 << layers[i];
        return mask;
    }

    // ---- his end

    /// <summary>Called by his own kind when it comes.</summary>
    public virtual void OnDeath()
    {
        IsDead = true;
        CancelStun();
        DetectCollisions = false;
        for (int i = AttacksInScene.Count - 1; i >= 0; i--) AttacksInScene[i].OnOwnerDied();
        AttacksInScene.Clear();
        OnCharacterDidDie?.Invoke(this);
    }
}
