/// <summary>The merchant behind the counter, beside every store page.</summary>
public sealed class NPCLookModule : BaseMenuModule
{
    [Content] private SpriteRenderer _portrait = null!;
    [Content] private UiText _name = null!;
    [Content] private UiText _storeName = null!;

    public override void OpenModule()
    {
        base.OpenModule();
        var grid = Menu.GetModule<StoreItemModule>();
        // The pot stands in the enchanter's store: its page keeps the card until the grid of goods opens again.
        if (grid.IsOpen || Menu.GetModule<StoreEnchantmentModule>().IsOpen) AfterStoreItemModuleIsOpened(grid);
        else grid.EvtModuleWillOpen += AfterStoreItemModuleIsOpened;
    }

    private void AfterStoreItemModuleIsOpened(BaseMenuModule grid)
    {
        grid.EvtModuleWillOpen -= AfterStoreItemModuleIsOpened;
        if (StoreOwnerUIData.GetOwnerByEnum(StoreItemModule.StoreType) is { } owner)
            (_portrait.Sprite, _name.Text, _storeName.Text) = (owner.NPCSprite, owner.NPCName, owner.StoreName);
    }
}
