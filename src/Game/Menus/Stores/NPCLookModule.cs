/// <summary>The merchant behind the counter, beside every store page.</summary>
public sealed class NPCLookModule : BaseMenuModule
{
    [Content] private SpriteRenderer _portrait = null!;
    [Content] private UiText _name = null!;
    [Content] private UiText _storeName = null!;

    public override void OpenModule()
    {
        base.OpenModule();
        // The pot stands in the enchanter's store: that page keeps the card of the page before.
        if (Menu.GetModule<TabHolderModule>().CurrentTab == TabHolderModule.TabTypes.Transmute && _portrait.Sprite is not null) return;
        if (StoreOwnerUIData.GetOwnerByEnum(StoreItemModule.StoreType) is { } owner)
            (_portrait.Sprite, _name.Text, _storeName.Text) = (owner.NPCSprite, owner.NPCName, owner.StoreName);
    }
}
