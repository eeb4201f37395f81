/*
 * Carries a Dark Hook over the edge of the arena as a chain of states, each naming its successor
 * for when its waiting time ends. Leaving switches the colliders and the navigation off, and the
 * entering states switch them on again as they end, so the boss has no body in between. A data
 * pack travels along: on the way in it holds the places and the attack to follow, and on the way
 * out its presence tells that the boss left alone. The state out of combat stands apart from this
 * chain and answers BossRevived only.
 */
using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;
using static Boss_DarkHook;
using static CharacterStateMachine.eStateMachineMessage;

// How the Dark Hooks come into the arena and leave it. The clip of their exit ends with nothing to be seen, and is held until they return.

/// <summary>A leap out of the dark or into it, during which nothing touches the boss.</summary>
public abstract class AbstractBossDarkHookState_Leap(Character character) : AbstractEnemyState_Waiting(character)
{
    private const float FADE_VELOCITY = 400;                     // units a second

    protected Boss_DarkHook Boss => (Boss_DarkHook)mEnemy;

    /// <summary>
    /// The path starts where the boss stands at the call, so a new Position must be set before it.
    /// Arrival does not end the state; the waiting time does.
    /// </summary>
    protected void LeapTo(Vector3 place) =>
        mEnemy.MoveToPosition(new FixedFollowerVelocityProvider(FADE_VELOCITY, mEnemy.Position, place), null, enforceDirection: false, applyDistortionInVelocity: true);
}

public sealed class BossDarkHookState_EnteringTheArena : AbstractBossDarkHookState_Leap
{
    /// <summary>
    /// Counted from the start of the clip, and turned into the seconds that the shadow takes to
    /// appear.
    /// </summary>
    private const int FINISH_FADE_FRAME = 25;

    public BossDarkHookState_EnteringTheArena(Character character) : base(character) => mLookToMainCharOnUpdate = true;

    protected override string GetAnimationName() => "GetIn";
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_GetInArena;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<BossDarkHookState_Aggressive>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        // Without such a pack the boss stays where it is, with no effect, fade or leap, but the
        // state still runs its time and goes on to the chase.
        if (dataPack is not StateDataPack_Enemy_NextState entrance) return;
        // Comes first, because both the effect and the leap below read the position.
        Boss.Position = entrance.EnterPosition;
        BossDarkHookParticle.Show<BossDarkHookParticle_EnterArena>(Boss.Position + new Vector3(0, 200, 10));
        Boss.ShowOriginalWeapon();
        Boss.Shadow.Fade(AbstractFadeView.Mode.FadeIn, ConvertFrameToSeconds(FINISH_FADE_FRAME));
        LeapTo(entrance.LandPosition);
    }

    /// <summary>
    /// Done on leaving rather than on landing, so that an entrance broken off early gives the boss
    /// its body back too.
    /// </summary>
    protected override void OnStateDeactivated_Overridable() => Boss.SetCollidersAndNavMesh(true);
}

/// <summary>Appears near the hero with the weapon of the special attack that its pack names.</summary>
public sealed class BossDarkHookState_EnteringForSpecialAttack : AbstractEnemyState_Waiting
{
    private const string ANIMATION_NAME = "Idle";
    /// <summary>
    /// The boss shows itself halfway: unseen for 0.25 seconds, then seen for 0.25 before the attack
    /// begins.
    /// </summary>
    private const float SHOW_BOSS_DELAY = 0.25f, DURATION = 0.5f;                // seconds

    /// <summary>
    /// Set at activation and read again when the time ends. The state can't be entered without a
    /// pack, and the pack must name a NextState.
    /// </summary>
    private StateDataPack_Enemy_NextState mEntrance = null!;

    public BossDarkHookState_EnteringForSpecialAttack(Character character) : base(character) => mLookToMainCharOnUpdate = true;

    private Boss_DarkHook Boss => (Boss_DarkHook)mEnemy;

