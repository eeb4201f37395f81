/// <summary>How a language is written, compared with the measures of the screens.</summary>
[ContentData]
public sealed class FontProperties
{
    [Content] public LanguageCode Language { get; private set; }
    [Content("the weight of the lettering, as a share of the style's; 0 where the language has none")] public float Font { get; private set; } = 1;
    [Content("the same for dialogs")] public float DialogFont { get; private set; } = 1;
    [Content("for plain, outlined and underlaid texts, in this order")] public Material[] Materials { get; private set; } = [];
    [Content("of the distance between lines")] public float LineHeightScale { get; private set; } = 1;
    [Content("of the distance between letters")] public float CharSpacingScale { get; private set; } = 1;
    [Content("of the letters")] public float FontSizeScale { get; private set; } = 1;
}

public sealed class FontAssetTable : Asset
{
    [Content("of languages that are not in the table")] public FontProperties DefaultFontProperty { get; private set; } = new();
    [Content] public FontProperties[] Table { get; private set; } = [];

    public FontProperties GetFontProperties(LanguageCode languageCode) => Table.First(row => row.Language == languageCode) ?? DefaultFontProperty;
}
