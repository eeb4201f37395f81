using vorel.Utils.Animations;

/// <summary>Lets one colour come over the whole picture, or go from it.</summary>
public abstract class AbstractFadeView : Behaviour
{
    private const float TIME_FADE_IN = 1, TIME_FADE_OUT = 1;     // seconds

    public enum Mode
    {
        /// <summary>The picture disappears.</summary>
        FadeIn,
        /// <summary>It comes back.</summary>
        FadeOut,
    }

    [Content("the colour")] private UiImage _fadeBackground = null!;

    private GameobjectAlphaAnimation? mAnimation;

    /// <summary>Once, while the colour still covers what it covers.</summary>
    public event Action? FadeEnded;

    /// <summary>In front of all screens of this moment. None only while a scene loads, and everything is covered anyway.</summary>
    public static T? CreateAndShow<T>(Mode mode, bool withSaveSymbol) where T : AbstractFadeView
    {
        var view = PoolManager.Instance.PopWithoutPoolElement<T>();
        if (view) view.Configure(mode);
        return view;
    }

    public void Configure(Mode mode)
    {
        var camera = Find<Camera>()!;
        camera.Depth = 0;                                        // its place of last time doesn't count
        float depth = camera.Depth = LayerManager.Instance.GetCurrentMaxDepth() + 1;
        Object.Position = LayerManager.Instance.GetLayerPosition(depth);

        bool covers = mode == Mode.FadeIn;
        mAnimation = new([covers ? TIME_FADE_IN : TIME_FADE_OUT], [covers ? 1f : 0f], covers ? 0f : 1f, false);
        mAnimation.AnimationEnded += (_, end) =>
        {
            if (end.StoppedAbruptly) return;
            mAnimation = null;
            Close();
        };
        CodeAnimationManager.Instance.ActivateAnimation(mAnimation, [_fadeBackground.Object]);
    }

    public void Close()
    {
        FadeEnded?.Invoke();
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }

    protected override void OnDisabled()
    {
        if (mAnimation is { } running) CodeAnimationManager.Instance.StopAndRemoveAnimation(running);
        mAnimation = null;
        FadeEnded = null;
    }
}

[PoolElementDescriptor("Prefabs/Views/BlackFadeView", 2)]
public sealed class BlackFadeView : AbstractFadeView;

[PoolElementDescriptor("Prefabs/Views/WhiteFadeView", 1)]
public sealed class WhiteFadeView : AbstractFadeView;
