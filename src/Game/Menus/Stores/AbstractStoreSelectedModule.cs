using System.Globalization;
using vorel.Corvane.Characters;
using static AbstractNPC_Merchant;

/// <summary>
/// The middle of a store page: it describes the selected cell, shows what that takes, and makes the deal. Nothing changes hands before all
/// checks have passed and the player has confirmed.
/// </summary>
public abstract class AbstractStoreSelectedModule : BaseMenuModule
{
    /// <summary>Where keys and gamepad act. The control is the page's own: the quantity slider, or the equipment to enchant.</summary>
    public enum FocusPlace { Item, Material, Control, LeftTabs }

    /// <param name="Item">What the hero gets, and has to have room for.</param>
    /// <param name="Price">In coins, for the whole amount; the special price likewise.</param>
    protected sealed record Deal(AbstractItem Item, int Amount, IReadOnlyList<ItemAmount> Materials, int Price, int SpecialPrice);

    private const float IMPOSSIBLE = 0.45f;                      // opacity of the button

    [Content("hidden while nothing is selected")] private SceneObject _details = null!;
    [Content("shown instead")] private SceneObject _nothing = null!;
    [Content] private UiText _name = null!;
    [Content] private UiText _class = null!;
    [Content("of the control, where there is one")] private ArrowButton? _leftArrowButton;
    [Content("the same")] private ArrowButton? _rightArrowButton;

    private readonly List<StoreCraftNode> mCraftNodes = [];
    private StoreSelectedMaterialModule mMaterialModule = null!;
    private StoreCraftNode? mSelectedNode;

    [Content] protected UiImage Icon { get; private set; } = null!;
    [Content] protected UiText Description { get; private set; } = null!;
    [Content] protected StorePriceTag PriceTag { get; private set; } = null!;
    [Content] public UIButtonFeedback BtBuy { get; private set; } = null!;
    [Content("around name, picture and description")] public UiRect Decor { get; private set; } = null!;
    [Content("holds the material cells")] public UiRect NodesBackground { get; private set; } = null!;
    [Content("around price and button")] public UiRect ButtonHolder { get; private set; } = null!;

    public StoreItemModule Grid { get; private set; } = null!;
    public StoreItemElement? CurrentlySelectedItem { get; private set; }
    public FocusPlace Focus { get; private set; }
    public bool HasMaterials => CurrentlySelectedItem && mCraftNodes[0].Object.Active;

    /// <summary>The button does nothing. A lesson may lift this alone, while the rest stays locked.</summary>
    public bool BuyLock { get; set; }
    public bool SkipConfirmation { get; set; }

    // ---- what each page decides

    /// <summary>Of the sheet UI: the button's label, and the title of its questions.</summary>
    public abstract string ActionKey { get; }
    public virtual bool HasControl => false;
    protected virtual bool NeedsArrows => true;
    /// <summary>By an arrow, or by left and right while the control has the focus.</summary>
    public virtual void StepControl(int by) => (by < 0 ? _leftArrowButton : _rightArrowButton).Alive()?.Blink();

    protected abstract StoreItemModule FindGrid();
    /// <summary>All but name, category and picture.</summary>
    protected abstract void Show(StoreItemElement cell);
    protected abstract Deal DealFor(StoreItemElement cell);
    protected abstract void OnBtBuyPressed(StoreItemElement cell);
    protected virtual void ShowControlFocus(bool hasFocus) { }

    protected override void OnAuthored(Action<string> complain)
    {
        if (NeedsArrows && (!_leftArrowButton || !_rightArrowButton)) complain("this page has a control: give it \"leftArrowButton\" and \"rightArrowButton\"");
    }

    // ---- opening and closing

