/// <summary>Knows what the picture may cost. Another preset that is chosen during a game waits for the next scene.</summary>
public sealed class GraphicSettingsManager
{
    private const string PLAYER_PREFS_GRAPHIC_KEY = "GraphicSettingsKey";

    // In the order of the menus. The settings know a preset by its place here.
    private static readonly AbstractGraphicSettings[] sPresets = [new GraphicSettings_Low(), new GraphicSettings_Medium(), new GraphicSettings_High()];

    private AbstractGraphicSettings mCurrentlySetGraphicSettings = sPresets[0];
    private int? mNewGraphicSettingsIndex;

    static GraphicSettingsManager() => ProcessState.OnReset(() => INSTANCE = new());

    private GraphicSettingsManager() { }

    public static GraphicSettingsManager INSTANCE { get; private set; } = new();

    public static IReadOnlyList<KeyValuePair<Type, GraphicSettingsPublicData>> GRAPHIC_SETTINGS_PUBLIC_DATA { get; } =
        [.. sPresets.Select(preset => KeyValuePair.Create(preset.GetType(), preset.PublicData))];

    public event Action? GraphicSettingsChanged;

    public static Type GetDefaultGraphicSettings() => sPresets[0].GetType();

    /// <summary>At once, and from now on.</summary>
    public void SetGraphicSettings(Type preset)
    {
        int index = Array.FindIndex(sPresets, one => one.GetType() == preset);
        if (index < 0) throw new ArgumentException($"{preset.Name} is no preset of the picture");
        mCurrentlySetGraphicSettings = sPresets[index];
        GraphicSettingsChanged?.Invoke();
        ResetGraphicSettingsIndex();
        SetGraphicSettingsIndex(index);
    }

    public void SetGraphicSettings<T>() where T : AbstractGraphicSettings => SetGraphicSettings(typeof(T));

    // ---- a choice that waits for the next scene

    public void SetGraphicsToUpdateOnSceneLoadings(int index) => mNewGraphicSettingsIndex = index;

    public void ResetGraphicSettingsIndex() => mNewGraphicSettingsIndex = null;

    public void CheckGraphicSettingsUpdates()
    {
        if (mNewGraphicSettingsIndex is { } index) SetGraphicSettings(sPresets[IsPreset(index) ? index : 0].GetType());
    }

    // ---- what the player chose, kept in the settings

    public void SetGraphicSettingsIndex(int index)
    {
        if (IsPreset(index)) World.Current.Settings.Set(PLAYER_PREFS_GRAPHIC_KEY, index);
    }

    /// <summary>The cheapest one until the player chooses, and where the settings name none that exists.</summary>
    public int GetGraphicSettingsIndex()
    {
        int index = World.Current.Settings.GetInt(PLAYER_PREFS_GRAPHIC_KEY);
        return IsPreset(index) ? index : 0;
    }

    private static bool IsPreset(int index) => (uint)index < (uint)sPresets.Length;

    // ---- what the current preset allows

    public bool GetCameraEffectBloomOptimized() => mCurrentlySetGraphicSettings.CameraEffectBloomOptimized;
    public bool GetCameraEffectVignetteAndChromaticAberration() => mCurrentlySetGraphicSettings.CameraEffectVignetteAndChromaticAberration;
    public bool GetCameraEffectContrastEnhance() => mCurrentlySetGraphicSettings.CameraEffectContrastEnhance;
    public bool GetAmbienceParticles() => mCurrentlySetGraphicSettings.AmbienceParticles;
    public int GetMiniMapRenderTextureSize() => mCurrentlySetGraphicSettings.MiniMapRenderTextureSize;
}
