using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static PropStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>The rival, who counts the totems that his capsules plant.</summary>
public interface ITotemOwner
{
    void OnTotemSummoned(Puzzle_DavedTotem totem);
}

/// <summary>Wakes while the hero is near, grows a shuriken and throws it at him. Each cut holds the next step back for a moment.</summary>
[PoolElementDescriptor("Prefabs/Puzzles/Puzzle_DavedTotem", 10)]
public sealed class Puzzle_DavedTotem : BaseGroundProp
{
    private const float IDLE_DURATION = 3, IDLE_PRE_ATTACK_DURATION = 2.5f, MIN_POS_HIT_DELAY = 0.2f, TIME_SHURIKEN_GROWN_SPINNING = 0.5f;   // seconds

    [Content("trigger with a ColliderBroadcaster; the totem is on while the hero is in it")] private SphereCollider _proximityCollider = null!;
    [Content("where the shuriken flies off")] private SceneObject _exitProjectilePosition = null!;
    [Content("where it waits")] private SceneObject _shurikenTotemParent = null!;

    private readonly PropStateKey mSpawn = new("SPAWN"), mIdleOff = new("IDLE_OFF"), mHitOff = new("HIT_OFF"), mOffOn = new("OFF_ON"), mIdleOn = new("IDLE_ON"),
        mHitOn = new("HIT_ON"), mOnOff = new("ON_OFF"), mPreAttack = new("PRE_ATTACK"), mHitOnPreAttack = new("HIT_ON_PRE_ATTACK"), mAttacking = new("ATTACK"),
        mBreakOff = new("BREAK_OFF"), mBreakOn = new("BREAK_ON"), mDestroyed = new("DESTROYED");

    private readonly AttackInfo_Trap mShurikenAttackInfo = new(AbstractAttackInfo.DazeTypes.Knockdown, Interactors.CutBushInteractor, Interactors.PropInteractor)
    {
        BaseDamage = 100, BaseAttackTranslation = 4000, AttackDuration = 8, IsAttackAffectedByDifficulty = false,
    };

    private readonly Collider[] mCollidersResult = new Collider[1];
    private Attack_DavedShuriken? mAttack;
    private SceneObject? mShurikenPoolParent;
    private SchedulePayload? mAttackRunPayload;
    private float mElapsedIdleTimer, mElapsedPreAttackTimer;                     // seconds

    public override bool ShouldStopProjectiles => false;
    public override bool ShouldResetStatus() => true;
    protected override Interactors DamagedBy => Interactors.CutPropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;

    public void RefreshAttackInfoTier(Type tierType) => mShurikenAttackInfo.TierType = tierType;

