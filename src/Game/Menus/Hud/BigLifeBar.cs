using vorel.Corvane.Characters;

/// <summary>The life of a boss on the HUD: a red bar that follows at once, a white one that follows after a while, and the King Crab's shield.</summary>
[PoolElementDescriptor("Prefabs/UI/BigLifeBar", 1, skipRecharge: true)]
public sealed class BigLifeBar : Behaviour
{
    public enum ShieldBarStates { None, Full, Destroyed_Phase_1, Destroyed_Phase_2, Destroyed }

    private const float ICON_SIZE_COMPENSATE = 57;                       // units at the bar's start that lie behind the skull
    private const float WHITE_BAR_DELAY = 3, EFFECT_HIT_TIME = 0.07f;    // seconds
    private const float WHITE_BAR_VELOCITY = 0.025f;
    private const string SHIELD_BAR_CREATE_ANIMATION_NAME = "KingCrab_ShieldCreate", SHIELD_BAR_HIT_ANIMATION_NAME = "KingCrab_ShieldHit";
    private const string SHIELD_BAR_BREAK_ONE_ANIMATION_NAME = "KingCrab_ShieldCracking01", SHIELD_BAR_BREAK_TWO_ANIMATION_NAME = "KingCrab_ShieldCracking02";
    private const string SHIELD_BAR_DESTROYED_ANIMATION_NAME = "KingCrab_ShieldCracking03";
    private const string UNKNOWN_BOSS = "Diver, The Corrupted Sorcerer";

    private static readonly (float UpTo, ShieldBarStates State, string Clip, string ClipName)[] sShieldStages =
    [
        (0, ShieldBarStates.Destroyed, SHIELD_BAR_DESTROYED_ANIMATION_NAME, nameof(SHIELD_BAR_DESTROYED_ANIMATION_NAME)),
        (0.3333f, ShieldBarStates.Destroyed_Phase_2, SHIELD_BAR_BREAK_TWO_ANIMATION_NAME, nameof(SHIELD_BAR_BREAK_TWO_ANIMATION_NAME)),
        (0.6666f, ShieldBarStates.Destroyed_Phase_1, SHIELD_BAR_BREAK_ONE_ANIMATION_NAME, nameof(SHIELD_BAR_BREAK_ONE_ANIMATION_NAME)),
        (float.PositiveInfinity, ShieldBarStates.Full, SHIELD_BAR_CREATE_ANIMATION_NAME, nameof(SHIELD_BAR_CREATE_ANIMATION_NAME)),
    ];

    private static BigLifeBar? sInstance;

    [Content] private CanvasGroup _lifeCanvasGroup = null!;
    [Content] private UiText _enemyNameDisplay = null!;
    [Content("a figure with a part \"bar\"")] private Animator _barShield = null!;
    [Content("on the shield for a moment after a hit")] private Material _hitMaterial = null!;

    private AbstractEnemy? mEnemyOwner;
    private SchedulePayload? mWhiteDelayPayload, mShieldBarHitPayload;
    private Tween? mWhiteTween;
    private float mFullSize;                                             // units

    static BigLifeBar() => ProcessState.OnReset(() => sInstance = null);

    public static BigLifeBar Instance => sInstance ? sInstance : sInstance = PoolManager.Instance.PopWithoutPoolElement<BigLifeBar>()!;

    [Content("red; as wide as it is with full life")] public UiRect BarRectTrans { get; private set; } = null!;
    [Content("white")] public UiRect BarGhostRectTrans { get; private set; } = null!;

    public ShieldBarStates CurrentShieldState { get; private set; }
    public bool IsShown => _lifeCanvasGroup.Alpha > 0;

    private SpriteRenderer ShieldImage => _barShield.Find<FigureTree>()!.Part("bar")!.Find<SpriteRenderer>()!;

    protected override void OnCreated()
    {
        mFullSize = BarRectTrans.Width;
        Find<PoolElement>()!.CanBePushed = false;
        _barShield.Object.Active = false;
        SetShown(false);
        World.SceneLoaded += OnSceneLoaded;
    }

    protected override void OnDestroyed()
    {
        World.SceneLoaded -= OnSceneLoaded;
        DetachFromHud();
        StopWhiteBar();
    }

    // Enemies are pooled: the next scene may hand the boss out again as somebody else.
    private void OnSceneLoaded(string scene)
    {
        HideBossLifeBar();
        SetNewOwner(null);
    }

    // ---- showing

    /// <param name="displayName">In the player's language; if it is empty, the name of the boss's class is looked up.</param>
    /// <param name="callback">Runs at once; sequences pass what comes next.</param>
    public void ShowBossLifeBar(AbstractEnemy boss, string displayName, Action? callback = null, bool hasShield = false)
    {
        SetNewOwner(boss);
        FillWhole();
        UpdateLifeBarName(displayName != "" ? displayName : GameTexts.Enemies.Name.GetValueOrDefault(boss.GetType(), UNKNOWN_BOSS));
        SetShown(true);
        AttachToHud();
        _barShield.Object.Active = hasShield;
        callback?.Invoke();
    }

    public void FillWhole() => BarRectTrans.Width = BarGhostRectTrans.Width = mFullSize;

    public void HideBossLifeBar(Action? callback = null)
    {
        DetachFromHud();
        SetShown(false);
        callback?.Invoke();
    }

    public void AttachToHud()
    {
        DetachFromHud();
        OnScreenController.VisibilityChanged += SetShown;
    }

