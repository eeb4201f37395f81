using vorel.Corvane.Characters;
using vorel.Corvane.Weapons;
using static CharacterStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

// The rival fishes for the hero from under his shield: summon, aim, shot, pull.

/// <summary>Launcher and hooks, as the four states hand them on.</summary>
internal static class DavedTackle
{
    public static Vector3 PointInFront(this AbstractEnemy_Daved daved, int distance) => daved.Position.RemoveY() + daved.GetNormalizedDirectionToMainCharIgnoringY() * distance;

    public static void KeepInFrontOf(this StateDataPack_Daved_ToHookAttack tackle, AbstractEnemy_Daved daved) =>
        tackle.TrapHookSpawner.Object.Position = daved.PointInFront(tackle.TrapHookSpawnerDistance);

    public static void Tell(this StateDataPack_Daved_ToHookAttack tackle, PropMessage message)
    {
        if (tackle.TrapHookSpawner && tackle.TrapHookSpawner.Object.Active) tackle.TrapHookSpawner.StateMachine.InterpretMessage(message);
        foreach (var hook in tackle.TrapHooks)
            if (IsOut(hook)) hook.StateMachine.InterpretMessage(message);
    }

    public static bool HasHooksOut(this StateDataPack_Daved_ToHookAttack tackle) => tackle.TrapHooks.Exists(IsOut);

    public static void StopFishing(this AbstractEnemy_Daved daved, StateDataPack_Daved_ToHookAttack? tackle)
    {
        tackle?.Tell(PropMessage.Destroyed);
        daved.DeactivateShield();
    }

    private static bool IsOut(Trap_DavedHook hook) => hook && hook.Object.Active && !hook.GetIsDestroyed();
}

public sealed class DavedState_FishingAttackSummon(Character character) : AbstractEnemyState_PreAttack_Ranged(character)
{
    private const int FRAME_TO_SPAWN_HOOK_SPAWNER = 0;
    private const int DISTANCE_TO_SPAWN_HOOK_SPAWNER_NO_SHIELD = 70, DISTANCE_TO_SPAWN_HOOK_SPAWNER_WITH_SHIELD = 130;       // units

    private StateDataPack_Daved_ToHookAttack? mHookAttackDataPack;

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    public override int MinRange => 225;                         // units
    public override AggroCategories AggroCategory => AggroCategories.Daved;
    public override bool IsHitInvulnerable() => Daved.HasShieldInFishingAttack();
    protected override string GetAnimationName() => "Fishing_Summon";
    protected override int? TryGetFrameToShowAttackWarningAt() => null;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_TO_SPAWN_HOOK_SPAWNER, SpawnLauncher)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<DavedState_FishingAttackAim>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => mHookAttackDataPack;

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Daved.ResetLastAttackWasMeleeCounter();
        mHookAttackDataPack = null;
        if (Daved.HasShieldInFishingAttack()) Daved.ActivateShield();
    }

    private void SpawnLauncher()
    {
        int distance = Daved.HasShieldInFishingAttack() ? DISTANCE_TO_SPAWN_HOOK_SPAWNER_WITH_SHIELD : DISTANCE_TO_SPAWN_HOOK_SPAWNER_NO_SHIELD;
        if (SpawnerManager.SpawnProp<Trap_DavedHookSpawner>(Daved.PointInFront(distance)) is { } launcher) mHookAttackDataPack = new(launcher, distance, []);
    }

    protected override void StateUpdate_Overridable()
    {
        mHookAttackDataPack?.KeepInFrontOf(Daved);
        base.StateUpdate_Overridable();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        if (mElapsed <= mTargetTime) Daved.StopFishing(mHookAttackDataPack);
    }
}

public sealed class DavedState_FishingAttackAim : AbstractEnemyState_BaseAttacking
{
    private const float AIM_DURATION = 2.33f;                    // seconds
    private const int WARNING_FROM = 55, WARNING_UNTIL = 10;     // frames before its end

    private StateDataPack_Daved_ToHookAttack mHookAttackDataPack = null!;