    public override void OpenModule()
    {
        (Grid, mMaterialModule) = (FindGrid(), Menu.GetModule<StoreSelectedMaterialModule>());
        if (mCraftNodes.Count == 0) NodesBackground.Object.FindAllBelow(mCraftNodes, inactiveToo: true);
        base.OpenModule();
        ClearContainer();
        MoveFocus(Grid.IsFocusOnTabs ? FocusPlace.LeftTabs : FocusPlace.Item);
        Grid.ClickedOnItem += OnItemClicked;
        Grid.OnSelectTab += OnLeftTabClick;
        Menu.RegisterPhasedButtonAction(BtBuy.Name, _ => { if (!BuyLock) PlayButtonActionCraft(); }, InputManager.TouchPhases.Ended);
        foreach (var node in mCraftNodes) RegisterButton(node.Object, () => OnNodeClicked(node));
        if (_leftArrowButton) RegisterButton(_leftArrowButton.Object, () => StepControl(-1));
        if (_rightArrowButton) RegisterButton(_rightArrowButton.Object, () => StepControl(1));
    }

    public override void CloseModule()
    {
        base.CloseModule();
        if (mMaterialModule.IsOpen) mMaterialModule.Hide();      // the portrait is being closed too, and must stay so
        CurrentlySelectedItem = null;
        Grid.ClickedOnItem -= OnItemClicked;
        Grid.OnSelectTab -= OnLeftTabClick;
        UnregisterButton(BtBuy.Object);
        foreach (var node in mCraftNodes) UnregisterButton(node.Object);
        if (_leftArrowButton) UnregisterButton(_leftArrowButton.Object);
        if (_rightArrowButton) UnregisterButton(_rightArrowButton.Object);
    }

    public override void SetLock(bool lockState)
    {
        base.SetLock(lockState);
        BuyLock = lockState;
    }

    private void ClearContainer()
    {
        CurrentlySelectedItem = null;
        _details.Active = false;
        _nothing.Active = Grid.ItemNodes.Count > 0;              // an empty shelf says enough
    }

    // ---- the selected cell

    public void OnItemClicked(BaseItemElement element)
    {
        CurrentlySelectedItem = (StoreItemElement)element;
        (_details.Active, _nothing.Active) = (true, false);
        (_name.Text, _class.Text, Description.Text, Icon.Sprite) = (element.Item.ItemName, element.Item.ItemCategory, element.Item.ItemDescription, element.Item.MenuIcon);
        Show(CurrentlySelectedItem);
        ShowIfPossible();
        BtBuy.FindBelow<UiText>(inactiveToo: true)!.Text = GameTexts.UI(ActionKey);
        MoveFocus(FocusPlace.Item);
    }

    protected virtual bool IsPossible(StoreItemElement cell) => FindRefusal(DealFor(cell)) is null;

    /// <summary>The button is pale, but still says what is missing.</summary>
    protected void ShowIfPossible() => BtBuy.Find<CanvasGroup>()!.Alpha = CurrentlySelectedItem && IsPossible(CurrentlySelectedItem) ? 1 : IMPOSSIBLE;

    protected virtual void OnLeftTabClick(SideTabs newTab)
    {
        if (!Grid.SelectedElement) ClearContainer();             // the list was built anew, and the cell stands for something else now
        MoveFocus(FocusPlace.LeftTabs);
    }

    /// <summary>Coins of both kinds are paid through the price.</summary>
    protected static ItemAmount[] WithoutCoins(ItemAmount[] costs) => Array.FindAll(costs, part => part.Item is not (Item_Coin or Item_SpecialCoin));

    protected void ShowMaterials(IReadOnlyList<ItemAmount> materials)
    {
        for (int i = 0; i < mCraftNodes.Count; i++)
            if (i < materials.Count) mCraftNodes[i].SetContent(materials[i]);
            else mCraftNodes[i].Clear();
    }

    protected static void WriteOwned(UiText text, AbstractItem item, bool withMaximum)
    {
        int owned = item is Item_SpecialCoin ? InventoryManager.SpecialCoinAmount : InventoryManager.AmountOfItem(item);
        text.Text = string.Create(CultureInfo.InvariantCulture, $"{GameTexts.UI("STORE_INVENTORY_AMOUNT")} {owned:00}{(withMaximum ? $"/{item.MaxAmount:00}" : "")}");
        text.Color = withMaximum && owned >= item.MaxAmount ? StoreColors.Enough : StoreColors.Note;
    }

