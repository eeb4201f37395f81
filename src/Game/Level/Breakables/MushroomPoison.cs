/*
 * Runs a poison trap as a cycle: rest, a short warning clip, a looping shake, then a cloud
 * released at a set frame. One timer, mElapsedAttackTimer, links the phases: Rest raises it to the
 * end of the rest, Prepare carries it on to the release time, Flinch can push it back, and
 * entering RELEASE zeroes it. The hero's nearness arrives as EnteredRange, either from the
 * proximity trigger or from an overlap test made when the rest ends.
 */
using static AbstractAttackInfo;
using static PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>Shakes when the hero comes near, and lets out a poison cloud. A hit makes it flinch; nothing breaks it.</summary>
public sealed class MushroomPoison : BaseGroundProp
{
    private const int FRAME_RELEASE_POISON = 20;
    private const float IDLE_DURATION = 3, PREPARING_DURATION = 1.25f, MIN_POS_HIT_DELAY = 0.2f;     // seconds
    /// <summary>
    /// Measured from the last release, not from the start of the shake: 3 + 1.25 = 4.25 s on the
    /// timer.
    /// </summary>
    private const float RELEASE_TIME = IDLE_DURATION + PREPARING_DURATION;
    private const float CLOUD_OFFSET = 25;               // units towards the viewer

    [Content("trigger that notices the hero, with a ColliderBroadcaster beside it")] private SphereCollider _proximityVolume = null!;
    [Content("share of the largest radius over the cloud's life, both 0 to 1")] private Curve _damageRadius = null!;
    [Content("units")] private float _maxDamageRadius = 200;
    [Content("where the cloud begins")] private SceneObject _attackPosition = null!;

    private readonly PropStateKey mIdle = new("IDLE"), mHit = new("HIT"), mPreShake = new("PRE_SHAKE"), mShake = new("SHAKE"), mRelease = new("RELEASE");
    private readonly AttackInfo_Trap mPoisonAttackInfo = new(DazeTypes.Knockdown) { BaseDamage = 75, AttackDuration = 6, TierType = typeof(Tier3) };
    /// <summary>
    /// One slot is enough, since the overlap test asks only whether the count is above zero.
    /// </summary>
    private readonly Collider[] mOverlapResults = new Collider[1];
    private float mElapsedAttackTimer = IDLE_DURATION;   // seconds since the last release; only resting and shaking count
    private SoundHandle mAudioShake;

    public override bool ShouldStopProjectiles => true;
    public override bool ShouldResetStatus() => true;

    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;

    private bool HasRested => mElapsedAttackTimer >= IDLE_DURATION;

    /// <summary>
    /// A flinch leads back by the timer: once rested, the mushroom goes straight to SHAKE without
    /// repeating the warning clip, otherwise it returns to IDLE. RELEASE lists no ReceiveHit, so a
    /// blow there doesn't divert it through this table.
    /// </summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle, "Idle").Looping().OnUpdate(Rest)
                .On(EnteredRange, () => HasRested ? mPreShake : null)
                .On(ReceiveHit, mHit),
            State(mHit, "Hit").OnEnter(Flinch)
                .On(WaitTimeFinished, () => HasRested ? mShake : mIdle)
                .On(ReceiveHit, mHit),
            State(mPreShake, "Pre Shake")
                .On(WaitTimeFinished, mShake)
                .On(ReceiveHit, mHit),
            State(mShake, "Shake").Looping().OnEnter(() => mAudioShake = PlaySound(AudioID.Puzzle_MushroomPoison_PreparingAttack)).OnUpdate(Prepare).OnExit(StopShakeSound)
                .On(ReleasePoison, mRelease)
                .On(ReceiveHit, mHit),
            State(mRelease, "Release").OnEnter(() => mElapsedAttackTimer = 0).AtFrame(FRAME_RELEASE_POISON, CreatePoisonAttack)
                .On(WaitTimeFinished, mIdle),
        ];
    }

    protected override Snapshot InternalAwake()
    {
        _proximityVolume.Find<ColliderBroadcaster>()!.TriggerEnter += other =>
        {
            if (other.Hero()) StateMachine.InterpretMessage(EnteredRange);
        };
        return base.InternalAwake();
    }

    /// <summary>
    /// Starts it rested, so the hero's first approach sets it off without a 3 s wait.
    /// </summary>
    protected override void OnActivate() => mElapsedAttackTimer = IDLE_DURATION;

    /// <summary>
    /// Destruction may come in the middle of a shake, so the sound is stopped here as well as in
    /// the state's exit.
    /// </summary>
    protected override void OnDestroyed()
    {
        StopShakeSound();
        base.OnDestroyed();
    }

    /// <summary>A hero who has stayed near doesn't enter the trigger again.</summary>
    private void Rest()
    {
        if (HasRested) return;
        mElapsedAttackTimer += Clock.Delta;
        // Reached only until the timer crosses 3 s, for example from 2.99 to 3.01, because the
        // guard above returns afterwards. If nobody is near at that moment, the next trigger entry
        // starts the attack.
        if (HasRested && IsPlayerInsideProximity()) StateMachine.InterpretMessage(EnteredRange);
    }

    /// <summary>
    /// The layer number is shifted into a bit mask, so only colliders on the player layer count.
    /// </summary>
    private bool IsPlayerInsideProximity() => _proximityVolume.OverlapSphereNonAlloc(mOverlapResults, 1 << NewConstants.LayerNumbers.PLAYER_SCENE) > 0;

    private void Flinch()
    {
        PlaySound(AudioID.Puzzle_MushroomPoison_TakeHit);
        // Keeps at least 0.2 s of shaking after a hit: the cap is 4.25 - 0.2 = 4.05, so a timer at
        // 4.2 drops to 4.05 while one at 3.5 stays. The timer stands still during the hit clip.
        mElapsedAttackTimer = MathF.Min(mElapsedAttackTimer, RELEASE_TIME - MIN_POS_HIT_DELAY);
    }

    private void Prepare()
    {
        // The timer enters the shake at about 3 s, so an undisturbed shake lasts about 1.25 s.
        // Time spent in the warning clip isn't counted.
        if ((mElapsedAttackTimer += Clock.Delta) >= RELEASE_TIME) StateMachine.InterpretMessage(ReleasePoison);
    }

    private void StopShakeSound() => mAudioShake.Stop(AudioManager.STOP_FADE_OUT_LENGHT);

    private void CreatePoisonAttack() => AbstractAttack.Create<Attack_MushroomPoison>(new AttackDatapack_MushroomPoison(mPoisonAttackInfo,
        _attackPosition.Position - new Vector3(0, 0, CLOUD_OFFSET), Vector3.Zero, Object, NewConstants.LayerNumbers.TRAP_ATTACK_SCENE, _damageRadius, _maxDamageRadius));

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        AskForClip("Release", FRAME_RELEASE_POISON, complain);
        if (_proximityVolume && !_proximityVolume.Find<ColliderBroadcaster>()) complain("its proximityVolume needs a ColliderBroadcaster beside it");
        // A missing curve yields null, and null <= 0 is false, so this line complains only about a
        // curve that is present.
        if (_damageRadius?.Evaluate(0) <= 0) complain("a cloud whose damageRadius begins at 0 never hurts");
    }
}
