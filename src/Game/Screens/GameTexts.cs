/// <summary>The sheets of texts. Each is a file of content/texts.</summary>
public enum LocalizationSheets { Quest, NPCs, Other, Challenges, Cinematics, Items, UI, PosEndDialogs, EnemyNames, Default, ____References }

public enum LanguageCode { EN = 1, PT = 2, AR = 5 }

/// <summary>Every text that players read, by its key.</summary>
public static class GameTexts
{
    private const string MISSING = "%NULL=";

    public static LanguageCode Language => LanguageCode.EN;

    public static string GetText(string key) => GetText(key, LocalizationSheets.Default);

    public static string GetText(string key, LocalizationSheets sheet) => MISSING + key;

    public static string GetTextFormatted(string key, LocalizationSheets sheet) => GetText(key, sheet);

    public static string GetTextFormatted(string key, LocalizationSheets sheet, string stringToReplace) => GetTextFormatted(key, sheet).Replace("{0}", stringToReplace);

    public static class Props
    {
        public static Dictionary<Type, string> Names { get; } = [];
    }

    public static class Enemies
    {
        public static Dictionary<Type, string> Name { get; } = [];
    }
}
