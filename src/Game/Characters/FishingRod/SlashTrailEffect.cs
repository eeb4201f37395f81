/*
 * Shows one pooled sprite that fades out and then reports to its pool element that it is done.
 * Create takes an instance from the pool and Show resets it; UpdateWhenNotPaused then drives the
 * fade, so a pause holds it.
 */
namespace vorel.Corvane.Weapons;

/// <summary>The smear that a swung weapon leaves in the air for a moment.</summary>
[PoolElementDescriptor("Prefabs/Effects/SlashTrailEffect", 1)]
public sealed class SlashTrailEffect : PausableBehaviour
{
    private const float FADE_OUT_ANIMATION_TIME = 0.15f;         // seconds

    [Content("carries the turn; its picture points up")] private SceneObject _rotatableEmpty = null!;
    [Content] private SpriteRenderer _spriteRenderer = null!;

    private float mElapsed;

    public static SlashTrailEffect? Create(Vector3 position, float angleInRadians, bool flipX)
    {
        var effect = PoolManager.Instance.PopWithoutPoolElement<SlashTrailEffect>();
        if (effect) effect.Show(position, angleInRadians, flipX);
        return effect;
    }

    public void Show(Vector3 position, float angleInRadians, bool flipX)
    {
        Object.Position = position;
        // The picture points up, so a compensated angle of 0 needs -90 degrees to point right.
        _rotatableEmpty.LocalEulerAngles = new(0, 0, float.RadiansToDegrees(angleInRadians.CompensateOrtographicAngle()) - 90);
        _spriteRenderer.FlipX = flipX;
        _spriteRenderer.Color = _spriteRenderer.Color.WithAlpha(1);
        mElapsed = 0;
    }

    protected override void UpdateWhenNotPaused()
    {
        mElapsed += Clock.Delta;
        // At 0.075 s alpha is 0.5; a frame that overshoots the end would make it negative without
        // the Max.
        _spriteRenderer.Color = _spriteRenderer.Color.WithAlpha(MathF.Max(0, 1 - mElapsed / FADE_OUT_ANIMATION_TIME));
        if (mElapsed >= FADE_OUT_ANIMATION_TIME) Find<PoolElement>()!.OnPoolElementActionFinished();
    }
}
