/// <summary>Tells what the hero has picked up: one card after the other comes up from the lower edge. A scene change drops those that wait.</summary>
public sealed class ItemPopup : Behaviour
{
    private const float ONE_POPUP_LIFETIME = 3, QUEUED_POPUP_LIFETIME = 1, MOVE_TIME = 0.5f;     // seconds
    private const float BEFORE_Y = -134, AFTER_Y = -300;                 // the card's anchored y; units
    private const float NEW_ITEM_DEPTH = 3;                              // in front of the HUD and the dark sheet

    private enum PopupStates { Active, Animating, Inactive }

    [Content("the card")] private UiRect _content = null!;
    [Content] private UiImage _itemIcon = null!;
    [Content] private UiText _itemName = null!;
    [Content("what kind of thing it is")] private UiText _itemClass = null!;

    private readonly Queue<ItemAmount> mKnownItemQueue = [];
    private PopupStates mPopupState = PopupStates.Inactive;
    private float mCurrentPopupLifetime, mContentY;                      // seconds; units
    private bool mIsFromSequence;

    /// <summary>For what deserves more than a card.</summary>
    public NewItemView NewItem { get; private set; } = null!;

    protected override void OnCreated()
    {
        NewItem = ViewLoader.LoadView(ViewsNames.NewItemView).Find<NewItemView>()!;
        mContentY = _content.AnchoredPosition.Y;
        World.SceneLoaded += SceneLoaded;
        Clear();
    }

    protected override void OnDestroyed() => World.SceneLoaded -= SceneLoaded;

    private void SceneLoaded(string scene) => Clear();

    private void Clear()
    {
        mKnownItemQueue.Clear();
        World.Tweens.Cancel(_content.Object);
        _content.Object.Active = mIsFromSequence = false;
        mPopupState = PopupStates.Inactive;
    }

    /// <summary>Holds the item up in the middle of the screen, until the player has seen it.</summary>
    public void ShowNewItemWindow(AbstractItem item, int amount)
    {
        NewItem.SetWindowToItem(item, amount);
        LayerManager.Instance.AddLayerOnTop(NewItem.Object, inputShallNotPass: true, forcedDepth: NEW_ITEM_DEPTH);
    }

    public void AddToPopupQueue(ItemAmount item) => mKnownItemQueue.Enqueue(item);

    protected override void OnFrame()
    {
        if (mPopupState == PopupStates.Inactive && mKnownItemQueue.TryDequeue(out var next)) Show(next);
        if (mPopupState != PopupStates.Active) return;
        mCurrentPopupLifetime += Clock.Delta;
        if (mCurrentPopupLifetime >= (mIsFromSequence || mKnownItemQueue.Count > 0 ? QUEUED_POPUP_LIFETIME : ONE_POPUP_LIFETIME)) Hide();
    }

    private void Show(ItemAmount item)
    {
        if (!_content.Object.Active) _content.AnchoredPosition = new(0, BEFORE_Y);
        _content.Object.Active = true;
        _itemIcon.Sprite = item.Item.MenuIcon;
        _itemName.Text = item.Amount == 1 ? item.Item.ItemName : $"{item.Item.ItemName} x{item.Amount}";
        _itemClass.Text = item.Item.ItemCategory;
        (mPopupState, mCurrentPopupLifetime) = (PopupStates.Animating, 0);
        World.Tweens.Slide(_content, new(0, mContentY), MOVE_TIME).Eased(Ease.Spring).Then(() => mPopupState = PopupStates.Active);
    }

    private void Hide()
    {
        mPopupState = PopupStates.Animating;
        World.Tweens.Slide(_content, new(0, AFTER_Y), MOVE_TIME).Eased(Ease.InExpo).Then(() =>
        {
            mPopupState = PopupStates.Inactive;
            mIsFromSequence = mKnownItemQueue.Count > 0;
        });
    }
}
