using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Weapons;
using static PropStateMachine.eStateMachineMessage;

/// <summary>
/// The one fish that a shoal shows at a time. It hides, jumps, and is gone, unless a plain hook that was thrown during the jump strikes it:
/// then the dial decides whether it rides the hook home.
/// </summary>
public abstract class AbstractFish(FishSpecies species) : BaseGroundProp
{
    private const float MIN_TIME_HIDING = 1, MAX_TIME_HIDING = 2, SWIM_TIME = 1;     // seconds
    private const int SWIM_RANGE = 100;                          // units
    private const float NEAREST_TURN = 20;                       // units from the rod
    private const string HIDING = "Hiding", SHOWING = "Showing";

    private static readonly Vector3 sOnHook = new(0, 0, -5);

    [Content("what the hook must touch; on an object of its own")] private CapsuleCollider _capsuleCollider = null!;
    [Content("turned towards the rod")] private SceneObject _rotatableChild = null!;
    [Content] private FishItemsData _fishItemsData = null!;

    private readonly PropStateKey mUninitialized = new("UNINITIALIZED"), mHiding = new("HIDING"), mShowing = new("SHOWING"), mWaitingMinigame = new("WAITING_MINIGAME"),
        mPulling = new("PULLING"), mWithVudOver = new("WITH_VUDOVER"), mEscaped = new("ESCAPED"), mDisabled = new("DISABLED");

    private Puzzle_Shoal mShoal = null!;
    private MainCharacter? mHero;                                // while the fish listens to his rod
    private AbstractLureBehaviour? mLureBehaviour;
    private Action? mPullHookBack, mOnFishEscaped, mOnFishHooked, mOnFishCatch;
    private FishGraduation mFishGraduation;
    private FishingSession? mSession;                            // while the dial is open
    private Vector3 mOriginalPosition;
    private float mCountdown;                                    // seconds
    private bool mIsRare, mWellPlayed;

    public FishSpecies Species => species;
    public bool WasHooked { get; private set; }

    /// <summary>The hook can take it now.</summary>
    public bool IsAboveWater => StateMachine.IsIn(mShowing) && _capsuleCollider.Object.Active;

