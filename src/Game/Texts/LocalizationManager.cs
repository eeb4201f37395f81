namespace vorel.Utils;

/// <summary>Languages of the machine. Their texts are assets of the same names in the folder "Locale".</summary>
public enum SystemLanguage { Unknown, English, Portuguese, Turkish, Russian, Japanese, Arabic }

/// <summary>Finds the texts of one language, wherever they are kept.</summary>
public abstract class BaseLocalizationParser
{
    /// <summary>False when there are none in this language.</summary>
    public abstract bool Load(SystemLanguage systemLanguage);
    public abstract string GetText(string session, string key);
    public abstract bool ContainsSession(string session);
    public abstract bool ContainsKey(string session, string key);
}

/// <summary>Looks in one session of texts, first in the player's language, then in the one that has everything.</summary>
public sealed class LocalizedSessionHandle(string session, BaseLocalizationParser? fallbackParser, BaseLocalizationParser? currentParser)
{
    public string GetText(string key)
    {
        var parser = Has(currentParser, key) ? currentParser : Has(fallbackParser, key) ? fallbackParser : null;
        return parser is null ? "" : parser.GetText(session, key).Replace("\\n", "\n");
    }

    private bool Has(BaseLocalizationParser? parser, string key) => parser is not null && parser.ContainsSession(session) && parser.ContainsKey(session, key);
}

/// <summary>Texts for whoever uses this library without sheets of his own. Before <see cref="Load"/> all of them are empty.</summary>
public static class LocalizationManager
{
    /// <summary>None when their language has no texts.</summary>
    private static BaseLocalizationParser? sFallbackLocalizationParser, sCurrentLocalizationParser;

    static LocalizationManager() => ProcessState.OnReset(() => (sFallbackLocalizationParser, sCurrentLocalizationParser) = (null, null));

    /// <summary>The language of the machine, not the one that the player has chosen.</summary>
    public static SystemLanguage CurrentLanguage => SystemLanguages.Current;

    public static void Load<T>(SystemLanguage fallbackLanguage) where T : BaseLocalizationParser, new()
    {
        sFallbackLocalizationParser = TryLoad<T>(fallbackLanguage)
            ?? throw new InvalidOperationException($"A língua {fallbackLanguage} é um fallback e precisa ter uma versão traduzida!");
        sCurrentLocalizationParser = TryLoad<T>(CurrentLanguage);
    }

    public static void LoadWithoutFallback<T>() where T : BaseLocalizationParser, new() =>
        (sFallbackLocalizationParser, sCurrentLocalizationParser) = (null, TryLoad<T>(CurrentLanguage));

    private static T? TryLoad<T>(SystemLanguage language) where T : BaseLocalizationParser, new()
    {
        var parser = new T();
        return parser.Load(language) ? parser : null;
    }

    public static string GetText(string session, string key) => GetSession(session).GetText(key);

    public static string GetConcatenatedTexts(string session, params IEnumerable<string> keys) => keys.Select(key => GetText(session, key)).ConcatenateWithLineBreaks();

    public static LocalizedSessionHandle GetSession(string session) => new(session, sFallbackLocalizationParser, sCurrentLocalizationParser);

    public static bool ContainsSession(string session) => Answers(parser => parser.ContainsSession(session));
    public static bool ContainsKey(string session, string key) => Answers(parser => parser.ContainsSession(session) && parser.ContainsKey(session, key));

    private static bool Answers(Func<BaseLocalizationParser, bool> holds) =>
        sCurrentLocalizationParser is { } current && holds(current) || sFallbackLocalizationParser is { } fallback && holds(fallback);
}
