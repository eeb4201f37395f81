/// <summary>Settings of a vignette with colour fringes, kept by name.</summary>
public sealed class CameraEffectsData : Asset
{
    public enum Modes { Simple, Advanced }

    [Content] public Modes Mode { get; private set; }
    [Content] public float Intensity { get; private set; } = 0.375f;
    [Content] public float ChromaticAberration { get; private set; } = 0.2f;
    [Content] public float AxialAberration { get; private set; } = 0.5f;
    [Content] public float Blur { get; private set; }
    [Content] public float BlurSpread { get; private set; } = 0.75f;
    [Content] public float LuminanceDependency { get; private set; } = 0.25f;
    [Content] public float BlurDistance { get; private set; } = 2.5f;
}
