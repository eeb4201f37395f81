/// <summary>Shows who made the game, then opens the title. Whoever has seen it once may skip it with any key.</summary>
public sealed class SplashScreenController : Behaviour
{
    private const string SEEN = "IsSplashScreenFirstRun";        // a setting; from the first run on it is there
    private const string SHOW = "Show";
    private const float FIRST_RUN_TIME = 2.5f, LOADING_TIME = 0.5f;      // seconds

    /// <summary>By the shape of the screen, width by height: the first that is not narrower. Logo is its place among the logos, Size the canvas that is always seen whole.</summary>
    private static readonly (float Aspect, int Logo, Vector2 Size)[] sBands =
    [
        (1.3334f, 1, new(2048, 1535)), (1.4334f, 0, new(2048, 1430)), (1.6f, 3, new(2048, 1280)), (1.7778f, 2, new(2048, 1152)), (float.MaxValue, 4, new(2048, 946)),
    ];

    [Content("holds the logos, and is scaled to the screen")] private SceneObject _logoImage = null!;
    [Content("one for each shape of screen: 10:7, 4:3, 16:9, 16:10 and wider; they play the clip \"Show\"")] private Animator[] _companieslogos = [];
    [Content("comes after the logo")] private SceneObject _loadingScreen = null!;

    private Animator? mLogo;

    protected override void OnFirstFrame()
    {
        FitLogo();
        World.Tasks.Start(Show(), this);
    }

    protected override void OnLateFrame() => FitLogo();

    /// <summary>The window may change its shape meanwhile: another logo goes on where the last one was.</summary>
    private void FitLogo()
    {
        float aspect = Screen.Size.X / Screen.Size.Y;
        var (_, index, size) = Array.Find(sBands, band => aspect <= band.Aspect);
        _logoImage.LocalScale = Vector3.One * Math.Min(Screen.Size.X / size.X, Screen.Size.Y / size.Y);
        if (mLogo == _companieslogos[index]) return;
        float time = 0;
        if (mLogo) (time, mLogo.Object.Active) = (mLogo.NormalizedTime, false);
        mLogo = _companieslogos[index];
        mLogo.Object.Active = true;
        mLogo.Play(SHOW, time);
    }

    private IEnumerator<Wait> Show()
    {
        var title = World.BeginScene(Constants.SceneNames.MAIN_MENU);
        bool canSkip = World.Settings.Has(SEEN);
        World.Settings.Set(SEEN, 1);
        yield return Wait.Frame;
        if (canSkip) yield return Wait.Until(() => !mLogo!.IsPlaying || World.Input.AnyPressed);
        else yield return Wait.Seconds(FIRST_RUN_TIME);
        _logoImage.Active = false;
        yield return Wait.Frame;
        _loadingScreen.Active = true;
        yield return Wait.Seconds(LOADING_TIME);
        World.OpenScene(LoadingManager.Complete(title));
    }
}