    public override bool ShouldStopProjectiles => false;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mUninitialized;
        return
        [
            State(mUninitialized)
                .On(WaitTimeFinished, mHiding)
                .On(Minigame_Disable, mDisabled),
            State(mHiding).Endless().OnEnter(Hide).OnUpdate(CountDown)
                .On(Minigame_EndHidingTime, mShowing)
                .On(Minigame_Disable, mDisabled),
            State(mShowing, species.JumpAnimationName).Endless()
                .On(Minigame_EndShowingTime, mEscaped)
                .On(Minigame_FishCollide, mWaitingMinigame)
                .On(Minigame_Disable, mDisabled),
            State(mWaitingMinigame, HIDING).Endless().OnEnter(OpenMinigame).OnUpdate(WatchHook).OnExit(CloseMinigame)
                .On(Minigame_FinishMinigame, mEscaped)
                .On(Minigame_FishHooked, mPulling)
                .On(Minigame_Disable, mDisabled),
            State(mPulling, species.HookedAnimationName).Endless().OnEnter(HangOnHook).OnUpdate(TurnAlongLine).OnExit(Straighten)
                .On(ReachVudOver, mWithVudOver)
                .On(Minigame_Disable, mDisabled),
            State(mWithVudOver).Endless().OnEnter(CollectFish).OnEnter(() => End(mOnFishCatch)),
            State(mEscaped).Endless().OnEnter(() => End(mOnFishEscaped)),
            State(mDisabled).Endless().OnEnter(() => End(null)),
        ];
    }

    protected override Snapshot InternalAwake()
    {
        Find<AnimatorEventsReceiver>()!.OnAnimationCall += OnFishAnimationMessage;
        Find<PoolElement>()!.PoolElementActionFinished += _ => LetGo();
        return base.InternalAwake();
    }

    /// <param name="fishGraduation">Of a fish of the tournament, as the next. Chum that is thrown in later raises only the fish after this one.</param>
    public void Configure(Puzzle_Shoal puzzleShoal, Action onFishEscaped, Action onFishHooked, Action onFishCatch, FishGraduation fishGraduation, bool isRare)
    {
        (mShoal, mOnFishEscaped, mOnFishHooked, mOnFishCatch, mFishGraduation, mIsRare) = (puzzleShoal, onFishEscaped, onFishHooked, onFishCatch, fishGraduation, isRare);
        WasHooked = _capsuleCollider.Object.Active = false;
        LifetimeController.InvokeOnActivate();
        StateMachine.StartMachine(mUninitialized);
        PlayAnimation(HIDING);                                   // or its first picture would be the last one of its former life
    }

    /// <summary>It goes without telling its shoal.</summary>
    public void DisableFish() => StateMachine.InterpretMessage(Minigame_Disable);

    private void End(Action? report)
    {
        report?.Invoke();
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }

    /// <summary>Whenever it goes back into its pool, also when a scene loads under an open dial.</summary>
    private void LetGo()
    {
        StateMachine.StopMachine();
        LeaveHook();
        Find<HookHighlighter>()!.Restore();
        if (mHero)
        {
            mHero.FishingRod.HookCreated -= OnHookCreated;
            mHero.FishingRod.OnFishingFinished -= OnHookFinished;
        }
        mHero = null;
    }

    // ---- hiding and jumping

    private void Hide()
    {
        mCountdown = RandomSource.Range(MIN_TIME_HIDING, MAX_TIME_HIDING);
        PlayAnimation(HIDING);
        if (!(mHero = MainCharacter.Instance)) return;
        mHero.FishingRod.HookCreated += OnHookCreated;
        mHero.FishingRod.OnFishingFinished += OnHookFinished;
    }

    private void CountDown()
    {
        if ((mCountdown -= Clock.Delta) <= 0) StateMachine.InterpretMessage(Minigame_EndHidingTime);
    }

    private void OnFishAnimationMessage(string message)
    {
        if (!StateMachine.IsIn(mShowing)) return;
        if (message == SHOWING)
        {
            _capsuleCollider.Object.Active = true;
            ParticleRetriever.Emit(mShoal.Water.SplashOut, Object.Position);
            PlaySound(AudioID.MinigameFishing_SplashOut);
        }
        else if (message == HIDING)
        {
            ParticleRetriever.Emit(mShoal.Water.SplashIn, Object.Position);
            mShoal.PlaySplashInSound();
            StateMachine.InterpretMessage(Minigame_EndShowingTime);
        }
    }

    // ---- the hook

    private void OnHookCreated(AbstractLureBehaviour lure)
    {
        if (lure.GetType() != typeof(LureBehaviour_Hook) || !StateMachine.IsIn(mShowing)) return;
        mLureBehaviour = lure;
        lure.OnHookGoingEvent += OnHitByHook;
    }

    private void OnHitByHook(Collider collider, Action pullHookBack)
    {
        if (collider != _capsuleCollider) return;
        mPullHookBack = pullHookBack;
        StateMachine.InterpretMessage(Minigame_FishCollide);
    }

    private void OnHookFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject)
    {
        if (!mLureBehaviour) return;
        LeaveHook();
        StateMachine.InterpretMessage(ReachVudOver);
    }

    private void LeaveHook()
    {
        if (mLureBehaviour) mLureBehaviour.OnHookGoingEvent -= OnHitByHook;
        (mLureBehaviour, mPullHookBack) = (null, null);
    }

    // ---- the dial

    private void OpenMinigame()
    {
        var hook = mLureBehaviour!;
        hook.CurrentMode = HookMode.Stopped;
        hook.Picture.Enabled = false;
        _capsuleCollider.Object.Active = false;
        WasHooked = true;
        bool isLesson = GameStateManager.ActiveGameState!.needToSeeFishTutorial;
        MinigameFishingUI.Instance.OpenMinigame(FindItem(wellPlayed: false).MenuIcon, OnFinishMinigame, ChooseArcs(isLesson), mShoal.MapRegion, isLesson ? SaveOriginalPositionAndStartMovingRandomly : null);
        if (!isLesson) SaveOriginalPositionAndStartMovingRandomly();
        mSession = new(Object, mShoal, mHero!, () => StateMachine.InterpretMessage(Minigame_FinishMinigame));
        mOnFishHooked?.Invoke();                                 // after the arcs: those of the tournament follow from the fish that are left
    }

    private List<MinigameArcData> ChooseArcs(bool isLesson) =>
        isLesson ? [new(0, 45, 135), new(0, 225, 315)]
        : species.FishType == FishType.Tournament ? MinigameArcData.Draw(mShoal.SeedOfNextFish(GameStateManager.ActiveGameState!.tournamentEndDate))
        : species.CreateArcs();

    /// <summary>A hook that is recalled leaves the hero in his state: the dial must not turn on without it.</summary>
    private void WatchHook()
    {
        if (mLureBehaviour) mSession!.KeepHookOnFish();
        else StateMachine.InterpretMessage(Minigame_FinishMinigame);
    }

    private void OnFinishMinigame(bool success, bool wellPlayed)
    {
        mWellPlayed = wellPlayed;
        StateMachine.InterpretMessage(success && mLureBehaviour ? Minigame_FishHooked : Minigame_FinishMinigame);
    }

    private void CloseMinigame()
    {
        mSession!.End();
        mSession = null;
        mPullHookBack?.Invoke();                                 // none once the cast has ended
        if (mLureBehaviour) mLureBehaviour.Picture.Enabled = true;
        World.Tweens.Cancel(Object);
    }

    private void SaveOriginalPositionAndStartMovingRandomly()
    {
        mOriginalPosition = Object.Position;
        StartMovingRandomly();
    }

    private void StartMovingRandomly()
    {
        var way = new Vector3(RandomSource.Range(-SWIM_RANGE, SWIM_RANGE), 0, RandomSource.Range(-SWIM_RANGE, SWIM_RANGE));
        World.Tweens.Move(Object, mOriginalPosition + way, SWIM_TIME).Eased(Ease.InOutSine).Then(StartMovingRandomly);
    }

    // ---- the way home

    private void HangOnHook()
    {
        ParticleRetriever.Emit(mShoal.Water.SplashOut, Object.Position);
        PlaySound(AudioID.MinigameFishing_SplashOut);
        Object.SetParent(mLureBehaviour!.Object);
        Object.LocalPosition = sOnHook;
    }

    private void TurnAlongLine()
    {
        var way = mHero!.FishingRod.HookLineRenderer.GetInitialPosition() - Object.Position;
        if (way.Length() <= NEAREST_TURN) return;
        float angle = (float.RadiansToDegrees(MathF.Atan2(way.Z, way.X)) + 90 + 360) % 360;      // it is drawn with its mouth to the south
        (_rotatableChild.LocalScale, _rotatableChild.LocalEulerAngles) = (new(angle > 180 ? -1 : 1, 1, 1), new(0, 0, angle));
    }

    private void Straighten() => (_rotatableChild.LocalScale, _rotatableChild.LocalRotation) = (Vector3.One, Quaternion.Identity);

    private void CollectFish()
    {
        var item = FindItem(mWellPlayed);
        QuestSystemManager.ValidateFish(item);
        AudioManager.Play(AudioID.Interface_Loot_Collect);
        ItemCollectable.PlayCollectableParticle(mHero!, ParticleAlias.CollectItem);
        Announce(item);
        InventoryManager.ReceiveItem(item, 1);
    }

    private Item_Material FindItem(bool wellPlayed) =>
        mShoal.IsOfTournament ? _fishItemsData.ItemOf(mFishGraduation, mIsRare, mShoal.MapRegion, wellPlayed) : _fishItemsData.ItemOf(species.FishType);

    private static void Announce(AbstractItem item)
    {
        var game = GameStateManager.ActiveGameState!;
        if (game.LootedItems.Contains(item))
        {
            ControllerHUD.Instance.ItemPopup.AddToPopupQueue(new(item, 1));
            return;
        }
        QuestSystemManager.EnqueueItem(new(item, 1), null);
        QuestSystemManager.RunQuestUpdatedSequence();
        game.AddSeenItem(item);
    }
}

/// <summary>Hands on the events of clips that name "AnimationCall" with a word.</summary>
public sealed class AnimatorEventsReceiver : Behaviour
{
    public event Action<string>? OnAnimationCall;

    public void AnimationCall(string message) => OnAnimationCall?.Invoke(message);
    public void ClearListeners() => OnAnimationCall = null;
}
