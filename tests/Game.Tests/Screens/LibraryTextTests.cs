namespace Corvane.Game.Tests.Screens;

public sealed class LibraryTextTests
{
    private const string TEXTS = """
        {
          "is": "LocalizationFileScriptableObject",
          "Locale/English": { "sessions": [{ "name": "BOSSES", "translations": [{ "name": "CRAB", "value": "Crab" }, { "name": "CROWN", "value": "Crowned\\ntwice" }] }] },
          "Locale/Portuguese": { "sessions": [{ "name": "BOSSES", "translations": [{ "name": "CRAB", "value": "Siri" }] }] },
        }
        """;

    [Theory]
    [InlineData("pt_BR.UTF-8", "Siri\nCrowned\ntwice")]
    [InlineData("ja_JP", "Crab\nCrowned\ntwice")]                // without texts of its own
    public void What_the_machine_s_language_lacks_comes_from_the_fallback(string machine, string expected)
    {
        string? before = Environment.GetEnvironmentVariable("LC_ALL");
        Environment.SetEnvironmentVariable("LC_ALL", machine);
        using var content = new SmallContent(TEXTS);
        try
        {
            Assert.Equal("", LocalizationManager.GetText("BOSSES", "CRAB"));
            Assert.Contains("Turkish", Assert.Throws<InvalidOperationException>(() => LocalizationManager.Load<EngineAssetLocalizationParser>(SystemLanguage.Turkish)).Message);
            LocalizationManager.Load<EngineAssetLocalizationParser>(SystemLanguage.English);
            Assert.Equal(expected, LocalizationManager.GetConcatenatedTexts("BOSSES", "CRAB", "CROWN"));
            Assert.Equal((true, false, false), (LocalizationManager.ContainsKey("BOSSES", "CROWN"), LocalizationManager.ContainsKey("BOSSES", "SHAMAN"), LocalizationManager.ContainsSession("FISH")));
        }
        finally { Environment.SetEnvironmentVariable("LC_ALL", before); }
    }
}
