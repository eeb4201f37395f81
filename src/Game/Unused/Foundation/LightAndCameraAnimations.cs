namespace vorel.Utils.Animations;

// The kinds over scene objects.

public sealed class GameobjectLocalRotationAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Quaternion, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, Quaternion from, Quaternion to, float t) => target.LocalRotation = KeyValue.Mix(from, to, t);
}

/// <summary>The values are ways from the place at the start. An axis whose way is 0 is left to whatever else moves the target.</summary>
public sealed class GameobjectPositionIncrementAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Vector3, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    private Vector3[] mOriginalPositions = [];

    protected override void Remember(int index, SceneObject target, int count)
    {
        if (mOriginalPositions.Length != count) mOriginalPositions = new Vector3[count];
        mOriginalPositions[index] = target.Position;
    }

    protected override void Write(int index, SceneObject target, Vector3 from, Vector3 to, float t)
    {
        var way = KeyValue.Mix(from, to, t);
        var moving = (way.X != 0 ? Coordinate3D.X : 0) | (way.Y != 0 ? Coordinate3D.Y : 0) | (way.Z != 0 ? Coordinate3D.Z : 0);
        target.Position = Axes.Replace(target.Position, mOriginalPositions[index] + way, moving);
    }
}

public sealed class SpriteColorAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Color, SpriteRenderer>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SpriteRenderer target, Color from, Color to, float t)
    {
        var color = KeyValue.Mix(from, to, t);
        if (IsColorValid(color)) target.Color = color;
    }

    public static bool IsColorValid(Color color) =>
        !float.IsNaN(color.R) && !float.IsNaN(color.G) && !float.IsNaN(color.B) && !float.IsNaN(color.A);
}

/// <summary>Lights are pictures that add their colours to what lies below them.</summary>
public sealed class LightColorAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Color, Renderer>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, Renderer target, Color from, Color to, float t) => target.Color = KeyValue.Mix(from, to, t);
}

public sealed class LightIntensityAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<float, Renderer>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, Renderer target, float from, float to, float t) => target.Color = target.Color.WithAlpha(KeyValue.Mix(from, to, t));
}

public sealed class CameraOrtographicSizeAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<float, Camera>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, Camera target, float from, float to, float t) => target.HalfHeight = KeyValue.Mix(from, to, t);
}
