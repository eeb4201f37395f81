/// <summary>The merchant shown in a kind of store.</summary>
public sealed class StoreOwner : Asset
{
    [Content("key of the name in the sheet NPCs")] private string _text = "";
    [Content("key of the store's name in the sheet NPCs")] private string _storeText = "";
    [Content("at the counter")] private Sprite _picture = null!;

    [Content] public AbstractNPC_Merchant.StoreTypes StoreType { get; private set; }

    public Sprite NPCSprite => _picture;
    public string NameLocalizationID => _text;
    public string StoreLocalizationID => _storeText;
    public string NPCName => GameTexts.GetText(_text, LocalizationSheets.NPCs);
    public string StoreName => GameTexts.GetText(_storeText, LocalizationSheets.NPCs);
}

public static class StoreOwnerUIData
{
    public static IReadOnlyList<StoreOwner> OwnersList => World.Current.Content.Assets<StoreOwner>();

    public static StoreOwner? GetOwnerByEnum(AbstractNPC_Merchant.StoreTypes storeType) => OwnersList.First(owner => owner.StoreType == storeType);
}
