using vorel.Corvane.Characters;
using static vorel.Corvane.Props.ScriptedSequence;

// In the slug's ring: first dodging her, then hitting back. Who can do neither is offered to skip it.
public sealed partial class Level_Tutorial
{
    private const float TIMEOUT = 40, LOW_LIFE_DELAY = 1;                // seconds
    private const int LOW_LIFE_DODGING = 150, LOW_LIFE_FIGHTING = 100;
    private const float HIDDEN_BEHIND_HERO = 120;                        // units
    private static readonly Vector3 sSummonOffset = new(0, 50, -25);

    [Content("of the sheet Quest")] private DialogProperties[] _beginRoll2Dialog = [], _rollKillSlugDialog = [];
    [Content] private SceneObject _slugSpawnPoint = null!;
    [Content] private RollTrigger _rollTrigger = null!;
    [Content("counts the dodges")] private CanvasRollTutorial _canvasRollTutorial = null!;
    [Content] private Puzzle_ChallengeRoom_Tutorial _rollRoom = null!;

    private AbstractEnemy? mSpawnedSlug;
    private SchedulePayload? mPrompt;
    private Action? mWhenLockedIn;                       // a lesson that was interrupted goes on when the hero is back in the ring
    private bool mIsAsking, mIsLifeLow;

    private bool IsDodging => IsRunningQuest(_roll2Tutorial);

    private void PrepareRing()
    {
        _canvasRollTutorial.Object.Active = false;
        _rollTrigger.EventEnteredTrigger += OnRollTriggerEntered;
        _rollRoom.HeroLockedIn += () =>
        {
            if (IsCompleted(_killSlugQuest)) OpenRollRoom();
            else mWhenLockedIn?.Invoke();
            mWhenLockedIn = null;
        };
    }

    private IEnumerator<Wait> BeginRoll2Tutorial()
    {
        TakeControl(this);
        yield return Wait.Seconds(1);
        yield return Wait.For(Run(SummonSlug()));
        mSpawnedSlug!.IsCurrentlyPassive = true;
        mSpawnedSlug.SendStateMessage(eStateMachineMessage.PatrolStayStill);
        yield return Wait.Seconds(1);
        yield return SayUntilLastLine(_beginRoll2Dialog);
        GiveControlBack(this);
        QuestSystemManager.StartQuest(_roll2Tutorial);
        if (QuestSystemManager.IsQuestAlreadyRunning(_roll2Tutorial, out var progress)) _canvasRollTutorial.Initialize(progress);
        Hero.StateMachine.OnStateDidChange += OnPlayerRolled;
        Hero.LifeChanged += CheckIfAlmostDying;
        AskIn(TIMEOUT);
        if (mSpawnedSlug)
        {
            mSpawnedSlug.IsCurrentlyPassive = false;
            mSpawnedSlug.SendStateMessage(eStateMachineMessage.NearbyEnemyEnteredFrustum);
        }
        yield return Wait.Seconds(1);
        Hud.HighlightMobileControl(ControllerHUD.HudTutorialIds.Roll);
    }

    private IEnumerator<Wait> SummonSlug()
    {
        var place = InView(_slugSpawnPoint.Position);
        ParticleRetriever.Emit(ParticleAlias.ParticlesSlugSummon, place + sSummonOffset);
        do yield return Wait.Frame;                      // her sister may still be on her way back to the pool
        while ((mSpawnedSlug = SpawnerManager.SpawnEnemy<Enemy_Slug_Regular_Tutorial>(place)) is null);
        mSpawnedSlug.OnCharacterDidDie += OnSlugDied;
    }

    private void OnPlayerRolled(CharacterStateMachine machine, AbstractCharacterStateDataPack? pack)
    {
        if (machine.CurrentState is VudOverState_Rolling) _rollTrigger.SetTrigger(Hero.Position);
    }

    private void OnRollTriggerEntered(Collider other)
    {
        if (!IsDodging || !other.Find<AttackCollider_Main>()) return;
        if (!mIsLifeLow) AskIn(TIMEOUT);
        Advance(_roll2Tutorial);
    }

