using vorel.Corvane.Characters;

/// <summary>
/// Something that hurts: a swing, a bite, a thrown potion, a spike. It comes from a pool, lives for a while, and tells whatever its trigger
/// touches that it was hit. Whether that takes effect is for the other one to decide.
/// </summary>
public abstract class AbstractAttack : Behaviour, IWaitVulnerableMoment
{
    /// <summary>A collider that is scaled to nothing has no shape any more.</summary>
    protected const float SMALLEST_SIZE = 0.001f;

    private const float ROUNDING = 1e-4f;                // seconds; sums of fixed steps fall a little short

    [Content("grows with the attack's size")] private SceneObject _objectToScale = null!;
    [Content("how it travels from its beginning to its end")] private CustomCurve _curveTravelAttack = new();
    [Content("what it hits with")] private Collider _triggerCollider = null!;

    private PausableBehaviour mPausableBehaviour = null!;
    private PoolElement mPoolElement = null!;
    private Vector3 mInitialPosition;
    private float mTravelDistance;                       // units, over the whole duration
    private float mBuffDamagePercentage;                 // from the owner's buffs
    private bool mIsConfigured, mIsRunning, mIsBeingRemoved, mHasOwnerDied;

    /// <summary>Shared with other attacks; only to be read.</summary>
    public AbstractAttackInfo AttackInfo { get; private set; } = null!;
    public Collider TriggerCollider => _triggerCollider;
    /// <summary>The hero only bumps into whom he rolls into.</summary>
    public bool IsRoll => TriggerCollider.Object.Layer == NewConstants.LayerNumbers.ROLL;
    public SceneObject ObjectToScale => _objectToScale;

    /// <summary>Some attacks are steered while they fly.</summary>
    public Vector3 Direction { get; set; }

    /// <summary>Seconds; 0: until somebody ends it.</summary>
    protected float Duration { get; set; }
    /// <summary>Seconds since it was let loose.</summary>
    protected float CurrentTime { get; private set; }

    /// <summary>Who or what it came from; null for nobody's, and while it waits in its pool.</summary>
    public SceneObject? Owner { get; private set; }
    /// <summary>Null when that isn't a character.</summary>
    public Character? OwnerAsCharacter { get; private set; }
    /// <summary>Whose its hits are.</summary>
    protected virtual Character? HitOwner => OwnerAsCharacter;
    /// <summary>It has hit a character.</summary>
    public bool IsAttackHitSomeone { get; private set; }

    /// <summary>What whoever it hits now gets.</summary>
    public AttackHit Hit => new(AttackInfo, HitOwner, mBuffDamagePercentage, IsAttackHitSomeone);

    /// <summary>They end with this use of the attack, and wait while it is paused.</summary>
    protected OwnedTimers Timers => field ??= new(this);

    public bool IsPaused => mPausableBehaviour.IsPaused;

    // ---- what the families of attacks decide

    public abstract AttackType AttackType { get; }

    protected virtual void OnAwake() { }
    protected virtual void OnAttackConfigure(AttackDataPack dataPack) { }
    protected virtual void OnAttackRun() { }
    /// <summary>It ends in play and still stands where it was: for last sounds and explosions. Cleaning up belongs to <see cref="OnReturnedToPool"/>.</summary>
    protected virtual void OnAttackRemoved() { }

    /// <summary>Back in its pool, also when a scene ends in the middle of it: nothing may live on into its next use.</summary>
    protected virtual void OnReturnedToPool() { }
    /// <summary>Also while it waits to be let loose.</summary>
    protected virtual void OnFixedUpdate() { }
    protected virtual void InternalOnDestroy() { }
    protected virtual void HandlePauseStateChanged(PausableBehaviour pausableBehaviour) => Timers.SetPaused(pausableBehaviour.IsPaused);

    /// <summary>A hit took effect.</summary>
    protected virtual void InternalOnAttackTriggerEnterWhenNotEvaded(ColliderContainer container, Vector3 collisionPoint) => PlayAudioHit(container, collisionPoint);

