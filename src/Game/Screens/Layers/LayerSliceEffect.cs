namespace vorel.Utils;

/// <summary>How a part of a screen comes and goes.</summary>
public abstract class LayerSliceEffect : Behaviour
{
    public enum EffectUpdatePhases { WaitingToBegin, Playing, WaitingToPassToNext }

    [Content("before it comes in; seconds")] private float _timeToBegin;
    [Content("after it has come in, before the next parts begin; seconds")] private float _timeToPassToNext;

    private float mCurrentTime;                              // seconds
    private EffectUpdatePhases mCurrentPhase;
    private bool mRemoving;

    /// <summary>Where it rests, in the world.</summary>
    public Vector3 OriginalPosition { get; private set; }
    /// <summary>The same, seen from the layer.</summary>
    protected Vector3 RestingPlace { get; private set; }

    /// <summary>Back to how it rests.</summary>
    public abstract void Reset();
    protected abstract void CustomInit(bool removing);
    /// <summary>True when it is over.</summary>
    protected abstract bool CustomUpdate(float deltaTime);

    public virtual void OnLayerPositionSet() => (OriginalPosition, RestingPlace) = (Object.Position, Object.LocalPosition);

    public void Init(bool removing)
    {
        mRemoving = removing;
        mCurrentTime = 0;
        mCurrentPhase = removing ? EffectUpdatePhases.Playing : EffectUpdatePhases.WaitingToBegin;
        CustomInit(removing);
    }

    /// <summary>True when the next parts may go on. Nothing waits when a screen goes.</summary>
    public bool UpdateEffect(float deltaTime)
    {
        if (mRemoving) return CustomUpdate(deltaTime);
        switch (mCurrentPhase)
        {
            case EffectUpdatePhases.WaitingToBegin:
                if (HasWaited(_timeToBegin)) mCurrentPhase = EffectUpdatePhases.Playing;
                return false;
            case EffectUpdatePhases.Playing:
                if (!CustomUpdate(deltaTime)) return false;
                mCurrentTime = 0;
                mCurrentPhase = EffectUpdatePhases.WaitingToPassToNext;
                return false;
            default:
                return HasWaited(_timeToPassToNext);
        }
    }

    private bool HasWaited(float seconds) => (mCurrentTime += Clock.Delta) >= seconds;
}

/// <summary>Fades colours in and out.</summary>
public abstract class BaseLayerSliceEffectFade : LayerSliceEffect
{
    [Content("seconds")] private float _time = 0.3f;

    private IColorContainer[] mColorContainers = [];
    private Color[] mRestingColors = [];
    private float mElapsedTime;                              // seconds
    private bool mFadesOut;

    protected abstract IColorContainer[] GetColorContainers();

    protected override void CustomInit(bool removing)
    {
        mColorContainers = GetColorContainers();
        mRestingColors = Array.ConvertAll(mColorContainers, container => container.Color);
        mElapsedTime = 0;
        mFadesOut = removing;
        Apply(0);
    }

    protected override bool CustomUpdate(float deltaTime)
    {
        mElapsedTime += deltaTime;
        Apply(mElapsedTime >= _time ? 1 : mElapsedTime / _time);
        return mElapsedTime >= _time;
    }

    public override void Reset() => Show(1);

    private void Apply(float share) => Show(mFadesOut ? 1 - share : share);

    private void Show(float opacity)
    {
        for (int i = 0; i < mColorContainers.Length; i++)
            mColorContainers[i].Color = mRestingColors[i].WithAlpha(mRestingColors[i].A * opacity);
    }
}

/// <summary>Fades all that can be seen on and below its object, inactive things included.</summary>
public sealed class EngineLayerSliceEffectFade : BaseLayerSliceEffectFade
{
    protected override IColorContainer[] GetColorContainers()
    {
        var objects = Object.GetChildrenRecursively();
        objects.Add(Object);
        return [.. objects.Where(o => o.Find<Renderer>() is { } and not Canvas).Select(o => new GameObjectColorContainer(o))];
    }
}