    // ---- the focus

    public void MoveFocus(FocusPlace place)
    {
        Focus = place;
        if (place != FocusPlace.LeftTabs) Grid.RemoveFocus();
        if (place != FocusPlace.Material && mMaterialModule.IsOpen) mMaterialModule.CloseModule();
        foreach (var node in mCraftNodes) node.DeselectNode();
        ShowControlFocus(place == FocusPlace.Control);
        if (CurrentlySelectedItem.Alive() is not { } cell) return;
        if (place != FocusPlace.Item) cell.AppearanceToNavigation();
        else
        {
            cell.AppearanceToSelected();
            Menu.PointAt(cell.RectTrans);
        }
    }

    public void OnNodeClicked(StoreCraftNode node)
    {
        MoveFocus(FocusPlace.Material);
        (mSelectedNode = node).SelectNode();
        mMaterialModule.OnMaterialClicked(node.Item);
        AudioManager.Play(AudioID.Interface_UI_Navigate);
    }

    public void SelectFirstNode()
    {
        if (HasMaterials) OnNodeClicked(mCraftNodes[0]);
    }

    public void SelectLeftNode() => StepNode(-1);
    public void SelectRightNode() => StepNode(1);

    private void StepNode(int by)
    {
        int index = mCraftNodes.IndexOf(mSelectedNode!) + by;
        if ((uint)index < (uint)mCraftNodes.Count && mCraftNodes[index].Object.Active) OnNodeClicked(mCraftNodes[index]);
        else AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
    }

    // ---- checks and questions

    /// <summary>Not while a question is open: a key and a click in one frame must not ask twice.</summary>
    public void PlayButtonActionCraft()
    {
        if (CurrentlySelectedItem && LayerManager.Instance.GetCurrentTopLayer() == Menu.Object) OnBtBuyPressed(CurrentlySelectedItem);
    }

    public static bool CheckIfContainsEnoughMaterial(IReadOnlyList<ItemAmount> materials) => !materials.Any(part => InventoryManager.AmountOfItem(part.Item) < part.Amount);

    /// <summary>What the player is told instead; null when nothing speaks against it.</summary>
    protected virtual string? FindRefusal(Deal deal)
    {
        int owned = InventoryManager.AmountOfItem(deal.Item);
        if (owned > 0 && deal.Item.IsUnique) return GameTexts.UI("STORE_ALREADY_HAS_ITEM");
        if (deal.Amount > deal.Item.MaxAmount - owned) return GameTexts.UI("STORE_MAX_REACHED");
        if (!CheckIfContainsEnoughMaterial(deal.Materials)) return GameTexts.UI("STORE_ENOUGHT_MATERIALS_CRAFT");
        if (InventoryManager.CoinAmount < deal.Price) return NotEnough("CURRENCY");
        return InventoryManager.SpecialCoinAmount < deal.SpecialPrice ? NotEnough("SPECIAL_COIN") : null;
    }

    private static string NotEnough(string currencyKey) => GameTexts.GetTextFormatted("STORE_ENOUGHT_MONEY_CRAFT", LocalizationSheets.UI, GameTexts.UI(currencyKey));

    protected static string Question(string key, string about)
    {
        string text = GameTexts.GetTextFormatted(key, LocalizationSheets.UI);
        return GameTexts.Language == LanguageCode.AR ? $"{about}\n{text}" : text.Replace("{0}", about);
    }

