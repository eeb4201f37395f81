/// <summary>Describes the item that is selected in the inventory, and equips it.</summary>
public sealed class SelectedItemModule : BaseMenuModule
{
    [Content("hidden while nothing is selected")] private SceneObject _details = null!;
    [Content("shown instead")] private SceneObject _nothing = null!;
    [Content] private UiText _name = null!;
    [Content] private UiText _itemType = null!;
    [Content] private UiText _description = null!;
    [Content] private UiImage _icon = null!;

    private PlayerItemModule mPlayerItemModule = null!;

    [Content] public UIButtonFeedback BtEquip { get; private set; } = null!;

    public AbstractItem? CurrentlySelectedItem { get; private set; }

    public bool CanEquip => CurrentlySelectedItem is AbstractItem_Equipable;

    public override void OpenModule()
    {
        base.OpenModule();
        mPlayerItemModule = Menu.GetModule<PlayerItemModule>();
        mPlayerItemModule.ClickedOnItem += OnItemClicked;
        mPlayerItemModule.ChangedSideTab += OnTabChanged;
        RegisterButton(BtEquip.Object, PlayButtonActionEquip);
        Show(null);
    }

    public override void CloseModule()
    {
        base.CloseModule();
        mPlayerItemModule.ClickedOnItem -= OnItemClicked;
        mPlayerItemModule.ChangedSideTab -= OnTabChanged;
        UnregisterButton(BtEquip.Object);
    }

    public void OnItemClicked(BaseItemElement element) => Show(element.Item);
    public void OnTabChanged(SideTabs newTab) => Show(null);

    private void Show(AbstractItem? item)
    {
        CurrentlySelectedItem = item;
        _details.Active = item is not null;
        _nothing.Active = item is null;
        UpdateUIButtons();
        if (item is null) return;
        (_name.Text, _itemType.Text, _description.Text) = (item.ItemName, item.ItemCategory, item.ItemDescription);
        _icon.Sprite = item.MenuIcon;
        Find<EnchantedItemDetails>()!.OnConfigureItem(item);
    }

    /// <summary>With a gamepad, the hint below the page takes its place.</summary>
    private void UpdateUIButtons() => BtEquip.Object.Active = CanEquip && !LastInputOrigin.IsGamepad();

    public void PlayButtonActionEquip()
    {
        if (CurrentlySelectedItem is not AbstractItem_Equipable item) return;
        InventoryManager.EquipItem(item);
        Show(item);
        AudioManager.PlayGenericButtonUp();
    }
}
