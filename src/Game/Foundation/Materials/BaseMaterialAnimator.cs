namespace vorel.Utils;

/// <summary>Changes the look of something at a steady pace, at most once a frame.</summary>
public abstract class BaseMaterialAnimator : PausableBehaviour
{
    [Content("changes a second")] private float _framesPerSecond = 10;

    private float mActualTime;                               // seconds since the last change

    public float FramesPerSecond { get => _framesPerSecond; set => _framesPerSecond = value; }
    public bool IsAnimationRunning { get; private set; }

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        mActualTime = 0;
        IsAnimationRunning = true;
        StartAnimation();
    }

    /// <summary>Keeps what is to be seen now.</summary>
    public void Stop() => IsAnimationRunning = false;

    protected abstract void StartAnimation();
    protected abstract void UpdateAnimation();

    protected override void UpdateWhenNotPaused()
    {
        if (!IsAnimationRunning) return;
        mActualTime += Clock.Delta;
        if (mActualTime < 1 / _framesPerSecond) return;
        UpdateAnimation();
        mActualTime = 0;
    }
}

/// <summary>Shows pictures on a line one after the other, over and over.</summary>
public sealed class TextureCollectionMaterialAnimator : BaseMaterialAnimator
{
    [Content("in their order")] private Sprite[] _textures = [];
    [Content("empty for the line on the same object")] private LineRenderer? _targetMaterial;

    private int mActualIndex;

    public Sprite[] Textures { get => _textures; set => _textures = value; }
    public LineRenderer? TargetMaterial { get => _targetMaterial ? _targetMaterial : _targetMaterial = Find<LineRenderer>(); set => _targetMaterial = value; }

    protected override void StartAnimation() => Show(0);
    protected override void UpdateAnimation() => Show(mActualIndex + 1);

    private void Show(int index)
    {
        var line = TargetMaterial;
        if (_textures.Length == 0 || !line) return;
        mActualIndex = index % _textures.Length;
        line.Sprite = _textures[mActualIndex];
    }
}
