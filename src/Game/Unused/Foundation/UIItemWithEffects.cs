namespace vorel.sprites2d;

/// <summary>Runs an effect of a known name when it is pressed and released.</summary>
public sealed class UIItemWithEffects : Behaviour, IPointerDown, IPointerUp
{
    private static readonly Dictionary<string, Action<UIItemWithEffects, bool>> sEffectsConfigurations = [];

    [Content("name of the effect; empty for none")] public string ConfigurationAlias { get; set; } = "";

    static UIItemWithEffects() => ProcessState.OnReset(sEffectsConfigurations.Clear);

    /// <param name="configuration">Gets the item, and whether it is pressed now.</param>
    public static void AddConfiguration(string alias, Action<UIItemWithEffects, bool> configuration) => sEffectsConfigurations[alias] = configuration;

    public static Action<UIItemWithEffects, bool>? GetConfiguration(string alias) => sEffectsConfigurations.GetValueOrDefault(alias);

    public void OnPointerDown(PointerEvent e) => GetConfiguration(ConfigurationAlias)?.Invoke(this, true);
    public void OnPointerUp(PointerEvent e) => GetConfiguration(ConfigurationAlias)?.Invoke(this, false);
}
