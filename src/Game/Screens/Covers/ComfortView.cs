/// <summary>The companion has a word for whoever has fallen: over the dark picture, until his buoy comes into sight.</summary>
[PoolElementDescriptor("Prefabs/Views/ComfortView", 1)]
public sealed class ComfortView : Behaviour
{
    private const float DEPTH = 1000;                            // in front of the loading views
    private const float FADE_TIME = 0.4f;                        // seconds
    private const string WORDS = "COMPANION_COMFORT_";

    private static int sSaid;

    [Content("another line each time, in turn")] private UiText _words = null!;

    static ComfortView() => ProcessState.OnReset(() => sSaid = 0);

    protected override void OnCreated() => Find<PoolElement>()!.CanBePushed = false;

    public static void Show()
    {
        if (PoolManager.Instance.PopWithoutPoolElement<ComfortView>() is { } view) view.Say(NextLine());
    }

    private static string NextLine()
    {
        if (!GameTexts.HasText($"{WORDS}{++sSaid}", LocalizationSheets.Other)) sSaid = 1;
        return GameTexts.GetText($"{WORDS}{sSaid}", LocalizationSheets.Other);
    }

    private void Say(string line)
    {
        _words.Text = line;
        Find<Camera>()!.Depth = DEPTH;
        Object.Position = LayerManager.Instance.GetLayerPosition(DEPTH);
        Fade(0, 1);
        LoadingManager.OnLevelDidLoad += Leave;
    }

    private Tween Fade(float from, float to)
    {
        var group = Find<CanvasGroup>()!;
        group.Alpha = from;
        return World.Tweens.Fade(group, to, FADE_TIME).Unscaled();
    }

    private void Leave(string sceneName)
    {
        LoadingManager.OnLevelDidLoad -= Leave;
        Fade(1, 0).Then(Find<PoolElement>()!.OnPoolElementActionFinished);
    }
}
