using vorel.Corvane.Characters;
using static PropStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>A shell around the hero that he kicks open. An enemy that touches it breaks it too.</summary>
public abstract class AbstractTrappingShell : TrapImmobilization
{
    /// <summary>Escape attempts that are still needed.</summary>
    protected int ForceReleaseCount { get; private set; }

    protected abstract int AttemptsToEscape { get; }
    protected override PropEffectType? PropDestroyEffectToPlay => PropEffectType.BubbleExplode;

    protected override bool InternalTryForceRelease() => --ForceReleaseCount < 1;

    protected override Snapshot InternalAwake()
    {
        ForceReleaseCount = AttemptsToEscape;
        var snapshot = base.InternalAwake();
        snapshot.AddModules(new ActionModule(() => ForceReleaseCount = AttemptsToEscape));
        return snapshot;
    }

    protected override void InternalOnTriggerEnter(Collider collider)
    {
        if (collider.Find<ColliderContainer>()?.Owner is AbstractEnemy) TryReceiveDamage(Find<Collider>()!.GetCollisionPoint(collider), DEFAULT_HIT_NORMAL, 1);
    }
}

/// <summary>Waits where it was placed, or comes from the pool, flies somewhere and opens there. It pops when the hero gets out.</summary>
[PoolElementDescriptor("Prefabs/Traps/Puzzle_TrappingBubble", 20, MapRegion.Swamp)]
public sealed class Puzzle_TrappingBubble : AbstractTrappingShell
{
    private const float ATTRACTION_TO_PLAYER_VELOCITY = 800;                     // units a second

    private readonly PropStateKey mArise = new("ARISE"), mActivate = new("ACTIVATE"), mIdle = new("IDLE"), mCapture = new("CAPTURE"), mIdleCapture = new("IDLE_CAPTURE"),
        mTryingRelease = new("TRYING_RELEASE"), mExploding = new("EXPLODING"), mDestroyed = new("DESTROYED");

    private (Vector3 Destination, float Velocity, Action? OnReached)? mFlight;

    private bool IsPooled => Find<PoolElement>() is { IsAPoolElement: true };

    protected override int AttemptsToEscape => 3;
    public override bool ShouldStopProjectiles => true;
    public override bool ShouldResetStatus() => IsPooled;
    protected override bool ShouldAnimatorStartEnabled => !IsPooled;
    protected override Interactors DamagedBy => Interactors.RollInteractor | Interactors.PropInteractor;
    protected override AudioID AudioID_Destroyed => AudioID.Puzzle_Bubble_Pop;
    protected override eStateMachineMessage ImmobilizationCharacterMessage() => eStateMachineMessage.ApplyImmobilizationBubble;

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (!BreaksAtOnce) complain("a bubble must be destroyable with a life of 1, or it would not pop when the hero gets out");
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = IsPooled ? mArise : mIdle;
        return
        [
            State(mArise, "Arise").OnEnter(() => EnableCollisions = false)
                .On(ActivateBubble, mActivate),
            State(mActivate, "Activate").OnEnter(Open)
                .On(WaitTimeFinished, mIdle)
                .On(PropMessage.ImmobilizationApplied, mCapture)
                .On(Destroyed, mExploding),
            State(mIdle, "Idle").Looping()
                .On(PropMessage.ImmobilizationApplied, mCapture)
                .On(Destroyed, mExploding),
            State(mCapture, "Capture").OnEnter(Capture)
                .On(WaitTimeFinished, mIdleCapture)
                .On(Destroyed, mExploding),
            State(mIdleCapture, "IdleCaptured").Looping()
                .On(ImmobilizationTryRelease, mTryingRelease)
                .On(Destroyed, mExploding),
            State(mTryingRelease, "TryingRelease").OnEnter(() => PlaySound(AudioID.Puzzle_Bubble_Scratch))
                .On(ImmobilizationTryRelease, mTryingRelease)
                .On(WaitTimeFinished, mIdleCapture)
                .On(Destroyed, mExploding),
            State(mExploding, "Explode")
                .On(WaitTimeFinished, mDestroyed),
            DestroyedState(mDestroyed),
        ];
    }

    private void Open()
    {
        PlaySound(AudioID.Puzzle_Bubble_GrowUp);
        EnableCollisions = true;
    }

    private void Capture()
    {
        PlaySound(AudioID.Puzzle_Bubble_CaughtPlayer);
        Move(CharImmobilized!.Position - Vector3.UnitZ, ATTRACTION_TO_PLAYER_VELOCITY, null);
    }

    /// <summary>Whoever has just struggled out of one bursts the next, or a swarm of them would never let him go.</summary>
    public override void ApplyImmobilization(Character character)
    {
        if (!ImmobilizationApplied && character.Alive() is MainCharacter { HasJustBrokenFree: true }) Pop();
        else base.ApplyImmobilization(character);
    }

    protected override void OnImmobilizationRelease() => Pop();

    private void Pop() => TryReceiveDamage(Find<Collider>()!.Bounds.Center, DEFAULT_HIT_NORMAL, 1);

    // ---- flying

    /// <param name="velocity">Units a second.</param>
    public void Move(Vector3 destination, float velocity, Action? destinyReached) => mFlight = (destination, velocity, destinyReached);

    /// <summary>It flies there, harmless, and opens.</summary>
    public void InitializeBubbleToAttack(Vector3 destination, float velocity) => Move(destination, velocity, () => StateMachine.InterpretMessage(ActivateBubble));

    protected override void InternalUpdate()
    {
        Fly();
        base.InternalUpdate();
    }

    private void Fly()
    {
        if (mFlight is not var (destination, velocity, onReached)) return;
        var way = destination - Object.Position;
        float step = velocity * Clock.Delta;
        if (way.Length() > step)
        {
            Object.Position += Vector3.Normalize(way) * step;
            return;
        }
        Object.Position = destination;
        mFlight = null;
        onReached?.Invoke();
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        mFlight = null;
    }
}

