/// <summary>A note at the left edge of the HUD with a title and pooled lines. The trackers of quests and of challenges have one each.</summary>
public sealed class TrackerPanel : Behaviour
{
    private const float SLIDE_TIME = 0.3f, APPEAR_TIME = 0.22f, VANISH_TIME = 0.16f, GLOW_TIME = 0.2f, SHAKE_TIME = 0.25f;       // seconds
    private const float SHAKE_SCALE = 0.96f;

    [Content("the note, as high as its lines")] public UiRect Container { get; private set; } = null!;
    [Content("on what slides out of sight, which is as wide as its way")] private CanvasGroup _containerAlpha = null!;
    [Content] private UiText _titleText = null!;
    [Content] private UiImage _glow = null!;

    public string Title { set => _titleText.Text = value; }

    private UiRect Rect => Find<UiRect>()!;
    private float WayOut => -_containerAlpha.Find<UiRect>()!.Width;

    /// <summary>Null while a scene loads.</summary>
    public T? AddLine<T>() where T : Component
    {
        if (PoolManager.Instance.PopWithoutPoolElement<T>() is not { } line) return null;
        line.Object.SetParent(Container.Object, keepPlace: false);
        (line.Object.LocalPosition, line.Object.LocalScale) = (Vector3.Zero, Vector3.One);
        return line;
    }

    public void SlideIn()
    {
        Move(0, 1, APPEAR_TIME, delay: 0).Eased(Ease.OutBack);
        AudioManager.Play(AudioID.Interface_Tracker_Show);
    }

    public Tween SlideOut(float delay) => Move(WayOut, 0, VANISH_TIME, delay).Eased(Ease.InExpo);

    private Tween Move(float x, float alpha, float fadeTime, float delay)
    {
        CancelTweens();
        World.Tweens.Fade(_containerAlpha, alpha, fadeTime).Unscaled();
        return World.Tweens.Slide(Rect, new(x, 0), SLIDE_TIME).After(delay).Unscaled();
    }

    public void Hide()
    {
        CancelTweens();
        (Rect.AnchoredPosition, _containerAlpha.Alpha) = (new(WayOut, 0), 0);
    }

    private void CancelTweens()
    {
        World.Tweens.Cancel(Object);
        World.Tweens.Cancel(_containerAlpha.Object);
    }

    public void Glow()
    {
        World.Tweens.Cancel(_glow.Object);
        _glow.Color = _glow.Color.WithAlpha(0);
        World.Tweens.Fade(_glow, 1, GLOW_TIME).BackAndForth(2).Unscaled();
    }

    public static void Shake(SceneObject button)
    {
        button.World.Tweens.Cancel(button);
        button.LocalScale = new(SHAKE_SCALE);
        button.World.Tweens.Scale(button, 1, SHAKE_TIME).Eased(Ease.Spring).Unscaled();
    }
}

/// <summary>One task on the tracker.</summary>
[PoolElementDescriptor("Prefabs/UI/QuestTracker_Task", 6)]
public sealed class QuestTracker_Task : Behaviour
{
    private const float LEAST_HEIGHT = 44, MARGIN = 22;          // units
    private static readonly Color sDone = new(0.7f, 0.7f, 0.7f, 0.7f);

    [Content] private UiText _checkBoxText = null!;
    [Content] private UiText _taskText = null!;

    private bool mIsDone;

    public PoolElement PoolElem => Find<PoolElement>()!;

    /// <summary>As a tag for a text.</summary>
    public static string Checkbox(bool isTicked) => isTicked ? "<sprite name=ui-frame/check-yes>" : "<sprite name=ui-frame/check-no>";

    public void SetCheckbox(bool isDone) => (mIsDone, _checkBoxText.Text, _taskText.Color) = (isDone, Checkbox(isDone), isDone ? sDone : Color.White);

    /// <summary>After the checkbox: what is done is struck through.</summary>
    public void SetText(string text)
    {
        _taskText.Text = mIsDone ? $"<s>{text}</s>" : text;
        Find<UiRect>()!.Height = Math.Max(LEAST_HEIGHT, _taskText.PreferredSize(1) + MARGIN);
    }
}

/// <summary>Keeps its rectangle as high as another one.</summary>
public sealed class UIHeightMirroring : Behaviour
{
    [Content] public UiRect MirroringRectTrans { get; private set; } = null!;

    private UiRect mRect = null!;

    protected override void OnCreated() => mRect = Find<UiRect>()!;

    protected override void OnLateFrame()
    {
        float height = MirroringRectTrans.Height + 2 * mRect.AnchoredPosition.Y;
        if (height != mRect.Height) mRect.Height = height;
    }
}

/// <summary>Takes the quest tracker's place behind a portal: the title of the challenge and one line.</summary>
public sealed class ChallengePortalTracker : Behaviour
{
    [Content] private TrackerPanel _panel = null!;

    private ChallengeTaskDescription? mLine;
    private bool mWaitsForHud;

    static ChallengePortalTracker() => ProcessState.OnReset(() => Instance = null!);

    public static ChallengePortalTracker Instance { get; private set; } = null!;
    public static bool IsTracking => Instance && Instance._panel.Object.Active;

    protected override void OnCreated()
    {
        Instance = this;
        _panel.Object.Active = false;
        OnScreenController.VisibilityChanged += OnHudChanged;
        LoadingManager.OnBeginLoadingLevel += _ => UntrackChallenge();
    }

    /// <param name="titleId">Key in the sheet Challenges.</param>
    public void TrackChallenge(QuestData? quest, string description, string titleId)
    {
        UntrackChallenge();
        _panel.Object.Active = true;
        QuestTracker.Instance.RefreshVisibility();
        _panel.Title = GameTexts.GetTextFormatted(titleId, LocalizationSheets.Challenges);
        mLine = _panel.AddLine<ChallengeTaskDescription>();
        mLine!.UpdateDescription(description);
        SlideIn(waitHud: true);
    }

    public void UntrackChallenge()
    {
        Hide();
        if (mLine) mLine.Find<PoolElement>()!.OnPoolElementActionFinished();
        mLine = null;
        _panel.Object.Active = false;
        QuestTracker.Instance.RefreshVisibility();
    }

    public void SlideIn(bool waitHud)
    {
        mWaitsForHud = waitHud && !OnScreenController.IsShowing;
        if (mWaitsForHud) return;
        ShakeButton();
        _panel.SlideIn();
    }

    private void OnHudChanged(bool isShown)
    {
        if (isShown && mWaitsForHud) SlideIn(waitHud: false);
    }

    public void Hide()
    {
        mWaitsForHud = false;
        _panel.Hide();
    }

    public void ShakeButton() => TrackerPanel.Shake(Object);
}

/// <summary>A line about a challenge, as high as its text.</summary>
public abstract class AbstractChallengeLine : Behaviour
{
    private const float MARGIN = 22;                             // units

    [Content] private UiText _descriptionText = null!;

    public void UpdateDescription(string description)
    {
        _descriptionText.Text = description;
        Find<UiRect>()!.Height = _descriptionText.PreferredSize(1) + MARGIN;
    }
}

/// <summary>A line about a challenge, on the tracker.</summary>
[PoolElementDescriptor("Prefabs/UI/ChallengeTaskDescription", 2)]
public sealed class ChallengeTaskDescription : AbstractChallengeLine;

/// <summary>On the card that explains a challenge.</summary>
[PoolElementDescriptor("Prefabs/UI/ChallengeDescription", 3)]
public sealed class ChallengeDescription : AbstractChallengeLine;
