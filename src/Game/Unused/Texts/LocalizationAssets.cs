namespace vorel.Utils;

/// <summary>The texts of one language.</summary>
public sealed class LocalizationFileScriptableObject : Asset
{
    [Content] public LocalizedSessionSerializable[] Sessions { get; private set; } = [];
}

[ContentData]
public sealed class LocalizedSessionSerializable
{
    [Content] public string Name { get; private set; } = "";
    [Content] public TranslationSerializable[] Translations { get; private set; } = [];
}

[ContentData]
public sealed class TranslationSerializable
{
    [Content("the key")] public string Name { get; private set; } = "";
    [Content("the text; \\n breaks the line")] public string Value { get; private set; } = "";
}

/// <summary>Reads them from the assets of the game.</summary>
public sealed class EngineAssetLocalizationParser : BaseLocalizationParser
{
    private LocalizationFileScriptableObject? mLocalizationFile;
    private SystemLanguage mSystemLanguage;

    public override bool Load(SystemLanguage systemLanguage)
    {
        mSystemLanguage = systemLanguage;
        mLocalizationFile = World.Current.Content.FindAsset<LocalizationFileScriptableObject>($"Locale/{systemLanguage}");
        return mLocalizationFile is not null;
    }

    public override string GetText(string session, string key) =>
        Find(session, key)?.Value ?? throw new KeyNotFoundException($"Não foi possível achar a tradução de nome na  {key}, lingua = {mSystemLanguage} !");

    public override bool ContainsSession(string session) => Find(session) is not null;
    public override bool ContainsKey(string session, string key) => Find(session, key) is not null;

    private LocalizedSessionSerializable? Find(string session) => mLocalizationFile?.Sessions.First(x => x.Name == session);

    private TranslationSerializable? Find(string session, string key) =>
        (Find(session) ?? throw new KeyNotFoundException($"Não foi possível achar a sessão de nome {session}, lingua = {mSystemLanguage} !")).Translations.First(x => x.Name == key);
}
