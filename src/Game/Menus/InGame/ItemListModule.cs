/// <summary>A scrolling list of items, of which one is selected. It finds its item again after the list was built anew.</summary>
public abstract class ItemListModule : ScrollMenuModule
{
    public event Action<BaseItemElement>? ClickedOnItem;
    /// <summary>The last entry that was marked as new has been selected.</summary>
    public event Action? ClearedItemsMarkedAsNewList;

    [Content("the entries hang below it")] public SceneObject CurrentContainer { get; private set; } = null!;

    /// <summary>The entries in the order in which they are shown.</summary>
    public List<BaseItemElement> ItemNodes { get; } = [];
    public BaseItemElement? SelectedElement { get; set; }
    public AbstractItem? LastSelected_Item { get; set; }
    public TabHolderModule.TabTypes CurrentTab { get; set; }

    /// <summary>Filled by heirs when they build the list.</summary>
    protected List<BaseItemElement> ElementsMarkedAsNew { get; } = [];

    public override void OpenModule()
    {
        base.OpenModule();
        CurrentTab = Menu.GetModule<TabHolderModule>().CurrentTab;
    }

    /// <summary>Builds the list.</summary>
    public abstract void SetContainer();

    protected virtual void OnClearedItemsMarkedAsNewList() { }

    // ---- entries

    /// <summary>Appends an entry that a click selects; it is still to be configured.</summary>
    /// <param name="name">Of its object and its button.</param>
    protected T AddElement<T>(string name) where T : BaseItemElement
    {
        var element = AddEntry<T>(CurrentContainer);
        element.Object.Name = name;
        RegisterElementButtonAction(element);
        ItemNodes.Add(element);
        return element;
    }

    public void RegisterElementButtonAction(BaseItemElement element) => RegisterButton(element.Object, () => SelectElement(element));

    /// <summary>Empties the list and scrolls back to its top.</summary>
    public void PoolAllElements()
    {
        foreach (var element in ItemNodes)
        {
            UnregisterButton(element.Object);
            element.ReturnToPool();
        }
        ItemNodes.Clear();
        ElementsMarkedAsNew.Clear();
        SelectedElement = null;
        Menu.PointAt(null);
        ScrollToTop();
    }

    // ---- the selection

    public virtual void SelectElement(BaseItemElement element)
    {
        if (Locked) return;
        if (SelectedElement) SelectedElement.AppearanceToDeselected();
        (SelectedElement, LastSelected_Item) = (element, element.Item);
        element.AppearanceToSelected();
        Menu.PointAt(element.RectTrans);
        ClickedOnItem?.Invoke(element);
        UpdateItemsMarkedAsNewList(element);
        AudioManager.Play(AudioID.Interface_UI_Navigate);
        RefreshScroll(element.RectTrans);
    }

    private void UpdateItemsMarkedAsNewList(BaseItemElement element)
    {
        if (!ElementsMarkedAsNew.Remove(element) || ElementsMarkedAsNew.Count > 0) return;
        OnClearedItemsMarkedAsNewList();
        ClearedItemsMarkedAsNewList?.Invoke();
    }

    public void SelectNextElement() => Step(1);
    public void SelectPreviousElement() => Step(-1);

    /// <summary>Sounds twice: for the step, and for the selection.</summary>
    private void Step(int by)
    {
        if (MenuSounds.StepIn(ItemNodes, SelectedElement, by) is { } element) SelectElement(element);
    }

    /// <summary>The entry of the item that was selected last, else the first.</summary>
    public void SelectFirst()
    {
        if (ItemNodes.Count > 0) SelectElement(ItemNodes.Find(element => element.Item == LastSelected_Item) ?? ItemNodes[0]);
    }
}

/// <summary>A pooled entry that shows an item. Rows have texts, the cells of a grid need none.</summary>
public abstract class BaseItemElement : Behaviour
{
    private const int COUNT_DIGITS = 2;

    [Content] private UiText? _textName;
    [Content("what kind of thing it is")] private UiText? _textClass;
    [Content("shown while the hero wears it")] private SceneObject? _tagEquipped;
    [Content] private MenuContainerSpritesData _sprites = null!;

    private bool mIsEquipped;

    [Content] public UiImage Icon { get; private set; } = null!;
    [Content] public UiImage Background { get; private set; } = null!;
    [Content] public UiText? TextCount { get; private set; }
    [Content("shown by the lists that know what is new")] public SceneObject? NewItemToken { get; private set; }
    [Content("around it while the cursor is here")] public SceneObject? BackgroundGlow { get; private set; }

    public AbstractItem Item { get; protected set; } = null!;
    public int Count { get; protected set; }

    public UiRect RectTrans => Find<UiRect>()!;
    public UIButtonFeedback ButtonFeedback => Find<UIButtonFeedback>()!;

    public bool IsEquipped
    {
        get => mIsEquipped;
        set
        {
            mIsEquipped = value;
            if (_tagEquipped) _tagEquipped.Active = value;
        }
    }

    public virtual void ConfigureNode(AbstractItem item, int count, bool isNew)
    {
        (Item, Count, Icon.Sprite) = (item, count, item.MenuIcon);
        if (_textName) _textName.Text = item.ItemName;
        if (_textClass) _textClass.Text = item switch { AbstractWeapon weapon => weapon.ItemSummary, Item_Armor armor => armor.ItemSummary, _ => item.ItemCategory };
        if (TextCount) TextCount.Write(count, COUNT_DIGITS);
        AppearanceToDeselected();
    }

    public virtual void AppearanceToSelected() => Show(isSelected: true);
    public virtual void AppearanceToDeselected() => Show(isSelected: false);

    /// <summary>Still selected, but the cursor has left for another control.</summary>
    public virtual void AppearanceToNavigation()
    {
        AppearanceToSelected();
        if (BackgroundGlow) BackgroundGlow.Active = false;
    }

    private void Show(bool isSelected)
    {
        Background.Sprite = isSelected ? _sprites.SelectedBg : _sprites.DeselectedBg;
        if (_textName) _textName.Color = MenuColors.Title(isSelected);
        if (_textClass) _textClass.Color = MenuColors.Note(isSelected);
        if (BackgroundGlow) BackgroundGlow.Active = isSelected;
    }

    public void ReturnToPool()
    {
        IsEquipped = false;
        World.Tweens.Cancel(Object);
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }
}

/// <summary>A selected row is light and needs dark letters; the others are dark.</summary>
public static class MenuColors
{
    public static Color Title(bool isSelected) => Of(isSelected ? TextColorsData.ColorID.DarkGray : TextColorsData.ColorID.ExtraLightGray);
    public static Color Note(bool isSelected) => Of(isSelected ? TextColorsData.ColorID.MediumGray : TextColorsData.ColorID.LightBlue);

    private static Color Of(TextColorsData.ColorID color) => GameConfigurations.Instance.TextColors.GetColor(color);
}
