/// <summary>A scene that plays by itself. The first press shows a prompt, a second one while it shows leaves.</summary>
public abstract class AbstractFilm : IInputReceivable
{
    private const float SKIP_TEXT_DURATION = 2, SKIP_TEXT_FADE_DURATION = 0.5f;          // seconds
    private const float PROMPT_LIFE = SKIP_TEXT_DURATION + 2 * SKIP_TEXT_FADE_DURATION;

    [Content("has a CanvasGroup")] private UiText _skipText = null!;

    private float mPromptLeft;                           // seconds
    private bool mIsChangingScene;

    public bool IsShowingSkipText => mPromptLeft > 0;

    protected abstract AudioID Music { get; }
    protected virtual bool LeavesAtOnce => false;

    protected abstract void Leave();

    public override void OnStart()
    {
        AudioManager.PlayMusic(Music);
        AudioManager.StopAmbience(0);
        AudioManager.Instance.SetSnapshotDefault();
        OnScreenController.HideStacked(this);
        _skipText.Text = GameTexts.UI("PROMPT_SKIP").Replace("{0}", "");
        LayerManager.Instance.RegisterInputReceivableOnTop(this, inputShallNotPass: true, listenOnEffects: false);
        LayerManager.Instance.ForceInputBlockValue(false);
    }

    public override bool OnTouch(Vector3 screenPosition, InputManager.TouchPhases touchPhase, int fingerId)
    {
        if (touchPhase == InputManager.TouchPhases.Began) OnPressToQuitCutscene();
        return true;
    }

    public override bool OnTestGenericInput()
    {
        if (ControllerManager.TestAnyCommandUp(ignoreMouse: true)) OnPressToQuitCutscene();
        return true;
    }

    public void OnPressToQuitCutscene()
    {
        if (LeavesAtOnce || IsShowingSkipText) OnCutsceneEnded();
        else mPromptLeft = PROMPT_LIFE;
    }

    public void OnCutsceneEnded()
    {
        if (mIsChangingScene) return;
        (mIsChangingScene, mPromptLeft) = (true, 0);
        LayerManager.Instance.UnregisterInputReceivable(this);
        Leave();
    }

    protected override void OnFrame()
    {
        mPromptLeft = Math.Max(0, mPromptLeft - Clock.Delta);
        _skipText.Find<CanvasGroup>()!.Alpha = Math.Min(1, Math.Min(mPromptLeft, PROMPT_LIFE - mPromptLeft) / SKIP_TEXT_FADE_DURATION);
    }

    protected override void OnDestroyed() => LayerManager.Instance.Alive()?.UnregisterInputReceivable(this);
}

/// <summary>The opening or the ending.</summary>
public sealed class CinematicController : AbstractFilm
{
    public enum CinematicType { Intro, Final }
    public enum SceneType { MainMenu, Intro, Tutorial, Credits }

    private const string END_KEY_PREFIX = "END";
    private static readonly string[] sIntroKeys = ["INTRO1", "INTRO2_A", "INTRO2_B", "INTRO3", "INTRO4", "INTRO5", "INTRO6_A", "INTRO6_B", "INTRO7", "INTRO8", "INTRO9_OPTION3"];

    [Content] private CinematicType _cinematicType;
    [Content] private SceneType _sceneToGoOnEndCinematic;
    [Content] private UiText _subtitleText = null!;

    private int mTextsShown;

    private bool IsFinal => _cinematicType == CinematicType.Final;

    protected override AudioID Music => IsFinal ? AudioID.BGM_EndCinematic : AudioID.BGM_Cutscenes;

    /// <summary>Not called like the bridge's method: a clip calls that name on every component of the object.</summary>
    public void ShowNextSubtitle()
    {
        mTextsShown++;
        _subtitleText.Text = GameTexts.GetTextFormatted(IsFinal ? END_KEY_PREFIX + mTextsShown : sIntroKeys[mTextsShown - 1], LocalizationSheets.Cinematics);
    }

    protected override void Leave()
    {
        _subtitleText.Object.Active = false;
        if (IsFinal) InAppReviewManager.SetGameFinished(true);
        string scene = _sceneToGoOnEndCinematic.ToString();
        if (_sceneToGoOnEndCinematic == SceneType.Tutorial) TransitionLevelManager.ChangeScene(AreaData.FindAreaBySceneName(scene), 'A');
        else LoadingManager.LoadAnotherScene(scene);
    }
}

/// <summary>What the clip of a film calls.</summary>
public sealed class CinematicAnimationBridge : Behaviour
{
    [Content] private CinematicController _cinematicController = null!;

    public void SetNextText() => _cinematicController.ShowNextSubtitle();
    public void OnCutsceneIntroEnded() => _cinematicController.OnCutsceneEnded();
    public void OnCutsceneFinalEnded() => _cinematicController.OnCutsceneEnded();
    public void PlayVoiceOver(AudioID_Cinematic id) => AudioManager.Play(id);
}

/// <summary>They never end by themselves; once the names have passed, any press leaves.</summary>
public sealed class Credits : AbstractFilm
{
    private bool mHasScrollAreaEnded;

    protected override AudioID Music => AudioID.BGM_Camp;
    protected override bool LeavesAtOnce => mHasScrollAreaEnded;

    public void OnScrollEnding() => mHasScrollAreaEnded = true;

    protected override void Leave() => LoadingManager.LoadAnotherScene(Constants.SceneNames.MAIN_MENU);
}

public sealed class JobNamesScrollArea : Behaviour
{
    private const float SCREEN_HEIGHT = 1080, START_DELAY = 0.5f;        // canvas units, seconds
    private const float FADE = 180;                                      // canvas units beyond it: all that the narrowest screens show there

    [Content] private UiRect _scrollRectTransform = null!;
    [Content("canvas units a second")] private float _velocity;
    [Content] private Credits _credits = null!;

    private float Y { get => _scrollRectTransform.AnchoredPosition.Y; set => _scrollRectTransform.AnchoredPosition = _scrollRectTransform.AnchoredPosition with { Y = value }; }

    protected override void OnFirstFrame()
    {
        Y = -SCREEN_HEIGHT;
        World.Tasks.Start(Scroll(), this);
    }

    private IEnumerator<Wait> Scroll()
    {
        yield return Wait.Seconds(START_DELAY);
        for (float end = MathF.Round(_scrollRectTransform.Size.Y - SCREEN_HEIGHT); Y < end; Y += _velocity * Clock.Delta) yield return Wait.Frame;
        _credits.OnScrollEnding();
    }

    /// <summary>What is above or below the height that the list is made for fades, each line as a whole.</summary>
    protected override void OnLateFrame()
    {
        foreach (var child in _scrollRectTransform.Object.Children)
        {
            if (child.Find<UiRect>() is not { } rect) continue;
            float top = Y + rect.AnchoredPosition.Y + rect.Edges.W, beyond = Math.Max(top - rect.Height, -SCREEN_HEIGHT - top);
            (child.Find<CanvasGroup>() ?? child.Add<CanvasGroup>()).Alpha = 1 - Math.Clamp(beyond / FADE, 0, 1);
        }
    }
}
