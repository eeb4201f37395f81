/// <summary>The settings that belong to a slot.</summary>
public sealed class GameState_Config : AbstractGameState
{
    // Saved under these names.
    public int DifficultyLevel;
    public bool _settingsMiniMapVisibility;
    public float _settingsMiniMapOpacity;                        // percent
    public bool _settingsTrackerVisibility;
    public bool _settingsTrackerAutoUpdate;

    public GameState_Config(int slot, int level) : base(slot)
    {
        DifficultyLevel = level;
        _settingsMiniMapVisibility = _settingsTrackerVisibility = _settingsTrackerAutoUpdate = true;
        _settingsMiniMapOpacity = 70;
    }

    public GameState_Config(GameStateData preset) : base(preset) => DifficultyLevel = preset.DifficultyLevel;

    public bool SettingsMiniMapVisibility { get => _settingsMiniMapVisibility; set => _settingsMiniMapVisibility = value; }
    public float SettingsMiniMapOpacity { get => _settingsMiniMapOpacity; set => _settingsMiniMapOpacity = value; }
    public bool SettingsTrackerVisibility { get => _settingsTrackerVisibility; set => _settingsTrackerVisibility = value; }
    public bool SettingsTrackerAutoUpdate { get => _settingsTrackerAutoUpdate; set => _settingsTrackerAutoUpdate = value; }

    /// <summary>The minimap needs no event: it reads its settings in each frame.</summary>
    public event Action? TrackerVisibilityChanged;

    /// <summary>Kept at once: who dies often is asked, and must not be asked again.</summary>
    public void SetDifficultyLevel(int level)
    {
        if (!Change(ref DifficultyLevel, level)) return;
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_CONFIGURATION, true);
    }

    public void SetTrackerAutoUpdate(bool value) => Change(ref _settingsTrackerAutoUpdate, value);

    public void SetTrackerVisibility(bool value)
    {
        if (Change(ref _settingsTrackerVisibility, value)) TrackerVisibilityChanged?.Invoke();
    }

    public void SetMiniMapVisibility(bool value) => Change(ref _settingsMiniMapVisibility, value);
    public void SetMiniMapOpacity(float percent) => Change(ref _settingsMiniMapOpacity, percent);

    private bool Change<T>(ref T setting, T value) where T : IEquatable<T>
    {
        if (setting.Equals(value)) return false;
        setting = value;
        HasChanged = true;
        return true;
    }
}