    protected override float GetTargetTime() => DURATION;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(ConvertSecondsToFrame(SHOW_BOSS_DELAY), ShowBoss)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => mEntrance.NextState!;
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => mEntrance;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEntrance = (StateDataPack_Enemy_NextState)dataPack!;
        // The weapon is asked of the wind-up state that comes next, and changed while the boss is
        // still unseen. A next state of another kind leaves the weapon as it is.
        if (Boss.GetStateByType(mEntrance.NextState!) is AbstractBossDarkHookState_WindUp windUp) Boss.Skin.ChangeWeapon(windUp.Weapon);
        // From now on the states that end a rest, a roll or a pause may lead out of the arena
        // instead of back to the chase.
        Leader.CanChangePhaseAttack = true;
        // There is no leap here: the boss is put straight onto its landing place, and
        // EnterPosition is not used.
        Boss.Position = mEntrance.LandPosition;
        BossDarkHookParticle.Show<BossDarkHookParticle_EnterArena>(Boss.Position + new Vector3(0, 60, 10));
    }

    private void ShowBoss()
    {
        // Takes the place of the exit clip, whose held end shows nothing. With a crossfade of 0 no
        // blend with that clip is seen.
        PlayAnimation(ANIMATION_NAME, 0);
        Boss.Shadow.SetAlpha(1);
    }

    protected override void OnStateDeactivated_Overridable() => Boss.SetCollidersAndNavMesh(true);
}

/// <summary>Leaps backwards into the dark, and hands its pack on.</summary>
public sealed class BossDarkHookState_LeavingTheArena(Character character) : AbstractBossDarkHookState_Leap(character)
{
    private const int START_MOVE_X_FRAME = 35;
    /// <summary>
    /// At 400 units a second this takes 150 / 400 = 0.375 seconds, before any distortion.
    /// </summary>
    private const float BLINK_POSITION_OFFSET = 150;             // units

    private AbstractCharacterStateDataPack? mDataPack;

    protected override string GetAnimationName() => "GetOut";
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_GetOutArena;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(START_MOVE_X_FRAME, LeapBack)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookState_OutOfTheArena);
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => mDataPack;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mDataPack = dataPack;
        base.OnStateActivated_Overridable(dataPack);
        // Done at once, though the leap begins only at frame 35, so the boss is out of reach for
        // the whole clip.
        Boss.SetCollidersAndNavMesh(false);
    }

    private void LeapBack()
    {
        // The fade fills the rest of the clip: of 60 frames, 60 - 35 = 25 would remain, so the
        // shadow is gone just as the clip ends.
        Boss.Shadow.Fade(AbstractFadeView.Mode.FadeOut, ConvertFrameToSeconds(GetAnimationFrames() - START_MOVE_X_FRAME));
        LeapTo(Boss.Position - Boss.Forward * BLINK_POSITION_OFFSET);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        // The leap must not carry on into the next state. The colliders stay off, since the boss
        // is now outside.
        Boss.CancelMoveToPosition();
        BossDarkHookParticle.Show<BossDarkHookParticle_LeaveArena>(Boss.Position + new Vector3(0, 200, 0));
    }

    /// <summary>
    /// A boss already on its way out ignores the call to leave, which would otherwise go to the
    /// base class.
    /// </summary>
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == BossesReadyToLeaveArena ? Transition.None : base.Answer(message, pack);
}

/// <summary>Waits for the next phase attack. It has a pack if it has left alone, after its turn in the polearm's special attack.</summary>
public sealed class BossDarkHookState_OutOfTheArena(Character character) : AbstractEnemyState(character)
{
    private const float OUT_OF_THE_ARENA_DURATION = 1.5f;        // seconds

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        // No pack means that the bosses left together. Only the leader sets the timer, so the next
        // attack is chosen once and not by each boss.
        if (dataPack is null && mEnemy == Leader) After(OUT_OF_THE_ARENA_DURATION, Leader.ChooseNextPhaseAttack);
        // The last turn of the polearm's attack is reported here, once the boss is out. Earlier
        // turns were reported when the tired state began.
        if (dataPack is not null && Leader.IsTheLastBossAttack) After(OUT_OF_THE_ARENA_DURATION, ((Boss_DarkHook)mEnemy).OnFinishPolearmChargedAttack);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == BossReadyToAttackFromTheShadow ? GoTo<BossDarkHookState_DeathFromTheShadowsAttack>() : base.Answer(message, pack);
}

/// <summary>Unseen, until a phase change calls it.</summary>
public sealed class BossDarkHookState_OutOfTheCombat(Character character) : AbstractEnemyState(character)
{
    private Boss_DarkHook Boss => (Boss_DarkHook)mEnemy;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Boss.SetCollidersAndNavMesh(false);
        // Leaving this state brings back the colliders but not the alpha, so the figure stays
        // unseen until something else paints it.
        Boss.Skin.SetAlpha(0);
    }

    protected override void OnStateDeactivated_Overridable() => Boss.SetCollidersAndNavMesh(true);

    /// <summary>
    /// Everything else is refused without asking the base class, so no other message can wake the
    /// boss.
    /// </summary>
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == BossRevived ? GoTo<BossDarkHookState_WaitAndDecide>() : Transition.None;
}