    public DavedState_FishingAttackAim(Character character) : base(character) => mLookToMainCharOnUpdate = true;

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    public override bool IsHitInvulnerable() => Daved.HasShieldInFishingAttack();
    protected override string GetAnimationName() => "Fishing_Aim";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => AIM_DURATION;
    protected override int? TryGetFrameToShowAttackWarningAt() => Math.Max(0, ConvertSecondsToFrame(AIM_DURATION) - WARNING_FROM);
    protected override int? TryGetFrameToHideAttackWarningAt() => ConvertSecondsToFrame(AIM_DURATION) - WARNING_UNTIL;
    protected override AggroCategories? GetUseHelperAttackStarterClass() => AggroCategories.Daved;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<DavedState_FishingAttackShot>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => mHookAttackDataPack;

    // Refused, it must clear away what the summon has left for it.
    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack)
    {
        var tackle = dataPack as StateDataPack_Daved_ToHookAttack;
        if (tackle is not null && base.TryBegin(dataPack)) return true;
        Daved.StopFishing(tackle);
        return false;
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mHookAttackDataPack = (StateDataPack_Daved_ToHookAttack)dataPack!;
        mHookAttackDataPack.Tell(PropMessage.HookAim);
        base.OnStateActivated_Overridable(dataPack);
    }

    protected override void StateUpdate_Overridable()
    {
        mHookAttackDataPack.KeepInFrontOf(Daved);
        base.StateUpdate_Overridable();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        if (mElapsed <= mTargetTime) Daved.StopFishing(mHookAttackDataPack);
    }
}

/// <summary>Fires a fan of hooks, and lasts until the first of them turns back.</summary>
public sealed class DavedState_FishingAttackShot(Character character) : AbstractEnemyState(character)
{
    private const int ATTACK_FRAME = 5;
    private const float ODD_HOOK_ANGLE = 10, EVEN_HOOK_ANGLE = 15;               // degrees between neighbours, by the number of hooks

    private StateDataPack_Daved_ToHookAttack mHookAttackDataPack = null!;
    private bool mLeadsToPull;

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    public override bool IsHitInvulnerable() => Daved.HasShieldInFishingAttack();
    protected override string GetAnimationName() => "Fishing_Release";
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(ATTACK_FRAME, Shoot)];

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) =>
        (mHookAttackDataPack, mLeadsToPull) = ((StateDataPack_Daved_ToHookAttack)dataPack!, false);

    private void Shoot()
    {
        mHookAttackDataPack.Tell(PropMessage.HookShot);
        var launcher = mHookAttackDataPack.TrapHookSpawner;
        int count = Daved.GetNumberOfHooksShot();
        float spacing = count % 2 == 1 ? ODD_HOOK_ANGLE : EVEN_HOOK_ANGLE;
        for (int i = 0; i < count; i++)
        {
            if (SpawnerManager.SpawnProp<Trap_DavedHook>(launcher.ExitChainTransform.Position) is not { } hook) continue;
            hook.Initialize(launcher, mEnemy, PositionCheck.Turned(mEnemy.GetNormalizedDirectionToMainCharIgnoringY(), (i - (count - 1) / 2f) * spacing));
            mHookAttackDataPack.TrapHooks.Add(hook);
        }
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        FishingAttackReturningEmpty => Pull(PropMessage.HookPullEmpty),
        FishingAttackReturningCaptured => Pull(PropMessage.HookPullCaptured),
        FishingAttackDestroyed => mHookAttackDataPack.HasHooksOut() ? Transition.None : GoTo<AbstractEnemyState_WaitAndDecide>(),
        _ => base.Answer(message, pack),
    };

    private Transition Pull(PropMessage how)
    {
        mLeadsToPull = true;
        mHookAttackDataPack.Tell(how);
        return GoTo<DavedState_FishingAttackPull>(mHookAttackDataPack);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        if (!mLeadsToPull) Daved.StopFishing(mHookAttackDataPack);
    }
}

/// <summary>Lasts until the hooks are back. If one brings the hero, a sword attack follows.</summary>
public sealed class DavedState_FishingAttackPull : AbstractEnemyState
{
    private const float WAIT_AFTER_EMPTY_PULL = 0.5f;            // seconds