    /// <param name="carryOut">Gives and takes; the store opens again after the window that shows what is new.</param>
    protected void TryCraftItem(Deal deal, string question, Action carryOut)
    {
        if (FindRefusal(deal) is { } refusal)
        {
            AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
            ConfirmationView.Instance.OpenView(GameTexts.UI(ActionKey), refusal, GameTexts.UI("BUTTON_OK"), null, returnCallFirstButtonAction: true);
            return;
        }
        Confirm(question, deal.Price, deal.SpecialPrice, () =>
        {
            carryOut();
            World.Tasks.Start(ReopenAfterNewItem(), MainCharacter.Instance);
        });
    }

    protected void Confirm(string question, int price, int specialPrice, Action confirmed)
    {
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        string action = GameTexts.UI(ActionKey);
        if (SkipConfirmation) confirmed();
        else ConfirmationView.Instance.OpenView(action, question, GameTexts.UI("BUTTON_CANCEL"), null, action, confirmed, price, returnCallFirstButtonAction: true, specialPrice);
    }

    // ---- the deal

    protected static void Pay(Deal deal)
    {
        InventoryManager.LoseCoin(deal.Price);
        InventoryManager.LoseSpecialCoin(deal.SpecialPrice);
    }

    /// <summary>The quest system closes the menu, holds the item up, and saves when it is done.</summary>
    protected static void Announce(AbstractItem item, int amount)
    {
        QuestSystemManager.EnqueueItem(new(item, amount), null);
        QuestSystemManager.RunQuestUpdatedSequence();
    }

    protected static void TakeMaterials(Deal deal)
    {
        foreach (var material in deal.Materials) InventoryManager.LoseItem(material.Item, material.Amount);
    }

    /// <summary>After a deal, unless that has closed the menu already.</summary>
    protected void ShowAgain()
    {
        if (CurrentlySelectedItem) OnItemClicked(CurrentlySelectedItem);
    }

    /// <summary>Once the quest system has shown all that the deal brought. A quest that begins by itself now has the screen instead.</summary>
    private static IEnumerator<Wait> ReopenAfterNewItem()
    {
        int begun = CountBegunQuests();
        yield return Wait.Until(static () => !QuestSystemManager.IsSequenceRunning);
        if (!DialogManager.IsDialogHappening && CountBegunQuests() == begun) Reopen();
    }

    private static int CountBegunQuests() => GameStateManager.ActiveGameState is { } game ? game.ActiveQuestProgresses.Count() + game.CompletedQuests.Count() : 0;

    private static void Reopen()
    {
        if (StoreItemModule.NpcMerchant) ControllerHUD.Instance.OpenStoreMenuFromNPC(StoreItemModule.NpcMerchant);
        else ControllerHUD.Instance.OpenStoreMenuByType(StoreItemModule.StoreType == StoreTypes.Transmute ? StoreTypes.Enchantment : StoreItemModule.StoreType);
    }
}

/// <summary>Describes the selected material, in place of the merchant's portrait.</summary>
public sealed class StoreSelectedMaterialModule : BaseMenuModule
{
    private const float BESIDE_PORTRAIT = 35;                            // from the middle of the portrait's module, which is wider than its card; canvas units

    [Content] private UiImage _icon = null!;
    [Content] private UiText _name = null!;
    [Content] private UiText _class = null!;
    [Content] private UiText _description = null!;

    private static NPCLookModule Portrait => Menu.GetModule<NPCLookModule>();

    public override void OpenModule()
    {
        base.OpenModule();
        Portrait.CloseModule();
        Object.Active = true;
        Object.Position = Portrait.Object.Position + new Vector3(BESIDE_PORTRAIT, 0, 0);
        Portrait.Object.Active = false;
    }

    public override void CloseModule()
    {
        Hide();
        Portrait.Object.Active = true;
        Portrait.OpenModule();
    }

    /// <summary>Without bringing the portrait back.</summary>
    public void Hide()
    {
        base.CloseModule();
        Object.Active = false;
    }

    public void OnMaterialClicked(AbstractItem item)
    {
        OpenModule();
        (_name.Text, _class.Text, _description.Text, _icon.Sprite) = (item.ItemName, item.ItemCategory, item.ItemDescription, item.MenuIcon);
    }
}