/// <summary>Spits bubbles at the hero while it is on the screen and he is free.</summary>
public sealed class Puzzle_SpawnerBubble : Trap
{
    private const float SPAWN_INITIAL_TIME = 1.5f, SPAWN_INTERVAL = 3;           // seconds
    private const float SPAWN_HEIGHT = 210;                                      // units
    private const float BUBBLE_SPAWN_VELOCITY = 400, BUBBLE_SHOT_VELOCITY = 600; // units a second
    private const int MAX_BUBBLES = 6, SPAWN_BUBBLE_FRAME = 40;

    [Content("only while it is on the screen does the spawner spit")] private Renderer _body = null!;

    private readonly PropStateKey mIdle = new("IDLE"), mSpawning = new("SPAWNING");

    private SoundHandle mAudioPreparingShot;
    private float mCurrentTimeToSpawnBubble;             // seconds

    /// <summary>Those that are not back in their pool yet.</summary>
    public int BubbleCount { get; private set; }

    public override bool ShouldResetStatus() => true;
    protected override bool ShouldAnimatorStartEnabled => true;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle, "Idle").Looping().OnEnter(() => mCurrentTimeToSpawnBubble = mCurrentTimeToSpawnBubble == 0 ? SPAWN_INITIAL_TIME : SPAWN_INTERVAL).OnUpdate(Wait)
                .On(PropMessage.SpawnBubble, mSpawning),
            State(mSpawning, "Spawn").OnEnter(() => mAudioPreparingShot = PlaySound(AudioID.Puzzle_SpawnerBubble_PreparingShot)).AtFrame(SPAWN_BUBBLE_FRAME, SpawnBubble)
                .On(WaitTimeFinished, mIdle),
        ];
    }

    private void Wait()
    {
        bool isReady = StateMachine.CurrentState!.Elapsed >= mCurrentTimeToSpawnBubble && BubbleCount < MAX_BUBBLES;
        if (isReady && _body.IsSeen && !MainCharacter.Instance!.IsImmobilized) StateMachine.InterpretMessage(PropMessage.SpawnBubble);
    }

    public void SpawnBubble()
    {
        mAudioPreparingShot.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        PlaySound(AudioID.Puzzle_SpawnerBubble_Spit);
        if (SpawnerManager.SpawnProp<Puzzle_TrappingBubble>(Object.Position) is not { } bubble) return;
        bubble.Move(Object.Position + Vector3.UnitY * SPAWN_HEIGHT, BUBBLE_SPAWN_VELOCITY,
            () => bubble.InitializeBubbleToAttack(MainCharacter.Instance!.Position, BUBBLE_SHOT_VELOCITY));
        bubble.Find<PoolElement>()!.PoolElementActionFinished += HandlePoolElementActionFinished;
        BubbleCount++;
    }

    private void HandlePoolElementActionFinished(PoolElement element)
    {
        element.PoolElementActionFinished -= HandlePoolElementActionFinished;
        BubbleCount--;
    }
}

