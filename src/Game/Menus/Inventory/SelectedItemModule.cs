/// <summary>Describes the item that is selected in the inventory, and equips it.</summary>
public sealed class SelectedItemModule : BaseMenuModule
{
    [Content("hidden while nothing is selected")] private SceneObject _details = null!;
    [Content("shown instead")] private SceneObject _nothing = null!;
    [Content] private UiText _name = null!;
    [Content] private UiText _itemType = null!;
    [Content] private UiText _description = null!;
    [Content] private UiImage _icon = null!;
    [Content("what only weapons show")] private SceneObject _ratings = null!;
    [Content("damage, speed and reach; the children of each are its pips")] private SceneObject[] _pipRows = [];
    [Content] private Sprite _pipOn = null!;
    [Content] private Sprite _pipOff = null!;

    private PlayerItemModule mPlayerItemModule = null!;

    [Content] public UIButtonFeedback BtEquip { get; private set; } = null!;

    public AbstractItem? CurrentlySelectedItem { get; private set; }

    public bool CanEquip => CurrentlySelectedItem is AbstractItem_Equipable item && !InventoryManager.IsWorn(item);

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
        BtEquip.Object.Active = CanEquip;
        if (item is null) return;
        (_name.Text, _itemType.Text, _description.Text) = (item.ItemName, item.ItemCategory, item.ItemDescription);
        _icon.Sprite = item.MenuIcon;
        Find<EnchantedItemDetails>()!.OnConfigureItem(item);
        ShowPips((item as AbstractWeapon)?.Pips ?? []);
    }

    private void ShowPips(int[] pips)
    {
        _ratings.Active = pips.Length > 0;
        for (int row = 0; row < pips.Length; row++)
            for (int i = 0; i < _pipRows[row].ChildCount; i++) _pipRows[row].Children[i].Find<UiImage>()!.Sprite = i < pips[row] ? _pipOn : _pipOff;
    }

    public void PlayButtonActionEquip()
    {
        if (CurrentlySelectedItem is not AbstractItem_Equipable item) return;
        InventoryManager.EquipItem(item);
        BtEquip.Object.Active = CanEquip;
        AudioManager.PlayGenericButtonUp();
    }
}
