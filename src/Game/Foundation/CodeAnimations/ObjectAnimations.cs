namespace vorel.Utils.Animations;

// The kinds over scene objects.

public sealed class GameobjectAbsoluteScaleAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Vector3, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, Vector3 from, Vector3 to, float t) => target.LocalScale = KeyValue.Mix(from, to, t);
}

/// <summary>The values are factors of the size at the start. A loop starts anew from the size it ended with.</summary>
public sealed class GameobjectRelativeScaleAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Vector3, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    private Vector3[] mBaseScales = [];

    protected override void Remember(int index, SceneObject target, int count)
    {
        if (mBaseScales.Length != count) mBaseScales = new Vector3[count];
        mBaseScales[index] = target.LocalScale;
    }

    protected override void Write(int index, SceneObject target, Vector3 from, Vector3 to, float t) =>
        target.LocalScale = KeyValue.Mix(from, to, t) * mBaseScales[index];
}

public sealed class GameobjectAlphaAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<float, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, float from, float to, float t)
    {
        if (target.Find<Renderer>() is { } renderer) renderer.Color = renderer.Color.WithAlpha(KeyValue.Mix(from, to, t));
    }
}

public sealed class GameobjectLocalPositionAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop, Coordinate3D usedAxis)
    : CodeAnimation<Vector3, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, Vector3 from, Vector3 to, float t) =>
        target.LocalPosition = Axes.Replace(target.LocalPosition, KeyValue.Mix(from, to, t), usedAxis);
}

public sealed class GameobjectPositionAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Vector3, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, Vector3 from, Vector3 to, float t) => target.Position = KeyValue.Mix(from, to, t);
}

internal static class Axes
{
    public static Vector3 Replace(Vector3 old, Vector3 value, Coordinate3D used) => new(
        used.HasFlag(Coordinate3D.X) ? value.X : old.X,
        used.HasFlag(Coordinate3D.Y) ? value.Y : old.Y,
        used.HasFlag(Coordinate3D.Z) ? value.Z : old.Z);
}
