/// <summary>Fills the text on its object in the player's language, and gives it the measures of that language.</summary>
public sealed class LocalizedUIText : Behaviour
{
    public enum FontTypes { Default, Serif }
    public enum FontMaterialTypes { Default, Outline, UnderlayWhite }

    private UiText? mText;
    private float mBaseWeight, mBaseLineHeight, mBaseCharSpacing, mBaseFontSize;

    [Content("key of the text; empty when somebody else writes it")] public string LocalizationKey { get; set; } = "";
    [Content("sheet of the key")] public LocalizationSheets Sheet { get; set; } = LocalizationSheets.UI;

    [Content("Serif takes the language's font for dialogs")] public FontTypes FontType { get; set; }
    [Content] public FontMaterialTypes MaterialType { get; set; }

    public bool IsStringNullOrEmpty() => string.IsNullOrEmpty(LocalizationKey);

    protected override void OnEnabled()
    {
        if (mText) return;
        mText = Find<UiText>() ?? throw new InvalidOperationException($"\"{Name}\" has no UiText that could be translated");
        (mBaseWeight, mBaseLineHeight, mBaseCharSpacing, mBaseFontSize) = (mText.Weight, mText.LineSpacing, mText.LetterSpacing, mText.Size);
        Localization.LanguageChanged += UpdateText;
        UpdateText();
    }

    protected override void OnDestroyed() => Localization.LanguageChanged -= UpdateText;

    public void UpdateText()
    {
        if (!mText) return;
        var table = GameConfigurations.Instance.FontAssetTable;
        var font = table.GetFontProperties(GameTexts.Language);
        if (WeightIn(font) == 0) font = table.DefaultFontProperty;
        mText.Weight = WeightIn(font) * mBaseWeight;
        if (FontType == FontTypes.Default && (int)MaterialType < font.Materials.Length) mText.Material = font.Materials[(int)MaterialType];
        mText.LineSpacing = font.LineHeightScale * mBaseLineHeight;
        mText.LetterSpacing = font.CharSpacingScale * mBaseCharSpacing;
        mText.Size = font.FontSizeScale * mBaseFontSize;
        if (!IsStringNullOrEmpty()) mText.Text = GameTexts.GetText(LocalizationKey, Sheet);
    }

    private float WeightIn(FontProperties font) => FontType == FontTypes.Serif ? font.DialogFont : font.Font;

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<UiText>() is null) complain("it needs a UiText on the same object");
    }
}