/// <summary>Closes around the hero when the crystal of Diver's companion hits him, and cracks a little more at each of his attempts.</summary>
[PoolElementDescriptor("Prefabs/Traps/Puzzle_TrappingCrystal", 1, MapRegion.Desert)]
public sealed class Puzzle_TrappingCrystal : AbstractTrappingShell
{
    private const float TRY_DURATION = 0.1667f, SHADOW_FADE_DURATION = 0.5f;     // seconds
    private const float SHIFT = 12;                      // units towards his back

    // By the attempts that he has made.
    private static readonly string[] sIdleClips = ["FrozenCrystalIdle", "FrozenCrystalIdleB1", "FrozenCrystalIdleB2", "FrozenCrystalIdleB3"];
    private static readonly string[] sTryClips = ["FrozenCrystalBreak1", "FrozenCrystalBreak2", "FrozenCrystalBreak3"];

    [Content] private ShadowWithFade? _shadow;
    [Content("mirrored to the side that the hero looks to")] private SceneObject _transformToApplyDirection = null!;

    private readonly PropStateKey mUninitialized = new("UNINITIALIZED"), mArise = new("ARISE"), mIdle = new("IDLE"), mTryingRelease = new("TRYING_RELEASE"),
        mExploding = new("EXPLODING"), mDestroyed = new("DESTROYED");

    protected override int AttemptsToEscape => 4;
    protected override eStateMachineMessage ImmobilizationCharacterMessage() => eStateMachineMessage.ApplyImmobilizationCrystal;
    protected override void OnImmobilizationRelease() => StateMachine.InterpretMessage(Destroyed);

    public void Initialize(ColliderContainer colliderContainer)
    {
        var hero = colliderContainer.Owner!;
        ApplyImmobilization(hero);
        var seen = hero.CurrentLookingDirection.GetDirectionToFace();
        if (seen is Direction.East or Direction.West)
        {
            float side = seen == Direction.East ? -1 : 1;
            _transformToApplyDirection.LocalScale = new(side, 1, 1);
            Object.Position += new Vector3(side * SHIFT, 0, 0);
        }
        StateMachine.InterpretMessage(Initialized);
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mUninitialized;
        return
        [
            State(mUninitialized, "FrozenCrystalUninitialized").OnEnter(() => _shadow.Alive()?.SetAlpha(0))
                .On(Initialized, mArise)
                .On(Destroyed, mExploding),
            State(mArise, "FrozenCrystalAttack").OnEnter(Close)
                .On(WaitTimeFinished, mIdle)
                .On(Destroyed, mExploding),
            State(mIdle).Endless().OnEnter(() => PlayByAttempts(sIdleClips))
                .On(ImmobilizationTryRelease, mTryingRelease)
                .On(Destroyed, mExploding),
            State(mTryingRelease).Lasting(TRY_DURATION).OnEnter(Crack)
                .On(ImmobilizationTryRelease, mTryingRelease)
                .On(WaitTimeFinished, mIdle)
                .On(ImmobilizationReleased, mExploding)
                .On(Destroyed, mExploding),
            State(mExploding, "FrozenCrystalBreak4").OnEnter(Shatter)
                .On(WaitTimeFinished, mDestroyed),
            DestroyedState(mDestroyed),
        ];
    }

    private void Close()
    {
        PlaySound(AudioID.Boss_Desert_Diru_CompanionTrapCrystal_CaughtPlayer);
        _shadow.Alive()?.SetAlpha(1);
    }

    private void Crack()
    {
        PlaySound(AudioID.Boss_Desert_Diru_CompanionTrapCrystal_Scratch);
        PlayByAttempts(sTryClips);
    }

    private void PlayByAttempts(string[] clips)
    {
        int attempts = AttemptsToEscape - ForceReleaseCount;
        if (attempts < clips.Length) PlayAnimation(clips[attempts]);
    }

    private void Shatter()
    {
        EnableCollisions = false;                        // or the shards would catch him again at the end of his roll
        PlaySound(AudioID.Boss_Desert_Diru_CompanionTrapCrystal_Destroyed);
        _shadow.Alive()?.Fade(AbstractFadeView.Mode.FadeOut, SHADOW_FADE_DURATION);
    }
}
