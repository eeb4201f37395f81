/*
 * Fills the time between attacks: a boss chases or circles the hero, rolls aside, or rests open to
 * blows. When a pause, a roll or a recovery ends, Leader.CanChangePhaseAttack decides: if set, the
 * boss may leave or surround, otherwise it goes on with the fight. A charged attack leads through
 * Tired to TiredRising, and a pack carried along that path can send one boss out of the arena
 * alone. Through IDarkHookState the states tell whether the boss can leave, takes hits or holds
 * the hook.
 */
using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;
using static Boss_DarkHook;
using static CharacterStateMachine.eStateMachineMessage;

// The Dark Hooks between their attacks: chasing, circling, rolling and resting.

public sealed class BossDarkHookState_Idle(Character character) : GenericEnemyState_Idle(character), IDarkHookState
{
    public bool CanLeaveArena => true;
}

public sealed class BossDarkHookState_Patrolling(Character character) : GenericEnemyState_Patrolling(character), IDarkHookState
{
    public bool CanLeaveArena => true;
    protected override string GetAnimationName() => "Run";
}

public sealed class BossDarkHookState_RunningAway(Character character) : GenericEnemyState_RunningAway(character), IDarkHookState
{
    public bool CanLeaveArena => true;
    protected override string GetAnimationName() => "Run";
    /// <summary>
    /// Keeps this factor from changing the speed of the clip, while the pace over the ground
    /// follows the boss's own multiplier below.
    /// </summary>
    protected override float GetAnimationSpeedMultiplier_Level2() => 1;
    protected override float GetWalkSpeedMultiplier() => mEnemy.GetMovementSpeedMultiplier();
}

public sealed class BossDarkHookState_FishingStun(Character character) : GenericEnemyState_FishingStun_AggressiveFollowUp(character)
{
    protected override string GetAnimationName() => "Tired";
}

/// <summary>Only after a hit that empties its life. A phase change or the arena's ending leads on.</summary>
public sealed class BossDarkHookState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    /// <summary>
    /// Names no clip, so this state starts none of its own.
    /// </summary>
    protected override string? GetAnimationName() => null;
    /// <summary>
    /// Left empty so that the base class's follow-up does not run. The boss stays here until a
    /// message moves it on.
    /// </summary>
    protected override void AfterDamagePauseAction() { }
}

public sealed class BossDarkHookState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide_DontAttackRightAway(character), IDarkHookState
{
    public bool CanLeaveArena => true;

    /// <summary>
    /// The flag is read when the wait ends, not when it begins, so a change during the wait still
    /// counts.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        Leader.CanChangePhaseAttack ? ((Boss_DarkHook)mEnemy).LeaveOrSurround() : StateOf<BossDarkHookState_Aggressive>();
}

// ---- the chase

public class BossDarkHookState_Aggressive(Character character) : GenericEnemyState_Aggressive(character), IDarkHookState
{
    public bool TakesHits => true;
    protected override string GetAnimationName() => "Run";
    /// <summary>
    /// The chase may begin while the boss is outside the camera's view.
    /// </summary>
    protected override bool NeedIsInsideFrustumToEnterInAggressive() => false;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        // The base class sets up the chase before the callback runs, so the intro hears of a chase
        // that has begun. With another pack, or none, nothing is called.
        base.OnStateActivated_Overridable(dataPack);
        (dataPack as StateDataPack_Enemy_BossIntroInfo)?.Callback();
    }
}

/// <summary>
/// Adds nothing to the chase but a type of its own, and so does the hammer's below.
/// </summary>
public sealed class BossDarkHookPolearmState_Aggressive(Character character) : BossDarkHookState_Aggressive(character);

public sealed class BossDarkHookHammerState_Aggressive(Character character) : BossDarkHookState_Aggressive(character);

// ---- circling

/// <summary>The Dark Hook with the sword faces the way it runs.</summary>
public sealed class BossDarkHookState_Surrounding : GenericEnemyState_Surrounding, IDarkHookState
{
    /// <summary>
    /// The states of the polearm and the hammer read these too, so a change here alters how all
    /// three weapons circle.
    /// </summary>
    public const int MAX_ANGLE = 45, MIN_DISTANCE = 500;         // degrees; units

    /// <summary>
    /// The two ways of facing exclude each other, so the turn to the hero is switched off as the
    /// other is switched on.
    /// </summary>
    public BossDarkHookState_Surrounding(Character character) : base(character) => (mLookToMainCharOnUpdate, mLookToImmediateDestination) = (false, true);

