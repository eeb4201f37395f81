/// <summary>Fills the text on its object in the player's language, and gives it the measures of that language. Switched off, it leaves the text alone.</summary>
public sealed class LocalizedUIText : Behaviour
{
    private UiText? mText;
    private float mBaseLineHeight, mBaseCharSpacing, mBaseFontSize;

    [Content("key of the text; empty when somebody else writes it")] public string LocalizationKey { get; set; } = "";
    [Content("sheet of the key")] public LocalizationSheets Sheet { get; set; } = LocalizationSheets.UI;

    public bool IsStringNullOrEmpty() => string.IsNullOrEmpty(LocalizationKey);

    protected override void OnEnabled()
    {
        if (mText) return;
        mText = Find<UiText>() ?? throw new InvalidOperationException($"\"{Name}\" has no UiText that could be translated");
        (mBaseLineHeight, mBaseCharSpacing, mBaseFontSize) = (mText.LineSpacing, mText.LetterSpacing, mText.Size);
        Localization.LanguageChanged += UpdateText;
        UpdateText();
    }

    protected override void OnDestroyed() => Localization.LanguageChanged -= UpdateText;

    public void UpdateText()
    {
        if (!mText || !Enabled) return;
        var font = GameConfigurations.Instance.FontAssetTable.GetFontProperties(GameTexts.Language);
        mText.LineSpacing = font.LineHeightScale * mBaseLineHeight;
        mText.LetterSpacing = font.CharSpacingScale * mBaseCharSpacing;
        mText.Size = font.FontSizeScale * mBaseFontSize;
        if (!IsStringNullOrEmpty()) mText.Text = GameTexts.GetText(LocalizationKey, Sheet);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<UiText>() is null) complain("it needs a UiText on the same object");
    }
}