    private StateDataPack_Daved_ToHookAttack mHookAttackDataPack = null!;
    private Type? mNextStateTransition;

    public DavedState_FishingAttackPull(Character character) : base(character) => mAutomaticallyHideAttackWarningOnStateDeactivation = false;

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;
    private Trap_DavedHook? HookWithHero => mHookAttackDataPack.TrapHooks.Find(hook => hook.HasCaptured);

    public override bool IsHitInvulnerable() => Daved.HasShieldInFishingAttack();
    protected override string GetAnimationName() => "Fishing_Pull";

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) =>
        (mHookAttackDataPack, mNextStateTransition) = ((StateDataPack_Daved_ToHookAttack)dataPack!, null);

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        FishingAttackCaptured => PrepareAttack(),
        FishingAttackReturnedEmpty => HookWithHero ? Transition.None : EndPull(),
        FishingAttackReturnedWithPlayer => new(mNextStateTransition ?? Daved.GetNextStateFromPlayerWasFished()),
        FishingAttackDestroyed => mHookAttackDataPack.HasHooksOut() ? Transition.None : EndPull(),
        _ => base.Answer(message, pack),
    };

    private Transition PrepareAttack()
    {
        mHookAttackDataPack.Tell(PropMessage.HookPullCaptured);
        mNextStateTransition = Daved.GetNextStateFromPlayerWasFished();
        if (mNextStateTransition == typeof(DavedState_InstantlyAttack) && HookWithHero.Alive() is { } hook) mEnemy.ActivateAttackWarning(hook.FixedFollowerVelocityProviderToCharImmobilized.Time);
        return Transition.None;
    }

    private Transition EndPull()
    {
        Daved.DeactivateShield();                                // no path leads out of its obstacle
        return GoTo<AbstractEnemyState_WaitAndDecide>(PositionCheck.CheckValidPosition(mEnemy, Hero.Position, PathStatus.Complete)
            ? new StateDataPack_Enemy_ToWaitAndDecide(WAIT_AFTER_EMPTY_PULL, false)
            : new StateDataPack_Enemy_ToWaitAndDecideAndNextState(StateOf<GenericEnemyState_Surrounding>(), WAIT_AFTER_EMPTY_PULL, false));
    }

    protected override void OnStateDeactivated_Overridable() => Daved.StopFishing(mHookAttackDataPack);
}

/// <summary>The umbrella under which the rival fishes. The hero's hook bounces off it.</summary>
[PoolElementDescriptor("Prefabs/Daved_Shield", 10)]
public sealed class Daved_Shield : Boss_Shield, IHookPullable
{
    [Content("solid: keeps the hero out")] public Collider Rim { get; private set; } = null!;

    private NavObstacle mNavMeshObstacle = null!;
    private Animator mAnimator = null!;
    private SchedulePayload? mIdlePayload;
    private bool mIsInUse;                                       // its base also drops it once at its creation

    public HookInteractionStates GetCurrentHookInteractionState() => HookInteractionStates.Obstruct;
    public Collider GetParticleCollider() => FindBelow<Collider>()!;
    public Bounds GetCameraBounds() => GetParticleCollider().Bounds.ConvertYToZ(Object.Position.Z);

    protected override void InternalAwake() => (mNavMeshObstacle, mAnimator) = (FindBelow<NavObstacle>()!, Find<Animator>()!);

    protected override void InternalActivateShield()
    {
        mIsInUse = mNavMeshObstacle.Enabled = true;
        mAnimator.CrossFade("Begin", 0);
        mIdlePayload = this.After(mAnimator.GetAnimationLength("Begin", 1), () => mAnimator.CrossFade("Idle", 0));
    }

    protected override void InternalDeactivateShield()
    {
        mNavMeshObstacle.Enabled = false;
        mIdlePayload?.Stop();
        if (mIsInUse) mAnimator.CrossFade("End", 0);
    }

    protected override void InternalShieldParticlesStopped()
    {
        if (!mIsInUse) return;
        mIsInUse = false;
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }
}