    public bool CanLeaveArena => true;
    protected override string GetAnimationName() => "Run";
    protected override int GetMaxMoveAroundAngle() => MAX_ANGLE;
    protected override int GetMinMoveAroundDistance() => MIN_DISTANCE;
}

/// <summary>Those with polearm and hammer face the hero, and run backwards too.</summary>
public abstract class AbstractBossDarkHookState_SurroundingFacingHero(Character character) : GenericEnemyState_Surrounding_MoveBackwardMode(character), IDarkHookState
{
    public bool CanLeaveArena => true;
    protected override string GetMoveForwardAnimName() => "Run";
    protected override string GetMoveBackwardAnimName() => "RunBackwards";
    protected override int GetMaxMoveAroundAngle() => BossDarkHookState_Surrounding.MAX_ANGLE;
    protected override int GetMinMoveAroundDistance() => BossDarkHookState_Surrounding.MIN_DISTANCE;
}

public sealed class BossDarkHookPolearmState_Surrounding(Character character) : AbstractBossDarkHookState_SurroundingFacingHero(character);

public sealed class BossDarkHookHammerState_Surrounding(Character character) : AbstractBossDarkHookState_SurroundingFacingHero(character);

// ---- the roll

/// <summary>Sideways, out of a blow or the hook's way.</summary>
public sealed class BossDarkHookState_Roll(Character character) : AbstractEnemyState_Waiting(character)
{
    private const float ROLLING_DISTANCE = 200;                  // units

    protected override string GetAnimationName() => "Roll";
    protected override AudioID EnterSound => AudioID.Boss_DarkForest_DarkHook_Roll;
    /// <summary>
    /// The roll starts without a blend, so the clip is in step with the movement, whose speed is
    /// worked out from the clip's length.
    /// </summary>
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;

    /// <summary>
    /// A change of phase goes first. A boss alone returns to the chase, as there is no other to
    /// press the hero; with more than one, it circles.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        Leader.CanChangePhaseAttack ? ((Boss_DarkHook)mEnemy).LeaveOrSurround()
        : Leader.Bosses.Count == 1 ? StateOf<BossDarkHookState_Aggressive>()
        : StateOf<GenericEnemyState_Surrounding>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        // Set under the source Roll, and taken back under the same source when the state ends.
        mEnemy.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, true);
        // The direction away from the hero, turned a quarter to either side: with the hero along
        // x, the boss rolls along z, one way or the other.
        var direction = PositionCheck.Turned(-mEnemy.GetNormalizedDirectionToMainCharIgnoringY(), RandomSource.Range(0, 2) == 0 ? -90 : 90);
        // The distance shrinks or grows with the distortion of its direction: a scale of 0.5 makes
        // 200 units into 100.
        var destination = mEnemy.Position + direction * (direction.GetDistortionScale() * ROLLING_DISTANCE);
        // Taken from the undistorted distance, since the move applies the distortion to the speed
        // itself. A clip of 0.5 seconds gives 200 / 0.5 = 400 units a second, so roll and clip end
        // together.
        float speed = SimulatedPhysicsHelper.CalculateUniformVelocity(ROLLING_DISTANCE, GetAnimationLength(false));
        mEnemy.MoveToPosition(new FixedFollowerVelocityProvider(speed, mEnemy.Position, destination), null, enforceDirection: false, applyDistortionInVelocity: true);
        // Comes after the base activation, so that the boss faces the way it rolls whatever was
        // set there.
        mEnemy.LookTo(direction);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        // Both steps are needed when a roll is broken off too: else the boss would slide on, and
        // stay invulnerable to whatever Roll guards against.
        mEnemy.CancelMoveToPosition();
        mEnemy.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, false);
    }
}

// ---- the hero's turn

public sealed class BossDarkHookState_ComboTired(Character character) : AbstractEnemyState_Waiting(character), IDarkHookState
{
    public bool TakesHits => true;
    protected override string GetAnimationName() => "Idle";
    /// <summary>
    /// The time comes from the difficulty and not from the clip, so the clip must be able to fill
    /// any length.
    /// </summary>
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => DifficultyManager.INSTANCE.GetBoss_DarkHook_PosComboVulnerableDuration();
    /// <summary>
    /// Goes by way of the pause rather than straight to the chase, which gives the boss a chance to
    /// leave the arena.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDarkHookState_WaitAndDecide);
}