    public bool IsPlayerInsideProximity() => _proximityCollider.OverlapSphereNonAlloc(mCollidersResult, 1 << NewConstants.LayerNumbers.PLAYER_SCENE) > 0;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mSpawn;
        return
        [
            Off(mSpawn, "Spawn").On(WaitTimeFinished, WakeOrRest),
            Off(mIdleOff, "IdleOff").Looping().On(EnteredRange, mOffOn),
            Off(mHitOff, "HitOff").OnEnter(PlayHitSound).On(EnteredRange, mOffOn).On(WaitTimeFinished, WakeOrRest),
            Off(mOnOff, "OnOff").On(EnteredRange, mOffOn).On(WaitTimeFinished, mIdleOff),

            On(mOffOn, "OffOn").On(PropMessage.ReceiveDamage, mHitOn).On(WaitTimeFinished, StayOnOrNot),
            On(mIdleOn, "IdleOn").Looping().OnUpdate(Idle).On(PropMessage.ReceiveDamage, mHitOn).On(PreAttackStarted, CreateShurikenAttack).On(LeftRange, mOnOff),
            On(mHitOn, "HitOn").OnEnter(() => HoldBack(ref mElapsedIdleTimer, IDLE_DURATION)).On(PropMessage.ReceiveDamage, mHitOn).On(WaitTimeFinished, StayOnOrNot),
            On(mPreAttack, "IdleOn").Looping().OnUpdate(WaitForGrowth).On(PropMessage.ReceiveDamage, mHitOnPreAttack).On(AttackActivated, mAttacking),
            On(mHitOnPreAttack, "HitOn").OnEnter(() => HoldBack(ref mElapsedPreAttackTimer, IDLE_PRE_ATTACK_DURATION))
                .On(PropMessage.ReceiveDamage, mHitOnPreAttack).On(WaitTimeFinished, mPreAttack),
            On(mAttacking, "IdleOn").Looping().OnEnter(Grow).On(Shot, ShotShurikenAttack),

            State(mBreakOff, "BreakOff").On(WaitTimeFinished, mDestroyed),
            State(mBreakOn, "BreakOn").OnEnter(RemoveShurikenAttack).On(WaitTimeFinished, mDestroyed),
            DestroyedState(mDestroyed),
        ];
    }

    private PropState Off(PropStateKey key, string clip) => State(key, clip).On(PropMessage.ReceiveDamage, mHitOff).On(Destroyed, mBreakOff);
    private PropState On(PropStateKey key, string clip) => State(key, clip).On(Destroyed, mBreakOn);

    private PropStateKey WakeOrRest() => IsPlayerInsideProximity() ? mOffOn : mIdleOff;
    private PropStateKey StayOnOrNot() => IsPlayerInsideProximity() ? mIdleOn : mOnOff;

    protected override Snapshot InternalAwake()
    {
        var proximity = _proximityCollider.Find<ColliderBroadcaster>()!;
        proximity.TriggerEnter += other => TellIfHero(other, EnteredRange);
        proximity.TriggerExit += other => TellIfHero(other, LeftRange);
        return base.InternalAwake();
    }

    private void TellIfHero(Collider other, PropMessage message)
    {
        if (other.HeroFeet()) StateMachine.InterpretMessage(message);
    }

    protected override void OnActivate() => mElapsedIdleTimer = mElapsedPreAttackTimer = 0;

    protected override void OnSleep()
    {
        RemoveShurikenAttack();
        base.OnSleep();
    }

    private void PlayHitSound() => PlaySound(AudioID.Puzzle_MushroomPoison_TakeHit);

    private void HoldBack(ref float timer, float duration)
    {
        PlayHitSound();
        timer = MathF.Min(timer, duration - MIN_POS_HIT_DELAY);
    }

    // ---- one shot

    private void Idle()
    {
        if ((mElapsedIdleTimer += Clock.Delta) >= IDLE_DURATION) StateMachine.InterpretMessage(PreAttackStarted);
    }

    private PropStateKey CreateShurikenAttack()
    {
        mElapsedIdleTimer = 0;
        mAttack = AbstractAttack.CreateStopped<Attack_DavedShuriken>(PackFor(default));
        if (!mAttack) return mIdleOn;
        mShurikenPoolParent = mAttack.Object.Parent;
        mAttack.Object.SetParent(_shurikenTotemParent);
        mAttack.Object.LocalPosition = default;
        return mPreAttack;
    }

    private AttackDataPack PackFor(Vector3 direction) => new(mShurikenAttackInfo, _exitProjectilePosition.Position, direction, Object, NewConstants.LayerNumbers.ENEMY_ATTACK);

    private void WaitForGrowth()
    {
        if ((mElapsedPreAttackTimer += Clock.Delta) >= IDLE_PRE_ATTACK_DURATION) StateMachine.InterpretMessage(AttackActivated);
    }

    private void Grow()
    {
        mElapsedPreAttackTimer = 0;
        mAttack!.GrowthShuriken();
        mAttackRunPayload = After(mAttack.AnimationGrowthLength + TIME_SHURIKEN_GROWN_SPINNING, () => StateMachine.InterpretMessage(Shot));
    }

    private PropStateKey ShotShurikenAttack()
    {
        ParticleRetriever.Emit(ParticleAlias.DavedShurikenShot, _exitProjectilePosition.Position);
        TakeShuriken().Alive()?.ConfigureAndRun(PackFor((MainCharacter.Instance!.Position - _exitProjectilePosition.Position).NormalizedIgnoringY()));
        return StayOnOrNot();
    }

    private void RemoveShurikenAttack()
    {
        mAttackRunPayload?.Stop();
        TakeShuriken().Alive()?.RemoveIfOwnedBy(Object);
    }

    private Attack_DavedShuriken? TakeShuriken()
    {
        var shuriken = mAttack;
        mAttack = null;
        if (shuriken) shuriken.Object.SetParent(mShurikenPoolParent.Alive());
        return shuriken;
    }
}
