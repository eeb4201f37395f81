/// <summary>
/// Tells what the hero has picked up: one card after the other comes up from the lower edge, where nobody is. A scene change drops those that wait.
/// </summary>
public sealed class ItemPopup : Behaviour
{
    private const float ONE_POPUP_LIFETIME = 3, QUEUED_POPUP_LIFETIME = 1, MOVE_TIME = 0.5f;     // seconds
    private const float BEFORE_Y = -134, AFTER_Y = -300;                 // units below the place where the card rests
    private const float NEW_ITEM_DEPTH = 3;                              // in front of the HUD and the dark sheet

    private static readonly Vector2[] sPlaces = [new(0, 200), new(-1300, 200), new(-740, 200)];          // where a card rests; units, the first are the best
    private static readonly Vector2[] sPlacesBetweenThumbs = [new(-500, 200), new(-740, 200), new(-980, 200)];

    private enum PopupStates { Active, Animating, Inactive }

    [Content("the card")] private UiRect _content = null!;
    [Content] private UiImage _itemIcon = null!;
    [Content] private UiText _itemName = null!;
    [Content("what kind of thing it is")] private UiText _itemClass = null!;

    private readonly Queue<ItemAmount> mKnownItemQueue = [];
    private PopupStates mPopupState = PopupStates.Inactive;
    private float mCurrentPopupLifetime;                                 // seconds
    private ItemAmount? mShown;                                          // null once its card leaves
    private bool mIsFromSequence;

    /// <summary>For what deserves more than a card.</summary>
    public NewItemView NewItem { get; private set; } = null!;

    protected override void OnCreated()
    {
        NewItem = ViewLoader.LoadView(ViewsNames.NewItemView).Find<NewItemView>()!;
        World.SceneLoaded += SceneLoaded;
        Clear();
    }

    protected override void OnDestroyed() => World.SceneLoaded -= SceneLoaded;

    private void SceneLoaded(string scene) => Clear();

    private void Clear()
    {
        mKnownItemQueue.Clear();
        mShown = null;
        World.Tweens.Cancel(_content.Object);
        _content.Object.Active = mIsFromSequence = false;
        mPopupState = PopupStates.Inactive;
    }

    /// <summary>There is a card, and the part of the HUD would cover it.</summary>
    public bool LiesBelow(UiRect part) => mPopupState != PopupStates.Inactive && ScreenBox.Of(part).Overlaps(ScreenBox.Of(_content));

    /// <summary>Holds the item up in the middle of the screen, until the player has seen it.</summary>
    public void ShowNewItemWindow(AbstractItem item, int amount)
    {
        NewItem.SetWindowToItem(item, amount);
        LayerManager.Instance.AddLayerOnTop(NewItem.Object, inputShallNotPass: true, listenOnEffects: true, forcedDepth: NEW_ITEM_DEPTH);
    }

    /// <summary>For one that has been picked up and that the hero doesn't have yet.</summary>
    public void AddPickedUp(AbstractItem item) => AddToPopupQueue(new(item, InventoryManager.AmountOfItem(item) < item.MaxAmount ? 1 : 0));

    /// <summary>A card of the same item takes it in. With an amount of 0, a card of its own says that the hero can carry no more.</summary>
    public void AddToPopupQueue(ItemAmount item)
    {
        bool IsOneCard(ItemAmount card) => card.Item == item.Item && card.Amount > 0 == item.Amount > 0;
        if (mShown is not null && IsOneCard(mShown))
        {
            mShown.Amount += item.Amount;
            Write(mShown);
            if (mKnownItemQueue.Count == 0) mCurrentPopupLifetime = 0;
        }
        else if (mKnownItemQueue.First(IsOneCard) is { } waiting) waiting.Amount += item.Amount;
        else mKnownItemQueue.Enqueue(item.Copy());
    }

    protected override void OnFrame()
    {
        if (mPopupState == PopupStates.Inactive && mKnownItemQueue.TryDequeue(out var next)) Show(next);
        if (mPopupState != PopupStates.Active) return;
        mCurrentPopupLifetime += Clock.Delta;
        if (mCurrentPopupLifetime >= (mIsFromSequence || mKnownItemQueue.Count > 0 ? QUEUED_POPUP_LIFETIME : ONE_POPUP_LIFETIME)) Hide();
    }

    private void Show(ItemAmount item)
    {
        float from = _content.Object.Active ? _content.AnchoredPosition.Y : BEFORE_Y;
        MustBeSeen.Avoid(_content, LastInputOrigin.IsTouch() ? sPlacesBetweenThumbs : sPlaces, () => ControllerHUD.Instance.IsHintBelow(_content));
        var place = _content.AnchoredPosition;
        _content.AnchoredPosition = place with { Y = from };
        _content.Object.Active = true;
        Write(mShown = item);
        (mPopupState, mCurrentPopupLifetime) = (PopupStates.Animating, 0);
        World.Tweens.Slide(_content, place, MOVE_TIME).Eased(Ease.Spring).Then(() => mPopupState = PopupStates.Active);
    }

    private void Write(ItemAmount item)
    {
        _itemIcon.Sprite = item.Item.MenuIcon;
        _itemName.Text = item.Amount > 1 ? $"{item.Item.ItemName} x{item.Amount}" : item.Item.ItemName;
        _itemClass.Text = item.Amount > 0 || item.Item is AbstractLure { IsInfinite: true } ? item.Item.ItemCategory : GameTexts.UI("STORE_MAX_REACHED");
    }

    private void Hide()
    {
        mShown = null;
        mPopupState = PopupStates.Animating;
        World.Tweens.Slide(_content, _content.AnchoredPosition with { Y = AFTER_Y }, MOVE_TIME).Eased(Ease.InExpo).Then(() =>
        {
            mPopupState = PopupStates.Inactive;
            mIsFromSequence = mKnownItemQueue.Count > 0;
        });
    }
}
