/// <summary>One of the shores of the sea.</summary>
public sealed class RegionData : Asset
{
    [Content("key of its name in the sheet UI")] private string _text = "";
    [Content("of its areas, unless they have their own")] private AudioID _music;
    [Content("heard all the time in its areas, unless they have their own")] private AudioID _ambience;
    [Content("how strong its enemies are, and how much it pays", Kind = typeof(AbstractTier))] private ClassReference _tier = null!;

    [Content("the first number of its scenes")] public int RegionCode { get; private set; }
    [Content("laid over the picture in its areas; its opacity should be small")] public Color Haze { get; private set; } = Color.Clear;
    [Content("of the sun between its leaves; without opacity there are none")] public Color Sunbeams { get; private set; } = Color.Clear;
    [Content] public MapRegion MapRegion { get; private set; } = MapRegion.All;

    public string RegionNameLocalizationID => _text;
    public AudioID BgmId => _music;
    public AudioID AmbienceId => _ambience;

    /// <summary>As players read it.</summary>
    public new string Name => GameTexts.GetText(_text, LocalizationSheets.UI);

    public AbstractTier Tier => TiersManager.GetTierInformation(_tier.Type!);

    protected override void OnAuthored(Action<string> complain)
    {
        if (_text == "") complain("has no text");
        if (MapRegion == MapRegion.All) complain("has no mapRegion");
    }
}
