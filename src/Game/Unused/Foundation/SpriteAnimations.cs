/*
 * Animates colour, transparency, scale and size of pictures and texts between key values. Each
 * class hands its key times, values, initial value and loop flag to CodeAnimation, and supplies a
 * Write that mixes two neighbouring values by t and puts the result on one target. Most results
 * are absolute and replace what was there; the text scale is relative, and so needs Remember to
 * note the starting scales first.
 */
using vorel.Utils.Animations;

namespace vorel.sprites2d.Animations;

// The kinds over single pictures and texts, given as components.

public sealed class Sprite2dSpriteAlphaAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<float, Renderer>(keyTimes, keyValues, initialValue, loop)
{
    /// <summary>
    /// Replaces the alpha alone, so the hue may be changed by others meanwhile.
    /// </summary>
    protected override void Write(int index, Renderer target, float from, float to, float t) => target.Color = target.Color.WithAlpha(KeyValue.Mix(from, to, t));
}

public sealed class Sprite2dSpriteColorAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Color, Renderer>(keyTimes, keyValues, initialValue, loop)
{
    /// <summary>
    /// Assigns the whole colour, alpha included, so it would overwrite an alpha animation on the
    /// same renderer.
    /// </summary>
    protected override void Write(int index, Renderer target, Color from, Color to, float t) => target.Color = KeyValue.Mix(from, to, t);
}

public sealed class Sprite2dSpriteScaleAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Vector3, Renderer>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, Renderer target, Vector3 from, Vector3 to, float t) => target.Object.LocalScale = KeyValue.Mix(from, to, t);
}

/// <summary>The size of a stretched picture, in canvas units.</summary>
public sealed class Sprite2dSlicedSpriteDimensionAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Vector2, UiImage>(keyTimes, keyValues, initialValue, loop)
{
    /// <summary>
    /// The size belongs to the UiRect on the image's object; without one this throws.
    /// </summary>
    protected override void Write(int index, UiImage target, Vector2 from, Vector2 to, float t) => target.Find<UiRect>()!.Size = KeyValue.Mix(from, to, t);
}

/// <summary>Letters and their outline fade together.</summary>
public sealed class Sprite2dTextAlphaAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<float, UiText>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, UiText target, float from, float to, float t)
    {
        // Mixed once and given to both, so letters and outline have the same alpha even if they
        // began with different ones.
        float alpha = KeyValue.Mix(from, to, t);
        target.Color = target.Color.WithAlpha(alpha);
        target.InkColor = target.InkColor.WithAlpha(alpha);
    }
}

public sealed class Sprite2dTextColorAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Color, UiText>(keyTimes, keyValues, initialValue, loop)
{
    protected override void Write(int index, UiText target, Color from, Color to, float t) => target.Color = KeyValue.Mix(from, to, t);
}

/// <summary>The values are factors of the text's size at the start.</summary>
public sealed class Sprite2dTextScaleAnimation(float[] keyTimes, object[] keyValues, object initialValue, bool loop)
    : CodeAnimation<Vector3, UiText>(keyTimes, keyValues, initialValue, loop)
{
    /// <summary>
    /// Scale of each target before the animation, under the index that Write gets for the same
    /// target.
    /// </summary>
    private Vector3[] mBaseScales = [];

    protected override void Remember(int index, UiText target, int count)
    {
        // A new array only when the number of targets changes; otherwise the old one is filled
        // again, entry by entry.
        if (mBaseScales.Length != count) mBaseScales = new Vector3[count];
        mBaseScales[index] = target.Object.LocalScale;
    }

    /// <summary>
    /// Multiplies the remembered scale, not the present one, or the factors would compound with
    /// each write. A base of 1.5 and a factor of 2 give 3, however often it is written.
    /// </summary>
    protected override void Write(int index, UiText target, Vector3 from, Vector3 to, float t) =>
        target.Object.LocalScale = KeyValue.Mix(from, to, t) * mBaseScales[index];
}
