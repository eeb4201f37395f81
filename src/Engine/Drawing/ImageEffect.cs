namespace Corvane.Engine;

/// <summary>Works on the finished picture of the camera on its object or above. Costs nothing while it is disabled.</summary>
public abstract class ImageEffect : Behaviour
{
    private Camera? mCamera;

    protected internal override void OnEnabled()
    {
        mCamera = FindAbove<Camera>();
        mCamera.Alive()?.Add(this);
    }

    protected internal override void OnDisabled() => mCamera?.Remove(this);
}

/// <summary>Bright things glow.</summary>
public sealed class Bloom : ImageEffect
{
    [Content("how light something must be to glow; 0 to 1")] public float Threshold { get; set; } = 0.85f;
    [Content("0 to 1")] public float Intensity { get; set; } = 0.5f;
}

/// <summary>Deep blue corners, and colours that part towards them as in an old lens.</summary>
public sealed class Vignette : ImageEffect
{
    [Content("how dark the corners are; 0 to 1")] public float Intensity { get; set; } = 0.6f;
    [Content("how far the colours part in the corners; thousandths of the picture's width")] public float Fringe { get; set; } = 1.5f;
}

/// <summary>Drives light and dark apart.</summary>
public sealed class ContrastBoost : ImageEffect
{
    [Content("1 is neutral")] public float Contrast { get; set; } = 1.08f;
}
