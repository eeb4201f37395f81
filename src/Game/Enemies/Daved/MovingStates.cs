/*
 * Covers how the rival gets about between attacks and what he does when hit or knocked down. The
 * duel opens with him rising from his fishing, which leads to a jump back, and from there the
 * enemy picks the next state as after most jumps. The walking states share one gait helper, so
 * that clip and speed change together in the region where he runs. While chasing he may be denied
 * a further sword attack and sent into a long jump that leads to his fishing attack. The hit
 * states swallow the lure's message, whereas the knocked-down ones tell the hook to ignore him.
 */
using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// How the rival jumps, walks, waits and takes hits.

/// <summary>In any direction, also to another island.</summary>
public abstract class AbstractDavedState_JumpingBack(Character character) : AbstractEnemyState_JumpingBack(character)
{
    private const int POISON_DAMAGE = 75;

    protected AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    /// <summary>
    /// The exploit-avoiding jump raises this to 600.
    /// </summary>
    protected virtual int MinJumpDistance => 400;                // units
    protected override AudioID GetAudioID_StartJump => AudioID.Enemies_Swamp_VovOza_Ranged02_JumpLaugh;
    protected override SceneObject GetJumpingGameObject() => Daved.JumpingGameObject;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => Daved.GetNextStateFromJumped();

    protected AttackInfo_Enemy CreateBombAttackInfo()
    {
        var info = AbstractEnemy_Daved.CreateAttackInfo(POISON_DAMAGE, hitsProps: true);
        info.TierType = mEnemy.EnemyConfiguration.TierType;
        return info;
    }

    /// <summary>
    /// Has a side effect that the jump depends on: it picks the landing point. It agrees in every
    /// case, so the search result is not tested here.
    /// </summary>
    protected override bool CanJump()
    {
        // Partial paths are accepted beside complete ones, because a place on another island may
        // have no full walking route from here.
        mPositionToJumpTo = PositionCheck.GetValidPositionAroundPoint(mEnemy.Position, MinJumpDistance, mEnemy, PathStatus.Complete, PathStatus.Partial);
        return true;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        // Subclasses that override this method must call it through base, or fishing stays in the
        // priorities list after their jumps.
        Daved.RemoveFishingFromPrioritiesListIfNotOutsideMinRange();
        base.OnStateDeactivated_Overridable();
    }
}

/// <summary>Away from a blow; he may leave a poison bomb where he stood.</summary>
public sealed class DavedState_JumpingBack_Melee(Character character) : AbstractDavedState_JumpingBack(character)
{
    /// <summary>
    /// The very first frame, while he still stands where the blow was aimed; a later one would drop
    /// the bomb along the jump.
    /// </summary>
    private const int FRAME_TO_CREATE_BOMB = 0;

    /// <summary>
    /// The bomb is put in front of the base actions and replaces none of them. In the tropical
    /// region the list is the base's own.
    /// </summary>
    protected override List<FrameStampedAction> GetFrameStampedActions() =>
        Daved.DropsBomb_OnAttack() ? [new(FRAME_TO_CREATE_BOMB, DropBomb), .. base.GetFrameStampedActions()] : base.GetFrameStampedActions();

    private void DropBomb()
    {
        // His position is passed both as start and as end point, so the simulated movement leaves
        // the bomb where it is created.
        AbstractAttack.Create<Attack_DavedPoisonBomb>(new AttackDatapack_SimulatedMovementMushroomPoison(
            CreateBombAttackInfo(), mEnemy.Position, default, mEnemy.Object, NewConstants.LayerNumbers.ENEMY_ATTACK, mEnemy.Position, Daved.DamageRadius, Daved.MaxDamageRadius));
        AudioManager.Play(AudioID.Attack_Slash_Enemy_Ranged, mEnemy.Position);
    }
}

/// <summary>Away from the hook, which he sends home; he may hang a poison bomb on it.</summary>
public sealed class DavedState_JumpingBack_Ranged(Character character) : AbstractDavedState_JumpingBack(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        Daved.TryPullHookBack();
        // The bomb appears where the hook is at this moment. Without a live hook, or if the
        // spawner returns null, he just jumps.
        if (Daved.DropsBomb_OnFish() && Hero.FishingRod.CurrentWorkingHook.Alive() is { } hook)
            SpawnerManager.SpawnProp<Trap_DavedPoisonBomb>(hook.Object.Position)?.Initialize(Daved, CreateBombAttackInfo());
    }
}

