using vorel.Utils.LayerSystem;

/// <summary>Covers the picture while a scene loads.</summary>
public interface ILoadingView : IEngineObject
{
    SceneObject Object { get; }
    void Close();
}

/// <summary>A fish swims round its float until the scene is there.</summary>
[PoolElementDescriptor("Prefabs/Views/LoadingView", 1)]
public sealed class LoadingView : Behaviour, ILoadingView
{
    private const string LOADING_ANIMATION_NAME = "Loop", TIP = "LOADING_TIP_";

    [Content("swims on while the game stands still")] private Animator _animator = null!;
    [Content("something to read, another one each time")] private UiText _tip = null!;

    private PoolElement mPoolElement = null!;
    private PausableBehaviour mPausableBehaviour = null!;

    protected override void OnCreated()
    {
        mPoolElement = Find<PoolElement>()!;
        mPoolElement.CanBePushed = false;
        mPausableBehaviour = Find<PausableBehaviour>()!;
    }

    public void Show()
    {
        CoverPlace.Take(this);
        _animator.Play(LOADING_ANIMATION_NAME);
        _tip.Text = GameTexts.GetText(TIP + RandomSource.Range(1, CountTips() + 1), LocalizationSheets.UI);
        mPausableBehaviour.PauseStateChanged += OnPauseStateChanged;
    }

    private static int CountTips()
    {
        int count = 0;
        while (GameTexts.HasText(TIP + (count + 1), LocalizationSheets.UI)) count++;
        return count;
    }

    // The pause that goes with every load switches all animators off, this one too.
    private void OnPauseStateChanged(PausableBehaviour behaviour) => _animator.Enabled |= behaviour.IsPaused;

    public void Close()
    {
        mPausableBehaviour.PauseStateChanged -= OnPauseStateChanged;
        CoverPlace.Leave();
        mPoolElement.OnPoolElementActionFinished();
    }
}

/// <summary>Keeps the picture black between two places.</summary>
[PoolElementDescriptor("Prefabs/Views/BlackLoadingView", 1)]
public sealed class BlackLoadingView : Behaviour, ILoadingView
{
    public const string ALIAS = nameof(BlackLoadingView);

    private PoolElement mPoolElement = null!;

    protected override void OnCreated()
    {
        mPoolElement = Find<PoolElement>()!;
        mPoolElement.CanBePushed = false;
    }

    public void Show() => CoverPlace.Take(this);

    public void Close()
    {
        CoverPlace.Leave();
        mPoolElement.OnPoolElementActionFinished();
    }
}

/// <summary>In front of everything. Nobody can press what he doesn't see.</summary>
internal static class CoverPlace
{
    private const float LOADING_DEPTH = 999;

    public static void Take(Component cover)
    {
        LayerManager.Instance.ListenInputs = false;
        cover.Find<Camera>()!.Depth = LOADING_DEPTH;
        cover.Object.Position = LayerManager.Instance.GetLayerPosition(LOADING_DEPTH);
    }

    public static void Leave() => LayerManager.Instance.ListenInputs = true;
}
