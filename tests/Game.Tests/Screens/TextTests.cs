namespace Corvane.Game.Tests.Screens;

public sealed class TextTests : IDisposable
{
    private readonly SmallContent mContent = new("""
        {
          "GameConfigurations": { "is": "GameConfigurations", "textColors": "colours", "fontAssetTable": "languages" },
          "colours": { "is": "TextColorsData", "colors": { "DarkGray": "#fff", "MediumGray": "#fff", "LightGray": "#fff", "ExtraLightGray": "#fff", "LightBlue": "#fff" }, "customColors": { "red": "#f00", "blue": "#00f" } },
          "languages": { "is": "FontAssetTable", "table": [{ "language": "PT", "fontSizeScale": 0.5 }] },
        }
        """,
        ("UI", "key,en,pt,ar\r\nBUTTON_OK,OK,Certo,\r\nBOTH,from UI,,\r\nWAIT,Wait {0} s,Espere {0} s,Wait {0} s\r\nQUOTED,\"He said: \"\"no\"\",\ntwice\",,\r\n"),
        ("Items", "key,en,pt\nROPE,Rope,Corda\nBOTH,from Items,\n"),
        ("NPCs", "key,en\n"),
        ("Default", "key,en\nSCENE_SIGN_1,Mind the crabs.\n"));

    public void Dispose() => mContent.Dispose();

    [Theory]
    [InlineData("Buy #ROPE.", "Buy Rope.")]
    [InlineData("#BOTH", "from UI")]
    [InlineData("# x", "%NULL= x")]
    [InlineData("#rope", "%NULL=rope")]
    [InlineData("@red Danger@!", "<color=#FF0000FF>Danger</color>!")]
    [InlineData("@red, Danger@", "<color=#FF0000FF>, Danger</color>")]
    [InlineData("@mauve x", "<color=#FF00FFFF>x")]
    [InlineData("a\u200Eb\uFEFD", "ab\uFEFD")]
    [InlineData(null, "")]
    public void Texts_take_in_others_and_colours(string? text, string expected) => Assert.Equal(expected, GameTexts.Format(text));

    [Fact]
    public void Sheets_are_read_with_their_quotes_and_gaps()
    {
        Assert.Equal("He said: \"no\",\ntwice", GameTexts.GetText("QUOTED", LocalizationSheets.UI));
        Assert.Equal(("%NULL=ROPE", ""), (GameTexts.GetText("ROPE", LocalizationSheets.UI), GameTexts.GetText("ROPE", LocalizationSheets.Quest)));
        Assert.Equal((true, false, false), (GameTexts.HasText("ROPE", LocalizationSheets.Items), GameTexts.HasText("ROPE", LocalizationSheets.UI), GameTexts.HasText(null, LocalizationSheets.UI)));
        Assert.Equal("Mind the crabs.", GameTexts.World.Props.SCENE_SIGN_1);
    }

    [Fact]
    public void In_Arabic_a_value_follows_its_text()
    {
        Assert.Equal("Wait 5 s", GameTexts.GetTextFormatted("WAIT", LocalizationSheets.UI, "5"));
        Localization.CurrentLanguage = LanguageCode.AR;
        Assert.Equal("Wait {0} s 5", GameTexts.GetTextFormatted("WAIT", LocalizationSheets.UI, "5"));
        Assert.Equal("a\u200Eb", GameTexts.Format("a\u200Eb\uFEFD"));
    }

    [Fact]
    public void What_is_on_the_screen_changes_its_language_at_once()
    {
        var label = World.Current.NewObject("label");
        var text = label.Add<UiText>(x => x.Size = 40);
        label.Add<LocalizedUIText>(x => x.LocalizationKey = "BUTTON_OK");
        Assert.Equal(("OK", 40f), (text.Text, text.Size));

        Localization.CurrentLanguage = LanguageCode.PT;
        Assert.Equal(("Certo", 20f), (text.Text, text.Size));
        Assert.Equal("from UI", GameTexts.GetText("BOTH", LocalizationSheets.UI));              // not translated yet
        Assert.Equal("pt", World.Current.Settings.GetText(Localization.SETTING));
    }
}
