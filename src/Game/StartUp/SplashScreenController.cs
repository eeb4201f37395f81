/// <summary>Shows who made the game, then opens the title. Whoever has seen it once may skip it with any key.</summary>
public sealed class SplashScreenController : Behaviour
{
    private const string SEEN = "IsSplashScreenFirstRun";        // a setting; from the first run on it is there
    private const string SHOW = "Show";
    private const float FIRST_RUN_TIME = 2.5f, LOADING_TIME = 0.5f;      // seconds

    [Content("plays the clip \"Show\"")] private Animator _logoAnimation = null!;
    [Content("comes after the logo")] private SceneObject _loadingScreen = null!;

    protected override void OnFirstFrame() => World.Tasks.Start(Show(), this);

    private IEnumerator<Wait> Show()
    {
        var title = World.BeginScene(Constants.SceneNames.MAIN_MENU);
        bool canSkip = World.Settings.Has(SEEN);
        World.Settings.Set(SEEN, 1);
        _logoAnimation.Play(SHOW);
        yield return Wait.Frame;
        if (canSkip) yield return Wait.Until(() => !_logoAnimation.IsPlaying || World.Input.AnyPressed);
        else yield return Wait.Seconds(FIRST_RUN_TIME);
        (_logoAnimation.Object.Active, _loadingScreen.Active) = (false, true);       // together, or the picture flashes black
        yield return Wait.Seconds(LOADING_TIME);
        World.OpenScene(LoadingManager.Complete(title));
    }
}
