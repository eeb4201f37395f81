/// <summary>Draws the corners of the picture together, and lets them go again.</summary>
public sealed class CameraEffectsManager : Behaviour
{
    private Vignette? mVignette;
    private (float Intensity, bool Enabled)? mDefault;            // before the corners were changed

    private Vignette? Vignette => mVignette.Alive() ?? (mVignette = FindBelow<Vignette>(inactiveToo: true));

    /// <param name="speed">How long it takes; seconds. 0 is at once.</param>
    public void AnimateVignetteTo(float value, float speed)
    {
        var vignette = Vignette;
        if (!vignette) return;
        World.Tweens.Cancel(this);
        mDefault = (vignette.Intensity, vignette.Enabled);
        vignette.Enabled = true;
        Animate(vignette, value, speed);
    }

    /// <inheritdoc cref="AnimateVignetteTo"/>
    public void RestoreVignette(float speed)
    {
        var vignette = Vignette;
        if (!vignette || mDefault is not { } before) return;
        World.Tweens.Cancel(this);
        if (speed > 0) Animate(vignette, before.Intensity, speed)!.Then(() => vignette.Enabled = before.Enabled);
        else (vignette.Intensity, vignette.Enabled) = before;
    }

    private Tween? Animate(Vignette vignette, float value, float speed)
    {
        if (speed > 0) return World.Tweens.Run(this, vignette.Intensity, value, speed, intensity => vignette.Intensity = intensity).Eased(Ease.OutCirc);
        vignette.Intensity = value;
        return null;
    }
}