    // ---- where attacks come from

    /// <summary>Null while a scene loads.</summary>
    public static AbstractAttack? Create(AttackDataPack dataPack, Type attackType)
    {
        if (PoolManager.Instance.PopWithoutPoolElement(attackType) is not { } element || element.Object.Find<AbstractAttack>() is not { } attack) return null;
        attack.Configure(dataPack);
        attack.Run();
        return attack;
    }

    /// <inheritdoc cref="Create(AttackDataPack, Type)"/>
    public static T? Create<T>(AttackDataPack dataPack) where T : AbstractAttack
    {
        var attack = CreateStopped<T>(dataPack);
        if (attack) attack.Run();
        return attack;
    }

    /// <summary>Stands there, and hits what it touches, but neither moves nor ends until it is let loose.</summary>
    public static T? CreateStopped<T>(AttackDataPack dataPack) where T : AbstractAttack
    {
        var attack = Create<T>();
        if (attack) attack.Configure(dataPack);
        return attack;
    }

    public static T? Create<T>() where T : AbstractAttack => PoolManager.Instance.PopWithoutPoolElement<T>();

    protected override void OnCreated()
    {
        mPausableBehaviour = Find<PausableBehaviour>() ?? Object.Add<PausableBehaviour>();
        mPausableBehaviour.PauseStateChanged += HandlePauseStateChanged;
        mPoolElement = Find<PoolElement>() ?? throw new InvalidOperationException($"the attack \"{Name}\" needs a PoolElement beside it: add one to its template");
        mPoolElement.PoolElementActionFinished += _ => CleanUp();
        OnAwake();
    }

    protected override void OnDestroyed() => InternalOnDestroy();

    // ---- its life

    public void Configure(AttackDataPack dataPack)
    {
        CleanUp();                                       // some are configured once to be shown, and again to be thrown
        mIsConfigured = true;
        mHasOwnerDied = false;
        AttackInfo = dataPack.AtkInfo;
        IsAttackHitSomeone = false;
        TakeOwner(dataPack.AttackOwner);

        mTravelDistance = AttackInfo.RealAttackTranslation(OwnerAsCharacter);
        Duration = dataPack.Duration;
        mInitialPosition = dataPack.Position;
        Direction = dataPack.Direction;
        Object.Position = mInitialPosition;
        _triggerCollider.Object.Layer = dataPack.AttackLayer;
        SetSize(AttackInfo.AttackInitialSize);
        OnAttackConfigure(dataPack);
    }

    protected void SetSize(float size) => _objectToScale.LocalScale = new(MathF.Max(size, SMALLEST_SIZE));

    private void TakeOwner(SceneObject? owner)
    {
        Owner = owner;
        OwnerAsCharacter = owner ? owner.Find<Character>() : null;
        mBuffDamagePercentage = 1;
        if (!OwnerAsCharacter) return;
        OwnerAsCharacter.OnICreatedAnAttack(this);
        OwnerAsCharacter.AttacksInScene.Add(this);
        mBuffDamagePercentage = OwnerAsCharacter.BuffController.GetDamageMultiplier(AttackInfo);
    }

    public void Run()
    {
        CurrentTime = 0;
        mIsRunning = true;
        OnAttackRun();
    }

    public bool IsAttackRunning => mIsRunning;

    protected sealed override void OnFixedStep()
    {
        if (IsPaused) return;
        if (mIsRunning) Travel();
        if (mIsConfigured) OnFixedUpdate();
    }

    /// <summary>One fixed step of its way and of its life.</summary>
    protected virtual void Travel()
    {
        if (Duration == 0) return;
        if (mTravelDistance != 0) Object.Position = mInitialPosition + Direction * (mTravelDistance * _curveTravelAttack.GetSpace(CurrentTime / Duration));
        AdvanceClock();
    }

    protected void AdvanceClock()
    {
        CurrentTime += Clock.FIXED_DELTA;
        if (Duration <= CurrentTime + ROUNDING) Remove(false);
    }