/// <summary>After a charged attack.</summary>
public sealed class BossDarkHookState_Tired(Character character) : AbstractEnemyState(character), IDarkHookState
{
    private const string TIRED_ANIMATION_NAME = "Tired", DAMAGE_ANIMATION_NAME = "Damage_HitPause";

    /// <summary>
    /// Kept so that the sound can be stopped when the state ends.
    /// </summary>
    private SoundHandle mAudioTired;

    public bool TakesHits => true;
    public bool HoldsHook => true;
    protected override string GetAnimationName() => TIRED_ANIMATION_NAME;
    protected override bool GetShouldLoopAnimation() => true;
    /// <summary>
    /// The damage clip is started by hand and is not what GetAnimationName returns, so it has to be
    /// listed here.
    /// </summary>
    protected override IEnumerable<string> ClipsToCheck => [TIRED_ANIMATION_NAME, DAMAGE_ANIMATION_NAME];

    /// <summary>
    /// Called by the animation bridge when the damage clip ends, to go back to the tired loop.
    /// </summary>
    public void StartTiredAnimation() => PlayAnimation(TIRED_ANIMATION_NAME, GetAnimationCrossfadeFixedTransitionDuration());

    /// <summary>
    /// Changes only the clip and the facing. The timer set at activation runs on, so hits don't
    /// make the rest longer.
    /// </summary>
    public void StartDamageAnimation()
    {
        PlayAnimation(DAMAGE_ANIMATION_NAME, GetAnimationCrossfadeFixedTransitionDuration());
        mEnemy.LookToMainChar();
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mAudioTired = AudioManager.Play(AudioID.Boss_DarkForest_DarkHook_Tired, mEnemy.Object);
        // The pack names the attack state that led here. Without one the attack was an ordinary
        // one, and the ordinary duration counts.
        var specialAttack = (dataPack as StateDataPack_Enemy_ToTired)?.State;
        float seconds = specialAttack is null ? DifficultyManager.INSTANCE.GetBoss_DarkHook_TiredDuration() : DifficultyManager.INSTANCE.GetBoss_DarkHook_TiredSpecialDuration();

        // The polearm's special attack goes by turns: the next boss comes now, and each leaves alone.
        bool isTurn = specialAttack == typeof(BossDarkHookPolearmState_PreChargedAttackSpecial);
        // The state sends the message to itself and answers it below. For a turn the pack names
        // the exit as the state after rising; otherwise there is no pack, and TiredRising chooses.
        After(seconds, () => Send(WaitTimeFinished, isTurn ? new StateDataPack_Enemy_NextState(typeof(BossDarkHookState_LeavingTheArena), default, default, null) : null));
        // The next boss can begin while this one still rests. The last turn is not reported here
        // but from outside the arena, after the boss has left.
        if (isTurn && !Leader.IsTheLastBossAttack) ((Boss_DarkHook)mEnemy).OnFinishPolearmChargedAttack();
    }

    protected override void OnStateDeactivated_Overridable() => mAudioTired.Stop(AudioManager.STOP_FADE_OUT_LENGHT);

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == WaitTimeFinished ? GoTo<BossDarkHookState_TiredRising>() : base.Answer(message, pack);
}

public sealed class BossDarkHookState_TiredRising : AbstractEnemyState_Waiting, IDarkHookState
{
    private StateDataPack_Enemy_NextState? mNext;

    /// <summary>
    /// The boss keeps the facing it had while tired, rather than turning to the hero as it gets up.
    /// </summary>
    public BossDarkHookState_TiredRising(Character character) : base(character) => mLookToMainCharOnStateActivated = false;

    public bool TakesHits => true;
    public bool HoldsHook => true;
    protected override string GetAnimationName() => "TiredRecover";
    /// <summary>
    /// Stored at once, because both the next state and the pack to send are read from it when the
    /// clip ends. A pack of another kind counts as none.
    /// </summary>
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mNext = dataPack as StateDataPack_Enemy_NextState;
    /// <summary>
    /// Handed on unchanged: the leaving state passes it to the state outside, where a pack marks a
    /// boss that left alone.
    /// </summary>
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => mNext;

    /// <summary>
    /// The flag comes before the pack: a NextState is followed only while the flag is set, and
    /// without one the boss decides itself. If the flag is not set, the chase follows whatever the
    /// pack says.
    /// </summary>
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        Leader.CanChangePhaseAttack ? mNext?.NextState ?? ((Boss_DarkHook)mEnemy).LeaveOrSurround() : StateOf<BossDarkHookState_Aggressive>();
}
