using vorel.Utils.Animations;

namespace vorel.Utils.LayerSystem;

/// <summary>How large a part is at a time.</summary>
[ContentData]
public sealed class TimeAndScaleWithMarker
{
    public enum UseModes { Showing, Removing, Both }

    [Content("from the beginning; seconds")] private float _time;
    [Content("of its resting size, along each axis")] private Vector3 _scale = Vector3.One;
    [Content("whether it counts when the part comes, goes, or both")] private UseModes _useMode = UseModes.Both;

    public TimeAndScaleWithMarker() { }

    public TimeAndScaleWithMarker(float time, Vector3 scale, UseModes useMode) => (_time, _scale, _useMode) = (time, scale, useMode);

    public float Time => _time;
    public Vector3 Scale => _scale;
    public UseModes UseMode => _useMode;
}

/// <summary>Lets a part of a layer grow and shrink. When it goes, the sizes run backwards.</summary>
public sealed class LayerSliceEffectScale : LayerSliceEffect
{
    [Content] private TimeAndScaleWithMarker[] _timeAndScales = [];
    [Content("each of the part's own children instead of the whole")] private bool _scaleAll = true;

    private readonly Dictionary<SceneObject, Vector3> mInitialScales = [];
    private GameobjectRelativeScaleAnimation? mAnimation;

    public override void OnLayerPositionSet()
    {
        base.OnLayerPositionSet();
        foreach (var scaled in GetScaled()) mInitialScales[scaled] = scaled.LocalScale;
    }

    private SceneObject[] GetScaled() => _scaleAll ? Object.Children.ToArray() : [Object];

    protected override void CustomInit(bool removing)
    {
        var used = removing ? TimeAndScaleWithMarker.UseModes.Removing : TimeAndScaleWithMarker.UseModes.Showing;
        var keys = Array.FindAll(_timeAndScales, key => key.UseMode == TimeAndScaleWithMarker.UseModes.Both || key.UseMode == used);
        mAnimation = null;
        if (keys.Length == 0) return;
        object[] scales = Array.ConvertAll(keys, key => (object)key.Scale);
        if (removing) Array.Reverse(scales);
        mAnimation = new(Array.ConvertAll(keys, key => key.Time), scales, scales[0], loop: false);
        mAnimation.ActivateAnimation(GetScaled(), speed: 1);
    }

    protected override bool CustomUpdate(float deltaTime) => mAnimation is null || mAnimation.Update(deltaTime);

    public override void Reset()
    {
        foreach (var (scaled, scale) in mInitialScales)
            if (scaled) scaled.LocalScale = scale;
    }
}
