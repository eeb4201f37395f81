/// <summary>What the picture may cost. Each preset says what it shows beyond the bare game.</summary>
public abstract class AbstractGraphicSettings(string nameKey)
{
    public GraphicSettingsPublicData PublicData { get; } = new(nameKey);

    public virtual bool CameraEffectBloomOptimized => false;
    public virtual bool CameraEffectVignetteAndChromaticAberration => false;
    public virtual bool CameraEffectContrastEnhance => false;
    /// <summary>Leaves, sparks and mist in the air of a level.</summary>
    public virtual bool AmbienceParticles => false;
    /// <summary>Pixels, in width and in height.</summary>
    public virtual int MiniMapRenderTextureSize => 256;
}

/// <summary>For machines that draw without a graphics card.</summary>
public sealed class GraphicSettings_Low() : AbstractGraphicSettings("GRAPHIC_SETTINGS_LOW");

public sealed class GraphicSettings_Medium() : AbstractGraphicSettings("GRAPHIC_SETTINGS_MEDIUM")
{
    public override bool AmbienceParticles => true;
}

public sealed class GraphicSettings_High() : AbstractGraphicSettings("GRAPHIC_SETTINGS_HIGH")
{
    public override bool CameraEffectBloomOptimized => true;
    public override bool CameraEffectVignetteAndChromaticAberration => true;
    public override bool CameraEffectContrastEnhance => true;
    public override bool AmbienceParticles => true;
    public override int MiniMapRenderTextureSize => 512;
}

/// <summary>What menus show of a preset.</summary>
public sealed class GraphicSettingsPublicData(string nameKey)
{
    public string Name => GameTexts.GetText(nameKey, LocalizationSheets.UI);
}
