/// <summary>Covers the picture while a scene loads.</summary>
public interface ILoadingView : IEngineObject
{
    SceneObject Object { get; }
    void Close();
}

/// <summary>A cover in front of everything, with a fish that swims round its float until the scene is there. Nobody can press what he doesn't see.</summary>
public abstract class AbstractLoadingView : Behaviour, ILoadingView
{
    private const string LOADING_ANIMATION_NAME = "Loop";
    private const float LOADING_DEPTH = 999;

    [Content("swims on while the game stands still")] private Animator _animator = null!;

    private PoolElement mPoolElement = null!;
    private PausableBehaviour mPausableBehaviour = null!;

    protected override void OnCreated()
    {
        mPoolElement = Find<PoolElement>()!;
        mPoolElement.CanBePushed = false;
        mPausableBehaviour = Find<PausableBehaviour>()!;
    }

    public virtual void Show()
    {
        LayerManager.Instance.ListenInputs = false;
        Find<Camera>()!.Depth = LOADING_DEPTH;
        Object.Position = LayerManager.Instance.GetLayerPosition(LOADING_DEPTH);
        _animator.Play(LOADING_ANIMATION_NAME);
        mPausableBehaviour.PauseStateChanged += OnPauseStateChanged;
    }

    // The pause that goes with every load switches all animators off, this one too.
    private void OnPauseStateChanged(PausableBehaviour behaviour) => _animator.Enabled |= behaviour.IsPaused;

    public void Close()
    {
        mPausableBehaviour.PauseStateChanged -= OnPauseStateChanged;
        LayerManager.Instance.ListenInputs = true;
        mPoolElement.OnPoolElementActionFinished();
    }
}

/// <summary>The large one, with something to read.</summary>
[PoolElementDescriptor("Prefabs/Views/LoadingView", 1)]
public sealed class LoadingView : AbstractLoadingView
{
    private const string TIP = "LOADING_TIP_";

    [Content("another one each time")] private UiText _tip = null!;

    public override void Show()
    {
        base.Show();
        _tip.Text = GameTexts.GetText(TIP + RandomSource.Range(1, CountTips() + 1), LocalizationSheets.UI);
    }

    private static int CountTips()
    {
        int count = 0;
        while (GameTexts.HasText(TIP + (count + 1), LocalizationSheets.UI)) count++;
        return count;
    }
}

/// <summary>Keeps the picture black between two places, but for the fish in a corner.</summary>
[PoolElementDescriptor("Prefabs/Views/BlackLoadingView", 1)]
public sealed class BlackLoadingView : AbstractLoadingView
{
    public const string ALIAS = nameof(BlackLoadingView);
}
