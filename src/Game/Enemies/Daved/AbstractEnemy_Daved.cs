using vorel.Corvane.Configurations;
using vorel.Corvane.Weapons;

/// <summary>The rival. He fights as the hero does, and draws his answers to hits and hooks from weighted bags. Whom he kills loses fish and bait to him.</summary>
public abstract partial class AbstractEnemy_Daved : AbstractEnemy_DefaultBehaviour_Small_Ranged, ITotemOwner, IPoisonOwner
{
    private const float AGENT_DELAY_AFTER_SHIELD = 0.1f;         // seconds; the shield's obstacle must be gone first

    /// <summary>In a bag: he takes the hit or the hook.</summary>
    private sealed class NoReaction;

    [Content("the part that rises in a jump")] private SceneObject _jumpingGameobject = null!;
    [Content("seconds that his poison trap lasts; 0 for as long as its smoke")] private float _attackMushroomPoisonDuration;

    private readonly List<Attack_DavedCapsule> mCurrentlySummonedCapsules = [];
    private ControlledRandomizer<Type> mDashRandomizer = null!, mAvoidedHitRandomizer = null!, mCollidedWithHookRandomizer = null!,
        mKnockedRandomizer = null!, mPlayerWasFishedRandomizer = null!, mJumpedRandomizer = null!;
    private IAttackStarterState mAttackStarter_Capsule = null!, mAttackStarter_Melee = null!, mAttackStarter_Fishing = null!;
    private IAttackStarterState? mLastAttackUsed;
    private Type? mAvoidedHitState;
    private AbstractLureBehaviour? mLure;
    private FishingRod? mWatchedRod;
    private Action? mPullHookBack;
    private Daved_Shield? mShield;
    private SchedulePayload? mNavMeshAgentEnablePayload;
    private bool mReceivedSpecialAttackHit;
    private int mLastAttackWasMeleeCounter;

    [Content("share of a poison cloud's largest radius over its life, both 0 to 1")] public Curve DamageRadius { get; private set; } = null!;
    [Content("units")] public float MaxDamageRadius { get; private set; }
    [Content("where the trail of his dash hangs")] public SceneObject DashParticlePivot { get; private set; } = null!;

    /// <summary>The hero's opening: no hit and no hook is avoided.</summary>
    public bool ForceTakeHit { get; set; }

    public SceneObject JumpingGameObject => _jumpingGameobject;
    public float AttackMushoroomPoisonDuration => _attackMushroomPoisonDuration > 0 ? _attackMushroomPoisonDuration : Attack_MushroomPoison.NaturalDuration;
    public List<Puzzle_DavedTotem> CurrentlySummonedTotems { get; } = [];

    /// <summary>Capsules in the air count too.</summary>
    public int TotalSummonedTotems => CurrentlySummonedTotems.Count + mCurrentlySummonedCapsules.Count;

