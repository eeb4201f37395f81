/// <summary>The sheets of texts. Each is a file of content/texts.</summary>
public enum LocalizationSheets { Quest, NPCs, Other, Challenges, Cinematics, Items, UI, PosEndDialogs, EnemyNames, Default, ____References }

/// <summary>The columns of the sheets are called like these.</summary>
public enum LanguageCode { EN = 1, PT = 2, AR = 5 }

/// <summary>The language that the player reads, and what the sheets say in it.</summary>
public static class Localization
{
    public const string SETTING = "language";
    public const string MISSING = "%NULL=";

    private static LanguageCode? sCurrentLanguage;

    static Localization() => ProcessState.OnReset(() => (sCurrentLanguage, LanguageChanged) = (null, null));

    /// <summary>All texts that are on the screen follow at once.</summary>
    public static event Action? LanguageChanged;

    /// <summary>Those that there are texts in.</summary>
    public static LanguageCode[] Languages =>
        World.Current.Content.Sheets.GetValueOrDefault(nameof(LocalizationSheets.UI)) is { } sheet ? Array.FindAll(Enum.GetValues<LanguageCode>(), code => sheet.Languages.Contains(NameOf(code))) : [];

    public static LanguageCode CurrentLanguage
    {
        get => sCurrentLanguage ??= Parse(World.Current.Settings.GetText(SETTING));
        set
        {
            if (value == CurrentLanguage) return;
            sCurrentLanguage = value;
            World.Current.Settings.Set(SETTING, NameOf(value));
            LanguageChanged?.Invoke();
        }
    }

    /// <summary>When the game begins for the first time, it speaks like the machine, if it can.</summary>
    public static void FollowMachine()
    {
        var code = Parse(SystemLanguages.CurrentName);
        if (!World.Current.Settings.Has(SETTING) && Languages.Contains(code)) CurrentLanguage = code;
    }

    /// <summary>What the sheet lacks answers with <see cref="MISSING"/> and the key; a sheet that isn't there, with nothing.</summary>
    public static string GetText(string key, LocalizationSheets sheet) =>
        Find(sheet) is { } texts ? texts.Find(key, NameOf(CurrentLanguage)) ?? MISSING + key : "";

    public static bool HasText(string key, LocalizationSheets sheet) => Find(sheet) is { } texts && texts.Has(key);

    private static TextSheet? Find(LocalizationSheets sheet) => World.Current.Content.Sheets.GetValueOrDefault(sheet.ToString());

    /// <param name="name">"pt", or with its country: "pt_BR". Whatever is unknown gets English.</param>
    public static LanguageCode Parse(string name) =>
        name.Length >= 2 && Enum.TryParse(name[..2], ignoreCase: true, out LanguageCode code) && Enum.IsDefined(code) ? code : LanguageCode.EN;

    public static string NameOf(LanguageCode code) => code switch
    {
        LanguageCode.PT => "pt",
        LanguageCode.AR => "ar",
        _ => "en",
    };
}
