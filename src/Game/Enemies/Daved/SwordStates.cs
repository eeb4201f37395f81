/*
 * Holds the rival's close combat, in which states hand over to one another. An ordinary sword
 * attack starts from the chase and ends in running away. A dash settles at its start what will
 * follow, carries that through its closing clip in a data pack, and ends in a sword attack or
 * another state. A parried blow leads to a counterattack, while a parried hook lets him resume his
 * chase or choose anew. Two things on the enemy are shared: the ForceTakeHit flag, raised at the
 * blow and cleared on leaving, and the count of ordinary sword attacks, which feeds the check
 * against long streaks.
 */
using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// The rival at close quarters: sword attacks, dash and parries.

internal static class DavedSword
{
    private const int DAMAGE = 100;

    /// <summary>Distance and translation in units, duration in seconds.</summary>
    public static AttackInfo_Enemy Slash(bool hitsProps, int distance = 150, int translation = 80, float duration = 0.2f)
    {
        // The defaults fit the ordinary sword attack; the counterattack and the instant attack
        // pass just the values in which they differ.
        var info = AbstractEnemy_Daved.CreateAttackInfo(DAMAGE, hitsProps);
        (info.DistanceOfOwner, info.BaseAttackTranslation, info.AttackDuration) = (distance, translation, duration);
        return info;
    }
}