    public override AudioID GetAudioID_Aggro => AudioID.Default;
    public override AudioID GetAudioID_Death => AudioID.Default;
    public override bool IsEnemyAffectedByDificculty() => false;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = GetTotalLife(), AggressiveSpeed = 200, SurroundSpeed = 180, TierType = GetTier() };

    // ---- states

    public override Type GetInitialState() => typeof(DavedState_IdleFishingRise);
    protected override Type GetAggressiveState() => typeof(DavedState_Aggressive);
    protected override Type GetDamagePauseState() => typeof(DavedState_DamagePause);
    protected override Type GetWaitAndDecideState() => typeof(DavedState_WaitAndDecide);
    protected override Type GetKnockdownFlyingState() => typeof(DavedState_Knockdown_Flying);
    protected override Type GetSurroundingState() => typeof(DavedState_Surrounding);
    protected override Type GetFishingStunnedState() => typeof(DavedState_FishingStun);
    protected override Type GetDamageStaggerState() => typeof(DavedState_DamageStagger);
    protected override Type GetKnockdownKnockedState() => typeof(DavedState_Knockdown_Knocked);
    protected override Type GetKnockdownRisingState() => typeof(DavedState_Knockdown_Rising);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
    [
        typeof(DavedState_MeleeAttack), typeof(DavedState_InstantlyAttack), typeof(DavedState_MeleeAttack_WithoutStarter), typeof(DavedState_CapsuleAttack),
        typeof(DavedState_FishingAttackSummon), typeof(DavedState_FishingAttackAim), typeof(DavedState_FishingAttackShot), typeof(DavedState_FishingAttackPull),
        typeof(DavedState_Parry_Melee), typeof(DavedState_Parry_Hook), typeof(DavedState_CounterAttack), typeof(DavedState_Dash), typeof(DavedState_DashEnd),
        typeof(DavedState_JumpingBack_Melee), typeof(DavedState_JumpingBack_Ranged), typeof(DavedState_JumpingBack_ExploitAvoidance),
        typeof(DavedState_PoisonTrap), typeof(DavedState_RunningAway), typeof(DavedState_IdleFishingRise), typeof(DavedState_IdleFishingJumpingBack),
    ];

    protected override void OnStateMachineInitialized()
    {
        base.OnStateMachineInitialized();
        mAttackStarter_Capsule = GetState<DavedState_CapsuleAttack>();
        mAttackStarter_Melee = GetState<DavedState_MeleeAttack>();
        mAttackStarter_Fishing = GetState<DavedState_FishingAttackSummon>();
        FillBags();
    }

    // Other enemies begin idle, and so learn that the hero is near. He would never join in again once he has lost sight of him.
    protected override void InternalOnStateChanged(CharacterStateMachine stateMachine, AbstractCharacterStateDataPack? dataPack)
    {
        base.InternalOnStateChanged(stateMachine, dataPack);
        if (stateMachine.CurrentState is GenericEnemyState_Idle) ReportRangesAnew();
    }

    /// <summary>At the beginning of the duel, the rival faces the shoal as he did while fishing.</summary>
    public void LookToShoal()
    {
        if (FindAbove<NPC_Enemy_Controller>() is { } controller) LookTo(controller.IsLookingRight ? Vector3.UnitX : -Vector3.UnitX);
    }

    // ---- reactions

    private void FillBags()
    {
        mDashRandomizer = new([
            Chance<DavedState_InstantlyAttack>(GetChanceToDashInstantlyAttack()), Chance<DavedState_MeleeAttack_WithoutStarter>(GetChanceToDashMeleeAttack()),
            Chance<DavedState_Surrounding>(GetChanceToDashSurrounding()), Chance<DavedState_WaitAndDecide>(GetChanceToDashNoWaitAndDecide()),
            Chance<DavedState_Aggressive>(GetChanceToDashAgressive())]);
        mAvoidedHitRandomizer = new([
            Chance<DavedState_JumpingBack_Melee>(GetChanceToAvoidedHitJumpingBackMelee()), Chance<DavedState_Parry_Melee>(GetChanceToAvoidedHitParry()),
            Chance<DavedState_Dash>(GetChanceToAvoidedHitDash()), Chance<NoReaction>(GetChanceToAvoidedHitFail())]);
        mCollidedWithHookRandomizer = new([
            Chance<DavedState_JumpingBack_Ranged>(GetChanceToHookedJumpingBackRanged()), Chance<DavedState_Parry_Hook>(GetChanceToHookedParry()),
            Chance<NoReaction>(GetChanceToHooked())]);
        mKnockedRandomizer = new([Chance<DavedState_PoisonTrap>(GetChanceToKnockedPoisonTrap()), Chance<DavedState_Knockdown_Rising>(GetChanceToKnockedRising())]);
        mPlayerWasFishedRandomizer = new([
            Chance<DavedState_MeleeAttack_WithoutStarter>(GetChanceToPlayerWasFishedMeleeAttack()), Chance<DavedState_InstantlyAttack>(GetChanceToPlayerWasFishedInstantlyAttack())]);
        mJumpedRandomizer = new([
            Chance<DavedState_Aggressive>(GetChanceToJumpedRangedAgressive()), Chance<DavedState_WaitAndDecide>(GetChanceToJumpedWaitAndDecide()),
            Chance<DavedState_Surrounding>(GetChanceToJumpedSurrounding())]);
    }

    private static KeyValuePair<Type, int> Chance<T>(int weight) => new(typeof(T), weight);

    public Type GetNextStateFromDash() => mDashRandomizer.Draw();
    public Type GetNextStateFromKnocked() => mKnockedRandomizer.Draw();
    public Type GetNextStateFromPlayerWasFished() => mPlayerWasFishedRandomizer.Draw();
    public Type GetNextStateFromJumped() => mJumpedRandomizer.Draw();

    /// <summary>Null for none; the next draw from that bag is then always a reaction.</summary>
    private Type? DrawReaction(ControlledRandomizer<Type> bag)
    {
        var reaction = ForceTakeHit ? typeof(NoReaction) : bag.Draw();
        if (reaction != typeof(NoReaction)) return reaction;
        bag.DiscardFirstWhileOfType(typeof(NoReaction));
        return null;
    }

    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit)
    {
        if (hit.Owner == this) return false;
        mReceivedSpecialAttackHit = hit.Info.IsSpecial;
        return base.OnHitTook(normalizedDirection, hit);
    }

    protected override bool TryTakeHit(Vector3 normalizedDirection, AbstractAttackInfo attackInfo)
    {
        if (StateMachine.CurrentState is DavedState_FishingStun or DavedState_DamageStagger || mReceivedSpecialAttackHit || ForceTakeHit) return true;
        mAvoidedHitState = DrawReaction(mAvoidedHitRandomizer);
        return mAvoidedHitState is null;
    }

    protected override Transition TryGetDefaultStateToTransisitonToOnAvoidedHit() => mAvoidedHitState is null ? Transition.None : new(mAvoidedHitState);

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message != eStateMachineMessage.CollidedWithAnyLure) return base.GetDefaultStateMachineTransition(message, pack);
        return DrawReaction(mCollidedWithHookRandomizer) is { } reaction ? new(reaction) : Transition.None;
    }

    // ---- the hero's hook: he hears of it before it acts, so the state that he enters decides what it does

    protected override void OnHookCreated(AbstractLureBehaviour hook)
    {
        StopWatchingHook();
        (mLure, mWatchedRod) = (hook, Hero.FishingRod);
        hook.OnHookGoingEvent += HandleOnHookGoingEvent;
        mWatchedRod.OnFishingFinished += HandleOnFishingFinished;
        base.OnHookCreated(hook);
    }

    private void HandleOnHookGoingEvent(Collider collider, Action pullHookBack)
    {
        if (collider != SceneColliderContainer.Collider && collider != CombatColliderContainer.Collider) return;
        if (GetCurrentHookInteractionState() != HookInteractionStates.Attach) return;
        mPullHookBack = pullHookBack;
        SendStateMessage(eStateMachineMessage.CollidedWithAnyLure);
    }

    private void HandleOnFishingFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject)
    {
        if (!mLure) Log.Info("<color=red><b>DAVED - mLure == null</b></color>");
        StopWatchingHook();
    }

    private void StopWatchingHook()
    {
        if (mLure) mLure.OnHookGoingEvent -= HandleOnHookGoingEvent;
        if (mWatchedRod) mWatchedRod.OnFishingFinished -= HandleOnFishingFinished;
        (mLure, mWatchedRod, mPullHookBack) = (null, null, null);
    }

    public void TryPullHookBack() => mPullHookBack?.Invoke();

    // ---- the choice of the next attack

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable()
    {
        var starters = GetIAttackerStatesPrioritiesList();
        if (TotalSummonedTotems >= GetMaxNumberOfCapsulesAttack() || AggroOverseer.Instance.GetIsCategoryAllocated(mAttackStarter_Capsule.AggroCategory))
        {
            starters.Remove(mAttackStarter_Capsule);
            if (mLastAttackUsed == mAttackStarter_Capsule) mLastAttackUsed = null;
        }
        else Offer(mAttackStarter_Capsule);

        if (mLastAttackUsed is not null && StateMachine.PreviousState is DavedState_Parry_Hook) return mLastAttackUsed;
        mLastAttackUsed = AttackStarterSelectorTemplates.SelectOneConsiderIslandToNotRangedAttackAndConsiderPriority(this, starters);
        Offer(mAttackStarter_Melee);
        Offer(mAttackStarter_Fishing);
        return mLastAttackUsed;
    }

    private void Offer(IAttackStarterState starter) => GetIAttackerStatesPrioritiesList().TryAdd(starter, starter.AttackPriority);

    private bool IsTooCloseToFish => !GetIsAttackOutsideMinRange(mAttackStarter_Fishing.SquaredRangeID);

    public void IncLastAttackWasMeleeCounter() => mLastAttackWasMeleeCounter++;
    public void ResetLastAttackWasMeleeCounter() => mLastAttackWasMeleeCounter = 0;
    public bool IsMeleeInRangeAndFishingNot() => GetIsAttackInsideMaxRange(mAttackStarter_Melee.SquaredRangeID) && IsTooCloseToFish;

    /// <summary>A hero who stays close must not get the opening after the sword attack again and again.</summary>
    public bool IsMeleeingTooMuch() => IsMeleeInRangeAndFishingNot() && mLastAttackWasMeleeCounter > 1;

    public void RemoveFishingFromPrioritiesListIfNotOutsideMinRange()
    {
        if (IsTooCloseToFish) GetIAttackerStatesPrioritiesList().Remove(mAttackStarter_Fishing);
    }

    // ---- capsules, totems and the shield

    public void OnCapsuleSummoned(Attack_DavedCapsule capsule) => KeepUntilPooled(mCurrentlySummonedCapsules, capsule);
    public void OnTotemSummoned(Puzzle_DavedTotem totem) => KeepUntilPooled(CurrentlySummonedTotems, totem);

    private static void KeepUntilPooled<T>(List<T> list, T summoned) where T : Component
    {
        list.Add(summoned);
        summoned.Find<PoolElement>()!.PoolElementActionFinished += Forget;

        void Forget(PoolElement element)
        {
            element.PoolElementActionFinished -= Forget;
            list.Remove(summoned);
        }
    }

    public void ActivateShield()
    {
        mNavMeshAgentEnablePayload?.Stop();
        mShield = PoolManager.Instance.PopWithoutPoolElement<Daved_Shield>();
        if (!mShield) return;
        NavigationAgent!.Enabled = false;
        mShield.Object.Position = Position;
        mShield.ActivateShield();
        World.Physics.Ignore(mShield.Rim, SceneColliderContainer.Collider);
    }

    public void DeactivateShield()
    {
        if (!mShield) return;
        mShield.DeactivateShield(forceStop: false);
        mShield = null;
        mNavMeshAgentEnablePayload = After(AGENT_DELAY_AFTER_SHIELD, () => NavigationAgent!.Enabled = true);
    }

    // ---- sleep and death

    protected override void OnSleep()
    {
        DeactivateShield();
        mNavMeshAgentEnablePayload?.Stop();
        NavigationAgent!.Enabled = true;
        StopWatchingHook();
        base.OnSleep();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mNavMeshAgentEnablePayload?.Stop();
        StopWatchingHook();
    }

    public override void OnDeath()
    {
        foreach (var capsule in mCurrentlySummonedCapsules.ToArray()) capsule.RemoveIfOwnedBy(Object);       // it would plant a totem that outlives him
        foreach (var totem in CurrentlySummonedTotems.ToArray()) totem.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.Destroyed);
        base.OnDeath();
        DropRewardOnce();
        FindAbove<NPC_Enemy_Controller>()?.RemoveDavedFromShoal();
        mNavMeshAgentEnablePayload?.Stop();
        StopWatchingHook();
    }

    private void DropRewardOnce()
    {
        if (GameStateManager.ActiveGameState is not { hasKilledDaved: false } game) return;
        DropItemManager.Instance.TryDropItems(TournamentManager.GetDavedDropList(game.tournamentEndDate, GetMapRegion()), Object, callDropItemEvent: false);
        game.hasKilledDaved = true;
    }

    /// <summary>All his attacks knock down, and the difficulty changes none of them.</summary>
    public static AttackInfo_Enemy CreateAttackInfo(int damage, bool hitsProps)
    {
        var info = hitsProps ? new AttackInfo_Enemy(AbstractAttackInfo.DazeTypes.Knockdown, Interactors.PropInteractor) : new(AbstractAttackInfo.DazeTypes.Knockdown);
        (info.BaseDamage, info.IsAttackAffectedByDifficulty) = (damage, false);
        return info;
    }
}