/// <summary>Ends a streak of sword attacks.</summary>
public sealed class DavedState_JumpingBack_ExploitAvoidance(Character character) : AbstractDavedState_JumpingBack(character)
{
    protected override int MinJumpDistance => 600;
    /// <summary>
    /// Goes straight to the fishing attack instead of letting GetNextStateFromJumped choose, so the
    /// streak is followed by something other than another sword attack.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<DavedState_FishingAttackSummon>();
}

// ---- the opening of the duel

public sealed class DavedState_IdleFishingRise : AbstractEnemyState_Waiting
{
    public DavedState_IdleFishingRise(Character character) : base(character) =>
        (CurrentHookInteractionState, mLookToMainCharOnStateActivated) = (HookInteractionStates.Ignore, false);     // a room may be set up before its hero

    public override bool IsHitInvulnerable() => true;
    protected override string GetAnimationName() => "Idle_Fishing_Rise";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<DavedState_IdleFishingJumpingBack>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        // The constructor turned off facing the hero on activation, which leaves his direction to
        // LookToShoal.
        base.OnStateActivated_Overridable(dataPack);
        ((AbstractEnemy_Daved)mEnemy).LookToShoal();
    }
}

public sealed class DavedState_IdleFishingJumpingBack(Character character) : AbstractDavedState_JumpingBack(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        // Called after the base activation, so that it has the last word on where he faces.
        Daved.LookToShoal();
        // Sent straight to the hero's state machine; no attack object is made for it.
        Hero.StateMachine.InterpretMessage(TakeInvisibleHit);
    }
}

// ---- walking and waiting

internal static class DavedGait
{
    private const float RUN_HASTE = 1.5f;

    /// <summary>
    /// Returns 1 where he doesn't run, so callers can multiply by it without asking for the region.
    /// In the desert a multiplier of 2 becomes 3.
    /// </summary>
    public static float Haste(this AbstractEnemy_Daved daved) => daved.HasRunMovement() ? RUN_HASTE : 1;
    /// <summary>
    /// The caller names its own walking clip, since walking backward has a different one, while a
    /// single running clip serves for both directions.
    /// </summary>
    public static string RunOr(this AbstractEnemy_Daved daved, string walkClip) => daved.HasRunMovement() ? "Run" : walkClip;
}

public sealed class DavedState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    protected override string GetAnimationName() => Daved.RunOr("Walk");
    protected override float GetMovementSpeedMultiplier() => base.GetMovementSpeedMultiplier() * Daved.Haste();

    /// <summary>
    /// Denies the ordinary sword attack once the enemy reports too many in a row. That count rises
    /// in DavedState_MeleeAttack and is reset by the capsule throw, the dash and the follow-up
    /// attacks. A null state is allowed.
    /// </summary>
    protected override bool PleaseSonMayIElectThisState(AbstractEnemyState? state, out Type? replacing)
    {
        replacing = state is DavedState_MeleeAttack && Daved.IsMeleeingTooMuch() ? StateOf<DavedState_JumpingBack_ExploitAvoidance>() : null;
        // A null replacement means the state may be elected, so the two results can't contradict
        // each other.
        return replacing is null;
    }

    /// <summary>
    /// Both messages mean that the chosen ranged position is of no use any more, so he circles the
    /// hero instead of pressing on toward it.
    /// </summary>
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message is RangedPositionToGoToHadAnObstacleOnThePathToThePlayer or RangedPositionToGoToBecameOutOfRange ? GoTo<GenericEnemyState_Surrounding>() : base.Answer(message, pack);
}