    /// <param name="forceRemove">Also when it was never let loose: for owners that end it early.</param>
    public void Remove(bool forceRemove)
    {
        if (mIsBeingRemoved || !Object.Active || !forceRemove && !mIsRunning) return;
        mIsBeingRemoved = true;
        try
        {
            if (mIsConfigured) OnAttackRemoved();
        }
        finally
        {
            mIsBeingRemoved = false;
            ReturnToPool();
        }
    }

    /// <summary>For owners that kept an attack which may have ended by itself: somebody else may have it by now.</summary>
    public void RemoveIfOwnedBy(SceneObject owner)
    {
        if (mIsConfigured && Owner == owner) Remove(true);
    }

    /// <summary>Silently: without what it does when it ends in play.</summary>
    public void ReturnToPool() => mPoolElement.OnPoolElementActionFinished();

    private void CleanUp()
    {
        if (!mIsConfigured) return;
        mIsConfigured = mIsRunning = false;
        CurrentTime = 0;
        Timers.StopAll();
        SetSize(1);
        if (OwnerAsCharacter) OwnerAsCharacter.AttacksInScene.Remove(this);
        OnReturnedToPool();
        (Owner, OwnerAsCharacter) = (null, null);        // it outlives every scene, and would keep his whole level in memory
    }

    // ---- hits

    /// <summary>From the relays on its colliders.</summary>
    public virtual void OnAttackTriggerEnter(Collider other)
    {
        var collisionPoint = _triggerCollider.GetCollisionPoint(other);
        var container = other.Find<ColliderContainer>();
        if (VerifyDamage(collisionPoint, container)) InternalOnAttackTriggerEnterWhenNotEvaded(container!, collisionPoint);
    }

    public virtual void OnTargetIsVulnerable(ColliderContainer container) => OnAttackTriggerEnter(container.Collider);

    /// <summary>For those that hit again and again without touching anew.</summary>
    public bool VerifyDamage(ColliderContainer container) => VerifyDamage(container.Object.Position, container);

    /// <summary>Hits whatever stands behind a collider; true when that took effect.</summary>
    public bool VerifyDamage(Vector3 hitPoint, ColliderContainer? container)
    {
        var striker = OwnerAsCharacter;                  // the hit may end the attack
        if (!TryHitByAttack(hitPoint, container, out var result)) return false;
        if (!container!.Owner) return true;
        if (striker && result is { } outcome) striker.OnMySlashHitSomeone(outcome, AttackInfo);
        if (AttackInfo.HitStopDuration > 0) container.Owner.ApplyHitEffect(AttackInfo.HitStopDuration);
        IsAttackHitSomeone = true;
        return true;
    }

    public bool TryHitByAttack(Vector3 hitPoint, ColliderContainer? container, out AttackResult? attackResult)
    {
        attackResult = null;
        return mIsConfigured && container && container.AttackReceiver.Alive() is { } receiver && !WouldKillFromTheGrave(receiver)
            && receiver.OnHitByAttack(this, AttackInfo, hitPoint, out attackResult);
    }

    /// <summary>An attack of a dead or dying owner doesn't kill the hero.</summary>
    private bool WouldKillFromTheGrave(IAttackReceiver receiver) =>
        receiver is MainCharacter hero && Hit.RealDamage >= hero.CurrentLife && (mHasOwnerDied || OwnerAsCharacter && OwnerAsCharacter.IsDying);

    public void OnOwnerDied() => mHasOwnerDied = true;

    protected void PlayAudioHit(ColliderContainer container, Vector3 collisionPoint) =>
        AudioManager.Play(container.AttackReceiver.Alive()?.GetAudioID_AttackReceiveHit ?? AttackInfo.AudioHit, collisionPoint);
}

/// <summary>Stands on a collider of an attack, and tells the attack above whom it touches.</summary>
public sealed class AttackCollider_Main : Behaviour
{
    private AbstractAttack? mAttack;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (mAttack.Alive() is null) mAttack = FindAbove<AbstractAttack>();
        mAttack.Alive()?.OnAttackTriggerEnter(touch.Other);
    }
}
