/// <summary>Covers the picture while a scene loads. Nobody can press what he doesn't see.</summary>
public interface ILoadingView : IEngineObject
{
    void Close();
    SceneObject Object { get; }
}

/// <summary>A fish swims round its float until the scene is there.</summary>
[PoolElementDescriptor("Prefabs/Views/LoadingView", 1)]
public sealed class LoadingView : Behaviour, ILoadingView
{
    private const string LOADING_ANIMATION_NAME = "Loop";

    [Content("goes on while the game stands still")] private Animator _animator = null!;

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
        LayerManager.Instance.ListenInputs = false;
        _animator.Play(LOADING_ANIMATION_NAME);
        mPausableBehaviour.PauseStateChanged += OnPauseStateChanged;
    }

    // The pause that goes with every load switches all animators off, this one too.
    private void OnPauseStateChanged(PausableBehaviour behaviour) => _animator.Enabled |= behaviour.IsPaused;

    public void Close()
    {
        LayerManager.Instance.ListenInputs = true;
        mPoolElement.OnPoolElementActionFinished();
        mPausableBehaviour.PauseStateChanged -= OnPauseStateChanged;
    }
}

/// <summary>Keeps the picture black between two places.</summary>
[PoolElementDescriptor("Prefabs/Views/BlackLoadingView", 1)]
public sealed class BlackLoadingView : Behaviour, ILoadingView
{
    public const string ALIAS = nameof(BlackLoadingView);
    private const float LOADING_DEPTH = 999;

    private Camera mCamera = null!;
    private PoolElement mPoolElement = null!;

    protected override void OnCreated()
    {
        (mCamera, mPoolElement) = (Find<Camera>()!, Find<PoolElement>()!);
        mPoolElement.CanBePushed = false;
    }

    public void Show()
    {
        LayerManager.Instance.ListenInputs = false;
        mCamera.Depth = LOADING_DEPTH;
    }

    public void Close()
    {
        LayerManager.Instance.ListenInputs = true;
        mPoolElement.OnPoolElementActionFinished();
    }
}