public sealed class DavedState_Surrounding : GenericEnemyState_Surrounding_MoveBackwardMode
{
    /// <summary>
    /// When running he has only a forward clip and must not be turned to the hero, or he would
    /// slide sideways or backward. This reads the enemy during construction, so the base
    /// constructor has to set mEnemy first.
    /// </summary>
    public DavedState_Surrounding(Character character) : base(character) => mLookToMainCharOnUpdate = mLookToMainCharOnStateActivated = !Daved.HasRunMovement();

    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    protected override string GetMoveForwardAnimName() => Daved.RunOr("Walk");
    protected override string GetMoveBackwardAnimName() => Daved.RunOr("WalkBackward");
    protected override float GetWalkSpeedMultiplier() => base.GetWalkSpeedMultiplier() * Daved.Haste();
}

/// <summary>After his sword attacks; he avoids nothing meanwhile.</summary>
public sealed class DavedState_RunningAway(Character character) : GenericEnemyState_RunningAway(character)
{
    private AbstractEnemy_Daved Daved => (AbstractEnemy_Daved)mEnemy;

    protected override string GetAnimationName() => Daved.RunOr("Walk");
    /// <summary>
    /// A runner bypasses the base's walking multiplier and starts from the enemy's own: 1 becomes
    /// 1.5. The others keep the base value unchanged.
    /// </summary>
    protected override float GetWalkSpeedMultiplier() => Daved.HasRunMovement() ? mEnemy.GetMovementSpeedMultiplier() * Daved.Haste() : base.GetWalkSpeedMultiplier();
    /// <summary>
    /// The sword attacks clear this flag as they end, so it has to be raised anew here to keep him
    /// open while he retreats.
    /// </summary>
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => Daved.ForceTakeHit = true;
    protected override void OnStateDeactivated_Overridable() => Daved.ForceTakeHit = false;
}

public sealed class DavedState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide(character)
{
    private StateDataPack_Enemy_ToWaitAndDecideAndNextState? mDatapack;

    /// <summary>
    /// The cast gives null for a pack of another kind, which also drops the one kept from an
    /// earlier visit. The base then picks the next state.
    /// </summary>
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mDatapack = dataPack as StateDataPack_Enemy_ToWaitAndDecideAndNextState;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => mDatapack?.NextState ?? base.GetStateToTransitionToOnWaitTimeFinished();
}

// ---- hit, he can't dodge the hook

public sealed class DavedState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    /// <summary>
    /// Returning no transition uses the message up, so the base can't react to the lure; other
    /// messages go on to it. The stagger and the fishing stun below do the same.
    /// </summary>
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == CollidedWithAnyLure ? Transition.None : base.Answer(message, pack);
}

public sealed class DavedState_DamageStagger(Character character) : GenericEnemyState_DamageStagger_AggressiveIfTooCloseFollowUp(character)
{
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == CollidedWithAnyLure ? Transition.None : base.Answer(message, pack);
}

public sealed class DavedState_FishingStun(Character character) : GenericEnemyState_FishingStun_WaitAndDecideFollowUp(character)
{
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == CollidedWithAnyLure ? Transition.None : base.Answer(message, pack);
}

// ---- knocked down, the hook passes over him

public sealed class DavedState_Knockdown_Flying(Character character) : GenericEnemyState_Knockdown_Flying(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        // Comes after the base activation, so that a value set there can't prevail.
        CurrentHookInteractionState = HookInteractionStates.Ignore;
    }
}

public sealed class DavedState_Knockdown_Knocked : GenericEnemyState_Knockdown_Knocked
{
    public DavedState_Knockdown_Knocked(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    /// <summary>
    /// Only with the hero close by does the enemy choose, perhaps the poison trap; at a distance
    /// the cloud would reach nobody, and the base's follow-up applies.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mEnemy.IsTooCloseToMainChar() ? ((AbstractEnemy_Daved)mEnemy).GetNextStateFromKnocked() : base.GetStateToTransitionToOnWaitTimeFinished();
}

/// <summary>Until the middle of his clip.</summary>
public sealed class DavedState_Knockdown_Rising(Character character) : GenericEnemyState_Knockdown_Rising_AggressiveFollowUp(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        // As this lasts for only part of the clip, it must be renewed at each activation; setting
        // it in the constructor would cover the first rise alone.
        CurrentHookInteractionState = HookInteractionStates.Ignore;
    }
}
