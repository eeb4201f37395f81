namespace vorel.Utils.Animations;

// The kinds over interface objects: their place, pictures and texts.

public sealed class GameobjectAnchoredPositionAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop, Coordinate3D usedAxis)
    : CodeAnimation<Vector3, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, Vector3 from, Vector3 to, float t)
    {
        var rect = target.Find<UiRect>()!;
        var place = Axes.Replace(new(rect.AnchoredPosition, 0), KeyValue.Mix(from, to, t), usedAxis);
        rect.AnchoredPosition = new(place.X, place.Y);
    }
}

/// <summary>Degrees, mixed as plain numbers: from 350 to 10 goes all the way back.</summary>
public sealed class GameobjectRectTransformRotationAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop, Coordinate3D usedAxis)
    : CodeAnimation<Vector3, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, Vector3 from, Vector3 to, float t) =>
        target.LocalEulerAngles = Axes.Replace(target.LocalEulerAngles, KeyValue.Mix(from, to, t), usedAxis);
}

/// <summary>Fades the object's picture, if it has one.</summary>
public sealed class ImageColorAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<float, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, float from, float to, float t)
    {
        if (target.Find<UiImage>() is { } image) image.Color = image.Color.WithAlpha(KeyValue.Mix(from, to, t));
    }
}

/// <summary>Fades the object's text, if it has one.</summary>
public sealed class UiTextAlphaAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<float, SceneObject>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, SceneObject target, float from, float to, float t)
    {
        if (target.Find<UiText>() is { } text) text.Color = text.Color.WithAlpha(KeyValue.Mix(from, to, t));
    }
}