    public void DetachFromHud() => OnScreenController.VisibilityChanged -= SetShown;

    public void UpdateLifeBarName(string displayName) => _enemyNameDisplay.Text = displayName;

    public void SetShown(bool isShown)
    {
        _lifeCanvasGroup.Alpha = isShown ? 1 : 0;
        if (isShown) Find<Canvas>()!.Camera = ControllerHUD.Instance.RenderCamera;
    }

    private void SetNewOwner(AbstractEnemy? enemy)
    {
        if (mEnemyOwner) mEnemyOwner.LifeChanged -= AnimateLifeChange;
        mEnemyOwner = enemy;
        if (enemy) enemy.LifeChanged += AnimateLifeChange;
        StopWhiteBar();
    }

    // ---- life

    public void AnimateLifeChange(Character character) => AnimateLifeChange(character.CurrentLife, ((AbstractEnemy)character).EnemyConfiguration.MaxLife);

    public void AnimateLifeChange(float current, float max)
    {
        float range = mFullSize - ICON_SIZE_COMPENSATE;
        BarRectTrans.Width = ICON_SIZE_COMPENSATE + (max > 0 ? Math.Clamp(current / max, 0, 1) * range : 0);
        if (BarRectTrans.Width >= BarGhostRectTrans.Width)               // life was gained: there is nothing to catch up with
        {
            StopWhiteBar();
            BarGhostRectTrans.Width = BarRectTrans.Width;
        }
        else
        {
            float time = range / (BarGhostRectTrans.Width - (BarRectTrans.Width - ICON_SIZE_COMPENSATE)) * WHITE_BAR_VELOCITY;
            if (mWhiteDelayPayload is null) mWhiteDelayPayload = this.After(WHITE_BAR_DELAY, () => StartWhiteBar(time));
            else if (mWhiteTween is not null) StartWhiteBar(time);
        }
    }

    private void StartWhiteBar(float seconds)
    {
        mWhiteTween?.Cancel();
        mWhiteTween = World.Tweens.Resize(BarGhostRectTrans, BarRectTrans.Size, seconds).Then(StopWhiteBar);
    }

    private void StopWhiteBar()
    {
        mWhiteDelayPayload?.Stop();
        mWhiteTween?.Cancel();
        (mWhiteDelayPayload, mWhiteTween) = (null, null);
    }

    // ---- the shield

    public void ShieldBarHit()
    {
        mShieldBarHitPayload?.Stop();
        ShieldImage.Material = _hitMaterial;
        mShieldBarHitPayload = this.After(EFFECT_HIT_TIME, () => ShieldImage.Material = Material.Plain);
        // The clip shows the whole shield, and would mend a cracked one.
        bool isResting = CurrentShieldState <= ShieldBarStates.Full && !_barShield.IsPlaying;
        if (isResting || _barShield.CurrentState == SHIELD_BAR_HIT_ANIMATION_NAME) PlayShield(SHIELD_BAR_HIT_ANIMATION_NAME, nameof(SHIELD_BAR_HIT_ANIMATION_NAME));
    }

    /// <param name="fraction">1 for a whole shield, 0 for a broken one.</param>
    public void RefreshShieldBarState(float fraction)
    {
        var (_, state, clip, clipName) = Array.Find(sShieldStages, stage => fraction <= stage.UpTo);
        CurrentShieldState = state;
        PlayShield(clip, clipName);
        Log.Info($"<color=yellow><b>RefreshShieldBarState: </b></color>{fraction}   <color=green>mCurrentState: </color>{state}");
    }

    private void PlayShield(string clip, string clipName)
    {
        _barShield.Play(clip);
        Log.Info($"<color=yellow><b>mShieldBarAnimator.Play({clipName});</b></color>");
    }
}

/// <summary>The small bar that an enemy hangs above itself when it is hit. It goes back to its pool a while after the last hit, or with its owner.</summary>
[PoolElementDescriptor("Prefabs/UI/Temporary Life Bar", 10)]
public sealed class TemporaryLifeBar : Behaviour
{
    [Content("after the last hit; seconds")] private float _lifetime = 3;
    [Content] private UiImage _redBar = null!;
    [Content("the end of the red bar, to be seen as long as any life is left")] private UiImage _rest = null!;

    private float mCurrentLifetime;                                      // seconds

    /// <summary>It is back in its pool: the owner must forget it.</summary>
    public event Action? EventBarDied;

    public PoolElement PoolElem => Find<PoolElement>()!;

    // A change of scene calls it home, too.
    protected override void OnCreated() => PoolElem.PoolElementActionFinished += _ => Forget();

    protected override void OnEnabled() => mCurrentLifetime = _lifetime;

    /// <param name="fraction">Of the owner's life; 0 to 1.</param>
    public void SetNewPercentage(float fraction) => (mCurrentLifetime, _redBar.FillAmount, _rest.Enabled) = (_lifetime, fraction, fraction > 0);

    protected override void OnFrame()
    {
        if ((mCurrentLifetime -= Clock.Delta) <= 0) ReturnToPool();
    }

    public void OnOwnerDied(Character character) => ReturnToPool();
    public void OnOwnerDied() => ReturnToPool();

    public void ReturnToPool()
    {
        if (Object.Active) PoolElem.OnPoolElementActionFinished();
    }

    private void Forget()
    {
        var listeners = EventBarDied;
        (EventBarDied, _redBar.FillAmount) = (null, 1);
        listeners?.Invoke();
    }
}
