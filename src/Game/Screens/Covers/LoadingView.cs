using vorel.Utils.LayerSystem;

/// <summary>Covers the picture while a scene loads.</summary>
public interface ILoadingView : IEngineObject
{
    SceneObject Object { get; }
    void Close();
}

/// <summary>A cover with a fish that swims round its float until the scene is there.</summary>
public abstract class AbstractLoadingView : Behaviour, ILoadingView
{
    private const string LOADING_ANIMATION_NAME = "Loop";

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
        CoverPlace.Take(this);
        _animator.Play(LOADING_ANIMATION_NAME);
        mPausableBehaviour.PauseStateChanged += OnPauseStateChanged;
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