    private void OnSlugDied(Character slug)
    {
        slug.OnCharacterDidDie -= OnSlugDied;
        mSpawnedSlug = null;
        if (IsCompleted(_roll2Tutorial)) OpenRollRoom();
        else Run(ReplaceSlug());
    }

    private IEnumerator<Wait> ReplaceSlug()
    {
        mPrompt?.Paused = true;
        TakeControl(this);
        _canvasRollTutorial.Object.Active = false;
        AudioManager.Play(AudioID.Interface_RollTutorialError);
        yield return Wait.Seconds(0.3f);
        yield return SayUntilLastLine(_rollKillSlugDialog);
        _canvasRollTutorial.Object.Active = IsDodging;
        yield return Wait.Seconds(0.5f);
        _canvasRollTutorial.HighlightText();
        yield return Wait.Seconds(1);
        if (IsDodging)                                   // her last jump may have been the last dodge
        {
            yield return Wait.For(Run(SummonSlug()));
            mPrompt?.Paused = false;
        }
        GiveControlBack(this);
    }

    private void BeginKillSlugQuest()
    {
        Hero.StateMachine.OnStateDidChange -= OnPlayerRolled;
        Hero.LifeChanged -= CheckIfAlmostDying;
        Hero.LifeChanged += CheckIfAlmostDying;
        mPrompt?.Stop();
        mIsLifeLow = false;
        _canvasRollTutorial.Complete();
        QuestSystemManager.StartQuest(_killSlugQuest);
        if (!mSpawnedSlug) Run(SummonSlug());
    }

    private void OpenRollRoom() => Warner.Of(_rollRoom.Object).ChangeClearState(true);

    // ---- once more, or skip?

    private void CheckIfAlmostDying(Character hero)
    {
        if (mIsLifeLow || hero.CurrentLife > (IsDodging ? LOW_LIFE_DODGING : LOW_LIFE_FIGHTING)) return;
        mIsLifeLow = true;
        AskIn(LOW_LIFE_DELAY);
    }

    private void AskIn(float seconds)
    {
        mPrompt?.Stop();
        mPrompt = this.After(seconds, CallSkipPrompt);
    }