/// <summary>From the blow until he has run away, the rival is open to hits and the hook.</summary>
public sealed class DavedState_MeleeAttack(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    public override int MaxRange => 200;                         // units
    public override int AttackPriority => 2;
    public override AggroCategories AggroCategory => AggroCategories.Daved;
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Zombie_MeleeSmall_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override string GetAnimationName() => "SwordAttack";
    protected override int GetWeaponSwooshFrame() => 49;
    /// <summary>
    /// Falls inside the lunge, which starts at frame 52 and lasts 15 frames, so he is still moving
    /// forward when the blow comes.
    /// </summary>
    protected override int GetCreateAttackFrame() => 60;
    /// <summary>
    /// Speeds up the whole clip, so the frame numbers here hold for a runner too; at 1.5 times the
    /// speed, frame 60 comes after two thirds of the usual time.
    /// </summary>
    protected override float GetAnimationSpeedMultiplier_Level2() => base.GetAnimationSpeedMultiplier_Level2() * Daved.Haste();
    protected override AttackInfo_Enemy CreateAttackInfo() => DavedSword.Slash(hitsProps: true);
    /// <summary>
    /// The lunge is shortened when the hero is already within reach, whereas the follow-up attacks
    /// keep their full translation.
    /// </summary>
    protected override MovementData CreateMovementData() => new(this, startFrame: 52, numberOfFrames: 15, translation: 100, downscaleTranslationIfCloserThanAttackRange: true);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_RunningAway>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;
    /// <summary>
    /// Counted on entering, so an attack that is broken off before its blow adds to the streak as
    /// well.
    /// </summary>
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => Daved.IncLastAttackWasMeleeCounter();

    /// <summary>
    /// Until the blow he may still avoid things; from this frame on the flag forbids it. The base
    /// actions must stay in the list.
    /// </summary>
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() =>
        [new(GetCreateAttackFrame(), () => Daved.ForceTakeHit = true), .. base.GetFrameStampedActions_Level2()];

    protected override void OnStateDeactivated_Overridable()
    {
        // Has to happen on leaving by whatever way, or he would stay open in later states. Running
        // away raises the flag again for itself.
        Daved.ForceTakeHit = false;
        // Covers an attack cut short while its warning is still showing.
        mEnemy.DeactivateAttackWarning();
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>A sword attack that a dash, a parry or the rival's hook leads into.</summary>
public abstract class AbstractDavedState_FollowUpAttack(Character character) : AbstractEnemyState_AttackingWithoutStarter<Attack_Slash>(character)
{
    protected AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    protected override AudioID EnterSound => AudioID.Enemies_Desert_Lobster_Assassin_ShowBackstabAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Medium_Weapon;
    protected override AggroCategories? GetUseHelperAttackStarterClass() => AggroCategories.Daved;
    /// <summary>
    /// Follow-up attacks end the streak instead of adding to it, so only ordinary sword attacks in
    /// a row lead to the avoiding jump.
    /// </summary>
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => Daved.ResetLastAttackWasMeleeCounter();
}

/// <summary>One that leaves him open, as <see cref="DavedState_MeleeAttack"/> does.</summary>
public abstract class AbstractDavedState_FollowUpAttackWithOpening(Character character) : AbstractDavedState_FollowUpAttack(character)
{
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_RunningAway>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;

    /// <summary>
    /// The frame comes from the subclass: 60 for the sword attack, 34 for the counterattack.
    /// </summary>
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() =>
        [new(GetCreateAttackFrame(), () => Daved.ForceTakeHit = true), .. base.GetFrameStampedActions_Level2()];

    protected override void OnStateDeactivated_Overridable()
    {
        Daved.ForceTakeHit = false;
        mEnemy.DeactivateAttackWarning();
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>
/// Shares clip, swoosh and blow frame with DavedState_MeleeAttack, so a change to the clip concerns
/// both. It applies no haste, and thus plays at the base speed for a runner too.
/// </summary>
public sealed class DavedState_MeleeAttack_WithoutStarter(Character character) : AbstractDavedState_FollowUpAttackWithOpening(character)
{
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Zombie_MeleeSmall_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override string GetAnimationName() => "SwordAttack";
    /// <summary>
    /// The warning goes 20 frames before the blow.
    /// </summary>
    protected override int? TryGetFrameToHideAttackWarningAt() => 40;
    protected override int GetWeaponSwooshFrame() => 49;
    protected override int GetCreateAttackFrame() => 60;
    protected override AttackInfo_Enemy CreateAttackInfo() => DavedSword.Slash(hitsProps: true);
    protected override MovementData CreateMovementData() => new(this, startFrame: 52, numberOfFrames: 15, translation: 80, downscaleTranslationIfCloserThanAttackRange: false);
}

public sealed class DavedState_CounterAttack(Character character) : AbstractDavedState_FollowUpAttackWithOpening(character)
{
    protected override string GetAnimationName() => "CounterAttack";
    protected override int? TryGetFrameToHideAttackWarningAt() => 25;
    protected override int GetCreateAttackFrame() => 34;
    /// <summary>
    /// Reaches further and lasts longer than the ordinary blow, 300 units in 0.3 seconds against 80
    /// in 0.2, and spares props.
    /// </summary>
    protected override AttackInfo_Enemy CreateAttackInfo() => DavedSword.Slash(hitsProps: false, translation: 300, duration: 0.3f);
    /// <summary>
    /// Five frames from 31, so the blow at 34 comes in the middle of this short step.
    /// </summary>
    protected override MovementData CreateMovementData() => new(this, startFrame: 31, numberOfFrames: 5, translation: 25, downscaleTranslationIfCloserThanAttackRange: false);
}

/// <summary>Too quick for a warning of its own: the dash or the pull before it shows one.</summary>
public sealed class DavedState_InstantlyAttack(Character character) : AbstractDavedState_FollowUpAttack(character)
{
    protected override string GetAnimationName() => "SwordAttack_Instant";
    /// <summary>
    /// Ends a warning that this state did not open: it was shown earlier and has to outlast the
    /// change of state to get here.
    /// </summary>
    protected override int? TryGetFrameToHideAttackWarningAt() => 5;
    protected override int GetCreateAttackFrame() => 25;
    protected override AttackInfo_Enemy CreateAttackInfo() => DavedSword.Slash(hitsProps: false, distance: 200);
    /// <summary>
    /// Runs from frame 18 to 28, around the blow at 25.
    /// </summary>
    protected override MovementData CreateMovementData() => new(this, startFrame: 18, numberOfFrames: 10, translation: 80, downscaleTranslationIfCloserThanAttackRange: false);
}

// ---- dash

/// <summary>Behind the hero if an attack is to follow, otherwise away from him.</summary>
public sealed class DavedState_Dash : AbstractEnemyState_MoveAroundPlayer
{
    private const float SPEED_MULTIPLIER = 7;
    private const int DISTANCE_BEHIND_HERO = 200;                // units

    /// <summary>
    /// Chosen anew at each activation; the destination, the warning and the message to
    /// DavedState_DashEnd all depend on it.
    /// </summary>
    private Type mNextStateTransitionFromDash = null!;
    private ParticleEmitter? mParticleSystem;
    /// <summary>
    /// Where the emitter hung before it was attached to him, kept so that it can be put back there.
    /// </summary>
    private SceneObject? mPoolParticleParent;
    private float mDashDuration;                                 // seconds

    public DavedState_Dash(Character character) : base(character)
    {
        CurrentHookInteractionState = HookInteractionStates.Ignore;
        // The warning must not be hidden on leaving, because it is meant to last through
        // DavedState_DashEnd into the instant attack. He looks where he is going, not at the hero.
        mLookToMainCharOnUpdate = mCheckMovingInPlace = mAutomaticallyHideAttackWarningOnStateDeactivation = false;
        mLookToImmediateDestination = true;
    }

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;
    private bool LeadsToInstantAttack => mNextStateTransitionFromDash == typeof(DavedState_InstantlyAttack);
    /// <summary>
    /// Only these two attacks need him behind the hero. A new attack in the dash's bag must be
    /// added here, or he would dash away before striking.
    /// </summary>
    private bool LeadsToAttack => LeadsToInstantAttack || mNextStateTransitionFromDash == typeof(DavedState_MeleeAttack_WithoutStarter);

    public override bool IsHitInvulnerable() => true;
    protected override AudioID EnterSound => AudioID.Enemies_Swamp_VovOza_Ranged02_JumpLaugh;
    protected override string GetAnimationName() => "DashPre";
    protected override bool GetShouldLoopAnimation() => false;
    protected override eMoveAroundModes GetMoveAroundMode() => eMoveAroundModes.Farthest;
    /// <summary>
    /// An angle close to the half circle, together with the fixed distance of 200, brings him to
    /// the hero's far side; without an attack to come the base values apply.
    /// </summary>
    protected override int GetMinMoveAroundAngle() => LeadsToAttack ? 160 : base.GetMinMoveAroundAngle();
    protected override int GetMaxMoveAroundAngle() => LeadsToAttack ? 180 : base.GetMaxMoveAroundAngle();
    protected override int GetMinMoveAroundDistance() => LeadsToAttack ? DISTANCE_BEHIND_HERO : base.GetMinMoveAroundDistance();
    protected override int GetMaxMoveAroundDistance() => LeadsToAttack ? DISTANCE_BEHIND_HERO : base.GetMaxMoveAroundDistance();
    protected override float GetWalkSpeedMultiplier() => base.GetWalkSpeedMultiplier() * SPEED_MULTIPLIER;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Daved.ResetLastAttackWasMeleeCounter();
        // Must come before the base activation, since the angle and distance overrides read it;
        // chosen later, they would answer for the previous dash.
        mNextStateTransitionFromDash = Daved.GetNextStateFromDash();
        base.OnStateActivated_Overridable(dataPack);
        // Lets him pass through the hero on his way behind him. The colliders come back in
        // OnStateDeactivated_Overridable.
        mEnemy.SetCollidersActivation(false);
    }

    protected override void OnPositionToMoveToWasDetermined(Vector3 position)
    {
        // Height is left out, so a slope doesn't lengthen the dash. For example, 1400 units at
        // 2800 units per second take 0.5 seconds.
        mDashDuration = (position - mEnemy.Position).RemoveY().Length() / GetMovementSpeed();
        // Only the instant attack needs this, as it is too short to warn by itself. A dash of 0.5
        // seconds and an end clip of 0.25 give a warning of 0.75.
        if (LeadsToInstantAttack) mEnemy.ActivateAttackWarning(mDashDuration + mEnemy.GetState<DavedState_DashEnd>().StateDuration);
        StartTrail();
    }

    private void StartTrail()
    {
        mParticleSystem = ParticleRetriever.Emit(ParticleAlias.DavedDashParticle, Daved.DashParticlePivot.Position);
        // Without an emitter the dash goes on with no trail, and the cleanup on leaving is skipped
        // as well.
        if (!mParticleSystem) return;
        var trail = mParticleSystem.Object;
        mPoolParticleParent = trail.Parent;
        trail.SetParent(Daved.DashParticlePivot);
        // Set after the change of parent, so that zero means the pivot itself.
        trail.LocalPosition = default;
        // The absolute value makes the mirroring repeatable: an emitter that comes back from the
        // pool with -1 stays at -1, where a plain sign change would turn it round again.
        trail.LocalScale = trail.LocalScale with { X = -MathF.Abs(trail.LocalScale.X) };
        mParticleSystem.Loops = true;
    }

    protected override void StateUpdate_Overridable()
    {
        // Time decides the end of the dash, not arrival, which keeps it in step with the length of
        // the warning.
        if (mElapsed >= mDashDuration) Send(FinishedMoving);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == FinishedMoving
        ? GoTo<DavedState_DashEnd>(new StateDataPack_Enemy_NextState(mNextStateTransitionFromDash, default, default, null))
        : base.Answer(message, pack);

    protected override void OnStateDeactivated_Overridable()
    {
        // Undone on leaving and not on arrival, so a dash that is cut short doesn't leave him
        // without colliders.
        mEnemy.SetCollidersActivation(true);
        if (!mParticleSystem) return;
        // The emitter belongs to the pool and must not stay on him. If its old parent is gone, it
        // is left without one.
        mParticleSystem.Object.SetParent(mPoolParticleParent.Alive());
        mParticleSystem.Loops = false;
        // Forgets the emitter, so that a later dash which ends before it has a trail can't touch
        // one that has been given back.
        mParticleSystem = null;
    }
}

public sealed class DavedState_DashEnd : AbstractEnemyState_Waiting
{
    private const float WAIT_AFTER_DASH = 0.5f;                  // seconds

    private StateDataPack_Enemy_NextState? mDatapack;

    /// <summary>
    /// Leaves the warning alone, as the dash does, since its duration includes this state.
    /// </summary>
    public DavedState_DashEnd(Character character) : base(character) =>
        (CurrentHookInteractionState, mAutomaticallyHideAttackWarningOnStateDeactivation) = (HookInteractionStates.Ignore, false);

    /// <summary>Seconds.</summary>
    public float StateDuration => GetTargetTime();

    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => "DashEnd";
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mDatapack = dataPack as StateDataPack_Enemy_NextState;
    /// <summary>
    /// Goes where the dash decided; entered without such a pack, he waits and decides.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => mDatapack?.NextState ?? StateOf<AbstractEnemyState_WaitAndDecide>();

    /// <summary>
    /// Only a waiting state is told to wait half a second; an attack gets no pack and starts at
    /// once. IsSubclassOf is false for the named type itself, so the test holds for types derived
    /// from it.
    /// </summary>
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() =>
        GetStateToTransitionToOnWaitTimeFinished().IsSubclassOf(typeof(AbstractEnemyState_WaitAndDecide)) ? new StateDataPack_Enemy_ToWaitAndDecide(WAIT_AFTER_DASH, false) : null;
}

// ---- parries

public abstract class AbstractDavedState_Parry : AbstractEnemyState_Waiting
{
    private const float SPARK_HEIGHT = 70;                       // units

    /// <summary>
    /// Unlike the dash, which lets the hook through, a parry stops it.
    /// </summary>
    protected AbstractDavedState_Parry(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Obstruct;

    public override bool IsHitInvulnerable() => true;
    protected override AudioID EnterSound => AudioID.BigRock_Hit;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        CombatHitMaker.Create(mEnemy.Position + Vector3.UnitY * SPARK_HEIGHT);
    }
}

/// <summary>Stuns the attacker, and pushes both apart.</summary>
public sealed class DavedState_Parry_Melee(Character character) : AbstractDavedState_Parry(character)
{
    protected override string GetAnimationName() => "Parry_Melee";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<DavedState_CounterAttack>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        // Without details of the hit there is nobody to stun or push, but the clip still plays and
        // the counterattack follows.
        if (dataPack is not StateDataPack_Enemy_DamageInfo hit) return;
        var attacker = hit.Hit.Owner;
        attacker.Alive()?.StateMachine.InterpretMessage(ApplyStunParried);
        // The rival is pushed along the direction of the blow and the attacker against it: for (1,
        // 0, 0) the attacker gets (-1, 0, 0).
        mEnemy.ReceiveKnockback(hit.NormalizedDirection, null, AttackInfo_MainCharWeapons.DEFAULT_GIVE_PARRY_KNOCKBACK_ATTACK_INFO);
        // Asked again whether he is alive, because the calls since the first check may have
        // changed that.
        attacker.Alive()?.ReceiveKnockback(-hit.NormalizedDirection, null, AttackInfo_MainCharWeapons.DEFAULT_RECEIVE_PARRY_KNOCKBACK_ATTACK_INFO);
    }
}

/// <summary>A chase that it interrupted goes on afterwards.</summary>
public sealed class DavedState_Parry_Hook(Character character) : AbstractDavedState_Parry(character)
{
    /// <summary>
    /// One entry each, so both are equally likely.
    /// </summary>
    private readonly ControlledRandomizer<Type> mWaitAndDecideOrSurroundRandomizer = new([new(typeof(DavedState_WaitAndDecide), 1), new(typeof(DavedState_Surrounding), 1)]);

    protected override string GetAnimationName() => "Parry_Hook";

    /// <summary>
    /// Returns to the previous state if that was a kind of chase, and draws otherwise, also when
    /// there is no previous state. A draw takes place at each such call, so two calls may give
    /// different answers.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mEnemy.StateMachine.PreviousDifferentStateType is { } previous && previous.IsSubclassOf(typeof(AbstractEnemyState_Aggressive)) ? previous : mWaitAndDecideOrSurroundRandomizer.Draw();
}
