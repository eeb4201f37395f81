using vorel.Corvane.Characters;

/// <summary>The hero's life, as a row of hearts.</summary>
public sealed class HeartContainer : AbstractStatsContainer
{
    private const float LOW_LIFE_PERCENT = 0.2f;

    private readonly List<Heart> mHearts = [];
    private LifeHeartController? mLifeHeartController;
    private SchedulePayload? mUpdateSchedulePayload;

    static HeartContainer() => ProcessState.OnReset(() => Instance = null!);

    public static HeartContainer Instance { get; private set; } = null!;

    /// <summary>Points.</summary>
    public int LifeByHeart { get; private set; }

    protected override void InternalAwake()
    {
        Instance = this;
        Object.FindAllBelow(mHearts, inactiveToo: true);
    }

    protected override void OnFirstFrame()
    {
        if (mLifeHeartController) return;
        foreach (var heart in mHearts) heart.IsUnlocked = false;         // until there is a hero
    }

    protected override void OnEnabled()
    {
        if (mLifeHeartController) OnMainCharacterLifeChanged();
    }

    public void Initialize(LifeHeartController lifeHeartController)
    {
        mLifeHeartController = lifeHeartController;
        LifeByHeart = lifeHeartController.CurrentHearts == 0 ? 0 : lifeHeartController.CurrentMaximumLife / lifeHeartController.CurrentHearts;
    }

    public void TryActivateLifeHearts()
    {
        for (int i = 0; i < mHearts.Count; i++) mHearts[i].IsUnlocked = IsUnlocked(i);
    }

    protected override float Middle => mHearts[Math.Min(mLifeHeartController.Alive()?.CurrentHearts ?? 1, mHearts.Count) - 1].Find<UiRect>()!.AnchoredPosition.X / 2;

    private bool IsUnlocked(int heart) => LifeByHeart * heart < mLifeHeartController.Alive()?.CurrentMaximumLife;

    public void OnMainCharacterLifeChanged()
    {
        if (!mLifeHeartController || LifeByHeart == 0) return;
        int life = mLifeHeartController.CurrentLife;
        bool isLow = life <= LOW_LIFE_PERCENT * mLifeHeartController.CurrentMaximumLife;
        for (int i = 0; i < mHearts.Count; i++) mHearts[i].RefreshLife(Math.Clamp(life - i * LifeByHeart, 0, LifeByHeart) / (float)LifeByHeart, isLow);
    }

    protected override void Grow()
    {
        mLifeHeartController.Alive()?.RefillLife();
        float? seconds = null;
        for (int i = 0; i < mHearts.Count; i++)
        {
            if (mHearts[i].IsUnlocked || !IsUnlocked(i)) continue;
            mHearts[i].IsUnlocked = true;
            seconds = mHearts[i].PlayUnlock();
        }
        mUpdateSchedulePayload?.Stop();
        if (seconds is { } wait) mUpdateSchedulePayload = this.After(wait, EndUpgrade, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
        else EndUpgrade();
    }

    protected override void OnGrown() => mUpdateSchedulePayload?.Stop();
}

/// <summary>One heart of four pieces.</summary>
public sealed class Heart : Behaviour
{
    private const int PIECES = 4;
    private const string ANIM_RECOVER_HEART_NAME = "Recover", ANIM_LOSING_HEART_NAME = "LosingHeart", ANIM_LOW_LIFE_NAME = "LowLife";
    private const string ANIM_DEFAULT_NAME = "Default", ANIM_EMPTY_NAME = "Empty", ANIM_UNLOCK_HEART_NAME = "UnlockHeart";
    private const float PIECE_TIME = 0.3f;                       // seconds that a piece takes to come or go
    private const float SMALL = 0.4f;                            // of a piece that comes
    private static readonly Vector2 sFall = new(18, -44);        // of a piece that goes; units outwards and up

    private readonly SceneObject[] mPieces = new SceneObject[PIECES];
    private readonly Vector3[] mPiecePlaces = new Vector3[PIECES];
    private Animator mHeartAnimator = null!;
    private int mActivatedPieces;

    /// <summary>False for hearts beyond the hero's maximum life: they are hidden.</summary>
    public bool IsUnlocked
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    protected override void OnCreated()
    {
        mHeartAnimator = Find<Animator>()!;
        var figure = FindBelow<FigureTree>()!;
        for (int i = 0; i < PIECES; i++)
        {
            mPieces[i] = figure.Part($"piece-{i + 1}")!;
            (mPiecePlaces[i], mPieces[i].Active) = (mPieces[i].LocalPosition, false);
        }
    }

    /// <param name="life">0 to 1.</param>
    public void RefreshLife(float life, bool isLow)
    {
        int activated = (int)MathF.Ceiling(PIECES * life);
        if (Object.ActiveInHierarchy) PlayHeartAnimation(activated, isLow);
        for (int i = mActivatedPieces; i < activated; i++) Restore(mPieces[i], mPiecePlaces[i]);
        for (int i = activated; i < mActivatedPieces; i++) Lose(mPieces[i], i < PIECES / 2 ? -1 : 1);
        mActivatedPieces = activated;
    }

    private void PlayHeartAnimation(int activated, bool isLow)
    {
        mHeartAnimator.Enabled = true;                           // it heals in the window of a new heart, too, over the paused game
        mHeartAnimator.Play(activated > 0 ? isLow ? ANIM_LOW_LIFE_NAME : mActivatedPieces == 0 ? ANIM_RECOVER_HEART_NAME : ANIM_DEFAULT_NAME
            : mActivatedPieces > 0 ? ANIM_LOSING_HEART_NAME : ANIM_EMPTY_NAME);
    }

    private void Restore(SceneObject piece, Vector3 place)
    {
        World.Tweens.Cancel(piece);
        piece.Active = true;       // it may still be falling
        piece.LocalPosition = place;
        piece.LocalScale = new(SMALL);
        World.Tweens.Scale(piece, 1, PIECE_TIME).Eased(Ease.Spring);
    }

    private void Lose(SceneObject piece, int side)
    {
        World.Tweens.Cancel(piece);
        if (!Object.ActiveInHierarchy)
        {
            piece.Active = false;
            return;
        }
        var from = piece.LocalPosition;
        World.Tweens.Run(piece, 0, 1, PIECE_TIME, way =>
        {
            piece.LocalPosition = from + new Vector3(side * sFall.X * way, sFall.Y * way * way, 0);
            piece.LocalScale = new(float.Lerp(1, SMALL, way));
            piece.Active = way < 1;
        });
    }

    /// <summary>Plays the clip of a newly gained heart.</summary>
    /// <returns>Seconds that it takes.</returns>
    public float PlayUnlock()
    {
        mHeartAnimator.Play(ANIM_UNLOCK_HEART_NAME);
        return mHeartAnimator.ClipLength(ANIM_UNLOCK_HEART_NAME);
    }
}