    private void CallSkipPrompt()
    {
        if (Hero.IsDying) return;
        mIsAsking = true;
        _canvasRollTutorial.Object.Active = false;
        TimeScalePauseManager.Instance.Pause(this);
        ConfirmationView.Instance.OpenView(GameTexts.UI("TUTORIAL_ROLLPROMPT_HEADER"), GameTexts.UI("TUTORIAL_ROLLPROMPT_MESSAGE"),
            GameTexts.UI("TUTORIAL_ROLLPROMPT_BUTTONRETRY"), Retry, GameTexts.UI("TUTORIAL_ROLLPROMPT_BUTTONSKIP"), Skip, price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    private void EndPrompt()
    {
        mIsAsking = mIsLifeLow = false;
        _canvasRollTutorial.Object.Active = IsDodging;
        TimeScalePauseManager.Instance.Resume(this);
    }

    private void Retry()
    {
        EndPrompt();
        Heal();
        if (mSpawnedSlug.Alive() is { } slug && InView(slug.Position) is var place && place != slug.Position)
        {
            slug.CancelMoveToPosition();
            slug.Position = place;
        }
        if (IsDodging) AskIn(TIMEOUT);
    }

    /// <summary>Behind a hero who stands still she would stay hidden. Beside him, towards the middle of the ring, he sees her jump.</summary>
    private Vector3 InView(Vector3 slug)
    {
        var way = slug - Hero.Position;
        return way.Z < 0 || way.Length() > HIDDEN_BEHIND_HERO ? slug
            : World.Navigation.NearestGround(Hero.Position + new Vector3(MathF.CopySign(HIDDEN_BEHIND_HERO, _slugSpawnPoint.Position.X - Hero.Position.X), 0, 0));
    }

    private void Skip()
    {
        EndPrompt();
        this.After(1, Heal);
        if (QuestSystemManager.IsQuestAlreadyRunning(_roll2Tutorial, out var progress))
            QuestSystemManager.IncrementTaskByAmount(progress, _roll2Tutorial.Tasks[0], _roll2Tutorial.Tasks[0].GetAmount());
        mSpawnedSlug.Alive()?.Kill();
    }

    private static void Heal()
    {
        if (Hero.IsDying) return;
        Hero.CurrentLife = Hero.LifeHeartController.CurrentMaximumLife;
        ParticleRetriever.Emit(ParticleAlias.ApplyBuff, Hero.Position);
    }
}

/// <summary>Stays for a moment where the hero rolled from: an attack that comes through it has been dodged.</summary>
public sealed class RollTrigger : Behaviour
{
    [Content("seconds")] private float _triggerLifetime = 0.5f;

    private readonly Collider[] mFound = new Collider[16];
    private readonly HashSet<Collider> mEntered = [];
    private float mTimer;
    private int mAttackLayers;

    public event Action<Collider>? EventEnteredTrigger;

    public void SetTrigger(Vector3 position)
    {
        Object.Position = position;
        mTimer = _triggerLifetime;
        mEntered.Clear();
        foreach (int layer in MainCharacter.Instance!.CombatCollisionLayers) mAttackLayers |= 1 << layer;
    }

    // It asks instead of being touched: on a layer that attacks meet, it would stop them.
    protected override void OnFrame()
    {
        if (mTimer <= 0) return;
        mTimer -= Clock.Delta;
        foreach (var other in mFound.AsSpan(0, Find<BoxCollider>()!.OverlapBoxNonAlloc(mFound, mAttackLayers)))
            if (mEntered.Add(other)) EventEnteredTrigger?.Invoke(other);
    }
}

/// <summary>The counter of dodged attacks.</summary>
public sealed class CanvasRollTutorial : Behaviour
{
    private const float SWOLLEN = 1.3f;

    [Content] private Canvas _view = null!;
    [Content] private UiText _attacksDodgedAmountText = null!;
    [Content("swells when the lesson is repeated")] private SceneObject _textBlock = null!;

    private QuestProgress? mQuestProgress;

    public string Counter => _attacksDodgedAmountText.Text;

    public void Initialize(QuestProgress progress)
    {
        mQuestProgress = progress;
        _view.Camera = GameCamera.Instance!.CameraBehaviour;
        QuestSystemManager.EvtTaskDidUpdate += HandleEvtTaskDidUpdate;
        ControllerHUD.Instance.EvtOpenedMenu += HandleEvtOpenedMenu;
        ControllerHUD.Instance.EvtClosedMenu += HandleEvtClosedMenu;
        Write();
        Object.Active = true;
    }

    public void Complete()
    {
        StopListening();
        Object.Active = false;
    }

    public void HighlightText() => World.Tweens.Scale(_textBlock, SWOLLEN, 0.5f).Eased(Ease.OutBack).BackAndForth(1);

    protected override void OnDestroyed() => StopListening();

    private void StopListening()
    {
        QuestSystemManager.EvtTaskDidUpdate -= HandleEvtTaskDidUpdate;
        if (ControllerHUD.Instance.Alive() is not { } hud) return;
        hud.EvtOpenedMenu -= HandleEvtOpenedMenu;
        hud.EvtClosedMenu -= HandleEvtClosedMenu;
    }

    private void HandleEvtOpenedMenu() => Object.Active = false;
    private void HandleEvtClosedMenu() => Object.Active = true;

    private void HandleEvtTaskDidUpdate(QuestProgress progress)
    {
        AudioManager.Play(AudioID.Interface_MinigameFishing_StartGreen);
        Write();
    }

    private void Write() => _attacksDodgedAmountText.Text = $" {mQuestProgress!.ProgressPerTask[0]}/{mQuestProgress.Data.Tasks[0].GetAmount()}";
}
