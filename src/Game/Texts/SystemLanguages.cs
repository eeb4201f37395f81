using Microsoft.Win32;

namespace vorel.Utils;

/// <summary>What language the player's machine speaks.</summary>
public static class SystemLanguages
{
    private static readonly string[] sVariables = ["LC_ALL", "LC_MESSAGES", "LANG"];

    private static readonly Dictionary<string, SystemLanguage> sNames = new()
    {
        ["en"] = SystemLanguage.English, ["pt"] = SystemLanguage.Portuguese, ["tr"] = SystemLanguage.Turkish,
        ["ru"] = SystemLanguage.Russian, ["ja"] = SystemLanguage.Japanese, ["ar"] = SystemLanguage.Arabic,
    };

    /// <summary>Like "pt_BR.UTF-8" or "pt-BR"; empty when the machine doesn't say.</summary>
    public static string CurrentName =>
        OperatingSystem.IsWindows()
            ? Registry.GetValue(@"HKEY_CURRENT_USER\Control Panel\International", "LocaleName", "") as string ?? ""
            : sVariables.Select(Environment.GetEnvironmentVariable).First(value => !string.IsNullOrEmpty(value)) ?? "";

    public static SystemLanguage Current => CurrentName is { Length: >= 2 } name ? sNames.GetValueOrDefault(name[..2].ToLowerInvariant()) : SystemLanguage.Unknown;
}
